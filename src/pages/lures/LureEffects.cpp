/*
 * Turns the numbers of a lure's level row into the texts for weight, chance and fur.
 */
#include "pages/lures/LureEffects.h"

#include <cmath>

#include "core/CommonDefine.h"
#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UILureInfo);

using GameObjectUtility::SafeText;

std::string FurText(const CRefAnimalLureLevelGroup& level) {
    const std::string worst(CommonDefine::GetFurRankString(level.MinFurRankShown));
    if (level.MinFurRankShown == level.MaxFurRankShown) return worst;
    return std::string(CommonDefine::GetFurRankString(level.MaxFurRankShown)) + "~" + worst;
}

void UILureInfo::SetLureInfo(const CRefAnimalLureLevelGroup& level) {
    // Weights are stored in hundredths: 1250 becomes 12.5.
    SafeText(m_labelWeight, UIUtility::GetWeight(static_cast<float>(level.AverageWeightShown) / 100, true));
    // The chance is also in hundredths, rounded to a whole percent with halves going up: 1250 is
    // 12.5 and shows as 13.
    const long chance = std::lround(static_cast<float>(level.Probability) / 100);
    SafeText(m_labelDice, UIUtility::GetPercent(chance));
    SafeText(m_labelFur, FurText(level));
}

}  // namespace archery
