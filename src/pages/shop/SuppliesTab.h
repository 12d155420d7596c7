#pragma once

// The shop's section with what is always on sale: coins, cash and boosters, each in a group of its own.

#include "engine/ui/UITable.h"
#include "pages/shop/ShopItem.h"
#include "pages/shop/ShopSection.h"

namespace archery {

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
    Ref<UIObjectShopGoods> scriptGoods;  // template of every group
    FIELDS(UIObjectSection_Goods, table, scriptGoods)

    bool Activate(const ShopChunks& chunks) override;
    const Transform* GetGoodsTransform(CommonDefine::ShopSectionType type) const;  // null if they are not sold

private:
    SlotPool<UIObjectShopGoods> m_groups;
};

}  // namespace archery
