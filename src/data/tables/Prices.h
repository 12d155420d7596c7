#pragma once

// Prices that come of a sum. The player pays what the game shows, so that server and game reckon them here, in
// single precision and with halves rounded up.

#include "net/game/ItemInfos.h"

namespace archery {

struct CRefVictoryChest;

int32_t DiscountedPrice(int32_t cost, int32_t percentOff);

// What is left of a mission, of the price of all of it.
int32_t MissionPrice(const CBowRankUpMissionInfo& mission, int32_t cost);

// A chest won in a duel: how long it takes to unlock, less that many percent, and of the rest so many ten-thousandths.
int32_t ChestSeconds(const CRefVictoryChest& grade, float percentOff, float ratio);
// What opening it at once costs for each second, and for all that are left.
float ChestSecondPrice(const CRefVictoryChest& grade);
int32_t ChestPrice(float secondPrice, double secondsLeft);
constexpr int32_t HighestChestPrice = 999'999;

}  // namespace archery
