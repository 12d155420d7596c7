/*
 * Holds the player's items in one list per type and answers questions about them. Server notices
 * go through updateItems, which creates or updates the items and keeps their IsNew flags in step
 * with m_badges. The first notice of a type fills its list and restores stored badges; later ones
 * mark added items as new and, for bows, consumables and lures, refresh the displays. The queries
 * scan the lists, mostly through items, first and count.
 */
#include "player/account/OwnedItems.h"

#include <algorithm>
#include <tuple>

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"

namespace archery {

using EquipTypes = CommonDefine::EquipTypes;

// A type that has had no notice yields a shared empty list, so callers can loop over the result
// without a check.
const EquipList& OwnedItems::items(EquipTypes type) const {
    static const EquipList none;
    const auto found = m_MyTotalEquipItem.find(type);
    return found == m_MyTotalEquipItem.end() ? none : found->second;
}

// Returns the earliest match in list order, or null. The casts are unchecked and rely on each list
// holding only items of its own type.
template <class Item, class Match>
std::shared_ptr<Item> OwnedItems::first(Match match) const {
    for (const auto& item : items(Item::Type))
        if (match(static_cast<const Item&>(*item))) return std::static_pointer_cast<Item>(item);
    return nullptr;
}

template <class Item, class Match>
int OwnedItems::count(Match match) const {
    const EquipList& list = items(Item::Type);
    return static_cast<int>(std::count_if(list.begin(), list.end(),
                                          [&](const auto& item) { return match(static_cast<const Item&>(*item)); }));
}

// --- notices ---

// Returns true if displays may already show such items and must refresh: from the second notice on.
template <class Item>
bool OwnedItems::updateItems(const Records<typename Item::Record>& infos) {
    // insert reports true just once per type, even if that first notice is empty. After an empty
    // first notice, the items of the second one count as new.
    const bool isFirst = m_arrived.insert(Item::Type).second;
    EquipList& list = m_MyTotalEquipItem[Item::Type];
    std::vector<int32_t> newItems;
    for (const auto& info : infos) {
        // CreateEquipItem gets the list and may add to it. Comparing sizes tells an added item
        // from an updated one: if the list holds 3 and 5 and a later notice brings 5 and 8, only 8
        // is new.
        const size_t known = list.size();
        const auto item = CreateEquipItem<Item>(list, info);
        if (isFirst || list.size() == known) continue;
        // Consumables get this flag too, but m_badges stores nothing for them, so theirs is not
        // restored after a restart.
        item->IsNew = true;
        if constexpr (std::is_same_v<Item, AnimalLureEquipment>) item->PrevBestScore = 0;  // no earlier best score
        newItems.push_back(item->ItemID);
    }
    // The first notice can't tell old items from new ones, so the stored badges decide.
    if (isFirst)
        showBadges(Item::Type);
    else
        m_badges.add(Item::Type, newItems);
    return !isFirst;
}

// Restores the badges of owned items and removes those of items that the player does not own.
void OwnedItems::showBadges(EquipTypes type) {
    std::vector<int32_t> remaining = m_badges.of(type);
    // erase returns how many entries it removed, so an item is new exactly if its ID was listed.
    // With badges 3,8 and owned items 3,5, item 3 is new, item 5 is not, and 8 is left over for
    // removal.
    for (const auto& item : items(type)) item->IsNew = std::erase(remaining, item->ItemID) > 0;
    m_badges.remove(type, remaining);
}

void OwnedItems::SetCharacterInfos(const Records<CCharacterInfo>& infos) {
    updateItems<CharacterEquipment>(infos);
}
void OwnedItems::SetCostumeInfos(const Records<CCostumeInfo>& infos) {
    updateItems<CostumeEquipment>(infos);
}
void OwnedItems::SetBowMasteryInfos(const Records<CBowMasteryInfo>& infos) {
    updateItems<BowMasteryEquipment>(infos);
}

void OwnedItems::SetBowInfos(const Records<CBowInfo>& infos) {
    if (updateItems<BowEquipment>(infos)) RefreshBowItem();
}

void OwnedItems::SetConsumItemInfos(const Records<CConsumableItemInfo>& infos) {
    if (updateItems<ConsumEquipment>(infos)) RefreshConsumItem();
}

// The lobby shows the equipped lure's stage. If the tables lack it, the lobby stays or begins on the first stage.
void OwnedItems::SetAnimalLureInfos(const Records<CAnimalInfo>& infos) {
    const bool isShown = updateItems<AnimalLureEquipment>(infos);
    // Looked up after updateItems, since the notice may change which lure is equipped.
    const auto lure = GetEquippedAnimalLure();
    const DataManager& data = DataManager::Instance();
    // 0 means that no stage is chosen; the last branch picks the first stage only in that case.
    if (!lure)
        m_CurrStageID = 0;
    else if (data.GetStageRef(lure->StageID()))
        m_CurrStageID = lure->StageID();
    else if (const CRefStage* first = data.GetStageRefIndex(0); first && m_CurrStageID == 0)
        m_CurrStageID = first->StageID;
    // Comes last, so that the displays find the new m_CurrStageID.
    if (isShown) RefreshAnimalLureInfo();
}

// --- one item ---

std::shared_ptr<BaseEquipment> OwnedItems::GetEquipment(EquipTypes type, int32_t id) const {
    return FindEquipItem<BaseEquipment>(items(type), id);
}
std::shared_ptr<CharacterEquipment> OwnedItems::GetCharacterEquipItem(int32_t id) const {
    return FindEquipItem<CharacterEquipment>(items(EquipTypes::Character), id);
}
std::shared_ptr<CostumeEquipment> OwnedItems::GetCostumeEquipItem(int32_t id) const {
    return FindEquipItem<CostumeEquipment>(items(EquipTypes::Costume), id);
}
std::shared_ptr<BowEquipment> OwnedItems::GetBowEquipment(int32_t id) const {
    return FindEquipItem<BowEquipment>(items(EquipTypes::Bow), id);
}
// Masteries are listed under their country's ID, which serves as the item ID.
std::shared_ptr<BowMasteryEquipment> OwnedItems::GetBowMasteryEquipItem(int32_t countryID) const {
    return FindEquipItem<BowMasteryEquipment>(items(EquipTypes::BowMastery), countryID);
}
std::shared_ptr<AnimalLureEquipment> OwnedItems::GetAnimalLureEquipItem(int32_t animalID) const {
    return FindEquipItem<AnimalLureEquipment>(items(EquipTypes::AnimalLure), animalID);
}
std::shared_ptr<ConsumEquipment> OwnedItems::GetConsumeItem(int32_t id) const {
    return FindEquipItem<ConsumEquipment>(items(EquipTypes::ConsumItem), id);
}

std::shared_ptr<AnimalLureEquipment> OwnedItems::GetAnimalLureOfStage(int32_t stageID) const {
    // A lure at level 0 is passed over, so null can also mean that the stage's lure is still at
    // that level.
    return first<AnimalLureEquipment>([&](const auto& lure) { return lure.StageID() == stageID && lure.Level() > 0; });
}

// --- what is equipped ---

std::shared_ptr<BaseEquipment> OwnedItems::GetEquippedEquipment(EquipTypes type) const {
    for (const auto& item : items(type))
        if (item->IsAttach) return item;
    return nullptr;
}

std::shared_ptr<AnimalLureEquipment> OwnedItems::GetEquippedAnimalLure() const {
    return first<AnimalLureEquipment>([](const auto& lure) { return lure.IsAttach; });
}

std::shared_ptr<BowEquipment> OwnedItems::GetEquippedBow(int32_t countryID) const {
    // IsAttach alone is not enough here, as it would yield the first attached bow of whatever
    // country.
    return first<BowEquipment>([&](const auto& bow) { return bow.IsAttach && bow.CountryID() == countryID; });
}

// If the tables lack the equipped character, as after a return to older tables, their first character is used.
std::shared_ptr<CharacterEquipment> OwnedItems::equippedCharacter() const {
    auto character = first<CharacterEquipment>([](const auto& item) { return item.IsAttach; });
    const CRefCharacter* const known = DataManager::Instance().GetCharacterIndex(0);
    // Null comes back if no character is attached. The attached one is kept if it has its row, or
    // if the tables offer no character to replace it.
    if (!character || character->RefData || !known) return character;
    // The substitute is a separate object, so the owned item in the list stays unchanged.
    character = std::make_shared<CharacterEquipment>();
    character->Init(*known);
    // Init from a table row leaves the character unattached, so the flag must be set afterwards.
    character->IsAttach = true;
    return character;
}

int32_t OwnedItems::GetEquippedCharacterID() const {
    const auto character = equippedCharacter();
    return character ? character->ItemID : 0;
}

// Gathers the worn items by type. Bows and masteries are included only for the Lobby use with a
// country ID above 0.
EquipMap OwnedItems::GetEquiped(CommonDefine::EquipUseType useType, int32_t countryID, EGameMode mode) const {
    const bool hasBows = useType == CommonDefine::EquipUseType::Lobby && countryID > 0;
    const auto character = equippedCharacter();
    const auto isWorn = [&](const BaseEquipment& item) {
        switch (item.EquipType) {
            case EquipTypes::Bow:
                return item.IsAttach && static_cast<const BowEquipment&>(item).CountryID() == countryID;
            // A mastery is never attached by its Init, so the country alone decides.
            case EquipTypes::BowMastery:
                return item.ItemID == countryID;
            case EquipTypes::ConsumItem:
                return item.IsAttach && item.Amount > 0 &&
                       static_cast<const ConsumEquipment&>(item).IsUsableGameMode(mode);
            case EquipTypes::Costume:
                return item.IsAttach &&
                       static_cast<const CostumeEquipment&>(item).CompatibleCharacterID() == character->ItemID;
            default:
                return item.IsAttach;
        }
    };
    EquipMap worn;
    for (const auto& [type, list] : m_MyTotalEquipItem) {
        if ((type == EquipTypes::Bow || type == EquipTypes::BowMastery) && !hasBows) continue;
        // isWorn dereferences character for costumes, so this skip is what prevents a null access.
        if (type == EquipTypes::Costume && !character) continue;
        // worn[type] creates the entry even if nothing matches, so the presence of a key doesn't
        // prove that something is worn.
        std::copy_if(list.begin(), list.end(), std::back_inserter(worn[type]),
                     [&](const auto& item) { return isWorn(*item); });
    }
    // Overwrites what the loop copied, because equippedCharacter may have returned a substitute
    // that is not in the list.
    if (character) worn[EquipTypes::Character] = {character};
    return worn;
}

// --- consumables ---

std::shared_ptr<ConsumEquipment> OwnedItems::GetEquippedConsumItem(EConsumableItemEffectType type) const {
    // Matches by effect type alone, whether or not the item is switched on or in stock.
    return first<ConsumEquipment>([&](const auto& item) { return item.EffectType == type; });
}

std::vector<int32_t> OwnedItems::GetConsumeItemsToggle(bool isToggle) const {
    std::vector<int32_t> ids;
    for (const auto& item : items(EquipTypes::ConsumItem))
        if (item->IsAttach == isToggle) ids.push_back(item->ItemID);
    return ids;
}

bool OwnedItems::GetConsumeItemAble() const {
    return first<ConsumEquipment>([](const auto& item) { return item.Amount > 0; }) != nullptr;
}

// Adds up all listed characters, not just the equipped one: two with 5 and 10 percent of this
// effect give 15. One without a table row adds 0.
int OwnedItems::GetCharacterTotalEffectValue(ECharacterEffectType effectType) const {
    int total = 0;
    for (const auto& item : items(EquipTypes::Character)) {
        const auto& character = static_cast<const CharacterEquipment&>(*item);
        if (character.EffectType() == effectType) total += character.EffecValue();
    }
    return total;
}

// --- levelling up ---

static bool canLevelUp(const BowEquipment& bow) {
    if (!bow.RefData || bow.Level() >= bow.RefData->MaxLevel) return false;
    // The cost stands in the row of the level to be reached: a bow at level 3 needs the CardAmount
    // of level 4, and having exactly that many is enough.
    const auto* next = DataManager::Instance().GetBowLevelGroupRef(bow.RefData->LevelGroupID, bow.Level() + 1);
    return next && bow.Amount >= next->CardAmount;
}

// Tests only the cards and the next level's row. The maximum level is left to isBelowMaxLevel, and
// canLevelUp joins the two.
static bool hasCardsForNextLevel(const AnimalLureEquipment& lure) {
    if (!lure.RefData) return false;
    const auto* next = DataManager::Instance().GetAnimalLureLevelRef(lure.RefData->LureLevelGroupID, lure.Level() + 1);
    return next && lure.Amount >= next->CardAmount;
}

static bool isBelowMaxLevel(const AnimalLureEquipment& lure) {
    return lure.RefData && lure.Level() < lure.RefData->LureMaxLevel;
}

static bool canLevelUp(const AnimalLureEquipment& lure) {
    return isBelowMaxLevel(lure) && hasCardsForNextLevel(lure);
}

template <class Item>
static bool hasRarity(const Item& item, uint8_t rarity) {
    // Rarity 0 works as a wildcard that accepts every item.
    return rarity == 0 || static_cast<uint8_t>(item.Rarity()) == rarity;
}

int OwnedItems::GetBowUpgradeAbleItemCount() const {
    return count<BowEquipment>([](const auto& bow) { return canLevelUp(bow); });
}

std::shared_ptr<BowEquipment> OwnedItems::GetBowUpgradeAbleItem(uint8_t rarity) const {
    return first<BowEquipment>([&](const auto& bow) { return hasRarity(bow, rarity) && canLevelUp(bow); });
}

std::shared_ptr<AnimalLureEquipment> OwnedItems::GetAnimalLureUpgradeAbleItem(uint8_t rarity) const {
    // Two passes: a lure that can level up now wins over an earlier one that merely could later.
    const auto ready =
        first<AnimalLureEquipment>([&](const auto& lure) { return hasRarity(lure, rarity) && canLevelUp(lure); });
    if (ready) return ready;
    // The fallback ignores the cards, so a result does not prove that the lure can be levelled up
    // at once.
    return first<AnimalLureEquipment>(
        [&](const auto& lure) { return hasRarity(lure, rarity) && isBelowMaxLevel(lure); });
}

int32_t OwnedItems::GetAnimalLureUpgradeAble() const {
    const auto ready = first<AnimalLureEquipment>([](const auto& lure) { return canLevelUp(lure); });
    // 0 means that no lure is ready.
    return ready ? ready->ItemID : 0;
}

bool OwnedItems::GetAnimalLureUpgradeAble(int32_t animalID) const {
    const auto lure = GetAnimalLureEquipItem(animalID);
    return lure && hasCardsForNextLevel(*lure);
}

int OwnedItems::GetAnimalLureUpgradeAbleAndNewItemCount(int32_t stageID) const {
    return count<AnimalLureEquipment>([&](const auto& lure) {
        // A negative stageID counts the lures of all stages. For a specific stage, a lure without
        // a table row is left out.
        const bool isThere = stageID < 0 || (lure.RefData && lure.RefData->LureStage == stageID);
        // A lure that is both new and ready to level up counts once.
        return isThere && (lure.IsNew || canLevelUp(lure));
    });
}

// --- records ---

static bool hasRecord(const AnimalLureEquipment& lure) {
    return lure.IsCompletion() && lure.BestScore() > 0;
}

std::shared_ptr<AnimalLureEquipment> OwnedItems::GetAnimalBestScore() const {
    const auto merit = [](const AnimalLureEquipment& lure) {
        // Tuples compare from left to right: the score decides, then the rarity, then the higher
        // ID. With equal scores and rarities, lure 7 beats lure 5, so the result doesn't depend on
        // the list order.
        return std::tuple(lure.BestScore(), lure.Rarity(), lure.ItemID);
    };
    std::shared_ptr<AnimalLureEquipment> best;
    for (const auto& item : items(EquipTypes::AnimalLure)) {
        const auto lure = std::static_pointer_cast<AnimalLureEquipment>(item);
        if (hasRecord(*lure) && (!best || merit(*lure) > merit(*best))) best = lure;
    }
    return best;
}

void OwnedItems::GetAnimalKillCount(int& animal, int64_t& totalKillCount) const {
    // Must be cleared first, since the lambda below adds to it while count runs. One pass thus
    // yields both results.
    totalKillCount = 0;
    animal = count<AnimalLureEquipment>([&](const auto& lure) {
        if (hasRecord(lure)) totalKillCount += lure.KillCount();
        return hasRecord(lure);
    });
}

// --- badges ---

void OwnedItems::resetBadges() {
    m_badges.reset();
    // With the lists now empty, showBadges clears IsNew on every item of the types that have
    // arrived.
    for (const EquipTypes type : m_arrived) showBadges(type);
}

// Clears IsNew on the items that isSeen accepts and removes their stored badges in the same call,
// so the flags and m_badges stay in step. isSeen is asked only about items that are still new.
void OwnedItems::markSeen(EquipTypes type, const std::function<bool(const BaseEquipment&)>& isSeen) {
    std::vector<int32_t> seen;
    for (const auto& item : items(type)) {
        if (!item->IsNew || !isSeen(*item)) continue;
        item->IsNew = false;
        seen.push_back(item->ItemID);
    }
    m_badges.remove(type, seen);
}

void OwnedItems::UpdateNewItem(EquipTypes type) {
    markSeen(type, [](const BaseEquipment&) { return true; });
}
void OwnedItems::UpdateBowNewItem(int32_t country) {
    markSeen(EquipTypes::Bow,
             [&](const auto& item) { return static_cast<const BowEquipment&>(item).CountryID() == country; });
}
void OwnedItems::UpdateAnimalLureNewItemStage(int32_t stageID) {
    markSeen(EquipTypes::AnimalLure,
             [&](const auto& item) { return static_cast<const AnimalLureEquipment&>(item).StageID() == stageID; });
}
// For masteries, id is the country ID.
void OwnedItems::markSeen(EquipTypes type, int32_t id) {
    markSeen(type, [&](const auto& item) { return item.ItemID == id; });
}

}  // namespace archery
