/*
 * Presents the chests on sale as shop tiles in a single chunk. The tile reuses the ordinary shop
 * item and changes only its label and what a tap opens.
 */
#include "pages/shop/ChestsTab.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "player/account/AccountManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIShopItemChest);
REGISTER_COMPONENT(UIObjectSection_Chests);

void UIShopItemChest::SetData(const CRefShopProduct& product) {
    UIObjectShopItem::SetData(product);
    // Set after the base has filled the tile, so this text, with the player's highest unlocked
    // stage, is the one that stays.
    GameObjectUtility::SafeText(
        labelName, LocalizeUtility::LocalizeFormat("Shop_StageInfo", AccountManager::Instance().MaxUnlockStageID()));
}

void UIShopItemChest::OnClicked(const CRefShopProduct& product) {
    PanelPopupChestInfo::OpenShopChestInfoPopup(product);
}

// The design tables may divide the chests into several sections; all are shown in one grid.
bool UIObjectSection_Chests::Activate(const ShopChunks& chunks) {
    std::vector<const CRefShopProduct*> all;
    // Keeps the order of the sections, and of the products within them.
    for (const ShopChunk& chunk : chunks) all.insert(all.end(), chunk.products.begin(), chunk.products.end());
    if (scriptChunk) scriptChunk->Show(all);
    return !all.empty();
}

}  // namespace archery
