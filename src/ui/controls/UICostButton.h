#pragma once

// A button with a price on it. A tap calls the callback with this price.

#include <functional>

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"
#include "engine/ui/UISprite.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

struct CRefShopProduct;

class UICostButton : public MonoBehaviourObject {
public:
    using Callback = std::function<void(ECostType, int)>;

    Ref<UISprite> m_sprCostIcon;
    Ref<UILabel> m_labelCost;
    Ref<UILabel> m_labelFree;  // shown instead of both when the cost is 0
    FIELDS(UICostButton, m_sprCostIcon, m_labelCost, m_labelFree)

    void SetCostButton(ECostType type, int cost, Callback callback);
    void SetCostButton(const CRefShopProduct* refShop, Callback callback);
    void SetCostButton(ECostType type, const std::string& szCost);  // the amount as formatted text

    void awake() override;

protected:
    Callback m_CallBack;

private:
    ECostType m_CostType = ECostType::None;
    int m_Cost = 0;
};

}  // namespace archery
