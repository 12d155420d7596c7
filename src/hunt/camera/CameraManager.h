#pragma once

// The cameras of hunt and lobby: one shows the land, the other draws the archer over it with a view of its
// own. They follow the stroke from behind the archer, through the zoom of the drawn bow, to the arrow that
// flies and what it hits; in the lobby they look at the archer.
//
// It stands on the object of the template "Hunt/Cameras", in the scene.

#include "core/MonoSingleton.h"
#include "hunt/camera/CameraViews.h"

namespace archery {

class CameraManager : public SceneSingleton<CameraManager, CameraViews> {
public:
    std::shared_ptr<AnimationClip> m_clipShot;  // the kick of a shot
    FIELDS_DERIVED(CameraManager, CameraViews, m_clipShot)

    void InitEvent() { listen(true); }  // while a round is active
    void ClearEvent() { listen(false); }
    void SetShotStep(ShotSteps step, bool isEvent);
    ShotSteps ShotStep() const { return m_ShotStep; }
    bool WaitAnimation() const;  // a shot is still being shown

    // --- a shot ---
    void StartCameraShotView(bool isShotHitCam);  // one that the camera will follow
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
    Ref<Transform> m_ArrowFinishTarget;  // what it hits
    Ref<Transform> m_Torso;              // of the animal that falls
    Vec3 m_TorsoPos{0};                  // where the camera looks for it
    float m_ClosingShare = 0;            // of the way from beside the arrow to the closing clip
    View m_ShotView;                     // when the string was let go
};

}  // namespace archery
