#pragma once

// Coach marks: the screen darkens, one control stays bright and usable, an arrow points at it and a hint says
// why. The screens decide which step comes when; here it is only shown. It keeps no progress.
//
// The cover leaves one way on. When that is gone, or leads nowhere for some seconds, it goes as well and the game can
// be played: no screen has to think of what may keep a beginner, be it midnight, a refusal or a week's absence.

#include <functional>

#include "core/CommonDefine.h"
#include "engine/ui/UILabel.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupTutorial : public UIPopupPanel {
public:
    using TutorialStep = CommonDefine::TutorialStep;
    using Action = std::function<void()>;
    TutorialStep ShownStep() const { return m_isTarget ? m_step : TutorialStep::None; }

    Ref<SceneObject> m_objNoti;
    Ref<UILabel> m_labelNoti;
    Ref<SceneObject> m_objArrow;   // points down at its own place
    Ref<Transform> m_trArrowEdge;  // what is seen of it, which keeps off the target
    Ref<UILabel> m_objLabelType1, m_objLabelType2, m_objLabelType3;
    Ref<SceneObject> m_objBoosterNoti, m_btnBoosterAll;
    Ref<SceneObject> m_objChampionshipNoti;
    Ref<UILabel> m_labelChampionshipNoti;
    FIELDS_DERIVED(PanelPopupTutorial, UIPopupPanel, m_objNoti, m_labelNoti, m_objArrow, m_trArrowEdge, m_objLabelType1,
                   m_objLabelType2, m_objLabelType3, m_objBoosterNoti, m_btnBoosterAll, m_objChampionshipNoti,
                   m_labelChampionshipNoti)

    static void PlayTutorial();  // only darkens
    // The callback is run by a tap beside the target. Set acts only while the overlay is shown.
    static void PlayTutorialTarget(SceneObject* target, TutorialStep step, Action callback = {});
    static void SetTutorialTarget(SceneObject* target, TutorialStep step, Action callback = {});
    static void HideTutorial();

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnFocus() override;
    void OnUpdate() override;
    void OnBackButton() override;

private:
    // The lifted control and its widget panels as they were.
    struct PanleTutorialInfo {
        Ref<SceneObject> trPanelTarget;
        Ref<UIPanel> addedPanel;  // when it had none of its own
        std::vector<UIPanelChild> PanelChild;
    };

    bool leadsOn() const;
    void liftTarget(SceneObject& target);
    void RecoveryPanel();
    void SetPosAndOffset(TutorialStep step, const SceneObject& target);
    bool keepArrowOff(const SceneObject& target);
    void keepNotiOff(const SceneObject& target);
    void SetNoti(TutorialStep step);
    void SetLabelType(TutorialStep step);
    void SetTutorialBoosterItemAll();

    PanleTutorialInfo m_TutorialInfo;
    bool m_isTarget = false;
    bool m_isFollowed = false;  // the player has touched the target
    float m_standstill = 0;     // seconds in which nothing has led on
    TutorialStep m_step = TutorialStep::None;
    Action m_OnClickCallBack;
    Vec3 m_notiPlace{0};  // where nothing is in its way
};

}  // namespace archery
