/*
 * Moves the cameras between the views of lobby, aiming and result, and keeps them on the archer
 * between those movements. A movement is a coroutine started through Play; the hunt's coroutines
 * first call SetCameraState, which stops a clip and moves this object to the camera, and then set
 * the pose or the fields of view step by step. Once a glide is over, cameraUpdate follows the
 * archer in m_Target, but only while m_ActiveCamera is set. m_CameraState decides which update
 * applies, m_Move which movement is running. A View carries two fields of view, x for m_Camera and
 * y for m_PlayerCamera.
 */
#include "hunt/camera/CameraViews.h"

#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "core/Utility.h"
#include "engine/object/Layers.h"
#include "engine/physics/Physics.h"
#include "engine/scene/SceneAir.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"

namespace archery {

using DuplicationZoom = CommonDefine::CameraDuplicationZoomIn;

// The share of a movement that this frame makes; 1 if the movement takes no time.
static float shareOfFrame(float duration) {
    // A frame of 0.02 s in a movement of 0.5 s makes 0.04 of it, so the movement takes 25 frames.
    return duration > 0 ? TimeHelper::CheckDeltaTime() / duration : 1;
}

// Moves `current` towards `target` as fast as is possible without overshooting (critically damped spring).
static Vec3 smoothDamp(Vec3 current, Vec3 target, Vec3& velocity, float smoothTime) {
    // This is the exact solution of the spring, so long frames stay stable too. smoothTime must be
    // above 0. From rest, with smoothTime 0.05 and a frame of 0.02 s, pull is 40, left is about
    // 0.45, and about 0.81 of the way remains.
    const float seconds = TimeHelper::CheckDeltaTime(), pull = 2 / smoothTime, left = std::exp(-pull * seconds);
    const Vec3 way = current - target, step = (velocity + way * pull) * seconds;
    velocity = (velocity - step * pull) * left;
    return target + (way + step) * left;
}

// Brings an angle into -180 to 180, so 350 becomes -10 and can be compared with the negative limit
// for aiming up.
static float signedAngle(float degrees) {
    return std::remainder(degrees, 360.0f);
}

// --- views ---

CameraViews::View CameraViews::CurrentView() const {
    // Without any main camera the default of View is used, and without m_PlayerCamera both values
    // are the same.
    const float fov = MainCamera() ? MainCamera()->fieldOfView : View().fov.x;
    return {object().position(), object().rotation(), {fov, m_PlayerCamera ? m_PlayerCamera->fieldOfView : fov}};
}

void CameraViews::Show(const View& view) {
    object().setPosition(view.position);
    object().setRotation(view.rotation);
    SetCameraFOV(view.fov);
}

void CameraViews::SetCameraFOV(Vec2 fov) {
    GameObjectUtility::SafeSetFOV(m_Camera, fov.x);
    GameObjectUtility::SafeSetFOV(m_PlayerCamera, fov.y);
}

// The share is not clamped here, so callers must keep it between 0 and 1.
CameraViews::View CameraViews::Between(const View& from, const View& to, float share) {
    return {glm::mix(from.position, to.position, share), glm::slerp(from.rotation, to.rotation, share),
            glm::mix(from.fov, to.fov, share)};
}

CameraViews::View CameraViews::GetZoomOutView(const ArcherPlayer* archer) const {
    const Vec2 fov(tuning().MainCamFOVMax, tuning().PlayerCamFOVMax);
    Vec3 offset = m_ZoomOutViewOffset;
    // The camera rises as the archer aims down: with the default values, a pitch of 7.5 out of 15
    // gives a height of 1.9, halfway between 1.8 and 2. Aiming up is clamped to 0 and keeps the
    // normal height. The check also prevents a division by zero.
    if (RotateInGameView_Max > 0)
        offset.y = glm::mix(offset.y, m_NewZoomViewOffset,
                            glm::clamp(m_DestEulerX.value_or(m_ZoomOutViewRot) / RotateInGameView_Max, 0.0f, 1.0f));
    // Without an archer the offset itself serves as the position in the world.
    if (!archer) return {offset, Quat(1, 0, 0, 0), fov};
    return {archer->object().position() + archer->GetCharacterRigth() * offset.x + Vec3(0, offset.y, 0) +
                archer->GetCharacterForward() * offset.z,
            archer->GetCharacterRotY() * fromEuler({m_ZoomOutViewRot, 0, 0}), fov};
}

// --- state ---

void CameraViews::SetCameraState(GameCameraState state) {
    m_CameraState = state;
    // The clip has to stop before ClearCam resets the objects that it moves.
    StopAnimation();
    ClearCam();
    // These two states leave the zoom on an animal, its slower turning and m_PlayerCamFOV as they
    // were.
    if (state == GameCameraState::ShotDirectView || state == GameCameraState::ArrowFly) return;
    if (m_PlayerCamFOV) m_PlayerCamFOV->setEnabled(state == GameCameraState::ArrowFinish);
    if (state == GameCameraState::ArrowFinish) return;
    // What follows starts each remaining state afresh, so the camera turns smoothly again and
    // nothing is left of an earlier zoom on an animal.
    IsImmediatelyZoomOutView = false;
    m_DuplicationZoomIn = DuplicationZoom::None;
    m_DuplicationMoveRate = 0;
}

// Moves this object to where a clip has led the camera, and resets the objects below it.
void CameraViews::ClearCam() {
    if (m_Camera) {
        object().setRotation(m_Camera->object().rotation());
        object().setPosition(m_Camera->object().position());
        // The camera's own offset may be cleared only after it has been read above, or the clip's
        // movement would be lost.
        m_Camera->object().setLocalPosition(Vec3(0));
        m_Camera->object().setLocalRotation({1, 0, 0, 0});
    }
    if (m_CameraRoot) {
        m_CameraRoot->setLocalPosition(Vec3(0));
        m_CameraRoot->setLocalRotation({1, 0, 0, 0});
    }
    // The next drag then starts from the pitch that the object really has.
    m_DestEulerX.reset();
}

void CameraViews::StopAnimation() {
    if (m_Animation) m_Animation->stop();
}

void CameraViews::Play(Move move, Routine routine) {
    // m_Move keeps its value after the routine has ended, so it means something only together with
    // isRunning, as in IsMoving. Routines that go over into another movement change it themselves.
    m_Move = move;
    m_Moving.play(this, std::move(routine));
}

// Counts only the glides during which UpdateZoomOutView must keep its hands off. AnimalZoom is
// left out, as it goes on for as long as the zoomed-in view lasts.
bool CameraViews::IsCameraViewMove() const {
    return IsMoving(Move::StartRound) || IsMoving(Move::ZoomOut) || IsMoving(Move::ZoomIn) || IsMoving(Move::ToHit);
}

// --- every frame ---

void CameraViews::cameraUpdate() {
    // Runs before the early return, because the cameras must also be switched on and off while the
    // view does not follow the archer.
    UpdateCameras();
    if (!m_ActiveCamera || !MainCamera()) return;
    if (m_CameraState == GameCameraState::ArrowFinish) CheckCollisionGround();
    if (m_CameraState == GameCameraState::ZoomInView) UpdateZoomInView();
    if (m_CameraState == GameCameraState::ZoomOutView) UpdateZoomOutView();

    constexpr float FrustumInterval = 0.1f;
    // The animals are checked at most about ten times a second, not in every frame.
    if (TimeHelper::time() - m_checkFrustumTime <= FrustumInterval) return;
    m_checkFrustumTime = TimeHelper::time();
    AnimalManager::Instance()->CheckFrustum(*MainCamera());
}

// Where there is no land to show, the cameras are off and cost nothing.
void CameraViews::UpdateCameras() {
    // The lobby's stand for animals has a sky of its own, which must not appear over the land.
    static const uint32_t archer = layerMask(CommonDefine::Layer_Player), stand = layerMask(CommonDefine::Layer_Stand);
    const bool isOn = SceneAir::current() && m_CameraState != GameCameraState::None;
    // In the lobby, or without m_PlayerCamera, m_Camera draws the archer itself. Elsewhere his
    // layer is taken out of its mask, or both cameras would draw him.
    const bool isArcherApart = m_PlayerCamera && m_CameraState != GameCameraState::Lobby;
    if (m_Camera) {
        m_Camera->setEnabled(isOn);
        m_Camera->cullingMask = ~(isArcherApart ? archer | stand : stand);
    }
    if (m_PlayerCamera) {
        m_PlayerCamera->setEnabled(isOn && isArcherApart);
        m_PlayerCamera->cullingMask = archer;
        MoveArcherAside(m_PlayerCamera->object());
    }
}

// Moves the archer smoothly while the bow is drawn or lowered, and at once where the view also changes at once.
void CameraViews::MoveArcherAside(SceneObject& eye) const {
    constexpr float Speed = 8;
    const bool isAiming = m_CameraState == GameCameraState::ZoomInView || m_CameraState == GameCameraState::ShotView ||
                          m_CameraState == GameCameraState::ShotDirectView;
    const bool isGentle = isAiming || m_CameraState == GameCameraState::ZoomOutView;
    // The exponential makes the speed independent of the frame rate. A frame of 0.02 s covers
    // about 0.15 of the remaining way.
    const float share = isGentle ? 1 - std::exp(-Speed * TimeHelper::CheckDeltaTime()) : 1;
    eye.setLocalPosition(glm::mix(eye.localPosition(), isAiming ? m_AimArcherOffset : Vec3(0), share));
}

void CameraViews::CheckCollisionGround() {
    constexpr float High = 10, Clear = 1.5f;
    const Vec3 eye = object().position();
    // The ray starts above the eye, so that it also meets ground that lies higher than the eye.
    const PhysicsHit ground = Physics::Instance().raycast(eye + Vec3(0, High, 0), {0, -1, 0}, Physics::Unlimited,
                                                          CommonDefine::LAYERMASK_GROUND);
    if (ground && ground.point.y - eye.y > Clear) object().setPosition({eye.x, ground.point.y + Clear, eye.z});
}

void CameraViews::UpdateZoomOutView() {
    constexpr float TurnSpeed = 3;
    if (!m_Target || !m_isMine || IsCameraViewMove()) return;
    const View view = GetZoomOutView(m_Target.get());
    // At 0.02 s a frame turns the view by 0.06 of the remaining angle. The limit of 1 keeps a long
    // frame from turning too far. Only the turning is smoothed; the position follows at once.
    const float share = IsImmediatelyZoomOutView ? 1 : std::min(TimeHelper::CheckDeltaTime() * TurnSpeed, 1.0f);
    object().setPosition(view.position);
    object().setRotation(glm::slerp(object().rotation(), view.rotation, share));
}

void CameraViews::UpdateZoomInView() {
    // Once the shot has left the Ready step, the view no longer follows the archer or the drags.
    if (!m_Target || !m_isMine || m_ShotStep != ShotSteps::Ready) return;
    constexpr float PositionTime = 0.05f, TurnTime = 0.01f;
    Vec3 velocity(0);
    object().setPosition(
        smoothDamp(object().position(), GetZoomOutView(m_Target.get()).position, velocity, PositionTime));
    const Vec3 turned = toEuler(object().rotation());
    // Without a drag the pitch stays as it is, while the heading always comes from the archer.
    const Vec3 wanted(m_DestEulerX.value_or(turned.x), m_Target->GetCharacterEuler().y, 0);
    const Vec3 turn = smoothDamp(turned, Utility::ClosestRot(turned, wanted), velocity, TurnTime);
    object().setRotation(fromEuler(turn));
    // The archer gets the smoothed pitch that is on the screen, not the one still to be reached,
    // so that he and the view tilt together.
    m_Target->XRotatePlayer(turn.x, RotateInGameView_Max);
}

// --- a shot ---

float CameraViews::GetAimLength() const {
    // CameraZoomInViewCoroutine takes the same time for the zoom of m_PlayerCamera, so that zoom
    // ends when the bow is drawn.
    return tuning().ZoomInPlayerCamTime;
}

void CameraViews::NextPlayRound(ArcherPlayer* archer, bool isMyTurn) {
    // A null target stops both following updates and makes StartResultView do nothing.
    m_Target = archer;
    m_isMine = isMyTurn;
}

void CameraViews::SetCameraRotation(float degrees) {
    if (degrees == 0) return ClearCam();
    // Drags add up on the pitch still to be reached, not on the one shown, so quick drags are not
    // lost. With the default limits, 10 plus 8 ends at 15, and -10 minus 8 at -15. The minimum
    // must not exceed the maximum.
    const float from = m_DestEulerX.value_or(signedAngle(toEuler(object().rotation()).x));
    m_DestEulerX = std::clamp(from + degrees, RotateInGameView_Min, RotateInGameView_Max);
}

void CameraViews::StartRoundView(ArcherPlayer* archer) {
    constexpr float Duration = 0.5f;
    if (IsMoving(Move::StartRound)) return;
    // Clears the target until the next NextPlayRound call. The glide gets its archer as an
    // argument and does not need m_Target.
    NextPlayRound(nullptr, false);
    m_ShotStep = ShotSteps::None;
    m_isHitToSee = false;  // the last hunt may have ended with a hit
    m_ActiveCamera = false;
    Play(Move::StartRound, CameraZoomOutViewCoroutine(archer, Duration));
}

void CameraViews::StartCameraZoomOutView() {
    // The exchange uses up the flag, so a hit is shown once. A second call during that pause finds
    // it false and starts the way back at once.
    if (std::exchange(m_isHitToSee, false)) return Play(Move::SeeHit, SeeHitCoroutine());
    if (!IsMoving(Move::ZoomOut)) Play(Move::ZoomOut, CameraZoomOutViewCoroutine(m_Target, tuning().ZoomOutTIme));
}

// Shows for a moment how the animal reacts to the hit. The player need not wait for this: turning ends it, and drawing
// the bow zooms in from this view.
Routine CameraViews::SeeHitCoroutine() {
    constexpr float Duration = 0.8f;
    const float began = TimeHelper::time();
    co_await until([=, this] { return IsImmediatelyZoomOutView || TimeHelper::time() - began >= Duration; });
    // From here on this counts as zooming out. Otherwise another StartCameraZoomOutView would
    // restart the glide, and UpdateZoomOutView would not know that the view is moving.
    m_Move = Move::ZoomOut;
    co_await CameraZoomOutViewCoroutine(m_Target, tuning().ZoomOutTIme);
}

void CameraViews::StartCameraZoomInView() {
    if (IsMoving(Move::ZoomIn)) return;
    // Must be read before Play, since the routine changes the state and Play the movement. From
    // any other view the zoom jumps to its end.
    const bool isGlide = m_CameraState == GameCameraState::ZoomOutView || IsMoving(Move::SeeHit);
    // A hit that was not looked at is dropped, or the next way back would pause for it.
    m_isHitToSee = false;
    Play(Move::ZoomIn, CameraZoomInViewCoroutine(isGlide));
}

Routine CameraViews::CameraZoomOutViewCoroutine(Ref<ArcherPlayer> archer, float duration) {
    SetCameraState(GameCameraState::ZoomOutView);
    // Taken after SetCameraState, because that call moves this object.
    const View start = CurrentView();
    for (float move = duration > 0 ? 0 : 1; move < 1; move += shareOfFrame(duration)) {
        // The target is worked out anew in each frame, so the glide ends behind the archer even if
        // he moves meanwhile.
        Show(Between(start, GetZoomOutView(archer.get()), move));
        co_await nextFrame();
    }
    // The last step of the loop stays below 1, so the exact end is set here. With a duration of 0
    // this is the whole movement.
    Show(GetZoomOutView(archer.get()));
}

Routine CameraViews::CameraZoomInViewCoroutine(bool isGlide) {
    SetCameraState(GameCameraState::ZoomInView);
    const Vec2 start = CurrentView().fov;
    // Without a glide both cameras get the same field of view.
    const Vec2 end(tuning().MainCamFOVMin, isGlide ? tuning().PlayerCamFOVMin : tuning().MainCamFOVMin);
    const Vec2 duration = isGlide ? Vec2(tuning().ZoomInMainCamTime, GetAimLength()) : Vec2(0);
    // Each camera has its own progress and the loop lasts until the slower one is done. A duration
    // of 0 gives a progress of 1 from the start, so a jump skips the loop.
    for (Vec2 move = Vec2(glm::lessThanEqual(duration, Vec2(0))); move.x < 1 || move.y < 1;) {
        // The limit holds the faster camera at its end while the other still moves.
        SetCameraFOV(glm::mix(start, end, glm::min(move, Vec2(1))));
        co_await nextFrame();
        move += Vec2(shareOfFrame(duration.x), shareOfFrame(duration.y));
    }
    SetCameraFOV(end);
    // The glide is over, so IsCameraViewMove becomes false although the routine goes on.
    m_Move = Move::AnimalZoom;
    co_await AnimalZoomCoroutine();
}

// Zooms in slowly on the animal in the aim, and out again when there is none.
Routine CameraViews::AnimalZoomCoroutine() {
    const TempInfoManager& tune = tuning();
    const auto fovFor = [&](const Animal& animal) {
        const float distance = glm::distance(animal.object().position(), MainCamera()->object().position());
        // The share grows with the distance: with limits of 20 and 60, an animal at 40 gets 0.5,
        // halfway between the two fields of view. The lower bound of the divisor prevents a
        // division by zero if the limits are equal.
        const float share = glm::clamp(
            (distance - tune.DuplicationZoomInMainCamDistanceMin) /
                std::max(tune.DuplicationZoomInMainCamDistanceMax - tune.DuplicationZoomInMainCamDistanceMin, 0.001f),
            0.0f, 1.0f);
        return Vec2(glm::mix(tune.DuplicationZoomInMainCamFOVMax, tune.DuplicationZoomInMainCamFOVMin, share),
                    tune.DuplicationZoomInPlayerCamFOV);
    };
    // Loss of turning speed for each degree of zoom. With speeds from 1 to 0.4 and fields of view
    // from 40 to 20 this is 0.03, so at 30 degrees the rate below becomes 0.7.
    const float slowing = (tune.DuplicationCamRotationSpeedMax - tune.DuplicationCamRotationSpeedMin) /
                          std::max(tune.MainCamFOVMin - tune.DuplicationZoomInMainCamFOVMin, 0.001f);
    Ref<Animal> animal;
    Vec2 start{0}, end{0};
    float move = 0;
    const auto begin = [&](DuplicationZoom zoom, Vec2 fov) {
        m_DuplicationZoomIn = zoom;
        // Starting from the present field of view avoids a jump when the aim changes in the middle
        // of a zoom.
        start = CurrentView().fov;
        end = fov;
        move = tune.DuplicationZoomInOutTime > 0 ? 0 : 1;
    };
    while (m_CameraState == GameCameraState::ZoomInView && MainCamera()) {
        Animal* const aimed = AnimalManager::Instance()->AimAnimal();
        const bool isIn =
            m_DuplicationZoomIn == DuplicationZoom::ZoomIn || m_DuplicationZoomIn == DuplicationZoom::ZoomInComplete;
        // Moving the aim straight to another animal starts a new zoom, as its distance may call
        // for another field of view.
        if (aimed && (!isIn || animal != aimed)) {
            animal = aimed;
            begin(DuplicationZoom::ZoomIn, fovFor(*aimed));
        } else if (!aimed && isIn) {
            begin(DuplicationZoom::ZoomOut, {tune.MainCamFOVMin, tune.PlayerCamFOVMin});
        }
        // Worked out after begin, so that a new zoom takes effect in the same frame.
        const bool isZooming =
            m_DuplicationZoomIn == DuplicationZoom::ZoomIn || m_DuplicationZoomIn == DuplicationZoom::ZoomOut;
        if (isZooming) {
            SetCameraFOV(glm::mix(start, end, std::min(move, 1.0f)));
            // Reads back the field of view just set, so the turning slows down in step with the
            // zoom.
            m_DuplicationMoveRate = glm::clamp(1 - (tune.MainCamFOVMin - CurrentView().fov.x) * slowing, 0.0f, 1.0f);
            // Progress is tested before it grows, so the end value has been set by the time the
            // zoom counts as complete. After that the rate stays until the next zoom.
            if (move >= 1)
                m_DuplicationZoomIn = m_DuplicationZoomIn == DuplicationZoom::ZoomIn ? DuplicationZoom::ZoomInComplete
                                                                                     : DuplicationZoom::ZoomOutComplete;
            move += shareOfFrame(tune.DuplicationZoomInOutTime);
        }
        co_await nextFrame();
    }
}

// --- lobby ---

CameraViews::View CameraViews::GetLobbyView(const Transform* anchor, Vec3 offset) const {
    const Quat facing = lookRotation(anchor ? anchor->forward() : Vec3(0, 0, 1));
    // The offset is added along the axes of the world; a caller that wants it to turn with the
    // anchor must rotate it first.
    return {(anchor ? anchor->position() : Vec3(0)) + offset, facing * fromEuler(m_LobbyViewRot), Vec2(m_ResultFov)};
}

void CameraViews::StartLobbyView(Transform* anchor) {
    // A glide still running from the hunt would otherwise overwrite the lobby view in the next
    // frame.
    StopMove();
    SetCameraState(GameCameraState::Lobby);
    Show(GetLobbyView(anchor, anchor ? anchor->rotation() * m_LobbyViewOffset : m_LobbyViewOffset));
}

void CameraViews::ResetLobbyView(Transform* anchor) {
    StopMove();
    // The state is kept here, so the clip and the objects have to be reset without SetCameraState.
    StopAnimation();
    ClearCam();
    m_ActiveCamera = false;  // otherwise the view would go back behind the archer
    Show(GetLobbyView(anchor, m_LobbyViewOffset));
}

void CameraViews::StartResultView() {
    // The place is fixed now, so the view does not shift if the archer moves before the routine
    // shows it.
    if (m_Target) Play(Move::Result, CameraResultViewCoroutine(m_Target->object().position() + m_ResultViewOffset));
}

Routine CameraViews::CameraResultViewCoroutine(Vec3 place) {
    SetCameraState(GameCameraState::Result);
    co_await nextFrame();
    Show({place, Quat(1, 0, 0, 0), Vec2(m_ResultFov)});
}

}  // namespace archery
