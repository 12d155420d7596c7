/*
 * Puts a buy button into one of three states: not on sale, at full price, or at a discount.
 * SetBuyButton() checks the sale period first and returns early outside it. Otherwise it works out
 * the price and hands it, with the callback, to SetCostButton().
 */
#include "ui/UIBuyButton.h"

#include <cmath>

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIBuyButton);

using namespace GameObjectUtility;

void UIBuyButton::SetBuyButton(Callback callback, ECostType costType, int cost, CommonDefine::SalePolicy salePolicy,
                               std::string_view saleStartTime, std::string_view saleEndtime,
                               CommonDefine::SalePolicy discountPolicy, int discountRate,
                               std::string_view discountStartTime, std::string_view discountEndTime) {
    const bool isOnSale = UIUtility::ValidSale(salePolicy, saleStartTime, saleEndtime);
    SafeSetActive(m_objBuy, isOnSale);
    SafeSetActive(m_objBuyNot, !isOnSale);
    if (!isOnSale) {
        // The return below skips the discount step, so a badge left from an earlier call has to be
        // hidden here.
        SafeSetActive(m_objSale, false);
        m_CallBack = nullptr;  // it was for what the button showed before
        return;
    }
    // A rate of 0 or less counts as no discount, whatever its period says.
    const bool isCheaper = discountRate > 0 && UIUtility::ValidSale(discountPolicy, discountStartTime, discountEndTime);
    SafeSetActive(m_objSale, isCheaper);
    // With cost 99 and rate 15 the price becomes 0.85 * 99 = 84.15, rounded to 84, while the
    // labels show "-15%" and the old cost of 99.
    int price = cost;
    if (isCheaper) {
        SafeTextFormat(m_labelSalePer, "-{0}%", discountRate);
        SafeText(m_labelSaleOriCost, UIUtility::GetNumberChange(cost));
        // In the server's precision, so that both ask for the same amount.
        price = static_cast<int>(std::round(static_cast<float>(100 - discountRate) / 100 * static_cast<float>(cost)));
    }
    SetCostButton(costType, price, std::move(callback));
}

}  // namespace archery
