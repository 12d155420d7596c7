#pragma once

// Throws particles along its object's z axis: splinters, dust, drops. They live in the world, wherever the
// object goes meanwhile. Their chance is their own: nothing else draws other numbers because of them.

#include <algorithm>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/SceneSprites.h"

namespace engine {

ENUM(ParticleShape, uint8_t, Puff, Shard, Drop)  // soft and round; a flat chip that tumbles; a streak

class ParticleEmitter : public ParticleSystem, public SceneSprite {
public:
    bool playsAutomatically = true;
    int32_t burst = 10;  // at the start
    float rate = 0;      // and so many a second, for
    float duration = 0;  // this long
    bool loop = false;
    // From the least to the most of each.
    Vec2 life{0.4f, 0.8f};
    Vec2 speed{1, 3};
    Vec2 size{0.03f, 0.08f};
    float angle = 30;  // away from the z axis, in degrees
    float radius = 0;  // round the object, where they begin
    float growth = 0;  // of a particle's size, in times a second
    float gravity = 9.81f;
    float drag = 0;  // share of the speed that is lost in a second
    // In heights of the picture: a puff so near the eye that it looks wider thins out.
    float widest = 10;
    ParticleShape shape = ParticleShape::Shard;
    std::vector<Color> colors;  // one of them for each
    FIELDS(ParticleEmitter, playsAutomatically, burst, rate, duration, loop, life, speed, size, angle, radius, growth,
           gravity, drag, widest, shape, colors)

    void play(bool withChildren = true) override;
    void stop(bool withChildren = true) override;  // those under way go on
    void clear(bool withChildren = true) override;
    void simulate(float seconds) override;

    void onEnable() override;
    void onDisable() override;
    void lateUpdate() override;
    void addFaces(SpriteFaces& faces, const SceneView& view) const override;
    size_t count() const { return m_particles.size(); }

    struct Particle {
        Vec3 position, velocity, axis;
        Color color;
        float size, age, life, turn;

        Color faded() const { return color.withAlpha(color.a * std::min(1.0f, 2 - 2 * age / life)); }
    };
    // For whoever draws them elsewhere than in the scene.
    const std::vector<Particle>& takeOver();

private:
    void emit(int number);
    template <class Call>
    void eachBelow(bool withChildren, Call call);

    std::vector<Particle> m_particles;
    float m_time = 0;  // since it was started
    float m_owed = 0;  // parts of a particle
    bool m_isEmitting = false;
    bool m_isTakenOver = false;
};

}  // namespace engine
