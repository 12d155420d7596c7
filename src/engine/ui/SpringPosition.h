#pragma once

// Moves any object smoothly to a local position.

#include "engine/ui/Spring.h"

namespace engine {

class SpringPosition : public Spring {
public:
    FIELDS_DERIVED(SpringPosition, Spring)

    static SpringPosition* Begin(SceneObject& object, Vec3 target, float strength) {
        return begin<SpringPosition>(object, target, strength);
    }
};

}  // namespace engine
