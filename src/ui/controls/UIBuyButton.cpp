/*
 * Turns sale terms into the button's look, and checks the same terms again at the tap, since the
 * clock may have moved on while the screen stayed open.
 */
#include "ui/controls/UIBuyButton.h"

#include "core/GameObjectUtility.h"
#include "data/tables/Prices.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIBuyButton);

using namespace GameObjectUtility;

bool SaleTerms::IsOnSale() const {
    return UIUtility::ValidSale(Sale, SaleStart, SaleEnd);
}

bool SaleTerms::IsCheaper() const {
    return DiscountRate > 0 && UIUtility::ValidSale(Discount, DiscountStart, DiscountEnd);
}

int32_t SaleTerms::Price() const {
    return IsCheaper() ? DiscountedPrice(Cost, DiscountRate) : Cost;
}

void UIBuyButton::SetBuyButton(const SaleTerms& terms, Callback callback) {
    const bool isOnSale = terms.IsOnSale();
    SafeSetActive(m_objBuy, isOnSale);
    SafeSetActive(m_objBuyNot, !isOnSale);
    SafeSetActive(m_objSale, isOnSale && terms.IsCheaper());
    if (!isOnSale) {
        m_CallBack = nullptr;  // the old callback belongs to the previous price
        return;
    }
    SafeText(m_labelSalePer, "-" + UIUtility::GetPercent(terms.DiscountRate));
    SafeText(m_labelSaleOriCost, UIUtility::GetNumberChange(terms.Cost));
    // The lambda holds its own copies of the terms and the callback. If a discount from 100 to 80
    // ends before the tap, `shown` is still 80 but Price() now gives 100, so the button is set up
    // again instead of calling back.
    SetCostButton(terms.CostType, terms.Price(), [=, this](ECostType type, int shown) {
        if (terms.IsOnSale() && terms.Price() == shown)
            callback(type, shown);
        else
            SetBuyButton(terms, callback);
    });
}

}  // namespace archery
