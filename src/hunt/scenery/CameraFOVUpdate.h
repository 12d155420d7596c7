#pragma once

// Keeps one camera's field of view equal to another's.

#include "engine/render/Camera.h"

namespace archery {

using namespace engine;

class CameraFOVUpdate : public Component {
public:
    Ref<Camera> m_Target;
    Ref<Camera> m_DestTarget;  // gets the field of view of m_Target

    void lateUpdate() override;
    FIELDS(CameraFOVUpdate, m_Target, m_DestTarget)
};

}  // namespace archery
