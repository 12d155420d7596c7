/*
 * Fills the tabs of an event campaign from one shared EventQuestData: milestones with a progress
 * bar, quests and the ranking. The first two give their list a callback that fills a row by its
 * index, and then reset the list to the number of entries. The ranking tab depends on data that
 * arrives later: Show subscribes to the RankingManager, sends a search and draws what is known,
 * each fitting event draws again, and onDisable ends the subscription.
 */
#include "pages/events/EventTabs.h"

#include "core/GameObjectUtility.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/events/PanelPopupEQRankingRewards.h"
#include "pages/events/UIObjectSimpleItem.h"
#include "pages/leaderboards/seasons/SeasonRankingPage.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectEventQuestRewardItem);
REGISTER_COMPONENT(UIEventRewardTab);
REGISTER_COMPONENT(UIEventQuestTab);
REGISTER_COMPONENT(UIEventRankingTab);

using namespace GameObjectUtility;

// --- milestones ---

void UIObjectEventQuestRewardItem::SetData(const EventQuestData& data, uint8_t tier) {
    const DataManager& tables = DataManager::Instance();
    ShowRewards(wrapContent, tables.GetEventQuestPointRewardGroup(data.CampaignID, tier));
    int total = 0;
    const CRefEventQuestPointReward* next = nullptr;
    tables.GetNextTierReward(data.CampaignID, tier, total, next);
    for (const auto& label : {labelNormalRewardScore, labelCurrRewardScore})
        SafeText(label, UIUtility::GetNumberChange(total));
    const bool isReceived = data.dicReceived.contains(tier);
    // The next milestone directly follows the last unlocked one: with UnlockTierID 2 it is tier 3.
    // A tier already received is not marked as next, and without campaignInfo no row is.
    const bool isNext = !isReceived && data.campaignInfo && data.campaignInfo->UnlockTierID + 1 == tier;
    for (const auto& mark : objReceived) SafeSetActive(mark, isReceived);
    SafeSetActive(objNormalBack, !isNext);
    SafeSetActive(objCurrBack, isNext);
}

// From the middle of the reached milestone's row towards that of the next one.
int UIEventRewardTab::ClimbedHeight(const EventQuestData& data, int tierCount, int itemSize) {
    // The full height ends in the middle of the last row: 5 rows of 100 give 450. It applies when
    // there is no next milestone or it requires no points.
    const float whole = static_cast<float>(itemSize) * (static_cast<float>(tierCount) - 0.5f);
    int total = 0;
    const CRefEventQuestPointReward* next = nullptr;
    const int unlocked = data.campaignInfo ? data.campaignInfo->UnlockTierID : 0;
    const int points = data.campaignInfo ? data.campaignInfo->EventQuestPoint : 0;
    DataManager::Instance().GetNextTierReward(data.CampaignID, static_cast<uint8_t>(unlocked), total, next);
    if (!next || next->EventQuestPointRequired < 1) return static_cast<int>(whole);
    // With rows of 100 and tier 2 unlocked this is 150, the middle of the second row. With nothing
    // unlocked the formula gives -50, which is raised to 0.
    const float reached = std::max(0.0f, static_cast<float>(itemSize) * (static_cast<float>(unlocked) - 0.5f));
    // The way from the top to the middle of the first row is only half a row. With rows of 100,
    // half of the required points give 0 + 25 before the first tier, and 150 + 50 after the
    // second.
    const float step = static_cast<float>(itemSize) * (unlocked == 0 ? 0.5f : 1);
    const float share = static_cast<float>(points) / static_cast<float>(next->EventQuestPointRequired);
    const int height = static_cast<int>(reached) + static_cast<int>(share * step);
    return points > 0 ? std::max(height, 4) : height;  // the first point can be seen
}

void UIEventRewardTab::Show(const std::shared_ptr<EventQuestData>& data) {
    const auto* tiers = DataManager::Instance().GetEventQuestPointRewardList(data->CampaignID);
    const int count = tiers ? static_cast<int>(tiers->size()) : 0;
    if (!wrapContentReward) return;
    // The callback stays in the list after Show has returned, so it shares ownership of data.
    // Indexes beyond the last milestone are ignored.
    wrapContentReward->onInitializeItem = [data, tiers, count](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIObjectEventQuestRewardItem>();
        if (row && index < count) row->SetData(*data, (*tiers)[static_cast<size_t>(index)]->TierID);
    };
    wrapContentReward->ResetContents(count, data->campaignInfo ? data->campaignInfo->UnlockTierID : 0);
    const int size = wrapContentReward->itemSize;
    // Half a row is taken off so that the background ends where a full bar does: 5 rows of 100
    // give 450. With no rows the result would be negative and becomes 0.
    if (sprPointProgressBack) sprPointProgressBack->height = std::max(0, size * count - size / 2);
    if (sprPointProgress) sprPointProgress->height = count > 0 ? ClimbedHeight(*data, count, size) : 0;
}

// --- quests ---

void UIEventQuestTab::Show(const std::shared_ptr<EventQuestData>& data) {
    if (!wrapContent) return;
    std::vector<std::shared_ptr<CEventQuestInfo>> quests;
    // Rows are addressed by position but dicQuests by slot, hence the copy into a vector.
    for (const auto& [slot, quest] : data->dicQuests) quests.push_back(quest);
    // Taken before the capture below moves the vector away.
    const int count = static_cast<int>(quests.size());
    wrapContent->onInitializeItem = [quests = std::move(quests)](SceneObject* go, int, int index) {
        auto* row = go->getComponent<UIObjectQuestItem>();
        if (row && index < static_cast<int>(quests.size())) row->SetData(*quests[static_cast<size_t>(index)]);
    };
    wrapContent->ResetContents(count);
}

// --- ranking ---

void UIEventRankingTab::awake() {
    SafeSetClickEvent(btnRankingRewards, [this] {
        if (m_questData) PanelPopupEQRankingRewards::Show(m_questData->CampaignID);
    });
}

void UIEventRankingTab::Show(const std::shared_ptr<EventQuestData>& data) {
    m_questData = data;
    // Subscribed before the search is sent, so that its answer cannot be missed. An event of type
    // None is taken to concern this ranking too.
    RankingManager::Instance()->RefreshRankInfo.add(this, [this](ERankingType type) {
        if (type == ERankingType::EventQuestCampaign || type == ERankingType::None) RefreshRankingData();
    });
    RankingManager::Instance()->SendSearchRankingInfo(search());
    RefreshRankingData();
}

void UIEventRankingTab::onDisable() {
    RankingManager::Instance()->RefreshRankInfo.removeAll(this);
}

static bool isEntryClosed(const CRankingRecordSearchResultInfo& league) {
    const auto* season =
        RankingManager::Instance()->GetRankingSeasonInfo(league.RankingType, league.EventQuestCampaignID);
    const auto* division = CReferenceManager::Instance().FindRefEventQuestRankingDivision(league.DivisionID);
    // If the season or the division's row is missing, the entry counts as still open.
    return season && division && SeasonRankingPage::isEntryClosed(*season, division->EndLeagueCreationOffsetMinute);
}

void UIEventRankingTab::RefreshRankingData() {
    const RankingManager& rankings = *RankingManager::Instance();
    const auto* league = rankings.GetRankingInfo(search());
    const bool isRunning = rankings.IsRunningRankingSeason(ERankingType::EventQuestCampaign, m_questData->CampaignID);
    const bool takesPart = isRunning && m_questData->HasPoints();
    // The closing time depends on the league's division, so it is checked only for a player who
    // takes part and has a league. Without points, a running campaign still counts as open and the
    // text asks to collect some.
    const bool isClosed = !isRunning || (takesPart && league && isEntryClosed(*league));
    const bool isShown = takesPart && league && !isClosed;
    // Loading needs a search under way. If it ended without a league, the text about collecting
    // points appears instead of an endless loading sign.
    const bool isLoading = takesPart && !league && rankings.IsSearching(search());
    SafeSetActive(objLoading, isLoading);
    SafeSetActive(objRootDisplay, !isShown && !isLoading);
    SafeText(labelDisplay, LocalizeUtility::Localize(isClosed ? "EventQuest_Ranking_Display_EntryClosed"
                                                              : "EventQuest_Ranking_Display_CollectPoints"));
    // isShown implies that league is set, so it is read only then. Otherwise an empty list is
    // passed, so that no earlier ranking is handed on.
    ShowPlayers<UISlotRankPlayerInfo>({wrapContentRanking, scriptMyScroll, scriptMyItem},
                                      isShown ? league->RankingRecordInfos : RankingManager::Records{},
                                      [](auto& row, const auto& record) { row.SetRankPlayerInfo(record); });
}

}  // namespace archery
