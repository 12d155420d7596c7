#pragma once

// The shop's section with the season's pro pass, until the player has it or its sale ends. Part of the tab for offers.

#include "engine/ui/UITexture.h"
#include "pages/shop/ShopSection.h"
#include "ui/controls/UICostButton.h"

namespace archery {

class UIObjectShopPropass : public MonoBehaviourObject {
public:
    Ref<UITexture> texIcon;
    Ref<UILabel> labelName, labelSeason, labelTime;
    Ref<UICostButton> scriptButton;
    FIELDS(UIObjectShopPropass, texIcon, labelName, labelSeason, labelTime, scriptButton)
};

class UIObjectSection_ProPass : public UIObjectShopSection {
public:
    Ref<UIObjectShopPropass> scriptOffer;
    FIELDS(UIObjectSection_ProPass, scriptOffer)

    bool Activate(const ShopChunks& chunks) override;
    void ShowTime() override;
};

}  // namespace archery
