#pragma once

#include "core/CommonDefine.h"
#include "ui/UICostButton.h"

namespace archery {

// The price of something that may be on sale for a time only, and cheaper for a time.
class UIBuyButton : public UICostButton {
public:
    Ref<SceneObject> m_objBuy, m_objBuyNot;  // one of them shows
    Ref<SceneObject> m_objSale;              // the discount's badge
    Ref<UILabel> m_labelSaleOriCost, m_labelSalePer;
    FIELDS_DERIVED(UIBuyButton, UICostButton, m_objBuy, m_objBuyNot, m_objSale, m_labelSaleOriCost, m_labelSalePer)

    // Times as the design tables write them, the rate in percent.
    void SetBuyButton(Callback callback, ECostType costType, int cost, CommonDefine::SalePolicy salePolicy,
                      std::string_view saleStartTime, std::string_view saleEndtime,
                      CommonDefine::SalePolicy discountPolicy, int discountRate, std::string_view discountStartTime,
                      std::string_view discountEndTime);
};

}  // namespace archery
