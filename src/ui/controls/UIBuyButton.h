#pragma once

// A button with the price of something that may be sold, or discounted, only for a time. If that time has just ended
// when the player taps, nothing is bought, and the button shows the new state.

#include <optional>

#include "core/CommonDefine.h"
#include "ui/controls/UICostButton.h"

namespace archery {

// What something costs, when it is sold and when it is cheaper. Times as the design tables write them.
struct SaleTerms {
    ECostType CostType = ECostType::None;
    int32_t Cost = 0;
    CommonDefine::SalePolicy Sale = CommonDefine::SalePolicy::None;
    std::string SaleStart, SaleEnd;
    CommonDefine::SalePolicy Discount = CommonDefine::SalePolicy::None;
    int32_t DiscountRate = 0;  // percent
    std::string DiscountStart, DiscountEnd;

    // Reads the terms from a table row that has these columns.
    template <class Row>
    static SaleTerms Of(const Row& row) {
        using Policy = CommonDefine::SalePolicy;
        return {static_cast<ECostType>(row.CostType),
                row.CostAmount,
                static_cast<Policy>(row.SalePolicy),
                row.SaleStartTime,
                row.SaleEndTime,
                static_cast<Policy>(row.DiscountPolicy),
                row.DiscountRate,
                row.DiscountStartTime,
                row.DiscountEndTime};
    }

    bool IsOnSale() const;
    bool IsCheaper() const;
    int32_t Price() const;
};

class UIBuyButton : public UICostButton {
public:
    Ref<SceneObject> m_objBuy, m_objBuyNot;  // shown while on sale, and while not
    Ref<SceneObject> m_objSale;              // the discount's badge
    Ref<UILabel> m_labelSaleOriCost, m_labelSalePer;
    FIELDS_DERIVED(UIBuyButton, UICostButton, m_objBuy, m_objBuyNot, m_objSale, m_labelSaleOriCost, m_labelSalePer)

    void SetBuyButton(const SaleTerms& terms, Callback callback);
};

}  // namespace archery
