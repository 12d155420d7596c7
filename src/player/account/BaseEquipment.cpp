/*
 * Keeps a registry of all existing items, so that one call can point each of them to freshly
 * loaded table rows. Constructors enter an item and the destructor removes it.
 */
#include "player/account/BaseEquipment.h"

#include <unordered_set>

namespace archery {

// Never destroyed: items may outlive every other static object.
static std::unordered_set<BaseEquipment*>& liveItems() {
    static auto* items = new std::unordered_set<BaseEquipment*>;
    return *items;
}

BaseEquipment::BaseEquipment(EquipTypes type) : EquipType(type) {
    liveItems().insert(this);
}

// Written out because a copy must register itself too; a default one would miss table reloads.
BaseEquipment::BaseEquipment(const BaseEquipment& origin)
    : ItemID(origin.ItemID),
      EquipType(origin.EquipType),
      IsAttach(origin.IsAttach),
      IsUnLock(origin.IsUnLock),
      Amount(origin.Amount),
      IsNew(origin.IsNew) {
    liveItems().insert(this);
}

BaseEquipment::~BaseEquipment() {
    liveItems().erase(this);
}

void BaseEquipment::RefreshEquipmentData() {
    // RefreshRefData must not create or destroy items, since that would change the set during the
    // loop.
    for (BaseEquipment* item : liveItems()) item->RefreshRefData();
}

void BaseEquipment::Init(int32_t itemID, bool isUnlock, int32_t amount, bool isEquipped) {
    ItemID = itemID;
    IsUnLock = isUnlock;
    Amount = amount;
    IsAttach = isEquipped;
}

EquipMap CopyEquipInfos(const EquipMap& equipments) {
    EquipMap copies;
    for (const auto& [type, items] : equipments)
        for (EquipList& list = copies[type]; const auto& item : items) list.push_back(item->Copy());
    return copies;
}

}  // namespace archery
