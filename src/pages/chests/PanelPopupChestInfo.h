#pragma once

// Shows what a chest may contain. A chest won in a duel can be unlocked or opened here, a chest of the shop bought.

#include "core/GameObjectUtility.h"
#include "engine/ui/UIGrid.h"
#include "engine/ui/UIScrollView.h"
#include "pages/chests/UIChestInfo.h"
#include "player/chests/VictoryChestInfo.h"
#include "ui/controls/UICostButton.h"
#include "ui/controls/UIToolTipButton.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

// The number of cards of one rarity, or of all rarities, and the bonus cards for the player's division.
class UIRewardCardInfo : public MonoBehaviourObject {
public:
    Ref<UITexture> m_texRarity;
    Ref<UILabel> m_labelRarity, m_labelCount;
    Ref<SceneObject> m_objBonus;
    Ref<UILabel> m_labelBonusCount;
    FIELDS(UIRewardCardInfo, m_texRarity, m_labelRarity, m_labelCount, m_objBonus, m_labelBonusCount)

    void SetRewardAnimalLureCardInfo(EAnimalRarity rarity, int32_t min, int32_t max, float bonus);
    void SetRewardBowItemCardInfo(EBowRarity rarity, int32_t min, int32_t max, float bonus);

private:
    void SetRewardCardInfo(const Color& color, int32_t min, int32_t max, float bonus);
};

class PanelPopupChestInfo : public UIPopupPanel {
public:
    Ref<UIChestInfo> m_ChestInfo;
    Ref<UIGrid> m_gridReward;
    Ref<SceneObject> m_objCoin, m_objCash, m_objItem;
    Ref<UILabel> m_lableCoin, m_labelCash, m_labelItem;
    Ref<UIGrid> m_gridLureAndBow;
    Ref<SceneObject> m_objAnimalLure, m_objBowItem;
    Ref<UIRewardCardInfo> m_LureCardInfo, m_LureNoRareCardInfo, m_BowCardInfo, m_BowNoRareCardInfo;  // totals
    std::vector<Ref<UIRewardCardInfo>> m_listLureCards, m_listBowCards;
    Ref<UIScrollView> m_scvLure;
    Ref<UIGrid> m_gridLure, m_gridBow;
    Ref<SceneObject> m_objUnlockTime;
    Ref<UILabel> m_labelUnlockTime;
    Ref<SceneObject> m_btnClose, m_btnCenterOK;
    Ref<UICostButton> m_btnCenterOpenNow;  // buys the chest
    // --- for a chest won in a duel ---
    Ref<SceneObject> m_objVictoryChestButton;
    Ref<UICostButton> m_btnLeftOpenNow;
    Ref<SceneObject> m_btnRightStartUnlocking;
    Ref<SceneObject> m_btnNotiAlreadyUnlocking, m_btnNotiSppedUpNot;  // another chest is unlocking; this one is
    Ref<SceneObject> m_btnQueue, m_objUnlockQueue, m_objQueued, m_btnQueueInfo;
    Ref<UIToolTipButton> m_TooltipQueue;
    FIELDS_DERIVED(PanelPopupChestInfo, UIPopupPanel, m_ChestInfo, m_gridReward, m_objCoin, m_objCash, m_objItem,
                   m_lableCoin, m_labelCash, m_labelItem, m_gridLureAndBow, m_objAnimalLure, m_objBowItem,
                   m_LureCardInfo, m_LureNoRareCardInfo, m_BowCardInfo, m_BowNoRareCardInfo, m_listLureCards,
                   m_listBowCards, m_scvLure, m_gridLure, m_gridBow, m_objUnlockTime, m_labelUnlockTime, m_btnClose,
                   m_btnCenterOK, m_btnCenterOpenNow, m_objVictoryChestButton, m_btnLeftOpenNow,
                   m_btnRightStartUnlocking, m_btnNotiAlreadyUnlocking, m_btnNotiSppedUpNot, m_btnQueue,
                   m_objUnlockQueue, m_objQueued, m_btnQueueInfo, m_TooltipQueue)

    // These do nothing if the design tables do not contain the chest.
    static void OpenChestInfoPopup(int32_t chestID);
    static void OpenIfChest(EItemType rewardType, int32_t rewardID);
    // From now on, a tap on the picture calls OpenIfChest for this reward.
    static void OpenOnTap(const GameObjectUtility::Target& picture, EItemType rewardType, int32_t rewardID);
    static void OpenVictoryChestInfoPopup(const std::shared_ptr<VictoryChestInfo>& chest);
    static void OpenVictoryChestInfoPopup(uint8_t slot);
    static void OpenDuelChestInfoPopup();
    static void OpenShopChestInfoPopup(const CRefShopProduct& product);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnBackButton() override { OutNow(); }

private:
    static void show(int32_t chestID, int32_t unlockStage, std::shared_ptr<VictoryChestInfo> won,
                     const CRefShopProduct* product);
    bool SetChestInfo(int32_t chestID, int32_t unlockStage);
    void SetUIButton();
    void showPrice(int32_t cash);
    void Refresh();
    Routine countDown();
    Routine TutorialCoroutine(bool isOpenNow);

    int32_t m_chestID = 0, m_unlockStage = 0;
    std::shared_ptr<VictoryChestInfo> m_CurrVictoryChestInfo;  // null unless the chest was won in a duel
    const CRefShopProduct* m_product = nullptr;
    RoutineSlot m_TimeUpdateCoroutine, m_TutorialCoroutine;
};

}  // namespace archery
