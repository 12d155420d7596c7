#pragma once

// The handlers of all player requests: one overload of answer() for each. A handler changes the account and returns the
// answer. Before the answer, the client is told of everything that has changed in the account. A handler that cannot
// grant a request throws Denied before it changes anything.

#include <random>

#include "data/tables/CReferenceManager.h"
#include "net/game/ServerRecords.h"
#include "server/Account.h"
#include "server/Hunt.h"
#include "server/PlayerStore.h"
#include "server/Session.h"

namespace archery {

struct Denied : std::runtime_error {
    explicit Denied(EErrorCode code) : std::runtime_error(enumName(code)), code(code) {}
    EErrorCode code;
};

inline void require(bool condition, EErrorCode code) {
    if (!condition) throw Denied{code};
}

struct Context {
    Account& account;
    std::optional<Hunt>& hunt;
    const PlayerStore& players;
    const CReferenceManager& tables;
    DateTime now;
    std::mt19937& random;
    MatchQueue& matchQueue;

    // Queues a message to be sent after the answer, in the order of the calls.
    template <class Message>
    void sendLater(Message message) {
        queuedMessages.push_back([message = std::move(message)](Session& session) { session.send(message); });
    }
    std::vector<std::function<void(Session&)>> queuedMessages;
};

// A request without data: only its protocol id is sent.
template <EProtocolID Id>
struct EmptyRequest {};

// Equipment.cpp
CAttachBowAck answer(Context&, const CAttachBowReq&);
CLevelUpBowAck answer(Context&, const CLevelUpBowReq&);
CRankUpBowAck answer(Context&, const CRankUpBowReq&);
CImmediatelyCompleteBowRankUpMissionAck answer(Context&, const CImmediatelyCompleteBowRankUpMissionReq&);
CAttachAnimalAck answer(Context&, const CAttachAnimalReq&);
CLevelUpLureAck answer(Context&, const CLevelUpLureReq&);
CAttachCharacterAck answer(Context&, const CAttachCharacterReq&);
CAttachCostumeAck answer(Context&, const CAttachCostumeReq&);
CPurchaseCharacterAck answer(Context&, const CPurchaseCharacterReq&);
CPurchaseCostumeAck answer(Context&, const CPurchaseCostumeReq&);
CToggleConsumableItemAck answer(Context&, const CToggleConsumableItemReq&);
CToggleConsumableItemsAck answer(Context&, const CToggleConsumableItemsReq&);

// Quests.cpp
CChangeDailyQuestAck answer(Context&, const CChangeDailyQuestReq&);
CRewardDailyQuestAck answer(Context&, const CRewardDailyQuestReq&);
CRewardDailyGiftAck answer(Context&, const CRewardDailyGiftReq&);
CRewardQuestPassTierAck answer(Context&, const CRewardQuestPassTierReq&);
CRefreshDailyGiftAndDailyQuestAck answer(Context&, const EmptyRequest<C2GSProtocol::RefreshDailyGiftAndDailyQuestReq>&);

// Campaigns.cpp
CResetEventQuestCampaignAck answer(Context&, const CResetEventQuestCampaignReq&);
CRewardEventMilestoneTierAck answer(Context&, const CRewardEventMilestoneTierReq&);

// Chests.cpp
CRecvGiftAck answer(Context&, const CRecvGiftReq&);
CUnlockVictoryChestAck answer(Context&, const CUnlockVictoryChestReq&);
CReserveUnlockVictoryChestAck answer(Context&, const CReserveUnlockVictoryChestReq&);
COpenVictoryChestAck answer(Context&, const COpenVictoryChestReq&);
COpenDuelChestAck answer(Context&, const EmptyRequest<C2GSProtocol::OpenDuelChestReq>&);
CRefillDuelChestAck answer(Context&, const EmptyRequest<C2GSProtocol::RefillDuelChestReq>&);

// Shop.cpp
CPurchaseProductAck answer(Context&, const CPurchaseProductReq&);
CResetCardCurationAck answer(Context&, const EmptyRequest<C2GSProtocol::ResetCardCurationReq>&);
CPurchaseCardCurationProductAck answer(Context&, const CPurchaseCardCurationProductReq&);

// Hunt.cpp
CJoinStageAck answer(Context&, const CJoinStageReq&);
CCancelMatchingAck answer(Context&, const EmptyRequest<C2GSProtocol::CancelMatchingReq>&);
CStartHuntingRoundAck answer(Context&, const CStartHuntingRoundReq&);
void answer(Context&, const CReadyToStartFieldAck&);
void answer(Context&, const CNotifyKilledAnimalInfo&);
void answer(Context&, const CNotifyLeaveFieldInfo&);
void answer(Context&, const CNotifyUsedConsumableItemInfo&);

// Profile.cpp
CChangeNickNameAck answer(Context&, const CChangeNickNameReq&);
CChangePushConfigAck answer(Context&, const CChangePushConfigReq&);
void answer(Context&, const CNotifyCompletedTutorialInfo&);

// Rankings.cpp
CSearchRankingRecordAck answer(Context&, const CSearchRankingRecordReq&);
CSearchAnimalTopRankerAck answer(Context&, const CSearchAnimalTopRankerReq&);

// The game never sends these requests; they are ignored.
inline void answer(Context&, const CAllowTargetedAdReq&) {}
inline void answer(Context&, const CChangeLicensePerkReq&) {}
inline void answer(Context&, const CDiscardChangedLicensePerkReq&) {}
inline void answer(Context&, const CNotifyCheatInfo&) {}
inline void answer(Context&, const CReduceVictoryChestOpenTimeReq&) {}
inline void answer(Context&, const CRewardEventChampionshipFirstKillReq&) {}
inline void answer(Context&, const CSaveChangedLicensePerkReq&) {}
inline void answer(Context&, const CSearchOpponentProfileReq&) {}
inline void answer(Context&, const CUnlockLicensePerkReq&) {}

}  // namespace archery
