/*
 * Lays out one item as a card. SetOpenCardInfo stores the item and its look, sets the widgets that
 * all items share and hides the special ones. For bows and animals, showBow or showAnimal then
 * looks up the table row and the player's own copy, and showStep adds level, card count and gauge.
 * The stored values serve later calls too: taps read them, and RefreshItem repeats the layout from
 * them.
 */
#include "pages/chests/UIOpenCardInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/bows/PanelPopupBowLevelUp.h"
#include "pages/lures/PanelPopupLureUpgrade.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/Motion.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIOpenCardInfo);

using namespace GameObjectUtility;

// The tutorial is about to teach the first upgrade of a lure, in the animal book. Until then, cards open no upgrades.
static bool isBeginner() {
    return AccountManager::Instance().ValidCheckTutorial(ETutorialStep::LureLevelUp, true);
}

void UIOpenCardInfo::awake() {
    SafeSetClickEvent(m_btnLevelUp, [this] { openLevelUp(); });
    SafeSetClickEvent(&object(), [this] {
        // One tap can do both: the upgrade is tried first, then the caller's own reaction runs.
        if (m_look.OpensLevelUp) openLevelUp();
        if (m_look.OnTap) m_look.OnTap();
    });
}

void UIOpenCardInfo::openLevelUp() const {
    const SubPage::Bar bar{.IsTopButtonClickAble = false, .level = UIPopupLevel::Middle};
    // showStep already hides the button for beginners, but a tap on the card itself also leads
    // here and checks only OpensLevelUp.
    if (isBeginner()) return;
    if (m_ItemType == EItemType::AnimalCard) PanelPopupLureUpgrade::PlayPopupAnimalLureLevelUp(m_ItemID, bar);
    if (m_ItemType == EItemType::BowCard) PanelPopupBowLevelUp::PlayPopupBowLevelUp(m_ItemID, bar);
}

// --- the card's content ---

void UIOpenCardInfo::SetOpenCardInfo(EItemType itemType, int32_t itemID, int32_t amount, const Look& look) {
    m_ItemType = itemType;
    m_ItemID = itemID;
    m_Amount = amount;
    m_look = look;
    // A growth still running for the previous item would go on writing its numbers into the gauge
    // of the new one.
    m_AmountDirectionCoroutine.clear();
    SafeSetPressable(&object(), look.OpensLevelUp || look.OnTap);
    const bool isMoney = itemType == EItemType::Coin || itemType == EItemType::Cash;
    const bool isCard = itemType == EItemType::BowCard || itemType == EItemType::AnimalCard;
    SafeText(m_labelItemName, LocalizeUtility::Localize(RewardManager::GetRewardItemInfo(itemType, itemID).Name));
    SafeText(m_labelItemAmount, (isMoney ? "" : "x") + UIUtility::GetNumberChange(amount));
    SafeSetActive(m_labelItemAmount, !isCard || !look.HidesCardAmount);
    for (const auto& part : {Target(m_labelRarity), Target(m_sprRarity), Target(m_objLevel), Target(m_texAnimalBowBg)})
        SafeSetActive(part, isCard);
    // Hidden for every item first, so that a reused card keeps nothing of the one before. If the
    // table has no row for a bow or an animal, showBow and showAnimal return early and these parts
    // stay hidden.
    for (const auto& part : {Target(m_texCountry), Target(m_btnLevelUp), Target(m_objNew), Target(m_objLevelUp),
                             Target(m_pbLevelGauge), Target(m_labelLevelCount)})
        SafeSetActive(part, false);
    if (itemType == EItemType::BowCard) showBow();
    if (itemType == EItemType::AnimalCard) showAnimal();

    for (const auto& widget : {m_texBow, m_texAnimal, m_texItem}) SafeSetActive(widget, widget == picture());
    RewardManager::ShowIcon(m_icon, picture(), itemType, itemID);
}

void UIOpenCardInfo::RefreshItem() {
    Look look = m_look;
    // The gain belongs to the first showing. Since SetOpenCardInfo stores this look, later
    // refreshes do not play the growth either.
    look.GrowsAfter = -1;
    SetOpenCardInfo(m_ItemType, m_ItemID, m_Amount, look);
}

const Ref<UITexture>& UIOpenCardInfo::picture() const {
    return m_ItemType == EItemType::BowCard ? m_texBow : m_ItemType == EItemType::AnimalCard ? m_texAnimal : m_texItem;
}

// --- bows and animals: the rarity colours the card's background, so not its text ---

void UIOpenCardInfo::showBow() {
    const CRefBow* bow = DataManager::Instance().GetBowRef(m_ItemID);
    if (!bow) return;
    const auto own = AccountManager::Instance().GetBowEquipment(m_ItemID);
    const auto rarity = static_cast<EBowRarity>(bow->Rarity);
    CommonDefine::SetBowRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityIcon(m_sprRarity.get(), enumName(rarity));
    CommonDefine::SetRarityTexture(m_texAnimalBowBg.get(), enumName(rarity));
    showFlag(bow->CountryID);
    // Marks a bow that the player does not own as well as an owned one whose IsNew is still set.
    SafeSetActive(m_objNew, !own || own->IsNew);
    showStep(StepOf(*bow), own != nullptr);
}

void UIOpenCardInfo::showAnimal() {
    const CRefAnimal* animal = DataManager::Instance().GetAnimalRef(m_ItemID);
    if (!animal) return;
    const auto own = AccountManager::Instance().GetAnimalLureEquipItem(m_ItemID);
    const auto rarity = static_cast<EAnimalRarity>(animal->Rarity);
    CommonDefine::SetAnimalRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityIcon(m_sprRarity.get(), enumName(rarity));
    CommonDefine::SetRarityTexture(m_texAnimalBowBg.get(), enumName(rarity));
    const CRefStage* stage = DataManager::Instance().GetStageRef(animal->LureStage);
    // An animal has no country of its own, so the flag comes from its lure stage. Without a stage
    // row the country is 0, and showFlag hides the flag if no country has that ID.
    showFlag(stage ? stage->CountryID : 0);
    SafeSetActive(m_objNew, !own || own->IsNew);
    showStep(StepOf(*animal), own != nullptr);
}

void UIOpenCardInfo::showFlag(int32_t countryID) {
    const CRefCountry* country = DataManager::Instance().GetCountryRef(countryID);
    SafeSetActive(m_texCountry, country != nullptr);
    if (country && m_texCountry) m_texCountry->mainTexture = ResourceManager::GetFlag(country->CountryAssetID);
}

// Serves bows and animals alike, whose upgrade rows differ in type. The button needs all four
// conditions: the item is owned, the look allows upgrades, the step is ready and the player is
// past the beginner check.
template <class Row>
void UIOpenCardInfo::showStep(const UpgradeStep<Row>& step, bool isOwned) {
    // An item not yet owned shows level 1 if it has no next step or that step costs less than 1.
    // With a cost of 100, step.Level is shown instead.
    const bool startsFree = !isOwned && (!step.Next || step.Next->CostAmount < 1);
    SafeText(m_labelLevel, std::to_string(startsFree ? 1 : step.Level));
    ShowCards(m_labelLevelCount, m_pbLevelGauge, step.Cards, step.Needed());
    ShowReadyMark(m_objLevelUp, step);
    SafeSetActive(m_btnLevelUp, isOwned && m_look.OpensLevelUp && step.IsReady() && !isBeginner());
    // The cards just gained are already part of step.Cards: with 12 cards, 5 of them new, the
    // gauge grows from 7 to 12. A total below the gained amount would give a negative start, so
    // nothing is played then.
    if (m_look.GrowsAfter >= 0 && step.Next && step.Cards >= m_Amount)
        m_AmountDirectionCoroutine.play(
            this, UIUtility::AmountAcquireDirectCoroutine(m_pbLevelGauge, m_labelLevelCount, step.Cards - m_Amount,
                                                          step.Cards, step.Needed(), 1, m_look.GrowsAfter, nullptr));
}

}  // namespace archery
