/*
 * Row types for the design tables behind clans and licences; they hold data only, and
 * CReferenceManager keeps the loaded rows. A row refers to another table by number, never by
 * pointer: CRefLicense leads through PerkGroup to CRefLicensePerk, whose variable groups lead on
 * to CRefLicensePerkVariableGroup. The FIELDS line of a struct names its type and then its members
 * in the order of declaration, so a new column has to go into both places.
 */
#pragma once

// Clans and hunting licences. Only for the server: no screen of the client reads these tables.

#include "data/tables/TableRow.h"

namespace archery {

// Value is text whatever the setting means, so code that needs a number has to convert it.
struct CRefClanConfig {
    TableText ConfigName;
    TableText Value;

    FIELDS(CRefClanConfig, ConfigName, Value)
};

struct CRefClanEmoji {
    int32_t ID = 0;
    int32_t Order = 0;
    TableText iconID;

    FIELDS(CRefClanEmoji, ID, Order, iconID)
};

struct CRefClanGift {
    uint8_t ID = 0;
    // The row says where its level range begins but not where it ends; an end can only follow from
    // another row's UserLevelStart.
    int32_t UserLevelStart = 0;
    int32_t ClanGiftRequestAmountCommon = 0;
    int32_t ClanGiftDonateAmountCommon = 0;
    int32_t ClanGiftDonateDailyLimitCommon = 0;

    FIELDS(CRefClanGift, ID, UserLevelStart, ClanGiftRequestAmountCommon, ClanGiftDonateAmountCommon,
           ClanGiftDonateDailyLimitCommon)
};

struct CRefClanGiftDonateReward {
    uint8_t Rarity = 0;
    int32_t CoinRewardAmount = 0;

    FIELDS(CRefClanGiftDonateReward, Rarity, CoinRewardAmount)
};

struct CRefClanGiftRarityDef {
    uint8_t Rarity = 0;
    int32_t CardValueByCommonRequest = 0;
    int32_t CardValueByCommonGift = 0;

    FIELDS(CRefClanGiftRarityDef, Rarity, CardValueByCommonRequest, CardValueByCommonGift)
};

struct CRefClanLocation {
    int16_t ClanLocationCode = 0;
    TableText ClanLocationKey;
    TableText ClanLocationFlag;

    FIELDS(CRefClanLocation, ClanLocationCode, ClanLocationKey, ClanLocationFlag)
};

struct CRefClanPass {
    uint8_t ID = 0;
    uint8_t TierNo = 0;  // the number shown
    bool IsShortcut = false;
    // The two rewards have separate point thresholds, so one can be due while the other is not.
    int32_t ClanPointRequired_IndividualReward = 0;
    int32_t ClanPointRequired_CollectiveReward = 0;
    uint8_t IndividualRewardType = 0;  // EItemType
    int32_t IndividualRewardKey = 0;
    int32_t IndividualRewardAmount = 0;
    uint8_t CollectiveRewardType = 0;  // EItemType
    int32_t CollectiveRewardKey = 0;
    int32_t CollectiveRewardAmount = 0;

    FIELDS(CRefClanPass, ID, TierNo, IsShortcut, ClanPointRequired_IndividualReward, ClanPointRequired_CollectiveReward,
           IndividualRewardType, IndividualRewardKey, IndividualRewardAmount, CollectiveRewardType, CollectiveRewardKey,
           CollectiveRewardAmount)
};

struct CRefLicense {
    int32_t Stage = 0;      // RefStage
    // PerkGroup 3 stands for the rows of CRefLicensePerk whose GroupID is 3, so one licence can
    // offer several perks.
    int32_t PerkGroup = 0;  // RefLicensePerk

    FIELDS(CRefLicense, Stage, PerkGroup)
};

struct CRefLicensePerk {
    int32_t GroupID = 0;
    int32_t PerkID = 0;
    int32_t OrderID = 0;
    TableText Name;
    TableText Desc;
    uint8_t PerkType = 0;  // ELicensePerkType
    uint8_t Rarity = 0;    // EAnimalRarity
    int32_t AnimalID = 0;
    int32_t TokenAmount = 0;
    uint8_t CostType = 0;  // ECostType
    int32_t CostPerRoll = 0;
    int32_t DiscountRateMultipleRoll = 0;
    int32_t Variable0Group = 0;  // RefLicensePerkVariableGroup
    int32_t Variable1Group = 0;  // RefLicensePerkVariableGroup
    int32_t Variable0Min = 0;
    int32_t Variable0Max = 0;
    int32_t Variable1Min = 0;
    int32_t Variable1Max = 0;

    FIELDS(CRefLicensePerk, GroupID, PerkID, OrderID, Name, Desc, PerkType, Rarity, AnimalID, TokenAmount, CostType,
           CostPerRoll, DiscountRateMultipleRoll, Variable0Group, Variable1Group, Variable0Min, Variable0Max,
           Variable1Min, Variable1Max)
};

struct CRefLicensePerkVariableGroup {
    int32_t GroupID = 0;
    int32_t NumberMin = 0;
    int32_t NumberMax = 0;
    // A whole number, so a chance such as 0.25 can only be stored in scaled form.
    int32_t Probability = 0;

    FIELDS(CRefLicensePerkVariableGroup, GroupID, NumberMin, NumberMax, Probability)
};

struct CRefLicenseTokenGroup {
    int32_t GroupID = 0;
    int32_t TokenAmount = 0;
    int32_t Probability = 0;

    FIELDS(CRefLicenseTokenGroup, GroupID, TokenAmount, Probability)
};

}  // namespace archery
