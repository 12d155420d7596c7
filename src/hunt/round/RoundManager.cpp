#include "hunt/round/RoundManager.h"

#include "assets/AssetManager.h"
#include "assets/ResourceManager.h"
#include "assets/loaderMapAmbient.h"
#include "core/AudioManager.h"
#include "core/EffectManager.h"
#include "core/Session.h"
#include "data/views/DataManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Layers.h"
#include "hunt/EventManager.h"
#include "hunt/InputManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/ground/loaderMap.h"
#include "hunt/shots/PlayerManager.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

RoundManager::RoundManager()
    : m_loaderMap(std::make_unique<loaderMap>()), m_loaderAmbient(std::make_unique<loaderMapAmbient>()) {}
RoundManager::~RoundManager() = default;

void RoundManager::OnAwake() {
    Session::OnGameClear.add(this, [this] { clearHunt(); });
    Session::OnLogout.add(this, [this] {
        Clear(true);
        EventManager::Clear();
    });
}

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

// Whoever asks for the stage that is there or on its way has nothing to wait for but that.
void RoundManager::LoadMainMap(int stageID) {
    m_isTutorial = AccountManager::Instance().ValidCheckTutorial(ETutorialStep::SoloMode, false);
    const bool isLoaded = m_result == LoadResult::Loaded;
    const bool hasGround = isLoaded || m_result == LoadResult::Loading;
    if (hasGround && stageID == m_CurrStageID) {
        if (isLoaded && PhaseManager::Instance()->IsLastPhaseInGame(false, false)) ResetPreset();
    } else if (hasMode(stageID, EGameMode::Solo)) {
        CreateRound(stageID, EGameMode::Solo);
    } else if (hasGround) {
        log::error("there is no hunt on stage ", stageID, "; the former ground stays");
    } else {
        fail("there is no hunt on stage " + std::to_string(stageID));
    }
}

bool RoundManager::LoadDuelMap(int stageID) {
    if (!hasMode(stageID, EGameMode::Duel)) return false;
    m_isTutorial = false;
    if (stageID == m_CurrStageID && (m_result == LoadResult::Loading || m_result == LoadResult::Loaded))
        m_CurrGameMode = EGameMode::Duel;
    else
        CreateRound(stageID, EGameMode::Duel);
    return true;
}

// --- loading ---

void RoundManager::CreateRound(int stageID, EGameMode mode) {
    ClearScene();
    m_CurrStageID = stageID;
    m_CurrGameMode = mode;
    m_szAddSceneName = CurrStageRef()->MapAssetName;
    m_result = LoadResult::Loading;
    m_LoadCoroutine.play(this, LoadSceneCoroutine());
}

Routine RoundManager::LoadSceneCoroutine() {
    co_await nextFrame();  // the former ground is gone by then
    resources().releaseUnused();
    m_loaderMap->LoadAsync(m_szAddSceneName, false, &m_listDirectionalLight);
    while (!m_loaderMap->IsLoadComplete()) co_await nextFrame();
    if (!SceneLoaded()) {
        fail("there is no map \"" + m_szAddSceneName + "\"");
        co_return;
    }
    co_await changePreset();
    if (!m_CurrPreset) {
        fail("there is no preset for \"" + m_szAddSceneName + "\"");
        co_return;
    }
    SetSun();
    m_result = LoadResult::Loaded;
}

void RoundManager::ResetPreset() {
    m_LoadCoroutine.play(this, ResetPresetCoroutine());
}

Routine RoundManager::ResetPresetCoroutine() {
    m_result = LoadResult::Loading;
    co_await nextFrame();
    co_await changePreset();
    m_result = LoadResult::Loaded;
}

// The former preset stays until another one has come, and for good when none does.
Routine RoundManager::changePreset() {
    m_isPresetAwaited = true;
    m_loaderMap->LoadPreset({this, &RoundManager::OnPresetLoaded}, CurrStageRef(), isTutorialPreset());
    while (m_isPresetAwaited) co_await nextFrame();
    if (m_arrivedPreset) usePreset(std::exchange(m_arrivedPreset, nullptr).get());
}

void RoundManager::usePreset(BasePreset* preset) {
    if (m_CurrPreset) m_CurrPreset->object().destroyNow();
    m_CurrPreset = preset;
    preset->SetActive(m_isVisibleRoundObject);
}

void RoundManager::OnPresetLoaded(const std::string&, BasePreset* preset) {
    if (std::exchange(m_isPresetAwaited, false))
        m_arrivedPreset = preset;
    else if (preset)
        preset->object().destroy();
}

bool RoundManager::SetPresetLoad() {
    const CRefStage* stage = CurrStageRef();
    if (!stage) return false;
    const int number = isTutorialPreset()
                           ? DataManager::Instance().GetTutorialConfig<int32_t>("1stSingleGame_AnimalPreset")
                           : randomRange(1, stage->PresetMaxCount + 1);
    const SceneObject* original =
        ResourceManager::GetPreset(std::string(stage->MapAssetName) + std::string(CommonDefine::PresetTail), number);
    if (!original || !original->getComponent<BasePreset>()) return false;
    SceneObject* copy = SceneObject::instantiate(*original);
    world().moveToScene(*copy, m_szAddSceneName);
    usePreset(copy->getComponent<BasePreset>());
    return true;
}

bool RoundManager::SceneLoaded() {
    if (m_loaderMap->IsLoadFailed()) return false;
    for (SceneObject* root : world().roots(m_szAddSceneName)) {
        m_dicRootObjects.emplace_back(root, root->activeSelf());
        if (!m_CurrRound) m_CurrRound = root->getComponent<BaseRound>();
    }
    if (m_dicRootObjects.empty()) return false;
    if (!m_isVisibleRoundObject) SetVisbleRoundObject(false);
    m_clipBGM = m_loaderMap->GetLoadedBGMClip(true);
    m_clipAMB = m_CurrRound ? m_CurrRound->GetAMB() : nullptr;
    return true;
}

// The last light on the layer for it, else the first one.
void RoundManager::SetSun() {
    m_Sun = m_listDirectionalLight.empty() ? nullptr : m_listDirectionalLight.front();
    for (const auto& light : m_listDirectionalLight)
        if (light && light->object().layer() == layerNumber(CommonDefine::Layer_Sun)) m_Sun = light;
}

void RoundManager::UnLoadRound() {
    m_LoadCoroutine.clear();
    m_isPresetAwaited = false;
    m_loaderMap->Clear();
    m_loaderAmbient->Clear();
    if (!m_szAddSceneName.empty()) world().unloadScene(std::exchange(m_szAddSceneName, {}));
    m_result = LoadResult::None;
    m_CurrPreset = nullptr;
    m_CurrRound = nullptr;
    m_Sun = nullptr;
    m_clipBGM = m_clipAMB = nullptr;
    m_listDirectionalLight.clear();
    m_dicRootObjects.clear();
    AudioManager::Instance()->StopFadeAMB(1);
}

// Out of a hunt the way leads home; from there, and from the title, to the title, which looks for newer files.
void RoundManager::fail(const std::string& reason) {
    log::error("no hunting ground: ", reason);
    UnLoadRound();
    m_result = LoadResult::Failed;
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::PatchFail, NoticeButtonType::Ok, [] {
        if (PhaseManager::Instance()->IsInGamePhase(false, false, false))
            PhaseManager::Instance()->MovePhaseMain();
        else
            AccountManager::Instance().Logout();
    });
}

float RoundManager::GetProgress() const {
    return m_loaderMap->GetProgress();
}

// --- shown or hidden ---

void RoundManager::SetVisbleRoundObject(bool isVisible) {
    m_isVisibleRoundObject = isVisible;
    if (m_dicRootObjects.empty()) return;
    for (const auto& [root, isOn] : m_dicRootObjects)
        if (root) root->setActive(isVisible && isOn);
    if (m_CurrPreset) m_CurrPreset->SetActive(isVisible);
}

void RoundManager::SetEffectVolume() {
    for (const auto& [root, isOn] : m_dicRootObjects) {
        if (!root) continue;
        for (AudioSource* source : root->getComponentsInChildren<AudioSource>())
            source->volume = AudioManager::Instance()->EffectVolume();
    }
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
        if (stageID != m_CurrStageID || !hasMode(stageID, mode)) return false;
        m_CurrGameMode = mode;
    }
    m_TargetStageID = stageID;
    PhaseManager::Instance()->MovePhaseInGameReady(mode);
    return true;
}

int32_t RoundManager::GetTargetStageID() {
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
    const EquipMap equipment =
        account.GetEquiped(CommonDefine::EquipUseType::Ingame, CurrCountryID(), CurrStageGameMode());
    players.RegisterPlayer(profile, equipment);
    if (CurrStageGameMode() != EGameMode::Duel) return;
    ++profile.PID;
    profile.PlayerName = "Guest0001";
    players.RegisterPlayerOpponetInfo(profile, equipment);
}

// The archer hears of each shot before the camera does.
void RoundManager::SetActiveRound(bool isActive, bool isActiveScene) {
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

void RoundManager::PlayRoundBGM(bool bgmOn) {
    AudioManager* audio = AudioManager::Instance();
    if (bgmOn && m_clipBGM && !audio->IsPlaying(m_clipBGM, AudioType::BGM)) audio->PlayBGMClip(m_clipBGM, true, 1);
    if (m_clipAMB && !audio->IsPlaying(m_clipAMB, AudioType::AMB)) audio->PlayFadeAMB(m_clipAMB, true, 0.5f);
}

void RoundManager::StartRound() {
    AnimalManager::Instance()->StartRound();
    PlayRoundBGM(true);
}

void RoundManager::EndGame() {
    CameraManager::Instance()->EndGame();
    EffectManager::Instance()->Clear();
    PlayerManager::Instance()->EndGame();
    SpawnStop();
    AudioManager::Instance()->StopFadeAMB(0.5f);
}

// Whoever looks at something, or hangs on it, goes first.
void RoundManager::clearHunt() {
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
    } else if (m_result == LoadResult::Loading && m_CurrPreset) {  // only another preset is on its way
        m_LoadCoroutine.clear();
        m_isPresetAwaited = false;
        if (m_arrivedPreset) m_arrivedPreset->object().destroy();
        m_result = LoadResult::Loaded;
    } else if (m_result == LoadResult::Loading) {
        UnLoadRound();
    }
    AssetManager::Instance()->ClearIngameAssets();
}

void RoundManager::ClearScene() {
    UnLoadRound();
    clearCourses();
}

void RoundManager::CrearStageInfo() {
    m_TargetStageID = m_CurrStageID = 0;
    m_CurrGameMode = EGameMode::None;
}

}  // namespace archery
