/*
 * Applies the game's table-driven rules to an account: paying, granting rewards, opening chests,
 * and the growth of players, mastery and bows. Most gains pass through grant(), which changes the
 * account at once and returns a record of what was really given. Chests, packages and level-ups
 * call it for each of their parts, and it calls openChest() in turn when the reward is itself a
 * chest. Table rows are looked up by id and may be absent, so most steps quietly do nothing
 * without their row. Growth is worked out from the account's stored level and experience, and
 * derived values are then refreshed from the tables.
 */
#include "server/Rules.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowStats.h"
#include "data/tables/BowTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/QuestTables.h"
#include "data/tables/RankingTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/ShopTables.h"
#include "data/tables/WorldTables.h"
#include "net/game/QuestInfos.h"
#include "server/Conditions.h"

namespace archery {

static constexpr float Scale = 10'000;  // the tables hold ratios and seconds multiplied by this

// Both ends belong to the period. A start or end that cannot be parsed makes the result false, so
// such a period is never open.
bool isWithinPeriod(DateTime now, std::string_view start, std::string_view end) {
    const auto from = DateTime::parse(start), to = DateTime::parse(end);
    return from && to && *from <= now && now <= *to;
}

template <class Row, class Number>
static const Row* firstRow(const std::vector<const Row*>* rows, Number Row::*column, int32_t value) {
    // A group id without rows arrives here as null and gives the same result as a group without a
    // matching row.
    if (rows)
        for (const Row* row : *rows)
            if (row->*column == value) return row;
    return nullptr;
}

const CRefBowLevelGroup* findBowLevel(const CReferenceManager& tables, const CRefBow& bow, int32_t level) {
    return firstRow(tables.FindRefBowLevelGroup(bow.LevelGroupID), &CRefBowLevelGroup::Level, level);
}
const CRefBowRankGroup* findBowRank(const CReferenceManager& tables, const CRefBow& bow, int32_t rank) {
    return firstRow(tables.FindRefBowRankGroup(bow.RankGroupID), &CRefBowRankGroup::Rank, rank);
}
const CRefAnimalLureLevelGroup* findLureLevel(const CReferenceManager& tables, const CRefAnimal& animal,
                                              int32_t level) {
    return firstRow(tables.FindRefAnimalLureLevelGroup(animal.LureLevelGroupID), &CRefAnimalLureLevelGroup::Level,
                    level);
}

// ---- money and rewards

void pay(Context& context, ECostType type, int64_t amount) {
    // A price of 0 or less is free. Without this return, a negative amount would add to the purse
    // below.
    if (amount <= 0) return;
    CNotifyMoneyInfo& money = context.account.State.Money;
    const bool isCash = type == ECostType::Cash;
    int64_t& purse = isCash ? money.Cash : money.Coin;
    // Throws Denied before the purse is touched, so a refused payment leaves the money as it was.
    // Callers should pay before they make other changes.
    require(purse >= amount, isCash ? EErrorCode::COMMON_NOT_ENOUGH_CASH : EErrorCode::COMMON_NOT_ENOUGH_COIN);
    purse -= amount;
}

// The record with this id, made when there is none yet.
template <class Record, class Id>
static Record& recordOf(std::vector<std::shared_ptr<Record>>& list, Id Record::*member, int32_t id) {
    if (Record* record = findRecord(list, member, id)) return *record;
    // The list holds shared pointers, so the returned reference stays valid when the list grows
    // later; only removing the record ends it.
    list.push_back(std::make_shared<Record>());
    (*list.back()).*member = id;
    return *list.back();
}

static void grantBowCards(Context& context, int32_t bowID, int32_t amount) {
    auto& bows = context.account.Owned.Bows.BowInfos;
    CBowInfo* bow = findRecord(bows, &CBowInfo::BowID, bowID);
    // Cards can arrive before the player has the bow. It is then added at level 0, as a holder for
    // its cards, and refreshBow() gives it the stats of level 1.
    if (!bow) {
        bows.push_back(makeBow(context.tables, bowID, 0));
        bow = bows.back().get();
    }
    bow->CardAmount += amount;
    countForQuests(context, EGeneralQuestConditionType::BowCardGet, amount);
}

static void grantAnimalCards(Context& context, int32_t animalID, int32_t amount) {
    CAnimalInfo& animal = recordOf(context.account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    // An animal without a table row still gets its cards; only its stage stays unset.
    if (const CRefAnimal* row = context.tables.FindRefAnimal(animalID)) animal.StageID = row->LureStage;
    animal.CardAmount += amount;
    countForQuests(context, EGeneralQuestConditionType::AnimalCardGet, amount);
}

void giveLure(Context& context, int32_t animalID, int16_t level) {
    const CRefAnimal* row = context.tables.FindRefAnimal(animalID);
    if (!row) return;
    CAnimalInfo& animal = recordOf(context.account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    animal.StageID = row->LureStage;
    // Takes the higher of the two levels, so giving a lure again never lowers one that the player
    // has already raised.
    animal.LureLevel = std::max(animal.LureLevel, level);
}

static void grantItem(Context& context, int32_t itemID, int32_t amount) {
    CConsumableItemInfo& item =
        recordOf(context.account.Owned.Items.ConsumableItemInfos, &CConsumableItemInfo::ItemID, itemID);
    // The effect is copied from the table at each grant, so an item that the player already holds
    // also picks up a changed value.
    if (const CRefGameItem* row = context.tables.FindRefGameItem(itemID)) item.EffectValue = row->EffectValue;
    item.ItemAmount += amount;
}

// Only for characters and costumes: a player can have only one of each.
static bool isOwned(const Account& account, EItemType type, int32_t id) {
    const auto& owned = account.Owned;
    return (type == EItemType::Character && findRecord(owned.Characters.CharacterInfos, &CCharacterInfo::CharID, id)) ||
           (type == EItemType::Costume && findRecord(owned.Costumes.CostumeInfos, &CCostumeInfo::CostumeID, id));
}

// What the player gets instead of a character or costume that they own: the table's first substitute that they do not
// own either, else coins.
static CRewardInfo substituteFor(const Context& context, EItemType type, int32_t id) {
    for (const CRefQuestPassRewardSubstitute& row : context.tables.GetRefQuestPassRewardSubstitutes()) {
        if (row.OriginalRewardType != static_cast<uint8_t>(type) || row.OriginalRewardKey != id) continue;
        const auto substitute = static_cast<EItemType>(row.SubstituteRewardType);
        // isOwned() is false for all types but characters and costumes, so a substitute such as
        // coins is accepted at once. A substitute that is owned too leads on to the next row for
        // the same reward.
        if (!isOwned(context.account, substitute, row.SubstituteRewardKey))
            return {substitute, row.SubstituteRewardKey, row.SubstituteRewardAmount};
    }
    const CRefQuestConfig* config = context.tables.FindRefQuestConfig(
        type == EItemType::Character ? "QuestPass_DefaultSubstitute_Character_CoinAmount"
                                     : "QuestPass_DefaultSubstitute_Costume_CoinAmount");
    return {EItemType::Coin, 0, configNumber(config ? &config->value : nullptr, 0)};
}

// Goes through the gifts still waiting in the account. It has to run after each new character or
// costume, because a gift that was fine until then may now hold something the player owns. The
// entry is replaced by a new record; the old one is not edited.
void replaceOwnedRewards(Context& context) {
    for (const auto& gift : context.account.State.Gifts.GiftInfos)
        for (auto& reward : gift->RewardInfos)
            if (isOwned(context.account, reward->ItemType, reward->ItemID))
                reward = std::make_shared<CRewardInfo>(substituteFor(context, reward->ItemType, reward->ItemID));
}

static void grantCharacter(Context& context, int32_t id) {
    auto character = std::make_shared<CCharacterInfo>(CCharacterInfo{id});
    auto& costumes = context.account.Owned.Costumes.CostumeInfos;
    for (const CRefCostume& row : context.tables.GetRefCostumes()) {
        // Only the first default costume of the character is given and put on. recordOf() reuses
        // the costume if the player has it already, so it cannot appear twice.
        if (row.CompatibleCharacterID != id || !row.IsDefaultCostume) continue;
        recordOf(costumes, &CCostumeInfo::CostumeID, row.CostumeID).IsAttached = true;
        character->AttachedCostumeID = row.CostumeID;
        break;
    }
    context.account.Owned.Characters.CharacterInfos.push_back(std::move(character));
}

std::shared_ptr<CRewardInfo> grant(Context& context, EItemType type, int32_t id, int32_t amount) {
    Account& account = context.account;
    // The substitute is either not owned or of a type that cannot be owned, so the second call
    // goes past this check and the recursion ends. The caller gets the record of the substitute,
    // not of what was asked for.
    if (isOwned(account, type, id)) {
        const CRewardInfo instead = substituteFor(context, type, id);
        return grant(context, instead.ItemType, instead.ItemID, instead.ItemAmount);
    }
    auto reward = std::make_shared<CRewardInfo>(CRewardInfo{type, id, amount});
    switch (type) {
        case EItemType::Coin:
            account.State.Money.Coin += amount;
            break;
        case EItemType::Cash:
            account.State.Money.Cash += amount;
            break;
        case EItemType::LicenseToken:
            account.State.Money.LicenseToken += amount;
            break;
        case EItemType::BowCard:
            grantBowCards(context, id, amount);
            break;
        case EItemType::AnimalCard:
            grantAnimalCards(context, id, amount);
            break;
        case EItemType::ConsumableItem:
            grantItem(context, id, amount);
            break;
        case EItemType::ProPass:
            account.State.QuestPass.IsHaveProPass = true;
            applyProPass(account.State);
            break;
        case EItemType::Chest:
            // Stage 0 matches only a contents row whose MaxUnlockedStage is 0; without one,
            // contentsOf() takes the last row. The contents are already in the account when the
            // message is queued, and it goes out after the answer.
            reward->ChestRewardInfo = openChest(context, id, 0, EChestType::System);
            context.sendLater(CNotifyOpenedChestRewardInfo{reward->ChestRewardInfo});
            break;
        case EItemType::Package:
            if (const auto* rows = context.tables.FindRefShopPackageItem(id))
                for (const CRefShopPackageItem* row : *rows)
                    if (const auto kind = static_cast<EItemType>(row->ItemType); kind != EItemType::Package)
                        reward->PackageRewardInfos.push_back(grant(context, kind, row->ItemID, row->ItemAmount));
            break;
        case EItemType::Character:
            grantCharacter(context, id);
            // Comes after grantCharacter(), so that gifts with the new character and gifts with
            // its default costume are both replaced.
            replaceOwnedRewards(context);
            break;
        case EItemType::Costume:
            account.Owned.Costumes.CostumeInfos.push_back(std::make_shared<CCostumeInfo>(CCostumeInfo{id}));
            replaceOwnedRewards(context);
            break;
        case EItemType::None:
            break;
    }
    return reward;
}

// ---- chests

template <class Item>
static const Item* pick(std::mt19937& random, const std::vector<const Item*>& items) {
    // Without this check, size() - 1 would wrap around to a huge number and the index would lie
    // outside the list.
    if (items.empty()) return nullptr;
    return items[std::uniform_int_distribution<size_t>(0, items.size() - 1)(random)];
}

// Deals `total` cards over the rarities. Each rarity gets a random number between MinAmount and MaxAmount, the most
// common one the rest. `bonus` raises all of these numbers by so many percent.
template <class AmountRow, class Candidates>
static void dealCards(Context& context, std::vector<std::shared_ptr<CRewardInfo>>& contents, EItemType type,
                      int32_t total, int32_t bonus, const std::vector<const AmountRow*>* amounts,
                      Candidates candidates) {
    if (!amounts) return;
    // Rounds to the nearest whole card. With a bonus of 20, a total of 50 becomes 60, and a range
    // of 2 to 4 becomes 2 to 5, because 2.4 is rounded down and 4.8 up.
    const auto grown = [bonus](int32_t amount) {
        return amount + static_cast<int32_t>(std::lround(amount * bonus / 100.0));
    };
    std::vector<const AmountRow*> rows = *amounts;
    // Puts the highest Rarity value first, so the most common cards come last and can take what is
    // left over.
    std::stable_sort(rows.begin(), rows.end(), [](auto* a, auto* b) { return a->Rarity > b->Rarity; });
    total = grown(total);
    for (const AmountRow* row : rows) {
        // One card is chosen per rarity, and the whole amount for that rarity goes to it.
        const int32_t id = candidates(row->Rarity);
        // The distribution needs its lower bound not to exceed the upper one; this keeps that true
        // when MaxAmount is below MinAmount.
        const int32_t most = std::max(row->MinAmount, row->MaxAmount);
        int32_t amount = std::uniform_int_distribution<int32_t>(grown(row->MinAmount), grown(most))(context.random);
        // The last row ignores its own range and takes the whole rest. The others are capped by
        // what is left, so the amounts together never exceed the total.
        amount = row == rows.back() ? total : std::min(amount, total);
        // A rarity without a card keeps its share in `total`, which passes it on to the rows after
        // it.
        if (id == 0 || amount <= 0) continue;
        total -= amount;
        contents.push_back(grant(context, type, id, amount));
    }
}

// Keeps the cards for the stages that the player has unlocked. If there are none, it keeps those for the next stage
// that has some, so that the chest holds what it promises.
template <class Row, class StageOf>
static void keepWithinReach(std::vector<const Row*>& cards, int32_t lastStage, StageOf stageOf) {
    if (cards.empty()) return;
    const Row* first = *std::ranges::min_element(cards, {}, [&](const Row* card) { return stageOf(*card); });
    // With cards for stages 1, 3 and 5 and lastStage 3, the limit is 3 and the first two stay.
    // With cards for stages 4 and 5 and lastStage 2, the limit rises to 4, so a list that was not
    // empty never becomes empty.
    const int32_t newest = std::max<int32_t>(lastStage, stageOf(*first));
    std::erase_if(cards, [&](const Row* card) { return stageOf(*card) > newest; });
}

static const CRefVariationPerStageGroup* contentsOf(const CReferenceManager& tables, const CRefChest& chest,
                                                    int32_t stageID) {
    const auto* rows = tables.FindRefVariationPerStageGroup(chest.VariationPerStageGroupID);
    if (!rows) return nullptr;
    const CRefVariationPerStageGroup* last = nullptr;
    for (const CRefVariationPerStageGroup* row : *rows) {
        last = row;
        // Row order matters: the first row for this stage, or with 0 for any stage, wins. If none
        // matches, the last row serves, so rows for stages 1, 2 and 3 give the third one at stage
        // 5.
        if (row->MaxUnlockedStage == 0 || row->MaxUnlockedStage == stageID) break;
    }
    return last;
}

// Grants the contents while it draws them, so they are in the account when this returns. `stageID`
// only selects the row of contents; which cards can appear depends on the stages the player has
// unlocked.
std::shared_ptr<CChestRewardInfo> openChest(Context& context, int32_t chestID, int32_t stageID, EChestType type) {
    const CReferenceManager& tables = context.tables;
    auto opened = std::make_shared<CChestRewardInfo>(CChestRewardInfo{chestID, type});
    const CRefChest* chest = tables.FindRefChest(chestID);
    const CRefVariationPerStageGroup* variation = chest ? contentsOf(tables, *chest, stageID) : nullptr;
    // An unknown chest, or one without contents, gives a record with an empty list, never null.
    if (!variation) return opened;

    auto& contents = opened->RewardInfos;
    if (const auto* coins = pickWeighted(context.random, tables.FindRefCoinGroup(variation->CoinGroupID)))
        contents.push_back(grant(context, EItemType::Coin, 0, coins->CoinAmount));
    if (const auto* cash = pickWeighted(context.random, tables.FindRefCashGroup(variation->CashGroupID)))
        contents.push_back(grant(context, EItemType::Cash, 0, cash->CashAmount));

    // A player who has not unlocked a stage yet is treated as being at stage 1.
    const int32_t lastStage = std::max(context.account.State.Level.MaxUnlockStageID, 1);
    const CRefWinPointDivision* division = tables.FindRefWinPointDivision(context.account.WinPointDivision);
    // A missing division or a negative value means no bonus. The chest's flags then decide
    // separately for lure cards and bow cards whether it applies.
    const int32_t bonus = division ? std::max(division->DivisionBonusValue, 0) : 0;
    dealCards(context, contents, EItemType::AnimalCard, variation->LureCardTotalAmount,
              chest->IsDivisionBonusAppliedToLureCard ? bonus : 0,
              tables.FindRefLureCardAmountGroup(variation->LureCardAmountGroupID), [&](int32_t rarity) {
                  std::vector<const CRefAnimal*> animals;
                  for (const CRefAnimal& animal : tables.GetRefAnimals())
                      if (animal.IsDisplay && animal.Rarity == rarity) animals.push_back(&animal);
                  keepWithinReach(animals, lastStage, [](const CRefAnimal& animal) { return animal.LureStage; });
                  const CRefAnimal* animal = pick(context.random, animals);
                  return animal ? animal->AnimalID : 0;
              });
    const auto firstStage = [&](const CRefBow& bow) {  // where the bow can be used
        // A bow whose country has no stage keeps this huge number, so keepWithinReach() drops it
        // as long as another bow of that rarity has a stage.
        int32_t first = std::numeric_limits<int32_t>::max();
        for (const CRefStage& stage : tables.GetRefStages())
            if (stage.CountryID == bow.CountryID) first = std::min<int32_t>(first, stage.StageID);
        return first;
    };
    dealCards(context, contents, EItemType::BowCard, variation->BowCardTotalAmount,
              chest->IsDivisionBonusAppliedToBowCard ? bonus : 0,
              tables.FindRefBowCardAmountGroup(variation->BowCardAmountGroupID), [&](int32_t rarity) {
                  std::vector<const CRefBow*> bows;
                  for (const CRefBow& bow : tables.GetRefBows())
                      if (bow.Rarity == rarity) bows.push_back(&bow);
                  keepWithinReach(bows, lastStage, firstStage);
                  const CRefBow* bow = pick(context.random, bows);
                  return bow ? bow->BowID : 0;
              });
    // Each item is drawn on its own, so the same one can come up more than once, as separate
    // entries of 1.
    for (int32_t i = 0; i < variation->ItemAmount; ++i)
        if (const auto* item = pickWeighted(context.random, tables.FindRefItemGroup(variation->ItemGroupID)))
            contents.push_back(grant(context, EItemType::ConsumableItem, item->ItemID, 1));
    return opened;
}

// ---- growth

int32_t sumOfPerks(const Context& context, ECharacterEffectType perk) {
    int32_t sum = 0;
    // All characters that the player owns count, not just the one in use.
    for (const auto& character : context.account.Owned.Characters.CharacterInfos)
        if (const CRefCharacter* row = context.tables.FindRefCharacter(character->CharID);
            row && row->EffectType == static_cast<uint8_t>(perk))
            sum += row->EffectValue;
    return sum;
}

int32_t withPerks(const Context& context, ECharacterEffectType perk, int32_t amount) {
    // Perks are percentages that are added up before they are applied: with perks of 10 and 5, an
    // amount of 200 becomes 230.
    return static_cast<int32_t>(std::lround(amount * (1 + sumOfPerks(context, perk) / 100.0)));
}

void unlockStages(Context& context) {
    CNotifyExpInfo& level = context.account.State.Level;
    for (const CRefStage& stage : context.tables.GetRefStages()) {
        // MaxUnlockStageID rises during the loop, so this relies on the stages being listed by
        // ascending id. Stages unlocked earlier are skipped, which makes repeated calls harmless.
        if (stage.StageID <= level.MaxUnlockStageID || stage.UserLevelToUnlockStage > level.Level) continue;
        level.MaxUnlockStageID = stage.StageID;
        const auto* firstAnimals = context.tables.FindRefDefaultAnimalGroup(stage.DefaultAnimalGroupID);
        if (!firstAnimals) continue;
        for (const CRefDefaultAnimalGroup* row : *firstAnimals) giveLure(context, row->AnimalID);
    }
}

// Exp counts only from the start of the current level, while TotalEXP in the table counts from the
// very beginning. With totals of 0, 100 and 250 for levels 1 to 3, a player at level 1 with 90 who
// gains 200 has 290, pays 100 and then 150, and ends at level 3 with 40.
void addExperience(Context& context, int32_t amount) {
    CNotifyExpInfo& level = context.account.State.Level;
    const CReferenceManager& tables = context.tables;
    level.Exp += std::max(amount, 0);
    // The list is meant for the level-ups of this call alone, so those of an earlier call are
    // removed first.
    level.LevelUpRewardInfos.clear();
    for (;;) {
        const CRefUserLevel* current = tables.FindRefUserLevel(level.Level);
        const CRefUserLevel* next = tables.FindRefUserLevel(level.Level + 1);
        // At the highest level there is no next row; experience is still collected but no longer
        // spent.
        if (!current || !next || level.Exp < next->TotalEXP - current->TotalEXP) break;
        level.Exp -= next->TotalEXP - current->TotalEXP;
        ++level.Level;
        if (const auto* rewards = tables.FindRefUserLevelUpRewardGroup(next->UserLevelUpRewardGroup))
            for (const CRefUserLevelUpRewardGroup* row : *rewards)
                level.LevelUpRewardInfos.push_back(
                    grant(context, static_cast<EItemType>(row->RewardType), row->RewardKey, row->RewardAmount));
    }
    // Has to follow the loop, because it reads the level just reached. It also runs without a
    // level-up, so stages open to the current level are unlocked in any case.
    unlockStages(context);
    refreshCampaigns(context);  // some campaigns begin at a certain level
}

static const CRefBowMasteryGroup* findMasteryLevel(const CReferenceManager& tables, int32_t countryID, int32_t level) {
    const CRefCountry* country = tables.FindRefCountry(countryID);
    return country ? firstRow(tables.FindRefBowMasteryGroup(country->BowMasteryID), &CRefBowMasteryGroup::Level, level)
                   : nullptr;
}

void addMastery(Context& context, int32_t countryID, int32_t amount) {
    CBowMasteryInfo& mastery =
        recordOf(context.account.Owned.Bows.BowMasteryInfos, &CBowMasteryInfo::CountryID, countryID);
    // A record that recordOf() has just made has no level yet; mastery starts at 1.
    mastery.Level = std::max<int16_t>(mastery.Level, 1);
    mastery.Exp += std::max(amount, 0);
    const CRefBowMasteryGroup* current = findMasteryLevel(context.tables, countryID, mastery.Level);
    const CRefBowMasteryGroup* next = findMasteryLevel(context.tables, countryID, mastery.Level + 1);
    // Works as in addExperience(): the table holds running totals, Exp only the part within the
    // level, and one large gain can raise several levels.
    while (current && next && mastery.Exp >= next->BowMasteryEXPRequired - current->BowMasteryEXPRequired) {
        mastery.Exp -= next->BowMasteryEXPRequired - current->BowMasteryEXPRequired;
        ++mastery.Level;
        current = next;
        next = findMasteryLevel(context.tables, countryID, mastery.Level + 1);
    }
    // `current` is the row of the level reached, so this must follow the loop. A table value of
    // 12500 becomes 1.25.
    if (current) mastery.DamageMultiplierBowMastery = current->DamageMultiplierBowMastery / Scale;
}

// ---- bows

void refreshBow(const CReferenceManager& tables, CBowInfo& bow) {
    const CRefBow* row = tables.FindRefBow(bow.BowID);
    // A bow at level 0, held only for its cards, shows the stats of level 1. The stats are worked
    // out once and stored, so this must be called again after each change of level or rank.
    const CRefBowLevelGroup* level = row ? findBowLevel(tables, *row, std::max<int32_t>(bow.Level, 1)) : nullptr;
    if (!level) return;
    bow.StatInfo = std::make_shared<CBowInfo::CStatInfo>(BowStats(*level, findBowRank(tables, *row, bow.Rank)));
}

// Replaces all missions and their progress, so it should be called only when the rank is set or
// changed. The missions stand in the row of the rank to be reached; at the highest rank there is
// none and the list stays empty.
void setRankUpMissions(const CReferenceManager& tables, CBowInfo& bow) {
    using Mission = CBowRankUpMissionInfo;
    bow.BowRankUpMissionInfos.clear();
    const CRefBow* row = tables.FindRefBow(bow.BowID);
    const CRefBowRankGroup* next = row ? findBowRank(tables, *row, bow.Rank + 1) : nullptr;
    if (!next) return;
    const std::pair<uint8_t, int32_t> missions[] = {{next->RankUpMissionType1, next->RankUpMissionID1},
                                                    {next->RankUpMissionType2, next->RankUpMissionID2},
                                                    {next->RankUpMissionType3, next->RankUpMissionID3},
                                                    {next->RankUpMissionType4, next->RankUpMissionID4},
                                                    {next->RankUpMissionType5, next->RankUpMissionID5}};
    for (uint8_t slot = 1; const auto& [type, id] : missions) {
        auto mission = std::make_shared<Mission>();
        // The slot is counted before the mission is known to exist, so it keeps its place in the
        // table: if the third mission is missing, the slots are 1, 2, 4 and 5.
        mission->Slot = slot++;
        mission->MissionID = id;
        mission->MissionType = static_cast<EBowRankUpMissionType>(type);
        mission->State = EMissionState::Progress;
        // The type is checked as well as the id, because the same id may occur in both the kill
        // and the score table.
        if (const auto* kill = tables.FindRefBowRankUpKillMission(id);
            kill && mission->MissionType == EBowRankUpMissionType::Kill) {
            mission->KillConditionInfo = killCondition<Mission::CKillConditionInfo>(*kill);
            mission->CompleteCnt = kill->KillCountGoal;
        } else if (const auto* score = tables.FindRefBowRankUpScoreMission(id);
                   score && mission->MissionType == EBowRankUpMissionType::Score) {
            mission->ScoreConditionInfo = scoreCondition<Mission::CScoreConditionInfo>(*score);
            mission->CompleteCnt = score->KillCountGoal;
        } else {
            continue;
        }
        bow.BowRankUpMissionInfos.push_back(std::move(mission));
    }
}

std::shared_ptr<CBowInfo> makeBow(const CReferenceManager& tables, int32_t bowID, int16_t level) {
    auto bow = std::make_shared<CBowInfo>();
    bow->BowID = bowID;
    bow->Level = level;
    // The rank must be set before the two calls below, which read it: the first for the stats, the
    // second for the missions that lead to rank 2.
    bow->Rank = 1;
    refreshBow(tables, *bow);
    setRankUpMissions(tables, *bow);
    return bow;
}

}  // namespace archery
