/*
 * Server notices arrive through the handlers set up in OnAwake and are merged into the stored
 * quests and gifts, after which RefreshQuest tells the displays. Before a quest notice is merged,
 * its counts are compared with the stored ones, and the difference waits in a queue until
 * DeQueueProgressQuest takes it. Two routines cover what no notice announces in time: one asks the
 * server for the next day, the other refreshes when a gift becomes due. Clear drops all of this at
 * logout.
 */
#include "player/quests/QuestManager.h"

#include <algorithm>

#include "core/Session.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/QuestTables.h"
#include "data/views/DataManager.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "player/account/AccountManager.h"
#include "player/quests/MergeNotice.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

void QuestManager::OnAwake() {
    Session::OnLogout.add(this, [this] { Clear(); });
    Session::OnGameClear.add(this, [this] { OfferRefusedMilestones(); });
    subscribeToServer();
}

void QuestManager::subscribeToServer() {
    CNetworkManager& network = CNetworkManager::Instance();
    // The handlers take their argument as auto because each notice has its own packet type. The
    // daily and pass handlers keep the whole packet, while the campaign handlers pass on only its
    // ID and list.
    const auto on = [this](auto& notice, auto handler) { notice.add(this, handler); };
    on(network.NotifyDailyQuestInfosEvent, [this](const auto& info) { SetDailyQuestInfo(info); });
    on(network.NotifyDailyGiftInfosEvent, [this](const auto& info) { SetDailyGiftInfo(info); });
    on(network.NotifyQuestPassTierInfosEvent, [this](const auto& info) { SetQuestPassTierInfo(info); });
    on(network.NotifyQuestPassSeasonInfoEvent, [this](const auto& info) { SetQuestPassSeasonInfo(info); });
    on(network.NotifyEventQuestCampaignInfosEvent,
       [this](const auto& info) { UpdateEventQuestCampaigns(info->EventQuestCampaignInfos); });
    on(network.NotifyEventQuestInfosEvent,
       [this](const auto& info) { UpdateEventQuestInfos(info->CampaignID, info->EventQuestInfos); });
    on(network.NotifyEventMilestoneTierInfosEvent,
       [this](const auto& info) { UpdateEventMilestone(info->CampaignID, info->EventMilestoneTierInfos); });
    on(network.NotifyRankingSeasonInfoEvent, [this](const auto& info) {
        // The season may be missing from the notice, which then changes nothing.
        if (info->RankingSeasonInfo) CheckEventQuestTimeValues(*info->RankingSeasonInfo);
    });
}

// The waiting routines go together with the data they were started for, or they could still send a
// request or refresh after logout. With the stored notices gone, the first notice of the next
// login is merged with nothing and queues no progress against the old account's counts.
void QuestManager::Clear() {
    m_NextDailyRefreshCoroutine.clear();
    m_NextGiftCoroutine.clear();
    m_DailyQuestInfo = nullptr;
    m_DailyGiftInfo = nullptr;
    ClearProgressInfo();
    clearQuestPass();
    ClearEvents();
}

// --- daily quests ---

void QuestManager::SetDailyQuestInfo(const std::shared_ptr<CNotifyDailyQuestInfos>& packet) {
    awaitNextDay(packet->NextDailyRefreshTime);
    // This must come before mergeNotice, which overwrites the old counts. The refresh time
    // identifies the day, so the first notice and the first one of a new day queue no progress.
    if (m_DailyQuestInfo && m_DailyQuestInfo->NextDailyRefreshTime == packet->NextDailyRefreshTime) {
        for (const auto& quest : packet->DailyQuestInfos) {
            if (!quest) continue;
            // Another quest may have taken the slot.
            const auto known = std::ranges::find_if(m_DailyQuestInfo->DailyQuestInfos, [&](const auto& old) {
                // The stored entries are used without a null check because mergeByKey never stores
                // a null record.
                return old->Slot == quest->Slot && old->QuestID == quest->QuestID && old->QuestType == quest->QuestType;
            });
            // A stored count of 2 and a reported 5 are shown as progress from 2 to 5. A quest that
            // was not in the slot before starts from 0.
            AddProgressInfo(known != m_DailyQuestInfo->DailyQuestInfos.end() ? (*known)->ProgressCnt : 0, *quest);
        }
    }
    mergeNotice(m_DailyQuestInfo, packet, &CNotifyDailyQuestInfos::NextDailyRefreshTime,
                &CNotifyDailyQuestInfos::DailyQuestInfos, &CDailyQuestInfo::Slot);
    RefreshQuest();
}

int QuestManager::GetDailyQuestRewrdAbleCount() const {
    if (!m_DailyQuestInfo) return 0;
    return static_cast<int>(std::ranges::count_if(m_DailyQuestInfo->DailyQuestInfos, [this](const auto& quest) {
        return quest->State == EDailyQuestState::Complete && (!quest->IsProPassQuest || IsHaveQuestProPass());
    }));
}

// Returns null if no quest has begun. The pointer belongs to the stored notice, so don't keep it
// beyond the next notice or Clear.
const CDailyQuestInfo* QuestManager::GetDailyQuestProgressInfo() const {
    if (!m_DailyQuestInfo) return nullptr;
    const CDailyQuestInfo* best = nullptr;
    double bestShare = 0;
    for (const auto& quest : m_DailyQuestInfo->DailyQuestInfos) {
        // Skipping a CompleteCnt of 0 avoids a division by zero.
        if (quest->State != EDailyQuestState::Progress || quest->CompleteCnt == 0) continue;
        const double share = static_cast<double>(quest->ProgressCnt) / quest->CompleteCnt;
        // As bestShare starts at 0, a quest without progress is not chosen, and of equal shares
        // the earlier one stays. With 3 of 10 and 1 of 2, the second wins by 0.5 to 0.3.
        if (share <= bestShare) continue;
        best = quest.get();
        bestShare = share;
    }
    return best;
}

// Each type has its own table, so an ID identifies a quest only together with its type. An unknown
// ID gives an empty name.
std::string QuestManager::GetDailyQuestName(int32_t questID, EDailyQuestType questType) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    const auto nameOf = [](const auto* row) { return row ? LocalizeUtility::Localize(row->QuestName) : std::string(); };
    switch (questType) {
        case EDailyQuestType::Score:
            return nameOf(tables.FindRefScoreQuest(questID));
        case EDailyQuestType::Kill:
            return nameOf(tables.FindRefKillQuest(questID));
        default:
            return nameOf(tables.FindRefGeneralQuest(questID));
    }
}

bool QuestManager::IsTutorialQuestComplete() const {
    return AccountManager::Instance().ValidCheckTutorial(ETutorialStep::Quest, true) &&
           GetDailyQuestRewrdAbleCount() > 0;
}

// --- daily gifts ---

void QuestManager::SetDailyGiftInfo(const std::shared_ptr<CNotifyDailyGiftInfos>& packet) {
    awaitNextDay(packet->NextDailyRefreshTime);
    mergeNotice(m_DailyGiftInfo, packet, &CNotifyDailyGiftInfos::NextDailyRefreshTime,
                &CNotifyDailyGiftInfos::DailyGiftInfos, &CDailyGiftInfo::Slot);
    RefreshQuest();
    // Started after the merge because the routine reads the next gift's time from the stored
    // notice.
    m_NextGiftCoroutine.play(this, NextGiftCoroutine());
}

bool QuestManager::IsLastGiftForPro() {
    return DataManager::Instance().GetQuestConfig<int32_t>("DailyGift_Is4thSlotForProOnly") == 1;
}

std::optional<DateTime> QuestManager::NextGiftTime() const {
    // With four gifts, a RewardedSlot of 4 means that all are taken. At 3 only the last is left,
    // which stays closed without the pro pass if the configuration reserves it. From 0 to 2 the
    // reported RewardTime applies.
    if (!m_DailyGiftInfo || m_DailyGiftInfo->RewardedSlot >= DailyGiftMaxCount) return std::nullopt;
    const bool isLast = m_DailyGiftInfo->RewardedSlot == DailyGiftMaxCount - 1;
    if (isLast && !m_DailyGiftInfo->IsProPassApplied && IsLastGiftForPro()) return std::nullopt;
    return m_DailyGiftInfo->RewardTime;
}

int QuestManager::GetDailyGiftRewardAbleCount() const {
    const auto time = NextGiftTime();
    // A negative result of CheckTimeNow means that the time has passed. Gifts are taken one by
    // one, so the count is at most 1.
    return time && UIUtility::CheckTimeNow(*time) < 0 ? 1 : 0;
}

// --- the next day ---

void QuestManager::awaitNextDay(DateTime nextTime) {
    // Quest and gift notices both come through here and use one slot, since a single request asks
    // for both.
    m_NextDailyRefreshCoroutine.play(this, NextDailyRefreshCoroutine(nextTime));
}

static Wait untilItIs(DateTime time) {
    // The time is captured by value because the condition is still tested after this function has
    // returned.
    return until([time] { return UIUtility::CheckTimeNow(time) < 0; });
}

// Asks the server for the new day's quests and gifts, in case it does not send them by itself. Does nothing if the day
// is already over. Waits a moment longer than needed, as the server's clock may be a little behind.
Routine QuestManager::NextDailyRefreshCoroutine(DateTime nextTime) {
    if (UIUtility::CheckTimeNow(nextTime) < 0) co_return;
    co_await untilItIs(nextTime);
    co_await seconds(0.5f);
    ServerRequests::SendRefreshDailyGiftAndDailyQuestReq();
}

// Refreshes the displays when the next gift can be taken, because no notice of the server announces that.
Routine QuestManager::NextGiftCoroutine() {
    const auto time = NextGiftTime();
    // A gift that is already due needs no wait, as SetDailyGiftInfo has just refreshed the
    // displays.
    if (!time || UIUtility::CheckTimeNow(*time) < 0) co_return;
    co_await untilItIs(*time);
    RefreshQuest();
}

// --- progress to be shown ---

void QuestManager::AddProgressInfo(int32_t prevCount, const CDailyQuestInfo& quest) {
    const auto limit = DataManager::Instance().GetQuestConfig<uint8_t>("QuestProgressBanner_DisplayLimit");
    // A quest with a target is left out until it has some progress, while one with a CompleteCnt
    // of 0 passes this test.
    if (quest.State == EDailyQuestState::Rewarded || (quest.ProgressCnt == 0 && quest.CompleteCnt > 0) ||
        m_queueProgressQuest.size() >= limit || (quest.IsProPassQuest && !IsHaveQuestProPass()))
        return;
    // A quest has at most one entry in the queue, so that several notices in a row are shown as
    // one step.
    const auto waiting = std::ranges::find_if(m_queueProgressQuest, [&](const DailyQuestNotiData& other) {
        return other.QuestID == quest.QuestID && other.QuestType == quest.QuestType;
    });
    const bool isNew = waiting == m_queueProgressQuest.end();
    DailyQuestNotiData& notice = isNew ? m_queueProgressQuest.emplace_back() : *waiting;
    // The lower start is kept: 2 to 3 followed by 3 to 5 becomes 2 to 5. A new entry must not use
    // the minimum, as its PrevCount is still the default 0. The right side is built before the
    // assignment, so it reads the old PrevCount.
    notice = {isNew ? prevCount : std::min(notice.PrevCount, prevCount),
              quest.ProgressCnt,
              quest.CompleteCnt,
              quest.QuestType,
              quest.State,
              quest.QuestID};
}

std::optional<DailyQuestNotiData> QuestManager::DeQueueProgressQuest() {
    if (m_queueProgressQuest.empty()) return std::nullopt;
    // Copied, because pop_front destroys the entry.
    const DailyQuestNotiData notice = m_queueProgressQuest.front();
    m_queueProgressQuest.pop_front();
    return notice;
}

}  // namespace archery
