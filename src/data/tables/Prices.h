#pragma once

// Prices that come of a sum. The player pays what the game shows, so that server and game reckon them here, in
// single precision and with halves rounded up.

#include "net/game/ItemInfos.h"

namespace archery {

int32_t DiscountedPrice(int32_t cost, int32_t percentOff);

// What is left of a mission, of the price of all of it.
int32_t MissionPrice(const CBowRankUpMissionInfo& mission, int32_t cost);

}  // namespace archery
