#pragma once

// An item that the player owns or could own: the game server's record of it, and the row of the design tables that
// describes it. Several lists may share the same item. When the design tables are reloaded, all existing items switch
// to the new rows. Main thread only.

#include <map>
#include <memory>
#include <vector>

#include "core/CommonDefine.h"

namespace archery {

class BaseEquipment {
public:
    using EquipTypes = CommonDefine::EquipTypes;

    virtual ~BaseEquipment();

    // A copy with flags of its own; record and rows are shared.
    virtual std::shared_ptr<BaseEquipment> Copy() const = 0;
    virtual void RefreshRefData() = 0;

    bool IsCompletion() const { return IsUnLock; }
    bool IsNotHaveItem() const { return !IsUnLock && Amount <= 0; }

    int32_t ItemID = 0;  // ID of the character, bow, animal, item or costume; for a mastery, the country
    const EquipTypes EquipType;
    bool IsAttach = false;  // equipped
    bool IsUnLock = false;  // owned
    int32_t Amount = 0;     // cards of bows and lures, pieces of items
    bool IsNew = false;     // carries the "new" badge

    // Called when the tables have been loaded again.
    static void RefreshEquipmentData();

protected:
    explicit BaseEquipment(EquipTypes type);
    BaseEquipment(const BaseEquipment& origin);
    BaseEquipment& operator=(const BaseEquipment&) = delete;

    void Init(int32_t itemID, bool isUnlock, int32_t amount, bool isEquipped);
};

using EquipList = std::vector<std::shared_ptr<BaseEquipment>>;
using EquipMap = std::map<CommonDefine::EquipTypes, EquipList>;

// The first item with this id, if it is of this class.
template <class Item>
std::shared_ptr<Item> FindEquipItem(const EquipList& list, int32_t id) {
    for (const auto& item : list)
        if (item->ItemID == id) return std::dynamic_pointer_cast<Item>(item);
    return nullptr;
}

// Updates the item with the record's ID, or appends a new one to the list. Returns the item; null without a record.
template <class Item>
std::shared_ptr<Item> CreateEquipItem(EquipList& list, const std::shared_ptr<typename Item::Record>& record) {
    if (!record) return nullptr;
    if (auto known = FindEquipItem<Item>(list, (*record).*Item::RecordID)) {
        known->UpdateData(record);
        return known;
    }
    auto item = std::make_shared<Item>();
    item->Init(record);
    list.push_back(item);
    return item;
}

// Copies of all items, for an archer who keeps what was equipped when the hunt began.
EquipMap CopyEquipInfos(const EquipMap& equipments);

}  // namespace archery
