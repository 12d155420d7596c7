#pragma once

// Brings the archive of the design tables and the list of the asset bundles up to date: one file after the other, each
// from the game's shipped files, the cache or the content host. A file enters the cache only when it is complete and
// readable. A damaged file in the cache is downloaded again.

#include <deque>
#include <functional>
#include <string>

#include "engine/http/HttpService.h"
#include "engine/object/Component.h"

namespace archery {

class BaseVersionManager : public engine::Component {
public:
    static constexpr const char* REFSFILE_EXTENTION = ".refs";
    static constexpr const char* AVFILE_EXTENTION = ".av";
    static constexpr int TRY_MAX_COUNT = 2;

    enum class VersionType { None, Resource, Asset };  // tables and bundle list

    using AssetLists = std::function<void(bool isAttached, const std::string& bytes)>;

    static engine::fs::path GetVersionFilePath();  // the folder of the cached files

    // Starts an update. `eventEnd` gets true when all files are up to date. Files that were still waiting when an
    // update failed come first in the next one.
    void LoadResourceData(int revision, const std::string& fileURL, const std::string& avURL,
                          std::function<void(const std::string&)> eventTables, AssetLists eventAssetLists,
                          std::function<void(bool)> eventEnd);
    void Clear();

    // Returns the version that the server named last. With `attached`, or when there is none, the shipped version.
    int GetResourceFileVersion(bool attached) const { return m_RefsData.Get(attached); }
    int GetAssetFileVersion(bool attached) const { return m_AssetData.Get(attached); }

    std::function<void(VersionType, float)> m_eventProcessing;  // called every frame during a download

protected:
    void LoadVersion();
    // Called when a table file or a downloaded bundle list was loaded. The file name "0" stands for the shipped tables.
    virtual void CompleteDownload(VersionType /*type*/, int /*version*/, const std::string& /*fileName*/) {}

private:
    struct VersionData {
        std::string extension;
        int attached = 0;  // shipped with the game
        int download = 0;  // named by the server
        int revision = 0;

        int Get(bool isAttached) const { return isAttached || download <= 0 ? attached : download; }
        std::string GetAttachedFileName() const { return std::to_string(attached) + extension; }
    };
    struct DownloadData {
        VersionType type = VersionType::None;
        int target_version = 0;  // 0: the shipped copy
        std::string target_url;
        int try_count = 0;
    };

    void CheckDownloadData(VersionType type, const std::string& url, int revision, int target_version);
    void SetNextDownload(bool isSuccess);
    engine::Routine ProcessWWW();
    engine::HttpResponse ReadAttached(const DownloadData& data) const;
    void OnCallbackDownload(const engine::HttpResponse& answer);
    void UpdateProcessing(VersionType type, float rate) const;
    VersionData& DataOf(VersionType type) { return type == VersionType::Resource ? m_RefsData : m_AssetData; }
    const VersionData& DataOf(VersionType type) const {
        return type == VersionType::Resource ? m_RefsData : m_AssetData;
    }

    VersionData m_RefsData;
    VersionData m_AssetData;
    std::deque<DownloadData> m_listDownload;
    DownloadData m_activatedDownload;  // its type is None while there is no download
    std::function<void(bool)> m_eventEnd;
    std::function<void(const std::string&)> m_eventLoadTables;
    AssetLists m_eventLoadAssetLists;
    engine::RoutineSlot m_wwwEnum;
};

}  // namespace archery
