/*
 * Shows one of two badges on the equipment tab, or neither.
 */
#include "lobby/UIEquipObjectToggle.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIEquipObjectToggle);

void UIEquipObjectToggle::SetData(const Data& arg) {
    // Shorter data leaves the badges as they were; any_cast throws if a value is not exactly a
    // bool or an int.
    if (arg.size() < 2) return;
    const bool isNew = std::any_cast<bool>(arg[0]);
    const int count = std::any_cast<int>(arg[1]);
    GameObjectUtility::SafeSetActive(m_objNew, isNew);
    GameObjectUtility::SafeSetActive(m_objUpgradeCount, !isNew && count > 0);
    GameObjectUtility::SafeText(m_labelUpgradeCount, std::to_string(count));
}

}  // namespace archery
