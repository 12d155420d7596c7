#include "pages/bows/BowValues.h"

#include "ui/controls/UIUtility.h"

namespace archery {

static float speed(float seconds) {
    return seconds > 0 ? 1 / seconds : 0;
}

BowValues::BowValues(const CBowInfo::CStatInfo& stats)
    : MinDamage(stats.MinDamage),
      MaxDamage(stats.MaxDamage),
      Range(static_cast<float>(stats.Range)),
      HeartShot(1 + stats.DamageMultiplierHeartShot),
      LungShot(1 + stats.DamageMultiplierLungShot),
      HeadShot(1 + stats.DamageMultiplierHeadShot),
      DrawSpeed(speed(stats.DrawTime)),
      ReloadSpeed(speed(stats.ReloadTime)),
      Accuracy(10 * stats.Accuracy) {}

std::string DamageText(int32_t min, int32_t max, std::string_view between) {
    std::string text = UIUtility::GetNumberChange(min);
    if (max != min) text += std::string(between) + UIUtility::GetNumberChange(max);
    return text;
}

}  // namespace archery
