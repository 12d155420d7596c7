/*
 * Runs a duel from the first round to the result page, driven by four events. A round start brings
 * the animals and begins the wait for their alarm; the end of an own round shows its result and
 * then begins the next round. The clock runs beside this for the whole duel and blocks the input
 * when the time is up. Each longer task has a routine slot, so that a new round or the end of the
 * duel can stop it. The waiting routines check isFieldOver again after each pause, because the
 * duel can end meanwhile.
 */
#include "ingame/duel/PhaseInGameDuel.h"

#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/display/PanelInGameProfile.h"
#include "ingame/duel/PanelInGamePvP.h"
#include "ingame/result/PanelInGameResult.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "player/account/AccountManager.h"
#include "ui/panels/PrefabManager.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGameDuel);

static PanelInGamePvP* duelDisplay() {
    return PrefabManager::panel<PanelInGamePvP>();
}

// --- the phase ---

void PhaseInGameDuel::OnEnter() {
    listen(true);
    // Until OnRountStart sets it, isReportAwaited answers false.
    m_isHunting = false;
    PhaseHunt::OnEnter();
}

void PhaseInGameDuel::OnLeave() {
    listen(false);
    PhaseHunt::OnLeave();
}

// One list serves both for adding and removing, so an event added here is also removed when the
// phase is left.
void PhaseInGameDuel::listen(bool isListening) {
    EventManager::SetEvent_GameStart({this, &PhaseInGameDuel::OnNotifyFieldStartInfo}, isListening);
    EventManager::SetEvent_GameEnd({this, &PhaseInGameDuel::OnFieldEndInfo}, isListening);
    EventManager::SetEvent_RounStart({this, &PhaseInGameDuel::OnRountStart}, isListening);
    EventManager::SetEvent_RoundEnd({this, &PhaseInGameDuel::OnRoundEnd}, isListening);
}

PanelIngameAim* PhaseInGameDuel::display() const {
    return duelDisplay();
}

void PhaseInGameDuel::openDisplay() {
    UIPopupPanelManager::Play(duelDisplay(), {PrefabManager::panel<PanelInGameProfile>()});
}

void PhaseInGameDuel::prepareShot(bool isFirst) {
    // After later rounds the display is made ready by RoundEndAnimalDieWaitingCoroutine instead.
    if (!isFirst) return;
    UIPopupPanelManager::Instance()->ClosePopup(false);
    if (duelDisplay()) duelDisplay()->ReadyHunting();
}

// --- the clock ---

void PhaseInGameDuel::OnNotifyFieldStartInfo() {
    m_TimeUpdateCoroutine.play(this, TimeUpdateCoroutine());
}

Routine PhaseInGameDuel::TimeUpdateCoroutine() {
    double left;
    do {
        // The display is updated before the test, so the last value, 0 or less, is shown too.
        left = PlayerManager::Instance()->PlayerRemainTime();
        if (duelDisplay()) duelDisplay()->UpdateTimerDuel(left);
        co_await nextFrame();
    } while (left > 0);
    // If the server has already ended the duel, endField takes care of the finish.
    if (!PlayerManager::Instance()->m_isServerGameEnd) SetTimeOut();
}

// The time is up: blocks the input until the server ends the duel. Only a notice that the player must answer stays
// open, for instance about a lost connection.
void PhaseInGameDuel::SetTimeOut() {
    // Tells endField that the finish is already on display, so that it skips its own two seconds.
    m_isTimeOut = true;
    if (duelDisplay()) duelDisplay()->SetFinishMode();
    UIPopupPanelManager::Instance()->ClosePopup(false);
    UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(1);
}

// --- a round of the player ---

void PhaseInGameDuel::OnRountStart() {
    // A start that arrives after the end of the duel must not open another round.
    if (isFieldOver()) return;
    m_isHunting = true;
    m_isAllExcape = PlayerManager::Instance()->m_isRoundEnd = false;
    if (duelDisplay()) duelDisplay()->StartHunting();
    // The routine of the last round could otherwise still show its result or call PlayRound in the
    // middle of this one.
    m_RoundEndAnimalDieWaitingCoroutine.clear();
    m_TimeAnimalStartExcapeCoroutine.play(this, TimeAnimalStartExcapeCoroutine());
    RoundManager::Instance()->SpawnStop();
    startRoutine(bringAnimals());
}

// If the model of the chosen animal does not load in time, the round ends and the player can choose the other animal.
// Models that load later are used in a later round.
Routine PhaseInGameDuel::bringAnimals() {
    constexpr float Patience = 10;
    RoundManager& round = *RoundManager::Instance();
    // Read once before the wait, so that the models awaited and the animals spawned belong to the
    // same choice.
    const int32_t prey = round.GetSelectAnimalLureID();
    co_await round.AwaitModels(Patience, prey);
    // The wait also ends when the time has run out, so this check tells whether the models are
    // really there.
    if (round.HasModels(prey)) {
        Routine spawning = round.SpawnAnimals(prey);
        co_await std::move(spawning);
        co_return;
    }
    UIPopupPanelManager::Instance()->SetAlarm(LocalizeUtility::Localize("Duel_AnimalMissing"), false);
    PlayerManager::Instance()->EndRound({});
}

// Waits until the animals are alarmed, then lets them flee.
Routine PhaseInGameDuel::TimeAnimalStartExcapeCoroutine() {
    while (!AnimalManager::Instance()->IsAllDetect()) co_await nextFrame();
    // After a kill there is nothing left to warn about, but the other animals still flee.
    if (duelDisplay()) {
        if (PlayerManager::Instance()->IsAnimalKill())
            duelDisplay()->HideWarning();
        else
            duelDisplay()->TimeOutWarning();
    }
    AnimalManager::Instance()->GameEndExcape(true);
}

// Between two rounds no report is due, whatever the base class says.
bool PhaseInGameDuel::isReportAwaited() const {
    return m_isHunting && PhaseHunt::isReportAwaited();
}

// The opponent's rounds only change the display.
void PhaseInGameDuel::OnRoundEnd(int64_t pid) {
    const auto result = RoundManager::Instance()->GetRoundEndPacket(pid);
    if (duelDisplay()) duelDisplay()->SetResultPacket(result);
    // Everything above serves both players; from here on the state of the player's own round
    // changes.
    if (!AccountManager::Instance().IsMyPidCheck(pid)) return;
    m_isHunting = false;
    m_isAllExcape = PlayerManager::Instance()->m_isRoundEnd = true;
    // Otherwise an alarm after the end of the round would still bring up the warning and the
    // flight.
    m_TimeAnimalStartExcapeCoroutine.clear();
    m_RoundEndAnimalDieWaitingCoroutine.play(this, RoundEndAnimalDieWaitingCoroutine(result));
}

static Routine waitUntilFallen(Ref<Animal> animal) {
    constexpr float Longest = 5;
    if (!animal || !animal->IsDie()) co_return;
    // Ends after 5 seconds at the latest, so an animal whose fall is not reported as finished
    // cannot hold up the duel. The reference is tested again after each frame because the animal
    // may be gone by then.
    for (float time = 0; time < Longest && animal && !animal->IsDeadDirectEnd(); time += TimeHelper::CheckDeltaTime())
        co_await nextFrame();
}

static Routine showResult(std::shared_ptr<CNotifyHuntingRoundEndInfo> result) {
    PanelInGameResult* trophy = PrefabManager::panel<PanelInGameResult>();
    if (!trophy) co_return;
    trophy->SetUIData(result);
    UIPopupPanelManager::PlayPopup(trophy);
    do co_await nextFrame();
    while (trophy->IsInOrOutAnimationPlaying());  // the ground is still visible behind the page
}

// Once the duel is over, no result of a round is shown and no round begins.
Routine PhaseInGameDuel::RoundEndAnimalDieWaitingCoroutine(std::shared_ptr<CNotifyHuntingRoundEndInfo> result) {
    // A round without an animal has no result to show and goes straight on to the next one.
    if (result && result->AnimalID > 0) {
        Routine fall = waitUntilFallen(AnimalManager::Instance()->GetAnimalSpawn(result->SpawnID));
        co_await std::move(fall);
        // The fall can take seconds, in which the duel may have ended.
        if (!isFieldOver()) {
            Routine showing = showResult(result);
            co_await std::move(showing);
        }
    }
    if (isFieldOver()) co_return;
    if (duelDisplay()) duelDisplay()->ReadyHunting();
    PlayRound(false);
}

// --- the end ---

void PhaseInGameDuel::OnFieldEndInfo() {
    if (!PlayerManager::Instance()->EndField()) return;
    PanelPopupTutorial::HideTutorial();  // the duel is over, and with it the lesson
    stopShotRoutines();
    startProcessingTurn();
}

Routine PhaseInGameDuel::endField() {
    // Waits for the server's word, but also for the result of the last round and for open popups,
    // so that the player can finish looking at them.
    while (!PlayerManager::Instance()->m_isServerGameEnd || m_RoundEndAnimalDieWaitingCoroutine.isRunning() ||
           UIPopupPanelManager::Instance()->IsOpenPanelPopup())
        co_await nextFrame();
    const auto end = RoundManager::Instance()->PacketGameEnd();
    const auto own = RoundManager::Instance()->OwnFieldResult();
    // A player who left without giving up goes back to the main phase and sees no result; one with
    // both IsLeft and IsGiveUp set goes on to GameEnd.
    if (!end || (own && own->IsLeft && !own->IsGiveUp)) {
        MovePhaseMain();
        co_return;
    }
    while (CameraManager::Instance()->WaitAnimation()) co_await nextFrame();
    // The clock is still updated during the waits above and stops here.
    m_TimeUpdateCoroutine.clear();
    m_TimeAnimalStartExcapeCoroutine.clear();
    // If the duel ended before the time was up, SetTimeOut has not run, so the input is blocked
    // and the finish shown here for two seconds.
    if (!m_isTimeOut) {
        UIPopupPanelManager::Instance()->OpenTouchDefence();
        if (duelDisplay()) duelDisplay()->SetFinishMode();
        co_await seconds(2);
        EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::None, false);
    }
    // Stands outside the branch so that it also runs after a timeout; the input must be free
    // before the result page comes.
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    GameEnd();
}

}  // namespace archery
