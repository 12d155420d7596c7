#pragma once

// Sounds that scenes, panels and animations make without code of their own. They play through the
// AudioManager, so its pools and the player's options apply.

#include "core/AudioManager.h"

namespace archery {

// Sounds when something of a certain kind hits the object, which needs a RigidBody for that.
class CollisionAudio : public Component {
public:
    std::shared_ptr<AudioClip> audioClip;
    std::string checktag = "ball";
    FIELDS(CollisionAudio, audioClip, checktag)

    void start() override;
};

// Sounds once whenever its object is switched on: all clips, or one of them by chance.
class PanelActiveAudio : public Component {
public:
    AudioType eAudioType = AudioType::Effect;
    std::vector<std::shared_ptr<AudioClip>> activeAudioClips;
    float playDelayTime = 0;  // of game time
    bool isRandom = false;
    bool isDisableStop = false;
    FIELDS(PanelActiveAudio, eAudioType, activeAudioClips, playDelayTime, isRandom, isDisableStop)

    void onEnable() override;
    void update() override;
    void onDisable() override;
    void PlayAudio();

private:
    bool m_isPlay = false;
    float m_fAudioPlayTime = 0;
};

// For animation events; a clip that still sounds starts again.
class AnimationAudioObject : public Component {
public:
    std::shared_ptr<AudioClip> m_PlayAudio;
    FIELDS(AnimationAudioObject, m_PlayAudio)

    void PlayAudio();
};

// For animation events; a clip that still sounds goes on beside the new one.
class AnimationEventAudio : public Component {
public:
    std::shared_ptr<AudioClip> eventAudioClip;
    FIELDS(AnimationEventAudio, eventAudioClip)

    void PlayAudio();
};

// Music or ambience that begins with its object.
class BGAPlayer : public MonoBehaviourObject {
public:
    AudioType m_AudioType = AudioType::BGM;
    std::shared_ptr<AudioClip> bgaAudioClip;
    bool isLoop = false;
    bool isStopWheneSceneOut = false;
    FIELDS(BGAPlayer, m_AudioType, bgaAudioClip, isLoop, isStopWheneSceneOut)

    void start() override;
    void onApplicationQuit() override { m_isApplicationQuit = true; }
    void onDestroy() override;

private:
    bool m_isApplicationQuit = false;
};

}  // namespace archery
