#pragma once

#include "assets/BaseVersionManager.h"
#include "core/MonoSingleton.h"

namespace archery {

// The game's patcher. Keeps the stored version of the design tables in step with the cached file.
class VersionManager : public SceneSingleton<VersionManager, BaseVersionManager> {
public:
    void OnAwake() override { LoadVersion(); }

    // The archive of the design tables that is in force: from the cache, else the one that comes with the game.
    std::optional<std::string> ReadTables() const;

    // Before every resource-server check: without its cached file, a table version does not count.
    void CheckDownLoadVersion();
    // The tables in the cache turned out to be unusable: the next check fetches them anew.
    void DropCachedTables();

protected:
    void CompleteDownload(VersionType type, int version, const std::string& fileName) override;

private:
    engine::fs::path TableFile() const;
};

}  // namespace archery
