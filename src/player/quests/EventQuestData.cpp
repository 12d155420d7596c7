/*
 * Works out when a campaign runs, which milestones are unclaimed, which animals its quests ask for
 * and which points are new to the player. Update stores the campaign's record and then has
 * CalcTimeValues derive the period that IsValid and IsAbleGetReward test. Quests and received
 * tiers are filled in from outside and may be there before the record is. The queries therefore
 * cope with a missing record or table row, mostly by answering no.
 */
#include "player/quests/EventQuestData.h"

#include <algorithm>

#include "data/tables/AnimalTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/EventQuestTables.h"
#include "data/tables/QuestTables.h"
#include "data/views/DataManager.h"
#include "net/game/CNetworkManager.h"
#include "net/game/QuestInfos.h"
#include "player/quests/QuestDescription.h"
#include "player/ranking/RankingManager.h"

namespace archery {

const CRefEventQuestCampaign* EventQuestData::refQuestCampaign() const {
    return CReferenceManager::Instance().FindRefEventQuestCampaign(CampaignID);
}

void EventQuestData::Update(const std::shared_ptr<CEventQuestCampaignInfo>& info) {
    // The registration time identifies the round. On the very first record nothing is cleared, so
    // received tiers that were reported before it survive.
    if (campaignInfo && campaignInfo->RegistrationTime != info->RegistrationTime) {  // a new round of the same campaign
        dicReceived.clear();
        refusedTiers.clear();
        dicCompletedQuests.clear();
        // Without this, CalcTimeValues would return early while the old period, including its time
        // for rewards, still lasts.
        startTime = endTime = expireTime = {};
    }
    campaignInfo = info;
    CalcTimeValues();
}

void EventQuestData::CalcTimeValues() {
    const CRefEventQuestCampaign* row = refQuestCampaign();
    const DateTime now = CNetworkManager::Instance().ServerTime();
    if (!campaignInfo || !row || (startTime <= now && now <= expireTime)) return;
    // The factor 60.0 makes the product a double, so a large count cannot overflow int32_t.
    const auto minutes = [](int32_t count) { return TimeSpan::seconds(60.0 * count); };
    if (campaignInfo->EndTime) {
        endTime = *campaignInfo->EndTime;
        // With rankings all players share the start in the table. Otherwise the start is counted
        // back from the player's own end: an end at 12:00 and a duration of 90 minutes give 10:30.
        startTime = HasRankings() ? row->StartTime : endTime - minutes(row->DurationMinute);
    } else if (const CRankingSeasonInfo* season =
                   RankingManager::Instance()->GetRankingSeasonInfo(ERankingType::EventQuestCampaign, CampaignID)) {
        // A record without an end time takes both times from the ranking season.
        startTime = season->StartTime;
        endTime = season->EndTime;
    } else {
        // The season is not known yet. The times stay as they are, and a later call tries again.
        return;
    }
    // Between endTime and expireTime the campaign no longer runs, but its rewards can still be
    // taken.
    expireTime = endTime + minutes(DataManager::Instance().GetQuestConfig<int32_t>("EventQuestRewardExpiryMinute"));
}

bool EventQuestData::HasRankings() const {
    const CRefEventQuestCampaign* row = refQuestCampaign();
    return row && row->ProgressType != static_cast<uint8_t>(EEventQuestCampaignProgressType::OnceByPlayerLevel);
}

// EventQuestPoint starts again from 0 after each milestone, so a reached milestone counts as well.
bool EventQuestData::HasPoints() const {
    return campaignInfo && (campaignInfo->EventQuestPoint != 0 || campaignInfo->UnlockTierID != 0);
}

std::vector<uint8_t> EventQuestData::UnclaimedTiers() const {
    std::vector<uint8_t> tiers;
    // UnlockTierID is the highest tier reached: with 3 reached and tier 2 received, the result is
    // {1, 3}. The counter is an int because a uint8_t would wrap from 255 to 0 and never pass a
    // limit of 255.
    for (int tier = 1; campaignInfo && tier <= campaignInfo->UnlockTierID; ++tier)
        if (!dicReceived.contains(static_cast<uint8_t>(tier))) tiers.push_back(static_cast<uint8_t>(tier));
    return tiers;
}

// --- targets ---

// The animal rarity that a general quest asks for: 0 for any, nullopt if the quest is not about animals.
static std::optional<int> targetRarity(int32_t condition) {
    using Condition = EGeneralQuestConditionType;
    // The position within a run of enum values, counted from 1. This relies on each run being
    // contiguous and ordered by rarity.
    const auto from = [&](Condition first) { return condition - static_cast<int>(first) + 1; };
    const auto isWithin = [&](Condition first, Condition last) {
        return condition >= static_cast<int>(first) && condition <= static_cast<int>(last);
    };
    if (isWithin(Condition::ChooseCommonTargetAnimalAndWin, Condition::ChooseLegendaryTargetAnimalAndWin))
        return from(Condition::ChooseCommonTargetAnimalAndWin);
    // This run starts with the value for any rarity, hence the 1 taken off: AnimalUpgrade gives 0
    // and the value after it gives 1.
    if (isWithin(Condition::AnimalUpgrade, Condition::LegendaryAnimalUpgrade))
        return from(Condition::AnimalUpgrade) - 1;
    return std::nullopt;
}

// An empty list sets no condition.
template <class T>
static bool admits(const std::vector<T>& list, T value) {
    return list.empty() || std::ranges::find(list, value) != list.end();
}

// The animal must pass all three lists. A quest without a table row has no targets.
template <class Row>
static bool isTarget(const Row* row, const CRefAnimal& animal) {
    if (!row) return false;
    const QuestConditions conditions = QuestConditions::Of(*row);
    return admits(conditions.AnimalRarities, static_cast<EAnimalRarity>(animal.Rarity)) &&
           admits(conditions.AnimalIDs, animal.AnimalID) && admits(conditions.StageIDs, animal.LureStage);
}

bool EventQuestData::IsTargetAnimal(const CRefAnimal& animal) const {
    if (!IsValid(CNetworkManager::Instance().ServerTime())) return false;
    const CReferenceManager& tables = CReferenceManager::Instance();
    return std::ranges::any_of(dicQuests, [&](const auto& entry) {
        const CEventQuestInfo& quest = *entry.second;
        const auto stillCounts = [&](const auto* row) {
            // A limit of 0 or less means no limit. With a limit of 3, the quest stops counting
            // once it has been cleared 3 times.
            return row && (row->EventClearCountLimit <= 0 || quest.ClearedCnt < row->EventClearCountLimit);
        };
        switch (quest.QuestType) {
            case EEventQuestType::Kill: {
                const auto* row = tables.FindRefKillQuest(quest.QuestID);
                return stillCounts(row) && isTarget(row, animal);
            }
            case EEventQuestType::Score: {
                const auto* row = tables.FindRefScoreQuest(quest.QuestID);
                return stillCounts(row) && isTarget(row, animal);
            }
            case EEventQuestType::General: {
                const auto* row = tables.FindRefGeneralQuest(quest.QuestID);
                // A missing row also ends up as nullopt, so row is not dereferenced when it is
                // null.
                const auto rarity = stillCounts(row) ? targetRarity(row->Condition) : std::nullopt;
                return rarity && (*rarity == 0 || *rarity == animal.Rarity);
            }
            case EEventQuestType::HighScore:
                return isTarget(tables.FindRefHighscoreQuest(quest.QuestID), animal);
            case EEventQuestType::Stack:
                return isTarget(tables.FindRefStackQuest(quest.QuestID), animal);
            default:
                return false;
        }
    });
}

// --- what the player has seen ---

int EventQuestData::GetNewCompletedQuestCount() const {
    return static_cast<int>(std::ranges::count_if(dicQuests, [this](const auto& entry) {
        const auto seen = dicCompletedQuests.find(entry.second->QuestID);
        // A quest the player has never seen counts as seen at 0 points. With 20 seen, 30 now is
        // new, while 20 is not.
        return entry.second->EventQuestPoint > (seen == dicCompletedQuests.end() ? 0 : seen->second);
    }));
}

void EventQuestData::UpdateClearedCount() {
    if (!HasPoints()) return;
    for (const auto& [slot, quest] : dicQuests) dicCompletedQuests[quest->QuestID] = quest->EventQuestPoint;
}

}  // namespace archery
