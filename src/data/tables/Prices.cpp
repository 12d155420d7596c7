#include "data/tables/Prices.h"

#include <cmath>

namespace archery {

static int32_t part(float share, int32_t cost) {
    return static_cast<int32_t>(std::round(share * static_cast<float>(cost)));
}

int32_t DiscountedPrice(int32_t cost, int32_t percentOff) {
    return part(static_cast<float>(100 - percentOff) / 100, cost);
}

int32_t MissionPrice(const CBowRankUpMissionInfo& mission, int32_t cost) {
    if (mission.CompleteCnt <= 0) return 0;
    const int32_t left = mission.CompleteCnt - mission.ProgressCnt;
    return part(static_cast<float>(left) / static_cast<float>(mission.CompleteCnt), cost);
}

}  // namespace archery
