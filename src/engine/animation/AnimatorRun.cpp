/*
 * Plays a controller on a model. advance() moves the playhead of each layer, queues reports and
 * takes at most one transition per layer; pose() then computes the node transforms without moving
 * time. The layers share m_parameters and run in order, so a trigger that one layer consumes is
 * already 0 for the next. Playheads point into the layers' states, and these point into the
 * controller and the model, so none of these vectors may change after construction. An interrupted
 * fade starts from the pose that the last pose() call left in the layer.
 */
#include "engine/animation/AnimatorRun.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"

namespace engine {

// --- building ---

AnimatorRun::AnimatorRun(std::shared_ptr<AnimatorController> controller, std::shared_ptr<Model> model)
    : m_controller(std::move(controller)), m_model(std::move(model)) {
    // Parallel to the controller's parameters, so the indices from parse() fit here, too.
    for (const AnimatorParameter& parameter : m_controller->parameters) m_parameters.push_back({parameter.value});
    // Without a model m_rest stays empty, and so do the poses and masks made from it.
    if (m_model)
        for (const ModelNode& node : m_model->nodes) m_rest.push_back(node.rest);
    m_pose = m_scratch = m_other = m_rest;

    for (const AnimatorLayer& data : m_controller->layers) {
        Layer& layer = m_layers.emplace_back();
        layer.data = &data;
        for (const AnimatorStateData& state : data.states) layer.states.push_back(makeState(state));
        if (!data.bones.empty()) layer.mask = makeMask(data.bones);
        layer.pose = layer.frozen = m_rest;
    }
    for (Layer& layer : m_layers) {
        // Must be set before enter(), which copies `now` to `before`: poseLayer() reads the state
        // of `before` even when no fade is running.
        layer.now.state = &layer.states[static_cast<size_t>(layer.data->startIndex)];
        enter(layer, *layer.now.state, 0);
    }
}

AnimatorRun::State AnimatorRun::makeState(const AnimatorStateData& data) {
    State state{&data, {}, {}};
    const auto add = [&](const std::string& name) {
        // A missing clip changes the spacing of a mix: if one of three is lacking, the other two
        // share the range from -1 to 1.
        const ModelClip* const clip = m_model ? m_model->findClip(name) : nullptr;
        if (clip)
            state.clips.push_back(clip);
        else if (m_model)
            log::warning(m_model->name, " has no clip \"", name, "\"");
    };
    if (data.mix)
        for (const std::string& name : data.mix->clips) add(name);
    else if (!data.clip.empty())
        add(data.clip);
    // States that name the same behaviour share one instance, because behaviour() keeps them by
    // name.
    for (const std::string& name : data.behaviours)
        if (StateMachineBehaviour* const known = behaviour(name)) state.behaviours.push_back(known);
    return state;
}

std::vector<bool> AnimatorRun::makeMask(const std::vector<std::string>& bones) const {
    std::vector<bool> mask(m_rest.size());
    for (size_t i = 0; i < mask.size(); ++i) {
        const ModelNode& node = m_model->nodes[i];
        // One pass is enough only if parents come before their children in the model: the parent's
        // entry must be final when a child reads it.
        mask[i] = std::ranges::count(bones, node.name) || (node.parent >= 0 && mask[static_cast<size_t>(node.parent)]);
    }
    return mask;
}

// --- parameters ---

void AnimatorRun::setParameter(std::string_view name, float value) {
    const int index = m_controller->findParameter(name);
    // Counts up before storing, so 0 is left for parameters that were never set. The number grows
    // with parameters of other kinds as well; only the order matters to chooseFromAny().
    if (index >= 0) m_parameters[static_cast<size_t>(index)] = {value, ++m_setCount};
}

float AnimatorRun::parameter(std::string_view name) const {
    const int index = m_controller->findParameter(name);
    return index < 0 ? 0 : m_parameters[static_cast<size_t>(index)].value;
}

// --- states ---

int AnimatorRun::findLayer(std::string_view name) const {
    for (const Layer& layer : m_layers)
        if (layer.data->name == name) return indexOf(layer);
    return -1;
}

const AnimatorRun::State* AnimatorRun::findState(const Layer& layer, std::string_view name) const {
    const std::string& prefix = layer.data->name;
    // Accepts "Base.Idle1" for the state "Idle1" of the layer "Base". The check for the dot leaves
    // a name such as "Baseline" whole.
    if (name.size() > prefix.size() && name.starts_with(prefix) && name[prefix.size()] == '.')
        name.remove_prefix(prefix.size() + 1);
    for (const State& state : layer.states)
        if (state.data->name == name) return &state;
    return nullptr;
}

bool AnimatorRun::play(std::string_view name, int index, float moment) {
    if (index < 0 || index >= static_cast<int>(m_layers.size())) return false;
    Layer& layer = m_layers[static_cast<size_t>(index)];
    const State* const state = findState(layer, name);
    // A fade of 0 makes isFading() false, so the new state shows fully from the next pose().
    if (state) enter(layer, *state, 0, moment);
    return state != nullptr;
}

bool AnimatorRun::crossFade(std::string_view name, int index, float part) {
    if (index < 0 || index >= static_cast<int>(m_layers.size())) return false;
    Layer& layer = m_layers[static_cast<size_t>(index)];
    const State* const state = findState(layer, name);
    // The fade is given in lengths of the state being left: 0.25 of a clip of 2 seconds makes 0.5
    // seconds. It has to be worked out before enter() replaces `now`.
    if (state) enter(layer, *state, part * lengthOf(*layer.now.state));
    return state != nullptr;
}

AnimatorStateInfo AnimatorRun::info(int layer) const {
    if (layer < 0 || layer >= static_cast<int>(m_layers.size())) return {};
    const Playhead& head = m_layers[static_cast<size_t>(layer)].now;
    // The moment is not wrapped: 2.5 means the middle of the third round of a looping clip.
    return {head.state->data->name, lengthOf(*head.state), static_cast<float>(head.moment)};
}

const ModelClip* AnimatorRun::clip(int layer) const {
    if (layer < 0 || layer >= static_cast<int>(m_layers.size())) return nullptr;
    return mixOf(*m_layers[static_cast<size_t>(layer)].now.state).main();
}

void AnimatorRun::enter(Layer& layer, const State& state, float fade, float moment) {
    // If the current fade has only just begun, nothing of it was shown yet: the new one starts from the same pose.
    if (!layer.isFading()) {
        layer.before = layer.now;
        layer.isFrozen = false;
    } else if (layer.faded > 0) {
        // A running fade already involves two states, and `before` holds only one. So the mixed
        // pose shown last stands in for both, and the new fade starts without a jump.
        layer.frozen = layer.pose;
        layer.isFrozen = true;
    }
    layer.fade = fade;
    layer.faded = 0;
    // `reported` lies slightly before the start because reportEvents() skips events that are not
    // later than it. Otherwise an event at the very start of the clip would be lost.
    layer.now = {&state, moment, moment - 1e-4f};
    // report() describes `now`, so Enter comes after the change of state, and advance() queues
    // Exit before calling enter().
    report(layer, Report::Kind::Enter);
}

void AnimatorRun::report(const Layer& layer, Report::Kind kind) {
    const int index = indexOf(layer);
    // One report for each behaviour, with the state's info as it is at this moment. A state
    // without behaviours reports nothing.
    for (StateMachineBehaviour* const receiver : layer.now.state->behaviours)
        reports.push_back({kind, index, info(index), receiver, nullptr});
}

// --- clips ---

AnimatorRun::Mix AnimatorRun::mixOf(const State& state) const {
    if (state.clips.empty()) return {};
    if (state.clips.size() == 1) return {state.clips[0], state.clips[0]};
    // Several clips come only from a mix, so `mix` is set here.
    const float value = m_parameters[static_cast<size_t>(state.data->mix->index)].value;
    // Spreads -1 to 1 over the gaps between the clips. With three clips a value of 0.5 gives 0.75
    // * 2 = 1.5: the second and third clip, half each.
    const float place = std::clamp((value + 1) / 2, 0.0f, 1.0f) * static_cast<float>(state.clips.size() - 1);
    // At the value 1 `place` is the last index, which has no successor. The cap takes the last
    // pair instead, with a part of 1.
    const size_t first = std::min(static_cast<size_t>(place), state.clips.size() - 2);
    return {state.clips[first], state.clips[first + 1], place - static_cast<float>(first)};
}

// A mix has the length of its dominant clip, so the length can change with the parameter. Moments
// are counted in lengths, so the playhead keeps its relative place then. The lower limit matters
// because advance() divides by the result.
float AnimatorRun::lengthOf(const State& state) const {
    const ModelClip* const clip = mixOf(state).main();
    return clip ? std::max(clip->length, 0.01f) : 1;
}

void AnimatorRun::advance(Playhead& head, float seconds, float speed) const {
    const int parameter = head.state->data->speedIndex;
    if (parameter >= 0) speed *= m_parameters[static_cast<size_t>(parameter)].value;
    // 0.1 seconds at speed 2 move a clip of 0.5 seconds by 0.4. An infinite or NaN speed leaves
    // the playhead where it is, as it could not recover from such a moment.
    if (std::isfinite(speed)) head.moment += seconds * speed / lengthOf(*head.state);
}

void AnimatorRun::reportEvents(Layer& layer) {
    Playhead& head = layer.now;
    const ModelClip* const clip = mixOf(*head.state).main();
    if (!clip || head.moment <= head.reported) return;
    const float length = lengthOf(*head.state);
    // A clip that does not loop has only round 0; its round -1 is rejected below.
    const double last = clip->loop ? std::floor(head.moment) : 0;
    // From 0.9 to 2.3 the rounds 1 and 2 are searched: an event at 0.25 is reported for 1.25 and
    // 2.25, one at 0.95 only for 1.95. The earlier round goes first to keep the reports in order.
    for (const double round : {last - 1, last})  // after a long frame, events of earlier rounds are skipped
        for (const ModelEvent& event : clip->events) {
            // An event placed behind the end of the clip counts as one at the end.
            const double moment = round + std::min(event.time / length, 1.0f);
            if (round >= 0 && moment > head.reported && moment <= head.moment)
                reports.push_back({Report::Kind::Event, indexOf(layer), {}, nullptr, &event.name});
        }
    // The range is open at its start and closed at its end, so an event exactly at this moment is
    // not repeated by the next call.
    head.reported = head.moment;
}

void AnimatorRun::advance(float seconds, float speed) {
    for (Layer& layer : m_layers) {
        if (layer.isFading()) {
            layer.faded += seconds * speed;
            // The state being left keeps moving while it fades out, but its events are no longer
            // reported.
            if (!layer.isFrozen) advance(layer.before, seconds, speed);
        }
        advance(layer.now, seconds, speed);
        // Comes before the choice of a transition, so that events reached in this step are
        // reported ahead of Exit and are not lost with the old playhead.
        reportEvents(layer);
        if (const AnimatorTransition* const next = chooseNext(layer)) {
            report(layer, Report::Kind::Exit);
            // The new state starts at moment 0; time left over from this step is not passed on to
            // it.
            enter(layer, layer.states[static_cast<size_t>(next->target)], next->fade);
        }
    }
}

// --- transitions ---

bool AnimatorRun::isReady(const AnimatorTransition& transition, const Playhead& head) const {
    // Compared with the unwrapped moment: 1.5 waits for the middle of the second round, and the
    // condition stays met afterwards.
    if (transition.at && head.moment < *transition.at) return false;
    // Holds for an empty list, so a transition with only "at" depends on time alone.
    return std::ranges::all_of(transition.when, [&](const AnimatorCondition& condition) {
        const float value = m_parameters[static_cast<size_t>(condition.index)].value;
        if (!condition.equals && !condition.above && !condition.below) return value != 0;
        // A missing `equals` compares the value with itself. The limits are exclusive: "below" 5
        // is not met by 5.
        return value == condition.equals.value_or(value) && (!condition.above || value > *condition.above) &&
               (!condition.below || value < *condition.below);
    });
}

// Resets the triggers of a transition. Returns the number of the one that was set last, 0 without a trigger.
uint32_t AnimatorRun::consumeTriggers(const AnimatorTransition& transition) {
    uint32_t latest = 0;
    for (const AnimatorCondition& condition : transition.when) {
        const auto index = static_cast<size_t>(condition.index);
        if (m_controller->parameters[index].kind != AnimatorParameterKind::Trigger) continue;
        latest = std::max(latest, m_parameters[index].triggerOrder);
        m_parameters[index].value = 0;
    }
    return latest;
}

const AnimatorTransition* AnimatorRun::chooseFromAny(Layer& layer) {
    const AnimatorTransition* chosen = nullptr;
    uint32_t latest = 0;
    for (const AnimatorTransition& transition : layer.data->fromAny) {
        if (!isReady(transition, layer.now)) continue;
        // Consumed before it is known whether this transition wins, which drops the triggers of
        // the losers. Later transitions waiting for the same trigger are no longer ready, so the
        // first in the list gets it.
        const uint32_t triggerOrder = consumeTriggers(transition);
        const bool isCurrent = &layer.states[static_cast<size_t>(transition.target)] == layer.now.state;
        // Without a trigger, a lasting condition such as a Bool would restart the current state in
        // each step. Among the rest the latest trigger wins: set as numbers 7 and 9, the 9 is
        // taken. On a tie the earlier transition stays.
        if ((isCurrent && !triggerOrder) || (chosen && triggerOrder <= latest)) continue;
        chosen = &transition;
        latest = triggerOrder;
    }
    if (!chosen || &layer.states[static_cast<size_t>(chosen->target)] != layer.now.state) return chosen;
    const ModelClip* const clip = mixOf(*layer.now.state).main();
    // The trigger is used up even if the looping clip just plays on; chooseNext() then tries the
    // state's own transitions.
    return clip && clip->loop ? nullptr : chosen;
}

const AnimatorTransition* AnimatorRun::chooseNext(Layer& layer) {
    if (const AnimatorTransition* const asked = chooseFromAny(layer)) return asked;
    // Here the first ready transition wins, and the triggers of the others stay set for later
    // steps.
    for (const AnimatorTransition& transition : layer.now.state->data->transitions)
        if (isReady(transition, layer.now)) {
            consumeTriggers(transition);
            return &transition;
        }
    return nullptr;
}

// --- poses ---

static void blend(std::vector<NodeTransform>& from, const std::vector<NodeTransform>& to, float part,
                  const std::vector<bool>& mask = {}) {
    for (size_t i = 0; i < from.size(); ++i) {
        if (!mask.empty() && !mask[i]) continue;
        NodeTransform& place = from[i];
        // A quaternion and its negative are the same rotation. Picking the sign nearer to `place`
        // turns the short way and keeps the weighted sum from cancelling out before it is
        // normalized.
        const Quat turn = glm::dot(place.rotation, to[i].rotation) < 0 ? -to[i].rotation : to[i].rotation;
        place.position = glm::mix(place.position, to[i].position, part);
        place.rotation = glm::normalize(place.rotation * (1 - part) + turn * part);
        place.scale = glm::mix(place.scale, to[i].scale, part);
    }
}

// The state must have clips; poseLayer() checks this. `places` must not be m_scratch, which holds
// the second clip.
void AnimatorRun::poseState(const Playhead& head, std::vector<NodeTransform>& places) {
    const auto pose = [&](const ModelClip& clip, std::vector<NodeTransform>& out) {
        // A looping clip wraps, 2.25 to 0.25, while another one holds its last pose.
        const double moment = clip.loop ? head.moment - std::floor(head.moment) : std::clamp(head.moment, 0.0, 1.0);
        // The buffers are reused, so this also removes what an earlier pose left in them.
        out = m_rest;
        clip.pose(static_cast<float>(moment) * clip.length, out);
    };
    const Mix mix = mixOf(*head.state);
    pose(*mix.first, places);
    if (mix.part <= 0) return;
    // Both clips are read at the same fraction of their own lengths, which keeps clips of
    // different lengths in step.
    pose(*mix.second, m_scratch);
    blend(places, m_scratch, mix.part);
}

// Computes the pose of a layer. Returns how much of it is visible, from 0 to 1.
float AnimatorRun::poseLayer(Layer& layer) {
    const bool isShown = !layer.now.state->clips.empty();
    const bool wasShown = layer.isFrozen || !layer.before.state->clips.empty();
    // Divides only during a fade, as `fade` may be 0 otherwise.
    const float part = layer.isFading() ? layer.faded / layer.fade : 1;
    if (isShown) poseState(layer.now, layer.pose);
    // With nothing to fade from, the layer itself fades in over the earlier ones: 0.05 of 0.2
    // seconds gives a visibility of 0.25.
    if (part >= 1 || !wasShown) return isShown ? part : 0;
    if (layer.isFrozen)
        m_other = layer.frozen;
    else
        poseState(layer.before, m_other);
    if (isShown) blend(m_other, layer.pose, part);
    // Keeps the finished mixture, since enter() freezes layer.pose when this fade is interrupted.
    layer.pose = m_other;
    // Between two visible states the layer stays fully visible. Towards a state without clips, the
    // old pose fades out instead: a part of 0.25 leaves 0.75.
    return isShown ? 1 : 1 - part;
}

const std::vector<NodeTransform>& AnimatorRun::pose() {
    // Starts anew each time, so nodes that no visible layer covers return to rest.
    m_pose = m_rest;
    for (Layer& layer : m_layers)
        if (const float part = poseLayer(layer); part > 0) blend(m_pose, layer.pose, part, layer.mask);
    return m_pose;
}

// --- behaviours ---

StateMachineBehaviour* AnimatorRun::behaviour(const std::string& name) {
    const auto known = std::ranges::find(m_behaviourNames, name);
    if (known != m_behaviourNames.end())
        return m_behaviours[static_cast<size_t>(known - m_behaviourNames.begin())].get();
    const auto settings = m_controller->behaviours.find(name);
    auto made = StateMachineBehaviour::create(
        name, settings == m_controller->behaviours.end() ? StateMachineBehaviour::Settings{} : settings->second);
    // Names and instances share their indices, so both lists must grow together. A null result is
    // kept, too, and makeState() leaves it out. The instances are owned through pointers, so those
    // held by states stay valid when the list grows.
    m_behaviourNames.push_back(name);
    return m_behaviours.emplace_back(std::move(made)).get();
}

}  // namespace engine
