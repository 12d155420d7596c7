/*
 * Buys a shop product by handing its cost and the purchase request to PayOrNotice.
 */
#include "shop/ShopManager.h"

#include "net/calls/QORNetworkManager.h"
#include "ui/Payment.h"

namespace archery {

void ShopManager::PurchaseProduct(const CRefShopProduct& product, std::function<void()> afterNotice) {
    // The request captures the product by reference, so it must not run after this method returns.
    PayOrNotice(
        static_cast<ECostType>(product.CostType), product.CostAmount,
        [&] { QORNetworkManager::Instance()->SendPurchaseProductReq(product.ID, product.SectionID); },
        std::move(afterNotice));
}

}  // namespace archery
