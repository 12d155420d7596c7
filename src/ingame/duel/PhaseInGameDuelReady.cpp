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
    CNetworkManager& network = CNetworkManager::Instance();
    network.CancelMatchingAckEvent.add(this, [this](const auto& ack) { OnCancelMatchingAck(*ack); });
    network.NotifyFieldStartInfoEvent.add(this, [this](const auto& info) { OnNotifyFieldStartInfo(*info); });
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

// Starts the search only when the page has opened and no request to cancel is pending. Otherwise a player who cancels
// while the page opens would still be matched.
Routine PhaseInGameDuelReady::search() {
    co_await waitForPanel();
    while (UIPopupPanelManager::IsActiveInputDefence()) co_await nextFrame();
    if (searchPage()) searchPage()->PlaySearch(true);
    ServerRequests::SendJoinStageReq(EGameMode::Duel, RoundManager::Instance()->GetTargetStageID());
}

// A player who can cancel the search may let it take any time. A beginner cannot cancel, so a search that takes too
// long means that the server does not answer.
bool PhaseInGameDuelReady::isServerAwaited() const {
    const bool isStuck = !hasField() && searchPage() && searchPage()->activeSelf() && !searchPage()->CanCancel();
    return isStuck || PhaseHuntReady::isServerAwaited();
}

// An answer that nobody waits for belongs to an earlier search. If it is too late to cancel, an opponent has been
// found. Then the input blocker may already be up for loading the ground and must stay.
void PhaseInGameDuelReady::OnCancelMatchingAck(const CCancelMatchingAck& ack) {
    if (!UIPopupPanelManager::IsActiveInputDefence()) return;
    if (!isLoading()) UIPopupPanelManager::Instance()->CloseTouchDefence();
    if (ack.ErrorCode == EErrorCode::SUCCESS)
        goHome();
    else if (searchPage())
        searchPage()->SetVisibleCancel(false);
}

// Also cancels the search, so that no opponent is matched with a player who has left.
void PhaseInGameDuelReady::leave(EErrorCode reason) {
    if (!hasField()) ServerRequests::SendCancelMatchingReq();
    PhaseHuntReady::leave(reason);
}

// --- an opponent is found ---

bool PhaseInGameDuelReady::accepts(const CReadyToStartFieldReq& field) const {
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

// The home page tells the player what the lost duel has cost.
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
