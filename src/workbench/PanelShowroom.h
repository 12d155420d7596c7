#pragma once

// A page for developers: opens every common dialog without a server (hunt --scene Showroom).

#include "engine/ui/UILabel.h"
#include "ui/panels/UIPopupChangeLanguage.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelShowroom : public UIPopupPanel {
public:
    Ref<SceneObject> m_btnNotice, m_btnQuestion, m_btnToast, m_btnMaintenance, m_btnUpdate, m_btnBlocker, m_btnLanguage;
    Ref<UILabel> m_labelCulture;  // numbers and times as the player's language writes them
    Ref<UIPopupChangeLanguage> m_Language;
    FIELDS_DERIVED(PanelShowroom, UIPopupPanel, m_btnNotice, m_btnQuestion, m_btnToast, m_btnMaintenance, m_btnUpdate,
                   m_btnBlocker, m_btnLanguage, m_labelCulture, m_Language)

    void awake() override;
    void start() override;
    void OnBackButton() override;

private:
    void showLanguages();
};

}  // namespace archery
