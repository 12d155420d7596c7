#pragma once

// The queues of bundle downloads: first the bundles marked load-first, then all others, then those that only fill the
// cache. All requests for a bundle share one download, which counts them. Only one download runs at a time.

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
    float progress = 0;  // the highest progress of all tries
    // Times in real seconds.
    double retryTime = 0;
    std::optional<double> progressTime;  // of the last progress; unset before the first try

    bool isAwaited() const;  // false: it only fills the cache

    void UpdateData(int save_flag, const delegateProgress& progress);
    void ClearData(const delegateProgress& progress);
};

class BundleDownloads {
public:
    // Seconds until the next try after a failure. The pause doubles with each further failure.
    inline static double s_firstRetryDelay = 0.5;
    static constexpr double LongestPause = 30;
    static constexpr int MostRefusals = 3;  // tries before giving up when the host does not have the bundle
    // Seconds without progress after which the requests for a bundle are answered without it.
    inline static double s_stallTimeout = 30;

    explicit BundleDownloads(AssetManager& manager) : m_manager(manager) {}

    // Adds a request to the bundle's download or starts a new one. Returns false for a bundle that is not in the list.
    bool AddDownloadList(const std::string& bundle, int save_type, bool load_first, bool parse_attached_script,
                         const delegateProgress& progress);
    void SetNextDownload();
    // Removes one request. Without any left, a waiting download is cancelled.
    void ClearDownloadData(const std::string& bundle, const delegateProgress& progress);

    bool IsQueued(const std::string& bundle) const;  // waiting or running
    // Pauses or resumes the downloads that only fill the cache.
    void SetPauseCaching(bool set_pause);
    bool AttachProgressState(const std::string& bundle, const delegateProgress& progress);
    void DetachProgressState(const std::string& bundle, const delegateProgress& progress);

    void Clear();
    void ClearExcept(const std::vector<std::string>& bundles);  // also keeps those that only fill the cache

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
    void EachOf(const std::string& bundle, Visit&& visit);  // waiting and running downloads

    AssetManager& m_manager;
    Queue m_listBundlesToDownloadFirst;
    Queue m_listBundlesToDownload;
    Queue m_listBundlesToDownloadLate;
    std::optional<DownloadData> m_activatedDownloadData;
    std::unique_ptr<BundleFetch> m_fetch;  // of the running download
    bool m_bPauseLateQueue = false;
    RoutineSlot m_next;
    RoutineSlot m_download;
};

}  // namespace archery
