/*
 * Fills five labels, each with the account's total for one character effect turned into text.
 */
#include "pages/gear/UICharacterSkillInfo.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "player/account/AccountManager.h"

namespace archery {

REGISTER_COMPONENT(UICharacterSkillInfo);

// The texts are a snapshot: call this again after the owned characters change.
void UICharacterSkillInfo::SetUIData() {
    // Reads the total and formats it with the same type, so a label cannot get the value of one
    // effect and the wording of another.
    const auto show = [](const Ref<UILabel>& label, ECharacterEffectType type) {
        GameObjectUtility::SafeText(label, CommonDefine::GetCharacterEffect(
                                               type, AccountManager::Instance().GetCharacterTotalEffectValue(type)));
    };
    using enum ECharacterEffectType;
    show(m_labelHuntCoinAmountIncrease, HuntCoinAmountIncrease);
    show(m_labelHuntCoinRewardCntIncrease, HuntCoinRewardCntIncrease);
    show(m_labelPlayerExpIncreaseWhenLureLevelUp, PlayerExpIncreaseWhenLureLevelUp);
    show(m_labelBowMasteryExpIncreaseWhenBowLevelUp, BowMasteryExpIncreaseWhenBowLevelUp);
    show(m_labelBowMasteryExpIncreaseWhenBowRankUp, BowMasteryExpIncreaseWhenBowRankUp);
}

}  // namespace archery
