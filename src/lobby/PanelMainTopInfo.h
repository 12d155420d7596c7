#pragma once

// The bar over the lobby's home page.

#include "core/CommonDefine.h"
#include "pages/frame/TopInfoPanel.h"

namespace archery {

class PanelMainTopInfo : public TopInfoPanel {
public:
    void OnMainTopActive(CommonDefine::MainStateTypes type);  // a tab has been opened
    float StartMainTopOutro();                                // a hunt begins; seconds until the bar is gone

protected:
    void RefreshLevel(bool isSeen) override;
};

}  // namespace archery
