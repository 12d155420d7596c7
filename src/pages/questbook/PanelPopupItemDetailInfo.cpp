/*
 * Fills the shared item popup and opens it in one of two forms. With a claim callback it offers
 * the claim button, and without one only the OK button. The callback waits in m_CallBack until the
 * claim button is pressed.
 */
#include "pages/questbook/PanelPopupItemDetailInfo.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupItemDetailInfo);

using namespace GameObjectUtility;

void PanelPopupItemDetailInfo::PlayPopupItemDetailInfo(EItemType itemType, int32_t itemID, int32_t amount,
                                                       std::function<void()> claim) {
    auto* panel = PrefabManager::panel<PanelPopupItemDetailInfo>();
    // Checked before anything is changed, so a refused call leaves the popup as it was.
    if (!panel || !panel->m_ItemInfo || itemType == EItemType::None) return;
    UIOpenCardInfo::Look look;
    if (itemType == EItemType::Chest) look.OnTap = [itemID] { PanelPopupChestInfo::OpenChestInfoPopup(itemID); };
    panel->m_ItemInfo->SetOpenCardInfo(itemType, itemID, amount, look);
    if (!claim) SafeSetActive(panel->m_ItemInfo->m_objNew, false);  // not the player's yet
    // Both buttons are set before the std::move below, because claim cannot be relied on to hold
    // its callback afterwards.
    SafeSetActive(panel->m_btnClaim, static_cast<bool>(claim));
    SafeSetActive(panel->m_btnOK, !claim);
    panel->m_CallBack = std::move(claim);
    UIPopupPanelManager::PlayPopup(panel);
}

void PanelPopupItemDetailInfo::awake() {
    // Both buttons take the path of the back button, which closes the popup without invoking
    // m_CallBack.
    for (const auto& button : {m_btnOK, m_btnClose}) SafeSetClickEvent(button, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnClaim, [this] {
        m_CallBack.invoke();
        OutNow();
    });
}

}  // namespace archery
