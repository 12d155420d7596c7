/*
 * Fills the rows of the country, bow, mastery and character lists. Each UpdateData takes a table
 * row, looks up the account's entry for the same ID and combines the two; a missing entry is a
 * normal case and stands for something not owned yet. Every widget is written on each call,
 * switched off as well as on, so a row object can be filled again for another item without keeping
 * marks of the last one.
 */
#include "pages/gear/EquipSlots.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/cards/UpgradeStep.h"
#include "player/account/AccountManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotCountryInfo);
REGISTER_COMPONENT(UISlotBowInfo);
REGISTER_COMPONENT(UISlotBowMastreryInfo);
REGISTER_COMPONENT(UISlotCharacterInfo);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

static void showFlag(const Ref<UITexture>& widget, const CRefCountry& country) {
    if (widget) widget->mainTexture = ResourceManager::GetFlag(country.CountryAssetID);
}

// A country opens with the first bow of it; until then one can look around there.
void UISlotCountryInfo::UpdateData(const CRefCountry& country, bool isSelect) {
    const auto mastery = AccountManager::Instance().GetBowMasteryEquipItem(country.CountryID);
    SafeSetActive(m_objLock, !mastery || mastery->Level() <= 0);
    SafeSetActive(m_objSelect, isSelect);
    SafeText(m_labelCountry, Localize(country.CountryName));
    showFlag(m_texCountry, country);
}

void UISlotBowInfo::UpdateData(const CRefBow& bow, bool isSelect) {
    const auto own = AccountManager::Instance().GetBowEquipment(bow.BowID);
    // Without an entry the bow is shown with rank 0, level 0 and an amount of 0, and the upgrade
    // step is worked out from the same values.
    const int32_t level = own ? own->Level() : 0;
    const bool isEquipped = own && own->IsAttach;
    const auto rarity = static_cast<EBowRarity>(bow.Rarity);
    CommonDefine::SetBowRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    SafeText(m_labelName, Localize(bow.Name));
    SafeText(m_labelRank, UIUtility::GetNumberChange(own ? own->Rank() : 0));
    SafeText(m_labelLevel, UIUtility::GetNumberChange(level));
    m_icon.Show(m_texItem, bow.IconID, ResourceManager::GetBowIcon);

    // One step object feeds the card count, the bar and the upgrade mark, so the three agree with
    // each other.
    const BowStep step = StepOf(bow, level, own ? own->Amount : 0);
    ShowCards(m_labelCardAmount, m_pbLevel, step.Cards, step.Needed());
    SafeSetActive(m_objUpgrade, step.IsReady());
    SafeSetActive(m_objEquipped, isEquipped);
    // An equipped bow is never shown as locked, whatever IsCompletion says. Any other bow needs an
    // entry that is complete.
    SafeSetActive(m_objLock, !isEquipped && !(own && own->IsCompletion()));
    SafeSetActive(m_objSelect, isSelect);
    // Selecting a row hides its new mark at once, even while IsNew is still set.
    SafeSetActive(m_objNew, own && own->IsNew && !isSelect);
}

void UISlotBowMastreryInfo::UpdateData(const CRefCountry& country) {
    const DataManager& data = DataManager::Instance();
    const auto own = AccountManager::Instance().GetBowMasteryEquipItem(country.CountryID);
    // A country without an entry is shown at mastery level 1, not 0, so that the lookup of the
    // next level asks for level 2.
    const int32_t level = own ? own->Level() : 1;
    const auto* current = data.GetBowMasteryLevelGroupRef(country.BowMasteryID, level);
    const auto* next = data.GetBowMasteryLevelGroupRef(country.BowMasteryID, level + 1);
    // The experience between two levels is the difference of their requirements: with 300 for this
    // level and 500 for the next, span is 200. If there is no next level it is 0; if only the
    // current one is missing, its requirement counts as 0.
    const int32_t span = next ? next->BowMasteryEXPRequired - (current ? current->BowMasteryEXPRequired : 0) : 0;
    showFlag(m_texCountry, country);
    SafeText(m_labelCountryBenefit,
             LocalizeUtility::LocalizeFormat(
                 "Bow_CountryBenefit", Localize(country.CountryName),
                 UIUtility::GetNumberChange(own ? own->DamageMultiplierBowMastery() * 100 : 0, "0.##")));
    SafeText(m_labelLevel, UIUtility::GetNumberChange(level));
    const int32_t exp = own ? own->Exp() : 0;
    ShowCards(m_labelExp, m_pbLevel, exp, span);
    // Has to follow ShowCards, which is given the same label: the text set last is the one that
    // stays, here for example "50/200".
    SafeText(m_labelExp, UIUtility::GetNumberChange(exp) + "/" + UIUtility::GetNumberChange(span));
}

void UISlotCharacterInfo::UpdateData(const CRefCharacter& character, bool isSelect) {
    const auto own = AccountManager::Instance().GetCharacterEquipItem(character.CharacterID);
    const auto rarity = static_cast<ECharacterRarity>(character.Rarity);
    if (m_texCharacter) m_texCharacter->mainTexture = ResourceManager::GetCharacterIcon(character.IconID);
    SafeText(m_labelName, Localize(character.Name));
    CommonDefine::SetCharacterRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityIcon(m_sprRarity.get(), enumName(rarity));
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    SafeSetActive(m_objSelect, isSelect);
    SafeSetActive(m_objEquipped, own && own->IsAttach);
    // An entry that is not complete leaves the character locked, the same as no entry.
    SafeSetActive(m_objLock, !own || !own->IsCompletion());
    SafeSetActive(m_objNew, own && own->IsNew && !isSelect);
}

}  // namespace archery
