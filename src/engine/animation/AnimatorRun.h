#pragma once

// The state of one Animator: which states and clips play now, the pose they make, and reports of events and of states
// that begin or end. It calls no other code: the Animator passes the reports on.

#include <memory>
#include <string_view>
#include <vector>

#include "engine/animation/Animator.h"

namespace engine {

class AnimatorRun {
public:
    // Without a model each state lasts a second.
    AnimatorRun(std::shared_ptr<AnimatorController> controller, std::shared_ptr<Model> model);

    bool isFor(const AnimatorController* controller, const Model* model) const {
        return controller == m_controller.get() && model == m_model.get();
    }

    void setParameter(std::string_view name, float value);
    float parameter(std::string_view name) const;  // 0 when there is none

    int findLayer(std::string_view name) const;
    bool play(std::string_view state, int layer, float moment);
    bool crossFade(std::string_view state, int layer, float part);
    AnimatorStateInfo info(int layer) const;
    const ModelClip* clip(int layer) const;
    const std::vector<std::unique_ptr<StateMachineBehaviour>>& behaviours() const { return m_behaviours; }

    void advance(float seconds, float speed);
    const std::vector<NodeTransform>& pose();

    struct Report {
        enum class Kind : uint8_t { Enter, Exit, Event } kind;
        int layer;
        AnimatorStateInfo state;
        StateMachineBehaviour* behaviour;  // receives Enter and Exit
        const std::string* event;
    };
    std::vector<Report> reports;  // the Animator takes them out and passes them on

private:
    struct Parameter {
        float value = 0;
        uint32_t triggerOrder = 0;  // for triggers: the one with the highest number was set last
    };
    struct State {
        const AnimatorStateData* data;
        std::vector<const ModelClip*> clips;  // several are mixed; clips that the model lacks are left out
        std::vector<StateMachineBehaviour*> behaviours;
    };
    struct Playhead {
        const State* state = nullptr;
        double moment = 0;     // in lengths of its clip; a float would stand still after some days
        double reported = -1;  // events up to this moment have been reported
    };
    struct Layer {
        const AnimatorLayer* data;
        std::vector<State> states;
        std::vector<bool> mask;  // empty: all nodes
        Playhead now, before;
        float fade = 0, faded = 0;  // seconds: length of the fade, and how much of it is over
        bool isFrozen = false;      // an interrupted fade: the new one starts from `frozen`
        std::vector<NodeTransform> pose, frozen;

        bool isFading() const { return faded < fade; }
    };
    struct Mix {  // at most two clips are mixed at a time
        const ModelClip *first = nullptr, *second = nullptr;
        float part = 0;  // share of the second, 0 to 1
        const ModelClip* main() const { return part < 0.5f ? first : second; }
    };

    State makeState(const AnimatorStateData& data);
    StateMachineBehaviour* behaviour(const std::string& name);
    std::vector<bool> makeMask(const std::vector<std::string>& bones) const;
    const State* findState(const Layer& layer, std::string_view name) const;
    int indexOf(const Layer& layer) const { return static_cast<int>(&layer - m_layers.data()); }

    Mix mixOf(const State& state) const;
    float lengthOf(const State& state) const;
    void advance(Playhead& head, float seconds, float speed) const;
    void enter(Layer& layer, const State& state, float fade, float moment = 0);
    void report(const Layer& layer, Report::Kind kind);
    void reportEvents(Layer& layer);

    bool isReady(const AnimatorTransition& transition, const Playhead& head) const;
    uint32_t consumeTriggers(const AnimatorTransition& transition);
    const AnimatorTransition* chooseFromAny(Layer& layer);
    const AnimatorTransition* chooseNext(Layer& layer);

    void poseState(const Playhead& head, std::vector<NodeTransform>& places);
    float poseLayer(Layer& layer);

    std::shared_ptr<AnimatorController> m_controller;
    std::shared_ptr<Model> m_model;
    std::vector<Parameter> m_parameters;
    uint32_t m_setCount = 0;
    std::vector<std::unique_ptr<StateMachineBehaviour>> m_behaviours;
    std::vector<std::string> m_behaviourNames;
    std::vector<Layer> m_layers;
    std::vector<NodeTransform> m_rest, m_pose, m_scratch, m_other;
};

}  // namespace engine
