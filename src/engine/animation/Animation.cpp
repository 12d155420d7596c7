/*
 * Plays one clip at a time by moving its time on in each frame, posing the object through the
 * clip's binding and sending the events that were passed. Each clip gets one shared state, which
 * play() and queue() find by name. animate() works out the new time and moveTo() applies it. An
 * event may call back into play() or stop(), so m_run is raised at each start and stop, and
 * moveTo() compares it to notice. begin() sets m_playing before pose(), which uses it unchecked.
 */
#include "engine/animation/Animation.h"

#include <algorithm>
#include <cmath>

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace engine {

REGISTER_COMPONENT(Animation).forBundles();

void AnimationState::setTime(float time) {
    m_time = time;
    // Finds the first event that is not earlier than the time, which needs events sorted by time.
    // With events at 0.1, 0.3 and 0.5, a jump to 0.3 gives index 1, so the event at 0.3 is still
    // called by the next moveTo().
    const auto next = std::ranges::lower_bound(m_clip->events, time, {}, &AnimationEvent::time);
    m_nextEvent = static_cast<size_t>(next - m_clip->events.begin());
}

// --- clips ---

void Animation::addClip(std::shared_ptr<AnimationClip> added) {
    clips.push_back(std::move(added));
    onFieldsChanged();
}

void Animation::onFieldsChanged() {
    const auto add = [this](const std::shared_ptr<AnimationClip>& known) {
        // States are matched by clip address. Repeated calls therefore keep the time and speed of
        // known clips, and a default clip that is also listed gets one state.
        const auto isSame = [&](const State& state) { return &state->clip() == known.get(); };
        if (known && std::ranges::none_of(m_states, isSame))
            m_states.push_back(std::make_shared<AnimationState>(known));
    };
    add(clip);
    for (const auto& known : clips) add(known);
}

Animation::State Animation::find(std::string_view name) const {
    for (const State& state : m_states)
        if (state->clip().clipName() == name) return state;
    return nullptr;
}

AnimationState* Animation::state(std::string_view name) const {
    return find(name).get();
}

// --- playing ---

void Animation::begin(State state) {
    ++m_run;
    m_playing = std::move(state);
    m_playing->setTime(0);
    m_playing->m_binding.bind(object(), m_playing->clip());
    // Holds the clip for the current frame, so its first pose is shown at time 0 and animate()
    // moves it from the next frame on.
    m_heldFrame = world().clock().frame;
    pose();
}

bool Animation::play() {
    return clip && play(clip->clipName());
}

bool Animation::play(std::string_view name) {
    const State state = find(name);
    if (!state) return false;
    m_queue.clear();
    // A clip that already plays is not restarted, but what was queued behind it is gone by now.
    if (m_playing != state) begin(state);
    return true;
}

bool Animation::queue(std::string_view name) {
    if (!m_playing) return play(name);
    const State state = find(name);
    if (state) m_queue.push_back(state);
    return state != nullptr;
}

void Animation::stop() {
    ++m_run;
    m_playing = nullptr;
    m_queue.clear();
}

void Animation::onEnable() {
    if (playsAutomatically && !m_playing) play();
}

void Animation::animate() {
    const Clock& clock = world().clock();
    if (!m_playing || m_heldFrame >= clock.frame) return;
    const State state = m_playing;
    const float length = state->length();
    const float time = state->m_time + (useRealTime ? clock.unscaledDeltaTime : clock.deltaTime) * state->speed;
    // With length 1, a step from 0.9 to 1.2 first goes to 1, so the events near the end are still
    // called.
    if (!moveTo(std::min(time, length)) || time < length) return;
    if (state->loop) {
        state->setTime(0);
        // The loop then goes on from 0 to 0.2. Whole extra rounds are dropped by fmod without
        // their events, and a length of 0 must not reach it, as the result would be NaN.
        moveTo(length > 0 ? std::fmod(time, length) : 0);
    } else if (m_queue.empty()) {
        stop();
    } else {
        const State next = m_queue.front();
        m_queue.erase(m_queue.begin());
        begin(next);
    }
}

bool Animation::moveTo(float time) {
    const State state = m_playing;
    const uint32_t run = m_run;
    // Sets the time directly because setTime() would move m_nextEvent past the events that are to
    // be called below.
    state->m_time = time;
    pose();
    const auto& events = state->clip().events;
    while (m_run == run && state->m_nextEvent < events.size() && events[state->m_nextEvent].time <= time) {
        // The index goes on before the call, so an event that leads back here is not sent twice.
        const AnimationEvent& event = events[state->m_nextEvent++];
        object().sendMessage(event.call, event.argument);
    }
    return m_run == run;
}

// --- posing ---

void Animation::pose() {
    const State state = m_playing;
    state->m_binding.pose(state->clip(), state->m_time);
}

void Animation::sample() {
    if (!m_playing) return;
    // Holds this frame and the next, so it makes no difference whether sample() runs before or
    // after animate(). After a call in frame 10, the clip moves again in frame 12.
    m_heldFrame = world().clock().frame + 1;
    pose();
}

void Animation::sample(SceneObject& object, const AnimationClip& clip, float time) {
    if (const auto* animation = object.getComponent<Animation>()) {
        const auto& states = animation->m_states;
        const auto known = std::ranges::find(states, &clip, [](const State& state) { return &state->clip(); });
        // A clip that the object's Animation knows reuses its binding. Any other clip gets a
        // temporary one, which looks up all targets on each call.
        if (known != states.end()) {
            const State state = *known;
            state->m_binding.bind(object, clip);
            return state->m_binding.pose(clip, time);
        }
    }
    AnimationBinding binding;
    binding.bind(object, clip);
    binding.pose(clip, time);
}

}  // namespace engine
