#pragma once

// The tabs below the lobby's home page. A page that a tab opens covers them; its way back selects the home tab.

#include "core/CommonDefine.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelMainBottomMenu : public UIPopupPanel {
public:
    using MainStateTypes = CommonDefine::MainStateTypes;

    Ref<UIObjectToggleController> m_ToggleController;  // its toggles are numbered as the tabs
    Ref<SceneObject> m_objRootB;                       // only on the home page
    FIELDS_DERIVED(PanelMainBottomMenu, UIPopupPanel, m_ToggleController, m_objRootB)

    MainStateTypes MainStateType() const { return m_MainStateType; }
    void SetMainPanel(MainStateTypes type);  // as a tap would, but locked tabs open, too

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnOut() override;
    void OnFocus() override;  // everything above the lobby has closed

private:
    float StartMainBottomOutro();
    void OnToggleClick(MainStateTypes type);
    void arriveHome();
    void RefreshEquipButton();

    MainStateTypes m_MainStateType = MainStateTypes::Main;
};

}  // namespace archery
