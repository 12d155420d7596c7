#pragma once

// Players who are ranked against each other for a season. Rivals of the server's own fill up the places that are
// left, the same ones for everybody in a league; they come on as the season does.

#include "data/tables/CReferenceManager.h"
#include "server/PlayerStore.h"

namespace archery {

using RankingRecords = std::vector<std::shared_ptr<CRankingRecordInfo>>;

struct League {
    ERankingType type = ERankingType::None;
    int32_t campaignID = 0;
    uint8_t division = 1;
    int32_t number = 1;
    std::vector<int32_t> animals;  // that count in the championship
    RankingRecords records;        // the best first; who has nothing to show yet comes last, without a place
};

// The player's own, as it stands at this time. Who has yet to join it is not on it.
League leagueOf(const PlayerStore& players, const CReferenceManager& tables, const Account& player, ERankingType type,
                int32_t campaignID, DateTime time);

int32_t campaignPoints(const CReferenceManager& tables, const Campaign& campaign);
std::shared_ptr<CPlayerRankingProfileInfo> profileOf(const Account& account);
// What clients find a player's picture by; empty: there is none.
std::string pictureOf(const Account& account);
std::string pictureOf(const CReferenceManager& tables, const CRefAIProfileDummy& rival);
std::string faceOf(const CReferenceManager& tables, const CRefAIProfileDummy& rival);  // the outfit that it shows
inline std::string RivalPictures;  // the address before a picture's name
std::shared_ptr<CRankingRecordInfo> recordOf(const Account& account, ERankingType type, int32_t score);
void giveRanks(RankingRecords& records);

}  // namespace archery
