/*
 * Fills one reward slot with its picture, its amount and the action for a tap.
 */
#include "pages/gifts/UIRewardBoxSlot.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIRewardBoxSlot);

static std::string amountText(const CRewardInfo& reward) {
    switch (reward.ItemType) {
        case EItemType::Coin:
        case EItemType::Cash:
            return UIUtility::GetNumberChange(reward.ItemAmount);
        // These read "x1" whatever ItemAmount holds, while coins and cash get the bare number and
        // other types an "x" before it.
        case EItemType::Chest:
        case EItemType::Character:
        case EItemType::Costume:
            return "x1";
        default:
            return "x" + UIUtility::GetNumberChange(reward.ItemAmount);
    }
}

void UIRewardBoxSlot::SetSlotData(const CRewardInfo& reward) {
    // Called for rewards other than chests too, because a reused slot may have shown a chest
    // before.
    PanelPopupChestInfo::OpenOnTap(&object(), reward.ItemType, reward.ItemID);
    GameObjectUtility::SafeText(m_labelAmount, amountText(reward));
    RewardManager::ShowIcon(m_icon, m_texItem, reward.ItemType, reward.ItemID);
}

}  // namespace archery
