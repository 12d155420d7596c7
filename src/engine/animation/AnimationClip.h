#pragma once

// A short animation, read from a text file that people edit (*.clip.json): numbers that change over time, and calls at
// certain moments.
//
//   {"length": 0.25, "loop": false,
//    "curves": [{"target": "Object.scale",
//                "keys": [{"time": 0, "value": 0.8, "ease": "OutBack"}, {"time": 0.25, "value": 1}]}],
//    "turns": [{"target": "Hips/Spine", "keys": [{"time": 0, "rotation": [100, 0, 0]}]}],
//    "events": [{"time": 0.1, "call": "PlayAudio", "argument": 2}]}
//
// A target is "child path/Component.field.part" or, for the object itself, "child path/Object." with active, pos.x,
// rot.z (degrees), scale.y or scale, which stands for all three axes. A turn rotates a whole object from one key to the
// next by the shortest way, as the bones of a model need it. Without a "length" the clip ends with its last key or
// event. Times are in seconds.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/object/Resources.h"

namespace engine {

// How a value goes from one key to the next. OutBack goes a little beyond its end and returns.
ENUM(Ease, uint8_t, Linear = 0, In, Out, InOut, OutBack, Step)
float ease(Ease ease, float t);

struct AnimationKey {
    float time = 0;
    float value = 0;
    Ease ease = Ease::Linear;
    FIELDS(AnimationKey, time, value, ease)
};

struct AnimationCurve {
    std::string target;
    std::vector<AnimationKey> keys;  // sorted by time, at least one

    float at(float time) const;  // the first and last values hold outside the keys
    FIELDS(AnimationCurve, target, keys)
};

struct TurnKey {
    float time = 0;
    Quat rotation{1, 0, 0, 0};
    FIELDS(TurnKey, time, rotation)
};

struct AnimationTurn {
    std::string target;         // child path; empty for the animated object itself
    std::vector<TurnKey> keys;  // sorted by time, at least one

    Quat at(float time) const;
    FIELDS(AnimationTurn, target, keys)
};

struct AnimationEvent {
    float time = 0;
    std::string call;  // an operation of the animated object's components
    double argument = 0;
    FIELDS(AnimationEvent, time, call, argument)
};

struct AnimationClip : Asset {
    float length = 0;
    bool loop = false;
    std::vector<AnimationCurve> curves;  // sorted by target
    std::vector<AnimationTurn> turns;
    std::vector<AnimationEvent> events;  // sorted by time

    static std::shared_ptr<AnimationClip> parse(std::string_view text);  // throws JsonError

    // The name by which code asks for the clip: the last part of its path.
    std::string_view clipName() const { return std::string_view(name).substr(name.rfind('/') + 1); }
    FIELDS(AnimationClip, length, loop, curves, turns, events)
};

}  // namespace engine
