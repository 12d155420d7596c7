/*
 * Shows the bows of one country, lets the player pick one, and equips or upgrades it. List rows
 * compare themselves with m_SelectCountryID and m_SelectBowID, and SetBowInfo() fills the detail
 * widgets for the chosen bow. A country change goes through ActiveBowSlot(), which finds a fitting
 * bow and resets the bow list, while a tap on a bow refreshes the rows in place. Both paths end by
 * handing the bow to the lobby. Awake() must come before Open(), since it tells the lists how to
 * fill their rows.
 */
#include "pages/gear/BowsTab.h"

#include "backdrop/CostumeManager.h"
#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/BowTables.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/bows/PanelPopupBowLevelUp.h"
#include "pages/cards/UpgradeStep.h"
#include "pages/gear/PanelEquip.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"
#include "ui/lists/RowFiller.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UISlotCountryInfo);
REGISTER_COMPONENT(UISlotBowInfo);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

void BowsTab::Choose(int32_t countryID, int32_t bowID) {
    m_SelectCountryID = countryID;
    m_SelectBowID = bowID;
}

void BowsTab::Awake() {
    // Static, so the row lambdas below can use it without capturing it.
    static const auto data = []() -> const DataManager& { return DataManager::Instance(); };
    FillRows<UISlotCountryInfo, CRefCountry>(
        page.m_wrapCountry, [](int index) { return data().GetCountryIndex(index); },
        [this](const CRefCountry& row) { return row.CountryID == m_SelectCountryID; },
        [this](const CRefCountry& row) { SelectCountrySlot(row.CountryID); });
    // The lambdas read the selected IDs when they are called. After a change of either ID the rows
    // are therefore out of date until the list is refreshed or reset.
    FillRows<UISlotBowInfo, CRefBow>(
        page.m_wrapBow, [this](int index) { return data().GetBowRefIndex(m_SelectCountryID, index); },
        [this](const CRefBow& row) { return row.BowID == m_SelectBowID; },
        [this](const CRefBow& row) { SelectBowSlot(row.BowID); });
    SafeSetClickEvent(page.m_btnUpgrade, [this] { OnClickUpgrade(); });
    SafeSetClickEvent(page.m_btnEquip, [this] { ServerRequests::SendAttachBowReq(m_SelectBowID); });
}

// --- the tab ---

void BowsTab::Open() {
    CostumeManager::Instance()->HideCostumePlayer();
    // The country has to be settled first: the scroll position of the country list and the choice
    // of the bow both depend on it.
    if (m_SelectCountryID == 0) m_SelectCountryID = AccountManager::Instance().CurrCountryID();
    const DataManager& data = DataManager::Instance();
    if (page.m_wrapCountry)
        page.m_wrapCountry->ResetContents(data.GetCountryCount(), data.GetCountryIndexNumber(m_SelectCountryID));
    LobbyManager::Instance()->SetVisibleBow(true);
    ActiveBowSlot();
}

void BowsTab::Refresh() {
    if (page.m_wrapCountry) page.m_wrapCountry->UpdateItemForRefresh();
    RefreshBowInfo();
}

void BowsTab::Turn(float degrees) {
    LobbyManager::Instance()->RotationBow(degrees);
}

void BowsTab::Close() {
    AccountManager::Instance().UpdateBowNewItem(m_SelectCountryID);
}

// --- choosing ---

void BowsTab::SelectCountrySlot(int32_t countryID) {
    if (countryID == m_SelectCountryID) return;
    // Must run before the assignment below, as it concerns the country being left. Close() does
    // the same for the country that is selected last.
    AccountManager::Instance().UpdateBowNewItem(m_SelectCountryID);
    m_SelectCountryID = countryID;
    if (page.m_wrapCountry) page.m_wrapCountry->UpdateItemForRefresh();
    ActiveBowSlot();
}

// Selects the requested bow, else the one equipped for this country, else the country's default bow.
void BowsTab::ActiveBowSlot() {
    const DataManager& data = DataManager::Instance();
    const CRefBow* chosen = data.GetBowRef(m_SelectBowID);
    // After a country change m_SelectBowID still names a bow of the former country, and this test
    // rejects it. For example, bow 12 of country 2 is dropped once country 3 is selected, and the
    // bow equipped for country 3 takes its place.
    if (!chosen || chosen->CountryID != m_SelectCountryID) {
        const auto equipped = AccountManager::Instance().GetEquippedBow(m_SelectCountryID);
        const CRefCountry* country = data.GetCountryRef(m_SelectCountryID);
        m_SelectBowID = equipped ? equipped->ItemID : country ? country->DefaultBowID : 0;
    }
    if (page.m_wrapBow)
        page.m_wrapBow->ResetContents(data.GetBowCount(m_SelectCountryID),
                                      data.GetBowIndexNumber(m_SelectCountryID, m_SelectBowID));
    SetBowInfo();
    LobbyManager::Instance()->CreateLobbyBow(m_SelectBowID);
}

void BowsTab::SelectBowSlot(int32_t bowID) {
    // A tap on the bow already shown stops here, so the lobby bow is not created again.
    if (bowID == m_SelectBowID) return;
    m_SelectBowID = bowID;
    RefreshBowInfo();
    LobbyManager::Instance()->CreateLobbyBow(bowID);
}

// --- the chosen bow ---

void BowsTab::RefreshBowInfo() {
    if (page.m_wrapBow) page.m_wrapBow->UpdateItemForRefresh();
    SetBowInfo();
}

void BowsTab::SetBowInfo() {
    const CRefBow* bow = DataManager::Instance().GetBowRef(m_SelectBowID);
    // Without a table row the widgets and m_UpgradeRequireAmount keep what they showed before.
    if (!bow) return;
    AccountManager::Instance().markSeen(CommonDefine::EquipTypes::Bow, m_SelectBowID);
    CommonDefine::SetBowRarity(page.m_labelRarity.get(), static_cast<EBowRarity>(bow->Rarity), true);
    SafeText(page.m_labelName, Localize(bow->Name));
    SafeText(page.m_labelDesc, Localize(bow->Desc));
    if (page.m_BowDetailInfo) page.m_BowDetailInfo->SetDetailBowInfo(*bow);

    const auto own = AccountManager::Instance().GetBowEquipment(m_SelectBowID);
    const BowStep step = StepOf(*bow);
    // Also guards step.Next, which is read below for the mastery experience. A bow that the player
    // does not have, or one without a next step, gets no upgrade button.
    const bool hasNext = own && step.Next;
    m_UpgradeRequireAmount = step.Missing();
    SafeSetActive(page.m_btnEquip, own && own->IsCompletion() && !own->IsAttach);
    SafeSetActive(page.m_btnUpgrade, hasNext);
    // The upgrade button stays visible when cards are missing, so that a tap can explain why. With
    // 3 cards missing this mark appears and OnClickUpgrade() shows the tooltip; with 0 the mark is
    // hidden and the level-up popup opens.
    SafeSetActive(page.m_objNoUpgrade, hasNext && m_UpgradeRequireAmount > 0);
    const int32_t mastery = hasNext ? step.Next->BowMasteryExp : 0;
    SafeSetActive(page.m_labelUpgradeExp, mastery > 0);
    SafeText(page.m_labelUpgradeExp, LocalizeFormat("Common_ExpAddNum", mastery));
    // Comes last, when it is settled which buttons are visible.
    if (page.m_gridBowKeys) page.m_gridBowKeys->Reposition();
}

void BowsTab::OnClickUpgrade() {
    if (m_UpgradeRequireAmount <= 0)
        PanelPopupBowLevelUp::PlayPopupBowLevelUp(m_SelectBowID, {.IsTopButtonClickAble = false});
    else
        ShowMissingCards(page.m_NoUpgradeToolTip, m_UpgradeRequireAmount);
}

// --- rows ---

// A country is locked until the player has a mastery level for its bows. Locked countries can be selected, too.
void UISlotCountryInfo::UpdateData(const CRefCountry& country, bool isSelect) {
    const auto mastery = AccountManager::Instance().GetBowMasteryEquipItem(country.CountryID);
    // No mastery entry and an entry at level 0 both count as locked.
    SafeSetActive(m_objLock, !mastery || mastery->Level() <= 0);
    SafeSetActive(m_objSelect, isSelect);
    SafeText(m_labelCountry, Localize(country.CountryName));
    if (m_texCountry) m_texCountry->mainTexture = ResourceManager::GetFlag(country.CountryAssetID);
}

void UISlotBowInfo::UpdateData(const CRefBow& bow, bool isSelect) {
    const auto own = AccountManager::Instance().GetBowEquipment(bow.BowID);
    // A bow the player does not have is drawn with level, rank and cards at 0.
    const int32_t level = own ? own->Level() : 0;
    const bool isEquipped = own && own->IsAttach;
    const auto rarity = static_cast<EBowRarity>(bow.Rarity);
    CommonDefine::SetBowRarity(m_labelRarity.get(), rarity, false);
    CommonDefine::SetRarityTexture(m_texBackRarity.get(), enumName(rarity));
    SafeText(m_labelName, Localize(bow.Name));
    SafeText(m_labelRank, UIUtility::GetNumberChange(own ? own->Rank() : 0));
    SafeText(m_labelLevel, UIUtility::GetNumberChange(level));
    m_icon.Show(m_texItem, bow.IconID, ResourceManager::GetBowIcon);

    const BowStep step = StepOf(bow, level, own ? own->Amount : 0);
    ShowCards(m_labelCardAmount, m_pbLevel, step.Cards, step.Needed());
    SafeSetActive(m_objUpgrade, step.IsReady());
    SafeSetActive(m_objEquipped, isEquipped);
    // An equipped bow never shows the lock, even if IsCompletion() is false. Otherwise the lock
    // disappears only for a bow that the player has and that is complete.
    SafeSetActive(m_objLock, !isEquipped && !(own && own->IsCompletion()));
    SafeSetActive(m_objSelect, isSelect);
    // BowsTab updates its rows before SetBowInfo() marks the chosen bow as seen, so IsNew can
    // still be set here. Testing isSelect hides the mark at once.
    SafeSetActive(m_objNew, own && own->IsNew && !isSelect);
}

}  // namespace archery
