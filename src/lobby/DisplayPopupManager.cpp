/*
 * Works out which popups the player is due and shows them one at a time. A call to
 * ExecuteDisplayingPopups drops any earlier run, lets gather() fill the queue and starts a routine
 * that takes entries from the front, so the order of queueing is the order on screen. An entry can
 * carry a prepare step that fills its panel just before it appears and can still call it off. The
 * callback runs once the queue is used up.
 */
#include "lobby/DisplayPopupManager.h"

#include "lobby/LobbyTutorial.h"
#include "lobby/PanelPopupReview.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/chests/PanelPopupChestOpenDirect.h"
#include "pages/events/EventResultPopups.h"
#include "pages/leaderboards/seasons/RankUpPopups.h"
#include "player/account/AccountManager.h"
#include "player/quests/QuestManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

void DisplayPopupManager::Clear() {
    m_DisplayPopupCoroutine.clear();
    m_callback.clear();
    m_queuePopups = {};
}

void DisplayPopupManager::ExecuteDisplayingPopups(CheckPosition type, std::function<void()> callback) {
    Clear();
    // Stored only after Clear(), which would otherwise forget it along with the callback of the
    // earlier run.
    m_callback = std::move(callback);
    if (type == CheckPosition::Home) gather();
    m_DisplayPopupCoroutine.play(this, DisplayPopupCoroutine());
}

// At some steps of the tutorial, only championship rank-ups are shown, or nothing at all.
void DisplayPopupManager::gather() {
    const AccountManager& account = AccountManager::Instance();
    if (account.ValidCheckRankDisplay()) return GetRankUpInfo(true);
    if (ValidCheckDisPlayPopup()) return;
    GetEventQuestRewards();
    // Rank-ups wait for another visit if a popup with past season results has been queued.
    if (!GetPrevRankResultInfo()) GetRankUpInfo(false);
    GetReview();
}

void DisplayPopupManager::GetEventQuestRewards() {
    const QuestManager& quests = *QuestManager::Instance();
    // A campaign that is no longer known counts as not paying, so its ranking result is left out.
    const auto isStillPaying = [&quests](int32_t campaignID) {
        const auto campaign = quests.GetEventQuest(campaignID);
        return campaign && campaign->IsAbleGetReward(CNetworkManager::Instance().ServerTime());
    };
    for (const auto& result : RankingManager::Instance()->GetPrevRankingInfo(ERankingType::EventQuestCampaign))
        if (isStillPaying(result->EventQuestCampaignID))
            add<PanelPopupEventQuestRankingResult>([result] {
                PrefabManager::panel<PanelPopupEventQuestRankingResult>()->SetData(result);
                return true;
            });
    // Only the first reward gets follows = false: three rewards receive false, true, true. The
    // exchange happens while queueing, not when the popup is shown.
    bool followsAnother = false;
    for (const auto& reward : quests.CheckEventQuestPointRewards(true))
        add<PanelPopupEventQuestReward>([reward, follows = std::exchange(followsAnother, true)] {
            auto* popup = PrefabManager::panel<PanelPopupEventQuestReward>();
            return popup->SetData(reward.CampaignID, reward.TierID, follows);
        });
}

bool DisplayPopupManager::GetPrevRankResultInfo() {
    const RankingManager& rankings = *RankingManager::Instance();
    // Compares sizes because add() queues nothing when the panel is missing, and event popups may
    // already be waiting: 2 before and 3 after gives true.
    const size_t before = m_queuePopups.size();
    if (rankings.GetPrevSeasonResultInfo(ERankingType::Championship)) add<PanelPopupRankingChampionShipReward>();
    if (rankings.GetPrevSeasonResultInfo(ERankingType::WinPoint)) add<PanelPopupRankingWinpointReward>();
    return m_queuePopups.size() > before;
}

void DisplayPopupManager::GetRankUpInfo(bool isOnlyChampionship) {
    const RankingManager& rankings = *RankingManager::Instance();
    if (rankings.IsRankingSeasonRankUpInfo(ERankingType::Championship))
        add<PanelPopupRankingChampionShipRankUp>(
            [] { return PrefabManager::panel<PanelPopupRankingChampionShipRankUp>()->Take(); });
    if (!isOnlyChampionship && rankings.IsRankingSeasonRankUpInfo(ERankingType::WinPoint))
        add<PanelPopupRankingWinpointRankUp>(
            [] { return PrefabManager::panel<PanelPopupRankingWinpointRankUp>()->Take(); });
}

void DisplayPopupManager::GetReview() {
    if (PanelPopupReview::IsDue()) add<PanelPopupReview>();
}

Routine DisplayPopupManager::DisplayPopupCoroutine() {
    const auto* chest = PrefabManager::panel<PanelPopupChestOpenDirect>();
    while (!m_queuePopups.empty()) {
        // The last popup may have brought a chest: the next one would play its animation unseen beneath it.
        while (chest && chest->activeSelf()) co_await nextFrame();
        // Taken out before it is shown, so that an empty queue means below that no other popup
        // follows.
        const DisplayData next = std::move(m_queuePopups.front());
        m_queuePopups.pop();
        // The panel is filled only now, because several entries, such as two event rewards, can
        // share one panel type and would overwrite each other's data.
        if (next.prepare && !next.prepare()) continue;
        UIPopupPanelManager::PlayPopup(next.panel);
        // If another popup follows, it appears at once: otherwise the home page would flash up between them.
        while (next.panel->activeSelf() && (!next.panel->IsClosing() || m_queuePopups.empty())) co_await nextFrame();
        // Still active here means that it is closing while another popup waits, so the rest of its
        // closing is cut short.
        if (next.panel->activeSelf()) next.panel->StopPanel();
        if (!next.panel->IsExistEventAfterOut()) continue;
        // Emptied before the action runs, so that popups which the action queues itself are kept.
        m_queuePopups = {};
        next.panel->ExecuteAfterOut();
        co_await nextFrame();  // this routine ends here if the action has restarted the queue
    }
    m_callback.invoke();
}

}  // namespace archery
