#pragma once

// Aiming by touch, the base of the displays of hunt and duel. A press on the land draws the bow, a push turns the aim,
// letting go shoots. It raises the shot's steps on the EventManager and learns them back from there, so that
// archer, camera and display change together.
//
// The finger holds a stick: the farther it is from where it was when the bow was drawn, the faster the aim
// turns. A second finger, the cancel button, or anything that comes between the player and the land puts the
// arrow back.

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
    Ref<SceneObject> m_objTopViewClickArea, m_objCameraRotClickArea;  // where a touch draws; where it turns the archer
    Ref<SceneObject> m_objTrigger, m_btnTrigger;                      // draws as well; what is seen of it
    Ref<Transform> m_trTriggerClick;                                  // grows while the bow is drawn
    FIELDS_DERIVED(PanelIngameAim, UIPopupPanel, m_btnCancel, m_objAim, m_trCrosshair, m_sprReload, m_sprCrosshair,
                   m_sprCrosshairAni, m_objFullCharge, m_objTopViewClickArea, m_objCameraRotClickArea, m_objTrigger,
                   m_btnTrigger, m_trTriggerClick)

    bool m_isReload = false;  // the player holds the land to draw as soon as that is possible

    // --- for the phases ---
    virtual void SetActiveInGame(bool isActive) { m_isActiveIngame = isActive; }  // whether touches count
    virtual void SetShotReady();

    // --- touches; the object that was pressed, and whether it was something of another kind ---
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
    void awake() override;  // then OnAwake
    virtual void OnAwake() {}
    virtual void OnLateUpdate() {}
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnUpdate() override;
    void lateUpdate() override;  // then OnLateUpdate
    void overlayUpdate() override;

protected:
    void SetVisibleTrigger(bool isVisible);
    void SetVisibleAim(bool isVisible);
    void InitTrigger();     // empty, and no longer filling
    void ResetCrosshair();  // white, without its ring
    bool IsDrawn() const { return m_ShotStep == ShotSteps::Ready && !m_ShotReadyTriggerCoroutine.isRunning(); }

    ShotSteps m_ShotStep = ShotSteps::None;
    bool m_isActiveIngame = false;
    float m_PointMoveTime = 0;  // game time from which a held aim drifts; 0: never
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
    void InitPoint();  // its middle is where the finger is now
    void SetDragPoint(Vec2 pixels);
    Vec2 pull() const { return (m_currPoint - m_rootPoint) / m_moveThreshold; }  // up to 1

    // In pixels; the middle follows a finger that is farther away.
    float m_moveThreshold = 50;
    // Degrees a second at full pull. The first is for the horizontal pull, which turns about the vertical axis.
    float m_verticalValue = 10, m_horizontalValue = 15;
    Vec2 m_rootPoint{0}, m_currPoint{0};
    bool m_isCameraRotMove = false;

    RoutineSlot m_CancelCoroutine, m_ShotReadyTriggerCoroutine;
};

}  // namespace archery
