/*
 * Plays clips through OpenAL. play() finds or creates the clip's AudioBuffer, which decodes on
 * another thread, and returns a voice that may still be waiting for it. Each apply() checks again
 * and starts the sound once the samples are there, so voices need regular calls. Voices that fade
 * out move to m_fadingOut, where update() lowers their volume and finally destroys them. Voices
 * hold their buffer, and buffers hold the device.
 */
#include "engine/audio/AudioOutput.h"

#include <AL/al.h>
#include <AL/alc.h>

#include <algorithm>
#include <chrono>
#include <future>

#include "engine/base/Log.h"

namespace engine {

// The opened device. Buffers and voices hold it, so that it closes after the last of them.
class AudioDevice {
public:
    // Without a device or context the object still exists, but isOpen() is false and
    // AudioOutput::open() discards it.
    AudioDevice() : m_device(alcOpenDevice(nullptr)) {
        m_context = m_device ? alcCreateContext(m_device, nullptr) : nullptr;
        alcMakeContextCurrent(m_context);
        alDistanceModel(AL_LINEAR_DISTANCE_CLAMPED);
    }
    ~AudioDevice() {
        // After a second open(), voices may keep the old device alive for a while. When it closes,
        // the new device's context must stay current.
        if (alcGetCurrentContext() == m_context) alcMakeContextCurrent(nullptr);
        if (m_context) alcDestroyContext(m_context);
        if (m_device) alcCloseDevice(m_device);
    }
    AudioDevice(const AudioDevice&) = delete;

    bool isOpen() const { return m_context != nullptr; }

private:
    ALCdevice* m_device;
    ALCcontext* m_context;
};

// A clip's samples on the device, decoded by another thread.
class AudioBuffer {
public:
    AudioBuffer(std::shared_ptr<AudioDevice> device, std::shared_ptr<const std::string> ogg, int channels, int rate)
        : m_device(std::move(device)), m_format(channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16), m_rate(rate) {
        // The thread shares ownership of the compressed bytes, so the clip may be destroyed
        // meanwhile. The future's destructor waits for the thread, so destroying a buffer early
        // blocks until decoding ends.
        m_samples = std::async(std::launch::async, [ogg = std::move(ogg)] { return AudioClip::decode(*ogg); });
    }
    ~AudioBuffer() {
        if (m_name) alDeleteBuffers(1, &m_name);
    }
    AudioBuffer(const AudioBuffer&) = delete;

    const std::shared_ptr<AudioDevice>& device() const { return m_device; }

    // The OpenAL buffer; 0 until the clip is decoded.
    ALuint name() {
        // Asks without waiting. get() makes the future invalid, so the samples are uploaded once,
        // on the caller's thread. OpenAL copies them, and the vector can go.
        if (m_samples.valid() && m_samples.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
            const std::vector<int16_t> samples = m_samples.get();
            alGenBuffers(1, &m_name);
            alBufferData(m_name, m_format, samples.data(), static_cast<ALsizei>(samples.size() * sizeof(int16_t)),
                         m_rate);
        }
        return m_name;
    }

private:
    std::shared_ptr<AudioDevice> m_device;
    std::future<std::vector<int16_t>> m_samples;
    ALenum m_format;
    ALsizei m_rate;
    ALuint m_name = 0;
};

namespace {

// OpenAL's space is right-handed.
Vec3 rightHanded(Vec3 v) {
    // Forward (0, 0, 1) becomes (0, 0, -1), the direction in which OpenAL's listener looks by
    // default.
    return {v.x, v.y, -v.z};
}

class DeviceVoice final : public AudioVoice {
public:
    DeviceVoice(std::shared_ptr<AudioBuffer> buffer, const AudioSettings& settings) : m_buffer(std::move(buffer)) {
        alGenSources(1, &m_source);
        apply(settings);
    }
    ~DeviceVoice() override { alDeleteSources(1, &m_source); }

    void apply(const AudioSettings& settings) override {
        alSourcei(m_source, AL_LOOPING, settings.isLoop);
        m_volume = settings.volume;
        // Rises by a quarter with each call, whatever the time between them: a loop reaches full
        // volume at the fourth call after its start. Other sounds are at 1 already.
        if (m_isStarted) m_fadeIn = std::min(1.0f, m_fadeIn + 0.25f);
        fadeTo(1);
        alSourcef(m_source, AL_PITCH, settings.pitch);
        // A sound without a position is placed at the listener itself, and the rolloff of 0 keeps
        // distance from changing its volume.
        alSourcei(m_source, AL_SOURCE_RELATIVE, !settings.is3D);
        alSourcef(m_source, AL_ROLLOFF_FACTOR, settings.is3D ? 1.0f : 0.0f);
        alSourcef(m_source, AL_REFERENCE_DISTANCE, settings.minDistance);
        // Never below the minimum, so that the range of the falling volume is not negative. From 1
        // to 5, a sound at distance 3 has half its volume.
        alSourcef(m_source, AL_MAX_DISTANCE, std::max(settings.minDistance, settings.maxDistance));
        const Vec3 position = settings.is3D ? rightHanded(settings.position) : Vec3(0);
        alSourcefv(m_source, AL_POSITION, &position.x);
        // Comes last, so that the sound starts with all settings in place.
        if (!m_isStarted) begin(settings.isLoop);
    }
    void fadeTo(float share) override { alSourcef(m_source, AL_GAIN, m_volume * m_fadeIn * share); }

private:
    void begin(bool isLoop) {
        const ALuint buffer = m_buffer->name();
        // Still being decoded; the next apply() tries again.
        if (!buffer) return;
        if (isLoop) m_fadeIn = 0;  // fades in: a loop's beginning may continue the sound at its end, which would click
        // The volume must be set before playing, or a loop's first samples would be heard at full
        // volume.
        fadeTo(1);
        alSourcei(m_source, AL_BUFFER, static_cast<ALint>(buffer));
        alSourcePlay(m_source);
        m_isStarted = true;
    }

    std::shared_ptr<AudioBuffer> m_buffer;
    ALuint m_source = 0;
    bool m_isStarted = false;
    float m_volume = 1;
    float m_fadeIn = 1;  // rises from 0 to 1 while a loop fades in
};

}  // namespace

bool AudioOutput::open() {
    // Lets go of the old device first. If opening fails, play() returns null from then on.
    m_device = nullptr;
    auto device = std::make_shared<AudioDevice>();
    if (device->isOpen())
        m_device = std::move(device);
    else
        log::warning("No sound device; the game stays silent");
    return m_device != nullptr;
}

std::shared_ptr<AudioBuffer> AudioOutput::bufferOf(const AudioClip& clip) const {
    auto buffer = clip.m_buffer.lock();
    // A new buffer is needed if the last user of the old one is gone, or if it belongs to a device
    // opened earlier.
    if (!buffer || buffer->device() != m_device)
        clip.m_buffer = buffer = std::make_shared<AudioBuffer>(m_device, clip.m_ogg, clip.m_channels, clip.m_rate);
    return buffer;
}

void AudioOutput::prepare(const AudioClip& clip) {
    if (m_device) clip.m_keptBuffer = bufferOf(clip);
}

std::unique_ptr<AudioVoice> AudioOutput::play(const AudioClip& clip, const AudioSettings& settings) {
    if (!m_device) return nullptr;
    constexpr double Short = 10;  // seconds; short clips stay decoded to start at once, music would take up to 10 MB
    auto buffer = bufferOf(clip);
    // For a long clip, this drops what prepare() kept. From here on only its voices hold the
    // buffer, and its memory is freed with the last of them.
    clip.m_keptBuffer = clip.m_length < Short ? buffer : nullptr;
    return std::make_unique<DeviceVoice>(std::move(buffer), settings);
}

void AudioOutput::fadeOut(std::unique_ptr<AudioVoice> voice, double seconds) {
    if (voice) m_fadingOut.push_back({std::move(voice), seconds, seconds});
}

void AudioOutput::update(double seconds) {
    constexpr double Latency = 0.05;  // seconds until the device has applied a change
    // Limits the step, so that one long frame does not end a fade at once. A fade of 0.05 seconds
    // takes at least two updates: the share is 0.5, then 0.
    const double step = std::min(seconds, Latency / 2);
    std::erase_if(m_fadingOut, [&](Ending& ending) {
        ending.left -= step;
        ending.voice->fadeTo(static_cast<float>(std::max(0.0, ending.left / ending.length)));
        // The silent voice is kept a little longer, because destroying it before the device has
        // applied the last volume would click.
        return ending.left < -Latency;
    });
}

void AudioOutput::setListener(Vec3 position, Vec3 forward, Vec3 up) {
    if (!m_device) return;
    const Vec3 place = rightHanded(position);
    // OpenAL reads six floats in a row, forward and then up, so the two vectors must lie next to
    // each other.
    const Vec3 axes[] = {rightHanded(forward), rightHanded(up)};
    alListenerfv(AL_POSITION, &place.x);
    alListenerfv(AL_ORIENTATION, &axes[0].x);
}

void AudioOutput::setMuted(bool isMuted) {
    if (m_device) alListenerf(AL_GAIN, isMuted ? 0.0f : 1.0f);
}

}  // namespace engine
