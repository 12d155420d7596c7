#include "ingame/field/PhaseHunt.h"

#include "backdrop/LobbyManager.h"
#include "core/TimeHelper.h"
#include "engine/base/Log.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/field/FieldExit.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"
#include "player/ranking/RankingManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

using ShotSteps = CommonDefine::ShotSteps;

static constexpr float RedrawTime = 3;  // seconds in which a press draws the next arrow, before the bow is lowered

// --- the phase ---

void PhaseHunt::OnEnter() {
    m_isTimeOut = m_isGameEnd = m_isNextRoundProcess = m_isAllExcape = false;
    AccountManager::Instance().SetPrevItem();
    ChestManager::Instance()->SetPrevItem();
    RankingManager::Instance()->ClearRankinInfo();  // the hunt will change the rankings
    LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::InGame, false);
    RoundManager::Instance()->SetActiveRound(true, true);
    PlayerManager::Instance()->SetPlayerTurnTime();
    const ArcherPlayer* archer = PlayerManager::Instance()->m_MyCharacter.get();
    TempInfoManager::Instance()->SetInGameTempInfoData(archer ? archer->GetEquippedBowItem().get() : nullptr);
    openDisplay();
    startRoutine(StartGameCoroutine());
    startRoutine(watchServer());
    startRoutine(showDelays());
}

void PhaseHunt::OnLeave() {
    stopRoutines();
    RoundManager::Instance()->SetActiveRound(false, false);
}

Routine PhaseHunt::StartGameCoroutine() {
    RoundManager::Instance()->StartRound();
    co_await nextFrame();
    while (display() && display()->IsInOrOutAnimationPlaying()) co_await nextFrame();
    PlayRound(true);
    startRoutine(UpdateCoroutine());
}

void PhaseHunt::GameEnd() {
    m_isGameEnd = true;
    stopRoutines();
    PhaseManager::Instance()->MovePhaseInGameResult(RoundManager::Instance()->CurrStageGameMode());
}

void PhaseHunt::MovePhaseMain() {
    m_isGameEnd = true;
    RoundManager::Instance()->EndGame();
    PhaseManager::Instance()->MovePhaseMain();
}

bool PhaseHunt::isFieldOver() const {
    return m_isTimeOut || PlayerManager::Instance()->IsGameEndCheck();
}

// --- a shot begins ---

// If the player keeps pressing the landscape and has arrows left, the archer draws again at once. If the field is over,
// perhaps even before the first shot, no shot begins: it would cut short the end of the field.
void PhaseHunt::PlayRound(bool isFirst) {
    if (isFieldOver()) return;
    if (!isFirst) UIPopupPanelManager::Instance()->CloseTouchDefence();
    prepareShot(isFirst);
    m_isNextRoundProcess = false;
    stopShotRoutines();
    PlayerManager& players = *PlayerManager::Instance();
    ArcherPlayer* archer = players.NextPlayerSetting();
    players.m_isMyTurn = archer && AccountManager::Instance().IsMyPidCheck(archer->Who().PID);
    players.ActivePlayer();
    CameraManager::Instance()->NextPlayRound(archer, players.m_isMyTurn);

    PanelIngameAim* aim = display();
    const bool drawsAgain = !isFirst && aim && aim->m_isReload && archer && archer->IsReload();
    EventManager::ExcuteEvent_ShotStep(ShotSteps::None, !drawsAgain);
    if (drawsAgain) aim->SetShotReady();
    m_PlayRoundCoroutine.play(this, PlayRoundCoroutine(isFirst));
}

Routine PhaseHunt::PlayRoundCoroutine(bool isFirst) {
    while (CameraManager::Instance()->IsCameraViewMove()) co_await nextFrame();
    CameraManager::Instance()->m_ActiveCamera = true;
    co_await nextFrame();
    onArcherReady(isFirst);
}

void PhaseHunt::stopShotRoutines() {
    m_PlayRoundCoroutine.clear();
    m_ProcessingTurnCoroutine.clear();
}

// --- a shot ends ---

Routine PhaseHunt::UpdateCoroutine() {
    while (!m_isGameEnd) {
        if (m_isNextRoundProcess) {
            PlayRound(false);
            co_await nextFrame();
        }
        co_await fixedStep();
        checkProgress();
    }
}

// Once the end of the round is reported, only the server decides what follows.
void PhaseHunt::checkProgress() {
    PlayerManager& players = *PlayerManager::Instance();
    if (players.m_isRoundEnd || m_isNextRoundProcess || m_ProcessingTurnCoroutine.isRunning()) return;
    if (isFieldOver() || players.IsShotEndCheck()) {
        startProcessingTurn();
    } else if (!m_isAllExcape && AnimalManager::Instance()->CheckAnimalDieOrAllExcape(players.IsLastShot())) {
        m_isAllExcape = true;
        players.EndRound({});
    }
}

void PhaseHunt::startProcessingTurn() {
    m_ProcessingTurnCoroutine.play(this, ProcessingTurnCoroutine());
}

Routine PhaseHunt::ProcessingTurnCoroutine() {
    if (isFieldOver()) {
        co_await endField();
        co_return;
    }
    while (CameraManager::Instance()->IsCameraViewMove()) co_await nextFrame();
    const auto canRedraw = [this] {
        const ArcherPlayer* archer = PlayerManager::Instance()->m_MyCharacter.get();
        return archer && archer->IsReload() && display() && !display()->m_isReload;
    };
    for (const float since = TimeHelper::time(); canRedraw() && TimeHelper::time() - since < RedrawTime;)
        co_await nextFrame();
    m_isNextRoundProcess = true;
}

// --- the server's part ---

// The server must answer: a round is to start, its end was reported, the player leaves, or the time is up.
bool PhaseHunt::isServerAwaited() const {
    const PlayerManager& players = *PlayerManager::Instance();
    return !players.m_isServerGameEnd &&
           (isReportAwaited() || players.PlayerRemainTime() <= 0 || UIPopupPanelManager::IsActiveInputDefence());
}

bool PhaseHunt::isReportAwaited() const {
    return PlayerManager::Instance()->m_isRoundEnd;
}

Routine PhaseHunt::watchServer() {
    Routine timeout = waitForServerTimeout([this] { return isServerAwaited(); });
    co_await std::move(timeout);
    log::error("the server does not answer during the hunt");
    leaveField([this] { MovePhaseMain(); });
}

// Shows the loading icon when the answer to a report is late. Otherwise the game would seem to hang, with nothing on
// the screen but the killed animal.
Routine PhaseHunt::showDelays() {
    constexpr float Patience = 2;
    const auto isLate = [this] {
        return isReportAwaited() && !isFieldOver() && !CameraManager::Instance()->WaitAnimation();
    };
    for (;;) {
        Routine delay = waitForServerTimeout(isLate, Patience);
        co_await std::move(delay);
        UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(0);
        while (isReportAwaited()) co_await nextFrame();
        if (!isFieldOver()) UIPopupPanelManager::Instance()->CloseTouchDefence();
    }
}

}  // namespace archery
