#pragma once

// Remembers the object or field that each curve and turn of a clip moves, so that pose() needs no look-ups.

#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/object/SceneObject.h"

namespace engine {

class ComponentField;

class AnimationBinding {
public:
    // Looks up all targets that are not bound yet or no longer exist. The clip must outlive the binding.
    void bind(SceneObject& root, const AnimationClip& clip);
    // Moves everything to where the clip has it at `time`. The first call logs curves without a target.
    void pose(const AnimationClip& clip, float time);

private:
    struct Target {
        Ref<SceneObject> object;
        Ref<Component> component;  // null if the curve moves the object itself
        const ComponentField* field = nullptr;
        std::string_view part;  // which number of the field or the object: "x", "pos.x"

        bool isBound() const { return object && (component || !field); }
        bool set(float value) const;  // false when there is no such number
    };
    static Target find(SceneObject& root, const AnimationCurve& curve);

    std::vector<Target> m_targets;           // one per curve
    std::vector<Ref<SceneObject>> m_turned;  // one per turn
    bool m_hasPosed = false;
};

}  // namespace engine
