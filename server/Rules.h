#pragma once

// What several requests share: paying, granting, growing, and what the design tables say about it.

#include <algorithm>
#include <charconv>
#include <span>

#include "net/game/QuestInfos.h"
#include "server/Requests.h"

namespace archery {

struct Kill;

// Raises Denied when the player cannot afford it.
void pay(Visit& visit, ECostType type, int64_t amount);

// Puts a reward into the account and answers how a client is told of it. What the player owns and cannot
// own twice becomes something else, mostly coins.
std::shared_ptr<CRewardInfo> grant(Visit& visit, EItemType type, int32_t id, int32_t amount);

// A lure that can be used at once; one that the player has keeps its level, if that is higher.
void giveLure(Visit& visit, int32_t animalID, int16_t level = 1);

// What a row of the design tables promises.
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

// Draws a chest's contents, puts them into the account and answers them. One that was won on no ground has 0 there.
std::shared_ptr<CChestRewardInfo> openChest(Visit& visit, int32_t chestID, int32_t stageID, EChestType type);

// Every hunter whom the player owns helps, whoever hunts: the sum of one perk, and an amount with so many percent more.
int32_t sumOfPerks(const Visit& visit, ECharacterEffectType perk);
int32_t withPerks(const Visit& visit, ECharacterEffectType perk, int32_t amount);

void addExperience(Visit& visit, int32_t amount);
void addMastery(Visit& visit, int32_t countryID, int32_t amount);
void unlockStages(Visit& visit);

// What quests may ask for.
struct CountedCondition {
    EGeneralQuestConditionType type;
    consteval CountedCondition(EGeneralQuestConditionType type) : type(type) {
        if (std::ranges::count(CountedConditions, type) == 0) throw "CountedConditions does not name it";
    }
};
// Counts towards the quests that ask for this.
void countForQuests(Visit& visit, CountedCondition condition, int32_t times = 1);
void addQuestPoints(Visit& visit, int32_t points);
// What the player has taken of this tier of the quest pass.
CQuestPassTierInfo& tierOf(CNotifyQuestPassTierInfos& pass, uint8_t id);
void applyProPass(Progress& state);  // to today's quests and gifts
inline constexpr TimeSpan BetweenGifts = TimeSpan::seconds(3'600);
void countForCampaign(Visit& visit, CountedCondition condition, int32_t times);
void countKillForCampaign(Visit& visit, const Kill& kill);

// Whether a time that lies at most a day ahead has come. One further away was set while the clock was ahead.
bool hasCome(DateTime time, DateTime now);

// Tells of a place won in a season's ranking by what this changes.
void noteRankRise(Visit& visit, ERankingType type, const std::function<void()>& change);

// In how many animals' rankings the player now stands among the best, and at the top.
void countPlaces(Visit& visit);

// Brings everything that depends on the day, the season or the tables up to date.
void refreshAccount(Visit& visit);
void refreshSeasons(Visit& visit);
void refreshDay(Visit& visit);
// The next time after this one at which a day, a season or one of the player's campaigns begins or ends.
DateTime nextChange(const Visit& visit, DateTime time);
bool startReservedChest(Visit& visit);  // whether its turn has come
void refreshCampaigns(Visit& visit);
DateTime endOfRewards(const Visit& visit, const Campaign& campaign);  // until then its milestones can be claimed
void drawDailyQuest(Visit& visit, CDailyQuestInfo& quest);
void drawCardOffers(Visit& visit);

// A gift that waits for the player until they collect it; none without rewards. Answers its number, or 0.
int64_t sendGift(Account& account, EGiftType type, std::vector<std::shared_ptr<CRewardInfo>> rewards,
                 const std::string& comment = {});
// Gifts name what they will give: what the player has come to own is paid out in them.
void nameSubstitutes(Visit& visit);

void refreshBow(const CReferenceManager& tables, CBowInfo& bow);  // its strength
void setRankUpMissions(const CReferenceManager& tables, CBowInfo& bow);
std::shared_ptr<CBowInfo> makeBow(const CReferenceManager& tables, int32_t bowID, int16_t level);

// The state of a player who logs in for the first time.
void fillNewAccount(Visit& visit);
// Lets the player hunt there, whatever their level was, with what players usually own by then.
void moveToStage(Visit& visit, int32_t stageID);

const CRefBowLevelGroup* findBowLevel(const CReferenceManager& tables, const CRefBow& bow, int32_t level);
const CRefBowRankGroup* findBowRank(const CReferenceManager& tables, const CRefBow& bow, int32_t rank);
const CRefAnimalLureLevelGroup* findLureLevel(const CReferenceManager& tables, const CRefAnimal& animal, int32_t level);
bool isWithinPeriod(DateTime now, std::string_view start, std::string_view end);

// A setting in the design tables, whole or not as the fallback is.
template <class Number>
Number configNumber(const TableText* value, Number fallback) {
    if (value) std::from_chars(value->data(), value->data() + value->size(), fallback);
    return fallback;
}

// A row by chance, each as likely as its Probability says; null without rows.
template <class Row>
const Row* draw(std::mt19937& random, const std::vector<const Row*>* rows) {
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
