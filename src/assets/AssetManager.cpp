/*
 * Finds the bundle behind an asset name, answers from loaded bundles where possible, and otherwise
 * queues the callback and fetches the bundle. A request passes through AddToDownload and
 * ProcessDownLoad; a finished download returns through OnBundleFetched, which stores the bundle
 * and hands it to m_loads for the waiting callbacks. The active version list decides which copy of
 * a bundle is current and whether the shipped file will do, so the lists have to be loaded before
 * requests are made. Save flags on each loaded bundle determine whether it outlives a round.
 */
#include "assets/AssetManager.h"

#include <algorithm>
#include <set>

#include "assets/AssetbundleData.h"
#include "assets/BundleCache.h"
#include "assets/BundleDownloads.h"
#include "assets/BundleLoads.h"
#include "core/AssetDefines.h"
#include "core/Session.h"
#include "data/tables/TableParser.h"
#include "data/tables/WorldTables.h"
#include "data/views/DataManager.h"
#include "engine/base/Letters.h"
#include "engine/object/Resources.h"

namespace archery {

static std::vector<std::string> split(std::string_view text, std::string_view separator) {
    std::vector<std::string> parts;
    for (Pieces pieces(text, separator); const auto part = pieces.next();) parts.emplace_back(*part);
    return parts;
}

static std::vector<std::string> linesOf(std::string text) {
    // Carriage returns go first, so that an empty line with a Windows line end really is empty and
    // gets dropped: "a\r\n\r\nb" gives "a" and "b".
    std::erase(text, '\r');
    auto lines = split(text, "\n");
    std::erase(lines, "");
    return lines;
}

AssetManager::AssetManager()
    : m_downloads(std::make_unique<BundleDownloads>(*this)), m_loads(std::make_unique<BundleLoads>(*this)) {}
// Defined here because the header only declares the two helper classes, and unique_ptr needs their
// full definitions to delete them.
AssetManager::~AssetManager() = default;

void AssetManager::OnAwake() {
    Session::OnLogout.add(this, [this] { Clear(); });
    LoadSkipAssetsList();
}

fs::path AssetManager::GetStreamingAssetResourceFolder(bool isCommonOS) {
    return isCommonOS ? AssetDefines::s_shippedFolder
                      : AssetDefines::s_shippedFolder / enumName(AssetDefines::GetOSType());
}

void AssetManager::LoadAssetList(bool isAttached, std::string_view data) {
    (isAttached ? m_dicAttachedAssetData : m_dicAssetData) = AssetVersions::Load(data);
}

void AssetManager::LoadSkipAssetsList() {
    const auto text = resources().load<TextAsset>(SKIPLIST_FILENAME);
    m_listSkipAssets = linesOf(text ? text->bytes : "");
}

void AssetManager::LoadLookupTable() {
    m_dicLookupTable.clear();
    for (const auto& [key, record] : GetActivatedAssetData()) {
        if (record.lookuptable.empty()) continue;
        // A record with the key "deer" and the table "Deer_D:Deer_N" adds "deer" under both names.
        // The order of the records decides which bundle comes first when several contain the same
        // asset.
        for (const std::string& name : split(record.lookuptable, ":")) m_dicLookupTable[name].push_back(key);
    }
}

void AssetManager::UseShippedOnly() {
    LoadAssetList(true, readFile(GetStreamingAssetResourceFolder(false) / "1.av").value_or(""));
    // IsLoadFromAttached refuses the shipped file of a bundle on the skip list, so the list must
    // be empty here. The lookup table comes last because it is built from the active list.
    m_listSkipAssets.clear();
    LoadLookupTable();
}

const AssetVersions::Map& AssetManager::GetActivatedAssetData() const {
    // The lists are not merged. Once the downloaded list has an entry, a bundle that appears only
    // in the shipped list is unknown.
    return m_dicAssetData.empty() ? m_dicAttachedAssetData : m_dicAssetData;
}

const AssetVersionData* AssetManager::GetVersionData(const std::string& bundleName) const {
    return GetActivatedAssetData().find(bundleName);
}

int AssetManager::GetAssetVersion(const std::string& bundleName) const {
    const AssetVersionData* record = GetVersionData(bundleName);
    return record ? record->version : -1;
}

std::string AssetManager::GetAssetHash(const std::string& bundleName) const {
    const AssetVersionData* record = GetVersionData(bundleName);
    return record ? record->hash : std::string();
}

bool AssetManager::IsLoadFromAttached(const std::string& bundleName) const {
    const AssetVersionData* shipped = m_dicAttachedAssetData.find(bundleName);
    // If the shipped list has version 3 and the active list too, the shipped file is used; if the
    // active list has 4, it is outdated. While the shipped list itself is active, the versions are
    // equal and only the skip list can rule a file out.
    return shipped && shipped->version == GetAssetVersion(bundleName) &&
           std::find(m_listSkipAssets.begin(), m_listSkipAssets.end(), bundleName) == m_listSkipAssets.end();
}

std::string AssetManager::FindFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const {
    // A name with "^" already states its bundle and is returned without checking that the bundle
    // exists.
    if (name.find('^') != std::string::npos) return name;
    const auto found = m_dicLookupTable.find(name);
    if (found == m_dicLookupTable.end()) return {};
    const std::vector<std::string>& bundles = found->second;
    // Despite its name, `prefix` may match anywhere in the key. With the bundles "animal_a" and
    // "ground_b" and the prefix "ground", "Deer_D" becomes "ground_b^Deer_D"; an empty prefix
    // matches the first bundle.
    const auto meant = std::find_if(bundles.begin(), bundles.end(),
                                    [&](const std::string& key) { return key.find(prefix) != std::string::npos; });
    return (meant == bundles.end() ? bundles.front() : *meant) + "^" + name;
}

std::string AssetManager::GetFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const {
    const std::string fullName = FindFullAssetNameFromLookup(name, prefix);
    // An unknown name stays as it is, and GetBundleNames then takes it for an asset in the bundle
    // of the same name.
    return fullName.empty() ? name : fullName;
}

bool AssetManager::GetBundleNames(const std::string& name, std::string& bundleName, std::string& resName,
                                  std::string& baseBundleName) {
    // The whole name in lower case is already the right bundle for names with "@" or without a
    // separator; "^" alone shortens it. "Pack^Icon" gives the bundle "pack" and the asset "Icon",
    // while "Base@Walk" gives "base@walk", "Walk" and the base "base".
    bundleName = lowerCase(name);
    resName = name;
    baseBundleName.clear();
    if (name.find('@') != std::string::npos) {
        const auto parts = split(name, "@");
        baseBundleName = lowerCase(parts[0]);
        resName = parts[1];
    } else if (name.find('^') != std::string::npos) {
        const auto parts = split(name, "^");
        bundleName = lowerCase(parts[0]);
        resName = parts[1];
    }
    return !bundleName.empty() && !resName.empty();
}

std::string AssetManager::GetBundleFileName(const std::string& name) {
    // Without "^", find returns npos and substr keeps the whole name, so "Base@Walk" gives
    // "base@walk" and not its base.
    return lowerCase(name.substr(0, name.find('^')));
}

// --- requests ---

template <class Callback>
void AssetManager::Request(const std::string& name, int save_type, const Callback& callback, bool use_async_load,
                           bool load_first, bool parse_attached_script, const delegateProgress& progress) {
    // The callback's type selects the class of asset to look for. `parse_attached_script` doubles
    // as the wish for the copy with component data. If the asset is found, the callback runs
    // before this function returns.
    const AssetObject loaded =
        FindLoaded(typeid(typename RequestedClass<Callback>::type), name, save_type, parse_attached_script);
    if (loaded)
        answer(callback, name, loaded);
    else
        AddToDownload(name, save_type, callback, use_async_load, load_first, parse_attached_script, progress);
}

template <class Callback>
void AssetManager::AddToDownload(const std::string& name, int save_type, const Callback& callback, bool use_async_load,
                                 bool load_first, bool parse_attached_script, const delegateProgress& progress) {
    std::string bundle, asset, base;
    if (!GetBundleNames(name, bundle, asset, base)) return;
    // The callback must be registered before ProcessDownLoad: that function may hand a loaded
    // bundle to m_loads at once, and AnswerWithout has to find the callback if the bundle cannot
    // be had. With an empty callback, the bundle is still fetched.
    if (callback) m_loads->AddCallback(bundle, use_async_load, callback, asset, name);
    if (!ProcessDownLoad(bundle, base, save_type, load_first, parse_attached_script, progress))
        m_loads->AnswerWithout(bundle);
}

void AssetManager::LoadImage(const std::string& name, int save_type, const delegateImageLoading& callback,
                             bool load_first, bool use_async_load, const delegateProgress& progress) {
    Request(name, save_type, callback, use_async_load, load_first, false, progress);
}
void AssetManager::LoadGameObject(const std::string& name, int save_type, const delegateGameObjectLoading& callback,
                                  bool parse_attached_script, bool load_first, bool use_async_load,
                                  const delegateProgress& progress) {
    Request(name, save_type, callback, use_async_load, load_first, parse_attached_script, progress);
}
void AssetManager::LoadSound(const std::string& name, int save_type, const delegateSoundLoading& callback,
                             bool load_first, const delegateProgress& progress) {
    Request(name, save_type, callback, false, load_first, false, progress);
}
void AssetManager::LoadAni(const std::string& name, int save_type, const delegateAniLoading& callback, bool load_first,
                           const delegateProgress& progress) {
    Request(name, save_type, callback, false, load_first, false, progress);
}
void AssetManager::LoadAtlas(const std::string& name, int save_type, const delegateAtlasLoading& callback,
                             bool load_first, bool use_async_load, const delegateProgress& progress) {
    Request(name, save_type, callback, use_async_load, load_first, false, progress);
}
void AssetManager::LoadScene(const std::string& name, int save_type, const delegateSceneLoading& callback,
                             bool use_async_load, bool load_first, bool parse_attached_script,
                             const delegateProgress& progress) {
    // Skips the search for a loaded asset that Request makes, so a scene goes through m_loads each
    // time. If its bundle is already loaded, ProcessDownLoad reuses it.
    AddToDownload(name, save_type, callback, use_async_load, load_first, parse_attached_script, progress);
}
void AssetManager::LoadScriptInfo(const std::string& name, int save_type, const delegateTextLoading& callback,
                                  bool use_async_load, bool load_first, const delegateProgress& progress) {
    Request(name, save_type, callback, use_async_load, load_first, false, progress);
}
void AssetManager::LoadMaterial(const std::string& name, int save_type, const delegateMaterialLoading& callback,
                                bool load_first, bool use_async_load, const delegateProgress& progress) {
    Request(name, save_type, callback, use_async_load, load_first, false, progress);
}

template <class... Args>
void AssetManager::CancelReserve(const std::string& name, const Delegate<Args...>& callback,
                                 const delegateProgress& progress) {
    std::string bundle, asset, base;
    if (!GetBundleNames(name, bundle, asset, base)) return;
    // The progress callback may have been attached to the bundle and to its base, as AddBaseBundle
    // passes it on, so it is withdrawn from both. The request itself is identified by bundle,
    // callback and asset together.
    m_downloads->ClearDownloadData(bundle, progress);
    if (!base.empty()) m_downloads->ClearDownloadData(base, progress);
    m_loads->CancelCallback(bundle, callback, asset);
}
// The template is defined in this source file, so other files can link only to the versions
// instantiated here. A new callback type that is to be cancelled needs its own line.
template void AssetManager::CancelReserve(const std::string&, const delegateImageLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateGameObjectLoading&,
                                          const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateSoundLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateAniLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateAtlasLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateSceneLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateTextLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateMaterialLoading&, const delegateProgress&);

// --- loaded bundles ---

AssetbundleData* AssetManager::FindBundle(Bundles& bundles, const std::string& name) const {
    const auto found = bundles.find(name);
    if (found == bundles.end()) return nullptr;
    if (found->second.version == GetAssetVersion(name)) return &found->second;
    // The active list has changed since this bundle was loaded. If it went from version 3 to 4,
    // the old copy is released here, and the null result makes the caller fetch the new one.
    // Pointers to the old entry become invalid.
    found->second.Clear();
    bundles.erase(found);
    return nullptr;
}

AssetObject AssetManager::FindLoaded(std::type_index type, const std::string& name, int save_flag, bool get_cloned) {
    std::string bundle, asset, base;
    if (!GetBundleNames(name, bundle, asset, base)) return nullptr;
    // An entry for the base is enough, even while its download is running. ClearIngameAssets
    // empties this map, so afterwards such a name counts as not loaded, and the new request enters
    // its base again.
    if (!base.empty() && !m_dicSourceAssetBundles.contains(base)) return nullptr;
    const auto loaded = m_dicLoadedAssetBundles.find(bundle);
    if (loaded == m_dicLoadedAssetBundles.end()) return nullptr;
    return loaded->second.GetAsset(type, asset, save_flag, get_cloned);
}

AssetObject AssetManager::CheckParsingScript(const std::string& bundle, const std::string& res_name,
                                             const AssetObject& asset) {
    const auto loaded = m_dicLoadedAssetBundles.find(bundle);
    // If the bundle is no longer loaded, the asset passes through unchanged.
    return loaded == m_dicLoadedAssetBundles.end() ? asset
                                                   : loaded->second.CheckParsingScript(res_name, asset, &object());
}

bool AssetManager::ProcessDownLoad(const std::string& bundle_name, const std::string& base_bundle_name, int save_type,
                                   bool load_first, bool parse_attached_script, const delegateProgress& progress) {
    // Returns true when the bundle has been handed to m_loads or queued for download, so that an
    // answer will come from there. On false, nothing is under way and the caller has to answer the
    // waiting callbacks.
    if (bundle_name.empty()) return false;
    // The base is dealt with first, so that it enters the download list ahead of the bundle that
    // needs it.
    if (!base_bundle_name.empty()) AddBaseBundle(base_bundle_name, save_type, load_first, progress);
    if (AssetbundleData* loaded = FindBundle(m_dicLoadedAssetBundles, bundle_name)) {
        if (parse_attached_script) loaded->ReadyToParseScript();
        m_loads->AddLoadData(bundle_name, loaded->bundle, load_first);
        return true;
    }
    if (!m_downloads->AddDownloadList(bundle_name, save_type, load_first, parse_attached_script, progress))
        return false;
    m_downloads->SetNextDownload();
    return true;
}

void AssetManager::AddBaseBundle(const std::string& name, int save_type, bool load_first,
                                 const delegateProgress& progress) {
    const AssetbundleData* base = FindBundle(m_dicSourceAssetBundles, name);
    // An entry without a bundle stands for a download that has not delivered yet, so it does not
    // end the search.
    if (base && base->bundle) return;
    if (const AssetbundleData* loaded = FindBundle(m_dicLoadedAssetBundles, name)) {
        // The base was loaded in its own right before. Its bundle is entered here as well, so no
        // second download is needed.
        AssetbundleData& source = m_dicSourceAssetBundles[name];
        source.bundle = loaded->bundle;
        source.version = loaded->version;
    } else if (m_downloads->AddDownloadList(name, save_type, load_first, false, progress)) {
        // The entry has no bundle yet; OnBundleFetched fills it in. The version is set now because
        // FindBundle would otherwise discard the entry as outdated.
        m_dicSourceAssetBundles[name].version = GetAssetVersion(name);
    }
}

void AssetManager::OnBundleFetched(const DownloadData& data, std::shared_ptr<AssetBundle> bundle) {
    const std::string& name = data.bundleName;
    // Caching is no reason to keep a bundle in memory. Global and Caching together are 1 | 4 = 5,
    // which leaves 1, and the bundle is kept; Caching alone leaves 0, and it is dropped below.
    const int saveFlag = DeleteFlag(data.saveFlag, SaveFlag::Caching);
    // Shipped files are not taken from the cache, so there is no use to record for them.
    if (bundle && !IsLoadFromAttached(name)) bundleCache::markUsed(name, GetAssetHash(name));
    // This covers a failed download and one that was meant for the cache alone. In both cases,
    // callbacks waiting for this bundle are answered without an asset.
    if (!bundle || saveFlag == SaveFlag::None) return m_loads->AnswerWithout(name);

    // Completes the entry that AddBaseBundle made when it queued this bundle as a base.
    if (const auto base = m_dicSourceAssetBundles.find(name); base != m_dicSourceAssetBundles.end())
        base->second.bundle = bundle;
    AssetbundleData& loaded = m_dicLoadedAssetBundles[name];
    loaded.bundle = bundle;
    loaded.version = GetAssetVersion(name);
    // Flags are added to those already set: Ingame on top of Global gives 3, and the bundle then
    // survives the end of a round with 1.
    loaded.saveFlag |= saveFlag;
    // This has to come before AddLoadData, which may start loading assets from the bundle.
    if (data.parse_script) loaded.ReadyToParseScript();
    m_loads->AddLoadData(name, bundle, data.load_immediately);
}

// --- fetching ---

// "^" and "@" have to be escaped in URLs.
static std::string escapeForUrl(std::string_view text) {
    std::string part;
    for (const char c : text) part += c == '^' ? "%5E" : c == '@' ? "%40" : std::string(1, c);
    return part;
}

std::string AssetManager::GetBundlePath(const std::string& bundleName) const {
    const AssetVersionData* record = GetVersionData(bundleName);
    if (!record) return {};
    if (IsLoadFromAttached(bundleName)) return GetStreamingAssetResourceFolder(false) / record->filename;
    return GetBundleAddress(*record);
}

std::string AssetManager::GetBundleAddress(const AssetVersionData& record) const {
    // Version 12 of the file "deer^a" is at "/12/deer%5Ea" below the base URL, so each version has
    // an address of its own.
    return m_assetBaseUrl + "/" + std::to_string(record.version) + "/" + escapeForUrl(record.filename);
}

bool AssetManager::IsPreCached(const std::string& name) const {
    const std::string bundle = GetBundleFileName(name);
    // The hash comes from the active list, so a cached file of an older version with another hash
    // does not count.
    return bundleCache::contains(bundle, GetAssetHash(bundle));
}

bool AssetManager::IsLoadFromLocal(const std::string& name) const {
    return IsPreCached(name) || IsLoadFromAttached(GetBundleFileName(name));
}

bool AssetManager::IsCached(const std::vector<std::string>& names) const {
    // all_of is true for an empty list, so the first test is what makes this function return false
    // when no names are given.
    return !names.empty() && std::ranges::all_of(names, [this](const std::string& name) { return IsPreCached(name); });
}

void AssetManager::SetPauseCaching(bool set_pause) {
    m_downloads->SetPauseCaching(set_pause);
}

// What a map needs besides its own bundle: nothing yet.
static std::vector<std::string> GetAssetListToLoad(const std::string& /*map_asset*/) {
    return {};
}

bool AssetManager::GetMapAssetsToLoad(int stage_id, std::vector<std::string>& first,
                                      std::vector<std::string>& rest) const {
    const CRefStage* stage = DataManager::Instance().GetStageRef(stage_id);
    // False means that the stage is unknown, not that it needs nothing. PreCachedAssets relies on
    // this to end its loop.
    if (!stage) return false;
    // Stage 1 has a list of its own so that it can be fetched before the others. Duplicates are
    // looked for in the chosen list only.
    std::vector<std::string>& target = stage_id == 1 ? first : rest;
    for (const std::string& name : GetAssetListToLoad(stage->MapAssetName))
        if (const std::string bundle = GetBundleFileName(name);
            !IsPreCached(bundle) && std::ranges::find(target, bundle) == target.end())
            target.push_back(bundle);
    return true;
}

bool AssetManager::PreCachedAssets(int unlock_stage_id) {
    std::vector<std::string> bundles, next, later;
    // Stage numbers have to run from 1 without a gap, as the first unknown one ends the loop. With
    // `unlock_stage_id` 3, stage 1 goes into `bundles`, stages 2 to 4 into `next`, and those from
    // 5 on into `later`.
    for (int stage = 1; GetMapAssetsToLoad(stage, bundles, stage <= unlock_stage_id + 1 ? next : later);) ++stage;
    bundles.insert(bundles.end(), next.begin(), next.end());
    const auto isIn = [](const std::vector<std::string>& list, const std::string& bundle) {
        return std::ranges::find(list, bundle) != list.end();
    };
    // The rest of the active list follows the stages. `later` is never fetched here; it serves to
    // keep the bundles of distant stages out of this step.
    for (const auto& [bundle, record] : GetActivatedAssetData())
        if (!IsPreCached(bundle) && !m_dicLoadedAssetBundles.contains(bundle) && !m_downloads->IsQueued(bundle) &&
            !isIn(later, bundle) && !isIn(bundles, bundle))
            bundles.push_back(bundle);
    for (const std::string& bundle : bundles) ProcessDownLoad(bundle, "", SaveFlag::Caching, false, false);
    return true;
}

std::vector<std::string> AssetManager::SetCachingMapAssets(int stage_id) {
    std::vector<std::string> bundles;
    // Both parameters are the same list, so it makes no difference here whether the stage is the
    // first one. An unknown stage leaves the list empty.
    GetMapAssetsToLoad(stage_id, bundles, bundles);
    for (const std::string& bundle : bundles) ProcessDownLoad(bundle, "", SaveFlag::Caching, true, false);
    return bundles;
}

bool AssetManager::GetAvailableStage(int stageID, bool /*isPreCache*/) const {
    const CRefStage* stage = DataManager::Instance().GetStageRef(stageID);
    return stage && IsCached(GetAssetListToLoad(stage->MapAssetName));
}

void AssetManager::PreloadAssetData(int save_flag, const std::vector<std::string>& list_to_preload) {
    const auto text = resources().load<TextAsset>(PRELOADLIST_FILENAME);
    for (const std::string& line : linesOf(text ? text->bytes : "")) {
        const auto fields = split(line, ",");
        // A line such as "deer,true" names a bundle and says whether its component data is to be
        // parsed. Other shapes and unknown bundles are skipped. The bundle name is not converted,
        // so it must be written as in the version list.
        if (fields.size() != 2 || !GetVersionData(fields[0])) continue;
        // GetBundleListsToPass adds these names later, so that preloaded bundles can be kept when
        // others are cleared.
        m_listPreloadAssets.push_back(fields[0]);
        ProcessDownLoad(fields[0], "", save_flag, true, lowerCase(fields[1]) == "true");
    }
    // The set removes repeated names. These bundles are fetched for the cache alone, whatever
    // `save_flag` says.
    for (const std::string& name : std::set(list_to_preload.begin(), list_to_preload.end()))
        ProcessDownLoad(GetBundleFileName(name), "", SaveFlag::Caching, false, false);
}

bool AssetManager::AttachProgressState(bool isPreCached, const std::string& name, const delegateProgress& progress) {
    // With `isPreCached`, a bundle that is already in the cache gives false at once, and the
    // callback is not attached.
    return !(isPreCached && IsPreCached(name)) && m_downloads->AttachProgressState(GetBundleFileName(name), progress);
}

void AssetManager::DetachProgressState(const std::string& name, const delegateProgress& progress) {
    m_downloads->DetachProgressState(GetBundleFileName(name), progress);
}

// --- clearing ---

template <class Bundles, class Condition>
static void releaseIf(Bundles& bundles, const Condition& condition) {
    for (auto entry = bundles.begin(); entry != bundles.end();) {
        auto& [name, loaded] = *entry;
        const bool isOver = condition(name, loaded);
        // Clear comes before erase, which destroys the entry and makes `name` and `loaded`
        // invalid. Erase returns the next entry, so the loop can go on safely after a removal.
        if (isOver) loaded.Clear();
        entry = isOver ? bundles.erase(entry) : std::next(entry);
    }
}

void AssetManager::ClearIngameAssets() {
    releaseIf(m_dicLoadedAssetBundles, [](const std::string&, AssetbundleData& loaded) {
        // The condition also changes the bundles that stay: flags 3 become 1, and the bundle is
        // kept; flags 2 become 0, and it is released.
        loaded.saveFlag = DeleteFlag(loaded.saveFlag, SaveFlag::Ingame);
        return loaded.saveFlag == SaveFlag::None;
    });
    // Bases are dropped whatever their flags. A bundle that was also loaded in its own right keeps
    // its entry in the other map.
    m_dicSourceAssetBundles.clear();
    SetPauseCaching(false);
}

void AssetManager::ClearAssets() {
    // Downloads and waiting loads go first, so that none of them delivers or uses a bundle while
    // the bundles are being released.
    m_downloads->Clear();
    m_loads->Clear();
    releaseIf(m_dicLoadedAssetBundles, [](const std::string&, const AssetbundleData&) { return true; });
    m_listPreloadAssets.clear();
}

void AssetManager::ClearAssets(const std::vector<std::string>& bundlesToKeep) {
    // The names are compared exactly, so they must be bundle names in lower case, as
    // GetBundleListsToPass returns them for assets. The list of preloaded bundles is left alone.
    m_downloads->ClearExcept(bundlesToKeep);
    m_loads->ClearExcept(bundlesToKeep);
    releaseIf(m_dicLoadedAssetBundles, [&](const std::string& name, const AssetbundleData&) {
        return std::ranges::find(bundlesToKeep, name) == bundlesToKeep.end();
    });
}

void AssetManager::Clear() {
    // This step also empties the map of bases and resumes caching, neither of which ClearAssets
    // does itself.
    ClearIngameAssets();
    ClearAssets();
}

std::vector<std::string> AssetManager::GetBundleListsToPass(const std::vector<std::string>& assets) const {
    std::vector<std::string> bundles;
    const auto add = [&](const std::string& bundle) {
        if (std::ranges::find(bundles, bundle) == bundles.end()) bundles.push_back(bundle);
    };
    // "Pack^A" and "Pack^B" add "pack" once. The result can be passed to ClearAssets as the
    // bundles to keep.
    for (const std::string& name : assets) add(GetBundleFileName(name));
    for (const std::string& bundle : m_listPreloadAssets) add(bundle);
    return bundles;
}

}  // namespace archery
