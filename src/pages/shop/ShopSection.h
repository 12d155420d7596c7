#pragma once

// A section of the shop. Each has a file that is named as the player reads its tab: OffersTab, ProPassTab, CardsTab,
// ChestsTab and SuppliesTab. It is filled anew from the tables and the account whenever something was bought.

#include "core/MonoBehaviourObject.h"

namespace archery {

struct CRefShopProduct;
struct CRefShopSection;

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

}  // namespace archery
