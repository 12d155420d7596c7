#pragma once

#include "ui/panels/NoticeAnswer.h"

namespace archery {
struct CRefShopProduct;
}

namespace archery::ShopManager {

// Buys a product with coins or cash. The server takes the money and sends the goods. A player who cannot pay sees a
// notice; `afterNotice` is called when they confirm it.
void PurchaseProduct(const CRefShopProduct& product, NoticeAnswer afterNotice = {});

}  // namespace archery::ShopManager
