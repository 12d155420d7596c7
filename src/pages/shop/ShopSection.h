#pragma once

// Base class of the shop's sections. Each section has a file that is named after its tab, as the player reads it:
// OffersTab, ProPassTab, CardsTab, ChestsTab and SuppliesTab. After every purchase, all sections are filled again from
// the design tables and the account.

#include "core/MonoBehaviourObject.h"

namespace archery {

struct CRefShopProduct;
struct CRefShopSection;

// A section of the design tables, with those of its products that this store sells and whose sale has not ended.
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
