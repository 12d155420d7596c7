#pragma once

// An animal of the book, whether the player has its lure or not.

#include "pages/cards/UIAnimalInfo.h"

namespace archery {

class PanelAnimalBookAnimalInfoSlot : public UIAnimalInfo {
public:
    Ref<SceneObject> m_objSelect, m_objLock, m_objNew;
    FIELDS_DERIVED(PanelAnimalBookAnimalInfoSlot, UIAnimalInfo, m_objSelect, m_objLock, m_objNew)

    void UpdateData(const CRefAnimal& animal, bool isSelect);
};

}  // namespace archery
