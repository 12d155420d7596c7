#pragma once

// The buttons below a hunter or an outfit. One of the three is shown: already equipped, equip, or buy.

#include "core/GameObjectUtility.h"
#include "player/account/Payment.h"
#include "ui/controls/UIBuyButton.h"

namespace archery {

struct WearButtons {
    Ref<SceneObject> equipped, equip;
    Ref<UIBuyButton> buy;

    template <class Item, class Row>
    void Show(const std::shared_ptr<Item>& own, const Row& row, const std::function<void()>& purchase) const {
        const bool isOwned = own && own->IsCompletion();
        GameObjectUtility::SafeSetActive(equipped, isOwned && own->IsAttach);
        GameObjectUtility::SafeSetActive(equip, isOwned && !own->IsAttach);
        GameObjectUtility::SafeSetActive(buy, !isOwned);
        if (buy)
            buy->SetBuyButton(SaleTerms::Of(row),
                              [purchase](ECostType type, int cost) { PayOrNotice(type, cost, purchase); });
    }
};

}  // namespace archery
