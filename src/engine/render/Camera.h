#pragma once

// What a view onto the scene sees: flat for the interface, with perspective for the hunting ground.

#include "engine/base/Fields.h"
#include "engine/object/Component.h"

namespace engine {

class Camera : public Component {
public:
    bool orthographic = false;
    float fieldOfView = 60;
    FIELDS(Camera, orthographic, fieldOfView)
};

}  // namespace engine
