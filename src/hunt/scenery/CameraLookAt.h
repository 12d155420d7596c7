/*
 * The target and the switch are set independently and in either order; with only one of them, this
 * component leaves the object's rotation alone.
 */
#pragma once

// Keeps its object facing a target.

#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class CameraLookAt : public Component {
public:
    void SetTarget(Transform* target) { m_Target = target; }
    void SetLookAt(bool isLookAt) { m_isLookAt = isLookAt; }
    void Clear();

    void lateUpdate() override;
    FIELDS(CameraLookAt, m_Target, m_isLookAt)

private:
    Ref<Transform> m_Target;
    bool m_isLookAt = false;
};

}  // namespace archery
