/*
 * Keeps the tiers and the season of the quest pass and derives from them what the player can do
 * now: wait for a season, buy the pro pass or claim rewards. Times are compared with the server's
 * clock, not the device's. New notices raise RefreshQuest, so that views ask again.
 */
#include "quests/QuestPass.h"

#include <algorithm>

#include "chests/ChestManager.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "quests/MergeNotice.h"
#include "ui/LocalizeUtility.h"

namespace archery {

void QuestPass::SetQuestPassTierInfo(const std::shared_ptr<CNotifyQuestPassTierInfos>& packet) {
    // Must be read before the merge, which replaces the notice that holds the answer.
    const bool hadProPass = IsHaveQuestProPass();
    mergeNotice(m_QuestPassTierInfo, packet, &CNotifyQuestPassTierInfos::QuestPassSeasonNum,
                &CNotifyQuestPassTierInfos::QuestPassTierInfos, &CQuestPassTierInfo::TierID);
    std::ranges::stable_sort(m_QuestPassTierInfo->QuestPassTierInfos, {},
                             [](const auto& tier) { return tier->TierID; });
    if (hadProPass != IsHaveQuestProPass()) ChestManager::Instance()->RefreshVictoryChest();  // they unlock faster
    RefreshQuest();
}

void QuestPass::SetQuestPassSeasonInfo(const std::shared_ptr<CNotifyQuestPassSeasonInfo>& packet) {
    m_QuestPassSeasonInfo = packet;
    RefreshQuest();
}

// Raises no RefreshQuest, unlike the setters.
void QuestPass::clearQuestPass() {
    m_QuestPassTierInfo = nullptr;
    m_QuestPassSeasonInfo = nullptr;
}

// --- season ---

static bool isToCome(std::optional<DateTime> time) {
    // A missing time is not to come, and neither is one that equals the present moment.
    return time && *time > CNetworkManager::Instance().ServerTime();
}

std::optional<DateTime> QuestPass::NextSeasonStartTime() const {
    return m_QuestPassSeasonInfo ? m_QuestPassSeasonInfo->NextSeasonStartTime : std::nullopt;
}

bool QuestPass::IsDormancyQuestPassAndNextStartTime() const {
    return isToCome(NextSeasonStartTime());
}

bool QuestPass::IsDormancyQuestPassAndRewardAble() const {
    // The state is tested first because the second half reads the season notice without a null
    // check. isInState therefore has to be false while there is no notice.
    return isInState(EQuestPassSeasonState::Dormancy) && isToCome(m_QuestPassSeasonInfo->RewardEndTime);
}

bool QuestPass::IsProPassSaleEnd() const {
    // Outside a running season the sale counts as over, whatever its end time says.
    return !IsRunningQuestPass() || !isToCome(m_QuestPassSeasonInfo->ProPassSaleEndTime);
}

std::string QuestPass::QuestPassSeasonName() {
    return LocalizeUtility::Localize(DataManager::Instance().GetQuestConfig<TableText>("QuestPass_SeasonName"));
}

std::string QuestPass::QuestPassMainAssetIDButton() {
    // The button's picture is named after the main background: "Autumn" would give "AutumnButton".
    return DataManager::Instance().GetQuestConfig<TableText>("QuestMain_Background_AssetName") + "Button";
}

// --- tiers ---

bool QuestPass::IsLastTierUnlock() const {
    return QuestPassUnlockTierID() == DataManager::Instance().GetQuestPassLastTierID();
}

int QuestPass::GetQuestPassRewardAbleCount() const {
    // Rewards can be claimed during the season and, in the dormant time after it, until
    // RewardEndTime.
    if (!m_QuestPassTierInfo || !(IsRunningQuestPass() || IsDormancyQuestPassAndRewardAble())) return 0;
    const bool isPro = IsHaveQuestProPass();
    // Starts with all rewards up to the unlocked tier and takes off those already claimed, which
    // are the ones present in the tier records. If the tables give 10 with the pro pass, and 3
    // free and 2 pro rewards are claimed, 5 remain. Pro rewards are taken off only if the total
    // includes them.
    int count = DataManager::Instance().GetQuestPassRewardCount(QuestPassUnlockTierID(), isPro);
    for (const auto& tier : m_QuestPassTierInfo->QuestPassTierInfos)
        count -= (tier->FreePassRewardInfo ? 1 : 0) + (isPro && tier->ProPassRewardInfo ? 1 : 0);
    // The total comes from the tables and the claims from the server, so a mismatch must not give
    // a negative count.
    return std::max(count, 0);
}

float QuestPass::ReduceVictoryChestOpenTimePer() {
    return DataManager::Instance().GetQuestConfig<float>("QuestPass_ProPass_Perk_ReduceVictoryChestUnlockTime_Percent");
}

}  // namespace archery
