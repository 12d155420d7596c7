#pragma once

// What the shop sells for a time only: offers, and the pro pass of the season.

#include "pages/shop/ShopSections.h"

namespace archery {

class UIObjectShopOffer : public MonoBehaviourObject {
public:
    // A thing in the package; a tap explains it.
    struct DetailItem {
        Ref<SceneObject> objRoot;
        Ref<UITexture> texIcon;
        Ref<UILabel> labelCount;
        FIELDS(DetailItem, objRoot, texIcon, labelCount)
    };
    Ref<UITexture> texImage;
    Ref<UILabel> labelName, labelTime;
    Ref<SceneObject> objTime;  // for offers that will be over some day soon
    Ref<UICostButton> scriptBtn;
    Ref<UILabel> labelRemainCount;
    Ref<UIGrid> grid;
    Ref<SceneObject> objSaleRoot;
    Ref<UILabel> labelSale;
    std::vector<DetailItem> scriptDetailItems;
    FIELDS(UIObjectShopOffer, texImage, labelName, labelTime, objTime, scriptBtn, labelRemainCount, grid, objSaleRoot,
           labelSale, scriptDetailItems)

    // Now, and not yet as often as the player may.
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
    Ref<UIObjectShopOffer> scriptOfferItem;  // the model of all
    Ref<UIGrid> grid;
    FIELDS(UIObjectSection_Offer, transRoot, scriptOfferItem, grid)

    bool Activate(const ShopChunks& chunks) override;
    void ShowTime() override;

private:
    SlotPool<UIObjectShopOffer> m_offers;
};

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
