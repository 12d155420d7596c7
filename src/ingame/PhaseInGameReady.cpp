/*
 * Takes the player from asking the server for a solo field to the start of the hunt. Entering the
 * phase subscribes to the server's messages, starts a time limit and sends the request. A refusal
 * ends in a notice that leads home. A usable field starts the loading coroutine, which registers
 * the players, waits for ground and players, preloads the animals and then changes the phase.
 * Loading and time limit run side by side in two routine slots, and the code that stops one has to
 * consider the other.
 */
#include "ingame/PhaseInGameReady.h"

#include "core/EffectManager.h"
#include "core/SharedRandom.h"
#include "data/account/AccountManager.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/CameraManager.h"
#include "hunt/EventManager.h"
#include "hunt/PlayerManager.h"
#include "hunt/RoundManager.h"
#include "ingame/FieldExit.h"
#include "net/calls/QORNetworkManager.h"
#include "phases/PhaseManager.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(PhaseInGameReady);

static void goHome() {
    PhaseManager::Instance()->MovePhaseMain();
}

// --- the phase ---

void PhaseInGameReady::OnEnter() {
    // The listeners are in place before the request goes out below, so an answer cannot come too
    // early for them. Passing this as their owner is what lets OnLeave remove them.
    CNetworkManager& front = CNetworkManager::Instance();
    front.JoinStageAckEvent.add(this, [this](const auto& ack) { OnJoinStageAck(*ack); });
    front.ReadyToStartFieldReqEvent.add(this, [this](const auto& field) { OnReadyToStartFieldReq(field); });
    EventManager::SetEvent_GameEnd({this, &PhaseInGameReady::OnFieldEndInfo}, true);

    UIPopupPanelManager::Instance()->SetInputDefenceLoadingIcon(1);
    // The limit first covers the wait for the server. OnReadyToStartFieldReq plays it anew, so
    // loading gets the full ServerPatience again.
    m_timeLimit.play(this, limitTime());
    QORNetworkManager::Instance()->SendJoinStageReq(EGameMode::Solo, 0);  // where the equipped lure leads
}

void PhaseInGameReady::OnLeave() {
    CNetworkManager& front = CNetworkManager::Instance();
    front.JoinStageAckEvent.removeAll(this);
    front.ReadyToStartFieldReqEvent.removeAll(this);
    EventManager::SetEvent_GameEnd({this, &PhaseInGameReady::OnFieldEndInfo}, false);
}

// --- what the server says ---

void PhaseInGameReady::OnJoinStageAck(const CJoinStageAck& ack) {
    // Success needs no action here, because the field comes in a message of its own.
    if (ack.ErrorCode == EErrorCode::SUCCESS) return;
    // Left running, the limit would expire behind the open notice and call leave() as well.
    m_timeLimit.clear();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(ack.ErrorCode), NoticeButtonType::Ok, goHome);
}

void PhaseInGameReady::OnReadyToStartFieldReq(const Field& field) {
    // A field that is ignored here does not touch the limit, so the player is still led out when
    // no usable one follows in time.
    if (field->GameMode != EGameMode::Solo || field->SpawnedAnimalInfos.empty()) return;
    m_timeLimit.play(this, limitTime());
    // The shared pointer goes into the coroutine by value, which keeps the message alive across
    // all its waits.
    m_ReadytoStartCoroutine.play(this, ReadyToStartCoroutine(field));
}

// It has not waited until all was loaded.
void PhaseInGameReady::OnFieldEndInfo() {
    if (m_ReadytoStartCoroutine.isRunning()) leave(EErrorCode::STAGE_READY_TO_START_TIME_IS_EXPIRED);
}

Routine PhaseInGameReady::limitTime() {
    co_await realSeconds(ServerPatience);
    log::error("the hunt does not begin");
    leave(EErrorCode::COMMON_LAUNCHER_IS_NOT_LAUNCH);
}

void PhaseInGameReady::leave(EErrorCode reason) {
    leaveField(goHome, reason);
}

// --- the field ---

// Solo hunts have the boosters that the server says are on, duels none.
static void keepBoosters(EquipList& items, EGameMode mode, const std::vector<int32_t>& active) {
    // Empty entries go as well. With 5 as the only active ID, a solo hunt keeps booster 5 and
    // drops booster 7, while in another mode both go. Items of other types stay in either case.
    std::erase_if(items, [&](const auto& item) {
        if (!item) return true;
        // The cast is unchecked. It relies on the caller passing the list of consumables only, and
        // on the null test above.
        const bool isBooster =
            static_cast<const ConsumEquipment&>(*item).ItemType() == CommonDefine::ConsumeItemType::Booster;
        return isBooster && (mode != EGameMode::Solo || std::ranges::find(active, item->ItemID) == active.end());
    });
}

static EquipMap equipmentOf(const CFieldPlayerInfo& player, EGameMode mode) {
    using enum CommonDefine::EquipTypes;
    const AccountManager& account = AccountManager::Instance();
    // This is a local copy to be altered: the choice of items comes from the account, but the
    // active boosters, the bow and its mastery come from the server's message.
    EquipMap equipment =
        account.GetEquiped(CommonDefine::EquipUseType::Ingame, RoundManager::Instance()->CurrCountryID(), mode);
    keepBoosters(equipment[ConsumItem], mode, player.ConsumableItemIDsWithToggleOn);
    // Emptied first, so that the account's own bow and mastery do not remain beside those of the
    // server.
    equipment[Bow].clear();
    equipment[BowMastery].clear();
    CreateEquipItem<BowEquipment>(equipment[Bow], player.BowInfo);
    CreateEquipItem<BowMasteryEquipment>(equipment[BowMastery], player.BowMateryInfo);
    return equipment;
}

// False when the player is not among them.
static bool SetPlayerInfo(EGameMode mode, const std::vector<std::shared_ptr<CFieldPlayerInfo>>& infos) {
    PlayerManager& players = *PlayerManager::Instance();
    bool isThere = false;
    for (const auto& info : infos) {
        const PlayerManager::Profile profile{info->PID,    info->NickName,   info->Level,
                                             info->Trophy, info->FacebookID, info->CoutryCode};
        if (AccountManager::Instance().IsMyPidCheck(info->PID)) {
            players.RegisterPlayer(profile, equipmentOf(*info, mode));
            isThere = true;
        } else {
            players.RegisterPlayerOpponetInfo(profile, {});
        }
    }
    return isThere;
}

// A ground that cannot be loaded has told the player by itself, and its notice leads home.
Routine PhaseInGameReady::ReadyToStartCoroutine(Field field) {
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    panels.SetInputDefenceLoadingIcon(1);
    RoundManager& round = *RoundManager::Instance();
    round.MatchRoomID = field->FieldID;
    Utility::SetRandValueInfo(field->RandomValues);
    if (!SetPlayerInfo(field->GameMode, field->FieldPlayerInfos)) {
        leave(EErrorCode::INVALID);
        co_return;
    }
    PlayerManager& players = *PlayerManager::Instance();
    players.AllPlayerLoad();
    // The steps after the loop place the players and give the camera the own character, so both
    // loads must be complete. The time limit keeps running meanwhile and ends a wait that takes
    // too long.
    while (!round.IsLoadComplete() || !players.IsLoadComplete()) {
        if (round.Result() == RoundManager::LoadResult::Failed) {
            // The limit must not add a second exit to the notice that is already shown, and the
            // blocker is lifted so that the notice can be answered.
            m_timeLimit.clear();
            QORNetworkManager::Instance()->SendNotifyLeaveFieldInfo(false);
            panels.CloseTouchDefence();
            co_return;
        }
        co_await nextFrame();
    }
    players.InitPlayerPostion();
    players.StartRound();
    CameraManager::Instance()->StartRoundView(players.m_MyCharacter.get());
    EffectManager::Instance()->PreLoadEffect();
    // Preloading starts before the lobby's outro, so the two overlap. Whatever is left afterwards
    // is waited for below, before the server hears that this client is ready.
    round.PreloadSpawnData(field->SpawnedAnimalInfos, 1);
    co_await seconds(UIPopupPanelManager::StartMainOutro());
    while (!round.IsPreloadComplete()) co_await nextFrame();  // leaving the lobby would cancel it
    panels.CloseTouchDefence();
    QORNetworkManager::Instance()->SendReadyToStartFieldAck(0);
    PhaseManager::Instance()->MovePhaseInGame(EGameMode::Solo);
}

}  // namespace archery
