#pragma once

#include "engine/object/SceneObject.h"
#include "hunt/ground/Bezier3.h"

namespace archery {

using namespace engine;

// Marks the two ends of a curve in a scene, for whoever edits it; the game itself does nothing with it.
class CurveGizmo : public Component {
public:
    Ref<SceneObject> startPoint;
    Ref<SceneObject> endPoint;
    FIELDS(CurveGizmo, startPoint, endPoint)

    Bezier3 bezier3;
};

}  // namespace archery
