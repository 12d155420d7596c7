/*
 * Fills a popup that lists what a chest may contain and offers the buttons that fit the way it was
 * opened. The static Open functions lead to show(), which fills in the contents, stores the won
 * chest or the shop product and then starts the popup. OnIn subscribes to server answers and to
 * changes of chests, quests and language; these either close the popup or call Refresh(), which
 * rebuilds contents and buttons from the stored members. A chest that is not waiting also gets a
 * countdown routine, which the tutorial routine watches, and OnOut stops both.
 */
#include "pages/chests/PanelPopupChestInfo.h"

#include <cmath>

#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/RankingTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/ShopTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "player/account/AccountManager.h"
#include "player/account/Payment.h"
#include "player/account/ShopManager.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "player/ranking/RankingManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIRewardCardInfo);
REGISTER_COMPONENT(PanelPopupChestInfo);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;
using OpenType = CommonDefine::VictoryChestOpenType;

// --- the cards of one rarity ---

void UIRewardCardInfo::SetRewardAnimalLureCardInfo(EAnimalRarity rarity, int32_t min, int32_t max, float bonus) {
    CommonDefine::SetAnimalRarity(m_labelRarity.get(), rarity, false);
    SetRewardCardInfo(CommonDefine::GetItemRariyColor(static_cast<int>(rarity), true), min, max, bonus);
}

void UIRewardCardInfo::SetRewardBowItemCardInfo(EBowRarity rarity, int32_t min, int32_t max, float bonus) {
    CommonDefine::SetBowRarity(m_labelRarity.get(), rarity, false);
    SetRewardCardInfo(CommonDefine::GetItemRariyColor(static_cast<int>(rarity), false), min, max, bonus);
}

// `bonus` is a fraction of the amount, and each end of the range is rounded separately, halves
// upwards. With a bonus of 0.25, 10 to 14 cards give 2.5 and 3.5, so the label shows 3 and 4.
void UIRewardCardInfo::SetRewardCardInfo(const Color& color, int32_t min, int32_t max, float bonus) {
    if (m_texRarity) m_texRarity->color = color;
    SafeText(m_labelCount, "x" + UIUtility::RangeText(min, max, "~"));
    const auto added = [bonus](int32_t amount) {
        return static_cast<int32_t>(std::round(bonus * static_cast<float>(amount)));
    };
    const int32_t least = added(min), most = added(max);
    // A range that starts at 0 still counts as a bonus: 1 to 4 cards at 0.25 give 0 and 1. One
    // card alone gives 0 at both ends, and the bonus is hidden.
    SafeSetActive(m_objBonus, least != 0 || most != 0);
    SafeText(m_labelBonusCount,
             least == most ? LocalizeFormat("Bonus_AddNum", least) : LocalizeFormat("Bonus_AddNum2", least, most));
}

// --- opening ---

void PanelPopupChestInfo::show(int32_t chestID, int32_t unlockStage, std::shared_ptr<VictoryChestInfo> won,
                               const CRefShopProduct* product) {
    auto* panel = PrefabManager::panel<PanelPopupChestInfo>();
    // SetChestInfo() fails before it changes anything, so an unknown chest leaves the panel as it
    // was and opens nothing.
    if (!panel || !panel->SetChestInfo(chestID, unlockStage)) return;
    panel->m_CurrVictoryChestInfo = std::move(won);
    // Both members are assigned on every opening, null included. OnOut does not reset m_product,
    // so without this a product from an earlier opening would bring back the buy button.
    panel->m_product = product;
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupChestInfo::OpenChestInfoPopup(int32_t chestID) {
    // Stage 0 means that the title gets no stage number.
    show(chestID, 0, nullptr, nullptr);
}

void PanelPopupChestInfo::OpenIfChest(EItemType rewardType, int32_t rewardID) {
    if (rewardType == EItemType::Chest) OpenChestInfoPopup(rewardID);
}

void PanelPopupChestInfo::OpenOnTap(const Target& picture, EItemType rewardType, int32_t rewardID) {
    // The lambda runs at a later tap, so it holds copies of the type and the ID. For other rewards
    // the tap does nothing, and the picture is not made pressable either.
    SafeSetClickEvent(picture, [=] { OpenIfChest(rewardType, rewardID); });
    SafeSetPressable(picture, rewardType == EItemType::Chest);
}

void PanelPopupChestInfo::OpenVictoryChestInfoPopup(const std::shared_ptr<VictoryChestInfo>& chest) {
    // IsChestInfo() is checked before ChestInfo is read below. A chest in the state Unlock gets no
    // popup; of the others, SetUIButton() treats Lock and Queue as waiting and the rest as
    // counting down.
    if (!chest || !chest->IsChestInfo() || chest->OpenType == OpenType::Unlock) return;
    PanelPopupTutorial::HideTutorial();
    show(chest->ChestInfo->ChestID, chest->ChestInfo->UnlockStageID, chest, nullptr);
}

void PanelPopupChestInfo::OpenVictoryChestInfoPopup(uint8_t slot) {
    OpenVictoryChestInfoPopup(ChestManager::Instance()->GetSlotVictoryChestInfo(slot));
}

void PanelPopupChestInfo::OpenDuelChestInfoPopup() {
    const CDuelChestInfo* chest = ChestManager::Instance()->DuelChestInfo();
    // No won chest is passed on, so this popup has neither a price nor an unlock time, just the OK
    // button.
    if (chest && chest->DailyRemainOpenCnt > 0) show(chest->ChestID, chest->UnlockStageID, nullptr, nullptr);
}

void PanelPopupChestInfo::OpenShopChestInfoPopup(const CRefShopProduct& product) {
    // The address is kept in m_product and read again when the player taps the buy button, so the
    // product must outlive the popup. A temporary must not be passed here.
    show(product.ItemID, 0, nullptr, &product);
}

void PanelPopupChestInfo::awake() {
    for (const auto& button : {m_btnClose, m_btnCenterOK}) SafeSetClickEvent(button, [this] { OnBackButton(); });
    // The handlers are set once but serve every chest shown later, so they read the current chest
    // at the time of the tap. Whether another chest is unlocking is asked again too, as this may
    // have changed since the buttons were set.
    SafeSetClickEvent(m_btnRightStartUnlocking, [this] {
        if (m_CurrVictoryChestInfo && !ChestManager::Instance()->IsUnlockingChest())
            ServerRequests::SendUnlockVictoryChestReq(m_CurrVictoryChestInfo->Slot());
    });
    SafeSetClickEvent(m_btnQueue, [this] {
        // A chest that is already reserved sends no second request.
        if (m_CurrVictoryChestInfo && !m_CurrVictoryChestInfo->ChestInfo->IsOpenReserved)
            ServerRequests::SendReserveUnlockVictoryChestReq(m_CurrVictoryChestInfo->Slot());
    });
    SafeSetClickEvent(m_btnQueueInfo, [this] {
        if (m_TooltipQueue) m_TooltipQueue->OnActive(Localize("ChestInfo_ReserveTip"), "");
    });
}

// The popup closes when the chest starts to unlock, is opened or bought; it stays open when the chest is reserved.
void PanelPopupChestInfo::OnIn(bool) {
    if (m_TooltipQueue) m_TooltipQueue->Clear();
    // Generic, because the two acknowledgements have different types. After a failed request the
    // popup stays open, so the player can try again.
    const auto close = [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) OutNow();
    };
    CNetworkManager& network = CNetworkManager::Instance();
    network.UnlockVictoryChestAckEvent.add(whileOpen(), close);
    network.OpenVictoryChestAckEvent.add(whileOpen(), close);
    // This notice also closes the popup, but only if it carries the contents of an opened chest.
    network.NotifyOpenedChestRewardInfoEvent.add(whileOpen(), [this](const auto& info) {
        if (info->ChestRewardInfo) OutNow();
    });
    ChestManager::Instance()->RefreshVictoryChest.add(whileOpen(), [this] { Refresh(); });
    QuestManager::Instance()->RefreshQuest.add(whileOpen(), [this] { Refresh(); });  // the pro pass unlocks faster
    LocalizeUtility::ObserveLocalizeEvent(whileOpen(), "texts", [this] { Refresh(); });
}

void PanelPopupChestInfo::OnOut() {
    // From here on, the button handlers find no chest and do nothing. The routines must stop too,
    // since they write to the labels and buttons of the closed popup.
    m_CurrVictoryChestInfo = nullptr;
    m_TimeUpdateCoroutine.clear();
    m_TutorialCoroutine.clear();
}

void PanelPopupChestInfo::Refresh() {
    // Repeated with the stored IDs because the title and the bonus texts depend on the language,
    // and the bonus on the player's division.
    SetChestInfo(m_chestID, m_unlockStage);
    SetUIButton();
}

// --- contents ---

// Lists the cards by rarity, the rarest first. Common cards only count towards the total, which is shown in `sum` or,
// if there are only common cards, in `sumAlone`.
template <class Rows, class Fill>
static void showCards(const Rows* rows, int32_t total, const Ref<SceneObject>& section,
                      const std::vector<Ref<UIRewardCardInfo>>& cards, const Ref<UIRewardCardInfo>& sum,
                      const Ref<UIRewardCardInfo>& sumAlone, Fill fill) {
    // Without rows the whole section disappears, so the entries inside it can keep their old
    // contents.
    SafeSetActive(section, rows && !rows->empty());
    if (!rows || rows->empty()) return;
    size_t shown = 0;
    // Runs backwards, so the rows must be sorted by rising rarity. For rows of rarity 1, 2, 3 and
    // 4 where rarity 3 has the amounts 0 and 0, cards[0] shows rarity 4, cards[1] shows rarity 2,
    // and the remaining entries are hidden. If there are more rows than entries, the least rare
    // ones are dropped.
    for (size_t i = rows->size(); i > 0 && shown < cards.size(); --i) {
        const auto& row = *(*rows)[i - 1];
        if (row.Rarity <= 1 || (row.MinAmount < 1 && row.MaxAmount < 1)) continue;
        SafeSetActive(cards[shown], true);
        if (cards[shown]) fill(*cards[shown], row.Rarity, row.MinAmount, row.MaxAmount);
        ++shown;
    }
    for (size_t i = shown; i < cards.size(); ++i) SafeSetActive(cards[i], false);
    SafeSetActive(sum, shown > 0);
    SafeSetActive(sumAlone, shown == 0);
    const Ref<UIRewardCardInfo>& all = shown > 0 ? sum : sumAlone;
    // Rarity 0 stands for the total here. Its bonus is rounded from the total and not added up
    // from the rows: at 0.25, two rows of 2 cards show a bonus of 1 each, yet their total of 4
    // shows 1 as well.
    if (all) fill(*all, 0, total, total);
}

static void showAmount(const Ref<SceneObject>& entry, const Ref<UILabel>& label, int32_t min, int32_t max) {
    SafeSetActive(entry, min > 0 || max > 0);
    SafeText(label, UIUtility::RangeText(min, max, " ~ "));
}

static float divisionBonus() {
    const auto* row = RankingManager::Instance()->GetMyWinPointDivision();
    // The table holds percent, so 25 becomes 0.25. A player without a division gets 0, which hides
    // the bonus on all cards.
    return row ? static_cast<float>(row->DivisionBonusValue) / 100 : 0;
}

bool PanelPopupChestInfo::SetChestInfo(int32_t chestID, int32_t unlockStage) {
    const DataManager& data = DataManager::Instance();
    const CRefChest* chest = data.GetChestRef(chestID);
    const auto* contents =
        chest ? data.GetVariationPerStageGroupRef(chest->VariationPerStageGroupID, unlockStage) : nullptr;
    // The stored IDs and the widgets are touched only after this check, which show() relies on.
    if (!contents) return false;
    m_chestID = chestID;
    m_unlockStage = unlockStage;
    std::string name = Localize(chest->Name);
    if (unlockStage > 0) name += " - " + LocalizeFormat("Stage_Num", unlockStage);
    if (m_ChestInfo) m_ChestInfo->SetChestInfo(chest->IconID, name);

    int min = 0, max = 0;
    data.GetChestCoinGroup(contents->CoinGroupID, min, max);
    showAmount(m_objCoin, m_lableCoin, min, max);
    data.GetChestCashGroup(contents->CashGroupID, min, max);
    showAmount(m_objCash, m_labelCash, min, max);
    showAmount(m_objItem, m_labelItem, contents->ItemAmount, contents->ItemAmount);

    const CReferenceManager& tables = CReferenceManager::Instance();
    const float bonus = divisionBonus();
    showCards(tables.FindRefLureCardAmountGroup(contents->LureCardAmountGroupID), contents->LureCardTotalAmount,
              m_objAnimalLure, m_listLureCards, m_LureCardInfo, m_LureNoRareCardInfo,
              [=](UIRewardCardInfo& card, int32_t rarity, int32_t least, int32_t most) {
                  card.SetRewardAnimalLureCardInfo(static_cast<EAnimalRarity>(rarity), least, most, bonus);
              });
    showCards(tables.FindRefBowCardAmountGroup(contents->BowCardAmountGroupID), contents->BowCardTotalAmount,
              m_objBowItem, m_listBowCards, m_BowCardInfo, m_BowNoRareCardInfo,
              [=](UIRewardCardInfo& card, int32_t rarity, int32_t least, int32_t most) {
                  card.SetRewardBowItemCardInfo(static_cast<EBowRarity>(rarity), least, most, bonus);
              });
    // Must come after the entries above were switched on or off, or the grids would be laid out
    // for the previous chest.
    for (const auto& grid : {m_gridReward, m_gridLure, m_gridBow, m_gridLureAndBow})
        if (grid) grid->Reposition();
    if (m_scvLure) m_scvLure->ResetPosition();
    return true;
}

// --- buttons ---

void PanelPopupChestInfo::SetUIButton() {
    const auto& chest = m_CurrVictoryChestInfo;
    // show() is never given both a won chest and a product, so exactly one group appears: OK for
    // mere information, the purchase for a product, or the buttons for a won chest.
    SafeSetActive(m_btnCenterOK, !chest && !m_product);
    SafeSetActive(m_btnCenterOpenNow, m_product != nullptr);
    SafeSetActive(m_objUnlockTime, chest != nullptr);
    SafeSetActive(m_objVictoryChestButton, chest != nullptr);
    if (m_product && m_btnCenterOpenNow)
        m_btnCenterOpenNow->SetCostButton(m_product, [this](ECostType, int) {
            // Tied to whileOpen(), since the purchase may finish after the player has closed the
            // popup.
            ShopManager::PurchaseProduct(*m_product, {whileOpen(), [this] { Out(); }});
        });
    // Refresh() can run many times while the popup is open. The old countdown has to end first, or
    // it would go on overwriting the time and price of a chest.
    m_TimeUpdateCoroutine.clear();
    if (!chest) return;

    const bool isWaiting = chest->OpenType == OpenType::Lock || chest->OpenType == OpenType::Queue;
    // If this chest is still waiting, the one that is unlocking must be another. Of the three
    // buttons below, a waiting chest therefore shows exactly one: start if nothing is unlocking,
    // queue with the pass, or the notice without it.
    const bool isOtherUnlocking = isWaiting && ChestManager::Instance()->IsUnlockingChest();
    const bool hasPass = QuestManager::Instance()->IsHaveQuestProPass();
    const bool isReserved = chest->ChestInfo->IsOpenReserved;
    SafeSetActive(m_btnRightStartUnlocking, isWaiting && !isOtherUnlocking);
    SafeSetActive(m_btnNotiAlreadyUnlocking, isOtherUnlocking && !hasPass);
    SafeSetActive(m_btnQueue, isOtherUnlocking && hasPass);
    SafeSetActive(m_objQueued, isReserved);
    SafeSetActive(m_objUnlockQueue, !isReserved);
    SafeSetActive(m_btnNotiSppedUpNot, chest->OpenType == OpenType::Unlocking);
    if (isWaiting) {
        // Time and price stand still while the chest waits, so they are written once; otherwise
        // countDown() writes them every frame.
        SafeText(m_labelUnlockTime, UIUtility::GetTimeString(chest->OpenTotalSec()));
        showPrice(chest->OpenTotalCost());
    } else {
        m_TimeUpdateCoroutine.play(this, countDown());
    }
    const bool isLesson =
        chest->IsTutorialChest && AccountManager::Instance().ValidCheckTutorial(ETutorialStep::ChestOpen, false);
    // Left out while another chest is unlocking, because the start button that the lesson points
    // at is hidden then. The countdown must already have been started above, since the lesson
    // takes a countdown that is not running for a finished one.
    if (isLesson && !isOtherUnlocking) m_TutorialCoroutine.play(this, TutorialCoroutine(!isWaiting));
}

// The price falls while the chest unlocks. The server charges the price at the time when the request arrives, which is
// never more than the price shown.
void PanelPopupChestInfo::showPrice(int32_t cash) {
    if (m_btnLeftOpenNow)
        m_btnLeftOpenNow->SetCostButton(ECostType::Cash, cash, [this](ECostType type, int cost) {
            if (!m_CurrVictoryChestInfo) return;
            // The slot is copied because the payment may be confirmed later, when OnOut has
            // already cleared the chest.
            PayOrNotice(type, cost, [slot = m_CurrVictoryChestInfo->Slot()] {
                ServerRequests::SendOpenVictoryChestReq(slot, true);
            });
        });
}

Routine PanelPopupChestInfo::countDown() {
    // A copy of the pointer keeps the chest alive for this routine, even if the member is cleared
    // or replaced.
    const auto chest = m_CurrVictoryChestInfo;
    // The body runs at least once, so a chest whose time is already over still gets its final time
    // and a price of 0.
    for (bool isOver = false; !isOver; co_await nextFrame()) {
        const TimeSpan remaining = UIUtility::TimeUntil(chest->UnlockTime);
        isOver = remaining <= TimeSpan{};
        SafeText(m_labelUnlockTime, UIUtility::GetTimeString(remaining));
        showPrice(isOver ? 0 : ChestManager::CalculateCash(chest.get()));
    }
    SafeSetActive(m_btnNotiSppedUpNot, false);
}

// Leads the player through opening the first chest: points at the button that starts the unlocking or, if that is under
// way (isOpenNow), waits for its end and then points at the button that opens the chest.
Routine PanelPopupChestInfo::TutorialCoroutine(bool isOpenNow) {
    using Mark = CommonDefine::TutorialStep;
    // Waits until the popup has stopped moving before it points at a button.
    PanelPopupTutorial::PlayTutorial();
    while (IsInOrOutAnimationPlaying()) co_await nextFrame();
    if (!isOpenNow) co_return PanelPopupTutorial::SetTutorialTarget(m_btnRightStartUnlocking.get(), Mark::ChestOpen);
    PanelPopupTutorial::SetTutorialTarget(Target(m_labelUnlockTime).object(), Mark::ChestOpenWait);
    while (m_TimeUpdateCoroutine.isRunning()) co_await nextFrame();
    PanelPopupTutorial::SetTutorialTarget(Target(m_btnLeftOpenNow).object(), Mark::ChestOpenNow);
}

}  // namespace archery
