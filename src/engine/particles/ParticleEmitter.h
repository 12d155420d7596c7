#pragma once

// Emits particles along its object's z axis: splinters, dust, drops. Once emitted, they no longer follow the object.
// They use random numbers of their own, so that they do not change the random numbers of anything else.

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
    int32_t burst = 10;  // number of particles at the start
    float rate = 0;      // then particles per second
    float duration = 0;  // seconds for which `rate` applies
    bool loop = false;
    // Each particle gets random values between these minimums and maximums.
    Vec2 life{0.4f, 0.8f};
    Vec2 speed{1, 3};
    Vec2 size{0.03f, 0.08f};
    float angle = 30;  // largest angle to the z axis, in degrees
    float radius = 0;  // particles start within this distance of the object
    float growth = 0;  // share by which a particle's size grows in a second
    float gravity = 9.81f;
    float drag = 0;  // share of the speed that is lost in a second
    // In picture heights: puffs that are so near the camera that they look wider than this fade out.
    float widest = 10;
    ParticleShape shape = ParticleShape::Shard;
    std::vector<Color> colors;  // each particle gets one at random
    FIELDS(ParticleEmitter, playsAutomatically, burst, rate, duration, loop, life, speed, size, angle, radius, growth,
           gravity, drag, widest, shape, colors)

    void play(bool withChildren = true) override;
    void stop(bool withChildren = true) override;  // existing particles live on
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
    // For code that draws the particles itself, outside the scene: the emitter no longer draws them.
    const std::vector<Particle>& takeOverDrawing();

private:
    void emit(int number);
    template <class Call>
    void eachBelow(bool withChildren, Call call);

    std::vector<Particle> m_particles;
    float m_time = 0;           // seconds since play()
    float m_emitRemainder = 0;  // fraction of the next particle
    bool m_isEmitting = false;
    bool m_isTakenOver = false;
};

}  // namespace engine
