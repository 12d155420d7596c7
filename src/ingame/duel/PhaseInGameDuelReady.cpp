#include "ingame/duel/PhaseInGameDuelReady.h"

#include "core/AudioManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/round/RoundManager.h"
#include "ingame/duel/PanelInGameReadyPvP.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGameDuelReady);

static PanelInGameReadyPvP* searchPage() {
    return PrefabManager::panel<PanelInGameReadyPvP>();
}

// --- the phase ---

void PhaseInGameDuelReady::OnEnter() {
    PhaseHuntReady::OnEnter();
    CNetworkManager& front = CNetworkManager::Instance();
    front.CancelMatchingAckEvent.add(this, [this](const auto& ack) { OnCancelMatchingAck(*ack); });
    front.NotifyFieldStartInfoEvent.add(this, [this](const auto& info) { OnNotifyFieldStartInfo(*info); });
    UIPopupPanelManager::Play(searchPage());
    startRoutine(search());
}

void PhaseInGameDuelReady::OnLeave() {
    CNetworkManager::Instance().CancelMatchingAckEvent.removeAll(this);
    CNetworkManager::Instance().NotifyFieldStartInfoEvent.removeAll(this);
    PhaseHuntReady::OnLeave();
}

static Routine waitForPanel() {
    while (searchPage() && searchPage()->IsInOrOutAnimationPlaying()) co_await nextFrame();
}

// Whoever cancels while the page still opens is not to be matched by a search that begins only then.
Routine PhaseInGameDuelReady::search() {
    co_await waitForPanel();
    while (UIPopupPanelManager::IsActiveInputDefence()) co_await nextFrame();
    if (searchPage()) searchPage()->PlaySearch(true);
    ServerRequests::SendJoinStageReq(EGameMode::Duel, RoundManager::Instance()->GetTargetStageID());
}

// Who can cancel a search decides how long it takes; a beginner cannot.
bool PhaseInGameDuelReady::isServerAwaited() const {
    const bool isStuck = !hasField() && searchPage() && searchPage()->activeSelf() && !searchPage()->CanCancel();
    return isStuck || PhaseHuntReady::isServerAwaited();
}

// Too late to cancel means that an opponent is found, and the blocker may be up for the ground already. An answer that
// nobody waits for belongs to an earlier search.
void PhaseInGameDuelReady::OnCancelMatchingAck(const CCancelMatchingAck& ack) {
    if (!UIPopupPanelManager::IsActiveInputDefence()) return;
    if (!isLoading()) UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (ack.ErrorCode == EErrorCode::SUCCESS)
        goHome();
    else if (searchPage())
        searchPage()->SetVisibleCancel(false);
}

// Nobody is to be found for a player who has gone.
void PhaseInGameDuelReady::leave(EErrorCode reason) {
    if (!hasField()) ServerRequests::SendCancelMatchingReq();
    PhaseHuntReady::leave(reason);
}

// --- an opponent is found ---

bool PhaseInGameDuelReady::isFor(const CReadyToStartFieldReq& field) const {
    return field.GameMode == EGameMode::Duel && !field.DicTargetAnimalID.empty();
}

bool PhaseInGameDuelReady::LoadGround(int32_t stageID) {
    using enum CommonDefine::UISoundType;
    AudioManager& audio = *AudioManager::Instance();
    audio.PlaySound(DuelMatchDone, false);
    audio.StopPlaySound(DuelMatchSearch);
    audio.StopBGM();
    if (!RoundManager::Instance()->LoadDuelMap(stageID)) return false;
    m_showOpponent.play(this, showOpponent());
    return true;
}

Routine PhaseInGameDuelReady::showOpponent() {
    co_await waitForPanel();
    if (searchPage()) searchPage()->PlaySearch(false);
}

Routine PhaseInGameDuelReady::begin(Field field) {
    while (m_showOpponent.isRunning()) co_await nextFrame();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (searchPage()) searchPage()->SetReadyToStart(field->DicTargetAnimalID);
}

// Home tells what it has cost.
void PhaseInGameDuelReady::OnFieldEndInfo() {
    if (hasField()) goHome();
}

// Both players have chosen.
void PhaseInGameDuelReady::OnNotifyFieldStartInfo(const CNotifyFieldStartInfo& info) {
    if (!hasField()) return;
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    RoundManager::Instance()->SetSelectLureInfo(info.TargetAnimalIDs);
    PhaseManager::Instance()->MovePhaseInGame(EGameMode::Duel);
    EventManager::ExcuteEvent_GameStart();
}

}  // namespace archery
