#pragma once

// The states of an animated model and the transitions between them, read from a text file that people edit
// (*.animator.json). Clips are those of the model, by name.
//
//   {"parameters": [{"name": "IdleNum", "kind": "Int"}, {"name": "Run", "kind": "Trigger"}],
//    "layers": [{"name": "Base", "start": "Idle1", "states": [
//       {"name": "Idle1", "clip": "Idle1", "behaviours": ["AnimalIdleSMB"],
//        "transitions": [{"to": "Idle2", "at": 1, "fade": 0.15, "when": [{"parameter": "IdleNum", "equals": 1}]}]},
//       {"name": "Walk", "clip": "Walk", "speed": "WalkSpeed"}],
//     "fromAny": [{"to": "Run", "fade": 0.1, "when": [{"parameter": "Run"}]}]}]}
//
// A transition without conditions needs "at": the part of the state's length after which it happens.
// A state may mix clips by a parameter: "mix": {"parameter": "AimValue", "clips": ["ShotUp", "Shot", "ShotDown"]} from
// -1 to 1 in even steps. A later layer covers the earlier ones while its state has a clip; with "bones" it moves only
// those nodes and everything below them.
// If several triggers match transitions of "fromAny", the one that was set last decides and the others are dropped.
// Such a trigger can also restart the current state, unless its clip loops.
// Fields of the behaviours are set like this: "behaviours": {"AnimalIdleSMB": {"m_IdleCount": 3}}

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/object/Resources.h"

namespace engine {

ENUM(AnimatorParameterKind, uint8_t, Float, Int, Bool, Trigger)

struct AnimatorParameter {
    std::string name;
    AnimatorParameterKind kind = AnimatorParameterKind::Trigger;
    float value = 0;
    FIELDS(AnimatorParameter, name, kind, value)
};

struct AnimatorCondition {  // without a comparison: true if the parameter is not 0
    std::string parameter;
    std::optional<float> equals, above, below;
    int index = -1;  // of the parameter
    FIELDS(AnimatorCondition, parameter, equals, above, below)
};

struct AnimatorTransition {
    std::string to;
    std::vector<AnimatorCondition> when;
    std::optional<float> at;
    float fade = 0.1f;  // seconds
    int target = -1;    // the state's index
    FIELDS(AnimatorTransition, to, when, at, fade)
};

struct AnimatorMix {
    std::string parameter;
    std::vector<std::string> clips;
    int index = -1;  // of the parameter
    FIELDS(AnimatorMix, parameter, clips)
};

struct AnimatorStateData {
    std::string name;
    std::string clip;
    std::optional<AnimatorMix> mix;
    std::string speed;  // parameter with the clip's speed; empty: normal speed
    int speedIndex = -1;
    std::vector<std::string> behaviours;
    std::vector<AnimatorTransition> transitions;
    FIELDS(AnimatorStateData, name, clip, mix, speed, behaviours, transitions)
};

struct AnimatorLayer {
    std::string name;
    std::string start;
    std::vector<std::string> bones;
    std::vector<AnimatorStateData> states;
    std::vector<AnimatorTransition> fromAny;
    int startIndex = 0;
    FIELDS(AnimatorLayer, name, start, bones, states, fromAny)
};

struct AnimatorController : Asset {
    std::vector<AnimatorParameter> parameters;
    std::vector<AnimatorLayer> layers;
    std::map<std::string, std::map<std::string, float>> behaviours;

    // Throws JsonError, also for unknown states and parameters.
    static std::shared_ptr<AnimatorController> parse(std::string_view text);
    int findParameter(std::string_view name) const;  // -1 when there is none
    FIELDS(AnimatorController, parameters, layers, behaviours)
};

}  // namespace engine
