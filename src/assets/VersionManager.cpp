#include "assets/VersionManager.h"

#include "assets/ClientVersion.h"
#include "engine/object/Resources.h"

namespace archery {

fs::path VersionManager::TableFile() const {
    return GetVersionFilePath() / (ClientVersion::ResFileName() + REFSFILE_EXTENTION);
}

std::optional<std::string> VersionManager::ReadTables() const {
    if (auto cached = readFile(TableFile())) return cached;
    const auto shipped = resources().load<TextAsset>("Data/table");
    return shipped ? std::optional(shipped->bytes) : std::nullopt;
}

void VersionManager::CheckDownLoadVersion() {
    std::error_code ignored;
    if (!ClientVersion::ResFileName().empty() && !fs::exists(TableFile(), ignored))
        ClientVersion::SetResVersion(ClientVersion::BuiltInResVersion);
}

void VersionManager::DropCachedTables() {
    std::error_code ignored;
    if (!ClientVersion::ResFileName().empty()) fs::remove(TableFile(), ignored);
    CheckDownLoadVersion();
}

void VersionManager::CompleteDownload(VersionType type, int version, const std::string& fileName) {
    if (type != VersionType::Resource) return;
    ClientVersion::SetResFileName(fileName);  // first: the new version must never stand for the old file
    ClientVersion::SetResVersion(version);
}

}  // namespace archery
