/*
 * Records for ranking seasons, for searching a leaderboard and for the entries found. A search
 * condition names the board, the result repeats most of that key and carries a list of records,
 * and each record points to the player's profile and, depending on the kind of ranking, to details
 * of the bow and the animal. ERankingType appears in the season, search and record types and tells
 * which of the optional parts to expect. Pointers start as null, so a reader must test them before
 * use.
 */
#pragma once

// Seasons and leaderboards.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RewardInfos.h"

namespace archery {

using namespace engine;

// The numbers are given by the order, from Duel as 1 to EventQuestCampaign as 6, and they are
// transmitted; append new values at the end.
ENUM(ERankingType, uint8_t, None = 0, Duel, Animal, Championship, WinPoint, EventChampionship, EventQuestCampaign)
ENUM(ERankingSeasonState, uint8_t, None = 0, Initializing, Ready, Running, End, Dormancy, NewSeason)
ENUM(EWinPointLeagueRankZone, uint8_t, None = 0, Promotion, Stay, Demotion)

struct CEventChampionshipTargetAnimalInfo {
    int32_t AnimalID = 0;
    int32_t EventSpawnProbability = 0;
    // Absent and 0 differ: 0 is a count with nothing remaining, while an absent value gives no
    // count at all.
    std::optional<int32_t> RemainKillableCnt;
    FIELDS(CEventChampionshipTargetAnimalInfo, AnimalID, EventSpawnProbability, RemainKillableCnt)
};

struct CRankingSeasonInfo {
    int32_t SeasonNum = 0;
    ERankingType RankingType = {};
    DateTime StartTime;
    DateTime EndTime;
    ERankingSeasonState State = {};
    // May be absent even when EndTime is set, so a countdown to the next season has to check it
    // first.
    std::optional<DateTime> NextSeasonStartTime;
    // The values are pointers: a key that is found does not yet prove that there is an object
    // behind it.
    OrderedMap<int32_t, std::shared_ptr<CEventChampionshipTargetAnimalInfo>> DicEventChampionshipTargetAnimalInfo;
    int32_t EventQuestCampaignID = 0;
    FIELDS(CRankingSeasonInfo, SeasonNum, RankingType, StartTime, EndTime, State, NextSeasonStartTime,
           DicEventChampionshipTargetAnimalInfo, EventQuestCampaignID)
};

struct CPlayerRankingProfileInfo {
    struct CClanInfo {
        int32_t ClanID = 0;
        std::string ClanName;
        int32_t MarkID = 0;
        FIELDS(CClanInfo, ClanID, ClanName, MarkID)
    };

    int16_t Level = 0;
    std::string FacebookID;
    std::string NickName;
    std::string CountryCode;
    // A null pointer leaves the player without clan data; the number 0 in ClanID is merely the
    // default inside an existing object.
    std::shared_ptr<CClanInfo> ClanInfo;
    FIELDS(CPlayerRankingProfileInfo, Level, FacebookID, NickName, CountryCode, ClanInfo)
};

struct CRankingBowDetailInfo {
    int32_t BowID = 0;
    int16_t BowLevel = 0;
    uint8_t BowRank = 0;
    int16_t BowMasteryLevel = 0;
    FIELDS(CRankingBowDetailInfo, BowID, BowLevel, BowRank, BowMasteryLevel)
};

struct CRankingAnimalDetailInfo {
    int32_t AnimalID = 0;
    // Being an integer, it cannot hold fractions: 12.7 kg converted by a plain cast would be
    // stored as 12.
    int32_t Weight = 0;  // whole kilograms
    uint8_t FurRank = 0;
    EShotType KilledShotType = {};
    int32_t KilledDamage = 0;
    float Distance = 0;
    FIELDS(CRankingAnimalDetailInfo, AnimalID, Weight, FurRank, KilledShotType, KilledDamage, Distance)
};

// One entry of a board, used for several kinds of ranking. Parts that do not belong to the kind at
// hand stay null or empty.
struct CRankingRecordInfo {
    int64_t PID = 0;
    ERankingType RankingType = {};
    // Sorting by this number alone would put unranked players in front of the first one, as 0 is
    // less than 1; treat 0 separately.
    int32_t Rank = 0;  // 0: unranked
    int32_t Score = 0;
    std::shared_ptr<CPlayerRankingProfileInfo> RankingProfileInfo;
    OrderedMap<int32_t, int32_t> DicAnimalScore;           // by target animal
    std::shared_ptr<CRankingBowDetailInfo> BowDetailInfo;  // animal rankings only
    std::shared_ptr<CRankingAnimalDetailInfo> AnimalDetailInfo;
    OrderedMap<int32_t, std::shared_ptr<CRewardInfo>> DicFirstKillRewardedItemInfo;
    FIELDS(CRankingRecordInfo, PID, RankingType, Rank, Score, RankingProfileInfo, DicAnimalScore, BowDetailInfo,
           AnimalDetailInfo, DicFirstKillRewardedItemInfo)
};

struct CAnimalTopRankerInfo {
    int64_t PID = 0;
    std::shared_ptr<CPlayerRankingProfileInfo> RankingProfileInfo;
    int32_t AnimalID = 0;
    int32_t Score = 0;
    FIELDS(CAnimalTopRankerInfo, PID, RankingProfileInfo, AnimalID, Score)
};

// The key of a search. Members that a ranking type does not need keep their defaults: empty text,
// 0 or false.
struct CRankingRecordSearchConditionInfo {
    ERankingType RankingType = {};
    std::string CountryCode;  // empty for a global board
    int32_t AnimalID = 0;
    int32_t EventQuestCampaignID = 0;
    bool IsSupportLeagueJoinable = false;
    FIELDS(CRankingRecordSearchConditionInfo, RankingType, CountryCode, AnimalID, EventQuestCampaignID,
           IsSupportLeagueJoinable)
};

// Repeats the type, country, animal and campaign of the search, so that an answer can be matched
// with the board on display. An answer for another board can thus be recognised by comparing these
// four.
struct CRankingRecordSearchResultInfo {
    int64_t PID = 0;
    ERankingType RankingType = {};
    uint8_t DivisionID = 0;
    int32_t LeagueID = 0;
    std::string CountryCode;  // empty on a global board
    int32_t AnimalID = 0;
    int32_t EventQuestCampaignID = 0;
    std::vector<int32_t> TargetAnimalIDs;
    // May be empty, and its elements are pointers that need a test of their own.
    std::vector<std::shared_ptr<CRankingRecordInfo>> RankingRecordInfos;
    FIELDS(CRankingRecordSearchResultInfo, PID, RankingType, DivisionID, LeagueID, CountryCode, AnimalID,
           EventQuestCampaignID, TargetAnimalIDs, RankingRecordInfos)
};

struct CPrevSeasonRankingRecordInfo {
    int64_t PID = 0;
    ERankingType RankingType = {};
    int32_t Rank = 0;
    int32_t Score = 0;
    std::shared_ptr<CPlayerRankingProfileInfo> RankingProfileInfo;
    // The lack of a reward is marked inside the object, so a pointer that is set is not enough:
    // check it for null, then compare ItemType with None.
    std::shared_ptr<CRewardInfo> RewardInfo;  // item type None: no reward
    FIELDS(CPrevSeasonRankingRecordInfo, PID, RankingType, Rank, Score, RankingProfileInfo, RewardInfo)
};

}  // namespace archery
