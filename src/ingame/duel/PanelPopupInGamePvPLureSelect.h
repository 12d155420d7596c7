#pragma once

// Before a duel each player picks the animal that they will lure. When the time is up, the first card that can be
// picked is taken; a player who has none of these lures leaves the match.
//
//     choice->SetLureData(field.DicTargetAnimalID);
//     UIPopupPanelManager::PlayPopup(choice);

#include "engine/base/OrderedMap.h"
#include "ingame/duel/UIAnimalLureSelectSlot.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PanelPopupInGamePvPLureSelect : public UIPopupPanel {
public:
    Ref<UILabel> m_labelTime;
    Ref<SceneObject> m_objCards;
    std::vector<Ref<UIAnimalLureSelectSlot>> m_listLureSlots;  // children of m_objCards, from left to right
    FIELDS_DERIVED(PanelPopupInGamePvPLureSelect, UIPopupPanel, m_labelTime, m_objCards, m_listLureSlots)

    void SetLureData(const OrderedMap<int32_t, bool>& dicLure);  // animals; true: the player has its lure

    void OnAniEventMoveStart();  // called by an animation of the layout

    void OnIn(bool isFirstCall) override;

private:
    void centerCards();
    void OnSelectSlot(int32_t animalID, bool isLock);
    void pickFirst();
    Routine countDown();

    RoutineSlot m_TimeUpdateCoroutine;
};

}  // namespace archery
