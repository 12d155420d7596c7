#pragma once

// Fills a recycled list whose items are rows of the design tables, of which one may be selected:
//
//     FillRows<UISlotBowInfo, CRefBow>(m_wrapBow, [](int index) { ... }, isSelected, select);
//
// When the selection has changed, call UpdateItemForRefresh() to show it. A tapped row scrolls to the middle.

#include "core/GameObjectUtility.h"
#include "ui/lists/CustomUIWrapContent.h"

namespace archery {

template <class Slot, class Row>
void FillRows(const Ref<CustomUIWrapContent>& list, std::function<const Row*(int)> rowAt,
              std::function<bool(const Row&)> isSelected, std::function<void(const Row&)> select) {
    if (!list) return;
    list->onInitializeItem = [=](SceneObject* go, int, int index) {
        auto* slot = go->getComponent<Slot>();
        const Row* row = rowAt(index);
        if (!slot || !row) return;
        slot->UpdateData(*row, isSelected(*row));
        GameObjectUtility::SafeSetClickEvent(go, [=] {
            select(*row);
            if (list->isLaidOut()) list->StartScrollMoveSpring(index, WrapContentMoveTypes::Center);
        });
    };
}

}  // namespace archery
