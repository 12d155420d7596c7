#include "ingame/solo/PhaseInGame.h"

#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/InputManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/display/PanelInGameProfile.h"
#include "ingame/solo/PanelInGame.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGame);

static PanelInGame* soloDisplay() {
    return PrefabManager::panel<PanelInGame>();
}

// --- the phase ---

void PhaseInGame::OnEnter() {
    listen(true);
    m_isPlayFirstTurn = false;
    m_myResultInfo = nullptr;
    PhaseHunt::OnEnter();
}

void PhaseInGame::OnLeave() {
    listen(false);
    PhaseHunt::OnLeave();
}

void PhaseInGame::listen(bool isListening) {
    EventManager::SetEvent_GameStart({this, &PhaseInGame::OnNotifyFieldStartInfo}, isListening);
    EventManager::SetEvent_GameEnd({this, &PhaseInGame::OnFieldEndInfo}, isListening);
}

PanelIngameAim* PhaseInGame::display() const {
    return soloDisplay();
}

void PhaseInGame::openDisplay() {
    UIPopupPanelManager::Play(soloDisplay(), {PrefabManager::panel<PanelInGameProfile>()});
}

Routine PhaseInGame::StartGameCoroutine() {
    co_await PhaseHunt::StartGameCoroutine();
    co_await RoundManager::Instance()->SpawnAnimals();
}

// A beginner's second hunt counts as done even without a result.
void PhaseInGame::MovePhaseMain() {
    AccountManager& account = AccountManager::Instance();
    if (account.ValidCheckTutorial(ETutorialStep::SoloMode2, true))
        account.SetTutorialStep(ETutorialStep::Championship2, true);
    PhaseHunt::MovePhaseMain();
}

// --- shots ---

// For the first shot the display enables touches itself, once it has shown the boosters.
void PhaseInGame::prepareShot(bool isFirst) {
    if (!isFirst) PlayerManager::Instance()->NextPlayer();
    if (!isFirst && display()) display()->SetActiveInGame(false);
    UIPopupPanelManager::Instance()->ClosePopup(false);
}

void PhaseInGame::onArcherReady(bool isFirst) {
    if (!isFirst && display()) display()->SetActiveInGame(true);
    if (soloDisplay()) soloDisplay()->SetVisibleGiveUp(true);
    m_isPlayFirstTurn = true;
}

// --- start and end of the field ---

void PhaseInGame::OnNotifyFieldStartInfo() {
    m_TimeUpdateCoroutine.play(this, TimeUpdateCoroutine());
}

// Animals flee when they are alarmed, or when the hunt draws to its end; but not in the first hunt, which waits for a
// beginner.
Routine PhaseInGame::TimeUpdateCoroutine() {
    const auto isEnding = [] {
        return PlayerManager::Instance()->PlayerRemainTime() <= RoundManager::Instance()->TimeOutDuration();
    };
    while (!m_isPlayFirstTurn) co_await nextFrame();
    while (!AnimalManager::Instance()->IsAllDetect() && !isEnding()) co_await nextFrame();
    if (!soloDisplay()) co_return;
    if (PlayerManager::Instance()->IsAnimalKill()) {
        soloDisplay()->HideWarning();
    } else if (!RoundManager::Instance()->IsTutorial()) {
        soloDisplay()->TimeOutWarning();
        AnimalManager::Instance()->GameEndExcape(true);
    }
}

// A player who has left the field returns to the lobby at once.
void PhaseInGame::OnFieldEndInfo() {
    PlayerManager::Instance()->EndField();
    const auto end = RoundManager::Instance()->PacketGameEnd();
    m_isTimeOut = end && end->IsTimeOut;
    m_myResultInfo = RoundManager::Instance()->OwnFieldResult();
    if (!m_myResultInfo || m_myResultInfo->IsLeft) return MovePhaseMain();
    m_TimeUpdateCoroutine.clear();
    stopShotRoutines();
    startProcessingTurn();
}

Routine PhaseInGame::endField() {
    if (soloDisplay()) soloDisplay()->SetVisibleGiveUp(false);
    while (CameraManager::Instance()->WaitAnimation()) co_await nextFrame();
    m_TimeUpdateCoroutine.clear();
    const bool hasKilled = AnimalManager::Instance()->CheckAnimalDie();
    if (!hasKilled && soloDisplay()) soloDisplay()->SetResultMode();
    TimeHelper::NormalTime();  // the player may still be aiming in slow motion
    co_await seconds(hasKilled ? 0.5f : 2);
    if (!m_isTimeOut) EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::None, false);
    if (m_myResultInfo && m_myResultInfo->Score <= 0)
        MovePhaseMain();
    else
        GameEnd();
}

}  // namespace archery
