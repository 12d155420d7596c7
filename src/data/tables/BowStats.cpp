/*
 * Adds the columns of a level row and a rank row and converts the sums to the stats of a bow.
 * Damage and range stay in table units, while the other columns are stored x10000 and become
 * fractions.
 */
#include "data/tables/BowStats.h"

#include "data/tables/BowTables.h"

namespace archery {

CBowInfo::CStatInfo BowStats(const CRefBowLevelGroup& level, const CRefBowRankGroup* given) {
    // A default row adds 0 everywhere, so a missing rank needs no separate path.
    static const CRefBowRankGroup unranked;
    const CRefBowRankGroup& rank = given ? *given : unranked;
    // Applied to the integer sum: 15000 from the level and 2500 from the rank give 1.75.
    const auto share = [](int32_t tenThousandths) { return static_cast<float>(tenThousandths) / 10'000; };
    return {
        .MinDamage = level.DamageMin + rank.AddedDamageMin,
        .MaxDamage = level.DamageMax + rank.AddedDamageMax,
        .Range = level.Range + rank.AddedRange,
        .DamageReducedOutOfRange = 0.5f,
        .DamageMultiplierHeadShot = share(level.DamageMultiplerHeadShot + rank.AddedDamageMultiplerHeadShot),
        .DamageMultiplierLungShot = share(level.DamageMultiplerLungShot + rank.AddedDamageMultiplerLungShot),
        .DamageMultiplierHeartShot = share(level.DamageMultiplerHeartShot + rank.AddedDamageMultiplerHeartShot),
        .DrawTime = share(level.DrawTime + rank.AddedDrawTime),
        .Accuracy = share(level.Accuracy + rank.AddedAccuracy),
        .ReloadTime = share(level.ReloadTime + rank.AddedReloadTime),
    };
}

}  // namespace archery
