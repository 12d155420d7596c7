#pragma once

// Plays one clip at a time, everywhere or from the place of its object. It keeps its own time, in real
// seconds, and the sound card merely follows: whether a sound still plays is the same on a machine
// without one. A source falls silent when its object is switched off.

#include "engine/audio/AudioOutput.h"
#include "engine/object/SceneObject.h"

namespace engine {

class AudioSource : public Component {
public:
    std::shared_ptr<AudioClip> clip;
    bool isLoop = false;
    bool is3D = false;
    bool playOnStart = false;
    float volume = 1;
    float pitch = 1;
    float minDistance = 1;
    float maxDistance = 500;

    FIELDS(AudioSource, clip, isLoop, is3D, playOnStart, volume, pitch, minDistance, maxDistance)

    void play();                             // from the beginning
    static constexpr double NoClick = 0.05;  // seconds: whatever is cut off quicker clicks
    void stop() { fadeOut(NoClick); }
    void fadeOut(double seconds);  // is still heard for so long, but no longer counts as playing
    bool isPlaying() const { return m_playing != nullptr; }

    void start() override;
    void lateUpdate() override;
    void onDisable() override { stop(); }

private:
    AudioSettings settings() const;

    std::shared_ptr<AudioClip> m_playing;
    std::unique_ptr<AudioVoice> m_voice;  // none without a sound card
    double m_place = 0;                   // seconds of the clip that were heard
    double m_heardAt = 0;                 // real time up to which they were counted
};

// The ears: the object that carries it.
class AudioListener : public Component {
public:
    void cameraUpdate() override;
};

}  // namespace engine
