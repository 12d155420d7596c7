/*
 * Runs the bow lists of the equipment page: countries, the bows of the selected country, and the
 * mastery of each country. ActiveCountrySlot() starts the first two, and ActiveBowSlot() then
 * settles on a bow, fills the details through SetBowInfo() and hands the bow to the lobby. The
 * mastery list is separate and does not use the selection. awake() must run first, because it
 * installs the functions that fill the rows.
 */
#include "pages/gear/EquipBows.h"

#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "pages/bows/PanelPopupBowLevelUp.h"
#include "pages/cards/UpgradeStep.h"
#include "pages/gear/EquipSlots.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/lists/RowFiller.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using namespace GameObjectUtility;
using LocalizeUtility::Localize;
using LocalizeUtility::LocalizeFormat;

void EquipBows::awake() {
    static const auto data = []() -> const DataManager& { return DataManager::Instance(); };
    FillRows<UISlotCountryInfo, CRefCountry>(
        m_wrapCountry, [](int index) { return data().GetCountryIndex(index); },
        [this](const CRefCountry& row) { return row.CountryID == m_SelectCountryID; },
        [this](const CRefCountry& row) { SelectCountrySlot(row.CountryID); });
    FillRows<UISlotBowInfo, CRefBow>(
        m_wrapBow, [this](int index) { return data().GetBowRefIndex(m_SelectCountryID, index); },
        [this](const CRefBow& row) { return row.BowID == m_SelectBowID; },
        [this](const CRefBow& row) { SelectBowSlot(row.BowID); });
    // Mastery rows have neither a selection nor a click action, so they are filled directly. An
    // index without a country, or an object without the row component, is skipped.
    if (m_wrapBowMastery)
        m_wrapBowMastery->onInitializeItem = [](SceneObject* go, int, int index) {
            auto* slot = go->getComponent<UISlotBowMastreryInfo>();
            const CRefCountry* row = data().GetCountryIndex(index);
            if (slot && row) slot->UpdateData(*row);
        };
    SafeSetClickEvent(m_btnUpgrade, [this] { OnClickUpgrade(); });
    SafeSetClickEvent(m_btnEquip, [this] { ServerRequests::SendAttachBowReq(m_SelectBowID); });
}

void EquipBows::ClearBows() {
    if (scrollBowMastery) scrollBowMastery->ResetPosition();
    // Zero makes the next ActiveCountrySlot() start from the player's current country instead of
    // the one viewed last.
    m_SelectCountryID = m_SelectBowID = 0;
}

// --- choosing ---

void EquipBows::ActiveCountrySlot() {
    if (m_SelectCountryID == 0) m_SelectCountryID = AccountManager::Instance().CurrCountryID();
    const DataManager& data = DataManager::Instance();
    if (m_wrapCountry)
        m_wrapCountry->ResetContents(data.GetCountryCount(), data.GetCountryIndexNumber(m_SelectCountryID));
    LobbyManager::Instance()->SetVisibleBow(true);
    ActiveBowSlot();
}

void EquipBows::SelectCountrySlot(int32_t countryID) {
    if (countryID == m_SelectCountryID) return;
    // Has to see the old ID, so it stands before the assignment.
    AccountManager::Instance().UpdateBowNewItem(m_SelectCountryID);
    m_SelectCountryID = countryID;
    if (m_wrapCountry) m_wrapCountry->UpdateItemForRefresh();
    ActiveBowSlot();
}

// The bow that was asked for, else the one in use there, else the country's first.
void EquipBows::ActiveBowSlot() {
    const DataManager& data = DataManager::Instance();
    const CRefBow* chosen = data.GetBowRef(m_SelectBowID);
    // A bow ID left over from another country fails here. If bow 7 belongs to country 1 and
    // country 2 is now selected, the bow equipped for country 2 is taken, or without one its
    // DefaultBowID. If the country has no row either, the ID becomes 0.
    if (!chosen || chosen->CountryID != m_SelectCountryID) {
        const auto equipped = AccountManager::Instance().GetEquippedBow(m_SelectCountryID);
        const CRefCountry* country = data.GetCountryRef(m_SelectCountryID);
        m_SelectBowID = equipped ? equipped->ItemID : country ? country->DefaultBowID : 0;
    }
    if (m_wrapBow)
        m_wrapBow->ResetContents(data.GetBowCount(m_SelectCountryID),
                                 data.GetBowIndexNumber(m_SelectCountryID, m_SelectBowID));
    SetBowInfo();
    LobbyManager::Instance()->CreateLobbyBow(m_SelectBowID);
}

void EquipBows::SelectBowSlot(int32_t bowID) {
    if (bowID == m_SelectBowID) return;
    m_SelectBowID = bowID;
    // The country has not changed, so the list keeps its contents and its rows are merely redrawn
    // with the new selection.
    RefreshBowInfo();
    LobbyManager::Instance()->CreateLobbyBow(bowID);
}

void EquipBows::RefreshBowInfo() {
    if (m_wrapBow) m_wrapBow->UpdateItemForRefresh();
    SetBowInfo();
}

// --- the chosen bow ---

void EquipBows::SetBowInfo() {
    const CRefBow* bow = DataManager::Instance().GetBowRef(m_SelectBowID);
    if (!bow) return;
    CommonDefine::SetBowRarity(m_labelRarity.get(), static_cast<EBowRarity>(bow->Rarity), true);
    SafeText(m_labelName, Localize(bow->Name));
    SafeText(m_labelDesc, Localize(bow->Desc));
    if (m_BowDetailInfo) m_BowDetailInfo->SetDetailBowInfo(*bow);

    const auto own = AccountManager::Instance().GetBowEquipment(m_SelectBowID);
    const BowStep step = StepOf(*bow);
    // True only if the player has the bow and a further step exists; the mastery line below relies
    // on it before reading step.Next.
    const bool hasNext = own && step.Next;
    // Kept for OnClickUpgrade(): at 2 the tap reports the missing cards, at 0 it opens the
    // level-up popup.
    m_UpgradeRequireAmount = step.Missing();
    // Offered for a complete bow that is not yet in use.
    SafeSetActive(m_btnEquip, own && own->IsCompletion() && !own->IsAttach);
    SafeSetActive(m_btnUpgrade, hasNext);
    SafeSetActive(m_objNoUpgrade, hasNext && m_UpgradeRequireAmount > 0);
    const int32_t mastery = hasNext ? step.Next->BowMasteryExp : 0;
    SafeSetActive(m_labelUpgradeExp, mastery > 0);
    SafeText(m_labelUpgradeExp, LocalizeFormat("Common_ExpAddNum", mastery));
    if (m_gridBowKeys) m_gridBowKeys->Reposition();
}

void EquipBows::OnClickUpgrade() {
    if (m_UpgradeRequireAmount <= 0)
        PanelPopupBowLevelUp::PlayPopupBowLevelUp(m_SelectBowID, {.IsTopButtonClickAble = false});
    else
        ShowMissingCards(m_NoUpgradeToolTip, m_UpgradeRequireAmount);
}

// --- mastery ---

void EquipBows::ActiveBowMasterySlot() {
    // The anchors are brought up to date first, so that the list is laid out in a panel of the
    // right size.
    if (panelBowMastery && panelBowMastery->isAnchored()) panelBowMastery->UpdateAnchors();
    const DataManager& data = DataManager::Instance();
    // Starts at the player's current country, whatever is selected in the country list, and places
    // it at the left or top edge.
    if (m_wrapBowMastery)
        m_wrapBowMastery->ResetContents(data.GetCountryCount(),
                                        data.GetCountryIndexNumber(AccountManager::Instance().CurrCountryID()),
                                        WrapContentMoveTypes::LeftorTop);
}

}  // namespace archery
