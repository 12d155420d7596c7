#pragma once

// Sounds that scenes, panels and animations make without code of their own. They play through the AudioManager, so its
// pools and the player's options apply.

#include "core/AudioManager.h"

namespace archery {

// Plays a clip when an object with a certain tag hits this object, which needs a RigidBody.
class CollisionAudio : public Component {
public:
    std::shared_ptr<AudioClip> audioClip;
    std::string checktag = "ball";
    FIELDS(CollisionAudio, audioClip, checktag)

    void start() override;
};

// Plays all clips, or a random one, whenever its object is activated.
class PanelActiveAudio : public Component {
public:
    AudioType eAudioType = AudioType::Effect;
    std::vector<std::shared_ptr<AudioClip>> activeAudioClips;
    float playDelayTime = 0;  // seconds of game time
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

// Plays a clip for animation events. If the clip is still playing, it starts again.
class AnimationAudioObject : public Component {
public:
    std::shared_ptr<AudioClip> m_PlayAudio;
    FIELDS(AnimationAudioObject, m_PlayAudio)

    void PlayAudio();
};

// Plays a clip for animation events. If the clip is still playing, it continues beside the new one.
class AnimationEventAudio : public Component {
public:
    std::shared_ptr<AudioClip> eventAudioClip;
    FIELDS(AnimationEventAudio, eventAudioClip)

    void PlayAudio();
};

// Plays music or ambience when its object starts.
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
