/*
 * Builds a consumable from two sources: the amount, switch and effect value come from the server
 * record, the effect type and permitted game modes from the item table.
 */
#include "player/account/ConsumEquipment.h"

#include <algorithm>

#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "player/account/NumberList.h"

namespace archery {

void ConsumEquipment::Init(const std::shared_ptr<CConsumableItemInfo>& info) {
    if (!info) return;
    BaseEquipment::Init(info->ItemID, info->ItemAmount > 0, info->ItemAmount, info->ToggleOn);
    OriEffectValue = info->EffectValue;
    RefreshRefData();
    // EffectType and the mode list are filled only here. Calling RefreshRefData alone replaces
    // RefData but leaves these two as they were.
    EffectType = static_cast<EConsumableItemEffectType>(RefData ? RefData->EffectType : 0);
    ListUsabelGameMode = ParseNumberList(RefData ? RefData->UsableGameMode : TableText());
}

void ConsumEquipment::RefreshRefData() {
    RefData = DataManager::Instance().GetConsumItemRef(ItemID);
}

CommonDefine::ConsumeItemType ConsumEquipment::ItemType() const {
    return static_cast<CommonDefine::ConsumeItemType>(RefData ? RefData->Type : 0);
}

// An empty list permits no mode.
bool ConsumEquipment::IsUsableGameMode(EGameMode mode) const {
    return std::find(ListUsabelGameMode.begin(), ListUsabelGameMode.end(), static_cast<int32_t>(mode)) !=
           ListUsabelGameMode.end();
}

}  // namespace archery
