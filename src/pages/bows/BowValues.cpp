/*
 * Converts a bow's raw stats into the units shown to players.
 */
#include "pages/bows/BowValues.h"

namespace archery {

// Turns a duration into a rate: 0.5 seconds give 2 per second. Zero or less gives 0 and avoids the
// division.
static float speed(float seconds) {
    return seconds > 0 ? 1 / seconds : 0;
}

// Shot stats are bonuses on top of 1, so 0.5 becomes a multiplier of 1.5.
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

}  // namespace archery
