#pragma once

// An event's tab with the ranking of the player's league, or the reason why there is none.

#include "pages/events/UIEventTab.h"
#include "pages/leaderboards/PlayerList.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"

namespace archery {

class UIEventRankingTab : public UIEventTab {
public:
    Ref<SceneObject> btnRankingRewards, objRootDisplay;
    Ref<UILabel> labelDisplay;  // why no ranking is shown
    Ref<SceneObject> objLoading;
    Ref<FixedScrollObject> scriptMyScroll;
    Ref<UISlotRankPlayerInfo> scriptMyItem;
    Ref<CustomUIWrapContent> wrapContentRanking;
    FIELDS(UIEventRankingTab, btnRankingRewards, objRootDisplay, labelDisplay, objLoading, scriptMyScroll, scriptMyItem,
           wrapContentRanking)

    void Show(const std::shared_ptr<EventQuestData>& data) override;

    void awake() override;
    void onDisable() override;

private:
    void RefreshRankingData();
    RankingSearch search() const { return {ERankingType::EventQuestCampaign, m_questData->CampaignID}; }

    std::shared_ptr<EventQuestData> m_questData;
};

}  // namespace archery
