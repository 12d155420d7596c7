/*
 * Holds the requests that need more than the header's one line, because they read or change the
 * state of managers or build a nested record. SendReadyToStartFieldAck hands the chosen animal to
 * the RoundManager, which StartHuntingRoundReq later asks for the lure's ID, so the choice has to
 * come first.
 */
#include "net/calls/ServerRequests.h"

#include "data/account/AccountManager.h"
#include "hunt/AnimalManager.h"
#include "hunt/PlayerManager.h"
#include "hunt/RoundManager.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

void ServerRequests::blockInput(float iconAfter) {
    UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(iconAfter);
}

void ServerRequests::SendToggleConsumableItemsReq(bool isOn) {
    const auto items = AccountManager::Instance().GetConsumeItemsToggle(!isOn);
    // The list holds the items in the opposite state, so switching on names only those that are
    // off. If there are none, nothing is sent.
    if (!items.empty()) tell(CToggleConsumableItemsReq{items, isOn});
}

void ServerRequests::SendReadyToStartFieldAck(int32_t chosenTargetAnimalID) {
    await(CReadyToStartFieldAck{chosenTargetAnimalID});
    RoundManager::Instance()->SelectAnimalLure(chosenTargetAnimalID);
}

void ServerRequests::StartHuntingRoundReq() {
    await(CStartHuntingRoundReq{RoundManager::Instance()->GetSelectAnimalLureID()});
}

void ServerRequests::SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance) {
    PlayerManager& players = *PlayerManager::Instance();
    // Lets one report per round through: the flag is set below after sending, and a second call
    // leaves before it sends or changes anything.
    if (players.m_isRoundEnd) return;
    const CNotifyKilledAnimalInfo info{spawnID, type, damage, distance};
    tell(info);
    players.m_isRoundEnd = true;
    players.m_AnimalKillInfo = info;
    if (spawnID == 0) {
        AnimalManager::Instance()->Clear();
    } else {
        AccountManager& account = AccountManager::Instance();  // beginners are shown the way to animals
        account.SetTutorialAnimalFindDirCount(static_cast<uint8_t>(account.TutorialAnimalFindDirCount() + 1));
    }
}

void ServerRequests::SendNotifyLeaveFieldInfo(bool isGiveUp) {
    UIPopupPanelManager::Instance()->OpenTouchDefence();
    tell(CNotifyLeaveFieldInfo{isGiveUp});
}

void ServerRequests::ChangePushConfigReq(EPushConfigLevel level) {
    UIPopupPanelManager::Instance()->OpenTouchDefence();
    tell(CChangePushConfigReq{level});
}

void ServerRequests::SendSearchRankingRecordReq(ERankingType type, bool isLocal, int32_t animalID,
                                                int32_t eventQuestID) {
    // Nested records are held by shared_ptr because the converter has no format for a bare one. A
    // search that is not local leaves CountryCode at its default.
    auto condition = std::make_shared<CRankingRecordSearchConditionInfo>();
    condition->RankingType = type;
    if (isLocal) condition->CountryCode = AccountManager::Instance().CountryCode();
    condition->AnimalID = animalID;
    condition->EventQuestCampaignID = eventQuestID;
    tell(CSearchRankingRecordReq{condition});
}

}  // namespace archery
