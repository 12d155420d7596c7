#pragma once

// All requests of the game to its server, one function each. A request that keeps the player waiting raises the input
// blocker and names the answer that lowers it again. Nothing is checked here: the server answers with an error code.
// Answers and notices are handled by the managers concerned, which listen by themselves.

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
    static void SendAttachAnimalReq(int32_t animalID) { blockAndRequest(CAttachAnimalReq{animalID}); }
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
        send(CToggleConsumableItemsReq{items, isOn});
    }
    static void SendNotifyUsedConsumableItemInfo(int32_t itemID) { send(CNotifyUsedConsumableItemInfo{itemID}); }

    // --- hunts ---
    static void SendJoinStageReq(EGameMode mode, int32_t stageID) { send(CJoinStageReq{mode, stageID}); }
    static void SendReadyToStartFieldAck(int32_t luredAnimalID) {
        blockAndRequest(CReadyToStartFieldAck{luredAnimalID});
    }
    static void StartHuntingRoundReq(int32_t luredAnimalID) { blockAndRequest(CStartHuntingRoundReq{luredAnimalID}); }
    static void SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance) {
        send(CNotifyKilledAnimalInfo{spawnID, type, damage, distance});
    }
    static void SendCancelMatchingReq() { blockAndRequest(C2GSProtocol::CancelMatchingReq); }
    static void SendNotifyLeaveFieldInfo(bool isGiveUp);  // the server answers with the end of the field

    // --- chests and gifts ---
    static void SendOpenDuelChestReq() { await<COpenDuelChestAck>(C2GSProtocol::OpenDuelChestReq); }
    static void SendRefillDuelChestReq() { send(C2GSProtocol::RefillDuelChestReq); }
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
    static void SendResetCardCurationReq() { blockAndRequest(C2GSProtocol::ResetCardCurationReq, 0); }

    // --- quests ---
    static void SendChangeDailyQuestReq(uint8_t slot) { await<CChangeDailyQuestAck>(CChangeDailyQuestReq{slot}, 0); }
    static void SendRewardDailyQuestReq(uint8_t slot) { await<CRewardDailyQuestAck>(CRewardDailyQuestReq{slot}, 0); }
    static void SendRewardDailyGiftReq(uint8_t slot) { await<CRewardDailyGiftAck>(CRewardDailyGiftReq{slot}, 0); }
    static void SendRewardQuestPassTierReq(uint8_t tierID, bool isProReward) {
        await<CRewardQuestPassTierAck>(CRewardQuestPassTierReq{tierID, isProReward}, 0);
    }
    static void SendRefreshDailyGiftAndDailyQuestReq() { send(C2GSProtocol::RefreshDailyGiftAndDailyQuestReq); }
    static void SendResetEventQuestCampaignReq(int32_t campaignID) {
        blockAndRequest(CResetEventQuestCampaignReq{campaignID}, 0);
    }
    static void SendRewardEventMilestoneTierReq(int32_t campaignID, uint8_t tierID) {
        blockAndRequest(CRewardEventMilestoneTierReq{campaignID, tierID}, 0);
    }

    // --- rankings ---
    static void SendSearchAnimalTopRankerReq(int32_t stageID) { send(CSearchAnimalTopRankerReq{stageID}); }
    // An empty `country` means all players.
    static void SendSearchRankingRecordReq(ERankingType type, const std::string& country, int32_t animalID,
                                           int32_t eventQuestID);

    // --- the player ---
    static void SendChangeNickNameReq(const std::string& name) { blockAndRequest(CChangeNickNameReq{name}); }
    static void ChangePushConfigReq(EPushConfigLevel level);
    static void CheckInterlockedPlatformReq(EPlatformType type, const std::string& id) {
        request(CCheckInterlockedPlatformReq{type, id});
    }
    static void InterlockPlatformReq(EPlatformType type, const std::string& id, const std::string& nickName) {
        request(CInterlockPlatformReq{type, id, nickName, {}});
    }
    static void SendNotifyCompletedTutorialStepInfo(ETutorialStep step) { send(CNotifyCompletedTutorialInfo{step}); }

    // --- the connection ---
    static void Disconnect();  // on purpose: shows no message
    // Handles an answer that the player has waited for: lowers the input blocker and shows an error if the server has
    // refused. Returns true on success.
    static bool IsGranted(EErrorCode code);

protected:
    // Sends a record, or the ID of a message without a record.
    template <class Message>
    static void send(const Message& message) {
        CNetworkManager::Instance().SendProtocol(message);
    }
    // Like send, for use while the input is blocked until the answer comes: isOverdue notices when that takes too long.
    template <class Message>
    static void request(const Message& message) {
        noteRequest();
        send(message);
    }
    // Like request, but also raises the input blocker. The code that handles the answer must lower it.
    template <class Message>
    static void blockAndRequest(const Message& message, float iconAfter = 1) {
        blockInput(iconAfter);
        request(message);
    }
    // Like blockAndRequest, but the arrival of `Answer` lowers the blocker automatically, and a refusal is shown to the
    // player.
    template <class Answer, class Message>
    static void await(const Message& message, float iconAfter = 1) {
        s_unblocksInput<Answer> = true;
        blockAndRequest(message, iconAfter);
    }
    template <class Answer>
    inline static bool s_unblocksInput = false;
    static void blockInput(float iconAfter);  // seconds

    static constexpr float LongestWait = 60;  // seconds
    static void noteRequest();
    static void noteAnswer() { s_waitingSince.reset(); }  // call it for an answer that leaves the input blocked
    static bool isOverdue();                              // false in a hunt up to its result, as it has its own limit

private:
    inline static std::optional<float> s_waitingSince;
};

}  // namespace archery
