#pragma once

// Aiming by touch, the base of the displays of hunt and duel. A press on the land draws the bow, a drag aims,
// letting go shoots. It raises the shot's steps on the EventManager and learns them back from there, so that
// archer, camera and display change together.

#include "core/CommonDefine.h"
#include "engine/ui/UISprite.h"
#include "hunt/Animal.h"
#include "ui/UIPopupPanel.h"

namespace archery {

class PanelIngameAim : public UIPopupPanel {
public:
    using ShotSteps = CommonDefine::ShotSteps;

    // --- set in the template ---
    Ref<Animation> m_btnCancel;
    Ref<SceneObject> m_objAim;  // the reticle
    Ref<Transform> m_trCrosshair;
    Ref<UISprite> m_sprReload, m_sprCrosshair, m_sprCrosshairAni;
    Ref<SceneObject> m_objFullCharge;
    Ref<SceneObject> m_objTopViewClickArea, m_objCameraRotClickArea;  // where a touch draws; where it turns the archer
    Ref<SceneObject> m_objTrigger, m_btnTrigger;
    Ref<Transform> m_trTriggerClick;
    FIELDS_DERIVED(PanelIngameAim, UIPopupPanel, m_btnCancel, m_objAim, m_trCrosshair, m_sprReload, m_sprCrosshair,
                   m_sprCrosshairAni, m_objFullCharge, m_objTopViewClickArea, m_objCameraRotClickArea, m_objTrigger,
                   m_btnTrigger, m_trTriggerClick)

    bool m_isReload = false;  // the player holds the land to draw as soon as that is possible

    // --- for the phases ---
    virtual void SetActiveInGame(bool isActive);  // whether touches count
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

protected:
    void SetVisibleTrigger(bool isVisible);
    void SetVisibleAim(bool isVisible);

    ShotSteps m_ShotStep = ShotSteps::None;
    bool m_isActiveIngame = false;
    float m_PointMoveTime = 0;  // game time from which a held aim drifts; 0: never
    Ref<Animal> m_AimAnimal;
};

}  // namespace archery
