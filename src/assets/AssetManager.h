#pragma once

// Knows every asset bundle that the client may use: from the list shipped with the game, and from the
// newer one of the content host once that has arrived. Names of assets are resolved here.
//
// A full name is "bundle^Asset", "base@Asset" (a bundle of that whole name, which needs the bundle
// "base") or a plain name. Bundle names are lower case, asset names are kept as they are.

#include <map>
#include <string>
#include <vector>

#include "assets/AssetVersions.h"
#include "core/MonoSingleton.h"
#include "engine/base/Files.h"

namespace archery {

class AssetManager : public MonoSingleton<AssetManager> {
public:
    static constexpr const char* SKIPLIST_FILENAME = "skipassets";

    void OnAwake() override { LoadSkipAssetsList(); }

    // The folder of the files shipped for every platform, or for this one.
    static engine::fs::path GetStreamingAssetResourceFolder(bool isCommonOS);

    void LoadAssetList(bool isAttached, std::string_view data);
    void LoadSkipAssetsList();
    void LoadLookupTable();  // after the lists have changed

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

    std::string m_assetBaseUrl;  // of the bundles on the content host

private:
    AssetVersions::Map m_dicAttachedAssetData;
    AssetVersions::Map m_dicAssetData;
    std::map<std::string, std::vector<std::string>> m_dicLookupTable;  // bundle keys by asset name
    std::vector<std::string> m_listSkipAssets;                         // never taken from the shipped files
};

}  // namespace archery
