/*
 * Loads in two stages: first the scene, then the textures and sounds that its roots name, with
 * m_LoadState telling how far it has come. Answers arrive through callbacks and are kept by asset
 * name; each one is applied to whatever waits for it, and the load is complete when nothing waits
 * any more. A preset comes later, by a separate request, and needs the loaded scene because its
 * copy is moved there. Clear must run before the loader is used for another ground, since
 * LoadAsync keeps old answers and waiting requests.
 */
#include "hunt/ground/loaderMap.h"

#include "assets/AssetBundleEtcData.h"
#include "assets/AssetManager.h"
#include "core/CommonDefine.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/base/Random.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"
#include "hunt/ground/BasePreset.h"

namespace archery {

void loaderMap::LoadAsync(const std::string& map_asset, bool is_direct_load, std::vector<Ref<Light>>* list) {
    m_LoadState = LoadState::Null;
    m_progress = 0;
    m_loadedScene.clear();
    m_assetname = map_asset;
    m_listLight = list;
    m_isDirectLoad = is_direct_load;
    // Complete without a scene is what IsLoadFailed reports, so an empty name ends as a failure
    // instead of waiting forever.
    if (map_asset.empty()) m_LoadState = LoadState::Complete;
    if (map_asset.empty() || is_direct_load) return;
    ResourceManager::LoadVolatileAssetBundle(map_asset, AssetEnum::Map, SaveFlag::Global,
                                             {this, &loaderMap::OnSceneLoadComplete});
    AssetManager::Instance()->AttachProgressState(false, map_asset, {this, &loaderMap::OnSceneProgress});
}

bool loaderMap::IsLoadComplete() {
    // The flag is taken down as it is read, so later calls only report the state.
    if (std::exchange(m_isDirectLoad, false)) {
        if (const auto document = resources().load<ObjectDocument>("Scene/" + m_assetname))
            world().addScene(m_assetname, *document);
        // Also called if the document is missing: the scene then has no roots, and the load ends
        // as failed.
        OnSceneLoadComplete(false, std::string(m_assetname), AssetEnum::Map, {});
    }
    return m_LoadState == LoadState::Complete;
}

bool loaderMap::IsLoadFailed() const {
    return m_LoadState == LoadState::Complete && m_loadedScene.empty();
}

float loaderMap::GetProgress() const {
    // Only the scene is measured. While its textures and sounds are still on the way, the result
    // is already 1.
    return m_LoadState == LoadState::Null ? m_progress : 1;
}

void loaderMap::OnSceneLoadComplete(bool is_default, const std::string& scene_name, AssetEnum, const AssetObject&) {
    // An empty m_assetname means that Clear has run since the request.
    if (is_default || m_assetname.empty()) return;
    const std::vector<SceneObject*> roots = world().roots(scene_name);
    if (roots.empty()) {
        m_LoadState = LoadState::Complete;
        return;
    }
    m_loadedScene = scene_name;
    m_listMapMaterials.clear();
    m_listLoadingData.clear();
    SceneObject* holder = nullptr;
    for (SceneObject* root : roots) {
        // Only the first root with this component supplies the textures and sounds; lights are
        // collected from all roots.
        if (!holder && root->getComponent<AssetBundleEtcData>()) holder = root;
        if (!m_listLight) continue;
        for (Light* light : root->getComponentsInChildren<Light>(true))
            if (light->type == LightType::Directional) m_listLight->push_back(light);
    }
    if (holder) {
        const AssetLoaderData data = AssetLoaderData::Take(*holder, m_listMapMaterials);
        requestTextures(data.basetex);
        requestSound(data.bgm, true);
        requestSound(data.amb, false);
    }
    // Set only after all requests are listed. An answer that arrives during the requests finds the
    // state Null and cannot complete the load too early. The check that follows is needed if
    // nothing was requested or every answer is already here.
    m_LoadState = LoadState::WaitLoading;
    CheckCompleted();
}

// --- textures and sounds ---

void loaderMap::requestTextures(const std::map<std::string, AssetLoaderData::Textures>& basetex) {
    // Turned round from material to texture, so that a shared texture is requested once. If
    // materials A and B both use texture T, the result is one request with two targets.
    std::map<std::string, loadData> byTexture;
    for (const auto& [material, textures] : basetex)
        for (const auto& [property, texture] : textures) byTexture[texture].targets.emplace_back(material, property);
    for (auto& [texture, data] : byTexture) {
        data.name = AssetManager::Instance()->FindFullAssetNameFromLookup(texture, ResourceManager::PrefixMapTexture);
        request(std::move(data), AssetEnum::MapTex);
    }
}

void loaderMap::requestSound(const std::string& name, bool is_bgm) {
    request({AssetManager::Instance()->FindFullAssetNameFromLookup(name, ""), {}, is_bgm}, AssetEnum::MapAmbientSnd);
}

void loaderMap::request(loadData data, AssetEnum type) {
    const std::string name = data.name;
    if (name.empty()) return;
    // Listed before the request goes out, so that an immediate answer finds its entry.
    m_listLoadingData.emplace_back(type, std::move(data));
    // A known answer is not requested again, and no callback follows for it. The caller must
    // therefore run CheckCompleted afterwards to have it applied.
    if (!m_dicObjects.contains(name))
        ResourceManager::LoadVolatileAssetBundle(name, type, SaveFlag::Global, {this, &loaderMap::OnLoadedMapObject});
}

void loaderMap::OnLoadedMapObject(bool is_default, const std::string& name, AssetEnum, const AssetObject& obj) {
    if (is_default) return;
    m_dicObjects.emplace(name, obj);
    CheckCompleted();
}

// An asset that failed counts as answered, too, so that the ground does not wait for it.
void loaderMap::CheckCompleted() {
    // One answer serves every entry that waits for its name, for example the same clip as music
    // and as ambience. Applied entries leave the list, so nothing is set twice.
    std::erase_if(m_listLoadingData, [this](const auto& waiting) {
        const auto answer = m_dicObjects.find(waiting.second.name);
        if (answer == m_dicObjects.end()) return false;
        apply(waiting.second, answer->second);
        return true;
    });
    // Textures of a preset that are requested after completion do not take the state back; they
    // are applied as they arrive.
    if (m_listLoadingData.empty() && m_LoadState == LoadState::WaitLoading) m_LoadState = LoadState::Complete;
}

// The type of the asset decides what happens. An answer with neither a texture nor a clip changes
// nothing.
void loaderMap::apply(const loadData& data, const AssetObject& obj) {
    if (const auto texture = obj.as<Texture>())
        for (const auto& [material, property] : data.targets)
            setTexture(m_listMapMaterials, material, property, texture);
    if (const auto clip = obj.as<AudioClip>()) (data.is_bgm ? m_clipBGM : m_clipAmb) = clip;
}

std::shared_ptr<AudioClip> loaderMap::GetLoadedBGMClip(bool is_bgm) const {
    return is_bgm ? m_clipBGM : m_clipAmb;
}

// --- presets ---

static int presetNumber(const CRefStage& stage, bool is_tutorial) {
    // The workbench's choice comes before the tutorial's. The random range excludes its upper
    // bound: a PresetMaxCount of 3 gives 1, 2 or 3.
    if (loaderMap::s_chosenPreset) return loaderMap::s_chosenPreset;
    if (is_tutorial) return DataManager::Instance().GetTutorialConfig<int32_t>("1stSingleGame_AnimalPreset");
    return randomRange(1, stage.PresetMaxCount + 1);
}

void loaderMap::LoadPreset(const delegatePresetCallback& callback, const CRefStage* stage_info, bool is_tutorial) {
    // Answers at once, before any earlier request is cancelled.
    if (!stage_info) return callback("", nullptr);
    cancelPreset();
    const std::string bundle = std::string(stage_info->MapAssetName) + std::string(CommonDefine::PresetTail);
    m_callbackPreset = callback;
    // Must be set before the request, in case the answer comes immediately.
    m_isPresetAwaited = true;
    // The name has the form bundle^asset: for bundle "B" and preset 2 it is "B^B2".
    // OnCallbackGameObject compares the answer with it.
    m_targetPresetName = bundle + "^" + bundle + std::to_string(presetNumber(*stage_info, is_tutorial));
    ResourceManager::LoadVolatileAssetBundle(std::string(m_targetPresetName), AssetEnum::Preset, SaveFlag::Global,
                                             {this, &loaderMap::OnCallbackGameObject});
}

void loaderMap::OnCallbackGameObject(bool is_default, const std::string& name, AssetEnum, const AssetObject& obj) {
    // Ignores the answer to an earlier request for another preset.
    if (is_default || name != m_targetPresetName) return;
    m_isPresetAwaited = false;
    BasePreset* preset = nullptr;
    // If the asset failed, has no BasePreset or there is no scene to hold it, the callback still
    // runs, with null, so that the caller can stop waiting.
    if (obj.object && !m_loadedScene.empty() && obj.object->getComponent<BasePreset>()) {
        SceneObject* copy = SceneObject::instantiate(*obj.object);
        world().moveToScene(*copy, m_loadedScene);
        // The copy gets a neutral transform and is switched on, whatever the asset was stored
        // with.
        copy->setLocalPosition(Vec3(0));
        copy->setLocalRotation(Quat(1, 0, 0, 0));
        copy->setLocalScale(Vec3(1));
        copy->setActive(true);
        preset = copy->getComponent<BasePreset>();
        requestTextures(AssetLoaderData::Take(*copy, m_listMapMaterials).basetex);
        // Applies textures that the ground has already loaded, since no callback will come for
        // them.
        CheckCompleted();
    }
    m_callbackPreset(std::string(name), preset);
}

void loaderMap::cancelPreset() {
    if (std::exchange(m_isPresetAwaited, false))
        ResourceManager::AssetBundleCancelReserve(m_targetPresetName, AssetEnum::Preset,
                                                  {this, &loaderMap::OnCallbackGameObject});
}

void loaderMap::Clear() {
    // A name in the state Null means that the scene itself has not been answered yet.
    if (m_LoadState == LoadState::Null && !m_assetname.empty()) {
        AssetManager::Instance()->DetachProgressState(m_assetname, {this, &loaderMap::OnSceneProgress});
        ResourceManager::AssetBundleCancelReserve(m_assetname, AssetEnum::Map, {this, &loaderMap::OnSceneLoadComplete});
    }
    cancelPreset();
    // The cancellations need the names, so the lists are emptied only afterwards.
    for (const auto& [type, waiting] : m_listLoadingData)
        ResourceManager::AssetBundleCancelReserve(waiting.name, type, {this, &loaderMap::OnLoadedMapObject});
    m_LoadState = LoadState::Null;
    m_assetname.clear();
    m_isDirectLoad = false;
    m_loadedScene.clear();
    m_listLight = nullptr;
    m_clipBGM = m_clipAmb = nullptr;
    m_callbackPreset = {};
    m_targetPresetName.clear();
    m_listLoadingData.clear();
    m_dicObjects.clear();
    m_listMapMaterials.clear();
}

}  // namespace archery
