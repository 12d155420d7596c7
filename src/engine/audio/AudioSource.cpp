/*
 * Plays an object's clip through AudioOutput and counts the played time itself. play() ends the
 * previous sound and asks for a voice; lateUpdate() then advances the time and passes the current
 * settings to the voice, which may only start then. isPlaying() depends on m_playing alone, with
 * or without a voice.
 */
#include "engine/audio/AudioSource.h"

#include <algorithm>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

REGISTER_COMPONENT(AudioSource)
    .forBundles()
    .operation("Play", &AudioSource::play)
    .operation("Stop", &AudioSource::stop);
REGISTER_COMPONENT(AudioListener);

void AudioSource::play() {
    stop();
    // Without a clip, or on an inactive object, play() therefore only stops.
    if (!clip || !isActiveAndEnabled()) return;
    m_playing = clip;
    m_playedSeconds = 0;
    m_lastUpdate = gameClock().realTime;
    m_voice = AudioOutput::Instance().play(*m_playing, settings());
}

void AudioSource::fadeOut(double seconds) {
    // If the output no longer exists, the voice is destroyed at once, without a fade.
    if (AudioOutput::exists()) AudioOutput::Instance().fadeOut(std::move(m_voice), seconds);
    m_voice = nullptr;
    m_playing = nullptr;
}

AudioSettings AudioSource::settings() const {
    return {.isLoop = isLoop,
            .is3D = is3D,
            .volume = std::clamp(volume, 0.0f, 1.0f),
            .pitch = std::clamp(pitch, 0.1f, 3.0f),
            .minDistance = std::max(minDistance, 0.01f),
            .maxDistance = maxDistance,
            .position = object().position()};
}

void AudioSource::start() {
    if (playOnStart && !isPlaying()) play();
}

void AudioSource::lateUpdate() {
    if (!m_playing) return;
    const AudioSettings now = settings();
    // At pitch 2, half a second of real time counts as one second of the clip.
    m_playedSeconds += (gameClock().realTime - m_lastUpdate) * now.pitch;
    m_lastUpdate = gameClock().realTime;
    if (m_voice) m_voice->apply(now);  // also if the clip's time is over: after a long frame, it may only start now
    if (!isLoop && m_playedSeconds >= m_playing->length()) m_playing = nullptr;  // the voice ends by itself
}

void AudioListener::cameraUpdate() {
    AudioOutput::Instance().setListener(object().position(), object().forward(), object().up());
}

}  // namespace engine
