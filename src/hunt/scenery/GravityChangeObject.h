#pragma once

// Changes gravity while it exists.

#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class GravityChangeObject : public Component {
public:
    Vec3 changeGravity{0, -9.81f, 0};

    void awake() override;
    void onDestroy() override;
    FIELDS(GravityChangeObject, changeGravity)
};

}  // namespace archery
