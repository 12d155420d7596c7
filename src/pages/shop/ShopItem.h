#pragma once

// A tile of the shop for one product, either a chest or a supply such as coins, and the grid of such tiles.

#include "engine/ui/UIGrid.h"
#include "ui/controls/AssetPicture.h"
#include "ui/controls/UICostButton.h"
#include "ui/lists/SlotPool.h"

namespace archery {

struct CRefShopProduct;

class UIObjectShopItem : public MonoBehaviourObject {
public:
    Ref<UITexture> texIcon;
    Ref<UILabel> labelName;
    Ref<UICostButton> scriptBtn;
    Ref<SceneObject> btnDesc;
    FIELDS(UIObjectShopItem, texIcon, labelName, scriptBtn, btnDesc)

    virtual void SetData(const CRefShopProduct& product);

protected:
    virtual void OnClicked(const CRefShopProduct& product) = 0;  // opens a popup that describes and sells it

private:
    AssetPicture m_icon;
};

class UIObjectShopItemsChunk : public MonoBehaviourObject {
public:
    Ref<SceneObject> transRoot;
    Ref<UIObjectShopItem> scriptItem;  // template of every tile
    Ref<UIGrid> grid;
    FIELDS(UIObjectShopItemsChunk, transRoot, scriptItem, grid)

    void Show(std::vector<const CRefShopProduct*> products);  // sorted by ViewOrder

private:
    SlotPool<UIObjectShopItem> m_items;
};

// Shows a discount such as "-20%"; without one, the badge is hidden.
void ShowDiscount(const Ref<SceneObject>& badge, const Ref<UILabel>& label, const std::string& rate);

}  // namespace archery
