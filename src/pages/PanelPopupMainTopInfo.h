#pragma once

#include "pages/SubPage.h"

namespace archery {

// The bar above every sub-page: its way back, the player's level and what they own.
class PanelPopupMainTopInfo : public UIPopupPanel {
public:
    // Leaves all pages for a tab of the lobby; set by the tab bar.
    inline static std::function<void(CommonDefine::MainStateTypes)> MoveMainPanel = [](CommonDefine::MainStateTypes) {};

    void SetTutorialBackButton();           // a coach mark points at the way back
    void StartExpEffect(const Vec3& from);  // won experience flies into the level's bar
};

}  // namespace archery
