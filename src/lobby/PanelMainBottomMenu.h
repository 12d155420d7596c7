#pragma once

// The tab bar at the bottom of the lobby's home page. A page opened by a tab covers the bar; when the page closes, the
// home tab is selected again.

#include "core/CommonDefine.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelMainBottomMenu : public UIPopupPanel {
public:
    using MainStateTypes = CommonDefine::MainStateTypes;

    Ref<UIObjectToggleController> m_ToggleController;  // toggle indices are MainStateTypes
    Ref<SceneObject> m_objRootB;                       // visible only on the home page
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
