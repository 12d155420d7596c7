#include "player/account/CostumeEquipment.h"

#include "data/views/DataManager.h"

namespace archery {

void CostumeEquipment::Init(const std::shared_ptr<CCostumeInfo>& info) {
    if (!info) return;
    CostumeInfo = info;
    BaseEquipment::Init(info->CostumeID, true, 1, info->IsAttached);
    RefreshRefData();
}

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

}  // namespace archery
