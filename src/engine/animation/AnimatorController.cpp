/*
 * Turns the text of an animator file into a controller whose names are resolved to indices.
 * parse() first fills the fields from JSON, then walks the layers and looks up the states and
 * parameters they mention, so that AnimatorRun can index its vectors during play. State indices
 * count within their own layer, parameter indices within the whole controller. A name without a
 * match throws JsonError.
 */
#include "engine/animation/AnimatorController.h"

#include <algorithm>

#include "engine/object/FieldIO.h"

namespace engine {

static const AssetKind<AnimatorController> s_controllers({".animator.json"},
                                                         [](const std::string& bytes, const std::string&) {
                                                             return AnimatorController::parse(bytes);
                                                         });

// With duplicate names the first entry wins.
template <class T>
static int indexOf(const std::vector<T>& list, std::string_view name) {
    const auto found = std::ranges::find(list, name, &T::name);
    return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

int AnimatorController::findParameter(std::string_view name) const {
    return indexOf(parameters, name);
}

std::shared_ptr<AnimatorController> AnimatorController::parse(std::string_view text) {
    auto controller = std::make_shared<AnimatorController>();
    readField(parseJson(text), *controller, {});

    const auto parameter = [&](const std::string& name) {
        const int index = controller->findParameter(name);
        if (index < 0) throw JsonError("there is no parameter \"" + name + "\"");
        return index;
    };
    for (AnimatorLayer& layer : controller->layers) {
        const auto state = [&layer](const std::string& name) {
            const int index = indexOf(layer.states, name);
            if (index < 0) throw JsonError(layer.name + ": there is no state \"" + name + "\"");
            return index;
        };
        const auto link = [&](std::vector<AnimatorTransition>& transitions) {
            for (AnimatorTransition& transition : transitions) {
                transition.target = state(transition.to);
                // With neither, isReady() would hold at once, and the state would be left in the
                // first advance().
                if (transition.when.empty() && !transition.at)
                    throw JsonError(layer.name + ": the transition to \"" + transition.to +
                                    "\" needs \"when\" or \"at\"");
                for (AnimatorCondition& condition : transition.when) condition.index = parameter(condition.parameter);
            }
        };
        // Also proves that the layer has at least one state, which the constructor of AnimatorRun
        // relies on.
        layer.startIndex = state(layer.start);
        link(layer.fromAny);
        for (AnimatorStateData& data : layer.states) {
            link(data.transitions);
            // An empty name leaves speedIndex at -1, which advance() takes as "no factor".
            if (!data.speed.empty()) data.speedIndex = parameter(data.speed);
            if (!data.mix) continue;
            data.mix->index = parameter(data.mix->parameter);
            if (data.mix->clips.empty()) throw JsonError(data.name + ": there are no clips to mix");
        }
    }
    return controller;
}

}  // namespace engine
