#pragma once

// The shop's sections: what is always for sale, chests and goods. Each is filled anew from the tables and the
// account whenever something was bought.

#include "data/tables/ShopTables.h"
#include "engine/ui/UITable.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UICostButton.h"
#include "ui/lists/SlotPool.h"

namespace archery {

// A section of the tables with those of its products that can be had.
struct ShopChunk {
    const CRefShopSection* section = nullptr;
    std::vector<const CRefShopProduct*> products;
};
using ShopChunks = std::vector<ShopChunk>;

class UIObjectShopSection : public MonoBehaviourObject {
public:
    virtual bool Activate(const ShopChunks& chunks) = 0;  // false: there is nothing to show
    virtual void ShowTime() {}                            // every second
};

// --- tiles ---

class UIObjectShopItem : public MonoBehaviourObject {
public:
    Ref<UITexture> texIcon;
    Ref<UILabel> labelName;
    Ref<UICostButton> scriptBtn;
    Ref<SceneObject> btnDesc;
    FIELDS(UIObjectShopItem, texIcon, labelName, scriptBtn, btnDesc)

    virtual void SetData(const CRefShopProduct& product);

protected:
    virtual void OnClicked(const CRefShopProduct& product) = 0;  // shows more of it, and sells it there

private:
    AssetPicture m_icon;
};

class UIShopItemChest : public UIObjectShopItem {
public:
    FIELDS_DERIVED(UIShopItemChest, UIObjectShopItem)
    void SetData(const CRefShopProduct& product) override;

protected:
    void OnClicked(const CRefShopProduct& product) override;
};

class UIShopItemGoods : public UIObjectShopItem {
public:
    Ref<UILabel> labelCount;
    Ref<SceneObject> objSaleRoot;
    Ref<UILabel> labelSale;
    FIELDS_DERIVED(UIShopItemGoods, UIObjectShopItem, labelCount, objSaleRoot, labelSale)

    void SetData(const CRefShopProduct& product) override;

protected:
    void OnClicked(const CRefShopProduct& product) override;
};

// "-20%", or nothing.
void ShowDiscount(const Ref<SceneObject>& badge, const Ref<UILabel>& label, const std::string& rate);

class UIObjectShopItemsChunk : public MonoBehaviourObject {
public:
    Ref<SceneObject> transRoot;
    Ref<UIObjectShopItem> scriptItem;  // the model of all
    Ref<UIGrid> grid;
    FIELDS(UIObjectShopItemsChunk, transRoot, scriptItem, grid)

    void Show(std::vector<const CRefShopProduct*> products);  // by their order

private:
    SlotPool<UIObjectShopItem> m_items;
};

// --- sections ---

class UIObjectSection_Chests : public UIObjectShopSection {
public:
    Ref<UIObjectShopItemsChunk> scriptChunk;
    FIELDS(UIObjectSection_Chests, scriptChunk)

    bool Activate(const ShopChunks& chunks) override;
};

class UIObjectShopGoods : public MonoBehaviourObject {
public:
    Ref<UILabel> labelSubTitle;
    Ref<UIObjectShopItemsChunk> scriptChunk;
    FIELDS(UIObjectShopGoods, labelSubTitle, scriptChunk)

    CommonDefine::ShopSectionType Type = CommonDefine::ShopSectionType::None;
};

class UIObjectSection_Goods : public UIObjectShopSection {
public:
    Ref<UITable> table;
    Ref<UIObjectShopGoods> scriptGoods;  // the model of all
    FIELDS(UIObjectSection_Goods, table, scriptGoods)

    bool Activate(const ShopChunks& chunks) override;
    const Transform* GetGoodsTransform(CommonDefine::ShopSectionType type) const;  // none when they are not sold

private:
    SlotPool<UIObjectShopGoods> m_groups;
};

}  // namespace archery
