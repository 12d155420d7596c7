#pragma once

// The cameras of hunt and lobby: one shows the land, the other draws the archer over it with a view of its
// own. They follow the stroke from behind the archer, through the zoom of the drawn bow, to the arrow that
// flies and what it hits; in the lobby they look at the archer.
//
// It stands on the object of the template "Hunt/Cameras", in the scene.

#include "core/CommonDefine.h"
#include "core/MonoSingleton.h"
#include "engine/animation/Animation.h"
#include "engine/render/Camera.h"
#include "hunt/ArcherPlayer.h"
#include "hunt/CameraFOVUpdate.h"

namespace archery {

class CameraManager : public MonoObjectSingleton<CameraManager> {
public:
    using ShotSteps = CommonDefine::ShotSteps;
    using GameCameraState = CommonDefine::GameCameraState;

    // --- set by the scene ---
    Ref<Camera> m_Camera, m_PlayerCamera;
    Ref<Transform> m_CameraRoot;  // between this object and the camera; clips move it
    Ref<Animation> m_Animation;
    Ref<CameraFOVUpdate> m_PlayerCamFOV;
    std::shared_ptr<AnimationClip> m_clipShot;
    FIELDS(CameraManager, m_Camera, m_PlayerCamera, m_CameraRoot, m_Animation, m_PlayerCamFOV, m_clipShot)

    // --- the stroke ---
    void InitEvent() { listen(true); }  // while a round is active
    void ClearEvent() { listen(false); }
    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }
    void SetCameraRotation(float degrees);  // up and down; 0 resets it
    void StartRoundView(ArcherPlayer* archer);
    void NextPlayRound(ArcherPlayer* archer, bool isMyTurn);
    bool m_ActiveCamera = false;           // it follows the archer
    bool IsImmediatelyZoomOutView = true;  // and turns at once with them
    bool IsCameraViewMove() const { return false; }
    bool WaitAnimation() const { return false; }     // a shot is still being shown
    float GetAimLength() const;                      // seconds until the bow is drawn
    float DuplicationMoveRate() const { return 0; }  // slower turns while zoomed in; 0: as usual
    GameCameraState CameraState() const { return m_CameraState; }
    Camera* MainCamera() const { return m_Camera ? m_Camera.get() : Camera::main(); }

    // --- a shot ---
    void StartCameraShotView(bool isShotHitCam);  // one that the camera will follow
    void StartCameraArrowFlyView(Transform* arrow, Transform* target, bool isSlow, bool isFlyCam);
    void UpdateArrowFly();
    void StartCameraHitInterpolationView(float playTime, Vec3 lastPos);
    void StartCameraArrowFinish(Vec3 lastPos);
    void StartRealTimeLastShot(Vec3 lastPos, Transform* animal);
    void StartFakeLastShot(float delay);

    // --- lobby ---
    void StartLobbyView(Transform* anchor);
    void ResetLobbyView(Transform* anchor);

    void EndGame();
    void Clear();
    void OnAwake() override;

private:
    void listen(bool isListening);

    ShotSteps m_ShotStep = ShotSteps::None;
    GameCameraState m_CameraState = GameCameraState::None;
};

}  // namespace archery
