/*
 * Connects the buttons of the privacy page with the legal documents and leads back to the settings
 * when it closes.
 */
#include "pages/settings/PanelPopupSettingGDPR.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/legal/LegalPages.h"
#include "pages/settings/PanelPopupSetting.h"

namespace archery {

// The name is given explicitly because its ending is spelled differently from the class.
REGISTER_COMPONENT(PanelPopupSettingGDPR).madeFrom("UI/PanelPopupSettingGdrp");

using GameObjectUtility::SafeSetClickEvent;

void PanelPopupSettingGDPR::awake() {
    SafeSetClickEvent(m_btnClose, [this] { OnBackButton(); });
    SafeSetClickEvent(m_btnPP, LegalPages::ReadPolicy);
    SafeSetClickEvent(m_btnPN, LegalPages::ReadNotice);
}

void PanelPopupSettingGDPR::OnBackButton() {
    OutNow();
    PanelPopupSetting::PlayPopupSetting();
}

}  // namespace archery
