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
    ServerRequests::SendJoinStageReq(EGameMode::Solo, 0);  // where the equipped lure leads
}

bool PhaseInGameReady::isFor(const CReadyToStartFieldReq& field) const {
    return field.GameMode == EGameMode::Solo && !field.SpawnedAnimalInfos.empty();
}

// A beginner has no home yet, and comes from the title, which leads to the first hunt once more.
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
    // Leaving the lobby would cancel the load. After a minute the server would be blamed for the wait.
    constexpr float Patience = 50;
    co_await round.AwaitModels(Patience);
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (!round.HasModels()) {
        giveBackField();
        offerToTryAgain();
        co_return;
    }
    ServerRequests::SendReadyToStartFieldAck(0);
    PhaseManager::Instance()->MovePhaseInGame(EGameMode::Solo);
}

}  // namespace archery
