#pragma once

// Leagues: groups of players who are ranked against each other for a season. The server fills free places with rivals
// of its own. Everybody in a league sees the same rivals, and their scores grow during the season.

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
    RankingRecords records;        // the best first; players without a score come last and have no rank
};

// What a player has done in one season of a ranking.
struct RankingEntry {
    const Account* player = nullptr;
    ERankingType type = ERankingType::None;
    const SeasonRecord* season = nullptr;
    int32_t campaignID = 0;
    const Campaign* campaign = nullptr;  // of an event's ranking; null when the player has no part in it
};

// The season and division in which a player is ranked.
struct Bracket {
    int32_t season = 0;
    uint8_t division = 0;
    auto operator<=>(const Bracket&) const = default;
};

// Works out each league once, when it is first asked for.
class Leagues {
public:
    Leagues(const PlayerStore& players, const CReferenceManager& tables) : m_players(players), m_tables(tables) {}

    // The league as it stands at this time. A player who has not joined it yet is not in its records.
    const League& of(const RankingEntry& entry, DateTime time);

private:
    const std::vector<RankingEntry>& membersOf(const RankingEntry& entry, Bracket bracket);

    const PlayerStore& m_players;
    const CReferenceManager& m_tables;
    std::map<std::tuple<ERankingType, int32_t, Bracket>, std::vector<RankingEntry>> m_members;
    std::map<std::tuple<ERankingType, int32_t, Bracket, int32_t>, League> m_leagues;
};

// The player's league in the current season.
League leagueOf(const PlayerStore& players, const CReferenceManager& tables, const Account& player, ERankingType type,
                int32_t campaignID, DateTime time);

int32_t campaignPoints(const CReferenceManager& tables, const Campaign& campaign);
std::shared_ptr<CPlayerRankingProfileInfo> profileOf(const CReferenceManager& tables, const Account& account);
// A player's picture: a Facebook id or a web address. Empty: none.
std::string pictureOf(const CReferenceManager& tables, const Account& account);
std::string pictureOf(const CReferenceManager& tables, const CRefAIProfileDummy& rival);
inline std::string FacePictures;  // address of the folder with the faces of all costumes
std::shared_ptr<CRankingRecordInfo> recordOf(const CReferenceManager& tables, const Account& account, ERankingType type,
                                             int32_t score);
void assignRanks(RankingRecords& records);

}  // namespace archery
