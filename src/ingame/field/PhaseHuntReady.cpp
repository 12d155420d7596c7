/*
 * Takes a hunt from the request to join a stage to a loaded ground with the archer in place. A
 * refused request ends in a notice, while an accepted field starts ReadyToStartCoroutine, which
 * registers the players, loads ground and players, and then hands over to the subclass through
 * begin. Meanwhile watchServer gives up when an answer takes too long. m_hasField separates the
 * search from the time with a field, and decides whether the server's end of a field matters.
 */
#include "ingame/field/PhaseHuntReady.h"

#include "core/EffectManager.h"
#include "core/SharedRandom.h"
#include "engine/base/Log.h"
#include "hunt/EventManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/round/RoundManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/field/FieldExit.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

void PhaseHuntReady::goHome() {
    PhaseManager::Instance()->MovePhaseMain();
}

// --- the phase ---

void PhaseHuntReady::OnEnter() {
    CNetworkManager& network = CNetworkManager::Instance();
    network.JoinStageAckEvent.add(this, [this](const auto& ack) { OnJoinStageAck(*ack); });
    network.ReadyToStartFieldReqEvent.add(this, [this](const auto& field) { OnReadyToStartFieldReq(field); });
    EventManager::SetEvent_GameEnd({this, &PhaseHuntReady::OnFieldEndInfo}, true);
    // A field from an earlier visit to this phase must not count, or a late end of that field
    // would make the player leave.
    m_hasField = false;
    m_watchServer.play(this, watchServer());
}

void PhaseHuntReady::OnLeave() {
    CNetworkManager& network = CNetworkManager::Instance();
    network.JoinStageAckEvent.removeAll(this);
    network.ReadyToStartFieldReqEvent.removeAll(this);
    EventManager::SetEvent_GameEnd({this, &PhaseHuntReady::OnFieldEndInfo}, false);
}

// --- what the server says ---

void PhaseHuntReady::OnJoinStageAck(const CJoinStageAck& ack) {
    // Success needs no action here, since the field itself arrives with ReadyToStartFieldReqEvent.
    if (ack.ErrorCode == EErrorCode::SUCCESS) return;
    // Closing the blocker alone may not stop the wait: a beginner's duel search counts as awaited
    // without it, and the timeout would then leave while the notice is open.
    m_watchServer.clear();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(ack.ErrorCode), NoticeButtonType::Ok,
                                                    {PhaseManager::Instance()->whileInPhase(), goHome});
}

void PhaseHuntReady::OnReadyToStartFieldReq(const Field& field) {
    if (!accepts(*field)) return;
    m_hasField = true;
    // Starts the wait afresh, so that time spent on the search does not count against loading.
    // After 50 seconds of searching, the field still gets the full 60.
    m_watchServer.play(this, watchServer());
    m_ReadytoStartCoroutine.play(this, ReadyToStartCoroutine(field));
}

void PhaseHuntReady::OnFieldEndInfo() {
    // Without an accepted field, the message concerns none that this phase knows of.
    if (m_hasField) leave(EErrorCode::STAGE_READY_TO_START_TIME_IS_EXPIRED);
}

bool PhaseHuntReady::isServerAwaited() const {
    return UIPopupPanelManager::IsActiveInputDefence();
}

Routine PhaseHuntReady::watchServer() {
    // The time must pass without a break: if the wait ends after 59 seconds, even for one frame,
    // the count starts again at 0.
    Routine timeout = waitForServerTimeout([this] { return isServerAwaited(); });
    co_await std::move(timeout);
    log::error("the hunt did not start in time");
    leave(EErrorCode::COMMON_LAUNCHER_IS_NOT_LAUNCH);
}

// Clears m_hasField first, so that the server's answer (the end of the field) is ignored.
void PhaseHuntReady::leaveFieldSilently() {
    m_hasField = false;
    m_watchServer.clear();
    ServerRequests::SendNotifyLeaveFieldInfo(false);
    UIPopupPanelManager::Instance()->CloseTouchDefence();
}

void PhaseHuntReady::leave(EErrorCode reason) {
    // Tells the server, goes home and shows the reason, in contrast to leaveFieldSilently, which
    // stays in the phase and shows nothing.
    leaveField(goHome, reason);
}

// --- the field ---

// Solo hunts have the boosters that the server says are on, duels none.
static void keepBoosters(EquipList& items, EGameMode mode, const std::vector<int32_t>& active) {
    // Expects the list of consumables, as the cast below relies on it. Empty entries go too. With
    // boosters 3 and 5 equipped and only 5 active, a solo hunt keeps 5 and a duel keeps neither;
    // other consumables stay.
    std::erase_if(items, [&](const auto& item) {
        if (!item) return true;
        const bool isBooster =
            static_cast<const ConsumEquipment&>(*item).ItemType() == CommonDefine::ConsumeItemType::Booster;
        return isBooster && (mode != EGameMode::Solo || std::ranges::find(active, item->ItemID) == active.end());
    });
}

static EquipMap equipmentOf(const CFieldPlayerInfo& player, EGameMode mode) {
    using enum CommonDefine::EquipTypes;
    const AccountManager& account = AccountManager::Instance();
    EquipMap equipment =
        account.GetEquiped(CommonDefine::EquipUseType::Ingame, RoundManager::Instance()->CurrCountryID(), mode);
    keepBoosters(equipment[ConsumItem], mode, player.ConsumableItemIDsWithToggleOn);
    // Bow and mastery come from the server's data for this field, so the account's own entries
    // make way for them.
    equipment[Bow].clear();
    equipment[BowMastery].clear();
    CreateEquipItem<BowEquipment>(equipment[Bow], player.BowInfo);
    CreateEquipItem<BowMasteryEquipment>(equipment[BowMastery], player.BowMateryInfo);
    return equipment;
}

// Registers the players of the field. Returns false if the game's own player is not among them.
static bool SetPlayerInfo(EGameMode mode, const std::vector<std::shared_ptr<CFieldPlayerInfo>>& infos) {
    PlayerManager& players = *PlayerManager::Instance();
    bool isThere = false;
    for (const auto& info : infos) {
        PlayerManager::Profile profile{info->PID,    info->NickName,   info->Level,
                                       info->Trophy, info->FacebookID, info->CoutryCode};
        if (AccountManager::Instance().IsMyPidCheck(info->PID)) {
            profile.FacebookID = AccountManager::Instance().FacebookID();  // what others see may be another picture
            players.RegisterPlayer(profile, equipmentOf(*info, mode));
            isThere = true;
        } else {
            players.RegisterPlayerOpponetInfo(profile, {});
        }
    }
    return isThere;
}

// If the ground cannot be loaded, the RoundManager has already shown a notice that leads home.
Routine PhaseHuntReady::ReadyToStartCoroutine(Field field) {
    UIPopupPanelManager& panels = *UIPopupPanelManager::Instance();
    panels.SetInputDefenceLoadingIcon(1);
    RoundManager& round = *RoundManager::Instance();
    round.MatchRoomID = field->FieldID;
    Utility::SetRandValueInfo(field->RandomValues);
    // Must succeed before anything is loaded, because the camera later starts from the player's
    // own character.
    if (!SetPlayerInfo(field->GameMode, field->FieldPlayerInfos)) {
        leave(EErrorCode::INVALID);
        co_return;
    }
    if (!LoadGround(field->StageID)) {
        log::error("there is no such hunt on stage ", field->StageID);
        leave(EErrorCode::INVALID);
        co_return;
    }
    PlayerManager& players = *PlayerManager::Instance();
    players.AllPlayerLoad();
    // Ground and players load side by side, and both must be complete before anyone is placed. A
    // failure of the ground is checked in each pass, as it would otherwise keep the loop waiting.
    while (!round.IsLoadComplete() || !players.IsLoadComplete()) {
        if (round.Result() == RoundManager::LoadResult::Failed) {
            // Calling leave here would go home at once and put a second notice on top of the
            // first.
            leaveFieldSilently();
            co_return;
        }
        co_await nextFrame();
    }
    players.InitPlayerPostion();
    players.StartRound();
    CameraManager::Instance()->StartRoundView(players.m_MyCharacter.get());
    EffectManager::Instance()->PreLoadEffect();
    // Runs as part of this coroutine, so replacing the coroutine in its slot for a new field ends
    // this step as well.
    co_await begin(field);
}

}  // namespace archery
