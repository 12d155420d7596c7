#pragma once

// When seasons begin and end, which is the same for every player, and how their rankings are settled.

#include "data/tables/CReferenceManager.h"
#include "server/PlayerStore.h"

namespace archery {

CNotifyQuestPassSeasonInfo questPassSeason(DateTime now);
CNotifyRankingSeasonInfo rankingSeason(DateTime now, ERankingType type);
CNotifyRankingSeasonInfo rankingSeason(const CReferenceManager& tables, const Campaign& campaign, DateTime now);
DateTime campaignEnd(const CRefEventQuestCampaign& row, DateTime start);  // if a player begins it at `start`
DateTime nextSeasonChange(DateTime now);  // when the next season of any kind begins or ends

// Settles the rankings that have ended: all players who took part are told their places and get the rewards as gifts.
void closeRankings(PlayerStore& players, const CReferenceManager& tables, DateTime now);
// The player's record in the season that runs; null between two seasons.
SeasonRecord* enterSeason(Account& account, const CReferenceManager& tables, DateTime now);

}  // namespace archery
