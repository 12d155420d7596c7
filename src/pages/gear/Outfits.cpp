/*
 * Lets the chosen hunter try on, equip and buy outfits. The hunter is not stored here but read
 * from the hunters tab on each use, so one must be chosen there before Open. Open picks the outfit
 * to start with and the arrows move on from it; both end in Refresh, which sets the labels and
 * buttons and dresses the hunter.
 */
#include "pages/gear/Outfits.h"

#include "backdrop/CostumeManager.h"
#include "backdrop/LobbyManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/PlayerTables.h"
#include "data/views/DataManager.h"
#include "pages/gear/PanelEquip.h"
#include "pages/gear/WearButtons.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using namespace GameObjectUtility;
using EquipTypes = CommonDefine::EquipTypes;

void Outfits::Awake() {
    SafeSetClickEvent(page.m_btnCostumeEquip, [this] { ServerRequests::SendAttachCostumerReq(m_SelectCostume); });
    SafeSetClickEvent(page.m_btnCostimeLeft, [this] { SetArrowButton(-1); });
    SafeSetClickEvent(page.m_btnCostumeRight, [this] { SetArrowButton(1); });
}

// While the outfits are open, the hunters tab can be tapped although it is selected: this leads back to the hunters.
void Outfits::Open() {
    page.m_ToggleController->SetSelectIgnore(true);
    LobbyManager::Instance()->SetVisibleBow(false);
    // Starts with the outfit that the hunter wears, or with the first of the hunter's list if that
    // is 0. The choice is made anew at each opening, so an earlier one does not carry over to
    // another hunter.
    m_SelectCostume = CostumeManager::Instance()->GetEquippedItem(EquipTypes::Costume, m_hunters.Chosen());
    if (m_SelectCostume == 0) m_SelectCostume = DataManager::Instance().GetCostumeIndexToID(m_hunters.Chosen(), 0);
    Refresh();
}

void Outfits::Turn(float degrees) {
    LobbyManager::Instance()->RotationCharacter(degrees);
}

void Outfits::Close() {
    // Undoes what Open set; otherwise a tap on the selected tab would still be passed on after the
    // outfits have closed.
    if (page.m_ToggleController) page.m_ToggleController->SetSelectIgnore(false);
    AccountManager::Instance().UpdateNewItem(EquipTypes::Costume);
    CostumeManager::Instance()->ResetCostumes();  // an outfit that was only tried on is not part of the hunter's price
}

void Outfits::SetArrowButton(int dir) {
    const DataManager& data = DataManager::Instance();
    const int count = data.GetCostumeCount(m_hunters.Chosen());
    // Protects the remainder below from a division by zero.
    if (count == 0) return;
    const int next = data.GetCostumeIndex(m_hunters.Chosen(), m_SelectCostume) + dir;
    // The list is a ring. With 4 outfits, left from index 0 gives (-1 + 4) % 4 = 3, and right from
    // index 3 gives (4 + 4) % 4 = 0.
    m_SelectCostume = data.GetCostumeIndexToID(m_hunters.Chosen(), (next + count) % count);
    Refresh();
}

// This hunter has no outfits: hides the widgets, which may still offer another hunter's outfit.
void Outfits::hideCostume() {
    SafeText(page.m_labelCostumeRarity, "");
    SafeText(page.m_labelCostumeName, "");
    SafeSetActive(page.m_btnCostumeBuy, false);
    SafeSetActive(page.m_btnCostumeEquip, false);
    SafeSetActive(page.m_btnCostumeEquipped, false);
}

void Outfits::Refresh() {
    const CRefCostume* row = DataManager::Instance().GetCostumeRef(m_SelectCostume);
    // Leaves before RefreshItem, so the dressing room is not asked to put on an outfit that has no
    // row.
    if (!row) return hideCostume();
    CommonDefine::SetCostumeRarity(page.m_labelCostumeRarity.get(), static_cast<ECostumeRarity>(row->Rarity), true);
    SafeText(page.m_labelCostumeName, LocalizeUtility::Localize(row->Name));
    // After a purchase the selection is still the same, so another Refresh finds the new entry and
    // offers to equip the outfit instead of selling it.
    WearButtons{page.m_btnCostumeEquipped, page.m_btnCostumeEquip, page.m_btnCostumeBuy}.Show(
        AccountManager::Instance().GetCostumeEquipItem(m_SelectCostume), *row,
        [id = m_SelectCostume] { ServerRequests::SendPurchaseCostumeReq(id); });
    CostumeManager::Instance()->RefreshItem(EquipTypes::Costume, m_SelectCostume, true);
}

}  // namespace archery
