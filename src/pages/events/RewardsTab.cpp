/*
 * Fills a list with one row per milestone of a campaign and sizes the progress bar that runs along
 * it. Show gives the list a callback, which hands the campaign and a milestone's tier to the row's
 * SetData; that reads rewards and score from the design tables. Both bar sprites are measured in
 * the same row height as the list, so the fill lines up with the rows.
 */
#include "pages/events/RewardsTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/EventQuestTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/QuestInfos.h"
#include "pages/events/UIObjectSimpleItem.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectEventQuestRewardItem);
REGISTER_COMPONENT(UIEventRewardTab);

using namespace GameObjectUtility;

void UIObjectEventQuestRewardItem::SetData(const EventQuestData& data, uint8_t tier) {
    const DataManager& tables = DataManager::Instance();
    ShowRewards(wrapContent, tables.GetEventQuestPointRewardGroup(data.CampaignID, tier));
    int total = 0;
    const CRefEventQuestPointReward* next = nullptr;
    tables.GetNextTierReward(data.CampaignID, tier, total, next);
    for (const auto& label : {labelNormalRewardScore, labelCurrRewardScore})
        SafeText(label, UIUtility::GetNumberChange(total));
    const bool isReceived = data.dicReceived.contains(tier);
    // Marks the milestone right after the last unlocked one: with UnlockTierID 2 this is tier 3,
    // unless it has been received already. Without campaignInfo no row is marked.
    const bool isNext = !isReceived && data.campaignInfo && data.campaignInfo->UnlockTierID + 1 == tier;
    for (const auto& mark : objReceived) SafeSetActive(mark, isReceived);
    SafeSetActive(objNormalBack, !isNext);
    SafeSetActive(objCurrBack, isNext);
}

// The bar is filled to the middle of the reached milestone's row, and from there in proportion towards the next one.
int UIEventRewardTab::ClimbedHeight(const EventQuestData& data, int tierCount, int itemSize) {
    const float whole = static_cast<float>(itemSize) * (static_cast<float>(tierCount) - 0.5f);
    int total = 0;
    const CRefEventQuestPointReward* next = nullptr;
    const int unlocked = data.campaignInfo ? data.campaignInfo->UnlockTierID : 0;
    const int points = data.campaignInfo ? data.campaignInfo->EventQuestPoint : 0;
    DataManager::Instance().GetNextTierReward(data.CampaignID, static_cast<uint8_t>(unlocked), total, next);
    // Without a further milestone the bar is full. The second test also keeps the division below
    // from a zero divisor.
    if (!next || next->EventQuestPointRequired < 1) return static_cast<int>(whole);
    // With rows of 100, two tiers unlocked and 30 of 60 points, this is 150, the step is 100 and
    // the height 200. With no tier unlocked, -50 is raised to 0 and the step is only half a row,
    // up to the middle of the first one.
    const float reached = std::max(0.0f, static_cast<float>(itemSize) * (static_cast<float>(unlocked) - 0.5f));
    const float step = static_cast<float>(itemSize) * (unlocked == 0 ? 0.5f : 1);
    const float share = static_cast<float>(points) / static_cast<float>(next->EventQuestPointRequired);
    const int height = static_cast<int>(reached) + static_cast<int>(share * step);
    return points > 0 ? std::max(height, 4) : height;  // the first point can be seen
}

void UIEventRewardTab::Show(const std::shared_ptr<EventQuestData>& data) {
    const auto* tiers = DataManager::Instance().GetEventQuestPointRewardList(data->CampaignID);
    const int count = tiers ? static_cast<int>(tiers->size()) : 0;
    if (!wrapContentReward) return;
    // The list keeps this callback, so it holds a share of the campaign. If there is no tier list,
    // count is 0 and the index check stops before the null pointer is read.
    wrapContentReward->onInitializeItem = [data, tiers, count](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIObjectEventQuestRewardItem>();
        if (row && index < count) row->SetData(*data, (*tiers)[static_cast<size_t>(index)]->TierID);
    };
    wrapContentReward->ResetContents(count, data->campaignInfo ? data->campaignInfo->UnlockTierID : 0);
    const int size = wrapContentReward->itemSize;
    // Ends at the middle of the last row, like a full ClimbedHeight: five rows of 100 give 450.
    // For no rows the result would be negative, hence the lower limit.
    if (sprPointProgressBack) sprPointProgressBack->height = std::max(0, size * count - size / 2);
    if (sprPointProgress) sprPointProgress->height = count > 0 ? ClimbedHeight(*data, count, size) : 0;
}

}  // namespace archery
