#pragma once

// What can always be bought: coins, cash and boosters, group by group.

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
    Ref<UIObjectShopGoods> scriptGoods;  // the model of all
    FIELDS(UIObjectSection_Goods, table, scriptGoods)

    bool Activate(const ShopChunks& chunks) override;
    const Transform* GetGoodsTransform(CommonDefine::ShopSectionType type) const;  // none when they are not sold

private:
    SlotPool<UIObjectShopGoods> m_groups;
};

}  // namespace archery
