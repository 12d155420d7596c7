/*
 * Shows one daily card in detail and sends its purchase request. Show looks the card up by slot,
 * fills the panel and then opens it. The panel keeps its own copy of the card and compares it with
 * the account's current data when new cards arrive and again when the player taps to buy. A
 * successful answer from the server closes it, as does finding that the card has changed.
 */
#include "pages/shop/PanelPopupCurationInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/Payment.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupCurationInfo).madeFrom("UI/PanelPopupShopCardInfo");

using namespace GameObjectUtility;

void PanelPopupCurationInfo::Show(uint8_t slot) {
    auto* panel = PrefabManager::panel<PanelPopupCurationInfo>();
    const CCardCurationProductInfo* card = AccountManager::Instance().GetCurationData(slot);
    // The slot may be empty, or its card already bought; the popup then does not open.
    if (!panel || !card || card->IsPurchased) return;
    panel->SetData(*card);
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupCurationInfo::awake() {
    SafeSetClickEvent(btnExit, [this] { OnBackButton(); });
}

// Closes when the card has been bought or replaced by another one.
void PanelPopupCurationInfo::OnIn(bool) {
    CNetworkManager& network = CNetworkManager::Instance();
    // After a failed purchase the popup stays open.
    network.PurchaseCardCurationProductAckEvent.add(whileOpen(), [this](const auto& ack) {
        if (ack->ErrorCode == EErrorCode::SUCCESS) Out();
    });
    // New data alone is no reason to close: if the slot still holds the same card at the same
    // price, the popup stays.
    network.ResetCardCurationAckEvent.add(whileOpen(), [this](const auto&) {
        if (!isStillOffered()) Out();
    });
}

void PanelPopupCurationInfo::SetData(const CCardCurationProductInfo& card) {
    // A copy, because the account's data can change while the popup is open, and isStillOffered
    // needs the card as the player saw it.
    m_shown = card;
    CurationCard{scriptAnimal, scriptBow, gaugeAddLevel, objNew}.Show(card);
    SafeTextFormat(labelAmount, "x{0}", card.CardAmount);
    if (scriptBtn)
        scriptBtn->SetCostButton(card.CostType, card.CostAmount,
                                 [this](ECostType type, int cost) { OnClickBuy(type, cost); });
    const bool isBow = card.CurationType == ECardCurationType::BowCard;
    SafeSetActive(objRootBowUpgrade, isBow);
    SafeSetActive(objRootLureUpgrade, !isBow);

    const DataManager& data = DataManager::Instance();
    const auto markReady = [&](const auto& step, bool isOwned) {
        // The mark needs an owned item with a next level. If 4 cards are missing, an amount of 5
        // shows it and an amount of 3 does not.
        SafeSetActive(objUpgradable, isOwned && step.Next && step.Missing() <= card.CardAmount);
    };
    if (const CRefBow* bow = isBow ? data.GetBowRef(card.ItemID) : nullptr) {
        const auto own = AccountManager::Instance().GetBowEquipment(card.ItemID);
        const BowStep step = StepOf(*bow);
        markReady(step, own != nullptr);
        // A bow that the player does not own is shown with the bonuses of rank 0.
        if (scriptBowUpgrade && step.Current)
            scriptBowUpgrade->SetBowUpgradeInfo(*step.Current, step.Next,
                                                data.GetBowRankGroupRef(bow->RankGroupID, own ? own->Rank() : 0),
                                                nullptr, bow->Zoom);
    } else if (const CRefAnimal* animal = data.GetAnimalRef(card.ItemID)) {
        const auto own = AccountManager::Instance().GetAnimalLureEquipItem(card.ItemID);
        const LureStep step = StepOf(*animal);
        markReady(step, own != nullptr);
        for (const auto& line : scriptUpgrades)
            if (line && step.Current) line->SetUpgradeInfo(*step.Current, step.Next);
    }
}

// A purchase request contains only the slot: checks that the slot still holds the card that is shown.
bool PanelPopupCurationInfo::isStillOffered() const {
    const CCardCurationProductInfo* now = AccountManager::Instance().GetCurationData(m_shown.Slot);
    // The slot is the key of the lookup, so it is not compared. The price is: the same card at a
    // different cost counts as another offer, so the player does not pay an amount that was not
    // shown.
    return now && !now->IsPurchased && AccountManager::Instance().IsValidCurations() &&
           std::tie(now->CurationType, now->ItemID, now->CardAmount, now->CostType, now->CostAmount) ==
               std::tie(m_shown.CurationType, m_shown.ItemID, m_shown.CardAmount, m_shown.CostType, m_shown.CostAmount);
}

void PanelPopupCurationInfo::OnClickBuy(ECostType type, int cost) {
    // Checked again at the tap, since the cards can expire without any message from the server
    // that would have closed the popup.
    if (!isStillOffered()) return Out();
    // The request is passed on as a callback and takes the slot from the copy. The popup closes on
    // success through the handler in OnIn.
    PayOrNotice(type, cost, [this] { ServerRequests::SendPurchaseCardCurationProductReq(m_shown.Slot); },
                {whileOpen(), [this] { Out(); }});
}

}  // namespace archery
