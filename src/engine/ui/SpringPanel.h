#pragma once

// Moves a scroll view's panel smoothly to a position, while its clip region stays in place.

#include "engine/ui/Spring.h"

namespace engine {

class SpringPanel : public Spring {
public:
    FIELDS_DERIVED(SpringPanel, Spring)

    static SpringPanel* Begin(SceneObject& panel, Vec3 target, float strength) {
        return begin<SpringPanel>(panel, target, strength);
    }

protected:
    void moveTo(Vec3 position) override;
};

}  // namespace engine
