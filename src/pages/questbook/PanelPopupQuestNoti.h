#pragma once

// A strip over the home page and the hunts' results that tells of the daily quests that have come on, one after
// the other. While a popup is open they wait.

#include <optional>

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct DailyQuestNotiData;

class PanelPopupQuestNoti : public UIPopupPanel {
public:
    Ref<SceneObject> m_objNoti;
    float m_WaitingTime = 2;  // seconds that each stays
    Ref<UILabel> m_labelName, m_labelQuestCount;
    Ref<UIProgressBar> m_Progressbar;
    Ref<UILabel> m_labelProgressValue;
    Ref<SceneObject> m_objComplete, m_objCompleteEffect;
    Ref<Animation> m_Animation;
    std::shared_ptr<AnimationClip> m_AniIntroClip, m_AniOuttroClip;
    FIELDS_DERIVED(PanelPopupQuestNoti, UIPopupPanel, m_objNoti, m_WaitingTime, m_labelName, m_labelQuestCount,
                   m_Progressbar, m_labelProgressValue, m_objComplete, m_objCompleteEffect, m_Animation, m_AniIntroClip,
                   m_AniOuttroClip)

    // For a page that has room elsewhere: as long as that place is seen, the strip comes there.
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
    Routine tellNews();
    Routine play(std::shared_ptr<AnimationClip> clip);

    Ref<UIWidget> m_place;
    std::optional<Edges> m_usual;
    RoutineSlot m_newsCoroutine, m_ProgressCoroutine;
};

}  // namespace archery
