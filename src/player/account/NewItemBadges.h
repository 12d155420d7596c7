#pragma once

// Which items carry the "new" badge. Stored in the settings, so that the badges survive a restart. Consumable items
// have no badge.

#include <map>
#include <vector>

#include "core/CommonDefine.h"

namespace archery {

class NewItemBadges {
public:
    using EquipTypes = CommonDefine::EquipTypes;

    NewItemBadges();  // loads what an earlier run stored

    const std::vector<int32_t>& of(EquipTypes type) const;
    void add(EquipTypes type, const std::vector<int32_t>& ids);
    void remove(EquipTypes type, const std::vector<int32_t>& ids);
    void reset() { m_dicEquipNewItemInfo.clear(); }  // the stored badges are deleted with the player's settings

private:
    void set(EquipTypes type, std::vector<int32_t> ids);

    std::map<EquipTypes, std::vector<int32_t>> m_dicEquipNewItemInfo;
};

}  // namespace archery
