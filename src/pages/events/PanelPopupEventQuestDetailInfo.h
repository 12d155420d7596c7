#pragma once

// The page of an event campaign: the player's progress, and tabs for rewards, quests and ranking.

#include "engine/ui/UILabel.h"
#include "engine/ui/UIProgressBar.h"
#include "pages/events/UIEventTab.h"
#include "pages/frame/SubPage.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UIObjectToggle.h"

namespace archery {

class PanelPopupEventQuestDetailInfo : public SubPage {
public:
    NESTED_ENUM(TabType, int32_t, Reward = 0, Quest, Ranking)

    Ref<UITexture> texIcon;
    Ref<UILabel> labelName, labelRemainTime;
    Ref<UIObjectToggleController> scriptToggle;
    Ref<UIProgressBar> gaugeQuestBar;  // progress towards the next milestone
    Ref<UILabel> labelQuestGauge, labelCurrTier, labelNextTierReward, labelGainedPoints;
    std::vector<Ref<UIEventTab>> tabs;  // by TabType
    FIELDS_DERIVED(PanelPopupEventQuestDetailInfo, SubPage, texIcon, labelName, labelRemainTime, scriptToggle,
                   gaugeQuestBar, labelQuestGauge, labelCurrTier, labelNextTierReward, labelGainedPoints, tabs)

    static void PlayPopupEventQuest(int32_t campaignID);  // does nothing for an unknown campaign

    PopupTopInfoState State() const override { return PopupTopInfoState::EventQuest; }
    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;

private:
    void RefreshData();
    void ToggleClick(int index);

    std::shared_ptr<EventQuestData> m_questData;
    TabType m_tabType = TabType::Quest;
    AssetPicture m_icon;
    RoutineSlot m_remainTime;
};

}  // namespace archery
