/*
 * Fills one animal's slot from the player's lure for it; without a lure, the slot shows level 0,
 * amount 0 and no equipped mark.
 */
#include "pages/animalbook/PanelAnimalBookAnimalInfoSlot.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"

namespace archery {

REGISTER_COMPONENT(PanelAnimalBookAnimalInfoSlot);

void PanelAnimalBookAnimalInfoSlot::UpdateData(const CRefAnimal& animal, bool isSelect) {
    const auto lure = AccountManager::Instance().GetAnimalLureEquipItem(animal.AnimalID);
    SetAnimalInfo(&animal, lure ? lure->Level() : 0, lure ? lure->Amount : 0, lure && lure->IsAttach);
    GameObjectUtility::SafeSetActive(m_objSelect, isSelect);
    // A lure that is not yet complete keeps the lock, just like a missing one.
    GameObjectUtility::SafeSetActive(m_objLock, !lure || !lure->IsCompletion());
    GameObjectUtility::SafeSetActive(m_objNew, lure && lure->IsNew && !isSelect);
}

}  // namespace archery
