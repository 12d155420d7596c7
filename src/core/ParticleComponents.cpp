/*
 * Starts and stops groups of particle systems, skipping empty references in the lists. A tap only
 * records a start time, and update() starts the particles once the game time reaches it; the other
 * component acts at once when its operations are called.
 */
#include "core/ParticleComponents.h"

#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEventListener.h"

namespace archery {

REGISTER_COMPONENT(ButtonParticle);
REGISTER_COMPONENT(MultiParticlSystem)
    .forBundles()
    .operation("Play", &MultiParticlSystem::Play)
    .operation("Stop", &MultiParticlSystem::Stop)
    .operation("TurnPlay", &MultiParticlSystem::TurnPlay);

void ButtonParticle::start() {
    UIEventListener::get(object()).clicked.add(this, [this](SceneObject*) { Play(); });
}

void ButtonParticle::Play() {
    // Another tap during the wait postpones the start: with a delay of 0.5, taps at 10 and 10.3
    // give one start at 10.8.
    m_fPlayTime = TimeHelper::time() + delayTime;
}

void ButtonParticle::update() {
    if (m_fPlayTime <= 0 || TimeHelper::time() < m_fPlayTime) return;
    m_fPlayTime = 0;
    for (const auto& system : particles)
        if (system) system->play();
}

void MultiParticlSystem::Play() {
    for (const auto& system : particle) {
        if (!system) continue;
        // Stop() leaves the object inactive, so it has to be switched on before its system can
        // play.
        system->object().setActive(true);
        system->clear();
        system->play();
    }
}

void MultiParticlSystem::Stop() {
    for (const auto& system : particle) {
        if (!system) continue;
        system->object().setActive(false);
        system->stop();
    }
}

void MultiParticlSystem::TurnPlay(float) {
    // An index outside the list falls back to the first system; an empty list is caught by the
    // next check.
    if (Count < 0 || Count >= static_cast<int32_t>(particle.size())) Count = 0;
    if (particle.empty() || !particle[static_cast<size_t>(Count)]) return;
    particle[static_cast<size_t>(Count)]->clear();
    particle[static_cast<size_t>(Count)]->play();
}

}  // namespace archery
