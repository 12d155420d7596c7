#pragma once

// When seasons begin and end, the same for every player, and what becomes of them when one is over.

#include "data/tables/CReferenceManager.h"
#include "server/PlayerStore.h"

namespace archery {

CNotifyQuestPassSeasonInfo questPassSeason(DateTime now);
CNotifyRankingSeasonInfo rankingSeason(DateTime now, ERankingType type);
CNotifyRankingSeasonInfo rankingSeason(const CReferenceManager& tables, const Campaign& campaign, DateTime now);
DateTime campaignEnd(const CRefEventQuestCampaign& row, DateTime start);  // for whoever begins it then
DateTime nextSeasonChange(DateTime now);  // the next time at which any of them begins or ends

// Settles the rankings that have ended: everybody who took part learns their place and finds its reward in a gift.
void closeRankings(PlayerStore& players, const CReferenceManager& tables, DateTime now);
// The player's record in the season that runs; null between two seasons.
SeasonRecord* enterSeason(Account& account, const CReferenceManager& tables, DateTime now);

}  // namespace archery
