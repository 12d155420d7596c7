#pragma once

// Shows one item of the shop: a product that can be bought here, or a part of an offer, which is only described.

#include "ui/controls/AssetPicture.h"
#include "ui/controls/UICostButton.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

struct CRefShopProduct;

class PanelPopupShopItemInfo : public UIPopupPanel {
public:
    Ref<SceneObject> btnExit;
    Ref<UILabel> labelName, labelAmount, labelDesc;
    Ref<UITexture> texImage;
    Ref<UICostButton> scriptBtn;
    Ref<SceneObject> objBtnRoot;
    FIELDS_DERIVED(PanelPopupShopItemInfo, UIPopupPanel, btnExit, labelName, labelAmount, labelDesc, texImage,
                   scriptBtn, objBtnRoot)

    static void Show(const CRefShopProduct& product);
    static void Show(EItemType type, int32_t id, int32_t amount);

    void awake() override;
    void OnIn(bool isFirstCall) override;
    void OnBackButton() override { Out(); }

private:
    void show(EItemType type, const std::string& assetID, const std::string& name, const std::string& desc,
              int32_t amount, const CRefShopProduct* product);

    AssetPicture m_icon;
};

}  // namespace archery
