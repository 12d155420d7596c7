#pragma once

// Ranked seasons: divisions, leagues and the rewards of their places.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefWinPointDivision {
    int32_t ID = 0;
    TableText DivisionName;
    int32_t DivisionBonusValue = 0;  // percent more cards in chests
    TableText DivisionEmblemAssetID;
    int32_t LeagueMemberCount = 0;
    int32_t PromotionRange = 0;                 // the last rank that moves up; 0: nobody
    int32_t DemotionRange = 0;                  // the first rank that moves down; 0: nobody
    int32_t EndLeagueCreationOffsetMinute = 0;  // nobody can join in these last minutes of the season

    FIELDS(CRefWinPointDivision, ID, DivisionName, DivisionBonusValue, DivisionEmblemAssetID, LeagueMemberCount,
           PromotionRange, DemotionRange, EndLeagueCreationOffsetMinute)
};

// The reward of places RankStart to RankEnd.
struct CRefWinPointReward {
    int32_t ID = 0;  // RefWinPointDivision
    int32_t RankStart = 0;
    int32_t RankEnd = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefWinPointReward, ID, RankStart, RankEnd, RewardType, RewardKey, RewardAmount)
};

struct CRefChampionshipDivision {
    int32_t ID = 0;
    int32_t UserLevelStart = 0;
    int32_t LeagueMemberCount = 0;
    int32_t AnimalSlotCountGroupID = 0;         // RefAnimalSlotCountGroup
    int32_t AnimalRarityGroupID = 0;            // RefAnimalRarityGroup
    int32_t AnimalLureStageGroupID = 0;         // RefAnimalLureStageGroup
    int32_t EndLeagueCreationOffsetMinute = 0;  // nobody can join in these last minutes of the season

    FIELDS(CRefChampionshipDivision, ID, UserLevelStart, LeagueMemberCount, AnimalSlotCountGroupID, AnimalRarityGroupID,
           AnimalLureStageGroupID, EndLeagueCreationOffsetMinute)
};

// The reward of places RankStart to RankEnd.
struct CRefChampionshipReward {
    int32_t ID = 0;  // RefChampionshipDivision
    int32_t RankStart = 0;
    int32_t RankEnd = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefChampionshipReward, ID, RankStart, RankEnd, RewardType, RewardKey, RewardAmount)
};

struct CRefEventChampionship {
    int32_t AnimalID_Event = 0;  // RefAnimal
    int32_t AssetChange_Probability = 0;
    int32_t AssetChange_Limit = 0;
    uint8_t RewardType_FirstKill = 0;  // EItemType
    int32_t RewardKey_FirstKill = 0;
    int32_t RewardAmount_FirstKill = 0;

    FIELDS(CRefEventChampionship, AnimalID_Event, AssetChange_Probability, AssetChange_Limit, RewardType_FirstKill,
           RewardKey_FirstKill, RewardAmount_FirstKill)
};

struct CRefEventChampionship_AnimalChange {
    int32_t GroupID = 0;
    int32_t AnimalID_Original = 0;  // RefAnimal
    int32_t AnimalID_Changed = 0;   // RefAnimal
    int32_t AnimalChange_Probability = 0;

    FIELDS(CRefEventChampionship_AnimalChange, GroupID, AnimalID_Original, AnimalID_Changed, AnimalChange_Probability)
};

struct CRefEventChampionshipReward {
    int32_t RankStart = 0;
    int32_t RankEnd = 0;
    uint8_t RewardGroup = 0;  // RefEventChampionshipRewardGroup

    FIELDS(CRefEventChampionshipReward, RankStart, RankEnd, RewardGroup)
};

struct CRefEventChampionshipRewardGroup {
    int32_t GroupID = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefEventChampionshipRewardGroup, GroupID, RewardType, RewardKey, RewardAmount)
};

struct CRefRankingConfig {
    TableText name;
    TableText value;

    FIELDS(CRefRankingConfig, name, value)
};

}  // namespace archery
