#pragma once

// Everything that the game asks of its server, one line each. What keeps the player waiting raises the input
// blocker; whoever takes the answer lowers it. Nothing is checked here: the server answers with what is wrong.
// Base of the QORNetworkManager.

#include "net/game/CNetworkManager.h"

namespace archery {

class ServerRequests {
public:
    // --- bows, lures, characters, costumes ---
    void SendAttachBowReq(int32_t bowID) { await(CAttachBowReq{bowID}); }
    void SendLevelUpBowReq(int32_t bowID) { await(CLevelUpBowReq{bowID}); }
    void SendRankUpBowReq(int32_t bowID) { await(CRankUpBowReq{bowID}); }
    void SendImmediatelyCompleteBowRankUpMissionReq(int32_t bowID, uint8_t slot) {
        await(CImmediatelyCompleteBowRankUpMissionReq{bowID, slot});
    }
    void SendAttachAnimalReq(int32_t animalID) { await(CAttachAnimalReq{animalID}); }
    void SendLevelUpLureReq(int32_t animalID) { await(CLevelUpLureReq{animalID}); }
    void SendAttachCharacterReq(int32_t characterID) { await(CAttachCharacterReq{characterID}); }
    void SendAttachCostumerReq(int32_t costumeID) { await(CAttachCostumeReq{costumeID}); }
    void SendPurchaseCharacterReq(int32_t characterID) { await(CPurchaseCharacterReq{characterID}); }
    void SendPurchaseCostumeReq(int32_t costumeID) { await(CPurchaseCostumeReq{costumeID}); }

    // --- boosters ---
    void SendToggleConsumableItemReq(int32_t itemID, bool isOn) { await(CToggleConsumableItemReq{itemID, isOn}); }
    void SendToggleConsumableItemsReq(bool isOn);  // all that are not yet
    void SendNotifyUsedConsumableItemInfo(int32_t itemID) { tell(CNotifyUsedConsumableItemInfo{itemID}); }

    // --- hunts ---
    void SendJoinStageReq(EGameMode mode, int32_t stageID) { tell(CJoinStageReq{mode, stageID}); }
    void SendCancelMatchingReq() { await(C2GSProtocol::CancelMatchingReq); }
    void SendReadyToStartFieldAck(int32_t chosenTargetAnimalID);
    void StartHuntingRoundReq();
    // How the player's round ended, once a round. Spawn id 0: no animal was killed, all are gone.
    void SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance);
    void SendNotifyLeaveFieldInfo(bool isGiveUp);  // the end of the field answers it

    // --- chests and gifts ---
    void SendOpenDuelChestReq() { await(C2GSProtocol::OpenDuelChestReq); }
    void SendRefillDuelChestReq() { tell(C2GSProtocol::RefillDuelChestReq); }
    void SendUnlockVictoryChestReq(uint8_t slot) { await(CUnlockVictoryChestReq{slot}); }
    void SendReserveUnlockVictoryChestReq(uint8_t slot) { await(CReserveUnlockVictoryChestReq{slot}); }
    void SendOpenVictoryChestReq(uint8_t slot, bool isOpenNow) { await(COpenVictoryChestReq{slot, isOpenNow}); }
    void SendRecvGiftReq(int64_t giftID) { await(CRecvGiftReq{giftID}); }

    // --- shop ---
    void SendPurchaseProductReq(int32_t productID, int32_t sectionID) {
        await(CPurchaseProductReq{sectionID, productID, nullptr}, 0);
    }
    void SendPurchaseCardCurationProductReq(uint8_t slot) { await(CPurchaseCardCurationProductReq{slot}, 0); }
    void SendResetCardCurationReq() { await(C2GSProtocol::ResetCardCurationReq, 0); }

    // --- quests ---
    void SendChangeDailyQuestReq(uint8_t slot) { await(CChangeDailyQuestReq{slot}, 0); }
    void SendRewardDailyQuestReq(uint8_t slot) { await(CRewardDailyQuestReq{slot}, 0); }
    void SendRewardDailyGiftReq(uint8_t slot) { await(CRewardDailyGiftReq{slot}, 0); }
    void SendRewardQuestPassTierReq(uint8_t tierID, bool isProReward) {
        await(CRewardQuestPassTierReq{tierID, isProReward}, 0);
    }
    void SendRefreshDailyGiftAndDailyQuestReq() { tell(C2GSProtocol::RefreshDailyGiftAndDailyQuestReq); }
    void SendResetEventQuestCampaignReq(int32_t campaignID) { await(CResetEventQuestCampaignReq{campaignID}, 0); }
    void SendRewardEventMilestoneTierReq(int32_t campaignID, uint8_t tierID) {
        await(CRewardEventMilestoneTierReq{campaignID, tierID}, 0);
    }

    // --- rankings ---
    void SendSearchAnimalTopRankerReq(int32_t stageID) { tell(CSearchAnimalTopRankerReq{stageID}); }
    void SendSearchRankingRecordReq(ERankingType type, bool isLocal, int32_t animalID, int32_t eventQuestID);

    // --- the player ---
    void SendChangeNickNameReq(const std::string& name) { await(CChangeNickNameReq{name}); }
    void ChangePushConfigReq(EPushConfigLevel level);
    void CheckInterlockedPlatformReq(EPlatformType type, const std::string& id) {
        tell(CCheckInterlockedPlatformReq{type, id});
    }
    void InterlockPlatformReq(EPlatformType type, const std::string& id, const std::string& nickName) {
        tell(CInterlockPlatformReq{type, id, nickName, {}});
    }
    void SendNotifyCompletedTutorialStepInfo(ETutorialStep step) { tell(CNotifyCompletedTutorialInfo{step}); }

private:
    // A record, or the id of a message without one.
    template <class Message>
    void tell(const Message& message) {
        CNetworkManager::Instance().SendProtocol(message);
    }
    template <class Message>
    void await(const Message& message, float iconAfter = 1) {
        blockInput(iconAfter);
        tell(message);
    }
    static void blockInput(float iconAfter);  // seconds
};

}  // namespace archery
