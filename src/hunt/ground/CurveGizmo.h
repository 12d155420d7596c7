#pragma once

#include "engine/object/SceneObject.h"
#include "hunt/ground/Bezier3.h"

namespace archery {

using namespace engine;

// Marks the two ends of a curve for people who edit the scene. The game does not use it.
class CurveGizmo : public Component {
public:
    Ref<SceneObject> startPoint;
    Ref<SceneObject> endPoint;
    FIELDS(CurveGizmo, startPoint, endPoint)

    Bezier3 bezier3;
};

}  // namespace archery
