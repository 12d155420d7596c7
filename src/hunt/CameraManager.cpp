/*
 * Follows the shot's progress through events and answers questions about the camera. Between
 * InitEvent() and ClearEvent() it listens to the shot step and the rotation, and the step is
 * remembered for ShotStep(). The methods that start views have empty bodies here.
 */
#include "hunt/CameraManager.h"

#include "data/account/AccountManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"

namespace archery {

REGISTER_COMPONENT(CameraManager);

void CameraManager::OnAwake() {
    AccountManager::Instance().OnGameClear.add(this, [this] { Clear(); });
}
// One function adds and removes, so both use the same pairs of object and method and no handler is
// left behind.
void CameraManager::listen(bool isListening) {
    EventManager::SetEvent_ShotStep({this, &CameraManager::SetShotStep}, isListening);
    EventManager::SetEvent_CameraRotation({this, &CameraManager::SetCameraRotation}, isListening);
}
void CameraManager::SetShotStep(ShotSteps step, bool) {
    m_ShotStep = step;
}
void CameraManager::SetCameraRotation(float) {}
void CameraManager::StartRoundView(ArcherPlayer*) {}
void CameraManager::NextPlayRound(ArcherPlayer*, bool) {}
float CameraManager::GetAimLength() const {
    // Read anew on each call, so a changed zoom time counts at once.
    return TempInfoManager::Instance()->ZoomInPlayerCamTime;
}
void CameraManager::StartCameraShotView(bool) {}
void CameraManager::StartCameraArrowFlyView(Transform*, Transform*, bool, bool) {}
void CameraManager::UpdateArrowFly() {}
void CameraManager::StartCameraHitInterpolationView(float, Vec3) {}
void CameraManager::StartCameraArrowFinish(Vec3) {}
void CameraManager::StartRealTimeLastShot(Vec3, Transform*) {}
void CameraManager::StartFakeLastShot(float) {}
void CameraManager::StartLobbyView(Transform*) {}
void CameraManager::ResetLobbyView(Transform*) {}
void CameraManager::EndGame() {}
void CameraManager::Clear() {}

}  // namespace archery
