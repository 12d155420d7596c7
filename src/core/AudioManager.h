#pragma once

// Plays the game's sounds through fixed pools of audio sources, one pool for each channel. If a pool is full, a new
// sound is dropped; sounds that are playing are never cut off. Effects are also dropped while the player has switched
// them off.
//
// While music is switched off, music and ambience continue silently, so that they are at the right place when it is
// switched on again. The manager belongs to its scene, which gives it the sound tables.

#include <memory>
#include <vector>

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"
#include "engine/audio/AudioSource.h"
#include "engine/object/Routine.h"

namespace archery {

// When searching, None means all channels. When playing, None means BGM.
ENUM(AudioType, int32_t, None = 0, Effect, Voice, BGM, AMB)

class AudioManager : public MonoSingleton<AudioManager> {
public:
    using Clip = std::shared_ptr<AudioClip>;
    using UISoundType = CommonDefine::UISoundType;
    using SoundTypes = CommonDefine::SoundTypes;

    // --- set by the scene ---
    std::vector<Clip> m_listInGameAudioClip;  // by SoundTypes
    std::vector<Clip> m_listUIAudioClip;      // by UISoundType
    std::vector<Clip> m_listCharWalkClip;     // footsteps; a random one is played
    Ref<SceneObject> m_baseEffectSound3D;     // has the AudioSource that all 3D sources are copied from
    FIELDS(AudioManager, m_listInGameAudioClip, m_listUIAudioClip, m_listCharWalkClip, m_baseEffectSound3D)

    void awake() override;
    void Initialize();  // stops all sounds

    // --- the player's options ---
    void EffectOnOff(bool isOn);
    void BGMOnOff(bool isOn);
    float EffectVolume() const { return m_effect.volume; }  // 1 or 0, for sources outside the pools

    // --- by clip ---
    AudioSource* PlayAudioClip(const Clip& clip, bool isLoop, AudioType type, float volume = 1, float pitch = 1);
    AudioSource* PlayAudioClip(const Clip& clip, AudioType type) { return PlayAudioClip(clip, false, type); }
    AudioSource* PlayAudioClip(const Clip& clip, float volume, AudioType type) {
        return PlayAudioClip(clip, false, type, volume);
    }
    AudioSource* PlayBGMClip(const Clip& clip, bool isLoop, float volume) {
        return PlayAudioClip(clip, isLoop, AudioType::BGM, volume);
    }
    AudioSource* PlayAudioClip3D(const Clip& clip, Vec3 pos, float minDistance, float maxDistance, float volume,
                                 float pitch, bool isLoop);

    void StopAudioClip(AudioType type);  // its sounds fade out while the next ones begin
    void StopAudioClip(const Clip& clip, AudioType type);
    void StopBGM();
    void StopAllAudioClip();  // ends all fades, too

    // Music and ambience that are fading out no longer count as playing.
    bool IsPlaying(const Clip& clip, AudioType type);
    float GetVolume(const Clip& clip);
    void SetVolume(AudioType type, const Clip& clip, float volume);  // lasts until the player switches the option

    // --- fades, in real time also during slow motion ---
    void StopFadeBGM();
    void PlayFadeAMB(const Clip& clip, bool isLoop, float time);
    void StopFadeAMB(float time);

    // --- by the sound tables; an index outside them is ignored ---
    void PlaySound(UISoundType type, bool isLoop) { PlayAudioClip(clipOf(type), isLoop, AudioType::Effect); }
    void StopPlaySound(UISoundType type) { StopAudioClip(clipOf(type), AudioType::Effect); }
    bool IsPlaying(UISoundType type) { return IsPlaying(clipOf(type), AudioType::Effect); }
    void PlaySound(SoundTypes type, bool isLoop, float volume) {
        PlayAudioClip(clipOf(type), isLoop, AudioType::Effect, volume);
    }
    void StopPlaySound(SoundTypes type) { StopAudioClip(clipOf(type), AudioType::Effect); }
    void FadeOutSound(SoundTypes type);
    void PlaySound3D(SoundTypes type, Vec3 pos, float minDistance, float maxDistance, float volume, float pitch,
                     bool isLoop) {
        PlayAudioClip3D(clipOf(type), pos, minDistance, maxDistance, volume, pitch, isLoop);
    }
    void PlayPlayerWalkSound();
    // Distances at which the hit of an arrow is heard: up to `near` only the close sound, from `far` on only its
    // distant echo, in between both.
    struct Hearing {
        float near, far, farthest;  // metres
    };
    void PlayAnimalHitSound(Vec3 startPos, Vec3 lastPos, bool isLastShot, Hearing hearing);

private:
    struct AudioSourceClip {
        Ref<AudioSource> src;
        Clip clip;         // last played here
        float volume = 1;  // as requested, without the channel's volume
        int fade = 0;      // number of the fade-out that is running on it, or 0

        bool isPlaying() const { return src && src->isPlaying(); }
        AudioSource* play(const Clip& newClip, bool isLoop, float channelVolume, float newVolume, float pitch);
        void stop(double seconds = AudioSource::MinFadeOut);
    };
    struct Channel {
        std::vector<AudioSourceClip> sources;  // never grows after awake(); fades point into it
        float volume = 1;                      // 0 while the player has switched it off

        void switchTo(bool isOn);
        AudioSourceClip* choose(const Clip& clip);
        std::vector<AudioSourceClip*> playing();
    };

    void addSources(Channel& channel, int count);
    void add3DSources();
    void stop3DEffects();
    Channel& channelOf(AudioType type);
    AudioSourceClip* FindAudioSource(const Clip& clip, AudioType type);
    Clip clipOf(UISoundType type) const;
    Clip clipOf(SoundTypes type) const;

    static Routine fadeOut(std::vector<AudioSourceClip*> entries, float seconds, float volumePerSecond);
    Routine fadeInAMB(Clip clip, bool isLoop, float time);

    Channel m_BGM, m_AMB, m_effect, m_voice, m_effect3D;
    RoutineSlot m_StopFadeBgmCoroutine;
    RoutineSlot m_StopFadeAmbCoroutine;
    RoutineSlot m_PlayFadeInAmbCorotine;
};

}  // namespace archery
