/*
 * Backs a costume with either a server record or a bare table row, and reads its texts, rarity and
 * matching character from that row.
 */
#include "player/account/CostumeEquipment.h"

#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"

namespace archery {

void CostumeEquipment::Init(const std::shared_ptr<CCostumeInfo>& info) {
    if (!info) return;
    CostumeInfo = info;
    BaseEquipment::Init(info->CostumeID, true, 1, info->IsAttached);
    RefreshRefData();
}

// Clears the record of an earlier Init. The row is kept by address and must outlive this object.
void CostumeEquipment::Init(const CRefCostume& ref) {
    CostumeInfo = nullptr;
    BaseEquipment::Init(ref.CostumeID, false, 0, false);
    RefData = &ref;
}

void CostumeEquipment::Init(int32_t itemID) {
    if (const CRefCostume* ref = DataManager::Instance().GetCostumeRef(itemID)) Init(*ref);
}

void CostumeEquipment::RefreshRefData() {
    RefData = DataManager::Instance().GetCostumeRef(ItemID);
}

std::string CostumeEquipment::CostumeName() const {
    return RefData ? RefData->Name : TableText();
}
std::string CostumeEquipment::Desc() const {
    return RefData ? RefData->Desc : TableText();
}
std::string CostumeEquipment::AssetID() const {
    return RefData ? RefData->AssetID : TableText();
}
// The 0 for a missing row keeps such a costume out of OwnedItems::GetEquiped, unless the
// character's ID is 0 as well.
int32_t CostumeEquipment::CompatibleCharacterID() const {
    return RefData ? RefData->CompatibleCharacterID : 0;
}
ECostumeRarity CostumeEquipment::Rarity() const {
    return static_cast<ECostumeRarity>(RefData ? RefData->Rarity : 0);
}

}  // namespace archery
