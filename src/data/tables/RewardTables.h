#pragma once

// What a player wins: chests and their contents, gifts, and the rewards of a new level. A reward consists of a type
// (EItemType), the id of the item within that type (0 for money) and an amount.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefChest {
    int32_t ChestID = 0;
    TableText Name;
    TableText IconID;
    int32_t VariationPerStageGroupID = 0;           // RefVariationPerStageGroup
    int16_t VictoryChestGrade = 0;                  // RefVictoryChest
    bool IsDivisionBonusAppliedToLureCard = false;  // more cards for players of a high division
    bool IsDivisionBonusAppliedToBowCard = false;

    FIELDS(CRefChest, ChestID, Name, IconID, VariationPerStageGroupID, VictoryChestGrade,
           IsDivisionBonusAppliedToLureCard, IsDivisionBonusAppliedToBowCard)
};

struct CRefVictoryChest {
    int32_t VictoryChestGrade = 0;
    int32_t OpenTimeSec = 0;
    int32_t OpenCost = 0;  // price in cash for opening it before its unlocking has started

    FIELDS(CRefVictoryChest, VictoryChestGrade, OpenTimeSec, OpenCost)
};

// The order in which a stage hands out its victory chests.
struct CRefVictoryChestOrder {
    int32_t StageID = 0;
    int32_t VictoryOrder = 0;
    int32_t VictoryChestGrade = 0;  // RefVictoryChest

    FIELDS(CRefVictoryChestOrder, StageID, VictoryOrder, VictoryChestGrade)
};

// What a chest holds, by the highest stage that the player had unlocked on winning it. A group id of 0 means none of
// that kind.
struct CRefVariationPerStageGroup {
    int32_t GroupID = 0;
    int32_t MaxUnlockedStage = 0;  // 0: every stage
    int32_t LureCardStageGroupID = 0;
    int32_t LureCardTotalAmount = 0;
    int32_t LureCardAmountGroupID = 0;
    TableText LureCardExcludedID;  // a list of ids
    int32_t BowCardCountryGroupID = 0;
    int32_t BowCardTotalAmount = 0;
    int32_t BowCardAmountGroupID = 0;
    TableText BowCardExcludedID;  // a list of ids
    int32_t CoinGroupID = 0;
    int32_t CashGroupID = 0;
    int32_t LicenseTokenGroupID = 0;
    int32_t ItemAmount = 0;
    int32_t ItemGroupID = 0;

    FIELDS(CRefVariationPerStageGroup, GroupID, MaxUnlockedStage, LureCardStageGroupID, LureCardTotalAmount,
           LureCardAmountGroupID, LureCardExcludedID, BowCardCountryGroupID, BowCardTotalAmount, BowCardAmountGroupID,
           BowCardExcludedID, CoinGroupID, CashGroupID, LicenseTokenGroupID, ItemAmount, ItemGroupID)
};

struct CRefCoinGroup {
    int32_t GroupID = 0;
    int32_t CoinAmount = 0;
    int32_t Probability = 0;

    FIELDS(CRefCoinGroup, GroupID, CoinAmount, Probability)
};

struct CRefCashGroup {
    int32_t GroupID = 0;
    int32_t CashAmount = 0;
    int32_t Probability = 0;

    FIELDS(CRefCashGroup, GroupID, CashAmount, Probability)
};

struct CRefItemGroup {
    int32_t GroupID = 0;
    int32_t ItemID = 0;
    int32_t Probability = 0;

    FIELDS(CRefItemGroup, GroupID, ItemID, Probability)
};

// How many animal cards of a rarity a chest holds.
struct CRefLureCardAmountGroup {
    int32_t GroupID = 0;
    int32_t Rarity = 0;  // EAnimalRarity
    int32_t MinAmount = 0;
    int32_t MaxAmount = 0;
    int32_t MaxBundleCount = 0;

    FIELDS(CRefLureCardAmountGroup, GroupID, Rarity, MinAmount, MaxAmount, MaxBundleCount)
};

struct CRefLureCardStageGroup {
    int32_t GroupID = 0;
    int32_t Stage = 0;  // RefStage
    int32_t Probability = 0;

    FIELDS(CRefLureCardStageGroup, GroupID, Stage, Probability)
};

struct CRefGuaranteedGroup {
    int32_t GroupID = 0;
    int32_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefGuaranteedGroup, GroupID, RewardType, RewardKey, RewardAmount)
};

struct CRefHuntCoinReward {
    int32_t StageID = 0;
    uint8_t Rarity = 0;  // EAnimalRarity
    int32_t CoinAmount = 0;

    FIELDS(CRefHuntCoinReward, StageID, Rarity, CoinAmount)
};

// Title and text of an entry in the gift box.
struct CRefRewardBox {
    int32_t RewardType = 0;            // EGiftType
    int32_t RewardDurationMinute = 0;  // 0: never expires
    TableText RewardTitleKey;
    TableText RewardDescKey;

    FIELDS(CRefRewardBox, RewardType, RewardDurationMinute, RewardTitleKey, RewardDescKey)
};

struct CRefDailyGift {
    uint8_t SlotID = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;
    int32_t QuestPoint = 0;

    FIELDS(CRefDailyGift, SlotID, RewardType, RewardKey, RewardAmount, QuestPoint)
};

struct CRefUserLevelUpRewardGroup {
    int32_t GroupID = 0;
    uint8_t RewardType = 0;  // EItemType
    int32_t RewardKey = 0;
    int32_t RewardAmount = 0;

    FIELDS(CRefUserLevelUpRewardGroup, GroupID, RewardType, RewardKey, RewardAmount)
};

}  // namespace archery
