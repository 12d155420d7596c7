/*
 * Launches particles from an object, moves and ages them, and turns them into triangles for the
 * sprite pass. play() starts emission with a burst, lateUpdate() hands the frame's time to
 * simulate(), and addFaces() reads the particles that survive. Positions and velocities are kept
 * in world space. stop() only ends emission, while onDisable() also drops the particles.
 */
#include "engine/particles/ParticleEmitter.h"

#include <algorithm>
#include <random>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

// The limits may come reversed, but the distribution needs from <= to, so (3, 1) simply gives 3.
// One generator with a fixed seed serves all emitters.
static float randomBetween(float from, float to) {
    static std::minstd_rand generator{1};
    return std::uniform_real_distribution<float>(from, std::max(from, to))(generator);
}
static Vec3 randomDirection() {
    // An even height and an even turn spread the directions evenly over a sphere.
    const float turn = randomBetween(0, 6.2832f), y = randomBetween(-1, 1), across = std::sqrt(1 - y * y);
    return {across * std::cos(turn), y, across * std::sin(turn)};
}

template <class Call>
void ParticleEmitter::eachBelow(bool withChildren, Call call) {
    if (!withChildren) return call(*this);
    for (ParticleEmitter* emitter : object().getComponentsInChildren<ParticleEmitter>(true)) call(*emitter);
}

void ParticleEmitter::play(bool withChildren) {
    eachBelow(withChildren, [](ParticleEmitter& emitter) {
        // This also holds after stop() until the last old particle is gone; clear() allows an
        // earlier restart.
        if (emitter.m_isEmitting || !emitter.m_particles.empty()) return;  // already playing
        emitter.m_isEmitting = true;
        emitter.m_time = emitter.m_emitRemainder = 0;
        emitter.emit(emitter.burst);
    });
}

void ParticleEmitter::stop(bool withChildren) {
    eachBelow(withChildren, [](ParticleEmitter& emitter) { emitter.m_isEmitting = false; });
}

void ParticleEmitter::clear(bool withChildren) {
    eachBelow(withChildren, [](ParticleEmitter& emitter) { emitter.m_particles.clear(); });
}

void ParticleEmitter::onEnable() {
    setShown(!m_isTakenOver, object().layer());
    if (playsAutomatically) play(false);
}

const std::vector<ParticleEmitter::Particle>& ParticleEmitter::takeOverDrawing() {
    // Stays set, so that a later onEnable() doesn't show the emitter again. The caller gets the
    // live list, which changes with each simulate(), play() or clear().
    m_isTakenOver = true;
    setShown(false, 0);
    return m_particles;
}

void ParticleEmitter::onDisable() {
    setShown(false, 0);
    m_isEmitting = false;
    m_particles.clear();
}

void ParticleEmitter::lateUpdate() {
    simulate(gameClock().deltaTime);
}

void ParticleEmitter::emit(int number) {
    const Quat turn = object().rotation();
    for (int i = 0; i < number; ++i) {
        const float away = glm::radians(randomBetween(0, angle)), round = randomBetween(0, 6.2832f);
        const Vec3 ahead(std::sin(away) * std::cos(round), std::sin(away) * std::sin(round), std::cos(away));
        // The factor 0.999 keeps the colour index below the number of colours: with 3 of them it
        // is at most 2.997, cut to 2.
        m_particles.push_back(
            {.position = object().position() + randomDirection() * randomBetween(0, radius),
             .velocity = turn * ahead * randomBetween(speed.x, speed.y),
             .axis = randomDirection(),
             .color = colors.empty() ? Color{} : colors[static_cast<size_t>(randomBetween(0, 0.999f) * colors.size())],
             .size = randomBetween(size.x, size.y),
             .age = 0,
             .life = randomBetween(life.x, life.y),
             .turn = randomBetween(-12, 12)});
    }
}

void ParticleEmitter::simulate(float seconds) {
    if (m_isEmitting) {
        m_time += seconds;
        // Carries fractions over to the next step: at a rate of 25 and steps of 0.1 s, 2.5 emits 2
        // and keeps 0.5, then 3.0 emits 3.
        m_emitRemainder += rate * seconds;
        emit(static_cast<int>(m_emitRemainder));
        m_emitRemainder -= std::floor(m_emitRemainder);
        // With a duration of 0 and no loop, emission ends in the first step after play().
        if (!loop && m_time >= duration) m_isEmitting = false;
    }
    for (Particle& particle : m_particles) {
        particle.age += seconds;
        // The lower limit of 0 keeps strong drag in a long step from reversing the flight: drag 3
        // over 0.5 s would give -0.5.
        particle.velocity *= std::max(0.0f, 1 - drag * seconds);
        particle.velocity.y -= gravity * seconds;
        particle.position += particle.velocity * seconds;
        particle.size *= 1 + growth * seconds;
    }
    // Must follow the ageing: past its life, a particle would get a negative alpha from faded().
    std::erase_if(m_particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

void ParticleEmitter::addFaces(SpriteFaces& faces, const SceneView& view) const {
    const SceneObject& camera = view.camera.object();
    const Vec3 right = camera.right(), up = camera.up();
    const float halfHeight = std::tan(glm::radians(view.camera.fieldOfView) / 2);  // half the view's height at 1 metre
    for (const Particle& particle : m_particles) {
        const Color faded = particle.faded();
        if (shape == ParticleShape::Puff) {
            // The arms of a spot are half its width, so dividing by half the view's height gives
            // the full width in picture heights. The tiny addend avoids a division by zero at the
            // eye.
            const float width = particle.size / (halfHeight * glm::distance(particle.position, view.eye) + 1e-6f);
            // Full strength up to `widest`, nothing from twice that on: with 10, a width of 15
            // gives 0.5.
            const float thinned = std::clamp(2 - width / widest, 0.0f, 1.0f);
            faces.spot(particle.position, right * particle.size, up * particle.size,
                       faded.withAlpha(faded.a * thinned));
        } else if (shape == ParticleShape::Drop) {
            const Vec3 tail = particle.velocity * 0.02f;
            // At right angles to both the flight and the line of sight, so the streak turns its
            // flat side to the camera. It vanishes for a drop at rest or flying straight at the
            // eye, which is then skipped.
            const Vec3 side = glm::cross(tail, particle.position - view.eye);
            const float length = glm::length(side);
            if (length < 1e-6f) continue;
            const Vec3 half = side / length * particle.size * 0.5f;
            faces.triangle(particle.position - half, particle.position + half, particle.position - tail, faded);
        } else {
            const Quat turned = glm::angleAxis(particle.turn * particle.age, particle.axis);
            const Vec3 a = turned * Vec3(1, 0, 0), b = turned * Vec3(-0.6f, 0, 0.5f),
                       c = turned * Vec3(-0.4f, 0, -0.7f);
            // The chip lies in its own xz plane, so its turned y axis is its normal. abs() lights
            // both sides alike, from 0.75 upright to 1 lying flat.
            const float light = 0.75f + 0.25f * std::abs((turned * Vec3(0, 1, 0)).y);
            faces.triangle(particle.position + a * particle.size, particle.position + b * particle.size,
                           particle.position + c * particle.size, Color{light, light, light, 1} * faded);
        }
    }
}

REGISTER_COMPONENT(ParticleEmitter).forBundles();

}  // namespace engine
