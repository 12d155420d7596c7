#pragma once

// Everything the player owns, by kind, as the game server reports it. The first notice of a kind after a login lists
// all items; later ones list only changes. An item that a later notice adds has a badge until the player has seen it.

#include <functional>
#include <set>

#include "engine/base/Signal.h"
#include "player/account/AnimalLureEquipment.h"
#include "player/account/BowEquipment.h"
#include "player/account/BowMasteryEquipment.h"
#include "player/account/CharacterEquipment.h"
#include "player/account/ConsumEquipment.h"
#include "player/account/CostumeEquipment.h"
#include "player/account/NewItemBadges.h"

namespace archery {

using namespace engine;

class OwnedItems {
public:
    using EquipTypes = CommonDefine::EquipTypes;
    template <class Record>
    using Records = std::vector<std::shared_ptr<Record>>;

    // --- notices ---
    void SetCharacterInfos(const Records<CCharacterInfo>& infos);
    void SetCostumeInfos(const Records<CCostumeInfo>& infos);
    void SetBowInfos(const Records<CBowInfo>& infos);
    void SetBowMasteryInfos(const Records<CBowMasteryInfo>& infos);
    void SetAnimalLureInfos(const Records<CAnimalInfo>& infos);
    void SetConsumItemInfos(const Records<CConsumableItemInfo>& infos);
    void InitEquipData() { m_MyTotalEquipItem.clear(); }

    // Raised by every notice after the first, so that open displays refresh.
    Signal<> RefreshBowItem;
    Signal<> RefreshAnimalLureInfo;
    Signal<> RefreshConsumItem;

    // --- one item; null when the player has none like it ---
    std::shared_ptr<BaseEquipment> GetEquipment(EquipTypes type, int32_t id) const;
    std::shared_ptr<CharacterEquipment> GetCharacterEquipItem(int32_t id) const;
    std::shared_ptr<CostumeEquipment> GetCostumeEquipItem(int32_t id) const;
    std::shared_ptr<BowEquipment> GetBowEquipment(int32_t id) const;
    std::shared_ptr<BowMasteryEquipment> GetBowMasteryEquipItem(int32_t countryID) const;
    std::shared_ptr<AnimalLureEquipment> GetAnimalLureEquipItem(int32_t animalID) const;
    std::shared_ptr<ConsumEquipment> GetConsumeItem(int32_t id) const;
    std::shared_ptr<AnimalLureEquipment> GetAnimalLureOfStage(int32_t stageID) const;  // one that can be equipped

    // --- what is equipped ---
    std::shared_ptr<BaseEquipment> GetEquippedEquipment(EquipTypes type) const;
    std::shared_ptr<AnimalLureEquipment> GetEquippedAnimalLure() const;
    std::shared_ptr<BowEquipment> GetEquippedBow(int32_t countryID) const;
    int32_t GetEquippedCharacterID() const;  // 0: none
    // What an archer uses in a country and game mode. For a hunt, bow and mastery are left out: the server sends them.
    EquipMap GetEquiped(CommonDefine::EquipUseType useType, int32_t countryID, EGameMode mode) const;
    int32_t CurrStageID() const { return m_CurrStageID; }  // of the equipped lure; 0: none
    void SetCurrStageID(int32_t stageID) { m_CurrStageID = stageID; }

    // --- consumables ---
    std::shared_ptr<ConsumEquipment> GetEquippedConsumItem(EConsumableItemEffectType type) const;  // even if it is off
    std::vector<int32_t> GetConsumeItemsToggle(bool isToggle) const;
    bool GetConsumeItemAble() const;

    // The sum over all characters owned, in percent.
    int GetCharacterTotalEffectValue(ECharacterEffectType effectType) const;

    // --- what can be levelled up with the cards held; rarity 0 is any ---
    int GetBowUpgradeAbleItemCount() const;
    std::shared_ptr<BowEquipment> GetBowUpgradeAbleItem(uint8_t rarity) const;
    // If none can be levelled up, returns the first that is below its highest level.
    std::shared_ptr<AnimalLureEquipment> GetAnimalLureUpgradeAbleItem(uint8_t rarity) const;
    int32_t GetAnimalLureUpgradeAble() const;  // the animal ID of the first one; 0: none
    bool GetAnimalLureUpgradeAble(int32_t animalID) const;
    int GetAnimalLureUpgradeAbleAndNewItemCount(int32_t stageID) const;  // below 0: all stages

    // --- records ---
    std::shared_ptr<AnimalLureEquipment> GetAnimalBestScore() const;
    void GetAnimalKillCount(int& animal, int64_t& totalKillCount) const;

    // --- "new" badges, taken off once the player has chosen the item, or left the page that shows them ---
    int GetEquipNewItemCount(EquipTypes type) const { return static_cast<int>(m_badges.of(type).size()); }
    void UpdateNewItem(EquipTypes type);
    void UpdateBowNewItem(int32_t country);
    void UpdateAnimalLureNewItemStage(int32_t stageID);
    void UpdateAnimalLureNewItem(int32_t animalID) { markSeen(EquipTypes::AnimalLure, animalID); }
    void markSeen(EquipTypes type, int32_t id);

protected:
    bool hasArrived(EquipTypes type) const { return m_arrived.contains(type); }
    void expectFirstNotices() { m_arrived.clear(); }
    void resetBadges();  // for another player

private:
    const EquipList& items(EquipTypes type) const;
    std::shared_ptr<CharacterEquipment> equippedCharacter() const;
    template <class Item>
    bool updateItems(const Records<typename Item::Record>& infos);
    template <class Item, class Match>
    std::shared_ptr<Item> first(Match match) const;
    template <class Item, class Match>
    int count(Match match) const;
    void showBadges(EquipTypes type);
    void markSeen(EquipTypes type, const std::function<bool(const BaseEquipment&)>& isSeen);

    EquipMap m_MyTotalEquipItem;
    std::set<EquipTypes> m_arrived;  // kinds whose first notice has come
    NewItemBadges m_badges;
    int32_t m_CurrStageID = 0;
};

}  // namespace archery
