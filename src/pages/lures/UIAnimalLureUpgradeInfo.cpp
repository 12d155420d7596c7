/*
 * Fills the two labels of one lure effect: its value, and what the next level adds. m_EffectType
 * selects the table columns and the text format. Weight and chance share the lambda `show`, while
 * fur ranks and experience build their own texts. Repeated calls with a rising progress move the
 * first three towards the next level.
 */
#include "pages/lures/UIAnimalLureUpgradeInfo.h"

#include <cmath>

#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "engine/object/ComponentRegistry.h"
#include "pages/lures/LureEffects.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalLureUpgradeInfo);

using GameObjectUtility::SafeText;

static float between(int32_t from, int32_t to, float progress) {
    return std::lerp(static_cast<float>(from), static_cast<float>(to), progress);
}

void UIAnimalLureUpgradeInfo::SetUpgradeInfo(const CRefAnimalLureLevelGroup& level,
                                             const CRefAnimalLureLevelGroup* next, float progress) {
    // Without a next level both ends are the same, so nothing moves and no bonus appears.
    const CRefAnimalLureLevelGroup& to = next ? *next : level;
    // The design table stores these values in hundredths.
    const auto show = [&](int32_t now, int32_t then, const std::function<std::string(float)>& text) {
        // From 1250 to 1500 at progress 0.5, 13.75 is formatted here. The bonus below ignores the
        // progress and stays at 2.5.
        SafeText(m_labelValue, text(between(now, then, progress) / 100));
        SafeText(m_labelUpgradeValue, then > now ? "+" + text(static_cast<float>(then - now) / 100) : "");
    };
    switch (m_EffectType) {
        case CommonDefine::AnimalLureEffectTypes::Weight:
            return show(level.AverageWeightShown, to.AverageWeightShown,
                        [](float kilograms) { return UIUtility::GetWeight(kilograms, true); });
        case CommonDefine::AnimalLureEffectTypes::Chance:
            return show(level.Probability, to.Probability,
                        [](float percent) { return UIUtility::GetPercent(percent, "0.##"); });
        case CommonDefine::AnimalLureEffectTypes::FurRank: {
            // The copy takes the blended ranks, so the caller's row stays unchanged. The casts
            // drop fractions: halfway from 2 to 5, 3.5 becomes 3.
            CRefAnimalLureLevelGroup present = level;
            present.MinFurRankShown =
                static_cast<int32_t>(between(level.MinFurRankShown, to.MinFurRankShown, progress));
            present.MaxFurRankShown =
                static_cast<int32_t>(between(level.MaxFurRankShown, to.MaxFurRankShown, progress));
            SafeText(m_labelValue, FurText(present));
            const bool isBetter = to.MinFurRankShown > 0 && FurText(to) != FurText(level);
            return SafeText(m_labelUpgradeValue, isBetter ? FurText(to) : "");
        }
        case CommonDefine::AnimalLureEffectTypes::Exp:
            // Experience ignores the progress and leaves m_labelUpgradeValue untouched.
            return SafeText(m_labelValue, next ? "+" + UIUtility::GetNumberChange(next->UserEXPGain) : "0");
        case CommonDefine::AnimalLureEffectTypes::None:
            return;
    }
}

}  // namespace archery
