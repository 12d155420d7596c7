/*
 * Turns events of the scene into calls to the AudioManager: a collision, an activation, an
 * animation event or the start of an object. Playing goes through Instance(), which can create the
 * manager. Stopping in onDisable() or onDestroy() goes through Existing(), because these also run
 * during teardown. PanelActiveAudio only notes a time when it is enabled and plays from update().
 */
#include "core/SoundComponents.h"

#include "core/TimeHelper.h"
#include "engine/base/Random.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace archery {

REGISTER_COMPONENT(AnimationAudioObject).forBundles().operation("PlayAudio", &AnimationAudioObject::PlayAudio);
REGISTER_COMPONENT(AnimationEventAudio).forBundles().operation("PlayAudio", &AnimationEventAudio::PlayAudio);
REGISTER_COMPONENT(BGAPlayer);
REGISTER_COMPONENT(CollisionAudio).forBundles();
REGISTER_COMPONENT(PanelActiveAudio).operation("PlayAudio", &PanelActiveAudio::PlayAudio);

// ---------------------------------------------------------------- CollisionAudio

void CollisionAudio::start() {
    auto* const body = object().getComponent<RigidBody>();
    // Without a RigidBody no handler is added, and the component stays silent.
    if (!body) return;
    body->onCollisionEnter.add(this, [this](Collider& other) {
        if (other.object().tag == checktag) AudioManager::Instance()->PlayAudioClip(audioClip, AudioType::Effect);
    });
}

// ---------------------------------------------------------------- PanelActiveAudio

void PanelActiveAudio::onEnable() {
    m_isPlay = true;
    // Another activation during the wait restarts it: with a delay of 2, activations at 10 and 11
    // play once, at 13.
    m_fAudioPlayTime = TimeHelper::time() + playDelayTime;
}

void PanelActiveAudio::update() {
    if (!m_isPlay || TimeHelper::time() < m_fAudioPlayTime) return;
    // Makes each activation play once; without it the sound would start again in every frame.
    m_isPlay = false;
    PlayAudio();
}

void PanelActiveAudio::onDisable() {
    if (!isDisableStop) return;
    if (AudioManager* audio = AudioManager::Existing())
        for (const auto& clip : activeAudioClips) audio->StopAudioClip(clip, AudioType::None);
}

void PanelActiveAudio::PlayAudio() {
    if (activeAudioClips.empty()) return;
    AudioManager* audio = AudioManager::Instance();
    if (isRandom) {
        // The upper bound is excluded, so three clips give 0, 1 or 2. The check for an empty list
        // above keeps the index valid.
        const int chosen = randomRange(0, static_cast<int>(activeAudioClips.size()));
        audio->PlayAudioClip(activeAudioClips[static_cast<size_t>(chosen)], eAudioType);
    } else {
        for (const auto& clip : activeAudioClips) audio->PlayAudioClip(clip, eAudioType);
    }
}

// ---------------------------------------------------------------- animation events

void AnimationAudioObject::PlayAudio() {
    // The stop has to come first, or it would also silence the playback that starts here.
    AudioManager::Instance()->StopAudioClip(m_PlayAudio, AudioType::None);
    AudioManager::Instance()->PlayAudioClip(m_PlayAudio, AudioType::Effect);
}

void AnimationEventAudio::PlayAudio() {
    AudioManager::Instance()->PlayAudioClip(eventAudioClip, AudioType::Effect);
}

// ---------------------------------------------------------------- BGAPlayer

void BGAPlayer::start() {
    AudioManager::Instance()->PlayAudioClip(bgaAudioClip, isLoop, m_AudioType);
}

// The manager may already be destroyed, and its sounds with it. No new one is created for this.
void BGAPlayer::onDestroy() {
    // The flag is set by onApplicationQuit(), so quitting skips the stop. Without
    // isStopWheneSceneOut the music is not ended by the loss of this object.
    if (m_isApplicationQuit || !isStopWheneSceneOut) return;
    if (AudioManager* audio = AudioManager::Existing()) audio->StopBGM();
}

}  // namespace archery
