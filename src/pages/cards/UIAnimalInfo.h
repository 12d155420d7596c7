#pragma once

// The card of a lure that the player owns, or of any animal. SetAnimalInfo(null) changes nothing.

#include "pages/cards/UIAnimalCard.h"
#include "pages/cards/UpgradeStep.h"

namespace archery {

class UIAnimalInfo : public UIAnimalCard {
public:
    Ref<SceneObject> m_objUpgrade;  // shown with enough cards, animated if the player can also pay
    Ref<SceneObject> m_objEquipped;
    FIELDS_DERIVED(UIAnimalInfo, UIAnimalCard, m_objUpgrade, m_objEquipped)

    virtual void SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure);
    virtual void SetAnimalInfo(const CRefAnimal* row, int32_t level, int32_t amount, bool isAttach);
    void SetEquipped(bool isEquipped);
    void UpgradeDirection(const LureStep& now, float time, float delay);  // animates the cards after an upgrade

    int32_t AnimalID() const { return m_AnimalID; }  // 0: none
};

}  // namespace archery
