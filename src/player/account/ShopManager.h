#pragma once

#include "ui/panels/NoticeAnswer.h"

namespace archery {
struct CRefShopProduct;
}

namespace archery::ShopManager {

// Buys with coins or cash. The server takes them and sends what was bought; whoever cannot pay is told, and
// `afterNotice` follows their OK.
void PurchaseProduct(const CRefShopProduct& product, NoticeAnswer afterNotice = {});

}  // namespace archery::ShopManager
