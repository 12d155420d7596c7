/*
 * Shows a lure on the card and adds what depends on its owner: whether it is equipped and whether
 * it can be upgraded. ShowAnimal() decides whether the cards suffice, and the price is checked
 * here on top of that.
 */
#include "gear/UIAnimalInfo.h"

#include "core/AniUtility.h"
#include "core/GameObjectUtility.h"
#include "data/account/AccountManager.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalInfo);

void UIAnimalInfo::SetAnimalInfo(const std::shared_ptr<AnimalLureEquipment>& lure) {
    if (lure) SetAnimalInfo(lure->RefData, lure->Level(), lure->Amount, lure->IsAttach);
}

void UIAnimalInfo::SetAnimalInfo(const CRefAnimal* row, int32_t level, int32_t amount, bool isAttach) {
    if (!row) return;
    const CRefAnimalLureLevelGroup* next = ShowAnimal(*row, level, amount);
    // The upgrade mark needs only the cards. With enough cards but too little money it is visible
    // without its animation being played.
    GameObjectUtility::SafeSetActive(m_objUpgrade, next != nullptr);
    SetEquipped(isAttach);

    Animation* animation = m_objUpgrade ? m_objUpgrade->getComponent<Animation>() : nullptr;
    if (!animation || !animation->clip) return;
    // Testing next first keeps the price from being read when there is no upgrade. The flag is
    // written on every call, so a card that is reused does not keep the last lure's answer.
    animation->playsAutomatically =
        next && AccountManager::Instance().CostCheck(static_cast<ECostType>(next->CostType), next->CostAmount);
    if (animation->playsAutomatically)
        AniUtility::SafePlay(animation);
    else
        UIUtility::InitAnimation(animation, animation->clip->clipName(), 0);
}

void UIAnimalInfo::SetEquipped(bool isEquipped) {
    GameObjectUtility::SafeSetActive(m_objEquipped, isEquipped);
}

void UIAnimalInfo::UpgradeDirection(float time, float delayTime, int amount, int amountMax, int nextAmount,
                                    int nextAmountMax) {
    startRoutine(UIUtility::AmountUpgradeDirectCoroutine(m_GaugeLevel, m_labelLevelCount, amount, amountMax, nextAmount,
                                                         nextAmountMax, time, delayTime, nullptr));
}

}  // namespace archery
