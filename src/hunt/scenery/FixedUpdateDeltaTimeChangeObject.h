#pragma once

// Changes the length of the physics steps while it exists.

#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class FixedUpdateDeltaTimeChangeObject : public Component {
public:
    float changeTime = 0.02f;  // seconds

    void awake() override;
    void onDestroy() override;
    FIELDS(FixedUpdateDeltaTimeChangeObject, changeTime)
};

}  // namespace archery
