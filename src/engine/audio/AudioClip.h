#pragma once

// A compressed sound: Ogg Vorbis with two channels, or with one if it is to come from a position in the world.
// AudioOutput decodes it when it is needed; its length is always known.

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Resources.h"

namespace engine {

class AudioBuffer;

class AudioClip : public Asset {
public:
    static constexpr double LongestSeconds = 600;

    explicit AudioClip(std::string ogg);  // throws std::runtime_error if the sound cannot be played

    double length() const { return m_length; }  // seconds
    int channels() const { return m_channels; }
    int rate() const { return m_rate; }  // samples a second

    // Returns the whole sound, channels interleaved. Slow; thread-safe. Damaged parts are left out.
    static std::vector<int16_t> decode(const std::string& ogg);

private:
    friend class AudioOutput;

    std::shared_ptr<const std::string> m_ogg;
    double m_length = 0;
    int m_channels = 0;
    int m_rate = 0;
    mutable std::weak_ptr<AudioBuffer> m_buffer;  // set by AudioOutput; alive while the clip is played
    // Keeps the buffer of a short clip after it was first played, and that of a prepared long clip until it is played.
    mutable std::shared_ptr<AudioBuffer> m_keptBuffer;
};

}  // namespace engine
