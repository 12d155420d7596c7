/*
 * Passes the commands of a hunt on to the player's archer, keeps the clocks of a round and reports
 * its outcome to the server. Shots run through SetShotStep: it stores the step, tells the archer
 * and then starts the matching work in PlayerShots, where SetShotInfo prepares a shot and
 * SetArrowMove lets it fly. A round opens with NextPlayer and closes with the first EndRound or
 * with EndField. The archer may be missing, so m_MyCharacter is checked before use. InitGameInfo
 * resets the state of a hunt; Clear also removes the arrows and the opponent.
 */
#include "hunt/shots/PlayerManager.h"

#include "assets/ResourceManager.h"
#include "core/AudioManager.h"
#include "core/TimeHelper.h"
#include "data/views/DataManager.h"
#include "engine/object/ComponentRegistry.h"
#include "hunt/EventManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/ground/HuntingGround.h"
#include "net/game/CNetworkManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/controls/UIUtility.h"

namespace archery {

REGISTER_COMPONENT(PlayerManager);

// --- archers ---

ArcherPlayer* PlayerManager::CreatePlayer(SceneObject* parent) {
    const AssetObject original = ResourceManager::Load("Hunt/ArcherPlayer", true);
    auto* player = UIUtility::CreateObject<ArcherPlayer>(original.object.get(), parent ? parent : &object());
    if (player) player->object().setActive(false);
    return player;
}

static void setDefaultName(ArcherPlayer::Profile& profile) {
    if (profile.PlayerName.empty()) profile.PlayerName = std::to_string(profile.PID);
}

void PlayerManager::RegisterPlayer(Profile profile, const EquipMap& equipment) {
    setDefaultName(profile);
    // The player's own archer is reused when registered again, while the opponent is destroyed and
    // built anew each time.
    if (!m_MyCharacter) m_MyCharacter = CreatePlayer();
    if (m_MyCharacter) m_MyCharacter->Init(std::move(profile), equipment);
}

void PlayerManager::RegisterPlayerOpponetInfo(Profile profile, const EquipMap& equipment) {
    setDefaultName(profile);
    if (m_OpponetInfo) m_OpponetInfo->object().destroy();
    m_OpponetInfo = CreatePlayer();
    if (m_OpponetInfo) m_OpponetInfo->Init(std::move(profile), equipment);
}

void PlayerManager::AllPlayerLoad() {
    if (m_MyCharacter) m_MyCharacter->Load(false);
}

void PlayerManager::InitPlayerPostion() {
    if (m_MyCharacter) m_MyCharacter->InitData(HuntingGround::current().GetStartTransform(), true, true);
}

void PlayerManager::ResultPlayerPositin() {
    if (m_MyCharacter) m_MyCharacter->InitData(HuntingGround::current().GetStartTransform(), true, false);
}

void PlayerManager::StartRound() {
    if (m_MyCharacter) m_MyCharacter->PlayInGameReady();
}

void PlayerManager::ActivePlayer() {
    if (m_MyCharacter) m_MyCharacter->SetActive(true);
}

void PlayerManager::SetPlayerDeath() {
    if (m_MyCharacter) m_MyCharacter->IsDeath = true;
}

// --- the archer in the lobby ---

void PlayerManager::CreateLobbyPlayer() {
    const AccountManager& account = AccountManager::Instance();
    // Only a change of character needs a new object; changed equipment is just loaded onto the
    // present archer.
    if (!m_MyCharacter || m_MyCharacter->GetEquippedCharacterID() != account.GetEquippedCharacterID()) {
        ClearMyCharacter();
        m_MyCharacter = CreatePlayer();
    }
    if (m_MyCharacter)
        m_MyCharacter->LobbyLoad(
            account.GetEquiped(CommonDefine::EquipUseType::Lobby, account.CurrCountryID(), EGameMode::Solo));
}

void PlayerManager::SetVisibleMyCharacter(bool isVisible) {
    if (!m_MyCharacter) return;
    if (isVisible) m_MyCharacter->PlayLobbyAnimation();  // first, so that no frame shows the archer's back
    m_MyCharacter->SetActive(isVisible);
    if (!isVisible) m_MyCharacter->ReSetPosition();
}

void PlayerManager::SetLobbyPosition(Transform* anchor) {
    if (!m_MyCharacter) return;
    m_MyCharacter->ReSetPosition();
    m_MyCharacter->SetLobbyPosition(anchor);
}

void PlayerManager::SetLobbyRotation(float degrees) {
    if (m_MyCharacter && m_MyCharacter->activeSelf()) m_MyCharacter->SetLobbyRotation(degrees);
}

// --- time ---

static DateTime serverTime() {
    return CNetworkManager::Instance().ServerTime();
}

static double secondsUntil(DateTime moment, double atMost) {
    // The result stays between 0 and atMost, which must not be negative: an end 75 s ahead in a
    // turn of 60 s gives 60, a past one 0.
    return std::clamp((moment - serverTime()).totalSeconds(), 0.0, atMost);
}

void PlayerManager::SetPlayerTurnTime() {
    const HuntingGround& ground = HuntingGround::current();
    m_PlayerTurnTime = ground.GetRoundTurnTime();
    m_AnimalStartRunningTime = ground.GetRoundStartRunningTime();
    const DataManager& data = DataManager::Instance();
    // The settings count in ten-thousandths. A time ratio of 8000 in a turn of 60 s gives 60 * (1
    // - 0.8) = 12 s; a value of 0 or less selects the default share, here 15 s.
    const float giveUpTimeRatio = data.GetDuelConfig<float>("DuelGiveUpAppearanceTimeRatio") / 10'000;
    const float giveUpScoreRatio = data.GetDuelConfig<float>("DuelGiveUpAppearanceScoreRatio") / 10'000;
    m_GiveUpActiveTime = m_PlayerTurnTime * (giveUpTimeRatio > 0 ? 1 - giveUpTimeRatio : 0.25f);
    m_GiveUpActiveScoreRatio = giveUpScoreRatio > 0 ? giveUpScoreRatio : 0.75f;
}

double PlayerManager::PlayerRemainTime() const {
    return secondsUntil(m_RemainTime, m_PlayerTurnTime);
}

void PlayerManager::SetRemainTime(double fromNow) {
    // A length of 0 or less leaves the previous end in force.
    if (fromNow > 0) m_RemainTime = serverTime() + TimeSpan::seconds(fromNow);
}

void PlayerManager::SetAnimalStartRunningTime() {
    // Uses the length that SetPlayerTurnTime reads from the ground, so that has to run first; a
    // later change of the length does not move this end.
    m_RemainAnimalStartRunningTime = serverTime() + TimeSpan::seconds(m_AnimalStartRunningTime);
}

double PlayerManager::RemainAnimalStartRunningTime() const {
    return secondsUntil(m_RemainAnimalStartRunningTime, m_AnimalStartRunningTime);
}

float PlayerManager::AnimalStartRunningTimeCheck() const {
    // Without a countdown the progress counts as complete, which also avoids a division by 0. With
    // 12 of 30 s left, the result is 0.6.
    if (m_AnimalStartRunningTime <= 0) return 1;
    return static_cast<float>(1 - RemainAnimalStartRunningTime() / m_AnimalStartRunningTime);
}

// --- rounds and steps of a shot ---

ArcherPlayer* PlayerManager::NextPlayerSetting() {
    ClearArrowInfo();
    m_EmoticonCount = CommonDefine::ChatAllowCount;
    return m_MyCharacter.get();
}

void PlayerManager::NextPlayer() {
    // Opens the round for EndRound, which ignores reports while this flag is set.
    m_isRoundEnd = false;
    ++m_CurrTurn;
}

void PlayerManager::EndRound(const CNotifyKilledAnimalInfo& report) {
    // Just the first outcome of a round is sent. EndField sets the same flag, so an arrow that
    // lands after the end of the field reports nothing.
    if (std::exchange(m_isRoundEnd, true)) return;
    m_AnimalKillInfo = report;
    ServerRequests::SendKilledAnimalInfo(report.SpawnID, report.KillShotType, report.KillDamage, report.Distance);
    // SpawnID 0 means that no animal was killed.
    if (report.SpawnID == 0) return AnimalManager::Instance()->Clear();
    AccountManager& account = AccountManager::Instance();  // counts, as only the first hunts show the way to animals
    account.SetTutorialAnimalFindDirCount(static_cast<uint8_t>(account.TutorialAnimalFindDirCount() + 1));
}

void PlayerManager::listen(bool isListening) {
    // One list serves both directions, so that ClearEvent covers the same handlers as InitEvent.
    EventManager::SetEvent_MovePlayer({this, &PlayerManager::MovePlayer}, isListening);
    EventManager::SetEvent_MoveAnimationPlayer({this, &PlayerManager::MoveAnimationPlayer}, isListening);
    EventManager::SetEvent_ShotStep({this, &PlayerManager::SetShotStep}, isListening);
    EventManager::SetEvent_RotationPlayer({this, &PlayerManager::YRotatePlayer}, isListening);
}

void PlayerManager::SetShotStep(ShotSteps step, bool isEvent) {
    // Repeated steps are ignored: the release can come from the archer's animation and from
    // releaseAfterTimeout, and must not launch the arrow twice.
    if (step == m_ShotStep) return;
    m_ShotStep = step;
    if (m_MyCharacter) m_MyCharacter->SetShotStep(step, isEvent);
    switch (step) {
        case ShotSteps::Ready:
            if (m_isSlowItemUse) SetSlowItem(true);
            if (m_isXRayItemUse) AudioManager::Instance()->PlaySound(CommonDefine::UISoundType::XRay, false);
            return;
        case ShotSteps::Shot:
            // Comes before SetShotInfo, which sets the time scale of the shot; the other way
            // round, this would undo it.
            SetSlowItem(false);
            return SetShotInfo();
        case ShotSteps::ArrowFly:
            return SetArrowMove();
        case ShotSteps::None:
            // A cancelled shot does not reach SetArrowMoveFinish, so normal time and the animals'
            // speed are restored here too.
            SetSlowItem(false);
            AnimalManager::Instance()->ClearAimAnimals(true);
            ClearArrowInfo();
            return AnimalManager::Instance()->SetSlowAnimals(1);
    }
}

// --- what the player does ---

void PlayerManager::SetUseConsumItem(bool isSlow, bool isXray) {
    // Only noted here: slow motion starts with the next Ready step, and TakeAim reads the x-ray
    // flag.
    m_isSlowItemUse = isSlow;
    m_isXRayItemUse = isXray;
}

void PlayerManager::SetSlowItem(bool isSlow) {
    constexpr float SlowMotion = 0.3f;
    if (isSlow)
        TimeHelper::SlowTime(SlowMotion, 0, 1);
    else
        TimeHelper::NormalTime();
}

void PlayerManager::MovePlayer(Vec2 delta) {
    if (m_MyCharacter) m_MyCharacter->MovePlayer(delta.x, delta.y);
}

void PlayerManager::MoveAnimationPlayer(float delta) {
    if (m_MyCharacter && m_ShotStep == ShotSteps::None) m_MyCharacter->MoveAnimationPlayer(delta);
}

void PlayerManager::YRotatePlayer(float degrees, bool isAnimation) {
    if (m_MyCharacter) m_MyCharacter->YRotatePlayer(degrees, isAnimation);
}

void PlayerManager::XRotatePlayer(float pitch, float max) {
    if (m_MyCharacter && IsShotReady()) m_MyCharacter->XRotatePlayer(pitch, max);
}

void PlayerManager::SetAutoFindAnimal(float degrees) {
    if (m_MyCharacter) m_MyCharacter->SetAutoFindAnimal(degrees);
}

// --- the end of the field ---

bool PlayerManager::EndField() {
    m_whileHunting.reset();
    m_isRoundEnd = true;
    // InitGameInfo clears this flag, after which the next call returns true again.
    return !std::exchange(m_isServerGameEnd, true);
}

// Null once the field is over, so that notices opened later close at once.
Tracked* PlayerManager::whileHunting() {
    if (!m_whileHunting && !IsGameEndCheck()) m_whileHunting = std::make_unique<Tracked>();
    return m_whileHunting.get();
}

// --- clearing ---

void PlayerManager::InitGameInfo() {
    m_whileHunting.reset();
    m_isMyTurn = m_isSlowItemUse = m_isXRayItemUse = m_isServerGameEnd = m_isRoundEnd = false;
    m_AnimalKillInfo.reset();
    // Set directly, so the archer does not hear of it; EndGame therefore tells the archer itself.
    m_ShotStep = ShotSteps::None;
    m_CurrTurn = 1;
    m_PlayerTurnTime = CommonDefine::DefaultPlayerTurnTime;
    SetSlowItem(false);
    stopRoutines();  // also stops an arrow that still flies
}

void PlayerManager::EndGame() {
    InitGameInfo();
    ClearEvent();
    if (m_MyCharacter) m_MyCharacter->SetShotStep(ShotSteps::None, false);
}

void PlayerManager::Clear() {
    // Unlike EndGame, this also removes the arrows and the opponent. The object of the player's
    // own archer is kept; ClearMyCharacter is what destroys it.
    InitGameInfo();
    ClearEvent();
    ClearArrow();
    ClearPlayer();
}

void PlayerManager::ClearPlayer() {
    if (m_MyCharacter) m_MyCharacter->ClearCharacter(false);
    if (m_OpponetInfo) m_OpponetInfo->object().destroy();
    m_OpponetInfo = nullptr;
}

void PlayerManager::ClearMyCharacter() {
    if (!m_MyCharacter) return;
    m_MyCharacter->ClearCharacter(true);
    m_MyCharacter->object().destroy();
    m_MyCharacter = nullptr;
}

}  // namespace archery
