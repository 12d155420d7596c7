#pragma once

// Rewards, chests and gifts.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "net/game/ProtocolEnums.h"

namespace archery {

using namespace engine;

ENUM(EGiftType, uint8_t, None = 0, System, CrossPromotionReward = 3, WinPointRankingReward, ChampionshipRankingReward,
     EventChampionshipRankingReward, UsedConsumableItemRefund, EventQuestCampaignRankingReward,
     EventChampionshipFirstKillReward)
ENUM(EChestType, uint8_t, None = 0, System, Victory, Duel, Shop)
ENUM(EPendingRewardType, uint8_t, None = 0, EventChampionshipFirstKillReward)

struct CChestRewardInfo;

// A reward may hold further rewards: a chest its contents, a package its items.
struct CRewardInfo {
    EItemType ItemType = {};
    int32_t ItemID = 0;  // in the table that ItemType names
    int32_t ItemAmount = 0;
    std::shared_ptr<CChestRewardInfo> ChestRewardInfo;
    std::vector<std::shared_ptr<CRewardInfo>> PackageRewardInfos;
    FIELDS(CRewardInfo, ItemType, ItemID, ItemAmount, ChestRewardInfo, PackageRewardInfos)
};

struct CChestRewardInfo {
    int32_t ChestID = 0;
    EChestType ChestType = {};
    std::vector<std::shared_ptr<CRewardInfo>> RewardInfos;
    FIELDS(CChestRewardInfo, ChestID, ChestType, RewardInfos)
};

struct CVictoryChestInfo {
    uint8_t Slot = 0;
    int32_t ChestID = 0;        // 0: the slot is empty, whatever the other fields say
    int32_t UnlockStageID = 0;  // decides what the chest may hold
    bool IsQuicklyUnlockable = false;
    uint8_t ReducedCnt = 0;            // how often its time was shortened
    bool IsOpenReserved = false;       // its unlocking starts after the current one
    std::optional<DateTime> OpenTime;  // end of the unlocking; absent while locked
    FIELDS(CVictoryChestInfo, Slot, ChestID, UnlockStageID, IsQuicklyUnlockable, ReducedCnt, IsOpenReserved, OpenTime)
};

struct CDuelChestInfo {
    int32_t ChestID = 0;
    int32_t UnlockStageID = 0;
    uint8_t TargetPoint = 0;  // duel points needed to open it
    uint8_t Point = 0;
    uint8_t DailyRemainOpenCnt = 0;
    DateTime NextRefillTime;
    FIELDS(CDuelChestInfo, ChestID, UnlockStageID, TargetPoint, Point, DailyRemainOpenCnt, NextRefillTime)
};

// The coins for a hunt or a won duel, paid only up to a daily limit.
struct CDailyFieldCoinRewardInfo {
    uint8_t MaxRewardCnt = 0;
    uint8_t RewardedCnt = 0;
    int32_t CoinAmount = 0;
    FIELDS(CDailyFieldCoinRewardInfo, MaxRewardCnt, RewardedCnt, CoinAmount)
};

struct CGiftInfo {
    int64_t GiftID = 0;
    EGiftType GiftType = {};
    std::vector<std::shared_ptr<CRewardInfo>> RewardInfos;
    std::string Comment;
    std::optional<DateTime> ExpirationTime;  // absent: never expires
    FIELDS(CGiftInfo, GiftID, GiftType, RewardInfos, Comment, ExpirationTime)
};

}  // namespace archery
