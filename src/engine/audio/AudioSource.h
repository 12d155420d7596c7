#pragma once

// Plays one clip at a time, either everywhere or from its object's position. It keeps its own time, in real seconds,
// and does not ask the sound device, so that isPlaying() is the same on a machine without one. Stops when its object is
// disabled.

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

    void play();                                // from the beginning
    static constexpr double MinFadeOut = 0.05;  // seconds; a shorter fade-out would click
    void stop() { fadeOut(MinFadeOut); }
    void fadeOut(double seconds);  // still audible for this time, but isPlaying() is false at once
    bool isPlaying() const { return m_playing != nullptr; }

    void start() override;
    void lateUpdate() override;
    void onDisable() override { stop(); }

private:
    AudioSettings settings() const;

    std::shared_ptr<AudioClip> m_playing;
    std::unique_ptr<AudioVoice> m_voice;  // null without a sound device
    double m_playedSeconds = 0;           // seconds of the clip played so far
    double m_lastUpdate = 0;              // real time when m_playedSeconds was last updated
};

// The listener: sounds are heard from the position of its object.
class AudioListener : public Component {
public:
    void cameraUpdate() override;
};

}  // namespace engine
