/*
 * Shows the ranking of a campaign's players, or a message why there is none. Show stores the
 * campaign, subscribes to ranking news and sends a search. RefreshRankingData then decides from
 * the state of RankingManager between loading, message and list, and does so again with each piece
 * of news until the tab is disabled.
 */
#include "pages/events/RankingTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/EventQuestTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/events/PanelPopupEQRankingRewards.h"
#include "pages/leaderboards/seasons/SeasonRankingPage.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIEventRankingTab);

using namespace GameObjectUtility;

void UIEventRankingTab::awake() {
    SafeSetClickEvent(btnRankingRewards, [this] {
        // There is no campaign before the first Show.
        if (m_questData) PanelPopupEQRankingRewards::Show(m_questData->CampaignID);
    });
}

void UIEventRankingTab::Show(const std::shared_ptr<EventQuestData>& data) {
    // Must come first, since search() reads the campaign's ID from it.
    m_questData = data;
    RankingManager::Instance()->RefreshRankInfo.add(this, [this](ERankingType type) {
        if (type == ERankingType::EventQuestCampaign || type == ERankingType::None) RefreshRankingData();
    });
    RankingManager::Instance()->RefreshRankSeasonInfo.add(this, [this] { RefreshRankingData(); });
    // Sent before the refresh, which asks whether a search is under way.
    RankingManager::Instance()->SendSearchRankingInfo(search());
    RefreshRankingData();
}

// The callbacks use this tab, so they are dropped here. The next Show subscribes again.
void UIEventRankingTab::onDisable() {
    RankingManager::Instance()->RefreshRankInfo.removeAll(this);
    RankingManager::Instance()->RefreshRankSeasonInfo.removeAll(this);
}

static bool isEntryClosed(const CRankingRecordSearchResultInfo& league) {
    const auto* season =
        RankingManager::Instance()->GetRankingSeasonInfo(league.RankingType, league.EventQuestCampaignID);
    const auto* division = CReferenceManager::Instance().FindRefEventQuestRankingDivision(league.DivisionID);
    // If the season or the division is unknown, the entry counts as open.
    return season && division && SeasonRankingPage::isEntryClosed(*season, division->EndLeagueCreationOffsetMinute);
}

void UIEventRankingTab::RefreshRankingData() {
    const RankingManager& rankings = *RankingManager::Instance();
    const auto* league = rankings.GetRankingInfo(search());
    const bool isRunning = rankings.IsRunningRankingSeason(ERankingType::EventQuestCampaign, m_questData->CampaignID);
    const bool takesPart = isRunning && m_questData->HasPoints();
    // A season that is not running counts as closed for everyone. In a running one, only a player
    // with points and a league can find the entry closed.
    const bool isClosed = !isRunning || (takesPart && league && isEntryClosed(*league));
    const bool isLoading = takesPart && rankings.IsSearching(search());
    // Implies that league is not null, which the access to its records below depends on.
    const bool isShown = takesPart && league && !isClosed && !isLoading;
    SafeSetActive(objLoading, isLoading);
    SafeSetActive(objRootDisplay, !isShown && !isLoading);
    const bool hasFailed = takesPart && !league && rankings.HasFailed(search());
    // Closed goes before failed. A player without points in a running season is told to collect
    // some.
    SafeText(labelDisplay, LocalizeUtility::Localize(isClosed    ? "EventQuest_Ranking_Display_EntryClosed"
                                                     : hasFailed ? "Rank_Failed"
                                                                 : "EventQuest_Ranking_Display_CollectPoints"));
    // An empty set of records is passed when there is nothing to show, so that no earlier players
    // are listed.
    ShowPlayers<UISlotRankPlayerInfo>({wrapContentRanking, scriptMyScroll, scriptMyItem},
                                      isShown ? league->RankingRecordInfos : RankingManager::Records{},
                                      [](auto& row, const auto& record) { row.SetRankPlayerInfo(record); });
}

}  // namespace archery
