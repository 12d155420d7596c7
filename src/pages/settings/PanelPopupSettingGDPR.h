#pragma once

// The privacy documents, for countries with special privacy rules. Closing this popup reopens the settings.

#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupSettingGDPR : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnClose, m_btnPP, m_btnPN;  // PP: privacy policy, PN: privacy notice
    FIELDS_DERIVED(PanelPopupSettingGDPR, UIPopupPanel, m_btnClose, m_btnPP, m_btnPN)

    void awake() override;
    void OnBackButton() override;
};

}  // namespace archery
