#pragma once

// Items that help in a hunt, or in a round of a duel, when they are on as it begins. Each time uses one up.

#include "server/Requests.h"

namespace archery {

bool isBoosterFor(const CRefGameItem& row, EGameMode mode);
std::vector<int32_t> boostersOn(const Visit& visit, EGameMode mode);
// One that is used up stays on for as long as it helps.
void useUp(Visit& visit, const std::vector<int32_t>& boosters);
void switchOffUsedUp(Visit& visit);

// What these boosters add up to for one effect, 1 being all of it again.
float boost(const CReferenceManager& tables, const std::vector<int32_t>& boosters, EConsumableItemEffectType effect);

}  // namespace archery
