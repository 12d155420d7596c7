/*
 * Declares a component with one label for each of five character effects and a single method that
 * fills them together.
 */
#pragma once

// The combined bonuses of all characters that the player owns.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

class UICharacterSkillInfo : public MonoBehaviourObject {
public:
    // Each label is named after the ECharacterEffectType value it shows; a new effect needs a
    // label here, in FIELDS and in SetUIData.
    Ref<UILabel> m_labelHuntCoinAmountIncrease, m_labelHuntCoinRewardCntIncrease,
        m_labelPlayerExpIncreaseWhenLureLevelUp, m_labelBowMasteryExpIncreaseWhenBowLevelUp,
        m_labelBowMasteryExpIncreaseWhenBowRankUp;
    FIELDS(UICharacterSkillInfo, m_labelHuntCoinAmountIncrease, m_labelHuntCoinRewardCntIncrease,
           m_labelPlayerExpIncreaseWhenLureLevelUp, m_labelBowMasteryExpIncreaseWhenBowLevelUp,
           m_labelBowMasteryExpIncreaseWhenBowRankUp)

    void SetUIData();
};

}  // namespace archery
