#include "hunt/CameraManager.h"

#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"

namespace archery {

REGISTER_COMPONENT(CameraManager);

void CameraManager::listen(bool isListening) {
    EventManager::SetEvent_ShotStep({this, &CameraManager::SetShotStep}, isListening);
}

void CameraManager::SetShotStep(ShotSteps step, bool) {
    m_ShotStep = step;
}

}  // namespace archery
