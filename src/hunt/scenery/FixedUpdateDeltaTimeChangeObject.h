#pragma once

// While it exists, the physics takes steps of another length.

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
