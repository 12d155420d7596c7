#pragma once

// The sound device. Until open() succeeds, play() returns null. The game does not notice, since AudioSource keeps its
// own time.

#include <memory>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/base/Math.h"
#include "engine/base/Singleton.h"

namespace engine {

struct AudioSettings {
    bool isLoop = false;
    bool is3D = false;  // only for clips with one channel
    float volume = 1;
    float pitch = 1;
    float minDistance = 1;    // full volume up to here, then falling evenly
    float maxDistance = 500;  // nothing is heard from here on
    Vec3 position{0};
};

// One sound that is being played. It starts as soon as the clip is decoded and ends when the voice is destroyed.
class AudioVoice {
public:
    virtual ~AudioVoice() = default;
    virtual void apply(const AudioSettings& settings) = 0;
    virtual void fadeTo(float share) = 0;  // share of its volume, 0 to 1
};

class AudioOutput : public Singleton<AudioOutput> {
public:
    bool open();  // false, with one log line, when this machine has no sound device
    std::unique_ptr<AudioVoice> play(const AudioClip& clip, const AudioSettings& settings);
    void prepare(const AudioClip& clip);  // decodes the clip in advance, so that it starts at once
    // Fades a sound out within this time. If it were cut off at once, it would click.
    void fadeOut(std::unique_ptr<AudioVoice> voice, double seconds);
    void update(double seconds);  // once a frame
    void setListener(Vec3 position, Vec3 forward, Vec3 up);
    void setMuted(bool isMuted);  // sounds go on unheard

private:
    struct Ending {
        std::unique_ptr<AudioVoice> voice;
        double length;
        double left;
    };

    std::shared_ptr<AudioBuffer> bufferOf(const AudioClip& clip) const;

    std::shared_ptr<class AudioDevice> m_device;
    std::vector<Ending> m_fadingOut;
};

}  // namespace engine
