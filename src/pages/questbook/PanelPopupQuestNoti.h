#pragma once

// A strip above the home page and the results of hunts. It reports daily quests with new progress, one after the other.
// While a popup is open, they wait.

#include <optional>

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct DailyQuestNotiData;

class PanelPopupQuestNoti : public UIPopupPanel {
public:
    Ref<SceneObject> m_objNoti;
    float m_WaitingTime = 2;  // seconds for which each quest is shown
    Ref<UILabel> m_labelName, m_labelQuestCount;
    Ref<UIProgressBar> m_Progressbar;
    Ref<UILabel> m_labelProgressValue;
    Ref<SceneObject> m_objComplete, m_objCompleteEffect;
    Ref<Animation> m_Animation;
    std::shared_ptr<AnimationClip> m_AniIntroClip, m_AniOuttroClip;
    FIELDS_DERIVED(PanelPopupQuestNoti, UIPopupPanel, m_objNoti, m_WaitingTime, m_labelName, m_labelQuestCount,
                   m_Progressbar, m_labelProgressValue, m_objComplete, m_objCompleteEffect, m_Animation, m_AniIntroClip,
                   m_AniOuttroClip)

    // Returns the strip for a page that has a place of its own for it: the strip appears there while `place` is
    // visible.
    static UIPopupPanel* At(const Ref<UIWidget>& place);

    void OnIn(bool isFirstCall) override;

private:
    struct Edges {
        UIAnchor bottom, top;
    };

    void placeStrip();
    void InitStep();
    void SetQuestData(const DailyQuestNotiData& info);
    void showComplete(bool isComplete);
    Routine showQueuedQuests();
    Routine play(std::shared_ptr<AnimationClip> clip);

    Ref<UIWidget> m_place;
    std::optional<Edges> m_defaultEdges;
    RoutineSlot m_queueCoroutine, m_ProgressCoroutine;
};

}  // namespace archery
