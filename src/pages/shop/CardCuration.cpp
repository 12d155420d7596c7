/*
 * Fills the shop section, its tiles and the small bow and animal cards from the account's daily
 * products and the design tables. Activate gives each tile the product at the same index; the tile
 * passes it to CurationCard, which picks the bow or animal branch and computes the gauge. Tiles do
 * not buy anything themselves: a tap opens the popup for the card's slot. ShowTime refreshes the
 * countdown and, once the cards are no longer valid, requests others at growing intervals.
 */
#include "pages/shop/CardCuration.h"

#include "engine/object/ComponentRegistry.h"
#include "pages/shop/PanelPopupCurationInfo.h"
#include "player/server/ServerRequests.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIBaseBowInfo);
REGISTER_COMPONENT(UIBaseAnimalInfo);
REGISTER_COMPONENT(UIObjectShopCardItem);
REGISTER_COMPONENT(UIObjectSection_Card);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

// --- a card ---

template <class Row, class Step>
void UIBaseCardInfo::showCard(const Row& row, const Step& step, std::string_view rarity) {
    // Bow and animal types differ but share these member names, hence the template. Their rarities
    // are two separate enums, so the caller passes the rarity as a name.
    SafeText(labelName, Localize(row.Name));
    SafeText(labelLevel, std::to_string(step.Level));
    ShowCards(labelLevelCount, GaugeLevel, step.Cards, step.Needed());
    CommonDefine::SetRarityIcon(sprClass.get(), rarity);
}

void UIBaseBowInfo::SetBowInfo(const CRefBow& bow, const BowStep& step) {
    const auto rarity = static_cast<EBowRarity>(bow.Rarity);
    showCard(bow, step, enumName(rarity));
    m_icon.Show(texItem, bow.IconID, ResourceManager::GetBowIcon);
    CommonDefine::SetBowRarity(labelClass.get(), rarity, false);
}

void UIBaseAnimalInfo::SetAnimalInfo(const CRefAnimal& animal, const LureStep& step) {
    const auto rarity = static_cast<EAnimalRarity>(animal.Rarity);
    showCard(animal, step, enumName(rarity));
    m_icon.Show(texAnimal, animal.IconID, ResourceManager::GetAnimalIcon);
    CommonDefine::SetAnimalRarity(labelClass.get(), rarity, false);
}

bool CurationCard::Show(const CCardCurationProductInfo& card) const {
    const DataManager& data = DataManager::Instance();
    const AccountManager& account = AccountManager::Instance();
    const bool isBow = card.CurationType == ECardCurationType::BowCard;
    SafeSetActive(bow, isBow);
    SafeSetActive(animal, !isBow);
    // Shared by both branches, whose steps have different types. The gauge shows the progress
    // after a purchase: 3 cards plus 5 bought, with 10 needed, gives 0.8; 3 plus 10 would give 1.3
    // and is capped at 1. If nothing is needed, it stays at 0, which also avoids dividing by zero.
    const auto showGain = [&](const auto& step, bool isOwned) {
        SafeSetActive(isNew, !isOwned);
        const float needed = static_cast<float>(step.Needed());
        if (gained)
            gained->setValue(needed > 0 ? std::min(static_cast<float>(step.Cards + card.CardAmount) / needed, 1.0f)
                                        : 0);
    };
    // The type decides which table is searched, so an animal's ID is not looked up among the bows,
    // nor a bow's among the animals.
    if (const CRefBow* row = isBow ? data.GetBowRef(card.ItemID) : nullptr) {
        const auto own = account.GetBowEquipment(card.ItemID);
        const BowStep step = StepOf(*row);
        if (bow) bow->SetBowInfo(*row, step);
        showGain(step, own != nullptr);
        return true;
    }
    if (const CRefAnimal* row = isBow ? nullptr : data.GetAnimalRef(card.ItemID)) {
        const auto own = account.GetAnimalLureEquipItem(card.ItemID);
        const LureStep step = StepOf(*row);
        if (animal) animal->SetAnimalInfo(*row, step);
        showGain(step, own != nullptr);
        return true;
    }
    return false;
}

// --- its tile ---

bool UIObjectShopCardItem::SetData(const CCardCurationProductInfo& card) {
    // An unknown card stops here, before the rest of the tile is touched; Activate then hides the
    // tile.
    if (!CurationCard{scriptAnimal, scriptBow, gaugeAnimalGained, objNewDisplay}.Show(card)) return false;
    SafeSetActive(objRootCard, !card.IsPurchased);
    SafeSetActive(objRootNone, card.IsPurchased);
    // Must follow CurationCard::Show, which turns this mark on for an item that the player does
    // not own.
    if (card.IsPurchased) SafeSetActive(objNewDisplay, false);
    const bool isBow = card.CurationType == ECardCurationType::BowCard;
    if (texBackground)
        texBackground->mainTexture =
            ResourceManager::GetEquipCardBackImage(isBow ? "TextureCardBow" : "TextureCardAniamal");
    SafeTextFormat(labelAmount, "x{0}", card.CardAmount);
    // Captures the slot rather than the card, because the popup looks the card up again when it
    // opens.
    const auto open = [slot = card.Slot] { PanelPopupCurationInfo::Show(slot); };
    if (scriptBtn) scriptBtn->SetCostButton(card.CostType, card.CostAmount, [open](ECostType, int) { open(); });
    SafeSetClickEvent(btnDetail, open);
    return true;
}

// --- all of the day ---

bool UIObjectSection_Card::Activate(const ShopChunks&) {
    const auto& cards = AccountManager::Instance().CurationProducts();
    // The order of the conditions matters: the index is checked before cards[i] is read, and the
    // tile before SetData is called. With 3 cards and 4 tiles, the last tile is hidden.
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
        if (!bow) continue;
        const auto own = AccountManager::Instance().GetBowEquipment(card->ItemID);
        const BowStep step = StepOf(*bow);
        SafeText(labelBowName, Localize(bow->Name));
        // Without a current step there are no stats to show, so only the name is set.
        if (scriptBowUpgrade && step.Current)
            scriptBowUpgrade->SetBowUpgradeInfo(*step.Current, step.Next, nullptr, nullptr, bow->Zoom);
        return;
    }
}

void UIObjectSection_Card::ShowTime() {
    const std::string remaining =
        UIUtility::GetTimeString(static_cast<double>(AccountManager::Instance().GetCurationRemainTime()));
    for (const auto& item : scriptCardItems)
        if (item) SafeText(item->labelNoneDesc, LocalizeUtility::LocalizeFormat("Shop_NextCards", remaining));
    // Valid cards reset the delay, so the next time they run out the first request goes out at
    // once.
    if (!AccountManager::Instance().IsValidCurations())
        ResetCuration();
    else
        m_patience = {};
}

// A server that has none yet is asked again, but less and less often.
void UIObjectSection_Card::ResetCuration() {
    const DateTime now = CNetworkManager::Instance().ServerTime();
    if (m_patience > TimeSpan{} && now < m_nextRequest) return;
    // The pause starts at 30 seconds and doubles with each request: 30, 60, 120 and so on.
    m_patience = std::max(TimeSpan::seconds(30), m_patience + m_patience);
    m_nextRequest = now + m_patience;
    ServerRequests::SendResetCardCurationReq();
}

}  // namespace archery
