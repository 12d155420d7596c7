#pragma once

// The player's characters, costumes, items and levels; general settings and notifications.

#include "data/tables/TableRow.h"

namespace archery {

struct CRefCharacter {
    int32_t CharacterID = 0;
    int32_t OrderID = 0;
    bool IsDisplay = false;
    TableText Name;
    TableText Desc;
    TableText AssetID;
    TableText HairAssetID;
    TableText ControllerAssetID;
    uint8_t Skin = 0;
    TableText IconID;
    uint8_t Rarity = 0;       // ECharacterRarity
    uint8_t EffectType = 0;   // ECharacterEffectType
    uint8_t EffectValue = 0;  // percent
    uint8_t CostType = 0;     // ECostType
    int32_t CostAmount = 0;
    uint8_t SalePolicy = 0;  // 1: never, 2: always, 3: from start to end time
    TableText SaleStartTime;
    TableText SaleEndTime;
    uint8_t DiscountPolicy = 0;  // same values as SalePolicy
    int32_t DiscountRate = 0;
    TableText DiscountStartTime;
    TableText DiscountEndTime;

    FIELDS(CRefCharacter, CharacterID, OrderID, IsDisplay, Name, Desc, AssetID, HairAssetID, ControllerAssetID, Skin,
           IconID, Rarity, EffectType, EffectValue, CostType, CostAmount, SalePolicy, SaleStartTime, SaleEndTime,
           DiscountPolicy, DiscountRate, DiscountStartTime, DiscountEndTime)
};

struct CRefCostume {
    int32_t CostumeID = 0;
    int32_t CompatibleCharacterID = 0;  // the only character that can wear it
    bool IsDefaultCostume = false;
    int32_t OrderID = 0;  // within its character's costumes
    bool IsDisplay = false;
    TableText Name;
    TableText Desc;
    TableText AssetID;
    TableText IconID;
    uint8_t Rarity = 0;    // ECostumeRarity
    uint8_t CostType = 0;  // ECostType
    int32_t CostAmount = 0;
    uint8_t SalePolicy = 0;  // 1: never, 2: always, 3: from start to end time
    TableText SaleStartTime;
    TableText SaleEndTime;
    uint8_t DiscountPolicy = 0;  // same values as SalePolicy
    int32_t DiscountRate = 0;
    TableText DiscountStartTime;
    TableText DiscountEndTime;
    uint8_t StickerPolicy = 0;  // same values as SalePolicy
    uint8_t StickerType = 0;    // 1: hot, 2: new, 3: sale
    TableText StickerStartTime;
    TableText StickerEndTime;

    FIELDS(CRefCostume, CostumeID, CompatibleCharacterID, IsDefaultCostume, OrderID, IsDisplay, Name, Desc, AssetID,
           IconID, Rarity, CostType, CostAmount, SalePolicy, SaleStartTime, SaleEndTime, DiscountPolicy, DiscountRate,
           DiscountStartTime, DiscountEndTime, StickerPolicy, StickerType, StickerStartTime, StickerEndTime)
};

// An item that is used up in a hunt.
struct CRefGameItem {
    int32_t ID = 0;
    int32_t Type = 0;  // EConsumableItemType
    TableText Name;
    TableText Desc;
    TableText AssetID;
    int32_t EffectType = 0;    // EConsumableItemEffectType
    int32_t EffectValue = 0;   // x10000
    TableText UsableGameMode;  // a list of EGameMode
    int32_t OrderID = 0;

    FIELDS(CRefGameItem, ID, Type, Name, Desc, AssetID, EffectType, EffectValue, UsableGameMode, OrderID)
};

struct CRefUserLevel {
    int32_t UserLevel = 0;
    int32_t TotalEXP = 0;                // to reach this level
    int32_t UserLevelUpRewardGroup = 0;  // RefUserLevelUpRewardGroup

    FIELDS(CRefUserLevel, UserLevel, TotalEXP, UserLevelUpRewardGroup)
};

struct CRefCommonConfig {
    TableText Name;
    TableText Value;

    FIELDS(CRefCommonConfig, Name, Value)
};

struct CRefFTUEConfig {
    TableText name;
    TableText value;

    FIELDS(CRefFTUEConfig, name, value)
};

struct CRefPushConfig {
    TableText name;
    TableText value;

    FIELDS(CRefPushConfig, name, value)
};

// A notification that is scheduled when the player leaves the game.
struct CRefPushInfo {
    int32_t PushID = 0;
    uint8_t PushType = 0;            // 0: switched off
    int32_t PushConditionType = 0;   // EPushConditionType
    int32_t PushConditionValue = 0;  // minutes
    int32_t PushLimitIntervalMinute = 0;
    int32_t PushLimitCnt = 0;
    TableText PushTitleKey;
    TableText PushMsgKey;

    FIELDS(CRefPushInfo, PushID, PushType, PushConditionType, PushConditionValue, PushLimitIntervalMinute, PushLimitCnt,
           PushTitleKey, PushMsgKey)
};

}  // namespace archery
