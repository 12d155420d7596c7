#pragma once

// An event's tab with its milestones and their rewards, along a bar that fills with the player's points.

#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "pages/events/UIEventTab.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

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

class UIEventRewardTab : public UIEventTab {
public:
    Ref<CustomUIWrapContent> wrapContentReward;
    Ref<UISprite> sprPointProgressBack, sprPointProgress;
    FIELDS(UIEventRewardTab, wrapContentReward, sprPointProgressBack, sprPointProgress)

    void Show(const std::shared_ptr<EventQuestData>& data) override;

    // The filled length of the bar, if the row of each milestone is `itemSize` high.
    static int ClimbedHeight(const EventQuestData& data, int tierCount, int itemSize);
};

}  // namespace archery
