#include "ingame/solo/PhaseInGameReady.h"

#include "engine/object/ComponentRegistry.h"
#include "hunt/round/RoundManager.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGameReady);

void PhaseInGameReady::OnEnter() {
    PhaseHuntReady::OnEnter();
    UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(1);
    ServerRequests::SendJoinStageReq(EGameMode::Solo, 0);  // 0: the stage of the equipped lure
}

bool PhaseInGameReady::accepts(const CReadyToStartFieldReq& field) const {
    return field.GameMode == EGameMode::Solo && !field.SpawnedAnimalInfos.empty();
}

// A beginner cannot go to the home page yet. They return to the title, which starts the first hunt once more.
static void offerToTryAgain() {
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    Tracked* asker = PhaseManager::Instance()->whileInPhase();
    if (RoundManager::Instance()->IsTutorial())
        return panels.SetNoticePopup(NoticeType::PatchFail, NoticeButtonType::Ok,
                                     {asker, [] { AccountManager::Instance().Logout(); }});
    panels.SetNoticePopup(NoticeType::PatchFail, NoticeButtonType::CancelOk,
                          {asker, [] { PhaseManager::Instance()->MovePhaseInGameReady(EGameMode::Solo); }},
                          {asker, [] { PhaseManager::Instance()->MovePhaseMain(); }});
}

Routine PhaseInGameReady::begin(Field field) {
    RoundManager& round = *RoundManager::Instance();
    round.PreloadSpawnData(field->SpawnedAnimalInfos, 1);
    co_await seconds(UIPopupPanelManager::StartMainOutro());
    // Waits here, because leaving the lobby would cancel the loading. The limit is less than a minute: after that the
    // wait would be reported as the server's fault.
    constexpr float Patience = 50;
    co_await round.AwaitModels(Patience);
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (!round.HasModels()) {
        leaveFieldSilently();
        offerToTryAgain();
        co_return;
    }
    ServerRequests::SendReadyToStartFieldAck(0);
    PhaseManager::Instance()->MovePhaseInGame(EGameMode::Solo);
}

}  // namespace archery
