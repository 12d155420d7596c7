/*
 * Shows the goods in titled groups, one for each section that has products. Activate() fills the
 * groups and marks each with its section type, by which GetGoodsTransform() later finds the place
 * to scroll to. A tap on a tile opens the popup for that product.
 */
#include "pages/shop/SuppliesTab.h"

#include "core/GameObjectUtility.h"
#include "data/tables/ShopTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/shop/PanelPopupShopItemInfo.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIShopItemGoods);
REGISTER_COMPONENT(UIObjectShopGoods);
REGISTER_COMPONENT(UIObjectSection_Goods);

using namespace GameObjectUtility;

void UIShopItemGoods::SetData(const CRefShopProduct& product) {
    UIObjectShopItem::SetData(product);
    // Amounts of 1 or less clear the label, so no earlier count remains.
    SafeText(labelCount, product.ItemAmount > 1 ? "x " + UIUtility::GetNumberChange(product.ItemAmount) : "");
    ShowDiscount(objSaleRoot, labelSale, product.DiscountRate);
}

void UIShopItemGoods::OnClicked(const CRefShopProduct& product) {
    PanelPopupShopItemInfo::Show(product);
}

bool UIObjectSection_Goods::Activate(const ShopChunks& chunks) {
    SafeSetActive(scriptGoods, false);
    // Groups from the last call are hidden before new ones are taken, so the result below counts
    // only those filled now.
    m_groups.HideAll();
    for (const ShopChunk& chunk : chunks) {
        auto* group = chunk.products.empty() ? nullptr : m_groups.Next(scriptGoods, table);
        if (!group) continue;
        group->Type = static_cast<CommonDefine::ShopSectionType>(chunk.section->SectionType);
        SafeText(group->labelSubTitle, LocalizeUtility::Localize(chunk.section->Name));
        if (group->scriptChunk) group->scriptChunk->Show(chunk.products);
    }
    if (table) table->Reposition();
    return !m_groups.Shown().empty();
}

const Transform* UIObjectSection_Goods::GetGoodsTransform(CommonDefine::ShopSectionType type) const {
    // Searches shown groups only and returns the first match. Null means that no such goods are on
    // display.
    for (const auto& group : m_groups.Shown())
        if (group->Type == type) return &group->object();
    return nullptr;
}

}  // namespace archery
