#pragma once

// Coach marks: the screen darkens, one control (the target) stays bright and usable, an arrow points at it and a hint
// says why. The screens decide which tutorial step comes when; this overlay only shows it and stores no progress.
//
// While the overlay is open, only the target can be used. If the target disappears, or the player does not get any
// further for some seconds, the overlay closes by itself. So no screen has to think of everything that could leave a
// beginner stuck, be it a new day at midnight, a request that the server refuses, or a week's absence.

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
    Ref<SceneObject> m_objArrow;   // points down at its own position
    Ref<Transform> m_trArrowEdge;  // the visible arrow, moved so that it does not cover the target
    Ref<UILabel> m_objLabelType1, m_objLabelType2, m_objLabelType3;
    Ref<SceneObject> m_objBoosterNoti, m_btnBoosterAll;
    Ref<SceneObject> m_objChampionshipNoti;
    Ref<UILabel> m_labelChampionshipNoti;
    FIELDS_DERIVED(PanelPopupTutorial, UIPopupPanel, m_objNoti, m_labelNoti, m_objArrow, m_trArrowEdge, m_objLabelType1,
                   m_objLabelType2, m_objLabelType3, m_objBoosterNoti, m_btnBoosterAll, m_objChampionshipNoti,
                   m_labelChampionshipNoti)

    static void PlayTutorial();  // only darkens the screen
    // The callback runs when the player taps outside the target. SetTutorialTarget has no effect while the overlay is
    // closed.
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
    // The target, which is lifted above the overlay, and the former depths of its widget panels.
    struct PanleTutorialInfo {
        Ref<SceneObject> trPanelTarget;
        Ref<UIPanel> addedPanel;  // if the target had none of its own
        std::vector<UIPanelChild> PanelChild;
    };

    bool canContinue() const;
    void liftTarget(SceneObject& target);
    void RecoveryPanel();
    void SetPosAndOffset(TutorialStep step, const SceneObject& target);
    bool placeArrow(const SceneObject& target);
    void placeNoti(const SceneObject& target);
    void SetNoti(TutorialStep step);
    void SetLabelType(TutorialStep step);
    void SetTutorialBoosterItemAll();

    PanleTutorialInfo m_TutorialInfo;
    bool m_isTarget = false;
    bool m_isTargetTapped = false;  // the player has touched the target
    float m_stuckTime = 0;          // seconds for which canContinue() has been false
    TutorialStep m_step = TutorialStep::None;
    Action m_OnClickCallBack;
    Vec3 m_notiPlace{0};  // of m_objNoti, when nothing is in its way
};

}  // namespace archery
