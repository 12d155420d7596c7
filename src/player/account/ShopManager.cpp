/*
 * Sends the purchase request for a shop product, with price and currency taken from its table row.
 */
#include "player/account/ShopManager.h"

#include "data/tables/ShopTables.h"
#include "player/account/Payment.h"
#include "player/server/ServerRequests.h"

namespace archery {

void ShopManager::PurchaseProduct(const CRefShopProduct& product, NoticeAnswer afterNotice) {
    // Capturing product by reference holds because PayOrNotice calls the lambda before it returns,
    // or not at all.
    PayOrNotice(
        static_cast<ECostType>(product.CostType), product.CostAmount,
        [&] { ServerRequests::SendPurchaseProductReq(product.ID, product.SectionID); }, std::move(afterNotice));
}

}  // namespace archery
