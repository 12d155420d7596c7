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

struct Visit {
    Account& account;
    std::optional<Hunt>& hunt;
    const PlayerStore& players;
    const CReferenceManager& tables;
    DateTime now;
    std::mt19937& random;
    Matches& matches;

    // Queues a message to be sent after the answer, in the order of the calls.
    template <class Message>
    void sendLater(Message message) {
        later.push_back([message = std::move(message)](Session& session) { session.send(message); });
    }
    std::vector<std::function<void(Session&)>> later;
};

// A request without data: only its protocol id is sent.
template <EProtocolID Id>
struct Bare {};

// Equipment.cpp
CAttachBowAck answer(Visit&, const CAttachBowReq&);
CLevelUpBowAck answer(Visit&, const CLevelUpBowReq&);
CRankUpBowAck answer(Visit&, const CRankUpBowReq&);
CImmediatelyCompleteBowRankUpMissionAck answer(Visit&, const CImmediatelyCompleteBowRankUpMissionReq&);
CAttachAnimalAck answer(Visit&, const CAttachAnimalReq&);
CLevelUpLureAck answer(Visit&, const CLevelUpLureReq&);
CAttachCharacterAck answer(Visit&, const CAttachCharacterReq&);
CAttachCostumeAck answer(Visit&, const CAttachCostumeReq&);
CPurchaseCharacterAck answer(Visit&, const CPurchaseCharacterReq&);
CPurchaseCostumeAck answer(Visit&, const CPurchaseCostumeReq&);
CToggleConsumableItemAck answer(Visit&, const CToggleConsumableItemReq&);
CToggleConsumableItemsAck answer(Visit&, const CToggleConsumableItemsReq&);

// Quests.cpp
CChangeDailyQuestAck answer(Visit&, const CChangeDailyQuestReq&);
CRewardDailyQuestAck answer(Visit&, const CRewardDailyQuestReq&);
CRewardDailyGiftAck answer(Visit&, const CRewardDailyGiftReq&);
CRewardQuestPassTierAck answer(Visit&, const CRewardQuestPassTierReq&);
CRefreshDailyGiftAndDailyQuestAck answer(Visit&, const Bare<C2GSProtocol::RefreshDailyGiftAndDailyQuestReq>&);

// Campaigns.cpp
CResetEventQuestCampaignAck answer(Visit&, const CResetEventQuestCampaignReq&);
CRewardEventMilestoneTierAck answer(Visit&, const CRewardEventMilestoneTierReq&);

// Chests.cpp
CRecvGiftAck answer(Visit&, const CRecvGiftReq&);
CUnlockVictoryChestAck answer(Visit&, const CUnlockVictoryChestReq&);
CReserveUnlockVictoryChestAck answer(Visit&, const CReserveUnlockVictoryChestReq&);
COpenVictoryChestAck answer(Visit&, const COpenVictoryChestReq&);
COpenDuelChestAck answer(Visit&, const Bare<C2GSProtocol::OpenDuelChestReq>&);
CRefillDuelChestAck answer(Visit&, const Bare<C2GSProtocol::RefillDuelChestReq>&);

// Shop.cpp
CPurchaseProductAck answer(Visit&, const CPurchaseProductReq&);
CResetCardCurationAck answer(Visit&, const Bare<C2GSProtocol::ResetCardCurationReq>&);
CPurchaseCardCurationProductAck answer(Visit&, const CPurchaseCardCurationProductReq&);

// Hunt.cpp
CJoinStageAck answer(Visit&, const CJoinStageReq&);
CCancelMatchingAck answer(Visit&, const Bare<C2GSProtocol::CancelMatchingReq>&);
CStartHuntingRoundAck answer(Visit&, const CStartHuntingRoundReq&);
void answer(Visit&, const CReadyToStartFieldAck&);
void answer(Visit&, const CNotifyKilledAnimalInfo&);
void answer(Visit&, const CNotifyLeaveFieldInfo&);
void answer(Visit&, const CNotifyUsedConsumableItemInfo&);

// Profile.cpp
CChangeNickNameAck answer(Visit&, const CChangeNickNameReq&);
CChangePushConfigAck answer(Visit&, const CChangePushConfigReq&);
void answer(Visit&, const CNotifyCompletedTutorialInfo&);

// Rankings.cpp
CSearchRankingRecordAck answer(Visit&, const CSearchRankingRecordReq&);
CSearchAnimalTopRankerAck answer(Visit&, const CSearchAnimalTopRankerReq&);

// The game never sends these requests; they are ignored.
inline void answer(Visit&, const CAllowTargetedAdReq&) {}
inline void answer(Visit&, const CChangeLicensePerkReq&) {}
inline void answer(Visit&, const CDiscardChangedLicensePerkReq&) {}
inline void answer(Visit&, const CNotifyCheatInfo&) {}
inline void answer(Visit&, const CReduceVictoryChestOpenTimeReq&) {}
inline void answer(Visit&, const CRewardEventChampionshipFirstKillReq&) {}
inline void answer(Visit&, const CSaveChangedLicensePerkReq&) {}
inline void answer(Visit&, const CSearchOpponentProfileReq&) {}
inline void answer(Visit&, const CUnlockLicensePerkReq&) {}

}  // namespace archery
