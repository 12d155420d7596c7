#pragma once

#include "net/game/ItemInfos.h"

namespace archery {

struct CRefBowLevelGroup;
struct CRefBowRankGroup;

// What a bow can do at a level and, if it has one, a rank: the server's word on the player's bows, and the game's
// outlook on their next step.
CBowInfo::CStatInfo BowStats(const CRefBowLevelGroup& level, const CRefBowRankGroup* rank);

}  // namespace archery
