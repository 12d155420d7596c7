#pragma once

// The card of a lure in a duel, with marks for the chosen, the winning and the locked one. A tap reports the animal.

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

    // The card is locked and ignores taps if the argument is null or the design tables lack the animal. `info` is for a
    // duel that has begun: its animals can be hunted without owning the lure.
    void SetAnimalInfo(const SelectAnimalLureInfo* info, TapCallback callback);
    void SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure, TapCallback callback);

    void SetSelect(bool isSelect, bool isCollider);
    void SetCollider(bool enable);  // whether it can be tapped
    void SetVisibleWinning(bool isVisible);

    // The depth of the card among the panels of its page, as set in the layout.
    int OriPanelDepth() const { return m_oriPanelDepth; }
    void SetPanelDepth(int depth);
    void ResetPanelDepth() { SetPanelDepth(m_oriPanelDepth); }

    int32_t ItemID() const { return m_AnimalID; }  // the animal's ID; 0: none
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
