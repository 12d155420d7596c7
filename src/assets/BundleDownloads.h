#pragma once

// Which bundles are to be fetched, and in which order: those marked load-first, then all others, then those
// that are only to fill the cache. Requests for one bundle are one download, which counts them. One at a time
// is on its way.

#include <list>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "assets/AssetCallbacks.h"
#include "assets/BundleFetch.h"
#include "engine/object/Routine.h"

namespace archery {

class AssetManager;

struct DownloadData {
    std::string bundleName;
    int saveFlag = 0;
    DelegateList<const std::string&, float> callbackProgress;
    int referenceCount = 0;  // requests that still want it
    bool load_immediately = false;
    bool parse_script = false;
    int failures = 0;
    float progress = 0;  // the furthest that any try has come
    // In real seconds.
    double retryTime = 0;
    std::optional<double> progressTime;  // none before the first try

    bool isAwaited() const;  // else it is only to fill the cache

    void UpdateData(int save_flag, const delegateProgress& progress);
    void ClearData(const delegateProgress& progress);
};

class BundleDownloads {
public:
    // After a failure the next try waits, each time twice as long.
    inline static double s_firstPause = 0.5;
    static constexpr double LongestPause = 30;
    static constexpr int MostRefusals = 3;  // by a host that has not got what its list names
    // So long may a bundle that somebody waits for get no further; then they are answered without it.
    inline static double s_patience = 30;

    explicit BundleDownloads(AssetManager& manager) : m_manager(manager) {}

    // Joins the bundle's download or begins one. False for a bundle that is not listed.
    bool AddDownloadList(const std::string& bundle, int save_type, bool load_first, bool parse_attached_script,
                         const delegateProgress& progress);
    void SetNextDownload();
    // One request less; without any left, a waiting download is dropped.
    void ClearDownloadData(const std::string& bundle, const delegateProgress& progress);

    bool IsQueued(const std::string& bundle) const;  // or on its way
    // Holds the downloads for the cache back, or lets them go on.
    void SetPauseCaching(bool set_pause);
    bool AttachProgressState(const std::string& bundle, const delegateProgress& progress);
    void DetachProgressState(const std::string& bundle, const delegateProgress& progress);

    void Clear();
    void ClearExcept(const std::vector<std::string>& bundles);  // those that only fill the cache stay, too

private:
    using Queue = std::list<DownloadData>;

    Routine GetNextDownload();
    Routine DownloadAssetbundle();
    bool TakeNext();
    BundleFetch::Order OrderOf(const std::string& bundle) const;
    void NoteProgress(float progress);
    bool IsWorthRetrying(BundleFetch::Outcome outcome) const;
    void Finish(BundleFetch::Outcome outcome);
    void Retry();
    template <class Visit>
    void EachOf(const std::string& bundle, Visit&& visit);  // waiting or on its way

    AssetManager& m_manager;
    Queue m_listBundlesToDownloadFirst;
    Queue m_listBundlesToDownload;
    Queue m_listBundlesToDownloadLate;
    std::optional<DownloadData> m_activatedDownloadData;
    std::unique_ptr<BundleFetch> m_fetch;  // of the active one
    bool m_bPauseLateQueue = false;
    RoutineSlot m_next;
    RoutineSlot m_download;
};

}  // namespace archery
