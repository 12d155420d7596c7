/*
 * Joins the server's messages to the local hunt. OnAwake() subscribes the handlers, which update
 * the players, animals, lure and scores and then raise the events of EventManager. The way from
 * the lobby starts in StartInGameReady(), which stores the wanted stage and changes the phase;
 * GetTargetStageID() then hands that stage out once. During the hunt SetActiveRound(),
 * StartRound() and EndGame() switch the other managers on and off. Cleaning up has two depths,
 * chosen by the argument of Clear(): with or without forgetting the stage and its map.
 */
#include "hunt/round/RoundManager.h"

#include "assets/AssetManager.h"
#include "core/AudioManager.h"
#include "core/EffectManager.h"
#include "core/Session.h"
#include "hunt/EventManager.h"
#include "hunt/InputManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/shots/PlayerManager.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

void RoundManager::OnAwake() {
    makeCurrent();
    Session::OnGameClear.add(this, [this] { clearHunt(); });
    // A logout ends with Clear(true), which also drops the stage, the tutorial flag and the map.
    // The end of a game goes through clearHunt() and Clear(false) instead, which calls neither
    // CrearStageInfo() nor ClearScene().
    Session::OnLogout.add(this, [this] {
        Clear(true);
        EventManager::Clear();
    });
    followServer();
}

void RoundManager::followServer() {
    CNetworkManager& network = CNetworkManager::Instance();
    const auto on = [this](auto& notice, auto handler) { notice.add(this, handler); };
    on(network.NotifyFieldStartInfoEvent, [this](const auto& info) { OnNotifyFieldStartInfo(*info); });
    on(network.StartHuntingRoundAckEvent, [this](const auto& ack) { OnStartHuntingRoundAck(*ack); });
    on(network.NotifyHuntingRoundEndInfoEvent, [this](const auto& info) { OnNotifyHuntingRoundEndInfo(info); });
    on(network.NotifyFieldEndInfoEvent, [this](const auto& info) {
        UIPopupPanelManager::Instance()->CloseTouchDefence();
        OnNotifyFieldEndInfo(info);
    });
    on(network.NotifyOpponentHuntingRoundStartInfoEvent, [] { EventManager::ExcuteEvent_OpponentRounStart(); });
}

// A duel is not started here, but by PhaseInGameDuelReady, if the player still waits for it. This notice may also come
// while a duel runs, to change its end time.
void RoundManager::OnNotifyFieldStartInfo(const CNotifyFieldStartInfo& info) const {
    // The end time is set before the check for a duel, because a running duel needs it too; the
    // rest is for other modes only.
    PlayerManager::Instance()->SetRemainTime(info.EndTime);
    if (CurrStageGameMode() == EGameMode::Duel) return;
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    PlayerManager::Instance()->SetAnimalStartRunningTime();
    EventManager::ExcuteEvent_GameStart();
}

// STAGE_ENDED_FIELD: the request came too late for another round, and the notice of the duel's end will follow.
void RoundManager::OnStartHuntingRoundAck(const CStartHuntingRoundAck& ack) {
    if (ack.ErrorCode == EErrorCode::STAGE_ENDED_FIELD) return;
    if (!ServerRequests::IsGranted(ack.ErrorCode)) return;
    // A refused request has returned by now, so the former round's animals and turn are still
    // untouched in that case. The event comes last, so that its listeners find the new turn and
    // lure set and the models of the new animals requested.
    AnimalManager::Instance()->Clear();
    PlayerManager& players = *PlayerManager::Instance();
    players.m_AnimalKillInfo.reset();
    players.m_CurrTurn = ack.HuntRound;
    players.SetAnimalStartRunningTime();
    SelectAnimalLure(ack.ChosenTargetAnimalID);
    PreloadSpawnData(ack.SpawnedAnimalInfos, ack.HuntRound);
    EventManager::ExcuteEvent_RounStart();
}

bool RoundManager::StartInGameReady(EGameMode mode, int stageID) {
    // A solo hunt needs its stage to be the current one: with stage 3 loaded, a request for stage
    // 4 returns false before the mode, the target stage or the phase has changed. A duel is not
    // checked here, and m_CurrGameMode stays as it is.
    if (mode == EGameMode::Solo) {
        if (stageID != m_CurrStageID || !hasMode(stageID, mode)) return false;
        m_CurrGameMode = mode;
    }
    m_TargetStageID = stageID;
    PhaseManager::Instance()->MovePhaseInGameReady(mode);
    return true;
}

int32_t RoundManager::GetTargetStageID() {
    // Reading takes the request away, so a caller must keep the value: after a request for stage
    // 3, a first call gives 3 and a second one 0.
    return std::exchange(m_TargetStageID, 0);
}

void RoundManager::SetPlayerInfo() {
    const AccountManager& account = AccountManager::Instance();
    PlayerManager& players = *PlayerManager::Instance();
    PlayerManager::Profile profile{.PID = account.PID(),
                                   .PlayerName = account.NickName(),
                                   .Level = account.Level(),
                                   .Trophy = account.Trophy(),
                                   .CountryCode = account.CountryCode()};
    // The equipment depends on the country and mode of the current ground, so both must be set
    // before this method is called.
    const EquipMap equipment =
        account.GetEquiped(CommonDefine::EquipUseType::Ingame, CurrCountryID(), CurrStageGameMode());
    players.RegisterPlayer(profile, equipment);
    if (CurrStageGameMode() != EGameMode::Duel) return;
    // The guest needs an ID that differs from the player's: a player with PID 500 meets guest 501.
    ++profile.PID;
    profile.PlayerName = "Guest0001";
    players.RegisterPlayerOpponetInfo(profile, equipment);
}

// The archer is registered before the camera, so that it handles each shot step first.
void RoundManager::SetActiveRound(bool isActive, bool isActiveScene) {
    // The flag can only show the ground. Passing false leaves its visibility as it is, even when
    // the round is switched off.
    if (isActiveScene) SetVisbleRoundObject(true);
    InputManager::Instance()->SetActive(isActive);
    if (isActive) {
        PlayerManager::Instance()->InitEvent();
        CameraManager::Instance()->InitEvent();
    } else {
        PlayerManager::Instance()->ClearEvent();
        CameraManager::Instance()->ClearEvent();
    }
}

void RoundManager::StartRound() {
    m_hasHunted = true;
    AnimalManager::Instance()->StartRound();
    PlayRoundBGM(true);
}

void RoundManager::EndGame() {
    CameraManager::Instance()->EndGame();
    EffectManager::Instance()->Clear();
    PlayerManager::Instance()->EndGame();
    // Stops only the placing of animals. m_LoadSpawnData keeps its value until SpawnClear() or the
    // next PreloadSpawnData() resets it.
    SpawnStop();
    AudioManager::Instance()->StopFadeAMB(0.5f);
}

// The order matters: objects that look at others, or hang on them, are cleared first.
void RoundManager::clearHunt() {
    // Existing() may return null, so a manager that is not there is skipped.
    if (auto* cameras = CameraManager::Existing()) cameras->Clear();
    if (auto* effects = EffectManager::Existing()) effects->Clear();
    if (auto* players = PlayerManager::Existing()) players->Clear();
    if (auto* animals = AnimalManager::Existing()) animals->ClearLoaded();
    Clear(false);
    if (auto* tuning = TempInfoManager::Existing()) tuning->Clear();
}

void RoundManager::Clear(bool isAll) {
    clearScores();
    SpawnClear();
    MatchRoomID = 0;
    if (isAll) {
        m_isTutorial = false;
        CrearStageInfo();
        ClearScene();
    } else {
        // Without isAll the stage information is kept, but a load that is still running must not
        // go on into the time after the hunt.
        stopLoading();
    }
    AssetManager::Instance()->ClearIngameAssets();
}

void RoundManager::CrearStageInfo() {
    m_TargetStageID = m_CurrStageID = 0;
    m_CurrGameMode = EGameMode::None;
}

}  // namespace archery
