/*
 * Connects the buttons of the privacy panel: two open a web page, and closing leads back to the
 * settings popup.
 */
#include "profile/PanelPopupSettingGDPR.h"

#include "core/ApplicationUtil.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "profile/GDPRManager.h"
#include "profile/PanelPopupSetting.h"

namespace archery {

REGISTER_COMPONENT(PanelPopupSettingGDPR).madeFrom("UI/PanelPopupSettingGdrp");

using GameObjectUtility::SafeSetClickEvent;

void PanelPopupSettingGDPR::awake() {
    SafeSetClickEvent(m_btnClose, [this] { OnBackButton(); });
    // The address is fetched at each click, not when the panel awakes, so the current one is
    // opened.
    SafeSetClickEvent(m_btnPP, [] { ApplicationUtil::OpenURL(GDPRManager::Instance().GetPPHtml()); });
    SafeSetClickEvent(m_btnPN, [] { ApplicationUtil::OpenURL(GDPRManager::Instance().GetPNHtml()); });
}

void PanelPopupSettingGDPR::OnBackButton() {
    OutNow();
    PanelPopupSetting::PlayPopupSetting();
}

}  // namespace archery
