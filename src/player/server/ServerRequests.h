#pragma once

// Everything that the game asks of its server, one line each. What keeps the player waiting raises the input
// blocker; whoever takes the answer lowers it. Nothing is checked here: the server answers with what is wrong.
// Answers and notices go to the managers that own the matter; these listen by themselves.

#include <optional>

#include "net/game/CNetworkManager.h"
#include "net/game/ErrorCode.h"

namespace archery {

class ServerRequests {
public:
    // --- bows, lures, characters, costumes ---
    static void SendAttachBowReq(int32_t bowID) { await(CAttachBowReq{bowID}); }
    static void SendLevelUpBowReq(int32_t bowID) { await(CLevelUpBowReq{bowID}); }
    static void SendRankUpBowReq(int32_t bowID) { await(CRankUpBowReq{bowID}); }
    static void SendImmediatelyCompleteBowRankUpMissionReq(int32_t bowID, uint8_t slot) {
        await(CImmediatelyCompleteBowRankUpMissionReq{bowID, slot});
    }
    static void SendAttachAnimalReq(int32_t animalID) { await(CAttachAnimalReq{animalID}); }
    static void SendLevelUpLureReq(int32_t animalID) { await(CLevelUpLureReq{animalID}); }
    static void SendAttachCharacterReq(int32_t characterID) { await(CAttachCharacterReq{characterID}); }
    static void SendAttachCostumerReq(int32_t costumeID) { await(CAttachCostumeReq{costumeID}); }
    static void SendPurchaseCharacterReq(int32_t characterID) { await(CPurchaseCharacterReq{characterID}); }
    static void SendPurchaseCostumeReq(int32_t costumeID) { await(CPurchaseCostumeReq{costumeID}); }

    // --- boosters ---
    static void SendToggleConsumableItemReq(int32_t itemID, bool isOn) {
        await(CToggleConsumableItemReq{itemID, isOn});
    }
    static void SendToggleConsumableItemsReq(const std::vector<int32_t>& items, bool isOn) {
        tell(CToggleConsumableItemsReq{items, isOn});
    }
    static void SendNotifyUsedConsumableItemInfo(int32_t itemID) { tell(CNotifyUsedConsumableItemInfo{itemID}); }

    // --- hunts ---
    static void SendJoinStageReq(EGameMode mode, int32_t stageID) { tell(CJoinStageReq{mode, stageID}); }
    static void SendReadyToStartFieldAck(int32_t luredAnimalID) { await(CReadyToStartFieldAck{luredAnimalID}); }
    static void StartHuntingRoundReq(int32_t luredAnimalID) { await(CStartHuntingRoundReq{luredAnimalID}); }
    static void SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance) {
        tell(CNotifyKilledAnimalInfo{spawnID, type, damage, distance});
    }
    static void SendCancelMatchingReq() { await(C2GSProtocol::CancelMatchingReq); }
    static void SendNotifyLeaveFieldInfo(bool isGiveUp);  // the end of the field answers it

    // --- chests and gifts ---
    static void SendOpenDuelChestReq() { await(C2GSProtocol::OpenDuelChestReq); }
    static void SendRefillDuelChestReq() { tell(C2GSProtocol::RefillDuelChestReq); }
    static void SendUnlockVictoryChestReq(uint8_t slot) { await(CUnlockVictoryChestReq{slot}); }
    static void SendReserveUnlockVictoryChestReq(uint8_t slot) { await(CReserveUnlockVictoryChestReq{slot}); }
    static void SendOpenVictoryChestReq(uint8_t slot, bool isOpenNow) { await(COpenVictoryChestReq{slot, isOpenNow}); }
    static void SendRecvGiftReq(int64_t giftID) { await(CRecvGiftReq{giftID}); }

    // --- shop ---
    static void SendPurchaseProductReq(int32_t productID, int32_t sectionID) {
        await(CPurchaseProductReq{sectionID, productID, nullptr}, 0);
    }
    static void SendPurchaseCardCurationProductReq(uint8_t slot) { await(CPurchaseCardCurationProductReq{slot}, 0); }
    static void SendResetCardCurationReq() { await(C2GSProtocol::ResetCardCurationReq, 0); }

    // --- quests ---
    static void SendChangeDailyQuestReq(uint8_t slot) { await(CChangeDailyQuestReq{slot}, 0); }
    static void SendRewardDailyQuestReq(uint8_t slot) { await(CRewardDailyQuestReq{slot}, 0); }
    static void SendRewardDailyGiftReq(uint8_t slot) { await(CRewardDailyGiftReq{slot}, 0); }
    static void SendRewardQuestPassTierReq(uint8_t tierID, bool isProReward) {
        await(CRewardQuestPassTierReq{tierID, isProReward}, 0);
    }
    static void SendRefreshDailyGiftAndDailyQuestReq() { tell(C2GSProtocol::RefreshDailyGiftAndDailyQuestReq); }
    static void SendResetEventQuestCampaignReq(int32_t campaignID) {
        await(CResetEventQuestCampaignReq{campaignID}, 0);
    }
    static void SendRewardEventMilestoneTierReq(int32_t campaignID, uint8_t tierID) {
        await(CRewardEventMilestoneTierReq{campaignID, tierID}, 0);
    }

    // --- rankings ---
    static void SendSearchAnimalTopRankerReq(int32_t stageID) { tell(CSearchAnimalTopRankerReq{stageID}); }
    // Without a country: of all players.
    static void SendSearchRankingRecordReq(ERankingType type, const std::string& country, int32_t animalID,
                                           int32_t eventQuestID);

    // --- the player ---
    static void SendChangeNickNameReq(const std::string& name) { await(CChangeNickNameReq{name}); }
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
    template <class Message>
    static void await(const Message& message, float iconAfter = 1) {
        blockInput(iconAfter);
        ask(message);
    }
    static void blockInput(float iconAfter);  // seconds

    static constexpr float LongestWait = 60;  // seconds
    static void noteRequest();
    static void noteAnswer() { s_waitingSince.reset(); }  // for an answer that leaves the input blocked
    static bool isOverdue();                              // a hunt has patience of its own, up to its result

private:
    inline static std::optional<float> s_waitingSince;
};

}  // namespace archery
