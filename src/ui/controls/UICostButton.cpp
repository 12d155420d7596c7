/*
 * Stores type, cost and callback together, then draws them, so that a tap reports the price last
 * set.
 */
#include "ui/controls/UICostButton.h"

#include "core/GameObjectUtility.h"
#include "data/tables/ShopTables.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UICostButton);

using namespace GameObjectUtility;

void UICostButton::awake() {
    SafeSetClickEvent(&object(), [this] {
        // Calls a copy, as the callback may set the button again and so replace m_CallBack while
        // it still runs.
        if (const auto callback = m_CallBack) callback(m_CostType, m_Cost);
    });
}

void UICostButton::SetCostButton(ECostType type, int cost, Callback callback) {
    m_CostType = type;
    m_Cost = cost;
    m_CallBack = std::move(callback);
    SetCostButton(type, UIUtility::GetNumberChange(cost));
}

// Without a product only the callback changes, and the former price stays.
void UICostButton::SetCostButton(const CRefShopProduct* refShop, Callback callback) {
    if (refShop)
        SetCostButton(static_cast<ECostType>(refShop->CostType), refShop->CostAmount, std::move(callback));
    else
        m_CallBack = std::move(callback);
}

void UICostButton::SetCostButton(ECostType type, const std::string& szCost) {
    // Judged by m_Cost, not by the text, so the numeric form stores the cost before it comes here.
    // Without a free label, a cost of 0 is shown as the given text.
    const bool isFree = m_Cost == 0 && m_labelFree;
    SafeSetActive(m_labelFree, isFree);
    SafeSetActive(m_sprCostIcon, !isFree);
    SafeSetActive(m_labelCost, !isFree);
    if (isFree) SafeText(m_labelFree, LocalizeUtility::Localize("Common_Free"));
    if (m_sprCostIcon) m_sprCostIcon->spriteName = UIUtility::GetCostIconName(type);
    SafeText(m_labelCost, szCost);
}

}  // namespace archery
