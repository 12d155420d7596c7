/*
 * Hands out assets from two sources. Built-in ones are loaded on the spot by Load and remembered
 * by path. Assets in bundles go through a Request, filed under the full asset name in one of two
 * maps, which collects callbacks until the load ends. LoadAssetData starts the load with a static
 * handler for the asset's kind; the handlers all lead to OnCompleteAssetBundleLoad, which
 * completes the requests of that name in both maps. Callbacks may run before the requesting call
 * returns, and they may request again or clear the maps, so entries or members are moved or copied
 * out first.
 */
#include "assets/ResourceManager.h"

#include "assets/AssetManager.h"
#include "assets/AssetType.h"
#include "assets/VersionManager.h"
#include "core/CommonDefine.h"
#include "core/Session.h"
#include "engine/animation/AnimatorController.h"
#include "engine/base/Singleton.h"
#include "engine/object/World.h"

namespace archery {

// A request for an asset of a bundle, and the asset once it is loaded.
struct ResourceManager::Request {
    std::string m_Name;
    AssetEnum m_AssetBundleType;
    std::string m_DefaultName;  // built-in replacement for a missing asset
    std::string m_ReturnName;   // passed to the callbacks instead of the full name
    bool m_isDefault = true;    // there is no final answer yet
    AssetObject m_Obj;
    DelegateList<bool, const std::string&, AssetEnum, const AssetObject&> m_CallBack;

    Request(std::string name, AssetEnum type, std::string defaultName, std::string returnName)
        : m_Name(std::move(name)),
          m_AssetBundleType(type),
          m_DefaultName(std::move(defaultName)),
          m_ReturnName(std::move(returnName)) {}

    const std::string& ReplyName() const { return m_ReturnName.empty() ? m_Name : m_ReturnName; }

    void Complete(const AssetObject& obj) {
        // The replacement is loaded only when the asset is missing and a default name was given.
        // Then m_Obj holds the replacement while m_isDefault stays true, so the next
        // AssetBundleLoad starts a new load instead of answering with it.
        m_Obj = obj || m_DefaultName.empty() ? obj : Load(m_DefaultName, true);
        m_isDefault = !obj;  // with a replacement, later requests try again
        Answer();
    }
    // The callbacks may make new requests or clear everything, so no member is used once the first one runs.
    void Answer() {
        // Emptying the list first means that each callback is called once, and that callbacks
        // added during the calls wait for the next answer.
        const auto callbacks = std::exchange(m_CallBack, {});
        const std::string name = ReplyName();
        const AssetObject obj = m_Obj;
        // The first argument is false for the replacement too: it marks the answer as final, not
        // the object as the requested one.
        callbacks(false, name, m_AssetBundleType, obj);
    }
};

struct ResourceManager::State : Singleton<State>, private Tracked {
    // Logging out drops the requests that are still waiting, and their callbacks are not called.
    State() { Session::OnLogout.add(this, Clear); }

    // Built-in assets by path. Only assets that were found are entered.
    std::map<std::string, AssetObject> m_LoadObjects;
    std::map<std::string, Request> m_AssetBundleLoadObject;          // kept for later requests
    std::map<std::string, Request> m_VolatileAssetBundleLoadObject;  // removed when they are answered
};

ResourceManager::State& ResourceManager::state() {
    return State::Instance();
}

// --- built-in assets ---

template <class T>
static std::shared_ptr<T> builtIn(std::string_view folder, const std::string& name) {
    // Saving makes repeated calls for the same name come from m_LoadObjects. The result is null
    // when the asset is missing or has another type.
    return ResourceManager::Load(std::string(folder) + "/" + name, true).as<T>();
}
static SceneObject* builtInObject(std::string_view folder, const std::string& name) {
    // This is the stored original, not a copy. Instantiate it before changing it, as
    // GetArrowInstantiate does.
    return ResourceManager::Load(std::string(folder) + "/" + name, true).object.get();
}

AssetObject ResourceManager::Load(const std::string& path, bool save) {
    if (path.empty()) return {};
    // An entry whose asset no longer exists counts as unknown; it is loaded again and overwritten
    // below. A stored asset is also returned when save is false.
    if (const auto known = state().m_LoadObjects.find(path); known != state().m_LoadObjects.end() && known->second)
        return known->second;
    // The path is tried as an object prototype first, and only then as any other kind of asset.
    AssetObject found = world().prototype(AssetStore::Reference{&resources(), path});
    if (!found) found = resources().load<Asset>(path);
    if (found && save) state().m_LoadObjects[path] = found;
    return found;
}

TexturePointer ResourceManager::LoadTexture(const std::string& path) {
    return Load(path, true).as<Texture>();
}

TexturePointer ResourceManager::GetFlag(const std::string& flag) {
    // With flags disabled, or without a picture for this flag, the default flag is used.
    const TexturePointer own = CommonDefine::IsFlagEnable ? LoadTexture(CommonDefine::FlagPath(flag)) : nullptr;
    return own ? own : LoadTexture(std::string(CommonDefine::DefaultFlagPath));
}
TexturePointer ResourceManager::GetCharacterIcon(const std::string& name) {
    return builtIn<Texture>(CommonDefine::CharacterIconPath, name);
}
TexturePointer ResourceManager::GetEquipCardBackImage(const std::string& name) {
    return builtIn<Texture>(CommonDefine::CardBackgroundPath, name);
}
TexturePointer ResourceManager::GetRankingWinpointDivisionIcon(const std::string& name) {
    return builtIn<Texture>(CommonDefine::Ranking_WinpointDivisionIconPath, name);
}
TexturePointer ResourceManager::GetRankIcon(const std::string& name) {
    return builtIn<Texture>(CommonDefine::Ranking_RankIconPath, name);
}
TexturePointer ResourceManager::GetQuestIcon(const std::string& name) {
    return builtIn<Texture>(CommonDefine::QuestPath, name);
}
TexturePointer ResourceManager::GetClanIcon(int /*markID*/) {
    return nullptr;
}

SceneObject* ResourceManager::GetCharacter(const std::string& name) {
    return builtInObject(CommonDefine::CharacterPath, name);
}
SceneObject* ResourceManager::GetBow(const std::string& name) {
    return builtInObject(CommonDefine::BowModelPath, name);
}
SceneObject* ResourceManager::GetArrow(const std::string& name) {
    return builtInObject(CommonDefine::BowModelPath, name);
}
SceneObject* ResourceManager::GetPreset(const std::string& name, int index) {
    // Each preset has its own folder that repeats its name: "A" with index 2 is looked up as A/A2
    // below the preset path.
    return builtInObject(CommonDefine::PresetPath, name + "/" + name + std::to_string(index));
}
std::shared_ptr<AnimatorController> ResourceManager::GetCharacterAnimator(const std::string& name) {
    return builtIn<AnimatorController>(CommonDefine::AnimatorPath, name);
}
std::shared_ptr<AnimatorController> ResourceManager::GetBowAnimator() {
    return builtIn<AnimatorController>(CommonDefine::AnimatorPath, "Bow");
}

SceneObject* ResourceManager::GetArrowInstantiate(SceneObject* parent, const std::string& name) {
    const SceneObject* original = GetArrow(name);
    if (!original) return nullptr;
    SceneObject* arrow = SceneObject::instantiate(*original, parent);
    // The copy starts with the original's own placement, so position, rotation and scale are set
    // anew relative to the parent.
    arrow->setLocalPosition(Vec3(0));
    arrow->setLocalRotation(Quat(1, 0, 0, 0));
    arrow->setLocalScale(Vec3(1));
    return arrow;
}
SceneObject* ResourceManager::GetArrowInstantiate(const std::string& name) {
    SceneObject* arrow = GetArrowInstantiate(nullptr, name);
    // This one has no parent and stays inactive until the caller activates it.
    if (arrow) arrow->setActive(false);
    return arrow;
}

template <class Answer>
static void answerAtOnce(std::string_view folder, const std::string& name, std::string_view defaultPath,
                         const Answer& answer) {
    // The answer is given before the function returns, which is why the callers' lambdas may
    // capture their parameters by reference. A missing asset is reported with true and the default
    // picture.
    const AssetObject found = ResourceManager::Load(std::string(folder) + "/" + name, true);
    answer(!found, found ? found : AssetObject(ResourceManager::LoadTexture(std::string(defaultPath))));
}

void ResourceManager::GetBowIcon(const std::string& name, const delegateAssetLoading& callback) {
    answerAtOnce(CommonDefine::BowIconPath, name, CommonDefine::DefaultBowIcon,
                 [&](bool isDefault, const AssetObject& icon) { callback(isDefault, name, AssetEnum::None, icon); });
}
void ResourceManager::GetRewardIcon(const std::string& name, const delegateAssetLoading& callback) {
    answerAtOnce(CommonDefine::RewardPath, name, CommonDefine::DefaultIcon,
                 [&](bool isDefault, const AssetObject& icon) { callback(isDefault, name, AssetEnum::None, icon); });
}
void ResourceManager::GetChestIcon(const std::string& name, const delegateAssetLoading& callback) {
    answerAtOnce(CommonDefine::ChestPath, name, CommonDefine::DefaultIcon,
                 [&](bool isDefault, const AssetObject& icon) { callback(isDefault, name, AssetEnum::None, icon); });
}
void ResourceManager::GetOfferImage(const std::string& name, const delegateOfferImage& callback) {
    answerAtOnce(CommonDefine::OfferPath, name, CommonDefine::DefaultIcon,
                 [&](bool isDefault, const AssetObject& image) { callback(isDefault, name, image); });
}

// --- pictures in bundles ---

void ResourceManager::GetAnimalIcon(const std::string& name, const delegateAssetLoading& callback) {
    // The last argument is the short name, so the callback gets the name that was asked for and
    // not the full asset name. If the lookup finds nothing, the empty name makes AssetBundleLoad
    // answer with the default icon at once.
    AssetBundleLoad(AssetManager::Instance()->GetFullAssetNameFromLookup(name, PrefixAnimalIcon), AssetEnum::AnimalIcon,
                    callback, false, false, std::string(CommonDefine::DefaultIcon), name);
}
void ResourceManager::GetStageIcon(const std::string& name, const delegateAssetLoading& callback) {
    AssetBundleLoad(AssetManager::Instance()->GetFullAssetNameFromLookup(name, PrefixStageIcon), AssetEnum::MapIcon,
                    callback, false, false, std::string(CommonDefine::DefaultIcon), name);
}
void ResourceManager::GetEventQuestIcon(const std::string& name, const delegateAssetLoading& callback, bool use_small) {
    const std::string fullName = AssetManager::Instance()->GetFullAssetNameFromLookup(name, PrefixEventQuestBanner);
    // An empty name has to stay empty: with "Small" appended it would no longer take the immediate
    // way to the default picture. Otherwise the small picture is an asset of its own, so "x/y"
    // becomes "x/ySmall" and has a separate request.
    AssetBundleLoad(
        fullName.empty() || !use_small ? fullName : fullName + "Small", AssetEnum::EventQuestBanner, callback, false,
        false, std::string(use_small ? CommonDefine::DefaultEventQuestIconSmall : CommonDefine::DefaultEventQuestIcon),
        name);
}

// --- any asset of a bundle ---

void ResourceManager::AssetBundleLoad(const std::string& name, AssetEnum type, const delegateAssetLoading& callback,
                                      bool is_first, bool parse_attached_script, const std::string& defaultID,
                                      const std::string& return_name) {
    if (name.empty()) {
        // Without a default there is nothing to hand out, and the callback is not called.
        if (callback && !defaultID.empty()) callback(true, return_name, type, Load(defaultID, true));
        return;
    }
    // An existing entry keeps the type, default and return name of its first request; those passed
    // by later calls for the same name have no effect.
    Request& request =
        state().m_AssetBundleLoadObject.try_emplace(name, name, type, defaultID, return_name).first->second;
    request.m_CallBack.add(callback);
    // The asset is already there, so the callback runs before this function returns. The test of
    // m_Obj also catches an asset that has been destroyed since.
    if (!request.m_isDefault && request.m_Obj) return request.Answer();
    request.m_isDefault = true;  // also when the asset was destroyed in the meantime
    LoadAssetData(name, type, SaveFlag::Global, is_first, parse_attached_script);
}

void ResourceManager::LoadVolatileAssetBundle(const std::string& name, AssetEnum type, int save_type,
                                              const delegateAssetLoading& callback, bool parse_attached_script,
                                              const std::string& defaultID, const std::string& return_name) {
    const auto [at, isNew] =
        state().m_VolatileAssetBundleLoadObject.try_emplace(name, name, type, defaultID, return_name);
    Request& request = at->second;
    // A callback that already waits for this asset is not added twice.
    if (isNew || !request.m_CallBack.hasCopyOf(callback)) request.m_CallBack.add(callback);
    // Only the first request starts a load. Later ones get a provisional answer now, marked with
    // true and without an asset, and the final one when the load ends. The name is copied because
    // the callback may remove the request.
    if (isNew)
        LoadAssetData(name, type, save_type, true, parse_attached_script);
    else
        callback(true, std::string(request.ReplyName()), request.m_AssetBundleType, {});
}

void ResourceManager::LoadAssetData(const std::string& name, AssetEnum type, int save_flag, bool load_first,
                                    bool parse_attached_script) {
    AssetManager& assets = *AssetManager::Instance();
    std::string bundle, asset, base;
    // A name that cannot be split ends as a failed load, so the waiting callbacks still get an
    // answer. The parts themselves are not needed here, as the loaders take the full name.
    if (!AssetManager::GetBundleNames(name, bundle, asset, base)) return OnCompleteAssetBundleLoad(name, {});
    switch (AssetType::GetType(type)) {
        case AssetType::Kind::Object:
            // The handlers are static and carry no request; on completion the name alone leads
            // back to the entries in the maps.
            return assets.LoadGameObject(name, save_flag, &OnCompleteObjectLoad, parse_attached_script, load_first,
                                         true);
        case AssetType::Kind::Texture:
            return assets.LoadImage(name, save_flag, &OnCompleteTextureLoad, load_first, true);
        case AssetType::Kind::Scene:
            return assets.LoadScene(name, save_flag, &OnCompleteSceneLoad, true, load_first, parse_attached_script);
        case AssetType::Kind::Sound:
            return assets.LoadSound(name, save_flag, &OnCompleteAssetLoadSound, load_first);
    }
}

void ResourceManager::OnCompleteAssetBundleLoad(const std::string& name, const AssetObject& obj) {
    auto& passing = state().m_VolatileAssetBundleLoadObject;
    auto& kept = state().m_AssetBundleLoadObject;
    // Removed from the map first, because a callback may request the same asset again.
    if (auto request = passing.extract(name)) request.mapped().Complete(obj);
    // Searched only now, because the callbacks above may have added or removed entries.
    const auto found = kept.find(name);
    if (found == kept.end()) return;
    // With an asset or a replacement the request stays in the map for later calls. A failure
    // without a default is taken out instead, so that nothing is kept for it.
    if (obj || !found->second.m_DefaultName.empty()) return found->second.Complete(obj);
    auto request = kept.extract(found);  // later requests try again
    request.mapped().Complete(obj);
}
void ResourceManager::OnCompleteObjectLoad(bool, const std::string& name, SceneObject* obj) {
    OnCompleteAssetBundleLoad(name, obj);
}
void ResourceManager::OnCompleteTextureLoad(bool, const std::string& name, TexturePointer texture) {
    OnCompleteAssetBundleLoad(name, texture);
}
void ResourceManager::OnCompleteSceneLoad(const std::string& name) {
    // A scene has no object to pass on. Its kept request therefore takes the same way as a missing
    // asset and, without a default name, leaves the map after the answer.
    OnCompleteAssetBundleLoad(name, {});
}
void ResourceManager::OnCompleteAssetLoadSound(const std::string& name, std::shared_ptr<AudioClip> clip) {
    OnCompleteAssetBundleLoad(name, clip);
}

void ResourceManager::AssetBundleCancelReserve(const std::string& name, AssetEnum type,
                                               const delegateAssetLoading& callback) {
    auto& passing = state().m_VolatileAssetBundleLoadObject;
    // A kept entry stays even without callbacks, since its asset can serve later requests.
    if (const auto kept = state().m_AssetBundleLoadObject.find(name); kept != state().m_AssetBundleLoadObject.end())
        kept->second.m_CallBack.remove(callback);
    if (const auto found = passing.find(name); found != passing.end()) {
        found->second.m_CallBack.remove(callback);
        // An entry without callbacks must go: LoadVolatileAssetBundle starts a load only for a new
        // entry, so the next request would otherwise wait for a load that nobody started.
        if (found->second.m_CallBack.empty()) passing.erase(found);
    }
    AssetManager* assets = AssetManager::Existing();
    // Without a manager there is no load to cancel.
    if (!assets) return;
    switch (AssetType::GetType(type)) {
        case AssetType::Kind::Object:
            return assets->CancelReserve(name, delegateGameObjectLoading(&OnCompleteObjectLoad));
        case AssetType::Kind::Texture:
            return assets->CancelReserve(name, delegateImageLoading(&OnCompleteTextureLoad));
        case AssetType::Kind::Scene:
            return assets->CancelReserve(name, delegateSceneLoading(&OnCompleteSceneLoad));
        case AssetType::Kind::Sound:
            return assets->CancelReserve(name, delegateSoundLoading(&OnCompleteAssetLoadSound));
    }
}

// --- the rest ---

std::optional<std::string> ResourceManager::GetCacheData() {
    return VersionManager::Instance()->ReadTables();
}

void ResourceManager::Clear() {
    state().m_LoadObjects.clear();
    state().m_AssetBundleLoadObject.clear();
    state().m_VolatileAssetBundleLoadObject.clear();
}

void ResourceManager::ClearAssets(const std::vector<std::string>& list_using_bundles) {
    // Drops the kept requests whose bundle is not in the list, together with callbacks that still
    // wait in them; an empty list drops them all. Built-in assets and volatile requests are not
    // touched.
    std::erase_if(state().m_AssetBundleLoadObject, [&](const auto& entry) {
        return std::ranges::find(list_using_bundles, AssetManager::GetBundleFileName(entry.first)) ==
               list_using_bundles.end();
    });
}

void ResourceManager::ClearOutgameAssets(const std::vector<std::string>& list_assets) {
    AssetManager& assets = *AssetManager::Instance();
    // Both steps use the same list, so the kept requests and the manager agree on which bundles
    // remain. The requests go first, which releases their hold on the assets before the manager
    // clears its own.
    const std::vector<std::string> bundlesToKeep = assets.GetBundleListsToPass(list_assets);
    ClearAssets(bundlesToKeep);
    assets.ClearAssets(bundlesToKeep);
}

}  // namespace archery
