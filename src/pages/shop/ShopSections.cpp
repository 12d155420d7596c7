/*
 * Builds the sections for chests and goods out of tiles. A section's Activate() passes products to
 * a UIObjectShopItemsChunk, which sorts them and has each tile fill itself through SetData(). A
 * tap returns through OnClicked() to the popup for that kind of product. Chests share one grid,
 * while goods get a titled group for each section, which GetGoodsTransform() can find afterwards
 * as a place to scroll to.
 */
#include "pages/shop/ShopSections.h"

#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "pages/shop/PanelPopupShopItemInfo.h"
#include "player/account/AccountManager.h"
#include "player/account/ShopManager.h"
#include "player/rewards/RewardManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIShopItemChest);
REGISTER_COMPONENT(UIShopItemGoods);
REGISTER_COMPONENT(UIObjectShopItemsChunk);
REGISTER_COMPONENT(UIObjectSection_Chests);
REGISTER_COMPONENT(UIObjectShopGoods);
REGISTER_COMPONENT(UIObjectSection_Goods);

using namespace GameObjectUtility;
using LocalizeUtility::Localize;

// --- tiles ---

void UIObjectShopItem::SetData(const CRefShopProduct& product) {
    // Holds the address of the row, not a copy, so the product must stay in place as long as the
    // tile can be tapped.
    const auto open = [this, row = &product] { OnClicked(*row); };
    SafeText(labelName, Localize(product.Name));
    m_icon.Show(texIcon, product.AssetID, RewardManager::IconSource(static_cast<EItemType>(product.ItemType)));
    if (scriptBtn) scriptBtn->SetCostButton(&product, [open](ECostType, int) { open(); });
    SafeSetClickEvent(btnDesc, open);
}

void UIShopItemChest::SetData(const CRefShopProduct& product) {
    UIObjectShopItem::SetData(product);
    // Must follow the base call, which writes the product's name into the same label. A chest
    // shows the player's highest unlocked stage instead.
    SafeText(labelName,
             LocalizeUtility::LocalizeFormat("Shop_StageInfo", AccountManager::Instance().MaxUnlockStageID()));
}

void UIShopItemChest::OnClicked(const CRefShopProduct& product) {
    PanelPopupChestInfo::OpenShopChestInfoPopup(product);
}

void UIShopItemGoods::SetData(const CRefShopProduct& product) {
    UIObjectShopItem::SetData(product);
    // A single item gets an empty text rather than no call, which also clears a count that the
    // label held before.
    SafeText(labelCount, product.ItemAmount > 1 ? "x " + UIUtility::GetNumberChange(product.ItemAmount) : "");
    ShowDiscount(objSaleRoot, labelSale, product.DiscountRate);
}

void UIShopItemGoods::OnClicked(const CRefShopProduct& product) {
    PanelPopupShopItemInfo::Show(product);
}

void ShowDiscount(const Ref<SceneObject>& badge, const Ref<UILabel>& label, const std::string& rate) {
    // The rate is text: "20" becomes "-20%", while "" and "0" hide the badge.
    SafeSetActive(badge, !rate.empty() && rate != "0");
    SafeText(label, "-" + rate + "%");
}

void UIObjectShopItemsChunk::Show(std::vector<const CRefShopProduct*> products) {
    SafeSetActive(scriptItem, false);
    // The list is passed by value, so sorting leaves the caller's chunk untouched. Products with
    // an equal ViewOrder keep their order.
    std::ranges::stable_sort(products, {}, &CRefShopProduct::ViewOrder);
    m_items.HideAll();
    for (const CRefShopProduct* product : products)
        if (auto* item = m_items.Next(scriptItem, transRoot)) item->SetData(*product);
    if (grid) grid->Reposition();
}

// --- sections ---

// Chests of all sections lie together.
bool UIObjectSection_Chests::Activate(const ShopChunks& chunks) {
    std::vector<const CRefShopProduct*> all;
    // Since Show() sorts the joined list, ViewOrder counts across the sections: a chest with 1
    // from the second section comes before one with 2 from the first.
    for (const ShopChunk& chunk : chunks) all.insert(all.end(), chunk.products.begin(), chunk.products.end());
    if (scriptChunk) scriptChunk->Show(all);
    return !all.empty();
}

bool UIObjectSection_Goods::Activate(const ShopChunks& chunks) {
    SafeSetActive(scriptGoods, false);
    m_groups.HideAll();
    for (const ShopChunk& chunk : chunks) {
        // A section without products takes no group, so no title stands above an empty grid.
        auto* group = chunk.products.empty() ? nullptr : m_groups.Next(scriptGoods, table);
        if (!group) continue;
        // GetGoodsTransform() searches by this value, so it has to be set anew each time a group
        // is filled.
        group->Type = static_cast<CommonDefine::ShopSectionType>(chunk.section->SectionType);
        SafeText(group->labelSubTitle, Localize(chunk.section->Name));
        if (group->scriptChunk) group->scriptChunk->Show(chunk.products);
    }
    // Comes after the loop, when the groups have their tiles.
    if (table) table->Reposition();
    return !m_groups.Shown().empty();
}

const Transform* UIObjectSection_Goods::GetGoodsTransform(CommonDefine::ShopSectionType type) const {
    for (const auto& group : m_groups.Shown())
        if (group->Type == type) return &group->object();
    return nullptr;
}

}  // namespace archery
