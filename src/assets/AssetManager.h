#pragma once

// Knows every asset bundle that the client may use: from the list shipped with the game, and from the
// newer one of the content host once that has arrived. Fetches bundles, takes assets out of them and hands
// each asset to everybody who waits for it.
//
// Answers may arrive inside the call that asks. A bundle that cannot be had answers with no asset.
//
// A full name is "bundle^Asset", "base@Asset" (a bundle of that whole name, which needs the bundle
// "base") or a plain name. Bundle names are lower case, asset names are kept as they are.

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

// Why a bundle stays loaded; several may be joined.
struct SaveFlag {
    enum : int {
        None = 0,
        Global = 1,  // until everything is cleared
        Ingame = 2,  // until the round ends
        Caching = 4  // only fetched, for later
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

    // The folder of the files shipped for every platform, or for this one.
    static engine::fs::path GetStreamingAssetResourceFolder(bool isCommonOS);

    void LoadAssetList(bool isAttached, std::string_view data);
    void LoadSkipAssetsList();
    void LoadLookupTable();  // after the lists have changed
    void UseShippedOnly();   // for scenes without a server: every bundle comes from the shipped files

    const AssetVersions::Map& GetActivatedAssetData() const;
    int GetAssetVersion(const std::string& bundleName) const;  // -1 for an unknown bundle
    std::string GetAssetHash(const std::string& bundleName) const;
    const AssetVersionData* GetVersionData(const std::string& bundleName) const;
    bool IsLoadFromAttached(const std::string& bundleName) const;  // its shipped file is the current one

    // The full name of an asset whose bundle the caller does not know. Where several bundles hold it,
    // the first whose key contains the prefix is meant. Find... gives "" for an unknown asset, Get...
    // its name.
    std::string FindFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const;
    std::string GetFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const;

    // False when the name lacks its bundle or its asset.
    static bool GetBundleNames(const std::string& name, std::string& bundleName, std::string& resName,
                               std::string& baseBundleName);
    static std::string GetBundleFileName(const std::string& name);

    // --- requests ---
    // `load_first` goes before all that wait; with `parse_attached_script` objects get their component data.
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
    // The scene stands beside what is there, named like its file, for as long as its bundle stays loaded.
    void LoadScene(const std::string& name, int save_type, const delegateSceneLoading& callback, bool use_async_load,
                   bool load_first, bool parse_attached_script, const delegateProgress& progress = {});
    void LoadScriptInfo(const std::string& name, int save_type, const delegateTextLoading& callback,
                        bool use_async_load, bool load_first, const delegateProgress& progress = {});
    void LoadMaterial(const std::string& name, int save_type, const delegateMaterialLoading& callback, bool load_first,
                      bool use_async_load, const delegateProgress& progress = {});

    // Takes one request back, with the callback that it gave.
    template <class... Args>
    void CancelReserve(const std::string& name, const Delegate<Args...>& callback,
                       const delegateProgress& progress = {});

    // The asset if its bundle is loaded: GetLoadedData<Texture>(...), or SceneObject for the original of a
    // template. With `get_cloned` it is the one with component data.
    template <class T>
    auto GetLoadedData(const std::string& name, int save_flag, bool get_cloned = false) {
        const AssetObject found = FindLoaded(typeid(T), name, save_flag, get_cloned);
        if constexpr (std::is_same_v<T, SceneObject>)
            return found.object.get();
        else
            return found.as<T>();
    }

    // --- fetching ---
    // Where a bundle comes from: a file or an address; "" for an unknown one.
    std::string GetBundlePath(const std::string& bundleName) const;
    bool IsPreCached(const std::string& name) const;      // it was fetched before
    bool IsLoadFromLocal(const std::string& name) const;  // that, or shipped: no host is needed
    bool IsCached(const std::vector<std::string>& names) const;
    // Downloads that only fill the cache wait.
    void SetPauseCaching(bool set_pause);
    // Fills the cache: the first stages up to the one after `unlock_stage_id`, then all but later stages.
    bool PreCachedAssets(int unlock_stage_id);
    bool GetMapAssetsToLoad(int stage_id, std::vector<std::string>& first, std::vector<std::string>& rest) const;
    std::vector<std::string> SetCachingMapAssets(int stage_id);
    bool GetAvailableStage(int stageID, bool isPreCache) const;
    // Loads what the built-in text "preloadasset" names, and fetches the others.
    void PreloadAssetData(int save_flag, const std::vector<std::string>& list_to_preload);
    // Listens to a download that waits or is on its way; false when there is none.
    bool AttachProgressState(bool isPreCached, const std::string& name, const delegateProgress& progress);
    void DetachProgressState(const std::string& name, const delegateProgress& progress);

    // --- clearing; nobody who waits is called ---
    void ClearIngameAssets();                                         // a round ended
    void ClearAssets();                                               // all bundles, downloads and requests
    void ClearAssets(const std::vector<std::string>& bundlesToKeep);  // all others
    void Clear();                                                     // both; the lists stay
    // The bundles of these assets, and those that were preloaded.
    std::vector<std::string> GetBundleListsToPass(const std::vector<std::string>& assets) const;

    static bool IsExistFlag(int target, std::initializer_list<int> flags) {  // any of them
        return std::ranges::any_of(flags, [target](int flag) { return (target & flag) != 0; });
    }
    static int DeleteFlag(int target, int flag) { return target & ~flag; }

    std::string m_assetBaseUrl;  // of the bundles on the content host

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
    void OnBundleFetched(const DownloadData& data, std::shared_ptr<AssetBundle> bundle);  // none when it failed
    AssetObject FindLoaded(std::type_index type, const std::string& name, int save_flag, bool get_cloned);
    AssetbundleData* FindBundle(Bundles& bundles, const std::string& name) const;  // of the version in force
    AssetObject CheckParsingScript(const std::string& bundle, const std::string& res_name, const AssetObject& asset);

    AssetVersions::Map m_dicAttachedAssetData;
    AssetVersions::Map m_dicAssetData;
    std::map<std::string, std::vector<std::string>> m_dicLookupTable;  // bundle keys by asset name
    std::vector<std::string> m_listSkipAssets;                         // never taken from the shipped files
    std::vector<std::string> m_listPreloadAssets;                      // bundles

    std::unique_ptr<BundleDownloads> m_downloads;
    std::unique_ptr<BundleLoads> m_loads;
    Bundles m_dicLoadedAssetBundles;
    Bundles m_dicSourceAssetBundles;  // what "base@..." names need
};

}  // namespace archery
