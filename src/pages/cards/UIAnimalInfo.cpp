/*
 * Adds the upgrade mark and the equipped mark to the common card, using the level step that
 * ShowAnimal returns.
 */
#include "pages/cards/UIAnimalInfo.h"

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalInfo);

void UIAnimalInfo::SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure) {
    if (lure) SetAnimalInfo(lure->RefData, lure->Level(), lure->Amount, lure->IsAttach);
}

void UIAnimalInfo::SetAnimalInfo(const CRefAnimal* row, int32_t level, int32_t amount, bool isAttach) {
    if (!row) return;
    ShowReadyMark(m_objUpgrade, ShowAnimal(*row, level, amount));
    SetEquipped(isAttach);
}

void UIAnimalInfo::SetEquipped(bool isEquipped) {
    GameObjectUtility::SafeSetActive(m_objEquipped, isEquipped);
}

// The routine outlives this call, so the callback holds its own copy of the step. PlayCards
// receives the update of the mark as that callback, instead of it being made here at once.
void UIAnimalInfo::UpgradeDirection(const LureStep& now, float time, float delay) {
    startRoutine(PlayCards(m_labelLevelCount, m_GaugeLevel, now, time, delay,
                           [this, now] { ShowReadyMark(m_objUpgrade, now); }));
}

}  // namespace archery
