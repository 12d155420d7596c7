/*
 * Shows one reward as a picture with its amount and decides what a tap on it opens.
 */
#include "pages/events/UIObjectSimpleItem.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectSimpleItem);

void UIObjectSimpleItem::SetData(EItemType type, int32_t itemID, int32_t count, bool isClaimed) {
    // For a claimed reward the call is still made, with None as the type, because a list can give
    // the same tile another reward later.
    PanelPopupChestInfo::OpenOnTap(&object(), isClaimed ? EItemType::None : type, itemID);
    RewardManager::ShowIcon(m_icon, texIcon, type, itemID);
    GameObjectUtility::SafeTextFormat(labelCount, "x {0}", UIUtility::GetNumberChange(count));
}

}  // namespace archery
