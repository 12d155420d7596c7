/*
 * Price and time formulas in float; shares of a cost go through one rounding helper.
 */
#include "data/tables/Prices.h"

#include <algorithm>
#include <cmath>

#include "data/tables/RewardTables.h"

namespace archery {

static int32_t roundedShare(float share, int32_t cost) {
    return static_cast<int32_t>(std::round(share * static_cast<float>(cost)));
}

int32_t DiscountedPrice(int32_t cost, int32_t percentOff) {
    // The cast prevents an integer division: 50 percent off 25 gives 0.5 * 25 = 12.5, so 13.
    return roundedShare(static_cast<float>(100 - percentOff) / 100, cost);
}

int32_t MissionPrice(const CBowRankUpMissionInfo& mission, int32_t cost) {
    // Avoids a division by zero.
    if (mission.CompleteCnt <= 0) return 0;
    const int32_t left = mission.CompleteCnt - mission.ProgressCnt;
    return roundedShare(static_cast<float>(left) / static_cast<float>(mission.CompleteCnt), cost);
}

int32_t ChestSeconds(const CRefVictoryChest& grade, float percentOff, float ratio) {
    // Rounds before applying the ratio: 5 seconds at 50 percent off become 3, and ratio 5000 makes
    // that 2; a single rounding would give 1.
    const float seconds = std::round(static_cast<float>(grade.OpenTimeSec) * (1 - percentOff / 100));
    return static_cast<int32_t>(std::round(ratio * seconds / 10'000));
}

float ChestSecondPrice(const CRefVictoryChest& grade) {
    return grade.OpenTimeSec > 0 ? static_cast<float>(grade.OpenCost) / static_cast<float>(grade.OpenTimeSec) : 0;
}

int32_t ChestPrice(float secondPrice, double secondsLeft) {
    const float price = std::ceil(secondPrice * static_cast<float>(secondsLeft));
    // Clamped before the cast, because converting a float beyond the int32_t range is undefined.
    // Negative time costs 0.
    return static_cast<int32_t>(std::clamp(price, 0.0f, float{HighestChestPrice}));
}

}  // namespace archery
