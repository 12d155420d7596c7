/*
 * Holds the records that messages from the game server are decoded into. CNetworkManager::raise
 * obtains one as a shared object and hands it to the listeners of the event named like the struct
 * without its leading C, so a change made by one listener is seen by the next. Answers end in Ack
 * and carry an ErrorCode; the Notify records have none. raise checks only that the record itself
 * exists, so nested pointers, which start as null, need their own check. FIELDS repeats the
 * members in declaration order and has to be kept in step with them.
 */
#pragma once

// What the game server sends, in the order of the message ids. The other fields of an answer are meaningful only when
// its ErrorCode is SUCCESS.

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "engine/base/OrderedMap.h"
#include "net/game/ErrorCode.h"
#include "net/game/FieldInfos.h"
#include "net/game/ItemInfos.h"
#include "net/game/ProfileInfos.h"
#include "net/game/ProtocolEnums.h"
#include "net/game/RankingInfos.h"
#include "net/game/RewardInfos.h"
#include "net/game/ShopInfos.h"

namespace archery {

using namespace engine;

// Only declared here; code that uses their fields includes QuestInfos.h. New kinds of quests are frequent, and this way
// few files have to be rebuilt for them.
struct CDailyQuestInfo;
// A shared_ptr may point to a type that is only declared, so these names are enough for the
// vectors below. Reading a field through such a pointer needs the full definition.
struct CDailyGiftInfo;
struct CQuestPassTierInfo;
struct CEventQuestCampaignInfo;
struct CEventQuestInfo;
struct CEventMilestoneTierInfo;

// Being inline, this namespace need not be named: archery::CLoginAck finds the record directly.
inline namespace GS2CProtocolData {

// raise resets the stored server change reason when this record arrives, whatever its ErrorCode.
// It does so before the event, so listeners already read None from ServerChangeReason().
struct CLoginAck {
    EErrorCode ErrorCode = {};
    int64_t PID = 0;
    std::string AccessKey;
    std::string CountryCode;
    // Null unless the message brings one, so test it before reading the ban.
    std::shared_ptr<CBannedInfo> BannedInfo;
    FIELDS(CLoginAck, ErrorCode, PID, AccessKey, CountryCode, BannedInfo)
};

// The amounts are 64 bits wide; storing them in an int32_t would lose values above 2,147,483,647.
struct CNotifyMoneyInfo {
    int64_t Coin = 0;
    int64_t Cash = 0;
    int64_t LicenseToken = 0;
    FIELDS(CNotifyMoneyInfo, Coin, Cash, LicenseToken)
};

// The two lists are independent and either may be empty. FieldLimits has no overload for this
// record, so null entries are not removed from them.
struct CNotifyBowInfos {
    std::vector<std::shared_ptr<CBowInfo>> BowInfos;
    std::vector<std::shared_ptr<CBowMasteryInfo>> BowMasteryInfos;
    FIELDS(CNotifyBowInfos, BowInfos, BowMasteryInfos)
};

struct CAttachBowAck {
    EErrorCode ErrorCode = {};
    int32_t BowID = 0;
    FIELDS(CAttachBowAck, ErrorCode, BowID)
};

// Names the bow but not its new level, so the level cannot be read from this answer.
struct CLevelUpBowAck {
    EErrorCode ErrorCode = {};
    int32_t BowID = 0;
    FIELDS(CLevelUpBowAck, ErrorCode, BowID)
};

// As with the level, only the bow's id comes back, not the rank it has reached.
struct CRankUpBowAck {
    EErrorCode ErrorCode = {};
    int32_t BowID = 0;
    FIELDS(CRankUpBowAck, ErrorCode, BowID)
};

struct CImmediatelyCompleteBowRankUpMissionAck {
    EErrorCode ErrorCode = {};
    int32_t BowID = 0;
    // Needed next to BowID, since the bow alone does not tell which slot was completed.
    uint8_t Slot = 0;
    FIELDS(CImmediatelyCompleteBowRankUpMissionAck, ErrorCode, BowID, Slot)
};

// Carries nothing but the result, so the listener has to know by itself which matching it had
// asked to cancel.
struct CCancelMatchingAck {
    EErrorCode ErrorCode = {};
    FIELDS(CCancelMatchingAck, ErrorCode)
};

struct CNotifyExpInfo {
    int16_t Level = 0;
    int32_t Exp = 0;  // within the level
    int32_t MaxUnlockStageID = 0;
    // Empty when the message brings no rewards, so a listener can loop over it without a special
    // case.
    std::vector<std::shared_ptr<CRewardInfo>> LevelUpRewardInfos;
    FIELDS(CNotifyExpInfo, Level, Exp, MaxUnlockStageID, LevelUpRewardInfos)
};

struct CNotifyAnimalInfos {
    std::vector<std::shared_ptr<CAnimalInfo>> AnimalInfos;
    FIELDS(CNotifyAnimalInfos, AnimalInfos)
};

struct CAttachAnimalAck {
    EErrorCode ErrorCode = {};
    int32_t AnimalID = 0;
    FIELDS(CAttachAnimalAck, ErrorCode, AnimalID)
};

// The lure is identified by its animal's id; the answer has neither a separate lure id nor the new
// level.
struct CLevelUpLureAck {
    EErrorCode ErrorCode = {};
    int32_t AnimalID = 0;
    FIELDS(CLevelUpLureAck, ErrorCode, AnimalID)
};

// changeServer looks at this answer before any listener. With SUCCESS and an allowed URL the
// client connects there and the event is not raised. With a URL that is not allowed, ErrorCode
// becomes INVALID and the event is raised, so a listener never has to connect by itself.
struct CJoinStageAck {
    EErrorCode ErrorCode = {};
    EGameMode GameMode = {};
    std::string ChangeServerURL;  // not empty: another server continues the matching
    FIELDS(CJoinStageAck, ErrorCode, GameMode, ChangeServerURL)
};

// The field is prepared. The server asks, the client answers with ReadyToStartFieldAck.
struct CReadyToStartFieldReq {
    EGameMode GameMode = {};
    int32_t StageID = 0;
    int64_t FieldID = 0;
    // Null entries are removed before the event, but a player's BowInfo can still be null.
    std::vector<std::shared_ptr<CFieldPlayerInfo>> FieldPlayerInfos;
    // Values outside the range are limited, not removed: -5 becomes 0 and 12000 becomes 10000. The
    // count and positions stay the same, which the common order depends on.
    std::vector<int16_t> RandomValues;  // random numbers, 0 to 10000; all players use them in the same order
    // After the limits are applied there are at most 64 entries, none of them null, each with a
    // positive SpawnID and an HP from 1 to 1,000,000.
    std::vector<std::shared_ptr<CSpawnedAnimalInfo>> SpawnedAnimalInfos;  // solo fields only
    OrderedMap<int32_t, bool> DicTargetAnimalID;                          // duels only; true: the player's own lure
    FIELDS(CReadyToStartFieldReq, GameMode, StageID, FieldID, FieldPlayerInfos, RandomValues, SpawnedAnimalInfos,
           DicTargetAnimalID)
};

// The hunt runs from now until EndTime.
struct CNotifyFieldStartInfo {
    // A point in time, not a duration. The time left is the difference to the current time, for
    // which CNetworkManager::ServerTime() gives the server's clock.
    DateTime EndTime;
    // Only ids; the animals with their health and weight come as CSpawnedAnimalInfo in other
    // messages.
    std::vector<int32_t> TargetAnimalIDs;
    FIELDS(CNotifyFieldStartInfo, EndTime, TargetAnimalIDs)
};

struct CNotifyFieldEndInfo {
    EGameMode GameMode = {};
    bool IsTimeOut = false;
    // Each entry carries a PID. Find a player's result by that id, because nothing here fixes the
    // order of the entries.
    std::vector<std::shared_ptr<CFieldResultInfo>> FieldResultInfos;
    FIELDS(CNotifyFieldEndInfo, GameMode, IsTimeOut, FieldResultInfos)
};

struct CNotifyConsumableItemInfos {
    std::vector<std::shared_ptr<CConsumableItemInfo>> ConsumableItemInfos;
    FIELDS(CNotifyConsumableItemInfos, ConsumableItemInfos)
};

// Tells which item was toggled but not whether it is now on or off.
struct CToggleConsumableItemAck {
    EErrorCode ErrorCode = {};
    int32_t ItemID = 0;
    FIELDS(CToggleConsumableItemAck, ErrorCode, ItemID)
};

struct CSearchAnimalTopRankerAck {
    EErrorCode ErrorCode = {};
    // Lets a listener drop an answer for a stage that is no longer on display.
    int32_t StageID = 0;
    std::vector<std::shared_ptr<CAnimalTopRankerInfo>> AnimalTopRankerInfos;
    FIELDS(CSearchAnimalTopRankerAck, ErrorCode, StageID, AnimalTopRankerInfos)
};

struct CSearchRankingRecordAck {
    EErrorCode ErrorCode = {};
    // A null pointer is possible here, so check it as well as ErrorCode.
    std::shared_ptr<CRankingRecordSearchResultInfo> RankingRecordSearchResultInfo;
    FIELDS(CSearchRankingRecordAck, ErrorCode, RankingRecordSearchResultInfo)
};

struct CNotifyRankingPrevSeasonResultInfo {
    ERankingType RankingType = {};
    uint8_t DivisionID = 0;
    int32_t LeagueID = 0;
    std::vector<std::shared_ptr<CPrevSeasonRankingRecordInfo>> PrevSeasonRankingRecordInfos;
    // Compare it with DivisionID to see whether the player changes division: 3 there and 4 here
    // means a move.
    uint8_t NewSeasonDivisionID = 0;
    int32_t EventQuestCampaignID = 0;
    FIELDS(CNotifyRankingPrevSeasonResultInfo, RankingType, DivisionID, LeagueID, PrevSeasonRankingRecordInfos,
           NewSeasonDivisionID, EventQuestCampaignID)
};

struct CNotifyRankingSeasonInfo {
    std::shared_ptr<CRankingSeasonInfo> RankingSeasonInfo;
    FIELDS(CNotifyRankingSeasonInfo, RankingSeasonInfo)
};

struct CNotifyRankingSeasonRankRiseInfo {
    ERankingType RankingType = {};
    uint8_t DivisionID = 0;
    int32_t LeagueID = 0;
    // Test it before working out a rise in rank, since reading an empty optional is undefined
    // behaviour.
    std::optional<int32_t> PrevRank;  // absent: new on the board
    std::vector<std::shared_ptr<CRankingRecordInfo>> RankingRecordInfos;
    FIELDS(CNotifyRankingSeasonRankRiseInfo, RankingType, DivisionID, LeagueID, PrevRank, RankingRecordInfos)
};

struct CNotifyGiftInfos {
    std::vector<std::shared_ptr<CGiftInfo>> GiftInfos;
    FIELDS(CNotifyGiftInfos, GiftInfos)
};

struct CRecvGiftAck {
    EErrorCode ErrorCode = {};
    // 64 bits wide, unlike the item and animal ids; keep that width when storing it.
    int64_t GiftID = 0;
    FIELDS(CRecvGiftAck, ErrorCode, GiftID)
};

struct CNotifyVictoryChestInfos {
    std::vector<std::shared_ptr<CVictoryChestInfo>> VictoryChestInfos;
    FIELDS(CNotifyVictoryChestInfos, VictoryChestInfos)
};

// There is no field for the number of matches played. It is the sum of wins, losses and draws: 10,
// 7 and 1 make 18.
struct CNotifyDuelMatchRecordInfo {
    int32_t Trophy = 0;
    int32_t BestTrophy = 0;
    int32_t TotalWinTrophy = 0;
    int32_t StreakCnt = 0;
    int32_t BestWinningStreakCnt = 0;
    int32_t BestLosingStreakCnt = 0;
    int32_t TotalWinCnt = 0;
    int32_t TotalLoseCnt = 0;
    int32_t TotalDrawCnt = 0;
    FIELDS(CNotifyDuelMatchRecordInfo, Trophy, BestTrophy, TotalWinTrophy, StreakCnt, BestWinningStreakCnt,
           BestLosingStreakCnt, TotalWinCnt, TotalLoseCnt, TotalDrawCnt)
};

struct CUnlockVictoryChestAck {
    EErrorCode ErrorCode = {};
    // 0 is also the default value, so look at ErrorCode before taking this as the slot that was
    // meant.
    uint8_t Slot = 0;
    FIELDS(CUnlockVictoryChestAck, ErrorCode, Slot)
};

// Holds no new opening time, so the time that remains cannot be taken from this answer.
struct CReduceVictoryChestOpenTimeAck {
    EErrorCode ErrorCode = {};
    uint8_t Slot = 0;
    FIELDS(CReduceVictoryChestOpenTimeAck, ErrorCode, Slot)
};

struct COpenVictoryChestAck {
    EErrorCode ErrorCode = {};
    uint8_t Slot = 0;
    // Check for null before showing the contents, even after SUCCESS.
    std::shared_ptr<CChestRewardInfo> ChestRewardInfo;
    FIELDS(COpenVictoryChestAck, ErrorCode, Slot, ChestRewardInfo)
};

struct CNotifyOpenedChestRewardInfo {
    std::shared_ptr<CChestRewardInfo> ChestRewardInfo;  // absent: nothing to show
    FIELDS(CNotifyOpenedChestRewardInfo, ChestRewardInfo)
};

struct CStartHuntingRoundAck {
    EErrorCode ErrorCode = {};
    int32_t HuntRound = 0;
    int32_t ChosenTargetAnimalID = 0;
    // Goes through the same limits as the animals of CReadyToStartFieldReq, so the list can be
    // shorter than the one sent, or even empty.
    std::vector<std::shared_ptr<CSpawnedAnimalInfo>> SpawnedAnimalInfos;
    FIELDS(CStartHuntingRoundAck, ErrorCode, HuntRound, ChosenTargetAnimalID, SpawnedAnimalInfos)
};

// One player's result in a round: the player's own or the opponent's.
struct CNotifyHuntingRoundEndInfo {
    // The event is raised for both players' results, so compare this with the own id before
    // counting a score.
    int64_t PID = 0;
    int32_t HuntRound = 0;
    // Two animals of the same kind share an AnimalID; this id tells them apart within the field.
    int16_t SpawnID = 0;
    int32_t AnimalID = 0;  // 0 or less: no kill
    int32_t Score = 0;
    std::vector<int32_t> UsedConsumableItemIDs;
    // Null when the round brought no such reward.
    std::shared_ptr<CDailyFieldCoinRewardInfo> DailyFieldCoinRewardInfo;
    FIELDS(CNotifyHuntingRoundEndInfo, PID, HuntRound, SpawnID, AnimalID, Score, UsedConsumableItemIDs,
           DailyFieldCoinRewardInfo)
};

struct CNotifyDuelChestInfo {
    std::shared_ptr<CDuelChestInfo> DuelChestInfo;
    FIELDS(CNotifyDuelChestInfo, DuelChestInfo)
};

// Has no slot, unlike COpenVictoryChestAck, because CNotifyDuelChestInfo describes a single chest.
struct COpenDuelChestAck {
    EErrorCode ErrorCode = {};
    std::shared_ptr<CChestRewardInfo> ChestRewardInfo;
    FIELDS(COpenDuelChestAck, ErrorCode, ChestRewardInfo)
};

// Reports success or failure only; the state of the chest is carried by CNotifyDuelChestInfo.
struct CRefillDuelChestAck {
    EErrorCode ErrorCode = {};
    FIELDS(CRefillDuelChestAck, ErrorCode)
};

// The complete offer; it replaces the former one.
struct CNotifyCardCurationProductInfos {
    DateTime ResetTime;
    std::vector<std::shared_ptr<CCardCurationProductInfo>> CardCurationProductInfos;
    FIELDS(CNotifyCardCurationProductInfos, ResetTime, CardCurationProductInfos)
};

struct CNotifyPurchasedLimitedProductInfos {
    std::vector<std::shared_ptr<CPurchasedLimitedProductInfo>> PurchasedLimitedProductInfos;
    FIELDS(CNotifyPurchasedLimitedProductInfos, PurchasedLimitedProductInfos)
};

// Does not contain the new offer, which has its own record in CNotifyCardCurationProductInfos.
struct CResetCardCurationAck {
    EErrorCode ErrorCode = {};
    FIELDS(CResetCardCurationAck, ErrorCode)
};

struct CPurchaseProductAck {
    EErrorCode ErrorCode = {};
    // Section and product are returned together, so a listener can find the shop entry without
    // remembering its request.
    int32_t ShopSectionID = 0;
    int32_t ProductID = 0;
    FIELDS(CPurchaseProductAck, ErrorCode, ShopSectionID, ProductID)
};

struct CPurchaseCardCurationProductAck {
    EErrorCode ErrorCode = {};
    // The offer is addressed by slot, not by product id. Since a new offer replaces the old one,
    // the same slot can later hold another product.
    uint8_t Slot = 0;
    FIELDS(CPurchaseCardCurationProductAck, ErrorCode, Slot)
};

// One refresh time and one remaining change count apply to the whole list, not to single quests.
struct CNotifyDailyQuestInfos {
    DateTime NextDailyRefreshTime;
    bool IsProPassApplied = false;
    uint8_t DailyQuestChangeableCnt = 0;
    std::vector<std::shared_ptr<CDailyQuestInfo>> DailyQuestInfos;
    FIELDS(CNotifyDailyQuestInfos, NextDailyRefreshTime, IsProPassApplied, DailyQuestChangeableCnt, DailyQuestInfos)
};

struct CNotifyDailyGiftInfos {
    DateTime NextDailyRefreshTime;
    // A count, not an index: 3 means that three gifts are taken.
    uint8_t RewardedSlot = 0;  // number of slots whose gift was already taken
    bool IsProPassApplied = false;
    DateTime RewardTime;
    std::vector<std::shared_ptr<CDailyGiftInfo>> DailyGiftInfos;
    FIELDS(CNotifyDailyGiftInfos, NextDailyRefreshTime, RewardedSlot, IsProPassApplied, RewardTime, DailyGiftInfos)
};

struct CNotifyQuestPassTierInfos {
    int32_t QuestPassSeasonNum = 0;
    uint8_t UnlockTierID = 0;
    // With 100 here and a QuestPoint of 30, 70 points are missing. If this can be 0, as it is by
    // default, a progress bar must not divide by it.
    int16_t TargetQuestPoint = 0;  // points that unlock the next tier
    int16_t QuestPoint = 0;
    bool IsHaveProPass = false;
    std::vector<std::shared_ptr<CQuestPassTierInfo>> QuestPassTierInfos;
    FIELDS(CNotifyQuestPassTierInfos, QuestPassSeasonNum, UnlockTierID, TargetQuestPoint, QuestPoint, IsHaveProPass,
           QuestPassTierInfos)
};

struct CChangeDailyQuestAck {
    EErrorCode ErrorCode = {};
    uint8_t Slot = 0;
    FIELDS(CChangeDailyQuestAck, ErrorCode, Slot)
};

// Has the same fields as CChangeDailyQuestAck but stays a type of its own, because raise and the
// events tell answers apart by record type.
struct CRewardDailyQuestAck {
    EErrorCode ErrorCode = {};
    uint8_t Slot = 0;
    FIELDS(CRewardDailyQuestAck, ErrorCode, Slot)
};

// The slot here counts daily gifts, whereas the slot in CRewardDailyQuestAck counts daily quests,
// so the two numbers must not be mixed.
struct CRewardDailyGiftAck {
    EErrorCode ErrorCode = {};
    uint8_t Slot = 0;
    FIELDS(CRewardDailyGiftAck, ErrorCode, Slot)
};

struct CRewardQuestPassTierAck {
    EErrorCode ErrorCode = {};
    uint8_t TierID = 0;
    // Read together with TierID: the tier number alone does not tell which reward was taken.
    bool IsProPassReward = false;
    FIELDS(CRewardQuestPassTierAck, ErrorCode, TierID, IsProPassReward)
};

struct CReserveUnlockVictoryChestAck {
    EErrorCode ErrorCode = {};
    uint8_t Slot = 0;
    FIELDS(CReserveUnlockVictoryChestAck, ErrorCode, Slot)
};

// Only the result is returned; the gifts and quests themselves are carried by
// CNotifyDailyGiftInfos and CNotifyDailyQuestInfos.
struct CRefreshDailyGiftAndDailyQuestAck {
    EErrorCode ErrorCode = {};
    FIELDS(CRefreshDailyGiftAndDailyQuestAck, ErrorCode)
};

struct CNotifyCharacterInfos {
    std::vector<std::shared_ptr<CCharacterInfo>> CharacterInfos;
    FIELDS(CNotifyCharacterInfos, CharacterInfos)
};

struct CNotifyCostumeInfos {
    std::vector<std::shared_ptr<CCostumeInfo>> CostumeInfos;
    FIELDS(CNotifyCostumeInfos, CostumeInfos)
};

// Returns only the id, so look the character up among those received in CNotifyCharacterInfos.
struct CAttachCharacterAck {
    EErrorCode ErrorCode = {};
    int32_t CharID = 0;
    FIELDS(CAttachCharacterAck, ErrorCode, CharID)
};

// Names the costume but not a character wearing it.
struct CAttachCostumeAck {
    EErrorCode ErrorCode = {};
    int32_t CostumeID = 0;
    FIELDS(CAttachCostumeAck, ErrorCode, CostumeID)
};

struct CPurchaseCharacterAck {
    EErrorCode ErrorCode = {};
    int32_t CharID = 0;
    FIELDS(CPurchaseCharacterAck, ErrorCode, CharID)
};

// Confirms the purchase by id; the CCostumeInfo itself is not part of the answer.
struct CPurchaseCostumeAck {
    EErrorCode ErrorCode = {};
    int32_t CostumeID = 0;
    FIELDS(CPurchaseCostumeAck, ErrorCode, CostumeID)
};

// Numbered upwards from 0, so NewSeason is 5. The number is what a uint8_t message field can hold,
// so add new states at the end to keep the existing values.
ENUM(EQuestPassSeasonState, uint8_t, None = 0, Initialize, Ready, Running, Dormancy, NewSeason)

struct CNotifyQuestPassSeasonInfo {
    int32_t SeasonNum = 0;
    DateTime StartTime;
    DateTime EndTime;
    EQuestPassSeasonState State = {};
    DateTime RewardEndTime;
    DateTime ProPassSaleEndTime;
    // Empty when no next season is given; check it before showing a countdown.
    std::optional<DateTime> NextSeasonStartTime;
    FIELDS(CNotifyQuestPassSeasonInfo, SeasonNum, StartTime, EndTime, State, RewardEndTime, ProPassSaleEndTime,
           NextSeasonStartTime)
};

struct CRewardEventChampionshipFirstKillAck {
    EErrorCode ErrorCode = {};
    int32_t AnimalID = 0;
    // Can be null, in which case there is no reward to display.
    std::shared_ptr<CRewardInfo> RewardInfo;
    FIELDS(CRewardEventChampionshipFirstKillAck, ErrorCode, AnimalID, RewardInfo)
};

struct CNotifyPushConfigInfo {
    EPushConfigLevel PushConfigLevel = {};
    FIELDS(CNotifyPushConfigInfo, PushConfigLevel)
};

struct CChangePushConfigAck {
    EErrorCode ErrorCode = {};
    // The level is repeated here, so a listener can take it from the answer instead of from its
    // request.
    EPushConfigLevel PushConfigLevel = {};
    FIELDS(CChangePushConfigAck, ErrorCode, PushConfigLevel)
};

struct CNotifyInterlockedPlatformInfos {
    std::vector<std::shared_ptr<CInterlockedPlatformInfo>> InterlockedPlatformInfos;
    FIELDS(CNotifyInterlockedPlatformInfos, InterlockedPlatformInfos)
};

struct CNotifyNickNameInfo {
    std::string NickName;
    int32_t ChangedCnt = 0;
    // When present, compare it with the server's time rather than the device's clock.
    std::optional<DateTime> ChangeableTime;  // absent: the name can be changed now
    FIELDS(CNotifyNickNameInfo, NickName, ChangedCnt, ChangeableTime)
};

struct CNotifyProfileRankingCareersInfo {
    int32_t ChampionshipRankingTop1Cnt = 0;
    int32_t AnimalRankingTop1Cnt = 0;
    int32_t AnimalRankingTop100Cnt = 0;
    FIELDS(CNotifyProfileRankingCareersInfo, ChampionshipRankingTop1Cnt, AnimalRankingTop1Cnt, AnimalRankingTop100Cnt)
};

struct CCheckInterlockedPlatformAck {
    EErrorCode ErrorCode = {};
    EPlatformType PlatformType = {};
    // Null by default, so a missing player has to be handled apart from an error.
    std::shared_ptr<CInterlockedPlatformPlayerInfo> InterlockedPlatformPlayerInfo;
    FIELDS(CCheckInterlockedPlatformAck, ErrorCode, PlatformType, InterlockedPlatformPlayerInfo)
};

struct CInterlockPlatformAck {
    EErrorCode ErrorCode = {};
    EPlatformType PlatformType = {};
    std::string PlatformID;
    int64_t InterlockedPID = 0;  // when this is another player's id, the client switches to that account
    // Belongs to InterlockedPID; use the two as a pair, since a key does not fit another player's
    // id.
    std::string InterlockedAccessKey;
    FIELDS(CInterlockPlatformAck, ErrorCode, PlatformType, PlatformID, InterlockedPID, InterlockedAccessKey)
};

struct CChangeNickNameAck {
    EErrorCode ErrorCode = {};
    std::string NickName;
    FIELDS(CChangeNickNameAck, ErrorCode, NickName)
};

struct CSearchOpponentProfileAck {
    EErrorCode ErrorCode = {};
    // Check for null before opening the profile.
    std::shared_ptr<COpponentProfileInfo> OpponentProfileInfo;
    FIELDS(CSearchOpponentProfileAck, ErrorCode, OpponentProfileInfo)
};

struct CNotifyEventQuestCampaignInfos {
    std::vector<std::shared_ptr<CEventQuestCampaignInfo>> EventQuestCampaignInfos;
    FIELDS(CNotifyEventQuestCampaignInfos, EventQuestCampaignInfos)
};

struct CNotifyEventQuestInfos {
    // All quests in the list belong to this one campaign, so a listener must not clear the quests
    // of other campaigns.
    int32_t CampaignID = 0;
    std::vector<std::shared_ptr<CEventQuestInfo>> EventQuestInfos;
    FIELDS(CNotifyEventQuestInfos, CampaignID, EventQuestInfos)
};

struct CNotifyEventMilestoneTierInfos {
    // Links the tiers to their campaign in the same way as in CNotifyEventQuestInfos.
    int32_t CampaignID = 0;
    std::vector<std::shared_ptr<CEventMilestoneTierInfo>> EventMilestoneTierInfos;
    FIELDS(CNotifyEventMilestoneTierInfos, CampaignID, EventMilestoneTierInfos)
};

struct CResetEventQuestCampaignAck {
    EErrorCode ErrorCode = {};
    int32_t CampaignID = 0;
    FIELDS(CResetEventQuestCampaignAck, ErrorCode, CampaignID)
};

struct CRewardEventMilestoneTierAck {
    EErrorCode ErrorCode = {};
    int32_t CampaignID = 0;
    // Tier numbers are meaningful only together with CampaignID.
    uint8_t TierID = 0;
    FIELDS(CRewardEventMilestoneTierAck, ErrorCode, CampaignID, TierID)
};

// The last step that the server has recorded.
struct CNotifyTutorialStepInfo {
    ETutorialStep TutorialStep = {};
    FIELDS(CNotifyTutorialStepInfo, TutorialStep)
};

struct CNotifyLicensePerkInfos {
    // Each key holds a list that may be empty, and the entries of a list are pointers that may be
    // null.
    OrderedMap<int32_t, std::vector<std::shared_ptr<CLicensePerkInfo>>> DicLicensePerkInfos;
    FIELDS(CNotifyLicensePerkInfos, DicLicensePerkInfos)
};

struct CUnlockLicensePerkAck {
    EErrorCode ErrorCode = {};
    int32_t StageID = 0;
    // A perk is addressed by stage and type together; neither is enough alone.
    ELicensePerkType PerkType = {};
    std::shared_ptr<CLicensePerkInfo> LicensePerkInfo;
    FIELDS(CUnlockLicensePerkAck, ErrorCode, StageID, PerkType, LicensePerkInfo)
};

struct CChangeLicensePerkAck {
    EErrorCode ErrorCode = {};
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    bool IsMultiple = false;
    std::vector<int32_t> MultipleValues;
    std::shared_ptr<CLicensePerkInfo> LicensePerkInfo;
    // Temporary values are kept apart from LicensePerkInfo, so do not treat them as the saved
    // perk. Either pointer may be null.
    std::shared_ptr<CLicensePerkTempValuesInfo> LicensePerkTempValuesInfo;
    FIELDS(CChangeLicensePerkAck, ErrorCode, StageID, PerkType, IsMultiple, MultipleValues, LicensePerkInfo,
           LicensePerkTempValuesInfo)
};

struct CSaveChangedLicensePerkAck {
    EErrorCode ErrorCode = {};
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    // The saved perk comes back here, whereas CDiscardChangedLicensePerkAck returns only stage and
    // type.
    std::shared_ptr<CLicensePerkInfo> LicensePerkInfo;
    FIELDS(CSaveChangedLicensePerkAck, ErrorCode, StageID, PerkType, LicensePerkInfo)
};

struct CDiscardChangedLicensePerkAck {
    EErrorCode ErrorCode = {};
    int32_t StageID = 0;
    ELicensePerkType PerkType = {};
    FIELDS(CDiscardChangedLicensePerkAck, ErrorCode, StageID, PerkType)
};

struct CNotifyGDPRInfo {
    bool IsUnder16 = false;
    // Has three states: unknown, refused and allowed. Testing the optional itself only tells
    // whether an answer exists, so a stored false also passes that test; read the value
    // afterwards.
    std::optional<bool> IsTargetedAdAllowed;
    FIELDS(CNotifyGDPRInfo, IsUnder16, IsTargetedAdAllowed)
};

struct CAllowTargetedAdAck {
    EErrorCode ErrorCode = {};
    FIELDS(CAllowTargetedAdAck, ErrorCode)
};

struct CNotifyBannedInfo {
    EBanReason BanReason = {};
    DateTime BannedTime;
    // Empty when no end of the ban is given, so do not show a date without checking.
    std::optional<DateTime> ExpirationTime;
    FIELDS(CNotifyBannedInfo, BanReason, BannedTime, ExpirationTime)
};

struct CToggleConsumableItemsAck {
    EErrorCode ErrorCode = {};
    // Lists the toggled items without their new state, like the answer for a single item.
    std::vector<int32_t> ItemIDs;
    FIELDS(CToggleConsumableItemsAck, ErrorCode, ItemIDs)
};

}  // namespace GS2CProtocolData

}  // namespace archery
