/*
 * After Clear() both the target and the switch must be set again before lateUpdate() turns the
 * object.
 */
#include "hunt/scenery/CameraLookAt.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

void CameraLookAt::Clear() {
    m_Target = nullptr;
    m_isLookAt = false;
}

void CameraLookAt::lateUpdate() {
    if (m_isLookAt && m_Target) object().lookAt(m_Target->position());
}

REGISTER_COMPONENT(CameraLookAt).forBundles();

}  // namespace archery
