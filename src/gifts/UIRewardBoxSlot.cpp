/*
 * Shows one reward as an icon with an amount, and opens the chest popup when a slot that holds a
 * chest is clicked.
 */
#include "gifts/UIRewardBoxSlot.h"

#include "chests/PanelPopupChestInfo.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "rewards/RewardManager.h"
#include "ui/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIRewardBoxSlot);

void UIRewardBoxSlot::awake() {
    // Registered once; the ID is read at the time of the click, so SetSlotData() can change the
    // reward without registering again.
    GameObjectUtility::SafeSetClickEvent(&object(), [this] {
        if (m_chestID > 0) PanelPopupChestInfo::OpenChestInfoPopup(m_chestID);
    });
}

static std::string amountText(const CRewardInfo& reward) {
    switch (reward.ItemType) {
        case EItemType::Coin:
        case EItemType::Cash:
            return UIUtility::GetNumberChange(reward.ItemAmount);
        case EItemType::Chest:
        case EItemType::Character:
        case EItemType::Costume:
            // These show one piece whatever ItemAmount says.
            return "x1";
        default:
            return "x" + UIUtility::GetNumberChange(reward.ItemAmount);
    }
}

void UIRewardBoxSlot::SetSlotData(const CRewardInfo& reward) {
    // Back to 0 for other rewards, or a reused slot would still open its former chest.
    m_chestID = reward.ItemType == EItemType::Chest ? reward.ItemID : 0;
    GameObjectUtility::SafeText(m_labelAmount, amountText(reward));
    m_icon.Show(m_texItem, RewardManager::GetRewardItemInfo(reward.ItemType, reward.ItemID).AssetID,
                RewardManager::IconSource(reward.ItemType));
}

}  // namespace archery
