/*
 * Shows the daily cards as tiles, with the name and stats of the first bow among them and the time
 * until the next cards. The account's product list drives everything: its order decides which tile
 * gets which card and which bow is presented. Activate fills the section and then calls ShowTime,
 * which also decides whether the server must be asked for new cards.
 */
#include "pages/shop/CardsTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/shop/PanelPopupCurationInfo.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectShopCardItem);
REGISTER_COMPONENT(UIObjectSection_Card);

using namespace GameObjectUtility;

// --- a tile ---

bool UIObjectShopCardItem::SetData(const CCardCurationProductInfo& card) {
    // Comes first because its result tells whether the design tables know the card; the lines
    // below rely on that.
    if (!CurationCard{scriptAnimal, scriptBow, gaugeAnimalGained, objNewDisplay}.Show(card)) return false;
    SafeSetActive(objRootCard, !card.IsPurchased);
    SafeSetActive(objRootNone, card.IsPurchased);
    // A bought card shows no "new" mark, even if CurationCard::Show has just set it.
    if (card.IsPurchased) SafeSetActive(objNewDisplay, false);
    const bool isBow = card.CurationType == ECardCurationType::BowCard;
    if (texBackground)
        texBackground->mainTexture =
            ResourceManager::GetEquipCardBackImage(isBow ? "TextureCardBow" : "TextureCardAniamal");
    SafeTextFormat(labelAmount, "x{0}", card.CardAmount);
    // The price button and the detail button share this action: both only open the popup, where
    // the purchase is confirmed.
    const auto open = [slot = card.Slot] { PanelPopupCurationInfo::Show(slot); };
    if (scriptBtn) scriptBtn->SetCostButton(card.CostType, card.CostAmount, [open](ECostType, int) { open(); });
    SafeSetClickEvent(btnDetail, open);
    return true;
}

// --- the section ---

bool UIObjectSection_Card::Activate(const ShopChunks&) {
    const auto& cards = AccountManager::Instance().CurationProducts();
    // Tiles beyond the end of the list, and those whose SetData fails, are hidden. A failed card
    // leaves a gap, since later cards keep their index.
    for (size_t i = 0; i < scriptCardItems.size(); ++i)
        SafeSetActive(scriptCardItems[i],
                      i < cards.size() && scriptCardItems[i] && scriptCardItems[i]->SetData(*cards[i]));
    showBow();
    ShowTime();
    return !cards.empty();
}

void UIObjectSection_Card::showBow() {
    for (const auto& card : AccountManager::Instance().CurationProducts()) {
        const CRefBow* bow = card->CurationType == ECardCurationType::BowCard
                                 ? DataManager::Instance().GetBowRef(card->ItemID)
                                 : nullptr;
        // Skips animals, and bows without a row in the tables.
        if (!bow) continue;
        const auto own = AccountManager::Instance().GetBowEquipment(card->ItemID);
        const BowStep step = StepOf(*bow);
        SafeText(labelBowName, LocalizeUtility::Localize(bow->Name));
        if (scriptBowUpgrade && step.Current)
            scriptBowUpgrade->SetBowUpgradeInfo(*step.Current, step.Next, nullptr, nullptr, bow->Zoom);
        return;
    }
}

void UIObjectSection_Card::ShowTime() {
    const std::string remaining =
        UIUtility::GetTimeString(static_cast<double>(AccountManager::Instance().GetCurationRemainTime()));
    // The text is written to tiles with unsold cards too; it appears once objRootNone is shown.
    for (const auto& item : scriptCardItems)
        if (item) SafeText(item->labelNoneDesc, LocalizeUtility::LocalizeFormat("Shop_NextCards", remaining));
    if (!AccountManager::Instance().IsValidCurations())
        ResetCuration();
    else
        m_retryDelay = {};
}

// Asks the server for new cards. As long as it has none, the requests become less and less frequent.
void UIObjectSection_Card::ResetCuration() {
    const DateTime now = CNetworkManager::Instance().ServerTime();
    // A delay of zero means that no request has been made since the cards were last valid, so
    // m_nextRequest is not consulted then.
    if (m_retryDelay > TimeSpan{} && now < m_nextRequest) return;
    m_retryDelay = std::max(TimeSpan::seconds(30), m_retryDelay + m_retryDelay);
    m_nextRequest = now + m_retryDelay;
    ServerRequests::SendResetCardCurationReq();
}

}  // namespace archery
