/*
 * Plays clips on fixed pools of sources and fades them over several frames. awake() has to fill
 * the pools first; a request then passes from channelOf to Channel::choose, which finds a source,
 * and on to AudioSourceClip::play. Stops and queries find a clip again through the entry that last
 * played it. The fade routines share each entry's fade number with these calls: play() and stop()
 * set it to 0, which tells a running fade-out that the source is no longer its own.
 */
#include "core/AudioManager.h"

#include <algorithm>

#include "core/SettingManager.h"
#include "core/TimeHelper.h"
#include "engine/base/Random.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(AudioManager);

using SoundOptionType = CommonDefine::SoundOptionType;

// Two sources let one ambience or music clip fade out while the next begins. A third clip is
// dropped while both are busy.
static constexpr int sameTimePlayAMBCount = 2;
static constexpr int sameTimePlayBGMCount = 2;
static constexpr int sameTimePlayEffectCount = 20;
static constexpr int sameTimePlayVoiceCount = 10;
static constexpr int SameTimePlay3DEffectCount = 10;
static constexpr Vec3 HidePosition{0, -10000, 0};  // for silent 3D sources
// Time in seconds in which stopped sounds fade out, while the next ones already begin.
static constexpr double HandOver = 0.6;

static bool isPlayable(SoundOptionType type) {
    return SettingManager::Instance()->IsAudioPlayable(type);
}

// ---------------------------------------------------------------- set-up

void AudioManager::awake() {
    addSources(m_BGM, sameTimePlayBGMCount);
    addSources(m_AMB, sameTimePlayAMBCount);
    addSources(m_effect, sameTimePlayEffectCount);
    addSources(m_voice, sameTimePlayVoiceCount);
    add3DSources();
    // No entry has a clip yet, so these calls just set the channel volumes to 1 or 0 for the
    // sounds to come.
    EffectOnOff(isPlayable(SoundOptionType::SoundEffect));
    BGMOnOff(isPlayable(SoundOptionType::SoundBGM));
}

void AudioManager::addSources(Channel& channel, int count) {
    for (int i = 0; i < count; ++i) channel.sources.push_back({.src = object().addComponent<AudioSource>()});
}

// The scene's own object becomes the first source and nine copies follow, as each 3D sound needs
// an object with its own position. Without a base object or its AudioSource the pool stays empty,
// and PlayAudioClip3D then returns null.
void AudioManager::add3DSources() {
    AudioSource* original = m_baseEffectSound3D ? m_baseEffectSound3D->getComponent<AudioSource>() : nullptr;
    if (!original) return;
    m_effect3D.sources.push_back({.src = original});
    for (int i = 1; i < SameTimePlay3DEffectCount; ++i) {
        SceneObject* copy = SceneObject::instantiate(*m_baseEffectSound3D, &object());
        copy->setLocalRotation(Quat(1, 0, 0, 0));
        copy->setLocalScale(Vec3(1));
        copy->setPosition(HidePosition);
        m_effect3D.sources.push_back({.src = copy->getComponent<AudioSource>()});
    }
}

void AudioManager::Initialize() {
    StopAllAudioClip();
    for (AudioSourceClip& entry : m_effect3D.sources)
        if (entry.src) entry.src->object().setPosition(HidePosition);
}

// ---------------------------------------------------------------- channels

AudioManager::Channel& AudioManager::channelOf(AudioType type) {
    // None ends in the default branch with BGM. The 3D pool has no type of its own, so code that
    // means all effects must add m_effect3D itself.
    switch (type) {
        case AudioType::Effect:
            return m_effect;
        case AudioType::Voice:
            return m_voice;
        case AudioType::AMB:
            return m_AMB;
        default:
            return m_BGM;
    }
}

// Switching on passes over sources that are fading out, since they would jump back to full volume.
// Switching off silences these too. An entry requested at 0.5 goes to 0 and later back to 0.5,
// because entry.volume is kept apart from the channel's volume.
void AudioManager::Channel::switchTo(bool isOn) {
    volume = isOn ? 1 : 0;
    for (AudioSourceClip& entry : sources)
        if (entry.clip && entry.src && !(isOn && entry.fade)) entry.src->volume = volume * entry.volume;
}

// A clip that is still fading out starts again on its own source, so that it never plays twice.
AudioManager::AudioSourceClip* AudioManager::Channel::choose(const Clip& clip) {
    // A table index without a clip arrives here as null, and the request ends without a sound.
    if (!clip) return nullptr;
    for (AudioSourceClip& entry : sources)
        if (entry.fade && entry.clip == clip) return &entry;
    // A clip that plays without a fade number is not reused: it gets another free source, so an
    // effect can overlap itself.
    for (AudioSourceClip& entry : sources)
        if (entry.src && !entry.isPlaying()) return &entry;
    return nullptr;
}

std::vector<AudioManager::AudioSourceClip*> AudioManager::Channel::playing() {
    std::vector<AudioSourceClip*> found;
    for (AudioSourceClip& entry : sources)
        if (entry.isPlaying()) found.push_back(&entry);
    return found;
}

AudioSource* AudioManager::AudioSourceClip::play(const Clip& newClip, bool isLoop, float channelVolume, float newVolume,
                                                 float pitch) {
    clip = newClip;
    volume = newVolume;
    // Takes the source away from a fade-out that still runs on it; otherwise that routine would go
    // on lowering the new sound and then stop it.
    fade = 0;
    src->clip = newClip;
    src->isLoop = isLoop;
    src->volume = channelVolume * newVolume;
    src->pitch = pitch;
    src->play();
    return src.get();
}

// The source does this short fade by itself, without a routine. The clip stays in the entry, so
// FindAudioSource can still return it after the stop.
void AudioManager::AudioSourceClip::stop(double seconds) {
    if (src) src->fadeOut(seconds);
    fade = 0;
}

void AudioManager::EffectOnOff(bool isOn) {
    m_effect.switchTo(isOn);
    m_effect3D.switchTo(isOn);
}

void AudioManager::BGMOnOff(bool isOn) {
    m_BGM.switchTo(isOn);
    m_AMB.switchTo(isOn);
}

// ---------------------------------------------------------------- by clip

AudioSource* AudioManager::PlayAudioClip(const Clip& clip, bool isLoop, AudioType type, float volume, float pitch) {
    // Music and ambience pass even when switched off and start at channel volume 0.
    const bool isEffect = type == AudioType::Effect || type == AudioType::Voice;
    if (isEffect && !isPlayable(SoundOptionType::SoundEffect)) return nullptr;
    Channel& channel = channelOf(type);
    AudioSourceClip* entry = channel.choose(clip);
    return entry ? entry->play(clip, isLoop, channel.volume, volume, pitch) : nullptr;
}

AudioSource* AudioManager::PlayAudioClip3D(const Clip& clip, Vec3 pos, float minDistance, float maxDistance,
                                           float volume, float pitch, bool isLoop) {
    if (!isPlayable(SoundOptionType::SoundEffect)) return nullptr;
    AudioSourceClip* entry = m_effect3D.choose(clip);
    if (!entry) return nullptr;
    // Range and position are set before play(), so that the sound does not begin at the place of
    // the source's previous one.
    entry->src->minDistance = minDistance;
    entry->src->maxDistance = maxDistance;
    entry->src->object().setPosition(pos);
    return entry->play(clip, isLoop, m_effect3D.volume, volume, pitch);
}

// Returns the first entry that last played the clip, even if it has finished or is fading out.
// Callers that need a sounding clip must also ask isPlaying().
AudioManager::AudioSourceClip* AudioManager::FindAudioSource(const Clip& clip, AudioType type) {
    if (!clip) return nullptr;
    std::vector<Channel*> channels = {&channelOf(type)};
    if (type == AudioType::None) channels = {&m_BGM, &m_AMB, &m_effect, &m_voice, &m_effect3D};
    if (type == AudioType::Effect) channels = {&m_effect, &m_effect3D};
    for (Channel* channel : channels)
        for (AudioSourceClip& entry : channel->sources)
            if (entry.clip == clip) return &entry;
    return nullptr;
}

void AudioManager::StopAudioClip(AudioType type) {
    // Without this test None would stop the music, because channelOf maps it to BGM.
    if (type == AudioType::None) return;
    for (AudioSourceClip* entry : channelOf(type).playing()) entry->stop(HandOver);
    if (type == AudioType::Effect) stop3DEffects();
}

void AudioManager::stop3DEffects() {
    for (AudioSourceClip* entry : m_effect3D.playing()) {
        entry->src->object().setPosition(HidePosition);
        entry->stop(HandOver);
    }
}

void AudioManager::StopAudioClip(const Clip& clip, AudioType type) {
    if (AudioSourceClip* entry = FindAudioSource(clip, type)) entry->stop();
}

// The slot is cleared first, so that no old fade keeps a later StopFadeBGM from starting.
void AudioManager::StopBGM() {
    m_StopFadeBgmCoroutine.clear();
    StopAudioClip(AudioType::BGM);
}

void AudioManager::StopAllAudioClip() {
    // Routines that end here no longer reach their own stop(), so the loop has to come afterwards
    // to stop their sources and reset the fade numbers.
    stopRoutines();
    for (AudioType type : {AudioType::BGM, AudioType::AMB, AudioType::Effect, AudioType::Voice}) StopAudioClip(type);
}

bool AudioManager::IsPlaying(const Clip& clip, AudioType type) {
    const AudioSourceClip* entry = FindAudioSource(clip, type);
    return entry && entry->isPlaying() && !entry->fade;
}

// This is the volume at the source, with the channel's volume and the progress of a fade included;
// 0 if the clip is not found.
float AudioManager::GetVolume(const Clip& clip) {
    const AudioSourceClip* entry = FindAudioSource(clip, AudioType::None);
    return entry && entry->src ? entry->src->volume : 0;
}

void AudioManager::SetVolume(AudioType type, const Clip& clip, float volume) {
    const AudioSourceClip* entry = FindAudioSource(clip, AudioType::None);
    if (!entry || !entry->isPlaying()) return;
    // The type picks the channel volume to multiply by, not the place to search. With music off,
    // 0.5 becomes 0 for BGM but stays 0.5 for None. entry->volume is left alone, so switchTo later
    // restores the requested value.
    entry->src->volume = (type == AudioType::None ? 1 : channelOf(type).volume) * volume;
}

// ---------------------------------------------------------------- fades

void AudioManager::StopFadeBGM() {
    // Losing 1 per second for one second silences even full volume. Further calls are ignored
    // while this fade runs.
    if (!m_StopFadeBgmCoroutine.isRunning()) m_StopFadeBgmCoroutine.play(this, fadeOut(m_BGM.playing(), 1, 1));
}

void AudioManager::StopFadeAMB(float time) {
    // A time of 4 gives a rate of 0.25 per second. With a time of 0 the loop in fadeOut is
    // skipped, so the rate is not used and the sources stop at once.
    if (!m_StopFadeAmbCoroutine.isRunning())
        m_StopFadeAmbCoroutine.play(this, fadeOut(m_AMB.playing(), time, 1 / time));
}

void AudioManager::PlayFadeAMB(const Clip& clip, bool isLoop, float time) {
    if (clip && !m_PlayFadeInAmbCorotine.isRunning()) m_PlayFadeInAmbCorotine.play(this, fadeInAMB(clip, isLoop, time));
}

// Skips sources that were stopped or started again in the meantime.
Routine AudioManager::fadeOut(std::vector<AudioSourceClip*> entries, float seconds, float volumePerSecond) {
    // Each run has its own number, starting at 1. If run 7 loses a source to a new sound and run 8
    // then fades that one, run 7 sees 8 instead of 7 and leaves it alone.
    static int s_lastFade = 0;
    const int fade = ++s_lastFade;
    for (AudioSourceClip* entry : entries) entry->fade = fade;
    // With no entries the routine ends at once instead of keeping its slot busy for the whole
    // time.
    while (seconds > 0 && !entries.empty()) {
        const float delta = TimeHelper::CheckDeltaTime();
        seconds -= delta;
        for (AudioSourceClip* entry : entries)
            if (entry->fade == fade && entry->src)
                entry->src->volume = std::max(0.0f, entry->src->volume - delta * volumePerSecond);
        co_await nextFrame();
    }
    for (AudioSourceClip* entry : entries)
        if (entry->fade == fade) entry->stop();
}

Routine AudioManager::fadeInAMB(Clip clip, bool isLoop, float time) {
    AudioSourceClip* entry = m_AMB.choose(clip);
    if (!entry) co_return;
    // A fade number here means that choose() found this clip fading out. It plays on without a
    // restart and keeps its earlier loop setting and requested volume.
    if (entry->fade) {
        entry->fade = 0;  // fades in again from its current volume
    } else {
        entry->play(clip, isLoop, m_AMB.volume, 1, 1);
        // Must follow play(), which sets the full volume.
        entry->src->volume = 0;
    }
    for (float done = 0; done < time;) {
        co_await nextFrame();
        // During the wait the source may have been stopped, given to a fade-out or reused for
        // another clip, so this is tested before the volume is touched.
        if (!entry->isPlaying() || entry->fade || entry->clip != clip) co_return;
        const float delta = TimeHelper::CheckDeltaTime();
        done += delta;
        // With a time of 2 and a frame of 0.5 seconds the volume rises by 0.25. The limit is read
        // anew in each frame, so ambience that is switched off meanwhile stays at 0.
        entry->src->volume = std::min(entry->src->volume + delta / time, m_AMB.volume * entry->volume);
    }
    entry->src->volume = m_AMB.volume * entry->volume;
}

// ---------------------------------------------------------------- by the sound tables

static AudioManager::Clip clipAt(const std::vector<AudioManager::Clip>& clips, auto type) {
    // A negative value turns into a huge index and fails the range test like one past the end.
    const auto index = static_cast<size_t>(type);
    return index < clips.size() ? clips[index] : nullptr;
}
AudioManager::Clip AudioManager::clipOf(UISoundType type) const {
    return clipAt(m_listUIAudioClip, type);
}
AudioManager::Clip AudioManager::clipOf(SoundTypes type) const {
    return clipAt(m_listInGameAudioClip, type);
}

void AudioManager::FadeOutSound(SoundTypes type) {
    AudioSourceClip* entry = FindAudioSource(clipOf(type), AudioType::Effect);
    // The current volume serves as the duration: 0.4 falls by 1 per second and reaches 0 after 0.4
    // seconds. No slot is used, so several sounds can fade at the same time.
    if (entry && entry->isPlaying()) startRoutine(fadeOut({entry}, entry->src->volume, 1));
}

void AudioManager::PlayPlayerWalkSound() {
    const int count = static_cast<int>(m_listCharWalkClip.size());
    if (count > 0) PlayAudioClip(m_listCharWalkClip[static_cast<size_t>(randomRange(0, count))], AudioType::Effect);
}

void AudioManager::PlayAnimalHitSound(Vec3 startPos, Vec3 lastPos, bool isLastShot, Hearing hearing) {
    const float distance = glm::distance(startPos, lastPos);
    const auto [near, far, farthest] = hearing;
    const bool isNear = isLastShot || distance <= near;
    // If far is not beyond near, there is no range in between: everything past near counts as far,
    // which also keeps the division below from having a zero divisor.
    const bool isFar = !isNear && (distance >= far || far <= near);
    if (!isFar) PlaySound3D(SoundTypes::HitCloseRange, lastPos, near, far, 1, 1, false);
    if (isNear) return;
    // With near 20 and far 60, a hit at 30 plays the close sound and the echo at (30 - 20) / (60 -
    // 20) = 0.25. At 60 the echo plays alone at volume 1.
    const float volume = isFar ? 1 : (distance - near) / (far - near);
    PlaySound3D(SoundTypes::HitLongRange, lastPos, 1, farthest, volume, 1, false);
}

}  // namespace archery
