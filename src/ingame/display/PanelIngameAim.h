#pragma once

// Aiming by touch: the base class of the displays of solo hunt and duel. Pressing the landscape draws the bow, dragging
// turns the aim, letting go shoots. The panel announces each step of a shot through the EventManager and reacts only
// when it receives that event itself, so that archer, camera and display change together.
//
// The finger works like a joystick: the farther it is from where it was when the bow was drawn, the faster the aim
// turns. A second finger, the cancel button, or a popup over the landscape cancels the shot.

#include "core/CommonDefine.h"
#include "engine/ui/UISprite.h"
#include "hunt/animals/Animal.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelIngameAim : public UIPopupPanel {
public:
    using ShotSteps = CommonDefine::ShotSteps;

    // --- set in the template ---
    Ref<Animation> m_btnCancel;  // with the clip that hides it
    Ref<SceneObject> m_objAim;   // the reticle
    Ref<Transform> m_trCrosshair;
    Ref<UISprite> m_sprReload, m_sprCrosshair, m_sprCrosshairAni;
    Ref<SceneObject> m_objFullCharge;
    Ref<SceneObject> m_objTopViewClickArea, m_objCameraRotClickArea;  // touch areas: draw the bow; turn the archer
    Ref<SceneObject> m_objTrigger, m_btnTrigger;                      // also draws the bow; its visible part
    Ref<Transform> m_trTriggerClick;                                  // grows while the bow is drawn
    FIELDS_DERIVED(PanelIngameAim, UIPopupPanel, m_btnCancel, m_objAim, m_trCrosshair, m_sprReload, m_sprCrosshair,
                   m_sprCrosshairAni, m_objFullCharge, m_objTopViewClickArea, m_objCameraRotClickArea, m_objTrigger,
                   m_btnTrigger, m_trTriggerClick)

    bool m_isReload = false;  // the player keeps pressing, so the bow is drawn as soon as possible

    // --- for the phases ---
    virtual void SetActiveInGame(bool isActive) { m_isActiveIngame = isActive; }  // whether touches are handled
    virtual void SetShotReady();

    // --- touches; OnPressFunction returns true when a subclass may handle the touched object ---
    virtual bool OnPressFunction(SceneObject* touched, bool isPressed);
    virtual void OnDragEvent(SceneObject* touched, Vec2 pixels);
    virtual void SetShotReadyCancel();
    virtual void SetCameraRot(bool isPressed);
    virtual void SetPointMoveTime();
    virtual bool CheckAnimalInAim();

    // --- steps ---
    virtual void SetShotStep(ShotSteps step, bool isEvent);
    virtual void SetShotStepNone(bool isEvent);
    virtual void SetShotStepReady();
    virtual void SetShotStepShot();
    virtual void SetShotStepArrowFly() {}

    // --- panel ---
    void awake() override;  // calls OnAwake at its end
    virtual void OnAwake() {}
    virtual void OnLateUpdate() {}
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnUpdate() override;
    void lateUpdate() override;  // calls OnLateUpdate at its end
    void overlayUpdate() override;

protected:
    void SetVisibleTrigger(bool isVisible);
    void SetVisibleAim(bool isVisible);
    void InitTrigger();     // empties the trigger and stops filling it
    void ResetCrosshair();  // white, without its ring
    bool IsDrawn() const { return m_ShotStep == ShotSteps::Ready && !m_ShotReadyTriggerCoroutine.isRunning(); }

    ShotSteps m_ShotStep = ShotSteps::None;
    bool m_isActiveIngame = false;
    float m_PointMoveTime = 0;  // game time from which an aim that is held still drifts; 0: never
    Ref<Animal> m_AimAnimal;

private:
    void SetShotPress();
    void ValidReload();
    void SetVisibleCancel(bool isVisible, bool isAni = false);
    void SetColorCrosshair(Color color);
    Routine hideCancel();
    Routine fillTrigger();
    void aim();

    // --- the stick ---
    void InitPoint();  // centers the stick on the finger
    void SetDragPoint(Vec2 pixels);
    Vec2 pull() const { return (m_currPoint - m_rootPoint) / m_moveThreshold; }  // how far the stick is pushed, up to 1

    // The radius of the stick in pixels. A finger that goes farther pulls the center along.
    float m_moveThreshold = 50;
    // Degrees per second at full pull. m_verticalValue turns about the vertical axis, so it is for horizontal pulls.
    float m_verticalValue = 10, m_horizontalValue = 15;
    Vec2 m_rootPoint{0}, m_currPoint{0};
    bool m_isCameraRotMove = false;

    RoutineSlot m_CancelCoroutine, m_ShotReadyTriggerCoroutine;
};

}  // namespace archery
