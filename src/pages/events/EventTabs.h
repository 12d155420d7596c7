#pragma once

// The pages of an event campaign.

#include "core/MonoBehaviourObject.h"
#include "pages/events/UIObjectQuestItem.h"
#include "pages/leaderboards/PlayerList.h"
#include "pages/leaderboards/UISlotRankPlayerInfo.h"
#include "player/quests/EventQuestData.h"

namespace archery {

class UIEventTab : public MonoBehaviourObject {
public:
    virtual void Show(const std::shared_ptr<EventQuestData>& data) = 0;
};

// A milestone with its rewards.
class UIObjectEventQuestRewardItem : public MonoBehaviourObject {
public:
    Ref<CustomUIWrapContent> wrapContent;
    std::vector<Ref<SceneObject>> objReceived;
    Ref<SceneObject> objNormalBack;
    Ref<UILabel> labelNormalRewardScore;
    Ref<SceneObject> objCurrBack;  // the next one to reach
    Ref<UILabel> labelCurrRewardScore;
    FIELDS(UIObjectEventQuestRewardItem, wrapContent, objReceived, objNormalBack, labelNormalRewardScore, objCurrBack,
           labelCurrRewardScore)

    void SetData(const EventQuestData& data, uint8_t tier);
};

// The milestones, on a ladder that fills with the points.
class UIEventRewardTab : public UIEventTab {
public:
    Ref<CustomUIWrapContent> wrapContentReward;
    Ref<UISprite> sprPointProgressBack, sprPointProgress;
    FIELDS(UIEventRewardTab, wrapContentReward, sprPointProgressBack, sprPointProgress)

    void Show(const std::shared_ptr<EventQuestData>& data) override;

    // How far the ladder is filled, with so long a piece for each milestone.
    static int ClimbedHeight(const EventQuestData& data, int tierCount, int itemSize);
};

class UIEventQuestTab : public UIEventTab {
public:
    Ref<CustomUIWrapContent> wrapContent;
    FIELDS(UIEventQuestTab, wrapContent)

    void Show(const std::shared_ptr<EventQuestData>& data) override;
};

class UIEventRankingTab : public UIEventTab {
public:
    Ref<SceneObject> btnRankingRewards, objRootDisplay;
    Ref<UILabel> labelDisplay;  // why there is no ranking to be seen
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
