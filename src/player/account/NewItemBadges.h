#pragma once

// Which items carry the "new" badge. Kept in the settings, so that it survives a restart; items that are
// used up have none.

#include <map>
#include <vector>

#include "core/CommonDefine.h"

namespace archery {

class NewItemBadges {
public:
    using EquipTypes = CommonDefine::EquipTypes;

    NewItemBadges();  // with what an earlier run stored

    const std::vector<int32_t>& of(EquipTypes type) const;
    void add(EquipTypes type, const std::vector<int32_t>& ids);
    void remove(EquipTypes type, const std::vector<int32_t>& ids);
    void reset() { m_dicEquipNewItemInfo.clear(); }  // what is stored goes with the player

private:
    void set(EquipTypes type, std::vector<int32_t> ids);

    std::map<EquipTypes, std::vector<int32_t>> m_dicEquipNewItemInfo;
};

}  // namespace archery
