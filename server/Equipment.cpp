// Requests about bows, lures, characters, costumes and boosters.

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/PlayerTables.h"
#include "data/tables/Prices.h"
#include "net/game/QuestInfos.h"
#include "server/Rules.h"

namespace archery {

using Perk = ECharacterEffectType;

// ---- bows

static CBowInfo& ownedBow(Context& context, int32_t id) {
    CBowInfo* bow = findRecord(context.account.Owned.Bows.BowInfos, &CBowInfo::BowID, id);
    // Both the account's record and its table row must exist, so the handlers below dereference
    // FindRefBow(bow.BowID) without a check of their own.
    require(bow && context.tables.FindRefBow(id), EErrorCode::BOW_NOT_EXIST_BOW);
    return *bow;
}

CAttachBowAck answer(Context& context, const CAttachBowReq& request) {
    CBowInfo& bow = ownedBow(context, request.BowID);
    // A record alone does not make a bow usable: at level 0 it is still locked.
    require(bow.Level > 0, EErrorCode::BOW_LOCKED_BOW);
    require(!bow.IsAttached, EErrorCode::BOW_ALREADY_ATTACHED_BOW);
    const int32_t country = context.tables.FindRefBow(bow.BowID)->CountryID;
    // One pass detaches the old bow and attaches the new one. Bows of other countries, and bows
    // without a table row, keep their flag. makeHunter takes the first attached bow of the stage's
    // country, so two in one country would make the choice depend on the order of the list.
    for (const auto& other : context.account.Owned.Bows.BowInfos)  // one for each country
        if (const CRefBow* row = context.tables.FindRefBow(other->BowID); row && row->CountryID == country)
            other->IsAttached = other.get() == &bow;
    return {EErrorCode::SUCCESS, bow.BowID};
}

CLevelUpBowAck answer(Context& context, const CLevelUpBowReq& request) {
    CBowInfo& bow = ownedBow(context, request.BowID);
    const CRefBow& row = *context.tables.FindRefBow(bow.BowID);
    // The row is that of the level to be reached, so a bow at level 3 pays the cards and the cost
    // of row 4. A missing row and MaxLevel both bound the level and give the same error.
    const CRefBowLevelGroup* next = findBowLevel(context.tables, row, bow.Level + 1);
    require(next && bow.Level < row.MaxLevel, EErrorCode::BOW_ALREADY_MAX_LEVEL);
    require(bow.CardAmount >= next->CardAmount, EErrorCode::BOW_NOT_ENOUGH_CARD_AMOUNT);
    // Every check stands before the payment, so that a refused request costs nothing. Cards and
    // level change only after it, so a payment that throws leaves the bow as it was.
    pay(context, static_cast<ECostType>(next->CostType), next->CostAmount);
    bow.CardAmount -= next->CardAmount;
    ++bow.Level;
    // This must follow the increment, as it reads the level from the bow.
    refreshBow(context.tables, bow);
    // Mastery belongs to the bow's country, not to the bow itself. The perks are applied to the
    // amount first.
    addMastery(context, row.CountryID,
               withPerks(context, Perk::BowMasteryExpIncreaseWhenBowLevelUp, next->BowMasteryExp));
    countForQuests(context, EGeneralQuestConditionType::BowUpgrade);
    return {EErrorCode::SUCCESS, request.BowID};
}

CRankUpBowAck answer(Context& context, const CRankUpBowReq& request) {
    CBowInfo& bow = ownedBow(context, request.BowID);
    const CRefBow& row = *context.tables.FindRefBow(bow.BowID);
    const CRefBowRankGroup* next = findBowRank(context.tables, row, bow.Rank + 1);
    require(next && bow.Rank < row.MaxRank, EErrorCode::BOW_ALREADY_MAX_RANK);
    // The level asked for is that of the next rank, not of the present one.
    require(bow.Level >= next->BowLevelRequired, EErrorCode::BOW_LOWER_THAN_REQUIRED_LEVEL);
    // One unfinished mission refuses the request; a bow with no missions passes.
    for (const auto& mission : bow.BowRankUpMissionInfos)
        require(mission->State == EMissionState::Complete, EErrorCode::BOW_NOT_COMPLETED_ALL_RANK_UP_MISSIONS);
    pay(context, static_cast<ECostType>(next->CostType), next->CostAmount);
    ++bow.Rank;
    refreshBow(context.tables, bow);
    // This comes after the increment, so that it sees the new rank. If the completed missions
    // stayed in the list, the loop above would let the next rank-up through at once.
    setRankUpMissions(context.tables, bow);
    addMastery(context, row.CountryID,
               withPerks(context, Perk::BowMasteryExpIncreaseWhenBowRankUp, next->BowMasteryExp));
    return {EErrorCode::SUCCESS, request.BowID};
}

CImmediatelyCompleteBowRankUpMissionAck answer(Context& context,
                                               const CImmediatelyCompleteBowRankUpMissionReq& request) {
    CBowInfo& bow = ownedBow(context, request.BowID);
    CBowRankUpMissionInfo* mission = findRecord(bow.BowRankUpMissionInfos, &CBowRankUpMissionInfo::Slot, request.Slot);
    require(mission, EErrorCode::BOW_NOT_EXIST_RANK_UP_MISSION);
    require(mission->State == EMissionState::Progress, EErrorCode::BOW_ALREADY_COMPLETED_RANK_UP_MISSION);
    // Score and kill missions have different row types, so the lambda is generic: it needs only
    // CostType and CostAmount. The price is worked out from the mission as it stands, which is why
    // its progress is filled up only after the payment.
    const auto payOff = [&](const auto* row) {
        require(row, EErrorCode::BOW_NOT_EXIST_RANK_UP_MISSION);
        pay(context, static_cast<ECostType>(row->CostType), MissionPrice(*mission, row->CostAmount));
    };
    if (mission->MissionType == EBowRankUpMissionType::Score)
        payOff(context.tables.FindRefBowRankUpScoreMission(mission->MissionID));
    else
        payOff(context.tables.FindRefBowRankUpKillMission(mission->MissionID));
    // Progress and state change together, so that a completed mission also shows a full count.
    mission->ProgressCnt = mission->CompleteCnt;
    mission->State = EMissionState::Complete;
    return {EErrorCode::SUCCESS, request.BowID, request.Slot};
}

// ---- lures

static CAnimalInfo& ownedLure(Context& context, int32_t id) {
    CAnimalInfo* lure = findRecord(context.account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, id);
    require(lure && context.tables.FindRefAnimal(id), EErrorCode::ANIMAL_NOT_EXIST_ANIMAL);
    return *lure;
}

CAttachAnimalAck answer(Context& context, const CAttachAnimalReq& request) {
    CAnimalInfo& lure = ownedLure(context, request.AnimalID);
    require(lure.LureLevel > 0, EErrorCode::ANIMAL_NOT_UNLOCKED_LURE);
    require(!lure.IsAttached, EErrorCode::ANIMAL_ALREADY_ATTACHED_ANIMAL);
    // A hunt alone takes place on the stage of the attached lure, so a lure from a stage that is
    // still locked is refused here.
    require(lure.StageID <= context.account.State.Level.MaxUnlockStageID,
            EErrorCode::COMMON_PLAYER_UNLOCK_STAGE_ID_IS_LOW);
    // Only one lure is attached in all, unlike the bows with one for each country. Joining a stage
    // looks up this single lure.
    for (const auto& other : context.account.Owned.Animals.AnimalInfos) other->IsAttached = other.get() == &lure;
    return {EErrorCode::SUCCESS, request.AnimalID};
}

CLevelUpLureAck answer(Context& context, const CLevelUpLureReq& request) {
    CAnimalInfo& lure = ownedLure(context, request.AnimalID);
    const CRefAnimal& row = *context.tables.FindRefAnimal(lure.AnimalID);
    // A lure at level 0 can be raised too: it takes the row of level 1, and from then on it can be
    // attached.
    const CRefAnimalLureLevelGroup* next = findLureLevel(context.tables, row, lure.LureLevel + 1);
    require(next && lure.LureLevel < row.LureMaxLevel, EErrorCode::ANIMAL_ALREADY_MAX_LURE_LEVEL);
    require(lure.CardAmount >= next->CardAmount, EErrorCode::ANIMAL_NOT_ENOUGH_CARD_AMOUNT);
    pay(context, static_cast<ECostType>(next->CostType), next->CostAmount);
    lure.CardAmount -= next->CardAmount;
    ++lure.LureLevel;
    countForQuests(context, EGeneralQuestConditionType::AnimalUpgrade);
    addExperience(context, withPerks(context, Perk::PlayerExpIncreaseWhenLureLevelUp, next->UserEXPGain));
    return {EErrorCode::SUCCESS, request.AnimalID};
}

// ---- characters and costumes

static void attachCostume(Context& context, int32_t characterID, const CCostumeInfo* costume) {
    // Touches only the costumes that fit this character, so what other characters wear stays as it
    // is. At most one of them ends up attached.
    for (const auto& other : context.account.Owned.Costumes.CostumeInfos)
        if (const CRefCostume* row = context.tables.FindRefCostume(other->CostumeID);
            row && row->CompatibleCharacterID == characterID)
            other->IsAttached = other.get() == costume;
}

CAttachCharacterAck answer(Context& context, const CAttachCharacterReq& request) {
    auto& characters = context.account.Owned.Characters.CharacterInfos;
    CCharacterInfo* character = findRecord(characters, &CCharacterInfo::CharID, request.CharID);
    require(character, EErrorCode::INVALID);
    require(!character->IsAttached, EErrorCode::CHARACTER_ALREADY_ATTACHED_CHARACTER);
    // Exactly one character remains attached, whichever was before.
    for (const auto& other : characters) other->IsAttached = other.get() == character;
    return {EErrorCode::SUCCESS, request.CharID};
}

CAttachCostumeAck answer(Context& context, const CAttachCostumeReq& request) {
    CCostumeInfo* costume =
        findRecord(context.account.Owned.Costumes.CostumeInfos, &CCostumeInfo::CostumeID, request.CostumeID);
    const CRefCostume* row = context.tables.FindRefCostume(request.CostumeID);
    require(costume && row, EErrorCode::INVALID);
    require(!costume->IsAttached, EErrorCode::COSTUME_ALREADY_ATTACHED_COSTUME);
    // The wearer must be owned but need not be the attached character, so a costume can be changed
    // for any owned one.
    CCharacterInfo* wearer = findRecord(context.account.Owned.Characters.CharacterInfos, &CCharacterInfo::CharID,
                                        row->CompatibleCharacterID);
    require(wearer, EErrorCode::COSTUME_NOT_EXIST_ATTACHABLE_CHARACTER);
    // What is worn is stored twice, here by id and as a flag on the costumes. Both must change
    // together.
    wearer->AttachedCostumeID = request.CostumeID;
    attachCostume(context, wearer->CharID, costume);
    return {EErrorCode::SUCCESS, request.CostumeID};
}

// Sale and discount policies: never 1, always 2, within a period 3.
template <class Row>
static void payForSale(Context& context, const Row& row, EErrorCode notOnSale) {
    // The two times matter only for policy 3. Any value other than 2 and 3 counts as never.
    const auto holds = [&](int policy, const TableText& start, const TableText& end) {
        return policy == 2 || (policy == 3 && isWithinPeriod(context.now, start, end));
    };
    require(holds(row.SalePolicy, row.SaleStartTime, row.SaleEndTime), notOnSale);
    // The discount has a policy and a period of its own: an item can be on sale at its full price,
    // but a discount alone does not put it on sale.
    const bool isDiscounted = holds(row.DiscountPolicy, row.DiscountStartTime, row.DiscountEndTime);
    pay(context, static_cast<ECostType>(row.CostType),
        isDiscounted ? DiscountedPrice(row.CostAmount, row.DiscountRate) : row.CostAmount);
}

CPurchaseCharacterAck answer(Context& context, const CPurchaseCharacterReq& request) {
    const CRefCharacter* row = context.tables.FindRefCharacter(request.CharID);
    require(row, EErrorCode::INVALID);
    // Ownership is checked before the payment, so that nobody pays twice for the same character.
    require(!findRecord(context.account.Owned.Characters.CharacterInfos, &CCharacterInfo::CharID, request.CharID),
            EErrorCode::CHARACTER_ALREADY_HAVE_CHARACTER);
    payForSale(context, *row, EErrorCode::CHARACTER_IS_NOT_CHARACTER_SALE_PERIOD);
    grant(context, EItemType::Character, request.CharID, 1);
    return {EErrorCode::SUCCESS, request.CharID};
}

CPurchaseCostumeAck answer(Context& context, const CPurchaseCostumeReq& request) {
    const CRefCostume* row = context.tables.FindRefCostume(request.CostumeID);
    require(row, EErrorCode::INVALID);
    require(!findRecord(context.account.Owned.Costumes.CostumeInfos, &CCostumeInfo::CostumeID, request.CostumeID),
            EErrorCode::COSTUME_ALREADY_HAVE_COSTUME);
    payForSale(context, *row, EErrorCode::COSTUME_IS_NOT_COSTUME_SALE_PERIOD);
    grant(context, EItemType::Costume, request.CostumeID, 1);
    return {EErrorCode::SUCCESS, request.CostumeID};
}

// ---- boosters

static CConsumableItemInfo& ownedBooster(Context& context, int32_t id) {
    CConsumableItemInfo* item =
        findRecord(context.account.Owned.Items.ConsumableItemInfos, &CConsumableItemInfo::ItemID, id);
    require(item, EErrorCode::CONSUMABLE_ITEM_NOT_EXIST_CONSUMABLE_ITEM);
    const CRefGameItem* row = context.tables.FindRefGameItem(id);
    // Other consumable items can be owned as well, but only boosters have a switch.
    require(row && row->Type == static_cast<int32_t>(EConsumableItemType::Booster),
            EErrorCode::CONSUMABLE_ITEM_TOGGLE_IS_NOT_POSSIBLE);
    return *item;
}

CToggleConsumableItemAck answer(Context& context, const CToggleConsumableItemReq& request) {
    CConsumableItemInfo& item = ownedBooster(context, request.ItemID);
    // Switching off is allowed with none left; only switching on needs at least one.
    require(!request.IsToggleOn || item.ItemAmount > 0, EErrorCode::CONSUMABLE_ITEM_NOT_ENOUGH_ITEM_AMOUNT);
    item.ToggleOn = request.IsToggleOn;
    return {EErrorCode::SUCCESS, request.ItemID};
}

CToggleConsumableItemsAck answer(Context& context, const CToggleConsumableItemsReq& request) {
    // A first pass checks all ids before any flag changes. If the second of two ids is not a
    // booster, the request is refused and the first keeps its setting.
    for (const int32_t id : request.ItemIDs) ownedBooster(context, id);
    CToggleConsumableItemsAck ack;
    for (const int32_t id : request.ItemIDs) {
        CConsumableItemInfo& item = ownedBooster(context, id);
        if (request.IsToggleOn && item.ItemAmount <= 0) continue;  // the tutorial also names used-up boosters
        item.ToggleOn = request.IsToggleOn;
        // The answer names only the boosters whose switch was set, so it can be shorter than the
        // request.
        ack.ItemIDs.push_back(id);
    }
    return ack;
}

}  // namespace archery
