#pragma once

// The card of a lure in a duel, with marks for the chosen, the winning and the locked one. A tap reports the
// animal.

#include <functional>

#include "engine/ui/UIPanel.h"
#include "hunt/round/RoundScores.h"
#include "pages/cards/UIAnimalCard.h"

namespace archery {

class UIAnimalLureSelectSlot : public UIAnimalCard {
public:
    using TapCallback = std::function<void(int32_t animalID, bool isLock)>;

    Ref<SceneObject> m_objLevelUp;
    Ref<SceneObject> m_objSelect, m_objLock, m_objWinning;
    FIELDS_DERIVED(UIAnimalLureSelectSlot, UIAnimalCard, m_objLevelUp, m_objSelect, m_objLock, m_objWinning)

    // Without a lure, or an animal that the design tables know, the card is locked and ignores taps. The animals of a
    // duel that has begun can be hunted without a lure, too.
    void SetAnimalInfo(const SelectAnimalLureInfo* info, TapCallback callback);
    void SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure, TapCallback callback);

    void SetSelect(bool isSelect, bool isCollider);
    void SetCollider(bool enable);  // whether it can be tapped
    void SetVisibleWinning(bool isVisible);

    // The card's place among the panels of its page, counted as in the layout.
    int OriPanelDepth() const { return m_oriPanelDepth; }
    void SetPanelDepth(int depth);
    void ResetPanelDepth() { SetPanelDepth(m_oriPanelDepth); }

    int32_t ItemID() const { return m_AnimalID; }  // of the animal; 0: none
    bool IsLock() const { return m_isLock; }
    bool IsUpgradeAble() const { return m_isUpgradeAble; }

    void awake() override;

private:
    void SetAnimalInfo(const CRefAnimal& row, int32_t level, int32_t amount);
    void reset();

    bool m_isLock = true, m_isUpgradeAble = false;
    TapCallback m_Callback;
    Ref<UIPanel> m_Panel;
    int m_oriPanelDepth = 0, m_panelDepth = 0;
};

}  // namespace archery
