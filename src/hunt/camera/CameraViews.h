#pragma once

// The two cameras of hunt and lobby, and where they stand while no arrow flies: behind the archer, closer and
// closer while the bow is drawn, and before the archer in the lobby. Base of the CameraManager.
//
// Code moves this object; clips move m_CameraRoot between it and the cameras.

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
    Ref<Camera> m_Camera;        // of the land
    Ref<Camera> m_PlayerCamera;  // draws the archer over it
    Ref<Transform> m_CameraRoot;
    Ref<Animation> m_Animation;
    Ref<CameraFOVUpdate> m_PlayerCamFOV;                          // on while both cameras show the same
    Vec3 m_ZoomOutViewOffset{0.4f, 1.8f, -1.8f};                  // from the archer: right, up, ahead
    float m_ZoomOutViewRot = 0;                                   // degrees down, where the animals are
    float m_NewZoomViewOffset = 2;                                // how far up when they aim down as far as they can
    float RotateInGameView_Max = 15, RotateInGameView_Min = -15;  // that far, in degrees
    Vec3 m_AimArcherOffset{0};  // of the archer's camera while they aim, so that they hide no animals
    Vec3 m_LobbyViewOffset{0, 1.45f, -2.5f}, m_LobbyViewRot{6.5f, 0, 0};
    Vec3 m_ResultViewOffset{0.37f, 1.55f, -2.88f};
    float m_ResultFov = 65;
    FIELDS(CameraViews, m_Camera, m_PlayerCamera, m_CameraRoot, m_Animation, m_PlayerCamFOV, m_ZoomOutViewOffset,
           m_ZoomOutViewRot, m_NewZoomViewOffset, RotateInGameView_Max, RotateInGameView_Min, m_AimArcherOffset,
           m_LobbyViewOffset, m_LobbyViewRot, m_ResultViewOffset, m_ResultFov)

    Camera* MainCamera() const { return m_Camera ? m_Camera.get() : Camera::main(); }
    GameCameraState CameraState() const { return m_CameraState; }
    bool IsCameraViewMove() const;

    // --- the stroke ---
    void StartRoundView(ArcherPlayer* archer);  // glides to them
    void NextPlayRound(ArcherPlayer* archer, bool isMyTurn);
    void SetCameraRotation(float degrees);  // up and down; 0 leaves it to the archer again
    bool m_ActiveCamera = false;            // it follows the archer
    bool IsImmediatelyZoomOutView = true;   // and turns at once with them
    float GetAimLength() const;             // seconds until the bow is drawn
    void SeeHit() { m_isHitToSee = true; }  // what this stroke has hit is looked at before the next
    // Share of the usual speed at which a drag turns while zoomed in on an animal; 0: as usual.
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
        Vec2 fov{60};  // of the land's camera, of the archer's
    };
    // What moves the view; one thing at a time.
    enum class Move { StartRound, ZoomOut, ZoomIn, AnimalZoom, ToHit, ToShot, SeeHit, FakeLastShot, Result };

    void SetCameraState(GameCameraState state);  // ends a clip; the picture stays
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

    Ref<ArcherPlayer> m_Target;  // whose stroke is shown
    bool m_isMine = false;
    bool m_isHitToSee = false;  // before the view goes back behind the archer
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
    std::optional<float> m_DestEulerX;  // where a drag has led the view, in degrees, down
    CommonDefine::CameraDuplicationZoomIn m_DuplicationZoomIn{};
    float m_DuplicationMoveRate = 0;
    float m_checkFrustumTime = 0;
};

}  // namespace archery
