#pragma once

// The sound card. Until open() succeeds there is none, and playing gives nothing to hold; the game
// does not notice, since AudioSource keeps its own time.

#include <memory>
#include <vector>

#include "engine/audio/AudioClip.h"
#include "engine/base/Math.h"
#include "engine/base/Singleton.h"

namespace engine {

struct AudioSettings {
    bool isLoop = false;
    bool is3D = false;  // for clips of one channel
    float volume = 1;
    float pitch = 1;
    float minDistance = 1;    // full volume up to here, then falling evenly
    float maxDistance = 500;  // nothing is heard from here on
    Vec3 position{0};
};

// One sound being heard; ends with its owner. Begins as soon as the clip is decoded.
class AudioVoice {
public:
    virtual ~AudioVoice() = default;
    virtual void apply(const AudioSettings& settings) = 0;
    virtual void fadeTo(float share) = 0;  // of its volume
};

class AudioOutput : public Singleton<AudioOutput> {
public:
    bool open();  // false, with one log line, when this machine has no sound device
    std::unique_ptr<AudioVoice> play(const AudioClip& clip, const AudioSettings& settings);
    void prepare(const AudioClip& clip);  // decodes it ahead, so that it begins at once
    // Fades a sound out within so many seconds: one that is cut off clicks.
    void end(std::unique_ptr<AudioVoice> voice, double seconds);
    void update(double seconds);  // once a frame
    void setListener(Vec3 position, Vec3 forward, Vec3 up);

private:
    struct Ending {
        std::unique_ptr<AudioVoice> voice;
        double length;
        double left;
    };

    std::shared_ptr<AudioBuffer> bufferOf(const AudioClip& clip) const;

    std::shared_ptr<class AudioDevice> m_device;
    std::vector<Ending> m_endings;
};

}  // namespace engine
