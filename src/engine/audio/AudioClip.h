#pragma once

// A sound as it was shipped: Ogg Vorbis, one channel (may be heard from a place in the world) or two.
// It stays compressed until an open AudioOutput plays it; its length is always known.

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

    explicit AudioClip(std::string ogg);  // raises std::runtime_error when it cannot be played

    double length() const { return m_length; }  // seconds
    int channels() const { return m_channels; }
    int rate() const { return m_rate; }  // samples a second

    // The whole sound, channels interleaved. Slow; safe on any thread. Damaged parts are left out.
    static std::vector<int16_t> decode(const std::string& ogg);

private:
    friend class AudioOutput;

    std::shared_ptr<const std::string> m_ogg;
    double m_length = 0;
    int m_channels = 0;
    int m_rate = 0;
    mutable std::weak_ptr<AudioBuffer> m_buffer;  // AudioOutput's, while the clip is heard
    // Keeps that of a short one since it was first played, and of a long one that was prepared until then.
    mutable std::shared_ptr<AudioBuffer> m_keptBuffer;
};

}  // namespace engine
