/*
 * Runs one activation of an effect from update(): sounds start once, particles are advanced by
 * hand while the clock is almost stopped, and the lifetime ends in SetActive(false). SetActive()
 * resets the state for each of these, so a copy can be used repeatedly.
 */
#include "core/EffectLifeTime.h"

#include "core/AudioManager.h"
#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(EffectLifeTime).forBundles();

void EffectLifeTime::SetActive(bool state) {
    // An effect without a return parent stays where it is. Otherwise the local transform is reset
    // too, so nothing from the last use carries over.
    if (!state && m_PrevParent) {
        object().setParent(m_PrevParent.get(), false);
        object().setLocalPosition(Vec3(0));
        object().setLocalRotation(Quat(1, 0, 0, 0));
        object().setLocalScale(Vec3(1));
    }
    m_CheckTime = 0;
    m_isSoundDone = false;
    m_isSimulating = false;
    MonoBehaviourObject::SetActive(state);
}

void EffectLifeTime::awake() {
    for (ParticleSystem* system : object().getComponentsInChildren<ParticleSystem>(true))
        m_listParticleSystems.push_back(system);
}

void EffectLifeTime::onDisable() {
    if (m_3DAudio) m_3DAudio->stop();
}

void EffectLifeTime::update() {
    if (!m_isSoundDone) playSounds();
    updateParticles();
    if (m_LifeTime <= 0) return;
    const float now = TimeHelper::realtimeSinceStartup();
    // The first update sets the deadline, so the lifetime counts from that frame and not from the
    // activation.
    if (m_CheckTime <= 0)
        m_CheckTime = now + m_LifeTime;
    else if (m_CheckTime < now)
        SetActive(false);
}

void EffectLifeTime::playSounds() {
    m_isSoundDone = true;
    AudioManager* sounds = AudioManager::Instance();
    if (m_3DAudio && sounds->EffectVolume() > 0) m_3DAudio->play();
    for (const auto& clip : m_AudioClip) sounds->PlayAudioClip(clip, AudioType::Effect);
}

void EffectLifeTime::updateParticles() {
    constexpr float StandingStill = 0.01f;
    const Clock& clock = gameClock();
    const bool isStill = clock.timeScale < StandingStill;
    // When time runs again, m_isSimulating is still true for one more pass, which calls play()
    // once to hand the particles back to normal playback.
    if (!isStill && !m_isSimulating) return;
    m_isSimulating = isStill;
    for (const auto& system : m_listParticleSystems) {
        if (!system) continue;
        if (isStill)
            system->simulate(clock.unscaledDeltaTime);
        else
            system->play();
    }
}

}  // namespace archery
