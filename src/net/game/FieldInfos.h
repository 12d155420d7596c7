/*
 * Plain records that describe a hunting field before and after the hunt. The field and round
 * messages in GS2CProtocolData.h hold them through shared pointers, and FieldLimits.cpp corrects
 * animals and bow values in place before listeners see them. FIELDS repeats the members in
 * declaration order, so a new member belongs in both lists.
 */
#pragma once

// A hunting field: its animals, its players and their results.

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "net/game/ItemInfos.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RewardInfos.h"

namespace archery {

// Values without a number count up from the one before, so Draw is 3; inserting one in the middle
// would shift those after it.
ENUM(EFieldResultType, uint8_t, None = 0, Win, Lose, Draw)
ENUM(EPlayerState, uint8_t, None = 0, Idle, MatchingTry, GlobalMatchingTry, GlobalMatchReservation, FieldPlay)
ENUM(EAIType, uint8_t, None = 0, Normal, LosingStreak1, LosingStreak2, DailyFirstPlay, Tutorial = 255)
ENUM(EDummyLVOffsetBenchmark, uint8_t, None = 0, Random, MaxLevel, AvgLevel, MinLevel, PlayerLevel)

struct CSpawnedAnimalInfo {
    // Animals whose SpawnID or HP is 0 or less are dropped on receipt.
    int16_t SpawnID = 0;  // unique within the field
    int32_t AnimalID = 0;
    int32_t HP = 0;
    uint8_t WeightRank = 0;
    // 12345 means 123.45 kg.
    int32_t Weight = 0;  // hundredths of a kilogram
    uint8_t FurRank = 0;
    bool IsEventChampionshipAnimal = false;
    FIELDS(CSpawnedAnimalInfo, SpawnID, AnimalID, HP, WeightRank, Weight, FurRank, IsEventChampionshipAnimal)
};

struct CFieldPlayerInfo {
    int64_t PID = 0;
    int16_t Level = 0;
    int32_t Trophy = 0;
    std::string FacebookID;  // for the profile picture
    std::string NickName;
    std::string CoutryCode;
    // May be null, and so may its StatInfo; check both before reading damage values.
    std::shared_ptr<CBowInfo> BowInfo;
    std::shared_ptr<CBowMasteryInfo> BowMateryInfo;  // mastery of the bow's country
    std::vector<int32_t> ConsumableItemIDsWithToggleOn;
    FIELDS(CFieldPlayerInfo, PID, Level, Trophy, FacebookID, NickName, CoutryCode, BowInfo, BowMateryInfo,
           ConsumableItemIDsWithToggleOn)
};

struct CFieldResultInfo {
    int64_t PID = 0;
    bool IsLeft = false;
    bool IsGiveUp = false;
    EFieldResultType fieldResultType = {};
    int32_t Score = 0;
    int32_t Trophy = 0;
    // With -12 the player lost 12 trophies.
    int32_t RewardTrophy = 0;  // trophies won; negative: lost
    uint8_t RewardDuelPoint = 0;
    int32_t VictoryChestID = 0;  // 0 or less: none
    std::shared_ptr<CDailyFieldCoinRewardInfo> DailyDuelWinCoinRewardInfo;
    FIELDS(CFieldResultInfo, PID, IsLeft, IsGiveUp, fieldResultType, Score, Trophy, RewardTrophy, RewardDuelPoint,
           VictoryChestID, DailyDuelWinCoinRewardInfo)
};

}  // namespace archery
