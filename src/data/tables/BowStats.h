#pragma once

#include "net/game/ItemInfos.h"

namespace archery {

struct CRefBowLevelGroup;
struct CRefBowRankGroup;

// A bow's stats at a level and, if not null, a rank: for the player's bows on the server and for previews in the game.
CBowInfo::CStatInfo BowStats(const CRefBowLevelGroup& level, const CRefBowRankGroup* rank);

}  // namespace archery
