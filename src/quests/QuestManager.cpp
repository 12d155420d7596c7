/*
 * Holds the latest quest notices from the server and answers questions about them. Daily quests,
 * daily gifts and pass tiers go through merge, which joins a partial notice with what is already
 * known; the season is simply replaced. Logging out clears it all, so that the next account starts
 * empty.
 */
#include "quests/QuestManager.h"

#include <algorithm>

#include "core/MergeByKey.h"
#include "data/account/AccountManager.h"

namespace archery {

void QuestManager::OnAwake() {
    AccountManager::Instance().OnLogout.add(this, [this] { Clear(); });
}

// The later notice is the state in force. Within the same day or season, entries that its list leaves out stay.
template <class Notice, class Period, class Record, class Key>
static void merge(std::shared_ptr<Notice>& kept, const std::shared_ptr<Notice>& packet, Period Notice::*period,
                  std::vector<std::shared_ptr<Record>> Notice::*list, Key Record::*key) {
    std::vector<std::shared_ptr<Record>> merged;
    // Old entries are carried over only if the period is equal. With slots 1, 2 and 3 known, a
    // notice for slot 2 of the same day leaves 1 and 3 in place; a notice with another period
    // starts from an empty list. `packet` must not be null.
    if (kept && (*kept).*period == (*packet).*period) merged = std::move((*kept).*list);
    mergeByKey(merged, (*packet).*list, key);
    // The packet itself is kept, so its other fields replace the old ones. Its list is then
    // overwritten with the merged one, which anyone else holding the packet will see too.
    kept = packet;
    (*kept).*list = std::move(merged);
}

void QuestManager::SetDailyQuestInfo(const std::shared_ptr<CNotifyDailyQuestInfos>& packet) {
    // The next refresh time identifies the day: when it differs, the old quests are dropped.
    merge(m_DailyQuestInfo, packet, &CNotifyDailyQuestInfos::NextDailyRefreshTime,
          &CNotifyDailyQuestInfos::DailyQuestInfos, &CDailyQuestInfo::Slot);
}

void QuestManager::SetDailyGiftInfo(const std::shared_ptr<CNotifyDailyGiftInfos>& packet) {
    merge(m_DailyGiftInfo, packet, &CNotifyDailyGiftInfos::NextDailyRefreshTime, &CNotifyDailyGiftInfos::DailyGiftInfos,
          &CDailyGiftInfo::Slot);
}

void QuestManager::SetQuestPassTierInfo(const std::shared_ptr<CNotifyQuestPassTierInfos>& packet) {
    merge(m_QuestPassTierInfo, packet, &CNotifyQuestPassTierInfos::QuestPassSeasonNum,
          &CNotifyQuestPassTierInfos::QuestPassTierInfos, &CQuestPassTierInfo::TierID);
    auto& tiers = m_QuestPassTierInfo->QuestPassTierInfos;
    // A later notice may bring tiers that were not known before, so the order by ID is restored
    // after each merge.
    std::stable_sort(tiers.begin(), tiers.end(), [](const auto& a, const auto& b) { return a->TierID < b->TierID; });
}

void QuestManager::SetQuestPassSeasonInfo(const std::shared_ptr<CNotifyQuestPassSeasonInfo>& packet) {
    m_QuestPassSeasonInfo = packet;
}

void QuestManager::UpdateEventQuestCampaigns(const std::vector<std::shared_ptr<CEventQuestCampaignInfo>>& campaigns) {
    // No period is compared here, so a new day or season does not drop earlier campaigns.
    mergeByKey(m_eventQuestCampaigns, campaigns, &CEventQuestCampaignInfo::CampaignID);
}

int QuestManager::GetDailyQuestRewrdAbleCount() const {
    if (!m_DailyQuestInfo) return 0;
    const auto& quests = m_DailyQuestInfo->DailyQuestInfos;
    // Quests of the pro pass count only for its owner: of three complete quests, one of them for
    // the pass, two count without it and three with it.
    return static_cast<int>(std::count_if(quests.begin(), quests.end(), [this](const auto& quest) {
        return quest->State == EDailyQuestState::Complete && (!quest->IsProPassQuest || IsHaveQuestProPass());
    }));
}

bool QuestManager::IsTutorialQuestComplete() const {
    return AccountManager::Instance().ValidCheckTutorial(ETutorialStep::Quest, true) &&
           GetDailyQuestRewrdAbleCount() > 0;
}

// IsQuestInfo is false from here until all four notices have come again. Pointers obtained from
// the getters must not be used any longer.
void QuestManager::Clear() {
    m_DailyQuestInfo = nullptr;
    m_DailyGiftInfo = nullptr;
    m_QuestPassTierInfo = nullptr;
    m_QuestPassSeasonInfo = nullptr;
    m_eventQuestCampaigns.clear();
}

}  // namespace archery
