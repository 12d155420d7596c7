/*
 * Draws each particle of an emitter as a tinted soft dot on the widget canvas. awake() finds the
 * emitter on the same object and takes its drawing over, and fill() then adds one quad per
 * particle, cut from a dot picture that is made once and shared by all instances. Without an
 * emitter, nothing is drawn.
 */
#include "core/UIParticle.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

using namespace engine;

REGISTER_COMPONENT(UIParticle);

static constexpr int DotSize = 32;

void UIParticle::awake() {
    m_emitter = object().getComponent<ParticleEmitter>();
    if (m_emitter) m_emitter->takeOverDrawing();
}

// Moving particles look different in every frame.
uint64_t UIParticle::appearanceHash() const {
    // Without particles the hash stays 0, so it does not change from frame to frame.
    return m_emitter && m_emitter->count() > 0 ? world().clock().frame : 0;
}

// A white dot with a soft edge.
TexturePointer UIParticle::picture() const {
    static const TexturePointer dot = [] {
        Image image(DotSize, DotSize);
        for (int y = 0; y < DotSize; ++y)
            for (int x = 0; x < DotSize; ++x) {
                // The pixel's centre, scaled to the range -1 to 1: x = 0 gives 0.5 / 16 - 1 =
                // -0.97.
                const Vec2 off = (Vec2(x, y) + 0.5f) / (DotSize * 0.5f) - 1.0f;
                const float cover = 1 - glm::smoothstep(0.35f, 1.0f, glm::length(off));
                std::fill_n(image.at(x, y), 4, static_cast<uint8_t>(255 * cover));
            }
        return std::make_shared<Texture>(std::move(image));
    }();
    return dot;
}

void UIParticle::fill(UICanvas& canvas) {
    if (!m_emitter) return;
    const float scale = object().lossyScale().x;
    for (const ParticleEmitter::Particle& particle : m_emitter->takeOverDrawing()) {
        const Vec3 middle = object().inverseTransformPoint(particle.position);
        // Dividing by the scale cancels it: size 3 at scale 0.5 gives a quad 12 local units wide.
        const float half = particle.size / scale;
        canvas.addRect({middle.x - half, middle.y - half, half * 2, half * 2}, {0, 0, DotSize, DotSize},
                       color * particle.faded());
    }
}

}  // namespace archery
