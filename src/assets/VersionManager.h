#pragma once

#include "assets/BaseVersionManager.h"
#include "core/MonoSingleton.h"

namespace archery {

// Updates the game's content. Keeps the stored version of the design tables consistent with the cached file.
class VersionManager : public SceneSingleton<VersionManager, BaseVersionManager> {
public:
    void OnAwake() override { LoadVersion(); }

    // Returns the current archive of the design tables: from the cache, else the shipped one.
    std::optional<std::string> ReadTables() const;

    // Call it before every request to the resource server. Forgets the table version when its file is missing.
    void CheckDownLoadVersion();
    // Deletes unusable tables from the cache, so that the next update downloads them again.
    void DropCachedTables();

protected:
    void CompleteDownload(VersionType type, int version, const std::string& fileName) override;

private:
    engine::fs::path TableFile() const;
};

}  // namespace archery
