#pragma once

// What a player owns: bows, lures, items, characters and costumes.

#include <memory>
#include <vector>

#include "engine/base/Fields.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

ENUM(EMissionState, uint8_t, None = 0, Progress, Complete)
ENUM(EBowRankUpMissionType, uint8_t, None = 0, Kill, Score)

struct CBowRankUpMissionInfo {
    // An empty list is no restriction.
    struct CKillConditionInfo {
        std::vector<int32_t> StageIDs;
        std::vector<EAnimalRarity> AnimalRarities;
        std::vector<int32_t> AnimalIDs;
        std::vector<EShotType> KillTypes;
        FIELDS(CKillConditionInfo, StageIDs, AnimalRarities, AnimalIDs, KillTypes)
    };

    struct CScoreConditionInfo {
        std::vector<int32_t> StageIDs;
        std::vector<EAnimalRarity> AnimalRarities;
        std::vector<int32_t> AnimalIDs;
        int32_t ScoreGoal = 0;
        uint8_t StarRatingGoal = 0;
        FIELDS(CScoreConditionInfo, StageIDs, AnimalRarities, AnimalIDs, ScoreGoal, StarRatingGoal)
    };

    uint8_t Slot = 0;
    int32_t MissionID = 0;  // row of the kill or the score mission table
    EBowRankUpMissionType MissionType = {};
    std::shared_ptr<CKillConditionInfo> KillConditionInfo;    // kill missions only
    std::shared_ptr<CScoreConditionInfo> ScoreConditionInfo;  // score missions only
    int32_t CompleteCnt = 0;
    int32_t ProgressCnt = 0;
    EMissionState State = {};
    FIELDS(CBowRankUpMissionInfo, Slot, MissionID, MissionType, KillConditionInfo, ScoreConditionInfo, CompleteCnt,
           ProgressCnt, State)
};

struct CBowInfo {
    struct CStatInfo {
        int32_t MinDamage = 0;  // the damage of a shot is drawn from this range, both ends included
        int32_t MaxDamage = 0;
        int32_t Range = 0;
        float DamageReducedOutOfRange = 0;
        float DamageMultiplierHeadShot = 0;
        float DamageMultiplierLungShot = 0;
        float DamageMultiplierHeartShot = 0;
        float DrawTime = 0;  // seconds
        float Accuracy = 0;
        float ReloadTime = 0;  // seconds
        FIELDS(CStatInfo, MinDamage, MaxDamage, Range, DamageReducedOutOfRange, DamageMultiplierHeadShot,
               DamageMultiplierLungShot, DamageMultiplierHeartShot, DrawTime, Accuracy, ReloadTime)
    };

    int32_t BowID = 0;
    int16_t Level = 0;
    uint8_t Rank = 0;
    bool IsAttached = false;
    int32_t CardAmount = 0;  // cards held for the next level
    std::shared_ptr<CStatInfo> StatInfo;
    std::vector<std::shared_ptr<CBowRankUpMissionInfo>> BowRankUpMissionInfos;
    FIELDS(CBowInfo, BowID, Level, Rank, IsAttached, CardAmount, StatInfo, BowRankUpMissionInfos)
};

struct CBowMasteryInfo {
    int32_t CountryID = 0;
    int16_t Level = 0;
    int32_t Exp = 0;
    float DamageMultiplierBowMastery = 0;
    FIELDS(CBowMasteryInfo, CountryID, Level, Exp, DamageMultiplierBowMastery)
};

struct CAnimalInfo {
    int32_t AnimalID = 0;
    int16_t LureLevel = 0;  // 0: the lure is not unlocked
    int32_t CardAmount = 0;
    int32_t StageID = 0;
    bool IsAttached = false;
    int32_t BestScore = 0;
    int32_t KillCnt = 0;
    int32_t BowID = 0;  // this and the following fields describe the best kill
    uint8_t BowRank = 0;
    EShotType KilledShotType = {};
    int32_t KilledDamage = 0;
    float Distance = 0;
    uint8_t WeightRank = 0;
    int32_t Weight = 0;  // hundredths of a kilogram
    uint8_t FurRank = 0;
    FIELDS(CAnimalInfo, AnimalID, LureLevel, CardAmount, StageID, IsAttached, BestScore, KillCnt, BowID, BowRank,
           KilledShotType, KilledDamage, Distance, WeightRank, Weight, FurRank)
};

struct CConsumableItemInfo {
    int32_t ItemID = 0;
    int32_t ItemAmount = 0;
    bool ToggleOn = false;    // in use for the next hunts
    int32_t EffectValue = 0;  // in units of 1/10000
    FIELDS(CConsumableItemInfo, ItemID, ItemAmount, ToggleOn, EffectValue)
};

struct CCharacterInfo {
    int32_t CharID = 0;
    int32_t AttachedCostumeID = 0;
    bool IsAttached = false;
    FIELDS(CCharacterInfo, CharID, AttachedCostumeID, IsAttached)
};

struct CCostumeInfo {
    int32_t CostumeID = 0;
    bool IsAttached = false;
    FIELDS(CCostumeInfo, CostumeID, IsAttached)
};

}  // namespace archery
