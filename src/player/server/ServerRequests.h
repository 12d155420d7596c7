#pragma once

// Everything that the game asks of its server, one line each. What keeps the player waiting names its answer, which
// lowers the input blocker again. Nothing is checked here: the server answers with what is wrong.
// Answers and notices go to the managers that own the matter; these listen by themselves.

#include <optional>

#include "net/game/CNetworkManager.h"
#include "net/game/ErrorCode.h"

namespace archery {

class ServerRequests {
public:
    // --- bows, lures, characters, costumes ---
    static void SendAttachBowReq(int32_t bowID) { await<CAttachBowAck>(CAttachBowReq{bowID}); }
    static void SendLevelUpBowReq(int32_t bowID) { await<CLevelUpBowAck>(CLevelUpBowReq{bowID}); }
    static void SendRankUpBowReq(int32_t bowID) { await<CRankUpBowAck>(CRankUpBowReq{bowID}); }
    static void SendImmediatelyCompleteBowRankUpMissionReq(int32_t bowID, uint8_t slot) {
        await<CImmediatelyCompleteBowRankUpMissionAck>(CImmediatelyCompleteBowRankUpMissionReq{bowID, slot});
    }
    static void SendAttachAnimalReq(int32_t animalID) { hold(CAttachAnimalReq{animalID}); }
    static void SendLevelUpLureReq(int32_t animalID) { await<CLevelUpLureAck>(CLevelUpLureReq{animalID}); }
    static void SendAttachCharacterReq(int32_t characterID) {
        await<CAttachCharacterAck>(CAttachCharacterReq{characterID});
    }
    static void SendAttachCostumerReq(int32_t costumeID) { await<CAttachCostumeAck>(CAttachCostumeReq{costumeID}); }
    static void SendPurchaseCharacterReq(int32_t characterID) {
        await<CPurchaseCharacterAck>(CPurchaseCharacterReq{characterID});
    }
    static void SendPurchaseCostumeReq(int32_t costumeID) {
        await<CPurchaseCostumeAck>(CPurchaseCostumeReq{costumeID});
    }

    // --- boosters ---
    static void SendToggleConsumableItemReq(int32_t itemID, bool isOn) {
        await<CToggleConsumableItemAck>(CToggleConsumableItemReq{itemID, isOn});
    }
    static void SendToggleConsumableItemsReq(const std::vector<int32_t>& items, bool isOn) {
        tell(CToggleConsumableItemsReq{items, isOn});
    }
    static void SendNotifyUsedConsumableItemInfo(int32_t itemID) { tell(CNotifyUsedConsumableItemInfo{itemID}); }

    // --- hunts ---
    static void SendJoinStageReq(EGameMode mode, int32_t stageID) { tell(CJoinStageReq{mode, stageID}); }
    static void SendReadyToStartFieldAck(int32_t luredAnimalID) { hold(CReadyToStartFieldAck{luredAnimalID}); }
    static void StartHuntingRoundReq(int32_t luredAnimalID) { hold(CStartHuntingRoundReq{luredAnimalID}); }
    static void SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance) {
        tell(CNotifyKilledAnimalInfo{spawnID, type, damage, distance});
    }
    static void SendCancelMatchingReq() { hold(C2GSProtocol::CancelMatchingReq); }
    static void SendNotifyLeaveFieldInfo(bool isGiveUp);  // the end of the field answers it

    // --- chests and gifts ---
    static void SendOpenDuelChestReq() { await<COpenDuelChestAck>(C2GSProtocol::OpenDuelChestReq); }
    static void SendRefillDuelChestReq() { tell(C2GSProtocol::RefillDuelChestReq); }
    static void SendUnlockVictoryChestReq(uint8_t slot) { await<CUnlockVictoryChestAck>(CUnlockVictoryChestReq{slot}); }
    static void SendReserveUnlockVictoryChestReq(uint8_t slot) {
        await<CReserveUnlockVictoryChestAck>(CReserveUnlockVictoryChestReq{slot});
    }
    static void SendOpenVictoryChestReq(uint8_t slot, bool isOpenNow) {
        await<COpenVictoryChestAck>(COpenVictoryChestReq{slot, isOpenNow});
    }
    static void SendRecvGiftReq(int64_t giftID) { await<CRecvGiftAck>(CRecvGiftReq{giftID}); }

    // --- shop ---
    static void SendPurchaseProductReq(int32_t productID, int32_t sectionID) {
        await<CPurchaseProductAck>(CPurchaseProductReq{sectionID, productID, nullptr}, 0);
    }
    static void SendPurchaseCardCurationProductReq(uint8_t slot) {
        await<CPurchaseCardCurationProductAck>(CPurchaseCardCurationProductReq{slot}, 0);
    }
    static void SendResetCardCurationReq() { hold(C2GSProtocol::ResetCardCurationReq, 0); }

    // --- quests ---
    static void SendChangeDailyQuestReq(uint8_t slot) { await<CChangeDailyQuestAck>(CChangeDailyQuestReq{slot}, 0); }
    static void SendRewardDailyQuestReq(uint8_t slot) { await<CRewardDailyQuestAck>(CRewardDailyQuestReq{slot}, 0); }
    static void SendRewardDailyGiftReq(uint8_t slot) { await<CRewardDailyGiftAck>(CRewardDailyGiftReq{slot}, 0); }
    static void SendRewardQuestPassTierReq(uint8_t tierID, bool isProReward) {
        await<CRewardQuestPassTierAck>(CRewardQuestPassTierReq{tierID, isProReward}, 0);
    }
    static void SendRefreshDailyGiftAndDailyQuestReq() { tell(C2GSProtocol::RefreshDailyGiftAndDailyQuestReq); }
    static void SendResetEventQuestCampaignReq(int32_t campaignID) { hold(CResetEventQuestCampaignReq{campaignID}, 0); }
    static void SendRewardEventMilestoneTierReq(int32_t campaignID, uint8_t tierID) {
        hold(CRewardEventMilestoneTierReq{campaignID, tierID}, 0);
    }

    // --- rankings ---
    static void SendSearchAnimalTopRankerReq(int32_t stageID) { tell(CSearchAnimalTopRankerReq{stageID}); }
    // Without a country: of all players.
    static void SendSearchRankingRecordReq(ERankingType type, const std::string& country, int32_t animalID,
                                           int32_t eventQuestID);

    // --- the player ---
    static void SendChangeNickNameReq(const std::string& name) { hold(CChangeNickNameReq{name}); }
    static void ChangePushConfigReq(EPushConfigLevel level);
    static void CheckInterlockedPlatformReq(EPlatformType type, const std::string& id) {
        ask(CCheckInterlockedPlatformReq{type, id});
    }
    static void InterlockPlatformReq(EPlatformType type, const std::string& id, const std::string& nickName) {
        ask(CInterlockPlatformReq{type, id, nickName, {}});
    }
    static void SendNotifyCompletedTutorialStepInfo(ETutorialStep step) { tell(CNotifyCompletedTutorialInfo{step}); }

    // --- the connection ---
    static void Disconnect();  // on purpose: the player is told nothing
    // Takes an answer that the player has waited for: lowers the input blocker. False, and the player knows why, when
    // the server has refused.
    static bool IsGranted(EErrorCode code);

protected:
    // A record, or the id of a message without one.
    template <class Message>
    static void tell(const Message& message) {
        CNetworkManager::Instance().SendProtocol(message);
    }
    // The same, while the input is blocked until the answer comes.
    template <class Message>
    static void ask(const Message& message) {
        noteRequest();
        tell(message);
    }
    // Raises the blocker, too; whoever takes the answer lowers it.
    template <class Message>
    static void hold(const Message& message, float iconAfter = 1) {
        blockInput(iconAfter);
        ask(message);
    }
    // The named answer lowers it by itself, and a refusal is told.
    template <class Answer, class Message>
    static void await(const Message& message, float iconAfter = 1) {
        s_endsWaiting<Answer> = true;
        hold(message, iconAfter);
    }
    template <class Answer>
    inline static bool s_endsWaiting = false;
    static void blockInput(float iconAfter);  // seconds

    static constexpr float LongestWait = 60;  // seconds
    static void noteRequest();
    static void noteAnswer() { s_waitingSince.reset(); }  // for an answer that leaves the input blocked
    static bool isOverdue();                              // a hunt has patience of its own, up to its result

private:
    inline static std::optional<float> s_waitingSince;
};

}  // namespace archery
