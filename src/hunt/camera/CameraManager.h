#pragma once

// The cameras of hunt and lobby: one shows the land, the other draws the archer over it with its own field of view.
// During a shot they look from behind the archer, zoom in while the bow is drawn, and then follow the arrow to what it
// hits. In the lobby they look at the archer.
//
// The component is part of the template "Hunt/Cameras", which stands in the scene.

#include "core/MonoSingleton.h"
#include "hunt/camera/CameraViews.h"

namespace archery {

class CameraManager : public SceneSingleton<CameraManager, CameraViews> {
public:
    std::shared_ptr<AnimationClip> m_clipShot;  // kick of the camera when an arrow is shot
    FIELDS_DERIVED(CameraManager, CameraViews, m_clipShot)

    void InitEvent() { listen(true); }  // handles events while a round is active
    void ClearEvent() { listen(false); }
    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }
    bool WaitAnimation() const;  // a shot is still being shown

    // --- a shot ---
    void StartCameraShotView(bool isShotHitCam);  // isShotHitCam: the camera will follow the arrow
    // Follows the arrow if isSlow and isFlyCam are true. Otherwise the view returns to where it was at the shot.
    void StartCameraArrowFlyView(Transform* arrow, Transform* target, bool isSlow, bool isFlyCam);
    void UpdateArrowFly();
    void StartCameraHitInterpolationView(float playTime, Vec3 lastPos);  // seconds of game time
    void StartCameraArrowFinish(Vec3 lastPos);
    void StartRealTimeLastShot(Vec3 lastPos, Transform* animal);
    void StartFakeLastShot(float delay);

    void EndGame();
    void Clear();
    void cameraUpdate() override;

private:
    void listen(bool isListening);
    void AnimationPlay(std::string_view clip);
    View GetFinishView(Vec3 lastPos);
    void TurnToClearSide(View& view);
    float WantedStepBack(Vec3 eye) const;
    Routine HitInterpolationCoroutine(float duration, Vec3 lastPos);
    Routine BackToShotCoroutine(Vec2 fov);
    Routine FakeLastShotCoroutine(float delay);
    void FollowFall();
    void KeepEyeClear();

    Ref<Transform> m_ArrowFlyTarget;     // the arrow
    Ref<Transform> m_ArrowFinishTarget;  // what the arrow hits
    Ref<Transform> m_Torso;              // torso of the falling animal
    Vec3 m_TorsoPos{0};                  // follows m_Torso smoothly, and the camera with it
    float m_ClosingShare = 0;            // the camera's way from beside the arrow (0) to the closing clip (1)
    View m_ShotView;                     // the view when the string was released
};

}  // namespace archery
