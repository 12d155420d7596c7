#include "hunt/camera/CameraManager.h"

#include "core/AniUtility.h"
#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/RigidBody.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"

namespace archery {

REGISTER_COMPONENT(CameraManager);

// Camera clips of a killing shot: beside the flying arrow, and around the animal that it hits.
static constexpr std::string_view FlyClip = "Shot01_fly", EndClip = "Shot01_end";

void CameraManager::EndGame() {
    m_ActiveCamera = false;
    m_ArrowFlyTarget = m_ArrowFinishTarget = nullptr;
    m_Target = nullptr;
}

void CameraManager::Clear() {
    EndGame();
    stopRoutines();
}

// --- steps of a shot ---

void CameraManager::listen(bool isListening) {
    EventManager::SetEvent_ShotStep({this, &CameraManager::SetShotStep}, isListening);
    EventManager::SetEvent_CameraRotation({this, &CameraManager::SetCameraRotation}, isListening);
}

void CameraManager::SetShotStep(ShotSteps step, bool isEvent) {
    if (step == m_ShotStep) return;
    m_ShotStep = step;
    if (!isEvent) return;
    if (step == ShotSteps::Ready) StartCameraZoomInView();
    if (step == ShotSteps::None) StartCameraZoomOutView();
}

bool CameraManager::WaitAnimation() const {
    return (m_Animation && m_Animation->isPlaying()) || IsMoving(Move::FakeLastShot);
}

void CameraManager::AnimationPlay(std::string_view clip) {
    if (m_Animation && m_Animation->hasClip(clip)) AniUtility::ResetPlay(m_Animation.get(), clip);
}

// --- the string is released ---

void CameraManager::StartCameraShotView(bool isShotHitCam) {
    StopMove();
    SetCameraState(isShotHitCam ? GameCameraState::ShotDirectView : GameCameraState::ShotView);
    m_ShotView = CurrentView();
    m_isHitToSee = false;
    if (!isShotHitCam && m_Target && m_clipShot) AnimationPlay(m_clipShot->clipName());
}

// --- the arrow flies ---

void CameraManager::StartCameraArrowFlyView(Transform* arrow, Transform* target, bool isSlow, bool isFlyCam) {
    const TempInfoManager& tuning = *TempInfoManager::Instance();
    if (!isSlow || !isFlyCam) {
        m_ArrowFlyTarget = m_ArrowFinishTarget = nullptr;
        return Play(Move::ToShot, BackToShotCoroutine(isFlyCam ? Vec2(tuning.MainCamFOVMin, tuning.PlayerCamFOVMin)
                                                               : Vec2(tuning.MainCamFOVMax, tuning.PlayerCamFOVMax)));
    }
    StopMove();
    SetCameraState(GameCameraState::ArrowFly);
    m_ArrowFlyTarget = arrow;
    m_ArrowFinishTarget = target;
    m_ClosingShare = 0;
    UpdateArrowFly();
    AnimationPlay(FlyClip);
}

Routine CameraManager::BackToShotCoroutine(Vec2 fov) {
    constexpr float Duration = 0.25f;
    const View start = CurrentView();
    const View end{m_ShotView.position, m_ShotView.rotation, glm::min(m_ShotView.fov, fov)};  // never zooms out
    for (float move = 0; move < 1; move += TimeHelper::CheckDeltaTime() / Duration) {
        Show(Between(start, end, move));
        co_await nextFrame();
    }
    Show(end);
}

void CameraManager::UpdateArrowFly() {
    if (!m_ArrowFlyTarget) return;
    object().setPosition(m_ArrowFlyTarget->position());
    object().setRotation(lookRotation(m_ArrowFlyTarget->forward()));  // without the arrow's spin
}

void CameraManager::StartCameraHitInterpolationView(float playTime, Vec3 lastPos) {
    if (IsMoving(Move::ToHit)) return;
    Play(Move::ToHit, HitInterpolationCoroutine(playTime - TimeHelper::updateDeltaTime(), lastPos));
}

// Moves the camera from beside the arrow to where the closing clip begins.
Routine CameraManager::HitInterpolationCoroutine(float duration, Vec3 lastPos) {
    if (!m_ArrowFinishTarget) co_return;
    const auto rootView = [this] {
        return View{m_CameraRoot ? m_CameraRoot->localPosition() : Vec3(0),
                    m_CameraRoot ? m_CameraRoot->localRotation() : Quat(1, 0, 0, 0), CurrentView().fov};
    };
    const auto showRoot = [this](const View& view) {
        if (!m_CameraRoot) return;
        m_CameraRoot->setLocalPosition(view.position);
        m_CameraRoot->setLocalRotation(view.rotation);
    };
    const View start = CurrentView(), rootStart = rootView();
    StopAnimation();
    if (m_Animation && m_Animation->hasClip(EndClip)) AniUtility::Reset(m_Animation.get(), EndClip);
    const View rootEnd = rootView();
    View end = GetFinishView(lastPos);
    end.fov = Vec2(rootEnd.fov.x);

    const float began = TimeHelper::time();
    for (float move = duration > 0 ? 0 : 1; move < 1; move = TimeHelper::DurationTime(began) / duration) {
        const float share = ease(EaseType::EaseInSine, move);  // slow at first, so that the arrow stays in view
        View view = Between(start, end, share);
        view.fov.x = glm::mix(start.fov.x, end.fov.x, move);
        Show(view);
        showRoot(Between(rootStart, rootEnd, share));
        m_ClosingShare = share;
        co_await nextFrame();
    }
    Show(end);
    showRoot(rootEnd);
    m_ClosingShare = 1;
}

// --- the arrow has hit ---

CameraManager::View CameraManager::GetFinishView(Vec3 lastPos) {
    View view = CurrentView();
    if (!m_ArrowFinishTarget) return view;
    view.position = glm::mix(m_ArrowFinishTarget->position(), lastPos, 0.5f);
    const Vec3 way = m_Target ? lastPos - m_Target->object().position() : object().forward();
    view.rotation = lookRotation({way.x, 0, way.z});
    TurnToClearSide(view);
    return view;
}

// Returns what blocks the view between the hit animal and the camera. The check starts a little above the animal's
// position, as otherwise every bump in the ground would block the view.
static PhysicsHit inTheWay(Vec3 middle, Vec3 eye) {
    constexpr float Radius = 0.3f, Above = 0.5f;
    static const uint32_t solid = layerMask(CommonDefine::Layer_GroundObject, CommonDefine::Layer_Tree,
                                            CommonDefine::Layer_Leaf, CommonDefine::Layer_Wall);
    middle.y += Above;
    const Vec3 way = eye - middle;
    const float length = glm::length(way);
    if (length <= 0) return {};
    const PhysicsHit hit = Physics::Instance().sphereCast(middle, Radius, way / length, length, solid);
    if (!hit || hit.distance > 0) return hit;
    // The animal lies against something: only a thin ray tells whether that is on the camera's side.
    return Physics::Instance().raycast(middle, way / length, length, solid);
}

// How many metres the camera steps back from its place in the closing clip, so that the whole animal fills the narrower
// side of the picture.
float CameraManager::WantedStepBack(Vec3 eye) const {
    // The bounds may exceed the picture by this factor: they hold every pose, about twice the size of the animal.
    constexpr float Filled = 1.9f;
    const ModelView* body = m_ArrowFinishTarget ? m_ArrowFinishTarget->getComponent<ModelView>() : nullptr;
    const Camera* camera = MainCamera();
    if (!body || !camera) return 0;
    const float side = std::tan(glm::radians(camera->fieldOfView / 2)) * std::min(Camera::s_screenAspect, 1.0f);
    return body->bounds().radius / (side * Filled) - glm::length(eye);
}

// Turns the closing clip to the first side on which nothing blocks the view at its start and end.
void CameraManager::TurnToClearSide(View& view) {
    const AnimationState* closing = m_Animation ? m_Animation->state(EndClip) : nullptr;
    if (!closing || !m_CameraRoot) return;
    const Vec3 place = m_CameraRoot->localPosition();
    const Quat turn = m_CameraRoot->localRotation();
    std::array<Vec3, 2> eyes;
    for (size_t i = 0; i < eyes.size(); ++i) {
        Animation::sample(object(), closing->clip(), static_cast<float>(i) * closing->length());
        const Vec3 eye = m_CameraRoot->localPosition();
        eyes[i] = eye + m_CameraRoot->localRotation() * Vec3(0, 0, -WantedStepBack(eye));
    }
    m_CameraRoot->setLocalPosition(place);
    m_CameraRoot->setLocalRotation(turn);
    SetCameraFOV(view.fov);
    for (const float degrees : {0, 35, -35, 70, -70, 110, -110, 150, -150}) {
        const Quat side = view.rotation * fromEuler({0, degrees, 0});
        const auto isFree = [&](Vec3 eye) { return !inTheWay(view.position, view.position + side * eye); };
        if (!std::ranges::all_of(eyes, isFree)) continue;
        view.rotation = side;
        return;
    }
}

void CameraManager::StartCameraArrowFinish(Vec3 lastPos) {
    StopMove();
    SetCameraState(GameCameraState::ArrowFinish);
    Show(GetFinishView(lastPos));
    m_ClosingShare = 1;
    CheckCollisionGround();
    const auto bodies =
        m_ArrowFinishTarget ? m_ArrowFinishTarget->getComponentsInChildren<Ragdoll>() : std::vector<Ragdoll*>();
    m_Torso = bodies.empty() || bodies[0]->bodies().empty() ? nullptr : &bodies[0]->bodies()[0]->object();
    m_TorsoPos = object().position();
    AnimationPlay(EndClip);
}

void CameraManager::StartRealTimeLastShot(Vec3 lastPos, Transform* animal) {
    m_ArrowFinishTarget = animal;
    StartCameraArrowFinish(lastPos);
}

void CameraManager::StartFakeLastShot(float delay) {
    Play(Move::FakeLastShot, FakeLastShotCoroutine(delay));
}

Routine CameraManager::FakeLastShotCoroutine(float delay) {
    co_await seconds(delay);
    StopAnimation();
}

// --- every frame ---

void CameraManager::cameraUpdate() {
    if (m_CameraState == GameCameraState::ArrowFinish) FollowFall();
    CameraViews::cameraUpdate();
    if (!m_ArrowFinishTarget) return;  // the hunt is over: the view stays until the result page covers it
    if (m_CameraState == GameCameraState::ArrowFly || m_CameraState == GameCameraState::ArrowFinish) KeepEyeClear();
}

// The camera follows the dying animal, which leaps once more before it lies still.
void CameraManager::FollowFall() {
    constexpr float Speed = 4;
    if (!m_Torso) return;
    const Vec3 step = (m_Torso->position() - m_TorsoPos) * (1 - std::exp(-Speed * TimeHelper::CheckDeltaTime()));
    m_TorsoPos += step;
    object().setPosition(object().position() + Vec3(step.x, 0, step.z));
}

// If a clip leads the camera into the ground, into a bush or behind a tree, the camera stops in front of it, but never
// inside the animal.
void CameraManager::KeepEyeClear() {
    if (!m_Camera || !m_CameraRoot) return;
    const float nearest = glm::mix(0.2f, 1.0f, m_ClosingShare);
    SceneObject& eye = m_Camera->object();
    eye.setLocalPosition(Vec3(0, 0, -m_ClosingShare * WantedStepBack(m_CameraRoot->localPosition())));
    const Vec3 from = object().position(), way = eye.position() - from;
    const float length = glm::length(way);
    if (length < nearest) return;
    const PhysicsHit hit = inTheWay(from, eye.position());
    if (hit && hit.distance > 0) eye.setPosition(from + way / length * std::clamp(hit.distance, nearest, length));
}

}  // namespace archery
