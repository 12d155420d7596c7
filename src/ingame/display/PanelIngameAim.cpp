/*
 * Turns touches into drawing, aiming, shooting and turning the archer, and shows crosshair,
 * trigger and cancel button to match. Touches do not change the shot step directly: they send an
 * event, and SetShotStep, registered in OnIn, stores the step and updates the display. lateUpdate
 * then acts on the stored step, aiming while it is Ready and turning or drawing anew while it is
 * None. The drags feed a virtual stick, kept as the two points m_rootPoint and m_currPoint.
 * overlayUpdate finally looks for an animal under the crosshair.
 */
#include "ingame/display/PanelIngameAim.h"

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "core/TimeHelper.h"
#include "engine/ui/UIRoot.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ui/panels/InputHelper.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

using GameObjectUtility::SafeSetActive;

namespace {

// Colors of the crosshair when it is on an animal. Beyond the bow's range an arrow still hits, but does less damage.
constexpr Color InRange{0.42f, 1, 0.45f}, OutOfRange{1, 0.72f, 0.16f};

CameraManager& cameras() {
    return *CameraManager::Instance();
}
PlayerManager& players() {
    return *PlayerManager::Instance();
}

// True while a question, a notice or the input blocker covers the landscape.
bool isCovered() {
    return UIPopupPanelManager::Instance()->IsOpenPanelPopup() || UIPopupPanelManager::IsActiveInputDefence();
}

}  // namespace

// --- panel ---

void PanelIngameAim::awake() {
    const auto listen = [this](SceneObject* area, SceneObject* pressed) {
        GameObjectUtility::SafeSetPressEvent(area, [=, this](bool isPressed) { OnPressFunction(pressed, isPressed); });
        // The movement is converted to pixels because the stick's reach, set in InitPoint, is
        // measured in pixels too.
        GameObjectUtility::SafeSetDragEvent(
            area, [=, this](Vec2 movement) { OnDragEvent(pressed, movement * UIRoot::pixelsPerUnit()); });
    };
    listen(m_objTopViewClickArea.get(), m_objTopViewClickArea.get());
    listen(m_objCameraRotClickArea.get(), m_objCameraRotClickArea.get());
    // The trigger reports itself as the landscape, so pressing or dragging it takes the same path
    // as touching the landscape.
    listen(m_objTrigger.get(), m_objTopViewClickArea.get());
    if (m_btnCancel)
        UIEventListener::get(m_btnCancel->object()).draggedOver.add(this, [this](SceneObject*) {
            // The finger that draws the bow cancels by sliding over the button. In any other step
            // there is nothing to cancel.
            if (m_ShotStep == ShotSteps::Ready) SetShotReadyCancel();
        });
    OnAwake();
}

void PanelIngameAim::OnIn(bool) {
    m_AimAnimal = nullptr;
    m_isReload = false;
    SetVisibleAim(false);
    SetActiveInGame(false);
    SetVisibleCancel(false);
    m_ShotStep = ShotSteps::None;
    SetVisibleTrigger(false);
    // Removing the handler first keeps it from being registered twice if the panel is opened again
    // without OnOut in between.
    EventManager::SetEvent_ShotStep({this, &PanelIngameAim::SetShotStep}, false);
    EventManager::SetEvent_ShotStep({this, &PanelIngameAim::SetShotStep}, true);
}

void PanelIngameAim::OnOut() {
    m_AimAnimal = nullptr;
    EventManager::SetEvent_ShotStep({this, &PanelIngameAim::SetShotStep}, false);
    // A finger that is still down must not move anything while the panel closes, nor in the next hunt: a closed panel
    // does not learn that the finger was lifted.
    m_ShotStep = ShotSteps::None;
    m_isActiveIngame = m_isCameraRotMove = false;
}

void PanelIngameAim::OnUpdate() {
    // A second finger or a panel that covers the landscape ends the aiming without a shot.
    if (m_ShotStep == ShotSteps::Ready && (InputHelper::FingerCount() > 1 || isCovered())) SetShotReadyCancel();
}

void PanelIngameAim::lateUpdate() {
    // While the bow is drawn, the stick aims. At rest, with the camera standing still, a
    // remembered press may draw the bow, and a held turning area keeps turning the archer by an
    // amount that follows the frame time.
    if (m_ShotStep == ShotSteps::Ready) {
        aim();
    } else if (m_ShotStep == ShotSteps::None && m_isActiveIngame && !cameras().IsCameraViewMove()) {
        ValidReload();
        if (m_isCameraRotMove)
            EventManager::ExcuteEvent_RotationPlayer(pull().x * TimeHelper::CheckDeltaTime() * m_verticalValue, true);
    }
    OnLateUpdate();
}

// --- touches ---

bool PanelIngameAim::OnPressFunction(SceneObject* touched, bool isPressed) {
    const bool isLand = touched && touched == m_objTopViewClickArea;
    // The first finger down makes the count 1 and is alone, a second one makes it 2 and is not.
    // Lifting the only finger leaves 0, whereas lifting one of two leaves 1, which again does not
    // count as alone.
    const bool isAlone = InputHelper::FingerCount() == (isPressed ? 1 : 0);  // a lifted finger is not counted any more
    const bool isShooting = m_ShotStep == ShotSteps::Shot || m_ShotStep == ShotSteps::ArrowFly;
    // Each press or release forgets the remembered press; only the branches below can set it
    // again.
    m_isReload = false;
    if (m_isCameraRotMove && !isPressed && touched == m_objCameraRotClickArea) {
        SetCameraRot(false);  // even while touches are off, or the archer would keep turning
        return false;
    }
    if (!m_isActiveIngame || isShooting || cameras().IsCameraViewMove() || players().IsReloadingPlayer()) {
        // No shot can start at this moment, so a single press on the landscape is remembered.
        // ValidReload draws the bow as soon as it can, unless the finger is lifted first.
        m_isReload = isPressed && isLand && isAlone;
        return false;
    }
    if (isLand) {
        // Once the bow is drawn, lifting the last finger shoots, unless the touch was canceled. A
        // further finger going down, or one of several being lifted, cancels the shot.
        if (isPressed && isAlone)
            SetShotReady();
        else if (m_ShotStep == ShotSteps::Ready)
            isAlone && !UIEvents::Instance().isCurrentTouchCanceled() ? SetShotPress() : SetShotReadyCancel();
    } else if (touched && touched == m_objCameraRotClickArea) {
        if (isPressed) SetCameraRot(true);
    } else {
        return true;
    }
    return false;
}

void PanelIngameAim::OnDragEvent(SceneObject* touched, Vec2 pixels) {
    if (!m_isActiveIngame || !touched) return;
    if (touched == m_objTopViewClickArea && m_ShotStep == ShotSteps::Ready) {
        SetDragPoint(pixels);
        // Each drag puts off the automatic drift in aim(), which sets in only after the stick has
        // rested for ShotReadyHoldTime.
        m_PointMoveTime = TimeHelper::time() + tuning().ShotReadyHoldTime;
    } else if (touched == m_objCameraRotClickArea) {
        SetDragPoint(pixels);
    }
}

void PanelIngameAim::SetShotReady() {
    SetPointMoveTime();
    // Stays set as long as the finger is down: if the step falls back to None meanwhile,
    // ValidReload draws the bow again.
    m_isReload = true;
    EventManager::ExcuteEvent_ShotStep(ShotSteps::Ready, true);
    // The routine does more than fill the trigger: through InitPoint it also puts the stick's
    // origin under the finger.
    m_ShotReadyTriggerCoroutine.play(this, fillTrigger());
}

void PanelIngameAim::SetPointMoveTime() {
    // At time 10, with a hold time of 1 and an aim length of 0.8, the drift begins at 12.3. The
    // camera's approach is thus not taken out of the time for aiming.
    m_PointMoveTime = TimeHelper::time() + tuning().ShotReadyHoldTime + cameras().GetAimLength() + 0.5f;
}

void PanelIngameAim::SetShotPress() {
    players().IsAimBonus = true;  // every shot counts as a perfect one
    EventManager::ExcuteEvent_ShotStep(ShotSteps::Shot, true);
}

void PanelIngameAim::SetShotReadyCancel() {
    m_currPoint = m_rootPoint;
    // Otherwise ValidReload would draw the bow again at once while the finger is still on the
    // screen.
    m_isReload = false;
    // Starts the button's animation. The step event below hides the button once more without one,
    // but hideCancel waits for an animation that is still playing, so it is seen to its end.
    SetVisibleCancel(false, true);
    AudioManager::Instance()->PlaySound(CommonDefine::SoundTypes::BowShotCancel, false, 1);
    EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
}

void PanelIngameAim::SetCameraRot(bool isPressed) {
    if (isPressed) InitPoint();
    m_isCameraRotMove = isPressed;
    cameras().IsImmediatelyZoomOutView = isPressed;
    if (m_ShotStep == ShotSteps::None) EventManager::ExcuteEvent_MoveAnimationPlayer(0);
}

void PanelIngameAim::ValidReload() {
    // After the end of the game a remembered press must not begin another shot.
    if (players().IsGameEndCheck()) m_isReload = false;
    if (m_isReload && !players().IsReloadingPlayer() && !isCovered()) SetShotReady();
}

// --- the stick ---

void PanelIngameAim::InitPoint() {
    constexpr float MouseDpi = 400;  // instead of the screen's: a hand moves a mouse farther than a finger
    // Dividing dots per inch by 2.54 gives the pixels in one centimeter, the stick's full reach:
    // 400 dpi give 157, and the factors below become 16. The lower bound of 1 keeps both usable
    // even with a reported dpi of 0.
    m_moveThreshold = std::max(1.0f, std::round((InputHelper::IsMouse() ? MouseDpi : UIRoot::screenDpi()) / 2.54f));
    m_verticalValue = m_horizontalValue = std::max(1.0f, std::round(m_moveThreshold * 0.1f));
    m_rootPoint = m_currPoint = UIEvents::Instance().lastTouchPosition();
}

void PanelIngameAim::SetDragPoint(Vec2 pixels) {
    m_currPoint += pixels;
    // The origin is towed behind the finger at full reach. With a reach of 157, a finger 200 to
    // the right of the origin pulls it to 43, so a move back takes effect immediately. The reach
    // is at least 1 after InitPoint, so a zero vector is not normalized.
    if (const Vec2 back = m_rootPoint - m_currPoint; glm::length(back) > m_moveThreshold)
        m_rootPoint = m_currPoint + glm::normalize(back) * m_moveThreshold;
}

void PanelIngameAim::aim() {
    if (InputHelper::IsPressUp()) {  // the finger was lifted while the camera moved and no shot was possible
        SetShotReadyCancel();
        return;
    }
    if (IsDrawn()) {
        // A time of 0 means that no drift is due. Once the time has passed, the stick is pushed
        // along the vertical axis in every frame, as if the finger were moving.
        if (m_PointMoveTime > 0 && TimeHelper::time() > m_PointMoveTime)
            SetDragPoint({0, tuning().ShotReadyAimAutoSpeed * TimeHelper::updateDeltaTime()});
        const float zoomed = cameras().DuplicationMoveRate();
        // With a maximum of 0.8, a rate of 0.5 gives a speed of 0.4. A rate of 0 must not be
        // multiplied in, as aiming would stand still; it counts as normal speed.
        const float speed = zoomed > 0 ? tuning().DuplicationCamRotationSpeedMax * zoomed : 1;
        const Vec2 turn = pull() * speed * TimeHelper::CheckDeltaTime();
        // A rotation by 0 would make the camera look straight ahead again.
        if (turn.y != 0) EventManager::ExcuteEvent_CameraRotation(-turn.y * m_horizontalValue);
        EventManager::ExcuteEvent_RotationPlayer(turn.x * m_verticalValue, false);
    }
}

// Called when everything has its final position in this frame: an arrow shot now flies where the crosshair points.
void PanelIngameAim::overlayUpdate() {
    if (m_ShotStep == ShotSteps::Ready) CheckAnimalInAim();
}

bool PanelIngameAim::CheckAnimalInAim() {
    const auto aim = PlayerManager::Instance()->TakeAim();
    m_AimAnimal = aim.animal;
    if (!m_AimAnimal) {
        ResetCrosshair();
        return false;
    }
    // The distance runs from the archer to the point aimed at, not to the animal's position, and a
    // distance equal to the range still counts as in range. Without an archer the crosshair keeps
    // the default color.
    const ArcherPlayer* archer = players().m_MyCharacter.get();
    if (!archer)
        SetColorCrosshair({});
    else
        SetColorCrosshair(glm::distance(archer->object().position(), aim.point) <= archer->GetRange() ? InRange
                                                                                                      : OutOfRange);
    return true;
}

// --- steps ---

void PanelIngameAim::SetShotStep(ShotSteps step, bool isEvent) {
    if (step == m_ShotStep) return;
    // Stored before the step's method runs, because SetCameraRot, called for None and Ready,
    // checks the current step.
    m_ShotStep = step;
    switch (step) {
        case ShotSteps::None:
            return SetShotStepNone(isEvent);
        case ShotSteps::Ready:
            return SetShotStepReady();
        case ShotSteps::Shot:
            return SetShotStepShot();
        case ShotSteps::ArrowFly:
            return SetShotStepArrowFly();
    }
}

void PanelIngameAim::SetShotStepNone(bool isEvent) {
    m_currPoint = m_rootPoint;
    // Switches off the drift until the next SetPointMoveTime.
    m_PointMoveTime = 0;
    SetCameraRot(false);
    SafeSetActive(m_objCameraRotClickArea, true);
    SetVisibleCancel(false);
    SetVisibleTrigger(true);
    // A step that comes as an event hides the whole aim; otherwise only its color is reset.
    if (isEvent)
        SetVisibleAim(false);
    else
        SetColorCrosshair({});
}

void PanelIngameAim::SetShotStepReady() {
    // Turning is ended before its area is switched off, so it does not depend on a release
    // reported by a hidden area.
    SetCameraRot(false);
    SafeSetActive(m_objCameraRotClickArea, false);
    SetColorCrosshair({});
    SetVisibleAim(true);
    SetVisibleCancel(true);
}

void PanelIngameAim::SetShotStepShot() {
    SetVisibleAim(false);
    SetVisibleCancel(false);
}

// --- display ---

Routine PanelIngameAim::fillTrigger() {
    InitPoint();
    SafeSetActive(m_objFullCharge, false);
    // With a zoom time of 0.5 the speed is 2, so the trigger is half filled after 0.25 seconds.
    // The loop ends with the camera's movement, not with t, which is why the scale is capped at 1.
    // The bound of 0.01 avoids a division by 0.
    const float speed = 1 / std::max(tuning().ZoomInMainCamTime, 0.01f);
    for (float t = 0; cameras().IsCameraViewMove(); t += TimeHelper::CheckDeltaTime() * speed) {
        if (m_trTriggerClick) m_trTriggerClick->setLocalScale(Vec3(std::min(t, 1.0f)));
        co_await nextFrame();
    }
    SetVisibleTrigger(false);  // also stops this routine; the next line still runs
    SafeSetActive(m_objFullCharge, true);
}

void PanelIngameAim::SetVisibleTrigger(bool isVisible) {
    SafeSetActive(m_btnTrigger, isVisible);
    // Needed in both directions: the fill returns to 0 and a running fillTrigger is stopped,
    // whether the trigger appears or disappears.
    InitTrigger();
    if (isVisible) SafeSetActive(m_objFullCharge, false);
}

void PanelIngameAim::InitTrigger() {
    if (m_trTriggerClick) m_trTriggerClick->setLocalScale(Vec3(0));
    m_ShotReadyTriggerCoroutine.clear();
}

void PanelIngameAim::SetVisibleAim(bool isVisible) {
    SafeSetActive(m_objAim, isVisible);
    if (!isVisible) ResetCrosshair();
}

void PanelIngameAim::ResetCrosshair() {
    SetColorCrosshair({});
    SafeSetActive(m_trCrosshair, false);
}

void PanelIngameAim::SetColorCrosshair(Color color) {
    for (UISprite* sprite : {m_sprReload.get(), m_sprCrosshair.get(), m_sprCrosshairAni.get()})
        if (sprite) sprite->color = color;
}

void PanelIngameAim::SetVisibleCancel(bool isVisible, bool isAni) {
    // A hiding that is still waiting would otherwise switch off a button that has just been shown.
    m_CancelCoroutine.clear();
    if (!m_btnCancel) return;
    if (isVisible) {
        SafeSetActive(m_btnCancel, false);  // restarts its animation, as the button may just be disappearing
        SafeSetActive(m_btnCancel, true);
        return;
    }
    if (isAni) {
        // Stopping first makes the animation run from its beginning even if it is already playing.
        m_btnCancel->stop();
        m_btnCancel->play();
    }
    // Without isAni nothing new is started, but an animation already under way is still waited for
    // before the button goes off.
    m_CancelCoroutine.play(this, hideCancel());
}

Routine PanelIngameAim::hideCancel() {
    while (m_btnCancel && m_btnCancel->isPlaying()) co_await nextFrame();
    SafeSetActive(m_btnCancel, false);
}

}  // namespace archery
