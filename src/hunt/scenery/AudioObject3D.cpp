/*
 * Waits for the hunt phase after being enabled, plays the source once, and stops it when the phase
 * is over.
 */
#include "hunt/scenery/AudioObject3D.h"

#include "core/AudioManager.h"
#include "engine/object/ComponentRegistry.h"
#include "phases/PhaseManager.h"

namespace archery {

REGISTER_COMPONENT(AudioObject3D)
    .forBundles()
    .operation("PlayAudio", &AudioObject3D::PlayAudio)
    .operation("StopAudio", &AudioObject3D::StopAudio);

void AudioObject3D::onEnable() {
    startRoutine(playDuringHunt());
}

Routine AudioObject3D::playDuringHunt() {
    const auto isHunt = [] { return PhaseManager::Instance()->IsInGamePhase(true, false, false); };
    while (!isHunt()) co_await nextFrame();
    PlayAudio();
    while (isHunt()) co_await seconds(0.5f);
    StopAudio();
}

void AudioObject3D::PlayAudio() {
    if (!m_3DAudioSource) return;
    // The volume is read anew at each start.
    m_3DAudioSource->volume = AudioManager::Instance()->EffectVolume();
    m_3DAudioSource->play();
}

void AudioObject3D::StopAudio() {
    if (m_3DAudioSource) m_3DAudioSource->stop();
}

}  // namespace archery
