/*
 * Holds plain data records without behaviour, each of which names its members a second time in
 * FIELDS, so a new member belongs in both places. A record satisfies ProtocolData only once
 * protocolOption is specialised for it with an id.
 */
#pragma once

// What the client sends to the game server, in the order of the message ids.

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Fields.h"
#include "net/game/ProfileInfos.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RankingInfos.h"

namespace archery {

// Inline, so that the records can be named directly in archery, as in protocolOption<CLoginReq>.
inline namespace C2GSProtocolData {

// Has no members; it gives CPurchaseProductReq::DetailInfo a type to point to.
struct CPurchaseDetailInfo {
    FIELDS(CPurchaseDetailInfo)
};

struct CLoginReq {
    // Null until the sender sets it, so a default request carries no login data.
    std::shared_ptr<CLoginInfo> LoginInfo;
    FIELDS(CLoginReq, LoginInfo)
};

// Has the same layout as the two requests after it. They stay separate types because the id, and
// with it the meaning, hangs on the type.
struct CAttachBowReq {
    int32_t BowID = 0;
    FIELDS(CAttachBowReq, BowID)
};

struct CLevelUpBowReq {
    int32_t BowID = 0;
    FIELDS(CLevelUpBowReq, BowID)
};

struct CRankUpBowReq {
    int32_t BowID = 0;
    FIELDS(CRankUpBowReq, BowID)
};

struct CImmediatelyCompleteBowRankUpMissionReq {
    int32_t BowID = 0;
    // 0 is also the default, so a slot that was never set cannot be told from slot 0.
    uint8_t Slot = 0;
    FIELDS(CImmediatelyCompleteBowRankUpMissionReq, BowID, Slot)
};

struct CAttachAnimalReq {
    int32_t AnimalID = 0;
    FIELDS(CAttachAnimalReq, AnimalID)
};

struct CLevelUpLureReq {
    int32_t AnimalID = 0;
    FIELDS(CLevelUpLureReq, AnimalID)
};

struct CJoinStageReq {
    // The empty braces give the enumeration's zero value, whatever its name; this holds for the
    // other enumeration members below as well.
    EGameMode GameMode = {};
    int32_t StageID = 0;
    FIELDS(CJoinStageReq, GameMode, StageID)
};

// The client's answer to the server's ReadyToStartFieldReq.
struct CReadyToStartFieldAck {
    int32_t ChosenTargetAnimalID = 0;
    FIELDS(CReadyToStartFieldAck, ChosenTargetAnimalID)
};

// The end of the player's round, sent once per round.
struct CNotifyKilledAnimalInfo {
    // 16 bits wide, so the largest id that fits is 32,767.
    int16_t SpawnID = 0;  // 0: the round ended without a kill
    EShotType KillShotType = {};
    int32_t KillDamage = 0;
    float Distance = 0;
    FIELDS(CNotifyKilledAnimalInfo, SpawnID, KillShotType, KillDamage, Distance)
};

struct CNotifyLeaveFieldInfo {
    bool IsGiveUp = false;
    FIELDS(CNotifyLeaveFieldInfo, IsGiveUp)
};

struct CToggleConsumableItemReq {
    int32_t ItemID = 0;
    // Carries the wanted state instead of a mere flip, so sending the request twice asks for the
    // same result.
    bool IsToggleOn = false;
    FIELDS(CToggleConsumableItemReq, ItemID, IsToggleOn)
};

struct CNotifyUsedConsumableItemInfo {
    int32_t ItemID = 0;
    FIELDS(CNotifyUsedConsumableItemInfo, ItemID)
};

struct CSearchAnimalTopRankerReq {
    int32_t StageID = 0;
    FIELDS(CSearchAnimalTopRankerReq, StageID)
};

struct CSearchRankingRecordReq {
    // Null by default, like LoginInfo, so the conditions must be created before they can be
    // filled.
    std::shared_ptr<CRankingRecordSearchConditionInfo> RankingRecordSearchConditionInfo;
    FIELDS(CSearchRankingRecordReq, RankingRecordSearchConditionInfo)
};

struct CRecvGiftReq {
    // 64 bits wide, unlike the item and animal ids; keeping it in an int32_t on the way here could
    // cut it.
    int64_t GiftID = 0;
    FIELDS(CRecvGiftReq, GiftID)
};

// Names the chest by its slot alone, so the request concerns whatever chest the slot holds when
// the server handles it. The other chest requests work the same way.
struct CUnlockVictoryChestReq {
    uint8_t Slot = 0;
    FIELDS(CUnlockVictoryChestReq, Slot)
};

struct CReduceVictoryChestOpenTimeReq {
    uint8_t Slot = 0;
    FIELDS(CReduceVictoryChestOpenTimeReq, Slot)
};

struct COpenVictoryChestReq {
    uint8_t Slot = 0;
    bool IsImmediatelyOpen = false;  // true: pays to skip the remaining time
    FIELDS(COpenVictoryChestReq, Slot, IsImmediatelyOpen)
};

struct CStartHuntingRoundReq {
    int32_t ChosenTargetAnimalID = 0;
    FIELDS(CStartHuntingRoundReq, ChosenTargetAnimalID)
};

struct CPurchaseProductReq {
    int32_t ShopSectionID = 0;
    int32_t ProductID = 0;
    std::shared_ptr<CPurchaseDetailInfo> DetailInfo;  // always null in this client
    FIELDS(CPurchaseProductReq, ShopSectionID, ProductID, DetailInfo)
};

// Gives a slot where CPurchaseProductReq gives section and product ids, so the product itself is
// not named.
struct CPurchaseCardCurationProductReq {
    uint8_t Slot = 0;
    FIELDS(CPurchaseCardCurationProductReq, Slot)
};

struct CChangeDailyQuestReq {
    uint8_t Slot = 0;
    FIELDS(CChangeDailyQuestReq, Slot)
};

struct CRewardDailyQuestReq {
    uint8_t Slot = 0;
    FIELDS(CRewardDailyQuestReq, Slot)
};

struct CRewardDailyGiftReq {
    uint8_t Slot = 0;
    FIELDS(CRewardDailyGiftReq, Slot)
};

struct CRewardQuestPassTierReq {
    // One byte: a larger number would wrap when converted, so 256 would arrive as 0.
    uint8_t TierID = 0;
    // Picks one of the tier's two rewards, so taking both needs two requests.
    bool IsProPassReward = false;  // false: the free reward
    FIELDS(CRewardQuestPassTierReq, TierID, IsProPassReward)
};

struct CReserveUnlockVictoryChestReq {
    uint8_t Slot = 0;
    FIELDS(CReserveUnlockVictoryChestReq, Slot)
};

struct CAttachCharacterReq {
    int32_t CharID = 0;
    FIELDS(CAttachCharacterReq, CharID)
};

struct CAttachCostumeReq {
    int32_t CostumeID = 0;
    FIELDS(CAttachCostumeReq, CostumeID)
};

struct CPurchaseCharacterReq {
    int32_t CharID = 0;
    FIELDS(CPurchaseCharacterReq, CharID)
};

struct CPurchaseCostumeReq {
    int32_t CostumeID = 0;
    FIELDS(CPurchaseCostumeReq, CostumeID)
};

struct CRewardEventChampionshipFirstKillReq {
    int32_t AnimalID = 0;
    FIELDS(CRewardEventChampionshipFirstKillReq, AnimalID)
};

struct CChangePushConfigReq {
    EPushConfigLevel PushConfigLevel = {};
    FIELDS(CChangePushConfigReq, PushConfigLevel)
};

struct CCheckInterlockedPlatformReq {
    EPlatformType PlatformType = {};
    std::string PlatformID;
    FIELDS(CCheckInterlockedPlatformReq, PlatformType, PlatformID)
};

// Repeats the two members of CCheckInterlockedPlatformReq and adds the names. The strings are
// empty unless set, whatever the PlatformType.
struct CInterlockPlatformReq {
    EPlatformType PlatformType = {};
    std::string PlatformID;
    std::string NickName;
    std::string FacebookLastName;
    FIELDS(CInterlockPlatformReq, PlatformType, PlatformID, NickName, FacebookLastName)
};

struct CChangeNickNameReq {
    std::string NickName;
    FIELDS(CChangeNickNameReq, NickName)
};

struct CSearchOpponentProfileReq {
    int64_t PID = 0;
    FIELDS(CSearchOpponentProfileReq, PID)
};

struct CResetEventQuestCampaignReq {
    int32_t CampaignID = 0;
    FIELDS(CResetEventQuestCampaignReq, CampaignID)
};

// Unlike the quest pass request, this one needs the campaign as well, because TierID alone does
// not say whose tier is meant.
struct CRewardEventMilestoneTierReq {
    int32_t CampaignID = 0;
    uint8_t TierID = 0;
    FIELDS(CRewardEventMilestoneTierReq, CampaignID, TierID)
};

struct CNotifyCompletedTutorialInfo {
    ETutorialStep TutorialStep = {};
    FIELDS(CNotifyCompletedTutorialInfo, TutorialStep)
};

struct CUnlockLicensePerkReq {
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    FIELDS(CUnlockLicensePerkReq, StageID, PerkType)
};

// Stage and perk type together name the perk, here and in the two requests after it. None of them
// carries a new value for the perk, so the client cannot propose one.
struct CChangeLicensePerkReq {
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    bool IsMultiple = false;
    FIELDS(CChangeLicensePerkReq, StageID, PerkType, IsMultiple)
};

struct CSaveChangedLicensePerkReq {
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    FIELDS(CSaveChangedLicensePerkReq, StageID, PerkType)
};

struct CDiscardChangedLicensePerkReq {
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    FIELDS(CDiscardChangedLicensePerkReq, StageID, PerkType)
};

struct CAllowTargetedAdReq {
    // Starts as a refusal, so consent has to be set explicitly.
    bool IsAllow = false;
    FIELDS(CAllowTargetedAdReq, IsAllow)
};

// Money is 1 and Item 2, counted on from None; a new name between them would shift the later
// numbers.
ENUM(ECheatKey, uint8_t, None = 0, Money, Item)

struct CNotifyCheatInfo {
    ECheatKey CheatKey = {};
    std::string CheatData;
    FIELDS(CNotifyCheatInfo, CheatKey, CheatData)
};

// The one flag applies to the whole list, so switching some items on and others off takes two
// requests.
struct CToggleConsumableItemsReq {
    std::vector<int32_t> ItemIDs;
    bool IsToggleOn = false;
    FIELDS(CToggleConsumableItemsReq, ItemIDs, IsToggleOn)
};

}  // namespace C2GSProtocolData

}  // namespace archery
