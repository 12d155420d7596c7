#pragma once

// The bows: their level and rank ladders, the missions between ranks, mastery, and bow cards in chests.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefBow {
    int32_t BowID = 0;
    int32_t OrderID = 0;  // within its country
    TableText Name;
    TableText Desc;
    int32_t Rarity = 0;  // EBowRarity
    int32_t CountryID = 0;
    uint8_t Type = 0;
    TableText AssetID;  // the model
    TableText IconID;
    int32_t MaxLevel = 0;
    int32_t MaxRank = 0;
    int32_t Zoom = 0;          // the sight magnifies 100 / Zoom times
    int32_t MagazineCnt = 0;   // shots between two reloads
    int32_t LevelGroupID = 0;  // RefBowLevelGroup
    int32_t RankGroupID = 0;   // RefBowRankGroup

    FIELDS(CRefBow, BowID, OrderID, Name, Desc, Rarity, CountryID, Type, AssetID, IconID, MaxLevel, MaxRank, Zoom,
           MagazineCnt, LevelGroupID, RankGroupID)
};

// One level of a bow's ladder: the price to reach it and the strength it gives.
struct CRefBowLevelGroup {
    int32_t GroupID = 0;
    int32_t Level = 0;
    int32_t CardAmount = 0;  // to reach this level
    int32_t CostType = 0;    // ECostType
    int32_t CostAmount = 0;
    int32_t BowMasteryExp = 0;  // granted on reaching it
    int32_t DamageMin = 0;
    int32_t DamageMax = 0;
    int32_t Range = 0;
    int32_t DamageMultiplerHeadShot = 0;  // x10000; the multiplier is 1 plus this value, also in the next two
    int32_t DamageMultiplerLungShot = 0;
    int32_t DamageMultiplerHeartShot = 0;
    int32_t DrawTime = 0;    // seconds x10000
    int32_t ReloadTime = 0;  // seconds x10000
    int32_t Accuracy = 0;    // x10000

    FIELDS(CRefBowLevelGroup, GroupID, Level, CardAmount, CostType, CostAmount, BowMasteryExp, DamageMin, DamageMax,
           Range, DamageMultiplerHeadShot, DamageMultiplerLungShot, DamageMultiplerHeartShot, DrawTime, ReloadTime,
           Accuracy)
};

// One rank of a bow's ladder: what it takes to reach it and what it adds to the level's strength.
struct CRefBowRankGroup {
    int32_t GroupID = 0;
    int32_t Rank = 0;
    int32_t BowLevelRequired = 0;
    uint8_t RankUpMissionType1 = 0;  // EBowRankUpMissionType, chooses the mission's table
    int32_t RankUpMissionID1 = 0;
    uint8_t RankUpMissionType2 = 0;
    int32_t RankUpMissionID2 = 0;
    uint8_t RankUpMissionType3 = 0;
    int32_t RankUpMissionID3 = 0;
    uint8_t RankUpMissionType4 = 0;
    int32_t RankUpMissionID4 = 0;
    uint8_t RankUpMissionType5 = 0;
    int32_t RankUpMissionID5 = 0;
    uint8_t CostType = 0;  // ECostType
    int32_t CostAmount = 0;
    int32_t BowMasteryExp = 0;  // granted on reaching it
    int32_t AddedDamageMin = 0;
    int32_t AddedDamageMax = 0;
    int32_t AddedRange = 0;
    int32_t AddedDamageMultiplerHeadShot = 0;   // x10000
    int32_t AddedDamageMultiplerLungShot = 0;   // x10000
    int32_t AddedDamageMultiplerHeartShot = 0;  // x10000
    int32_t AddedDrawTime = 0;                  // seconds x10000
    int32_t AddedReloadTime = 0;                // seconds x10000
    int32_t AddedAccuracy = 0;                  // x10000

    FIELDS(CRefBowRankGroup, GroupID, Rank, BowLevelRequired, RankUpMissionType1, RankUpMissionID1, RankUpMissionType2,
           RankUpMissionID2, RankUpMissionType3, RankUpMissionID3, RankUpMissionType4, RankUpMissionID4,
           RankUpMissionType5, RankUpMissionID5, CostType, CostAmount, BowMasteryExp, AddedDamageMin, AddedDamageMax,
           AddedRange, AddedDamageMultiplerHeadShot, AddedDamageMultiplerLungShot, AddedDamageMultiplerHeartShot,
           AddedDrawTime, AddedReloadTime, AddedAccuracy)
};

struct CRefBowRankUpKillMission {
    int32_t RankUpMissionID = 0;
    TableText RankUpMissionName;
    TableText RankUpMissionDesc;
    TableText StageID;
    TableText AnimalRarity;
    TableText AnimalID;
    TableText KillType;
    int32_t KillCountGoal = 0;
    uint8_t CostType = 0;  // ECostType, to finish it at once
    int32_t CostAmount = 0;

    FIELDS(CRefBowRankUpKillMission, RankUpMissionID, RankUpMissionName, RankUpMissionDesc, StageID, AnimalRarity,
           AnimalID, KillType, KillCountGoal, CostType, CostAmount)
};

struct CRefBowRankUpScoreMission {
    int32_t RankUpMissionID = 0;
    TableText RankUpMissionName;
    TableText RankUpMissionDesc;
    TableText StageID;
    TableText AnimalRarity;
    TableText AnimalID;
    int32_t ScoreGoal = 0;       // of a single kill
    int32_t StarRatingGoal = 0;  // of a single kill
    int32_t KillCountGoal = 0;
    uint8_t CostType = 0;  // ECostType, to finish it at once
    int32_t CostAmount = 0;

    FIELDS(CRefBowRankUpScoreMission, RankUpMissionID, RankUpMissionName, RankUpMissionDesc, StageID, AnimalRarity,
           AnimalID, ScoreGoal, StarRatingGoal, KillCountGoal, CostType, CostAmount)
};

struct CRefBowMasteryGroup {
    int32_t GroupID = 0;  // RefCountry::BowMasteryID
    int32_t Level = 0;
    int32_t BowMasteryEXPRequired = 0;  // total experience needed
    int32_t DamageMultiplierBowMastery = 0;

    FIELDS(CRefBowMasteryGroup, GroupID, Level, BowMasteryEXPRequired, DamageMultiplierBowMastery)
};

// How many bow cards of a rarity a chest holds.
struct CRefBowCardAmountGroup {
    int32_t GroupID = 0;
    int32_t Rarity = 0;  // EBowRarity
    int32_t MinAmount = 0;
    int32_t MaxAmount = 0;
    int32_t MaxBundleCount = 0;

    FIELDS(CRefBowCardAmountGroup, GroupID, Rarity, MinAmount, MaxAmount, MaxBundleCount)
};

struct CRefBowCardCountryGroup {
    int32_t GroupID = 0;
    int32_t Country = 0;
    int32_t Probability = 0;

    FIELDS(CRefBowCardCountryGroup, GroupID, Country, Probability)
};

struct CRefBowConfig {
    TableText name;
    TableText value;

    FIELDS(CRefBowConfig, name, value)
};

}  // namespace archery
