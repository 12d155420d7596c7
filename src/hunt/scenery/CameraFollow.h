#pragma once

// Moves its object after a target and keeps it facing the target.

#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class CameraFollow : public Component {
public:
    Ref<Transform> target;
    Vec3 offset{0};
    float SmoothSpeed = 1;  // share of the remaining way that it covers per second

    void update() override;
    FIELDS(CameraFollow, target, offset, SmoothSpeed)
};

}  // namespace archery
