#pragma once

// A button with a price on it. A tap hands the price to whoever set it.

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
    Ref<UILabel> m_labelFree;  // instead of both when it costs nothing
    FIELDS(UICostButton, m_sprCostIcon, m_labelCost, m_labelFree)

    void SetCostButton(ECostType type, int cost, Callback callback);
    void SetCostButton(const CRefShopProduct* refShop, Callback callback);
    void SetCostButton(ECostType type, const std::string& szCost);  // the amount as it is to be read

    void awake() override;

protected:
    Callback m_CallBack;

private:
    ECostType m_CostType = ECostType::None;
    int m_Cost = 0;
};

}  // namespace archery
