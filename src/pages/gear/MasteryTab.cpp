/*
 * Shows a list of the countries with the player's mastery level, experience and damage bonus for
 * each. Nothing can be selected here, so the tab keeps no state of its own: Awake sets how a row
 * is filled, Open places the list at the current country, and Refresh fills the visible rows again
 * from the account.
 */
#include "pages/gear/MasteryTab.h"

#include "assets/ResourceManager.h"
#include "backdrop/CostumeManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/cards/UpgradeStep.h"
#include "pages/gear/PanelEquip.h"
#include "player/account/AccountManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotBowMastreryInfo);

using namespace GameObjectUtility;

void MasteryTab::Awake() {
    if (!page.m_wrapBowMastery) return;
    // The last parameter is the position in the country table, and the one before it is not
    // needed. An index without a country, or an object without the row component, is left as it
    // is.
    page.m_wrapBowMastery->onInitializeItem = [](SceneObject* go, int, int index) {
        auto* slot = go->getComponent<UISlotBowMastreryInfo>();
        const CRefCountry* row = DataManager::Instance().GetCountryIndex(index);
        if (slot && row) slot->UpdateData(*row);
    };
}

void MasteryTab::Open() {
    CostumeManager::Instance()->HideCostumePlayer();
    // The panel is brought to its current size before the list is placed in it, since the list's
    // layout depends on the panel.
    if (page.panelBowMastery && page.panelBowMastery->isAnchored()) page.panelBowMastery->UpdateAnchors();
    const DataManager& data = DataManager::Instance();
    if (page.m_wrapBowMastery)
        page.m_wrapBowMastery->ResetContents(data.GetCountryCount(),
                                             data.GetCountryIndexNumber(AccountManager::Instance().CurrCountryID()),
                                             WrapContentMoveTypes::LeftorTop);
}

void MasteryTab::Refresh() {
    if (page.m_wrapBowMastery) page.m_wrapBowMastery->UpdateItemForRefresh();
}

void MasteryTab::Close() {
    AccountManager::Instance().UpdateNewItem(CommonDefine::EquipTypes::BowMastery);
}

void MasteryTab::Forget() {
    // With no selection to reset, only the scroll position is put back.
    if (page.scrollBowMastery) page.scrollBowMastery->ResetPosition();
}

void UISlotBowMastreryInfo::UpdateData(const CRefCountry& country) {
    const DataManager& data = DataManager::Instance();
    const auto own = AccountManager::Instance().GetBowMasteryEquipItem(country.CountryID);
    // A country without a mastery entry appears as level 1 with 0 experience and a bonus of 0.
    const int32_t level = own ? own->Level() : 1;
    const auto* current = data.GetBowMasteryLevelGroupRef(country.BowMasteryID, level);
    const auto* next = data.GetBowMasteryLevelGroupRef(country.BowMasteryID, level + 1);
    // What this level takes from start to end. Requirements of 100 and 250 give 150; at the top
    // level there is no next row and the span is 0.
    const int32_t span = next ? next->BowMasteryEXPRequired - (current ? current->BowMasteryEXPRequired : 0) : 0;
    if (m_texCountry) m_texCountry->mainTexture = ResourceManager::GetFlag(country.CountryAssetID);
    // The multiplier is turned into a percentage with at most two decimals: 0.125 becomes 12.5.
    SafeText(m_labelCountryBenefit,
             LocalizeUtility::LocalizeFormat(
                 "Bow_CountryBenefit", LocalizeUtility::Localize(country.CountryName),
                 UIUtility::GetNumberChange(own ? own->DamageMultiplierBowMastery() * 100 : 0, "0.##")));
    SafeText(m_labelLevel, UIUtility::GetNumberChange(level));
    const int32_t exp = own ? own->Exp() : 0;
    ShowCards(m_labelExp, m_pbLevel, exp, span);
    // Replaces whatever ShowCards wrote into the same label, so it must stay after that call.
    SafeText(m_labelExp, UIUtility::GetNumberChange(exp) + "/" + UIUtility::GetNumberChange(span));
}

}  // namespace archery
