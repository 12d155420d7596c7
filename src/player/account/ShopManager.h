#pragma once

#include <functional>

#include "data/tables/ShopTables.h"

namespace archery::ShopManager {

// Buys with coins or cash. The server takes them and sends what was bought; whoever cannot pay is told, and
// `afterNotice` follows their OK.
void PurchaseProduct(const CRefShopProduct& product, std::function<void()> afterNotice = {});

}  // namespace archery::ShopManager
