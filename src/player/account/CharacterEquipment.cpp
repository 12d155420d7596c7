/*
 * Backs a character item with either a server record or a bare table row, and answers questions
 * about its texts, rarity and effect from that row. Without a row, the texts fall back to
 * TableText() and the numbers to 0.
 */
#include "player/account/CharacterEquipment.h"

#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"

namespace archery {

void CharacterEquipment::Init(const std::shared_ptr<CCharacterInfo>& info) {
    if (!info) return;
    CharacterInfo = info;
    BaseEquipment::Init(info->CharID, true, 1, info->IsAttached);
    RefreshRefData();
}

// Drops any earlier record, so a reused object keeps nothing of an owned character. Only the
// address of ref is kept, so the row must outlive this object.
void CharacterEquipment::Init(const CRefCharacter& ref) {
    CharacterInfo = nullptr;
    BaseEquipment::Init(ref.CharacterID, false, 0, false);
    RefData = &ref;
}

void CharacterEquipment::Init(int32_t itemID) {
    if (const CRefCharacter* ref = DataManager::Instance().GetCharacterRef(itemID)) Init(*ref);
}

// Works from ItemID, so the base Init must come first.
void CharacterEquipment::RefreshRefData() {
    RefData = DataManager::Instance().GetCharacterRef(ItemID);
}

std::string CharacterEquipment::CharacterName() const {
    return RefData ? RefData->Name : TableText();
}
std::string CharacterEquipment::Desc() const {
    return RefData ? RefData->Desc : TableText();
}
std::string CharacterEquipment::AssetID() const {
    return RefData ? RefData->AssetID : TableText();
}
std::string CharacterEquipment::ControllerAssetID() const {
    return RefData ? RefData->ControllerAssetID : TableText();
}
ECharacterRarity CharacterEquipment::Rarity() const {
    return static_cast<ECharacterRarity>(RefData ? RefData->Rarity : 0);
}
ECharacterEffectType CharacterEquipment::EffectType() const {
    return static_cast<ECharacterEffectType>(RefData ? RefData->EffectType : 0);
}
uint8_t CharacterEquipment::EffecValue() const {
    return RefData ? RefData->EffectValue : 0;
}

}  // namespace archery
