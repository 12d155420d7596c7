#include "assets/AssetManager.h"

#include <algorithm>

#include "assets/AssetDefines.h"
#include "engine/object/Resources.h"

namespace archery {

static std::string lowerCase(std::string text) {
    for (char& c : text)
        if (c >= 'A' && c <= 'Z') c = static_cast<char>(c - 'A' + 'a');
    return text;
}

// An empty part between two separators counts.
static std::vector<std::string> split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find(separator, start), text.size());
        parts.emplace_back(text.substr(start, end - start));
        start = end + 1;
    }
    return parts;
}

fs::path AssetManager::GetStreamingAssetResourceFolder(bool isCommonOS) {
    return isCommonOS ? AssetDefines::s_shippedFolder
                      : AssetDefines::s_shippedFolder / enumName(AssetDefines::GetOSType());
}

void AssetManager::LoadAssetList(bool isAttached, std::string_view data) {
    (isAttached ? m_dicAttachedAssetData : m_dicAssetData) = AssetVersions::Load(data);
}

void AssetManager::LoadSkipAssetsList() {
    m_listSkipAssets.clear();
    const auto text = resources().load<TextAsset>(SKIPLIST_FILENAME);
    if (!text) return;
    std::string lines = text->bytes;
    std::erase(lines, '\r');
    m_listSkipAssets = split(lines, '\n');
    std::erase(m_listSkipAssets, "");
}

void AssetManager::LoadLookupTable() {
    m_dicLookupTable.clear();
    for (const auto& [key, record] : GetActivatedAssetData()) {
        if (record.lookuptable.empty()) continue;
        for (const std::string& name : split(record.lookuptable, ':')) m_dicLookupTable[name].push_back(key);
    }
}

const AssetVersions::Map& AssetManager::GetActivatedAssetData() const {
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
    return shipped && shipped->version == GetAssetVersion(bundleName) &&
           std::find(m_listSkipAssets.begin(), m_listSkipAssets.end(), bundleName) == m_listSkipAssets.end();
}

std::string AssetManager::FindFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const {
    if (name.find('^') != std::string::npos) return name;
    const auto found = m_dicLookupTable.find(name);
    if (found == m_dicLookupTable.end()) return {};
    const std::vector<std::string>& bundles = found->second;
    const auto meant = std::find_if(bundles.begin(), bundles.end(),
                                    [&](const std::string& key) { return key.find(prefix) != std::string::npos; });
    return (meant == bundles.end() ? bundles.front() : *meant) + "^" + name;
}

std::string AssetManager::GetFullAssetNameFromLookup(const std::string& name, const std::string& prefix) const {
    const std::string fullName = FindFullAssetNameFromLookup(name, prefix);
    return fullName.empty() ? name : fullName;
}

bool AssetManager::GetBundleNames(const std::string& name, std::string& bundleName, std::string& resName,
                                  std::string& baseBundleName) {
    bundleName = lowerCase(name);
    resName = name;
    baseBundleName.clear();
    if (name.find('@') != std::string::npos) {
        const auto parts = split(name, '@');
        baseBundleName = lowerCase(parts[0]);
        resName = parts[1];
    } else if (name.find('^') != std::string::npos) {
        const auto parts = split(name, '^');
        bundleName = lowerCase(parts[0]);
        resName = parts[1];
    }
    return !bundleName.empty() && !resName.empty();
}

std::string AssetManager::GetBundleFileName(const std::string& name) {
    return lowerCase(name.substr(0, name.find('^')));
}

// Nothing is fetched yet: every request is answered with no asset.

void AssetManager::LoadImage(const std::string& name, int, const delegateImageLoading& callback, bool, bool,
                             const delegateProgress&) {
    callback(false, name, nullptr);
}
void AssetManager::LoadGameObject(const std::string& name, int, const delegateGameObjectLoading& callback, bool, bool,
                                  bool, const delegateProgress&) {
    callback(false, name, nullptr);
}
void AssetManager::LoadSound(const std::string& name, int, const delegateSoundLoading& callback, bool,
                             const delegateProgress&) {
    callback(name, nullptr);
}
void AssetManager::LoadAni(const std::string& name, int, const delegateAniLoading& callback, bool,
                           const delegateProgress&) {
    callback(name, nullptr);
}
void AssetManager::LoadAtlas(const std::string&, int, const delegateAtlasLoading& callback, bool, bool,
                             const delegateProgress&) {
    callback(nullptr);
}
void AssetManager::LoadScene(const std::string& name, int, const delegateSceneLoading& callback, bool, bool, bool,
                             const delegateProgress&) {
    callback(name);
}
void AssetManager::LoadScriptInfo(const std::string&, int, const delegateTextLoading& callback, bool, bool,
                                  const delegateProgress&) {
    callback(std::nullopt);
}
void AssetManager::LoadMaterial(const std::string& name, int, const delegateMaterialLoading& callback, bool, bool,
                                const delegateProgress&) {
    callback(false, name, nullptr);
}

template <class... Args>
void AssetManager::CancelReserve(const std::string&, const Delegate<Args...>&, const delegateProgress&) {}
template void AssetManager::CancelReserve(const std::string&, const delegateImageLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateGameObjectLoading&,
                                          const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateSoundLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateAniLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateAtlasLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateSceneLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateTextLoading&, const delegateProgress&);
template void AssetManager::CancelReserve(const std::string&, const delegateMaterialLoading&, const delegateProgress&);

AssetObject AssetManager::FindLoaded(std::type_index, const std::string&, int, bool) {
    return {};
}

void AssetManager::ClearIngameAssets() {}
void AssetManager::ClearAssets() {}
void AssetManager::ClearAssets(const std::vector<std::string>&) {}
void AssetManager::Clear() {}
std::vector<std::string> AssetManager::GetBundleListsToPass(const std::vector<std::string>&) const {
    return {};
}

}  // namespace archery
