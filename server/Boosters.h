#pragma once

// Boosters: items that help in a hunt, or in a round of a duel, if they are switched on when it begins. Each time uses
// one up.

#include "server/Requests.h"

namespace archery {

bool isBoosterFor(const CRefGameItem& row, EGameMode mode);
std::vector<int32_t> activeBoosters(const Context& context, EGameMode mode);
// consumeBoosters() takes one of each booster. One whose last has been taken stays on until switchOffUsedUp(), at the
// end of the hunt or round.
void consumeBoosters(Context& context, const std::vector<int32_t>& boosters);
void switchOffUsedUp(Context& context);

// The sum of these boosters' bonuses for one effect; 1 means 100 % more.
float boosterBonus(const CReferenceManager& tables, const std::vector<int32_t>& boosters,
                   EConsumableItemEffectType effect);

}  // namespace archery
