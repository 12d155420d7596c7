#pragma once

// The privacy documents, where the law gives the player more say. It leads back to the settings.

#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupSettingGDPR : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnClose, m_btnPP, m_btnPN;  // policy and notice
    FIELDS_DERIVED(PanelPopupSettingGDPR, UIPopupPanel, m_btnClose, m_btnPP, m_btnPN)

    void awake() override;
    void OnBackButton() override;
};

}  // namespace archery
