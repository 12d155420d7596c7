#pragma once

// Boosters: items that help in a hunt, or in a round of a duel, if they are switched on when it begins. Each time uses
// one up.

#include "server/Requests.h"

namespace archery {

bool isBoosterFor(const CRefGameItem& row, EGameMode mode);
std::vector<int32_t> activeBoosters(const Visit& visit, EGameMode mode);
// useUp() takes one of each booster. One whose last has been taken stays on until switchOffUsedUp(), at the end of the
// hunt or round.
void useUp(Visit& visit, const std::vector<int32_t>& boosters);
void switchOffUsedUp(Visit& visit);

// The sum of these boosters' bonuses for one effect; 1 means 100 % more.
float boosterBonus(const CReferenceManager& tables, const std::vector<int32_t>& boosters,
                   EConsumableItemEffectType effect);

}  // namespace archery
