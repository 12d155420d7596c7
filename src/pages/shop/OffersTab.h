#pragma once

// The shop's section with offers for a limited time. Each offer shows its contents.

#include "engine/ui/UIGrid.h"
#include "pages/shop/ShopSection.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UICostButton.h"
#include "ui/lists/SlotPool.h"

namespace archery {

class UIObjectShopOffer : public MonoBehaviourObject {
public:
    // An item of the package; a tap opens its description.
    struct DetailItem {
        Ref<SceneObject> objRoot;
        Ref<UITexture> texIcon;
        Ref<UILabel> labelCount;
        FIELDS(DetailItem, objRoot, texIcon, labelCount)
    };
    Ref<UITexture> texImage;
    Ref<UILabel> labelName, labelTime;
    Ref<SceneObject> objTime;  // only for offers that end within a few months
    Ref<UICostButton> scriptBtn;
    Ref<UILabel> labelRemainCount;
    Ref<UIGrid> grid;
    Ref<SceneObject> objSaleRoot;
    Ref<UILabel> labelSale;
    std::vector<DetailItem> scriptDetailItems;
    FIELDS(UIObjectShopOffer, texImage, labelName, labelTime, objTime, scriptBtn, labelRemainCount, grid, objSaleRoot,
           labelSale, scriptDetailItems)

    // True if the product is on sale now and the player has not reached its purchase limit.
    static bool IsValid(const CRefShopProduct& product);
    void SetData(const CRefShopProduct& product);
    void ShowTime();

private:
    void showContents(const CRefShopProduct& product);

    const CRefShopProduct* m_info = nullptr;
    std::vector<std::unique_ptr<AssetPicture>> m_icons;  // of the contents
};

class UIObjectSection_Offer : public UIObjectShopSection {
public:
    Ref<SceneObject> transRoot;
    Ref<UIObjectShopOffer> scriptOfferItem;  // template of every offer
    Ref<UIGrid> grid;
    FIELDS(UIObjectSection_Offer, transRoot, scriptOfferItem, grid)

    bool Activate(const ShopChunks& chunks) override;
    void ShowTime() override;

private:
    SlotPool<UIObjectShopOffer> m_offers;
};

}  // namespace archery
