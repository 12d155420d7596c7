#pragma once

// Animals, their lures and how they appear. Weights are hundredths of a kilogram.

#include "data/tables/TableRow.h"

namespace archery {

// One animal. It has the same id as its lure, the item that attracts it.
struct CRefAnimal {
    int32_t AnimalID = 0;
    int32_t OrderID = 0;  // within its stage
    bool IsDisplay = false;
    TableText Name;
    TableText Name_Event;
    TableText Desc;
    TableText ArtAssetID;
    TableText ArtAssetID_Event;
    TableText IconID;
    TableText IconID_Event;
    uint8_t Rarity = 0;     // EAnimalRarity
    int32_t LureStage = 0;  // RefStage, home of the animal and its lure
    int32_t LureMaxLevel = 0;
    int32_t LureLevelGroupID = 0;  // RefAnimalLureLevelGroup
    int32_t BaseScore = 0;
    int32_t ScoreAdditionRatioWeight = 0;   // x10000, per multiple of the lightest weight
    int32_t ScoreAdditionRatioFurRank = 0;  // x10000, per fur rank
    int32_t ScoreStarRatingGroupID = 0;     // RefAnimalScoreStarRatingGroup
    int32_t BaseHP = 0;
    int32_t HPAdditionRatioWeightRank = 0;
    int32_t HPAdditionRatioFurRank = 0;
    int32_t WeightGroupID = 0;                 // RefAnimalWeightGroup
    int32_t FurRankGroupIfNoLureID = 0;        // RefAnimalFurRankGroup
    int32_t IdleMoveSpeed = 0;                 // x10000
    int32_t RunMoveSpeed = 0;                  // x10000
    int32_t RunInjuredMoveSpeed = 0;           // x10000
    int32_t HPInjuredPercentage = 0;           // x10000, injured below this share of its hit points
    int32_t CollectionMagnificationRatio = 0;  // x10000, its size in the animal book
    int32_t RunWalkMoveSpeed = 0;              // x10000

    FIELDS(CRefAnimal, AnimalID, OrderID, IsDisplay, Name, Name_Event, Desc, ArtAssetID, ArtAssetID_Event, IconID,
           IconID_Event, Rarity, LureStage, LureMaxLevel, LureLevelGroupID, BaseScore, ScoreAdditionRatioWeight,
           ScoreAdditionRatioFurRank, ScoreStarRatingGroupID, BaseHP, HPAdditionRatioWeightRank, HPAdditionRatioFurRank,
           WeightGroupID, FurRankGroupIfNoLureID, IdleMoveSpeed, RunMoveSpeed, RunInjuredMoveSpeed, HPInjuredPercentage,
           CollectionMagnificationRatio, RunWalkMoveSpeed)
};

// One level of a lure: the price to reach it and its benefits.
struct CRefAnimalLureLevelGroup {
    int32_t GroupID = 0;
    int32_t Level = 0;
    int16_t CardAmount = 0;  // to reach this level
    int32_t CostType = 0;    // ECostType
    int32_t CostAmount = 0;
    int32_t Probability = 0;  // percent x100, as shown to the player
    int32_t WeightBonusRate = 0;
    int32_t FurRankGroupID = 0;      // RefAnimalFurRankGroup
    int32_t UserEXPGain = 0;         // for reaching this level
    int32_t AverageWeightShown = 0;  // kilograms x100
    int32_t MaxFurRankShown = 0;
    int32_t MinFurRankShown = 0;

    FIELDS(CRefAnimalLureLevelGroup, GroupID, Level, CardAmount, CostType, CostAmount, Probability, WeightBonusRate,
           FurRankGroupID, UserEXPGain, AverageWeightShown, MaxFurRankShown, MinFurRankShown)
};

// Stars for a score from ScoreMin to ScoreMax.
struct CRefAnimalScoreStarRatingGroup {
    int32_t GroupID = 0;
    int32_t StarRating = 0;
    int32_t ScoreMin = 0;
    int32_t ScoreMax = 0;

    FIELDS(CRefAnimalScoreStarRatingGroup, GroupID, StarRating, ScoreMin, ScoreMax)
};

// A range of weights that an animal may have.
struct CRefAnimalWeightGroup {
    int32_t GroupID = 0;
    int32_t WeightRank = 0;
    int32_t Probability = 0;
    int32_t WeightMin = 0;
    int32_t WeightMax = 0;

    FIELDS(CRefAnimalWeightGroup, GroupID, WeightRank, Probability, WeightMin, WeightMax)
};

// The first animals of a stage: the player gets their lures when the stage is unlocked.
struct CRefDefaultAnimalGroup {
    int32_t GroupID = 0;
    int32_t AnimalID = 0;
    int32_t LureCardAmount = 0;

    FIELDS(CRefDefaultAnimalGroup, GroupID, AnimalID, LureCardAmount)
};

struct CRefSpawnNormal {
    int32_t SpawnID = 0;
    int32_t AnimalCountGroupID = 0;  // RefAnimalCountGroup
    int32_t AnimalSpawnGroupID = 0;  // RefAnimalSpawnGroup

    FIELDS(CRefSpawnNormal, SpawnID, AnimalCountGroupID, AnimalSpawnGroupID)
};

struct CRefAnimalCountGroup {
    int32_t GroupID = 0;
    int16_t AnimalCount = 0;
    int32_t Probability = 0;

    FIELDS(CRefAnimalCountGroup, GroupID, AnimalCount, Probability)
};

struct CRefAnimalSpawnGroup {
    int32_t GroupID = 0;
    int32_t AnimalID = 0;
    int32_t Probability = 0;

    FIELDS(CRefAnimalSpawnGroup, GroupID, AnimalID, Probability)
};

struct CRefAnimalFurRankGroup {
    int32_t GroupID = 0;
    int16_t FurRank = 0;
    int16_t Probability = 0;

    FIELDS(CRefAnimalFurRankGroup, GroupID, FurRank, Probability)
};

struct CRefAnimalLureStageGroup {
    int32_t GroupID = 0;
    int32_t AnimalLureStage = 0;
    int32_t Probability = 0;

    FIELDS(CRefAnimalLureStageGroup, GroupID, AnimalLureStage, Probability)
};

struct CRefAnimalRarityGroup {
    int32_t GroupID = 0;
    int32_t AnimalRarity = 0;  // EAnimalRarity
    int32_t Probability = 0;

    FIELDS(CRefAnimalRarityGroup, GroupID, AnimalRarity, Probability)
};

struct CRefAnimalSlotCountGroup {
    int32_t GroupID = 0;
    int32_t AnimalSlotCount = 0;
    int32_t Probability = 0;

    FIELDS(CRefAnimalSlotCountGroup, GroupID, AnimalSlotCount, Probability)
};

}  // namespace archery
