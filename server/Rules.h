#pragma once

// The rules that several requests share: payments, rewards, experience, quests, and look-ups in the design tables.

#include <algorithm>
#include <charconv>
#include <span>

#include "net/game/QuestInfos.h"
#include "server/Requests.h"

namespace archery {

struct Kill;

// Throws Denied if the player cannot afford the amount.
void pay(Context& context, ECostType type, int64_t amount);

// Adds a reward to the account and returns its description for the client. Instead of a character or costume that the
// player owns already, something else is granted, mostly coins.
std::shared_ptr<CRewardInfo> grant(Context& context, EItemType type, int32_t id, int32_t amount);

// Gives the player this animal's lure, ready to use. If they have it at a higher level, the level stays.
void giveLure(Context& context, int32_t animalID, int16_t level = 1);

// The rewards that rows of the design tables name.
template <class Row>
std::shared_ptr<CRewardInfo> asReward(const Row& row) {
    return std::make_shared<CRewardInfo>(
        CRewardInfo{static_cast<EItemType>(row.RewardType), row.RewardKey, row.RewardAmount});
}
template <class Row>
std::vector<std::shared_ptr<CRewardInfo>> asRewards(const std::vector<const Row*>& rows) {
    std::vector<std::shared_ptr<CRewardInfo>> rewards;
    for (const Row* row : rows)
        if (row && row->RewardType != 0) rewards.push_back(asReward(*row));
    return rewards;
}

// Draws a chest's contents, adds them to the account and returns them. `stageID` is the highest stage that was unlocked
// when the player won the chest; 0 if it was not won.
std::shared_ptr<CChestRewardInfo> openChest(Context& context, int32_t chestID, int32_t stageID, EChestType type);

// Characters' perks. All characters that the player owns count, not only the selected one: sumOfPerks() adds up one
// perk, and withPerks() raises an amount by that sum in percent.
int32_t sumOfPerks(const Context& context, ECharacterEffectType perk);
int32_t withPerks(const Context& context, ECharacterEffectType perk, int32_t amount);

void addExperience(Context& context, int32_t amount);
void addMastery(Context& context, int32_t countryID, int32_t amount);
void unlockStages(Context& context);

// A condition that the server can count for quests; others do not compile.
struct CountedCondition {
    EGeneralQuestConditionType type;
    consteval CountedCondition(EGeneralQuestConditionType type) : type(type) {
        if (std::ranges::count(CountedConditions, type) == 0) throw "the condition is missing from CountedConditions";
    }
};
// Adds to the progress of all quests with this condition.
void countForQuests(Context& context, CountedCondition condition, int32_t times = 1);
void addQuestPoints(Context& context, int32_t points);
// The rewards that the player has taken from this tier of the quest pass; a new record if there is none.
CQuestPassTierInfo& findOrAddTier(CNotifyQuestPassTierInfos& pass, uint8_t id);
void applyProPass(Progress& state);  // to today's quests and gifts
inline constexpr TimeSpan BetweenGifts = TimeSpan::seconds(3'600);
void countForCampaign(Context& context, CountedCondition condition, int32_t times);
void countKillForCampaign(Context& context, const Kill& kill);

// Whether `time` has come. Only for times that are set at most a day ahead: one further away was set while the clock
// ran ahead, and counts as come.
bool hasPassed(DateTime time, DateTime now);

// Calls `change`, which changes the player's score, and tells the client if their place in the season's ranking has
// improved.
void changeRankingScore(Context& context, ERankingType type, const std::function<void()>& change);

// Counts in how many animals' rankings the player is first, and in how many among the first 100.
void countTopRanks(Context& context);

// Brings everything that depends on the day, the season or the tables up to date.
void refreshAccount(Context& context);
void refreshSeasons(Context& context);
void refreshDay(Context& context);
// The next time after this one at which a day, a season or one of the player's campaigns begins or ends.
DateTime nextChange(const Context& context, DateTime time);
bool startReservedChest(Context& context);  // true: a chest has begun to unlock
void refreshCampaigns(Context& context);
DateTime endOfRewards(const Context& context, const Campaign& campaign);  // until then its milestones can be claimed
void drawDailyQuest(Context& context, CDailyQuestInfo& quest);
void drawCardOffers(Context& context);

// Adds a gift for the player to collect. Returns its id, or 0 when there are no rewards: then there is no gift.
int64_t sendGift(Account& account, EGiftType type, std::vector<std::shared_ptr<CRewardInfo>> rewards,
                 const std::string& comment = {});
// Replaces characters and costumes in waiting gifts that the player owns by now, so that gifts show what they will
// really give.
void replaceOwnedRewards(Context& context);

void refreshBow(const CReferenceManager& tables, CBowInfo& bow);  // calculates its stats anew
void setRankUpMissions(const CReferenceManager& tables, CBowInfo& bow);
std::shared_ptr<CBowInfo> makeBow(const CReferenceManager& tables, int32_t bowID, int16_t level);

// The state of a player who logs in for the first time.
void fillNewAccount(Context& context);
// Raises the player's level until this stage is unlocked, and gives them what players usually own by then.
void moveToStage(Context& context, int32_t stageID);

const CRefBowLevelGroup* findBowLevel(const CReferenceManager& tables, const CRefBow& bow, int32_t level);
const CRefBowRankGroup* findBowRank(const CReferenceManager& tables, const CRefBow& bow, int32_t rank);
const CRefAnimalLureLevelGroup* findLureLevel(const CReferenceManager& tables, const CRefAnimal& animal, int32_t level);
bool isWithinPeriod(DateTime now, std::string_view start, std::string_view end);

// A number from a text value of the design tables, of the fallback's type. The fallback is used if there is none.
template <class Number>
Number configNumber(const TableText* value, Number fallback) {
    if (value) std::from_chars(value->data(), value->data() + value->size(), fallback);
    return fallback;
}

// A random row, weighted by Probability; null without rows.
template <class Row>
const Row* pickWeighted(std::mt19937& random, const std::vector<const Row*>* rows) {
    if (!rows || rows->empty()) return nullptr;
    int64_t sum = 0;
    for (const Row* row : *rows) sum += std::max<int64_t>(row->Probability, 0);
    if (sum == 0) return rows->front();
    int64_t left = std::uniform_int_distribution<int64_t>(0, sum - 1)(random);
    for (const Row* row : *rows) {
        left -= std::max<int64_t>(row->Probability, 0);
        if (left < 0) return row;
    }
    return rows->back();
}

}  // namespace archery
