/*
 * Fills a product tile and lays out a grid of such tiles. Show() sorts its own copy of the list,
 * takes one tile for each product and calls the virtual SetData(), so derived tiles add their own
 * details.
 */
#include "pages/shop/ShopItem.h"

#include "core/GameObjectUtility.h"
#include "data/tables/ShopTables.h"
#include "engine/object/ComponentRegistry.h"
#include "player/rewards/RewardManager.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIObjectShopItemsChunk);

using namespace GameObjectUtility;

void UIObjectShopItem::SetData(const CRefShopProduct& product) {
    // The cost button and the description button share this handler: both lead to OnClicked(), and
    // neither buys directly. It keeps pointers to the tile and the row, so both must outlive it.
    const auto open = [this, row = &product] { OnClicked(*row); };
    SafeText(labelName, LocalizeUtility::Localize(product.Name));
    m_icon.Show(texIcon, product.AssetID, RewardManager::IconSource(static_cast<EItemType>(product.ItemType)));
    if (scriptBtn) scriptBtn->SetCostButton(&product, [open](ECostType, int) { open(); });
    SafeSetClickEvent(btnDesc, open);
}

void UIObjectShopItemsChunk::Show(std::vector<const CRefShopProduct*> products) {
    SafeSetActive(scriptItem, false);
    std::ranges::stable_sort(products, {}, &CRefShopProduct::ViewOrder);
    // Hides the tiles of the last call first, so a shorter list leaves none behind.
    m_items.HideAll();
    for (const CRefShopProduct* product : products)
        if (auto* item = m_items.Next(scriptItem, transRoot)) item->SetData(*product);
    if (grid) grid->Reposition();
}

void ShowDiscount(const Ref<SceneObject>& badge, const Ref<UILabel>& label, const std::string& rate) {
    // An empty rate and "0" both mean no discount.
    SafeSetActive(badge, !rate.empty() && rate != "0");
    SafeText(label, "-" + UIUtility::GetPercent(rate));
}

}  // namespace archery
