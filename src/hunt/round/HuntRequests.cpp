/*
 * Sends the hunt's messages and makes the matching change on the device, so that the two stay in
 * step. The lure chosen in the first message is kept by the RoundManager, from which the request
 * to start the round takes it.
 */
#include "hunt/round/HuntRequests.h"

#include "hunt/animals/AnimalManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "player/account/AccountManager.h"

namespace archery {

void HuntRequests::SendReadyToStartFieldAck(int32_t chosenTargetAnimalID) {
    await(CReadyToStartFieldAck{chosenTargetAnimalID});
    RoundManager::Instance()->SelectAnimalLure(chosenTargetAnimalID);
}

void HuntRequests::StartHuntingRoundReq() {
    await(CStartHuntingRoundReq{RoundManager::Instance()->GetSelectAnimalLureID()});
}

void HuntRequests::SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance) {
    PlayerManager& players = *PlayerManager::Instance();
    // Only the first result counts. If animals flee after a kill, their later report neither
    // reaches the server nor overwrites m_AnimalKillInfo.
    if (players.m_isRoundEnd) return;
    const CNotifyKilledAnimalInfo info{spawnID, type, damage, distance};
    tell(info);
    players.m_isRoundEnd = true;
    players.m_AnimalKillInfo = info;
    // With no kill the remaining animals are cleared; a kill leaves them alone and raises the
    // beginner's count by one.
    if (spawnID == 0) {
        AnimalManager::Instance()->Clear();
    } else {
        AccountManager& account = AccountManager::Instance();  // beginners are shown the way to animals
        account.SetTutorialAnimalFindDirCount(static_cast<uint8_t>(account.TutorialAnimalFindDirCount() + 1));
    }
}

}  // namespace archery
