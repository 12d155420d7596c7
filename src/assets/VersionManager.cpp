/*
 * Chooses between the cached and the shipped archive of the design tables, and keeps the stored
 * version in step with the cached file. A finished download stores its file name and version, from
 * which ReadTables later finds the file.
 */
#include "assets/VersionManager.h"

#include "assets/AssetManager.h"
#include "assets/ClientVersion.h"

namespace archery {

fs::path VersionManager::TableFile() const {
    return GetVersionFilePath() / (ClientVersion::ResFileName() + REFSFILE_EXTENTION);
}

std::optional<std::string> VersionManager::ReadTables() const {
    // A stored version no newer than the built-in one never touches the cache. An unreadable
    // cached file falls through to the shipped archive.
    if (ClientVersion::ResVersion() > ClientVersion::BuiltInResVersion)
        if (auto cached = readFile(TableFile())) return cached;
    return readFile(AssetManager::GetStreamingAssetResourceFolder(true) / "Data/table");
}

void VersionManager::CheckDownLoadVersion() {
    std::error_code ignored;
    if (!ClientVersion::ResFileName().empty() && !fs::exists(TableFile(), ignored))
        ClientVersion::SetResVersion(ClientVersion::BuiltInResVersion);
}

void VersionManager::DropCachedTables() {
    std::error_code ignored;
    if (!ClientVersion::ResFileName().empty()) fs::remove(TableFile(), ignored);
    // With the file gone, this puts the version back to the built-in one.
    CheckDownLoadVersion();
}

void VersionManager::CompleteDownload(VersionType type, int version, const std::string& fileName) {
    if (type != VersionType::Resource) return;
    ClientVersion::SetResFileName(fileName);  // first, so that the new version never belongs to the old file
    ClientVersion::SetResVersion(version);
}

}  // namespace archery
