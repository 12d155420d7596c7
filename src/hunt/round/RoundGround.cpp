/*
 * Brings a hunting ground into the world and takes it out again. A request for a stage either
 * keeps the present ground or starts a coroutine that loads the scene, then a preset, then picks
 * the sun; m_result records the outcome and decides what the next request may reuse. The preset
 * arrives through a callback that only stores it, and the coroutine puts it to use in a later
 * step. Every way out, whether a failure, a new stage or a stopped load, goes through UnLoadRound
 * unless a usable preset is already in place.
 */
#include "hunt/round/RoundGround.h"

#include "assets/AssetManager.h"
#include "assets/ResourceManager.h"
#include "core/AudioManager.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Layers.h"
#include "engine/object/World.h"
#include "hunt/ground/loaderMap.h"
#include "phases/PhaseManager.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

using LocalizeUtility::Localize;

// Constructor and destructor stand here because unique_ptr needs the complete type of loaderMap to
// destroy it.
RoundGround::RoundGround() : m_loaderMap(std::make_unique<loaderMap>()) {}
RoundGround::~RoundGround() = default;

// --- choosing the map ---

bool RoundGround::hasMode(int stageID, EGameMode mode) {
    const DataManager& data = DataManager::Instance();
    // The stage is looked up first, so an unknown number gives false for every mode.
    return data.GetStageRef(stageID) && data.GetStageInfo(stageID, mode);
}

// If the stage is already loaded or being loaded, its map is not loaded again.
void RoundGround::LoadMainMap(int stageID) {
    m_isTutorial = AccountManager::Instance().ValidCheckTutorial(ETutorialStep::SoloMode, false);
    const bool isLoaded = m_result == LoadResult::Loaded;
    const bool hasGround = isLoaded || m_result == LoadResult::Loading;
    if (hasGround && stageID == m_CurrStageID) {
        if (isLoaded) rememberLure();
        // A preset on which nobody has hunted yet is kept. While the ground is still loading,
        // nothing needs to be done.
        if (isLoaded && m_hasHunted) ResetPreset();
    } else if (hasMode(stageID, EGameMode::Solo)) {
        CreateRound(stageID, EGameMode::Solo);
    } else if (hasGround) {
        // An impossible stage costs the player nothing as long as there is a ground: m_CurrStageID
        // and the map stay as they were. Only without one does it count as a failed load.
        log::error("there is no hunt on stage ", stageID, "; the previous ground stays");
    } else {
        fail("there is no hunt on stage " + std::to_string(stageID));
    }
}

bool RoundGround::LoadDuelMap(int stageID) {
    // On false nothing has changed, and the former ground can still be used.
    if (!hasMode(stageID, EGameMode::Duel)) return false;
    m_isTutorial = false;
    // Only the mode changes here. The map and its preset, or the load in progress, carry on.
    if (stageID == m_CurrStageID && (m_result == LoadResult::Loading || m_result == LoadResult::Loaded))
        m_CurrGameMode = EGameMode::Duel;
    else
        CreateRound(stageID, EGameMode::Duel);
    return true;
}

// --- loading ---

void RoundGround::CreateRound(int stageID, EGameMode mode) {
    // Must come first: it empties m_szAddSceneName and resets m_result, which are set below.
    ClearScene();
    m_CurrStageID = stageID;
    m_CurrGameMode = mode;
    // Both callers have checked the stage with hasMode, so the row exists.
    m_szAddSceneName = CurrStageRef()->MapAssetName;
    m_result = LoadResult::Loading;
    m_LoadCoroutine.play(this, LoadSceneCoroutine());
}

Routine RoundGround::LoadSceneCoroutine() {
    co_await nextFrame();  // by then the former ground is destroyed
    resources().releaseUnused();
    m_loaderMap->LoadAsync(m_szAddSceneName, false, &m_listDirectionalLight);
    while (!m_loaderMap->IsLoadComplete()) co_await nextFrame();
    // From here on, the roots of the scene are known and m_CurrRound can be set.
    if (!SceneLoaded()) {
        fail("there is no map \"" + m_szAddSceneName + "\"");
        co_return;
    }
    co_await changePreset();
    // UnLoadRound left m_CurrPreset null, so null at this point means that none arrived.
    if (!m_CurrPreset) {
        fail("there is no preset for \"" + m_szAddSceneName + "\"");
        co_return;
    }
    SetSun();
    m_result = LoadResult::Loaded;
    // Only a ground that has loaded completely may become the one to return to.
    rememberLure();
}

void RoundGround::ResetPreset() {
    m_LoadCoroutine.play(this, ResetPresetCoroutine());
}

Routine RoundGround::ResetPresetCoroutine() {
    // Back to Loading, so that the ground does not count as ready while its animals' places are
    // being exchanged.
    m_result = LoadResult::Loading;
    co_await changePreset();
    // Loaded even if no preset arrived, because the former one is still in use.
    m_result = LoadResult::Loaded;
}

// The former preset stays until the new one has arrived. If none arrives, it stays for good.
Routine RoundGround::changePreset() {
    // Set before the request: OnPresetLoaded may answer at once, and it discards a preset that is
    // not awaited.
    m_isPresetAwaited = true;
    m_loaderMap->LoadPreset({this, &RoundGround::OnPresetLoaded}, CurrStageRef(), isTutorialPreset());
    while (m_isPresetAwaited) co_await nextFrame();
    // Emptied as it is used, so that stopLoading does not destroy a preset that is now the current
    // one.
    if (m_arrivedPreset) usePreset(std::exchange(m_arrivedPreset, nullptr).get());
}

void RoundGround::usePreset(BasePreset* preset) {
    // Destroyed immediately, so that the old and the new preset do not stand on the ground
    // together.
    if (m_CurrPreset) m_CurrPreset->object().destroyNow();
    m_CurrPreset = preset;
    // The new preset is unused, so LoadMainMap will not replace it until a hunt has taken place.
    m_hasHunted = false;
    // A preset that arrives while the ground is hidden must be hidden, too.
    preset->SetActive(m_isVisibleRoundObject);
}

void RoundGround::OnPresetLoaded(const std::string&, BasePreset* preset) {
    // An answer that comes after loading was stopped has no owner. Its copy is destroyed, or it
    // would remain in the scene.
    if (std::exchange(m_isPresetAwaited, false))
        m_arrivedPreset = preset;
    else if (preset)
        preset->object().destroy();
}

// Changes the preset within this call, without the loader or a coroutine. On false the former
// preset stays in use.
bool RoundGround::SetPresetLoad() {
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

bool RoundGround::SceneLoaded() {
    if (m_loaderMap->IsLoadFailed()) return false;
    for (SceneObject* root : world().roots(m_szAddSceneName)) {
        // Remembers which roots were on, so that showing the ground again does not switch on those
        // that the scene keeps off.
        m_dicRootObjects.emplace_back(root, root->activeSelf());
        if (!m_CurrRound) m_CurrRound = root->getComponent<BaseRound>();
    }
    if (m_dicRootObjects.empty()) return false;
    if (!m_isVisibleRoundObject) SetVisbleRoundObject(false);
    m_clipBGM = m_loaderMap->GetLoadedBGMClip(true);
    // The ambience comes from the scene's BaseRound and not from the loader; without a BaseRound
    // there is none.
    m_clipAMB = m_CurrRound ? m_CurrRound->GetAMB() : nullptr;
    return true;
}

// The sun is the last directional light on the layer "Sun" or, without one, the first directional light.
void RoundGround::SetSun() {
    m_Sun = m_listDirectionalLight.empty() ? nullptr : m_listDirectionalLight.front();
    for (const auto& light : m_listDirectionalLight)
        if (light && light->object().layer() == layerNumber(CommonDefine::Layer_Sun)) m_Sun = light;
}

void RoundGround::UnLoadRound() {
    // The coroutine is stopped first, or it would go on with a loader and a scene that are gone.
    m_LoadCoroutine.clear();
    m_isPresetAwaited = false;
    m_loaderMap->Clear();
    // The name is emptied as it is used, so a second call does not unload the scene again.
    if (!m_szAddSceneName.empty()) world().unloadScene(std::exchange(m_szAddSceneName, {}));
    m_result = LoadResult::None;
    // Only forgotten, not destroyed: the preset was moved into the scene and goes with it.
    m_CurrPreset = nullptr;
    m_CurrRound = nullptr;
    m_Sun = nullptr;
    m_clipBGM = m_clipAMB = nullptr;
    m_listDirectionalLight.clear();
    m_dicRootObjects.clear();
    AudioManager::Instance()->StopFadeAMB(1);
}

void RoundGround::ClearScene() {
    SpawnStop();
    UnLoadRound();
    // UnLoadRound alone leaves the courses, which belong to the preset just removed.
    clearCourses();
}

void RoundGround::stopLoading() {
    if (m_result != LoadResult::Loading) return;
    // Without a preset this was the first load, and half a ground is of no use.
    if (!m_CurrPreset) return UnLoadRound();
    m_LoadCoroutine.clear();  // only another preset was being loaded
    m_isPresetAwaited = false;
    // A preset may have arrived that the coroutine had not yet taken up.
    if (m_arrivedPreset) m_arrivedPreset->object().destroy();
    // The ground with its former preset is complete and can be used at once.
    m_result = LoadResult::Loaded;
}

static bool isOnDevice(int stageID) {
    const CRefStage* stage = DataManager::Instance().GetStageRef(stageID);
    if (!stage) return false;
    const AssetManager& assets = *AssetManager::Instance();
    const std::string map(stage->MapAssetName);
    // Map and presets are separate bundles, and a hunt needs both.
    return assets.IsLoadFromLocal(map) && assets.IsLoadFromLocal(map + std::string(CommonDefine::PresetTail));
}

void RoundGround::rememberLure() {
    const auto lure = AccountManager::Instance().GetEquippedAnimalLure();
    // Skips a lure for another stage. If the player changes from lure 7 on stage 3 to lure 9 on
    // stage 4 and stage 4 fails to load, 7 is still remembered.
    if (lure && lure->StageID() == m_CurrStageID) m_formerLure = lure->ItemID;
}

// Returns the lure of a ground that needs no download: the one that the player came from, otherwise the latest one.
// Returns 0 if there is none, or if the tutorial has not yet shown the player how to change lures.
int32_t RoundGround::lureOfDownloadedGround() const {
    const AccountManager& account = AccountManager::Instance();
    if (account.ValidCheckTutorial(ETutorialStep::LureChange, false)) return 0;
    // Rules out a missing lure, the stage that has just failed and a ground that would have to be
    // downloaded.
    const auto leadsElsewhere = [&](const auto& lure) {
        return lure && lure->StageID() != m_CurrStageID && isOnDevice(lure->StageID());
    };
    if (leadsElsewhere(account.GetAnimalLureEquipItem(m_formerLure))) return m_formerLure;
    // Counts down from the highest unlocked stage. If stage 5 failed and stage 4 is not on the
    // device, stage 3 comes next.
    for (int stage = account.MaxUnlockStageID(); stage > 0; --stage)
        if (const auto lure = account.GetAnimalLureOfStage(stage); leadsElsewhere(lure)) return lure->ItemID;
    return 0;
}

// Tells the player that the ground is missing. During a hunt the answer leads to the home page. Otherwise it leads to
// the title, which looks for newer files, or to a ground that is on the device.
void RoundGround::fail(const std::string& reason) {
    log::error("no hunting ground: ", reason);
    UnLoadRound();
    // Must follow UnLoadRound, which sets None. Failed does not count as having a ground, so the
    // next request for the same stage loads it again.
    m_result = LoadResult::Failed;
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    Tracked* asker = PhaseManager::Instance()->whileInPhase();
    if (PhaseManager::Instance()->IsInGamePhase(false, false, false))
        return UIPopupPanelManager::Instance()->SetNoticePopup(
            Localize("NoticeType_PatchFail"), Localize("NoticeType_PatchFailTitle"), NoticeType::PatchFail,
            NoticeButtonType::Ok, {asker, [] { PhaseManager::Instance()->MovePhaseMain(); }}, {}, Localize("Button_OK"),
            UIPopupLevel::Top);
    const auto tryAgain = [] { AccountManager::Instance().Logout(); };
    if (const int32_t lure = lureOfDownloadedGround())
        UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::GroundMissing, NoticeButtonType::CancelOk,
                                                        {asker, tryAgain},
                                                        {asker, [lure] { ServerRequests::SendAttachAnimalReq(lure); }});
    else
        UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::PatchFail, NoticeButtonType::Ok, {asker, tryAgain});
}

// Covers the scene alone: 1 does not mean that textures, sounds or the preset are there. m_result
// tells that.
float RoundGround::GetProgress() const {
    return m_loaderMap->GetProgress();
}

// --- shown or hidden ---

void RoundGround::SetVisbleRoundObject(bool isVisible) {
    // Kept even if there is no ground yet; SceneLoaded and usePreset apply it to what arrives
    // later.
    m_isVisibleRoundObject = isVisible;
    if (m_dicRootObjects.empty()) return;
    // A root that the scene had switched off stays off when the ground is shown.
    for (const auto& [root, isOn] : m_dicRootObjects)
        if (root) root->setActive(isVisible && isOn);
    if (m_CurrPreset) m_CurrPreset->SetActive(isVisible);
}

void RoundGround::SetEffectVolume() {
    for (const auto& [root, isOn] : m_dicRootObjects) {
        // A root can have been destroyed since the list was made.
        if (!root) continue;
        for (AudioSource* source : root->getComponentsInChildren<AudioSource>())
            source->volume = AudioManager::Instance()->EffectVolume();
    }
}

// --- its sounds ---

void RoundGround::PlayRoundBGM(bool bgmOn) {
    AudioManager* audio = AudioManager::Instance();
    // Music that is already playing is left alone, so repeated calls do not start it again. With
    // `bgmOn` false no music is started, but the ambience still is.
    if (bgmOn && m_clipBGM && !audio->IsPlaying(m_clipBGM, AudioType::BGM)) audio->PlayBGMClip(m_clipBGM, true, 1);
    if (m_clipAMB && !audio->IsPlaying(m_clipAMB, AudioType::AMB)) audio->PlayFadeAMB(m_clipAMB, true, 0.5f);
}

}  // namespace archery
