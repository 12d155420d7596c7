#pragma once

// The bar at the top of the lobby's home page.

#include "core/CommonDefine.h"
#include "pages/frame/TopInfoPanel.h"

namespace archery {

class PanelMainTopInfo : public TopInfoPanel {
public:
    void OnMainTopActive(CommonDefine::MainStateTypes type);  // a tab has been opened
    float StartMainTopOutro();                                // closes the bar for a hunt; returns the seconds it takes

protected:
    void RefreshLevel(bool isSeen) override;
};

}  // namespace archery
