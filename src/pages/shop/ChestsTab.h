/*
 * The chest tile extends the ordinary shop tile by overriding how it is filled and what a tap
 * does; the section hands its products to one chunk.
 */
#pragma once

// The chests that are always for sale.

#include "pages/shop/ShopItem.h"
#include "pages/shop/ShopSection.h"

namespace archery {

class UIShopItemChest : public UIObjectShopItem {
public:
    FIELDS_DERIVED(UIShopItemChest, UIObjectShopItem)
    void SetData(const CRefShopProduct& product) override;

protected:
    void OnClicked(const CRefShopProduct& product) override;
};

class UIObjectSection_Chests : public UIObjectShopSection {
public:
    // May be unset; Activate still reports whether there are chests.
    Ref<UIObjectShopItemsChunk> scriptChunk;
    FIELDS(UIObjectSection_Chests, scriptChunk)

    bool Activate(const ShopChunks& chunks) override;
};

}  // namespace archery
