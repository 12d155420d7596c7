/*
 * Expands two macro tables, one for each direction, into declarations, so that a message is
 * described in a single row. A table calls one of four macros for each row, chosen by the row's
 * kind, and its user passes in the macros it wants. The order of the passes matters: the server
 * record types are declared first, then come the id constants, then the options that are attached
 * to the record types, and last the extern declarations of the conversion templates. Helper macros
 * are undefined after their pass, which lets a later pass define NO_RECORD again.
 */
#pragma once

// All messages between the client and the game server. Each row has the kind of the message, its id and its name:
//
//   RECORD    carries the record "C" + name
//   SECRET    the same, encrypted; refused when it arrives unencrypted
//   BARE      carries nothing
//   RESERVED  clan features: only the name is known; never sent and not handled
//
// The ids, names and options of the records, the events of CNetworkManager and the dispatching follow from this list.

#include <span>

#include "net/engine/CMessage.h"
#include "net/game/C2GSProtocolData.h"

// clang-format off
#define CLIENT_MESSAGES(RECORD, SECRET, BARE, RESERVED) \
    SECRET(10000, LoginReq)                                    \
    RECORD(10001, AttachBowReq)                                \
    RECORD(10002, LevelUpBowReq)                               \
    RECORD(10003, RankUpBowReq)                                \
    RECORD(10004, ImmediatelyCompleteBowRankUpMissionReq)      \
    BARE(10005, CancelMatchingReq)                             \
    RECORD(10006, AttachAnimalReq)                             \
    RECORD(10007, LevelUpLureReq)                              \
    RECORD(10008, JoinStageReq)                                \
    RECORD(10009, ReadyToStartFieldAck)                        \
    RECORD(10010, NotifyKilledAnimalInfo)                      \
    BARE(10011, OpenDuelChestReq)                              \
    RECORD(10012, NotifyLeaveFieldInfo)                        \
    RECORD(10013, ToggleConsumableItemReq)                     \
    RECORD(10014, NotifyUsedConsumableItemInfo)                \
    RECORD(10015, SearchAnimalTopRankerReq)                    \
    RECORD(10016, SearchRankingRecordReq)                      \
    RECORD(10017, RecvGiftReq)                                 \
    RECORD(10018, UnlockVictoryChestReq)                       \
    RECORD(10019, ReduceVictoryChestOpenTimeReq)               \
    RECORD(10020, OpenVictoryChestReq)                         \
    RECORD(10021, StartHuntingRoundReq)                        \
    BARE(10022, RefillDuelChestReq)                            \
    BARE(10023, ResetCardCurationReq)                          \
    RECORD(10025, PurchaseProductReq)                          \
    RECORD(10026, PurchaseCardCurationProductReq)              \
    RECORD(10027, ChangeDailyQuestReq)                         \
    RECORD(10028, RewardDailyQuestReq)                         \
    RECORD(10029, RewardDailyGiftReq)                          \
    RECORD(10030, RewardQuestPassTierReq)                      \
    RECORD(10031, ReserveUnlockVictoryChestReq)                \
    BARE(10032, RefreshDailyGiftAndDailyQuestReq)              \
    RECORD(10033, AttachCharacterReq)                          \
    RECORD(10034, AttachCostumeReq)                            \
    RECORD(10035, PurchaseCharacterReq)                        \
    RECORD(10036, PurchaseCostumeReq)                          \
    RECORD(10037, RewardEventChampionshipFirstKillReq)         \
    RECORD(10038, ChangePushConfigReq)                         \
    SECRET(10039, CheckInterlockedPlatformReq)                 \
    SECRET(10040, InterlockPlatformReq)                        \
    RECORD(10041, ChangeNickNameReq)                           \
    RECORD(10042, SearchOpponentProfileReq)                    \
    RECORD(10043, ResetEventQuestCampaignReq)                  \
    RECORD(10044, RewardEventMilestoneTierReq)                 \
    RECORD(10045, NotifyCompletedTutorialInfo)                 \
    RECORD(10046, UnlockLicensePerkReq)                        \
    RECORD(10047, ChangeLicensePerkReq)                        \
    RECORD(10048, SaveChangedLicensePerkReq)                   \
    RECORD(10049, DiscardChangedLicensePerkReq)                \
    RECORD(10050, AllowTargetedAdReq)                          \
    RESERVED(10051, CreateClanReq)                             \
    RESERVED(10052, JoinClanReq)                               \
    RESERVED(10053, RequestClanGiftReq)                        \
    RESERVED(10054, DonateClanGiftReq)                         \
    RESERVED(10055, SendClanLeaderMailReq)                     \
    RESERVED(10056, NotifyClanChatReportInfo)                  \
    RESERVED(10057, SearchClansReq)                            \
    RESERVED(10058, NotifyEnterClanMenuTabInfo)                \
    RESERVED(10059, RegisterClanChatReq)                       \
    RESERVED(10060, IssueClanInvitationTokenReq)               \
    RESERVED(10061, ChangeClanSettingsReq)                     \
    RESERVED(10062, NotifyLeaveDuelMatchResultInfo)            \
    RESERVED(10063, NotifyShareDuelMatchResultToClanChatInfo)  \
    RESERVED(10064, RewardClanPassTierReq)                     \
    RESERVED(10065, SearchClanProfileReq)                      \
    RESERVED(10066, LeaveClanReq)                              \
    RESERVED(10067, SendClanRequestToJoinReq)                  \
    RESERVED(10068, AcceptClanRequestToJoinReq)                \
    RESERVED(10069, DeclineClanRequestToJoinReq)               \
    RESERVED(10070, KickOutClanMemberReq)                      \
    RESERVED(10071, PromoteClanMemberReq)                      \
    RESERVED(10072, DemoteClanMemberReq)                       \
    RESERVED(10073, NotifyClickClanChatLikeitInfo)             \
    RECORD(10074, NotifyCheatInfo)                             \
    RECORD(10075, ToggleConsumableItemsReq)

// Has the same four parameters as the client list, so one helper macro can serve both. Ids need
// not be contiguous: 20040 has no row. An answer's id cannot be computed from its request's:
// AttachBowReq is 10001 and AttachBowAck 20003, but CancelMatchingReq is 10005 and
// CancelMatchingAck 20007. The kinds may differ too, since CancelMatchingReq is BARE and its
// answer a RECORD. Each row but the last needs its backslash, and a // comment inside the list
// would swallow the rows after it, because lines are joined before comments are removed.
#define SERVER_MESSAGES(RECORD, SECRET, BARE, RESERVED) \
    SECRET(20000, LoginAck)                                \
    RECORD(20001, NotifyMoneyInfo)                         \
    RECORD(20002, NotifyBowInfos)                          \
    RECORD(20003, AttachBowAck)                            \
    RECORD(20004, LevelUpBowAck)                           \
    RECORD(20005, RankUpBowAck)                            \
    RECORD(20006, ImmediatelyCompleteBowRankUpMissionAck)  \
    RECORD(20007, CancelMatchingAck)                       \
    RECORD(20008, NotifyExpInfo)                           \
    RECORD(20009, NotifyAnimalInfos)                       \
    RECORD(20010, AttachAnimalAck)                         \
    RECORD(20011, LevelUpLureAck)                          \
    RECORD(20012, JoinStageAck)                            \
    RECORD(20013, ReadyToStartFieldReq)                    \
    RECORD(20014, NotifyFieldStartInfo)                    \
    RECORD(20015, NotifyFieldEndInfo)                      \
    RECORD(20016, NotifyConsumableItemInfos)               \
    RECORD(20017, ToggleConsumableItemAck)                 \
    RECORD(20018, SearchAnimalTopRankerAck)                \
    RECORD(20019, SearchRankingRecordAck)                  \
    RECORD(20020, NotifyRankingPrevSeasonResultInfo)       \
    RECORD(20021, NotifyRankingSeasonInfo)                 \
    RECORD(20022, NotifyRankingSeasonRankRiseInfo)         \
    RECORD(20023, NotifyGiftInfos)                         \
    RECORD(20024, RecvGiftAck)                             \
    RECORD(20025, NotifyVictoryChestInfos)                 \
    RECORD(20026, NotifyDuelMatchRecordInfo)               \
    RECORD(20027, UnlockVictoryChestAck)                   \
    RECORD(20028, ReduceVictoryChestOpenTimeAck)           \
    RECORD(20029, OpenVictoryChestAck)                     \
    RECORD(20030, NotifyOpenedChestRewardInfo)             \
    RECORD(20031, StartHuntingRoundAck)                    \
    RECORD(20032, NotifyHuntingRoundEndInfo)               \
    BARE(20033, NotifyOpponentHuntingRoundStartInfo)       \
    RECORD(20034, NotifyDuelChestInfo)                     \
    RECORD(20035, OpenDuelChestAck)                        \
    RECORD(20036, RefillDuelChestAck)                      \
    RECORD(20037, NotifyCardCurationProductInfos)          \
    RECORD(20038, NotifyPurchasedLimitedProductInfos)      \
    RECORD(20039, ResetCardCurationAck)                    \
    RECORD(20041, PurchaseProductAck)                      \
    RECORD(20042, PurchaseCardCurationProductAck)          \
    RECORD(20043, NotifyDailyQuestInfos)                   \
    RECORD(20044, NotifyDailyGiftInfos)                    \
    RECORD(20045, NotifyQuestPassTierInfos)                \
    RECORD(20046, ChangeDailyQuestAck)                     \
    RECORD(20047, RewardDailyQuestAck)                     \
    RECORD(20048, RewardDailyGiftAck)                      \
    RECORD(20049, RewardQuestPassTierAck)                  \
    RECORD(20050, ReserveUnlockVictoryChestAck)            \
    RECORD(20051, RefreshDailyGiftAndDailyQuestAck)        \
    RECORD(20052, NotifyCharacterInfos)                    \
    RECORD(20053, NotifyCostumeInfos)                      \
    RECORD(20054, AttachCharacterAck)                      \
    RECORD(20055, AttachCostumeAck)                        \
    RECORD(20056, PurchaseCharacterAck)                    \
    RECORD(20057, PurchaseCostumeAck)                      \
    RECORD(20058, NotifyQuestPassSeasonInfo)               \
    RECORD(20059, RewardEventChampionshipFirstKillAck)     \
    RECORD(20060, NotifyPushConfigInfo)                    \
    RECORD(20061, ChangePushConfigAck)                     \
    RECORD(20062, NotifyInterlockedPlatformInfos)          \
    RECORD(20063, NotifyNickNameInfo)                      \
    RECORD(20064, NotifyProfileRankingCareersInfo)         \
    SECRET(20065, CheckInterlockedPlatformAck)             \
    SECRET(20066, InterlockPlatformAck)                    \
    RECORD(20067, ChangeNickNameAck)                       \
    RECORD(20068, SearchOpponentProfileAck)                \
    RECORD(20069, NotifyEventQuestCampaignInfos)           \
    RECORD(20070, NotifyEventQuestInfos)                   \
    RECORD(20071, NotifyEventMilestoneTierInfos)           \
    RECORD(20072, ResetEventQuestCampaignAck)              \
    RECORD(20073, RewardEventMilestoneTierAck)             \
    RECORD(20074, NotifyTutorialStepInfo)                  \
    RECORD(20075, NotifyLicensePerkInfos)                  \
    RECORD(20076, UnlockLicensePerkAck)                    \
    RECORD(20077, ChangeLicensePerkAck)                    \
    RECORD(20078, SaveChangedLicensePerkAck)               \
    RECORD(20079, DiscardChangedLicensePerkAck)            \
    RECORD(20080, NotifyGDPRInfo)                          \
    RECORD(20081, AllowTargetedAdAck)                      \
    RESERVED(20082, NotifyClanInfo)                        \
    RESERVED(20083, NotifyClanMemberInfos)                 \
    RESERVED(20084, NotifyClanChatInfos)                   \
    RESERVED(20085, NotifyClanMailInfos)                   \
    RESERVED(20086, NotifyClanCoolTimeInfos)               \
    RESERVED(20087, NotifyClanMemberCoolTimeInfos)         \
    RESERVED(20088, NotifyClanDailyDonationInfo)           \
    RESERVED(20089, NotifyClanPassInfo)                    \
    RESERVED(20090, NotifyClanPassTierInfos)               \
    RESERVED(20091, CreateClanAck)                         \
    RESERVED(20092, JoinClanAck)                           \
    RESERVED(20093, RequestClanGiftAck)                    \
    RESERVED(20094, NotifyRemovedClanChatInfos)            \
    RESERVED(20095, DonateClanGiftAck)                     \
    RESERVED(20096, NotifyChangedClanGiftRequestInfo)      \
    RESERVED(20097, SendClanLeaderMailAck)                 \
    RESERVED(20098, SearchClansAck)                        \
    RESERVED(20099, NotifyClanRequestToJoinInfos)          \
    RESERVED(20100, RegisterClanChatAck)                   \
    RESERVED(20101, IssueClanInvitationTokenAck)           \
    RESERVED(20102, ChangeClanSettingsAck)                 \
    RESERVED(20103, RewardClanPassTierAck)                 \
    RESERVED(20104, SearchClanProfileAck)                  \
    RESERVED(20105, LeaveClanAck)                          \
    RESERVED(20106, SendClanRequestToJoinAck)              \
    RESERVED(20107, AcceptClanRequestToJoinAck)            \
    RESERVED(20108, NotifyAcceptedClanRequestToJoinInfo)   \
    RESERVED(20109, DeclineClanRequestToJoinAck)           \
    RESERVED(20110, NotifyDeclinedClanRequestToJoinInfo)   \
    RESERVED(20111, KickOutClanMemberAck)                  \
    RESERVED(20112, NotifyKickedOutClanInfo)               \
    RESERVED(20113, PromoteClanMemberAck)                  \
    RESERVED(20114, NotifyChangedClanRoleInfo)             \
    RESERVED(20115, DemoteClanMemberAck)                   \
    RESERVED(20116, NotifyClickedClanChatLikeitInfo)       \
    RESERVED(20117, NotifyLeftClanByShareInvitationInfo)   \
    RECORD(20118, NotifyBannedInfo)                        \
    RECORD(20119, ToggleConsumableItemsAck)
// clang-format on

namespace archery {

// Server records are only declared here; code that reads them includes GS2CProtocolData.h.
#define NO_RECORD(id, name)
// The ## joins the letter C to the name, so RECORD(20003, AttachBowAck) becomes "struct
// CAttachBowAck;". The id is not used, but the parameter has to stay because each row passes two
// arguments. The semicolon belongs to the macro, since the rows have no separators of their own.
#define RECORD_NAME(id, name) struct C##name;
// Inline, so that code in archery can write CLoginAck without the inner namespace, as the macros
// further down do with C##name. The definition of a record must stand in this same namespace. A
// struct of that name placed directly in archery would be a different type and would make the
// plain name ambiguous.
inline namespace GS2CProtocolData {
// RECORD and SECRET rows are declared alike, because encryption does not change the type. BARE and
// RESERVED rows vanish, so NotifyOpponentHuntingRoundStartInfo gets no struct here. Incomplete
// types are enough for the rest of this header, which uses the records only as template arguments,
// by reference and inside shared_ptr.
SERVER_MESSAGES(RECORD_NAME, RECORD_NAME, NO_RECORD, NO_RECORD)
}
#undef NO_RECORD
#undef RECORD_NAME

// The message name itself becomes the identifier: BARE(10005, CancelMatchingReq) gives "constexpr
// EProtocolID CancelMatchingReq{10005};". The braces refuse a narrowing conversion of the id. A
// name used twice in one list is a redefinition and stops the build here, but two rows with the
// same id both compile in this pass, so compare a new id with the list by hand.
#define PROTOCOL_ID(id, name) constexpr EProtocolID name{id};
namespace C2GSProtocol {
// All four kinds get a constant, unlike in the passes for records, because a message without a
// record still needs its id: C2GSProtocol::OpenDuelChestReq is 10011 although the message carries
// nothing. Reserved ids get their names as well.
CLIENT_MESSAGES(PROTOCOL_ID, PROTOCOL_ID, PROTOCOL_ID, PROTOCOL_ID)
}
namespace GS2CProtocol {
// The namespace tells the direction, which the ending of a name does not: ReadyToStartFieldReq is
// in the server's list as 20013 and ReadyToStartFieldAck in the client's as 10009. This namespace
// is not inline, so code in archery writes GS2CProtocol::LoginAck. The names from gameMessages()
// repeat both prefixes as string literals, which do not follow when a namespace is renamed.
SERVER_MESSAGES(PROTOCOL_ID, PROTOCOL_ID, PROTOCOL_ID, PROTOCOL_ID)
}
#undef PROTOCOL_ID

// Drops the row, since without a record type there is nothing to specialize an option for. Both
// parameters are still needed to match the arguments of a row.
#define NO_RECORD(id, name)
// Ties a record type to its id at compile time, so that code that knows only the type can find the
// message: protocolOption<CAttachBowReq> holds 10001 and false. This is a full specialization of a
// variable template and must be declared before anything instantiates protocolOption for that
// record, so include this header before such code. The inline lets the source files that include
// the header share one definition.
#define OPEN_RECORD(id, name) \
    template <>               \
    inline constexpr CProtocolOption protocolOption<C##name>{EProtocolID{id}, false};
// Differs from OPEN_RECORD only in the flag, which marks the record as encrypted:
// protocolOption<CLoginReq> holds 10000 and true. Moving a row between RECORD and SECRET changes
// this flag and nothing else in this header, since the other passes treat both kinds the same. The
// SECRET requests LoginReq, CheckInterlockedPlatformReq and InterlockPlatformReq have SECRET
// answers, so look at both rows of a pair when changing one.
#define SECRET_RECORD(id, name) \
    template <>                 \
    inline constexpr CProtocolOption protocolOption<C##name>{EProtocolID{id}, true};
// The macros must be passed in the order of the table's parameters: RECORD, SECRET, BARE,
// RESERVED. Swapping the first two would still compile, but would reverse the flag of each record.
// The client's record types have to be known from the headers included above, and the server's
// from the forward declarations, so this pass cannot move in front of those.
CLIENT_MESSAGES(OPEN_RECORD, SECRET_RECORD, NO_RECORD, NO_RECORD)
SERVER_MESSAGES(OPEN_RECORD, SECRET_RECORD, NO_RECORD, NO_RECORD)
#undef NO_RECORD
#undef OPEN_RECORD
#undef SECRET_RECORD

// The code that converts records to messages and back is compiled only in ClientRecords.cpp and ServerRecords.cpp.
#define NO_RECORD(id, name)
#define RECORD_CODE(id, name)                                                      \
    extern template CMessage CMessage::FromProtocolData(const C##name&, ByteView); \
    extern template std::shared_ptr<C##name> CMessage::ToProtocolData(ByteView) const;
CLIENT_MESSAGES(RECORD_CODE, RECORD_CODE, NO_RECORD, NO_RECORD)
#undef NO_RECORD
#undef RECORD_CODE

// Number and name ("C2GSProtocol.LoginReq") of every message.
std::span<const CProtocolDefinition> gameMessages();

}  // namespace archery
