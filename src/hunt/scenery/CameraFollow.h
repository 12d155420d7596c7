#pragma once

// Moves its object after a target, and keeps it turned there.

#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class CameraFollow : public Component {
public:
    Ref<Transform> target;
    Vec3 offset{0};
    float SmoothSpeed = 1;  // share of the way, each second

    void update() override;
    FIELDS(CameraFollow, target, offset, SmoothSpeed)
};

}  // namespace archery
