/*
 * Sends the longer requests and watches over the wait for an answer. One start time serves all
 * requests, and the state of the input blocker tells whether somebody still waits.
 */
#include "player/server/ServerRequests.h"

#include "core/TimeHelper.h"
#include "phases/PhaseManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

void ServerRequests::blockInput(float iconAfter) {
    UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(iconAfter);
}

void ServerRequests::noteRequest() {
    // A further request restarts the clock, so the limit counts from the latest one.
    s_waitingSince = TimeHelper::realtimeSinceStartup();
}

bool ServerRequests::isOverdue() {
    // A lowered blocker means that the wait is over, so its start time is dropped.
    if (!UIPopupPanelManager::IsActiveInputDefence()) noteAnswer();
    // A wait of exactly 60 seconds is still in time; 61 is too long.
    if (!s_waitingSince || TimeHelper::realtimeSinceStartup() - *s_waitingSince <= LongestWait) return false;
    // Forgotten before the result is returned, so one wait is reported at most once.
    noteAnswer();
    return !PhaseManager::Instance()->IsInGamePhase(true, false, false);
}

void ServerRequests::Disconnect() {
    CNetworkManager& network = CNetworkManager::Instance();
    // The handler runs before Close, and only if the connection is not closed already.
    if (network.NetClientState() != CNetClient::EState::Closed && network.ChangeServerHandler)
        network.ChangeServerHandler();
    network.Close(true);
}

bool ServerRequests::IsGranted(EErrorCode code) {
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (code != EErrorCode::SUCCESS) UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(code));
    return code == EErrorCode::SUCCESS;
}

void ServerRequests::SendNotifyLeaveFieldInfo(bool isGiveUp) {
    UIPopupPanelManager::Instance()->OpenTouchDefence();
    // Uses send, so this wait does not start the clock of isOverdue.
    send(CNotifyLeaveFieldInfo{isGiveUp});
}

void ServerRequests::ChangePushConfigReq(EPushConfigLevel level) {
    UIPopupPanelManager::Instance()->OpenTouchDefence();
    request(CChangePushConfigReq{level});
}

void ServerRequests::SendSearchRankingRecordReq(ERankingType type, const std::string& country, int32_t animalID,
                                                int32_t eventQuestID) {
    auto condition = std::make_shared<CRankingRecordSearchConditionInfo>();
    condition->RankingType = type;
    condition->CountryCode = country;
    condition->AnimalID = animalID;
    condition->EventQuestCampaignID = eventQuestID;
    send(CSearchRankingRecordReq{condition});
}

}  // namespace archery
