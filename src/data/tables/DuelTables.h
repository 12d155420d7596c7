/*
 * Row types that describe how a duel gets its opponent, its stage and its lures; they hold data
 * only. A player's trophies lead to a CRefMatchGroup, which names rows of CRefMatch, and these
 * name the CRefAIType to use when a computer opponent steps in. From there, group numbers lead to
 * tables whose rows are alternatives with a Probability each. All links are plain numbers, so a
 * changed ID has to be changed in the rows that refer to it as well.
 */
#pragma once

// Finding an opponent for a duel, and computer opponents. Only for the server: the client reads only RefDuelConfig.

#include "data/tables/TableRow.h"

namespace archery {

// The allowed difference in trophies between opponents, and when a computer opponent is used instead.
struct CRefMatch {
    int32_t ID = 0;
    int32_t BaseLowerRange = 0;
    int32_t BaseUpperRange = 0;
    // Wins and losses have separate additions and a separate cap, and each addition has a lower
    // and an upper part, so the range need not stay symmetrical around the player.
    int32_t WinLowerRangeAddition = 0;
    int32_t WinUpperRangeAddition = 0;
    int32_t WinCountCap = 0;
    int32_t LoseLowerRangeAddition = 0;
    int32_t LoseUpperRangeAddition = 0;
    int32_t LoseCountCap = 0;
    int32_t LocalSearchingTime = 0;
    int32_t GlobalSearchingTime = 0;
    bool IsMatchingFailureAI = false;
    // The two streak lengths belong to AITypeLosingStreak1 and AITypeLosingStreak2 below, so a
    // change of one usually concerns its partner too.
    int32_t LosingStreak1 = 0;
    int32_t LosingStreak2 = 0;
    bool IsDailyFirstMatchAIOn = false;
    int32_t AITypeNormal = 0;  // RefAIType, like the next three
    int32_t AITypeLosingStreak1 = 0;
    int32_t AITypeLosingStreak2 = 0;
    int32_t AITypeDailyFirstLogin = 0;

    FIELDS(CRefMatch, ID, BaseLowerRange, BaseUpperRange, WinLowerRangeAddition, WinUpperRangeAddition, WinCountCap,
           LoseLowerRangeAddition, LoseUpperRangeAddition, LoseCountCap, LocalSearchingTime, GlobalSearchingTime,
           IsMatchingFailureAI, LosingStreak1, LosingStreak2, IsDailyFirstMatchAIOn, AITypeNormal, AITypeLosingStreak1,
           AITypeLosingStreak2, AITypeDailyFirstLogin)
};

// The rules for players who have at least TrophyStart trophies.
struct CRefMatchGroup {
    int32_t ID = 0;
    // Only the lower end is stored. With rows that start at 0 and 400, a player with 650 trophies
    // meets both conditions, so a lookup has to settle on one of them.
    int32_t TrophyStart = 0;
    int32_t MatchID1 = 0;  // RefMatch
    int32_t TrophyMaxCriteria = 0;
    int32_t MatchID2 = 0;  // RefMatch
    // In an Elo rating the K factor scales the change after a game. Against an equal opponent the
    // expected result is 0.5, so K = 40 for a win gives 20 points while K = 30 for a loss takes
    // 15: with separate factors, gains and losses need not cancel out.
    int32_t DuelEloKFactorWin = 0;
    int32_t DuelEloKFactorLose = 0;
    int32_t DuelEloKFactorDraw = 0;
    int32_t DuelEloIncreasePerGameCap = 0;
    int32_t DuelEloDecreasePerGameCap = 0;

    FIELDS(CRefMatchGroup, ID, TrophyStart, MatchID1, TrophyMaxCriteria, MatchID2, DuelEloKFactorWin,
           DuelEloKFactorLose, DuelEloKFactorDraw, DuelEloIncreasePerGameCap, DuelEloDecreasePerGameCap)
};

// Client versions that can play duels against each other.
struct CRefMatchVersion {
    int32_t ID = 0;
    // Versions are text, and plain text order puts "1.10" before "1.9", so a comparison has to go
    // number by number.
    TableText MinVersion;
    TableText MaxVersion;

    FIELDS(CRefMatchVersion, ID, MinVersion, MaxVersion)
};

// One kind of computer opponent. Offsets are relative to the player's own equipment.
struct CRefAIType {
    int32_t ID = 0;
    int32_t AITrophyVariationRatio = 0;
    int32_t AIHuntIntervalMin = 0;
    int32_t AIHuntIntervalMax = 0;
    int32_t AIKillSuccessRate = 0;
    int32_t AIKillTypeGroup = 0;  // RefAIKillTypeGroup
    int32_t AIKill_IsLureAnimalProbability = 0;
    int32_t AIDamageReducedProbability = 0;
    // Offsets are signed. For a player's bow of level 10, a range from -2 to 1 means levels 8 to
    // 11; for a bow of level 1 it would begin at -1, so the user of the row has to keep the result
    // within the existing levels.
    int32_t AIBowLevelOffsetMin = 0;
    int32_t AIBowLevelOffsetMax = 0;
    int32_t AIBowRankOffsetMin = 0;
    int32_t AIBowRankOffsetMax = 0;
    int32_t AIBowMasteryOffsetMin = 0;
    int32_t AIBowMasteryOffsetMax = 0;
    int32_t AILureLevelOffsetMin = 0;
    int32_t AILureLevelOffsetMax = 0;
    int32_t AIItemComboGroupNormal = 0;   // RefAIItemComboGroup
    int32_t AIItemComboGroupSpecial = 0;  // RefAIItemComboGroup
    int32_t AIKillScoreMultiplierMin = 0;
    int32_t AIKillScoreMultiplierMax = 0;

    FIELDS(CRefAIType, ID, AITrophyVariationRatio, AIHuntIntervalMin, AIHuntIntervalMax, AIKillSuccessRate,
           AIKillTypeGroup, AIKill_IsLureAnimalProbability, AIDamageReducedProbability, AIBowLevelOffsetMin,
           AIBowLevelOffsetMax, AIBowRankOffsetMin, AIBowRankOffsetMax, AIBowMasteryOffsetMin, AIBowMasteryOffsetMax,
           AILureLevelOffsetMin, AILureLevelOffsetMax, AIItemComboGroupNormal, AIItemComboGroupSpecial,
           AIKillScoreMultiplierMin, AIKillScoreMultiplierMax)
};

// Rows with the same GroupID are the alternatives that one AIKillTypeGroup value stands for.
struct CRefAIKillTypeGroup {
    int32_t GroupID = 0;
    int32_t KillType = 0;  // EShotType
    int32_t Probability = 0;

    FIELDS(CRefAIKillTypeGroup, GroupID, KillType, Probability)
};

struct CRefAIItemComboGroup {
    int32_t GroupID = 0;
    TableText ItemComboID;
    int32_t Probability = 0;

    FIELDS(CRefAIItemComboGroup, GroupID, ItemComboID, Probability)
};

// No column links a row to CRefAIProfileImage, so a name comes with a country but not with a
// picture.
struct CRefAIProfileDummy {
    int32_t ID = 0;
    TableText Name;
    TableText CountryCode;

    FIELDS(CRefAIProfileDummy, ID, Name, CountryCode)
};

struct CRefAIProfileImage {
    int32_t ID = 0;
    TableText AiProfileImage;

    FIELDS(CRefAIProfileImage, ID, AiProfileImage)
};

// The opponents of a new player in the first three duels.
struct CRefFTUEOpponentProfile {
    // Each duel takes three columns of the same row: image, name and country. A fourth duel would
    // need three more members here and in FIELDS.
    TableText PlayerCountryCode;
    TableText FirstDuelGame_OpponentProfileImage;
    TableText FirstDuelGame_OpponentName;
    TableText FirstDuelGame_OpponentCountryCode;
    TableText SecondDuelGame_OpponentProfileImage;
    TableText SecondDuelGame_OpponentName;
    TableText SecondDuelGame_OpponentCountryCode;
    TableText ThirdDuelGame_OpponentProfileImage;
    TableText ThirdDuelGame_OpponentName;
    TableText ThirdDuelGame_OpponentCountryCode;

    FIELDS(CRefFTUEOpponentProfile, PlayerCountryCode, FirstDuelGame_OpponentProfileImage, FirstDuelGame_OpponentName,
           FirstDuelGame_OpponentCountryCode, SecondDuelGame_OpponentProfileImage, SecondDuelGame_OpponentName,
           SecondDuelGame_OpponentCountryCode, ThirdDuelGame_OpponentProfileImage, ThirdDuelGame_OpponentName,
           ThirdDuelGame_OpponentCountryCode)
};

struct CRefDuelStageGroup {
    int32_t GroupID = 0;
    int32_t Stage = 0;  // RefStage
    int32_t Probability = 0;

    FIELDS(CRefDuelStageGroup, GroupID, Stage, Probability)
};

struct CRefDuelLureGroup {
    int32_t GroupID = 0;
    int32_t Rarity = 0;  // EAnimalRarity
    int32_t Probability = 0;

    FIELDS(CRefDuelLureGroup, GroupID, Rarity, Probability)
};

struct CRefDuelConfig {
    TableText Name;
    TableText Value;

    FIELDS(CRefDuelConfig, Name, Value)
};

}  // namespace archery
