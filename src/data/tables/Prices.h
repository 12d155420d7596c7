#pragma once

// Calculates prices and waiting times. The player must pay exactly what the game shows, so server and game both use
// these functions. They calculate in single precision and round halves up.

#include "net/game/ItemInfos.h"

namespace archery {

struct CRefVictoryChest;

int32_t DiscountedPrice(int32_t cost, int32_t percentOff);

// The price to finish the rest of a mission; `cost` is the price of the whole mission.
int32_t MissionPrice(const CBowRankUpMissionInfo& mission, int32_t cost);

// Seconds to unlock a chest won in a duel: the normal time, reduced by `percentOff` percent, times `ratio` / 10000.
int32_t ChestSeconds(const CRefVictoryChest& grade, float percentOff, float ratio);
// The price of opening the chest at once: for one second, and for all remaining seconds, rounded up.
float ChestSecondPrice(const CRefVictoryChest& grade);
int32_t ChestPrice(float secondPrice, double secondsLeft);
constexpr int32_t HighestChestPrice = 999'999;

}  // namespace archery
