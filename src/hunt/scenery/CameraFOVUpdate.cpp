/*
 * Copies the value once per frame, and only while both cameras are set.
 */
#include "hunt/scenery/CameraFOVUpdate.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

void CameraFOVUpdate::lateUpdate() {
    if (m_Target && m_DestTarget) m_DestTarget->fieldOfView = m_Target->fieldOfView;
}

REGISTER_COMPONENT(CameraFOVUpdate);

}  // namespace archery
