#pragma once

// Manages the asset bundles of one list: the list shipped with the game or, once it has been downloaded, the newer one
// of the content host. Downloads bundles, loads their assets, and passes these to all waiting callbacks.
//
// Callbacks may run before the requesting function returns. When a bundle is not available, they get no asset.
//
// A full name is "bundle^Asset", "Asset" (in the bundle "asset") or "base@Asset" (in the bundle "base@asset", which
// needs the bundle "base"). Bundle names are lower case, asset names keep their case.

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "assets/AssetCallbacks.h"
#include "assets/AssetObject.h"
#include "assets/AssetVersions.h"
#include "core/MonoSingleton.h"
#include "engine/base/Files.h"

namespace archery {

// Why a bundle stays loaded; flags can be combined.
struct SaveFlag {
    enum : int {
        None = 0,
        Global = 1,  // until everything is cleared
        Ingame = 2,  // until the round ends
        Caching = 4  // only downloaded into the cache
    };
};

class AssetbundleData;
class AssetBundle;
class BundleDownloads;
class BundleLoads;
struct DownloadData;

class AssetManager : public MonoSingleton<AssetManager> {
public:
    static constexpr const char* SKIPLIST_FILENAME = "skipassets";
    static constexpr const char* PRELOADLIST_FILENAME = "preloadasset";

    AssetManager();
    ~AssetManager() override;
    void OnAwake() override;

    // The folder of the shipped files: with `isCommonOS` those for all platforms, else those for this platform.
    static engine::fs::path GetStreamingAssetResourceFolder(bool isCommonOS);

    void LoadAssetList(bool isAttached, std::string_view data);
    void LoadSkipAssetsList();
    void LoadLookupTable();  // call it after the lists have changed
    void UseShippedOnly();   // for scenes without a server: every bundle comes from the shipped files

    const AssetVersions::Map& GetActivatedAssetData() const;
    int GetAssetVersion(const std::string& bundleName) const;  // -1 for an unknown bundle
    std::string GetAssetHash(const std::string& bundleName) const;
    const AssetVersionData* GetVersionData(const std::string& bundleName) const;
    bool IsLoadFromAttached(const std::string& bundleName) const;  // its shipped file is up to date

    // Return the full name of an asset whose bundle the caller does not know. If several bundles contain the asset, the
    // first one whose key contains `prefix` is used, or else the first of all. For an unknown asset, Find... returns
    // "", Get... `name`.
    std::string FindFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const;
    std::string GetFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const;

    // Returns false when the bundle or the asset is missing in the name.
    static bool GetBundleNames(const std::string& name, std::string& bundleName, std::string& resName,
                               std::string& baseBundleName);
    static std::string GetBundleFileName(const std::string& name);

    // --- requests ---
    // With `load_first`, a request goes before all others. With `parse_attached_script`, objects get component data.
    void LoadImage(const std::string& name, int save_type, const delegateImageLoading& callback, bool load_first,
                   bool use_async_load, const delegateProgress& progress = {});
    void LoadGameObject(const std::string& name, int save_type, const delegateGameObjectLoading& callback,
                        bool parse_attached_script, bool load_first, bool use_async_load,
                        const delegateProgress& progress = {});
    void LoadSound(const std::string& name, int save_type, const delegateSoundLoading& callback, bool load_first,
                   const delegateProgress& progress = {});
    void LoadAni(const std::string& name, int save_type, const delegateAniLoading& callback, bool load_first,
                 const delegateProgress& progress = {});
    void LoadAtlas(const std::string& name, int save_type, const delegateAtlasLoading& callback, bool load_first,
                   bool use_async_load, const delegateProgress& progress = {});
    // Adds the scene to the current ones, named like its file. It stays until its bundle is unloaded.
    void LoadScene(const std::string& name, int save_type, const delegateSceneLoading& callback, bool use_async_load,
                   bool load_first, bool parse_attached_script, const delegateProgress& progress = {});
    void LoadScriptInfo(const std::string& name, int save_type, const delegateTextLoading& callback,
                        bool use_async_load, bool load_first, const delegateProgress& progress = {});
    void LoadMaterial(const std::string& name, int save_type, const delegateMaterialLoading& callback, bool load_first,
                      bool use_async_load, const delegateProgress& progress = {});

    // Cancels the request that was made with this callback.
    template <class... Args>
    void CancelReserve(const std::string& name, const Delegate<Args...>& callback,
                       const delegateProgress& progress = {});

    // Returns the asset if its bundle is loaded, for example GetLoadedData<Texture>(...). For SceneObject, returns the
    // original of a template or, with `get_cloned`, the copy that has its component data.
    template <class T>
    auto GetLoadedData(const std::string& name, int save_flag, bool get_cloned = false) {
        const AssetObject found = FindLoaded(typeid(T), name, save_flag, get_cloned);
        if constexpr (std::is_same_v<T, SceneObject>)
            return found.object.get();
        else
            return found.as<T>();
    }

    // --- fetching ---
    // Returns the file or URL from which a bundle is loaded, or "" for an unknown bundle.
    std::string GetBundlePath(const std::string& bundleName) const;
    bool IsPreCached(const std::string& name) const;      // its bundle is in the cache
    bool IsLoadFromLocal(const std::string& name) const;  // cached or shipped: no download is needed
    bool IsCached(const std::vector<std::string>& names) const;
    // Pauses or resumes the downloads that only fill the cache.
    void SetPauseCaching(bool set_pause);
    // Fills the cache: first with the stages up to the one after `unlock_stage_id`, then with all but later stages.
    bool PreCachedAssets(int unlock_stage_id);
    bool GetMapAssetsToLoad(int stage_id, std::vector<std::string>& first, std::vector<std::string>& rest) const;
    std::vector<std::string> SetCachingMapAssets(int stage_id);
    bool GetAvailableStage(int stageID, bool isPreCache) const;
    // Loads the bundles that the built-in text "preloadasset" lists, and downloads those of `list_to_preload`.
    void PreloadAssetData(int save_flag, const std::vector<std::string>& list_to_preload);
    // Adds a progress callback to a waiting or running download. Returns false when there is none.
    bool AttachProgressState(bool isPreCached, const std::string& name, const delegateProgress& progress);
    void DetachProgressState(const std::string& name, const delegateProgress& progress);

    // --- clearing; waiting callbacks are not called ---
    void ClearIngameAssets();                                         // at the end of a round
    void ClearAssets();                                               // all bundles, downloads and requests
    void ClearAssets(const std::vector<std::string>& bundlesToKeep);  // all except these bundles
    void Clear();                                                     // the first two; the bundle lists stay
    // The bundles of these assets, and those that were preloaded.
    std::vector<std::string> GetBundleListsToPass(const std::vector<std::string>& assets) const;

    static bool IsExistFlag(int target, std::initializer_list<int> flags) {  // true when any of them is set
        return std::ranges::any_of(flags, [target](int flag) { return (target & flag) != 0; });
    }
    static int DeleteFlag(int target, int flag) { return target & ~flag; }

    std::string m_assetBaseUrl;  // URL of the bundles on the content host

private:
    friend class BundleDownloads;
    friend class BundleLoads;
    using Bundles = std::map<std::string, AssetbundleData>;

    template <class Callback>
    void Request(const std::string& name, int save_type, const Callback& callback, bool use_async_load, bool load_first,
                 bool parse_attached_script, const delegateProgress& progress);
    template <class Callback>
    void AddToDownload(const std::string& name, int save_type, const Callback& callback, bool use_async_load,
                       bool load_first, bool parse_attached_script, const delegateProgress& progress);
    bool ProcessDownLoad(const std::string& bundle_name, const std::string& base_bundle_name, int save_type,
                         bool load_first, bool parse_attached_script, const delegateProgress& progress = {});
    std::string GetBundleAddress(const AssetVersionData& record) const;  // on the content host
    void AddBaseBundle(const std::string& name, int save_type, bool load_first, const delegateProgress& progress);
    void OnBundleFetched(const DownloadData& data, std::shared_ptr<AssetBundle> bundle);  // null: it failed
    AssetObject FindLoaded(std::type_index type, const std::string& name, int save_flag, bool get_cloned);
    AssetbundleData* FindBundle(Bundles& bundles, const std::string& name) const;  // only in its current version
    AssetObject CheckParsingScript(const std::string& bundle, const std::string& res_name, const AssetObject& asset);

    AssetVersions::Map m_dicAttachedAssetData;
    AssetVersions::Map m_dicAssetData;
    std::map<std::string, std::vector<std::string>> m_dicLookupTable;  // bundle keys by asset name
    std::vector<std::string> m_listSkipAssets;                         // never taken from the shipped files
    std::vector<std::string> m_listPreloadAssets;                      // names of bundles

    std::unique_ptr<BundleDownloads> m_downloads;
    std::unique_ptr<BundleLoads> m_loads;
    Bundles m_dicLoadedAssetBundles;
    Bundles m_dicSourceAssetBundles;  // bundles that "base@..." names need
};

}  // namespace archery
