#pragma once

// A tile of the shop, for one chest or one thing to be supplied with, and the grid of such tiles.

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
    virtual void OnClicked(const CRefShopProduct& product) = 0;  // shows more of it, and sells it there

private:
    AssetPicture m_icon;
};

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

// "-20%", or nothing.
void ShowDiscount(const Ref<SceneObject>& badge, const Ref<UILabel>& label, const std::string& rate);

}  // namespace archery
