/*
 * Holds the chosen stage and mode, decides whether a map has to be loaded or can be used again,
 * and switches a hunt's controls on and off. A request for another stage goes through CreateRound,
 * which unloads, records the choice and starts the loading coroutine; m_result then tells later
 * requests whether that stage is loading, loaded or failed. StartInGameReady leaves the target
 * stage for GetTargetStageID to collect and hands over to the phases.
 */
#include "hunt/RoundManager.h"

#include "assets/AssetManager.h"
#include "assets/loaderMap.h"
#include "core/AudioManager.h"
#include "data/account/AccountManager.h"
#include "data/views/DataManager.h"
#include "engine/base/Log.h"
#include "engine/object/Layers.h"
#include "hunt/CameraManager.h"
#include "hunt/PlayerManager.h"
#include "ingame/InputManager.h"
#include "lobby/LobbyManager.h"
#include "phases/PhaseManager.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

RoundManager::RoundManager() : m_loaderMap(std::make_unique<loaderMap>()) {}
RoundManager::~RoundManager() = default;

// --- stage and mode ---

// The rows are looked up each time: they change when the tables are loaded again.
const CRefStage* RoundManager::CurrStageRef() const {
    return DataManager::Instance().GetStageRef(m_CurrStageID);
}

const CRefMode* RoundManager::modeRow() const {
    return DataManager::Instance().GetStageInfo(m_CurrStageID, m_CurrGameMode);
}

int32_t RoundManager::CurrCountryID() const {
    const CRefStage* stage = CurrStageRef();
    return stage ? stage->CountryID : 0;
}

// The table holds milliseconds, so 45000 gives 45.0 seconds. Without a row for this stage and mode
// the common default applies.
double RoundManager::GetRoundTurnTime() const {
    const CRefMode* mode = modeRow();
    return mode ? mode->RoundDurationMS / 1000.0 : CommonDefine::DefaultPlayerTurnTime;
}

double RoundManager::GetRoundStartRunningTime() const {
    const CRefMode* mode = modeRow();
    return mode ? mode->AnimalStartRunningTimeMS / 1000.0 : CommonDefine::DefaultStartRunningTime;
}

float RoundManager::TimeOutDuration() const {
    const CRefMode* mode = modeRow();
    return mode ? static_cast<float>(mode->TimeOutDurationMS) / 1000 : 0;
}

// --- choosing the map ---

static bool hasMode(int stageID, EGameMode mode) {
    const DataManager& data = DataManager::Instance();
    return data.GetStageRef(stageID) && data.GetStageInfo(stageID, mode);
}

void RoundManager::LoadMainMap(int stageID) {
    m_isTutorial = AccountManager::Instance().ValidCheckTutorial(ETutorialStep::SoloMode, false);
    const bool isReady = m_result == LoadResult::Loaded;
    if (!hasMode(stageID, EGameMode::Solo)) {
        log::error("stage ", stageID, " is missing in the tables");
        // A map that is loaded or still loading stays usable after a bad request; otherwise the
        // state becomes Failed.
        if (m_result != LoadResult::Loading && !isReady) fail("no such stage");
    } else if (stageID != m_CurrStageID || (m_result != LoadResult::Loading && !isReady)) {
        // Also reached for the same stage if its load failed or never began, so asking again is a
        // retry.
        CreateRound(stageID, EGameMode::Solo);
    } else {
        m_CurrGameMode = EGameMode::Solo;
        // The reset shares its coroutine slot with the loading, so it may start only once the map
        // is loaded.
        if (isReady && PhaseManager::Instance()->IsLastPhaseInGame(false, false))
            m_LoadCoroutine.play(this, ResetPresetCoroutine());
    }
}

bool RoundManager::LoadDuelMap(int stageID) {
    // Refusing comes before the first change, so the current map and mode survive. True means that
    // the request was accepted, not that the map is ready.
    if (!hasMode(stageID, EGameMode::Duel)) return false;
    m_isTutorial = false;
    if (stageID == m_CurrStageID && (m_result == LoadResult::Loading || m_result == LoadResult::Loaded))
        m_CurrGameMode = EGameMode::Duel;
    else
        CreateRound(stageID, EGameMode::Duel);
    return true;
}

void RoundManager::CreateRound(int stageID, EGameMode mode) {
    UnLoadRound();
    m_CurrStageID = stageID;
    m_CurrGameMode = mode;
    m_result = LoadResult::Loading;
    // CurrStageRef reads m_CurrStageID, so the ID has to be set first, and the stage must exist,
    // which both callers check with hasMode. The coroutine gets its own string because the row can
    // change while it runs.
    m_LoadCoroutine.play(this, LoadSceneCoroutine(std::string(CurrStageRef()->MapAssetName)));
}

float RoundManager::GetProgress() const {
    return m_loaderMap->GetProgress();
}

Routine RoundManager::LoadSceneCoroutine(std::string) {
    co_return;
}
Routine RoundManager::ResetPresetCoroutine() {
    co_return;
}
void RoundManager::UnLoadRound() {}
void RoundManager::fail(const std::string&) {
    m_result = LoadResult::Failed;
}

// --- shown or hidden ---

void RoundManager::SetVisbleRoundObject(bool isVisible) {
    m_isVisibleRoundObject = isVisible;
    if (m_dicRootObjects.empty()) return;
    // A root that was recorded as off stays hidden even when the round is shown.
    for (const auto& [root, isOn] : m_dicRootObjects)
        if (root) root->setActive(isVisible && isOn);
    if (m_CurrPreset) m_CurrPreset->SetActive(isVisible);
}

// --- where the archer stands ---

Transform* RoundManager::GetStartTransform() const {
    return m_CurrPreset ? m_CurrPreset->StartPoint.get() : nullptr;
}

Vec3 RoundManager::GetStartPos() const {
    const Transform* start = GetStartTransform();
    return start ? start->position() : Vec3(0);
}

float RoundManager::GetMoveAbleX() const {
    return m_CurrPreset ? m_CurrPreset->MoveAbleX : 0;
}

// --- a hunt ---

bool RoundManager::StartInGameReady(EGameMode mode, int stageID) {
    if (mode == EGameMode::Solo) {
        // A solo hunt can start only on the stage that is already chosen; on false no phase has
        // changed.
        if (stageID != m_CurrStageID || !hasMode(stageID, mode)) return false;
        m_CurrGameMode = mode;
    }
    m_TargetStageID = stageID;
    PhaseManager::Instance()->MovePhaseInGameReady(mode);
    return true;
}

int32_t RoundManager::GetTargetStageID() {
    // Reading empties the value: after a start on stage 7 the first call returns 7, the next one
    // 0.
    return std::exchange(m_TargetStageID, 0);
}

// The archer hears of each shot before the camera does.
void RoundManager::SetActiveRound(bool isActive, bool isActiveScene) {
    if (isActiveScene) SetVisbleRoundObject(true);
    if (isActive) LobbyManager::Instance()->SetGameState(CommonDefine::GameStateTypes::InGame, false);
    InputManager::Instance()->SetActive(isActive);
    if (isActive) {
        // Pair each activation with a deactivation: the event list keeps a handler that was added
        // twice and calls it twice. PlayerManager comes first because handlers run in the order of
        // adding.
        PlayerManager::Instance()->InitEvent();
        CameraManager::Instance()->InitEvent();
    } else {
        PlayerManager::Instance()->ClearEvent();
        CameraManager::Instance()->ClearEvent();
    }
}

void RoundManager::PlayRoundBGM(bool bgmOn) {
    AudioManager* audio = AudioManager::Instance();
    // A clip that is already playing is not started again. Without bgmOn the music is merely not
    // started, while the ambient sound starts either way.
    if (bgmOn && m_clipBGM && !audio->IsPlaying(m_clipBGM, AudioType::BGM)) audio->PlayBGMClip(m_clipBGM, true, 1);
    if (m_clipAMB && !audio->IsPlaying(m_clipAMB, AudioType::AMB)) audio->PlayFadeAMB(m_clipAMB, true, 0.5f);
}

void RoundManager::Clear(bool) {
    clearScores();
}

}  // namespace archery
