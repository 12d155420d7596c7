#pragma once

// The outfits of one hunter, opened from the gear page's hunters tab. Arrow buttons switch to the next outfit, and the
// hunter tries it on. Only equipping or buying an outfit is sent to the server.

#include "pages/gear/HuntersTab.h"

namespace archery {

class Outfits : public GearTab {
public:
    Outfits(PanelEquip& page, const HuntersTab& hunters) : GearTab(page), m_hunters(hunters) {}

    void Awake() override;
    void Open() override;
    void Refresh() override;
    void Turn(float degrees) override;
    void Close() override;
    void Forget() override { m_SelectCostume = 0; }

private:
    void SetArrowButton(int dir);
    void hideCostume();

    const HuntersTab& m_hunters;
    int32_t m_SelectCostume = 0;  // 0: none
};

}  // namespace archery
