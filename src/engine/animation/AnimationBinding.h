#pragma once

// Leads each curve and turn of a clip to the object or field that it moves, so that posing looks nothing up.

#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/object/SceneObject.h"

namespace engine {

class ComponentField;

class AnimationBinding {
public:
    // Looks up whatever is not bound yet or has gone. The clip must outlive the binding.
    void bind(SceneObject& root, const AnimationClip& clip);
    // Curves that lead nowhere are logged the first time.
    void pose(const AnimationClip& clip, float time);

private:
    struct Target {
        Ref<SceneObject> object;
        Ref<Component> component;  // none when the curve moves the object itself
        const ComponentField* field = nullptr;
        std::string_view part;  // of the field, or of the object

        bool isBound() const { return object && (component || !field); }
        bool set(float value) const;  // false when there is no such number
    };
    static Target find(SceneObject& root, const AnimationCurve& curve);

    std::vector<Target> m_targets;           // one per curve
    std::vector<Ref<SceneObject>> m_turned;  // one per turn
    bool m_hasPosed = false;
};

}  // namespace engine
