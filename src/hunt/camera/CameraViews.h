#pragma once

// The two cameras of hunt and lobby, and their views while no arrow flies: behind the archer, zooming in while the bow
// is drawn, and in front of the archer in the lobby. Base class of CameraManager.
//
// Code moves this object. Clips move m_CameraRoot, which is its child and the parent of the cameras.

#include "core/CommonDefine.h"
#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animation.h"
#include "engine/render/Camera.h"
#include "hunt/archer/ArcherPlayer.h"
#include "hunt/scenery/CameraFOVUpdate.h"

namespace archery {

class CameraViews : public MonoBehaviourObject {
public:
    using ShotSteps = CommonDefine::ShotSteps;
    using GameCameraState = CommonDefine::GameCameraState;

    // --- set by the scene ---
    Ref<Camera> m_Camera;        // shows the land
    Ref<Camera> m_PlayerCamera;  // draws the archer over it
    Ref<Transform> m_CameraRoot;
    Ref<Animation> m_Animation;
    Ref<CameraFOVUpdate> m_PlayerCamFOV;          // on while both cameras have the same field of view
    Vec3 m_ZoomOutViewOffset{0.4f, 1.8f, -1.8f};  // from the archer: right, up, ahead
    float m_ZoomOutViewRot = 0;                   // degrees that it looks down, towards the animals
    float m_NewZoomViewOffset = 2;                // camera height when the archer aims down as far as possible
    float RotateInGameView_Max = 15, RotateInGameView_Min = -15;  // how far one can aim down and up, in degrees
    Vec3 m_AimArcherOffset{0};  // moves m_PlayerCamera while aiming, so that the archer hides no animals
    Vec3 m_LobbyViewOffset{0, 1.45f, -2.5f}, m_LobbyViewRot{6.5f, 0, 0};
    Vec3 m_ResultViewOffset{0.37f, 1.55f, -2.88f};
    float m_ResultFov = 65;
    FIELDS(CameraViews, m_Camera, m_PlayerCamera, m_CameraRoot, m_Animation, m_PlayerCamFOV, m_ZoomOutViewOffset,
           m_ZoomOutViewRot, m_NewZoomViewOffset, RotateInGameView_Max, RotateInGameView_Min, m_AimArcherOffset,
           m_LobbyViewOffset, m_LobbyViewRot, m_ResultViewOffset, m_ResultFov)

    Camera* MainCamera() const { return m_Camera ? m_Camera.get() : Camera::main(); }
    GameCameraState CameraState() const { return m_CameraState; }
    bool IsCameraViewMove() const;

    // --- a shot ---
    void StartRoundView(ArcherPlayer* archer);  // glides to its place behind the archer
    void NextPlayRound(ArcherPlayer* archer, bool isMyTurn);
    void SetCameraRotation(float degrees);  // turns down, or up if negative; 0 forgets all such turns
    bool m_ActiveCamera = false;            // the camera follows the archer
    bool IsImmediatelyZoomOutView = true;   // the camera turns with the archer at once, not smoothly
    float GetAimLength() const;             // seconds until the bow is drawn
    void SeeHit() { m_isHitToSee = true; }  // the view stays on the hit before it goes back to the archer
    // Drags turn the view slower while it is zoomed in on an animal: at this share of the usual speed. 0: not slower.
    float DuplicationMoveRate() const { return m_DuplicationMoveRate; }

    // --- lobby ---
    void StartLobbyView(Transform* anchor);
    void ResetLobbyView(Transform* anchor);  // for the result of a hunt
    void StartResultView();                  // looks straight ahead past the archer

    void cameraUpdate() override;

protected:
    struct View {
        Vec3 position{0};
        Quat rotation{1, 0, 0, 0};
        Vec2 fov{60};  // of m_Camera and m_PlayerCamera
    };
    // The movements of the view. Only one runs at a time.
    enum class Move { StartRound, ZoomOut, ZoomIn, AnimalZoom, ToHit, ToShot, SeeHit, FakeLastShot, Result };

    void SetCameraState(GameCameraState state);  // stops a running clip; the picture does not jump
    void StartCameraZoomOutView();
    void StartCameraZoomInView();

    View CurrentView() const;
    void Show(const View& view);
    void SetCameraFOV(Vec2 fov);
    static View Between(const View& from, const View& to, float share);

    void Play(Move move, Routine routine);
    bool IsMoving(Move move) const { return m_Moving.isRunning() && m_Move == move; }
    void StopMove() { m_Moving.clear(); }
    void StopAnimation();
    void CheckCollisionGround();

    Ref<ArcherPlayer> m_Target;  // the archer whose shots are shown
    bool m_isMine = false;
    bool m_isHitToSee = false;  // set by SeeHit
    ShotSteps m_ShotStep = ShotSteps::None;
    GameCameraState m_CameraState = GameCameraState::None;

private:
    void ClearCam();
    void UpdateCameras();
    void MoveArcherAside(SceneObject& eye) const;
    void UpdateZoomInView();
    void UpdateZoomOutView();
    View GetZoomOutView(const ArcherPlayer* archer) const;
    View GetLobbyView(const Transform* anchor, Vec3 offset) const;
    Routine CameraZoomOutViewCoroutine(Ref<ArcherPlayer> archer, float duration);
    Routine SeeHitCoroutine();
    Routine CameraZoomInViewCoroutine(bool isGlide);
    Routine AnimalZoomCoroutine();
    Routine CameraResultViewCoroutine(Vec3 place);

    RoutineSlot m_Moving;
    Move m_Move{};
    std::optional<float> m_DestEulerX;  // pitch set by drags, in degrees downwards
    CommonDefine::CameraDuplicationZoomIn m_DuplicationZoomIn{};
    float m_DuplicationMoveRate = 0;
    float m_checkFrustumTime = 0;
};

}  // namespace archery
