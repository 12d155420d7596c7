#include "assets/BundleDownloads.h"

#include <algorithm>
#include <cmath>

#include "assets/AssetManager.h"
#include "assets/BundleLoads.h"
#include "engine/base/Log.h"

namespace archery {

bool DownloadData::isAwaited() const {
    return saveFlag != SaveFlag::Caching;
}

// When a download that failed in the background is suddenly needed, it is tried again at once.
void DownloadData::UpdateData(int save_flag, const delegateProgress& listener) {
    const bool wasAwaited = isAwaited();
    saveFlag |= save_flag;
    ++referenceCount;
    callbackProgress.add(listener);
    if (wasAwaited || !isAwaited()) return;
    failures = 0;
    retryTime = 0;
    progressTime.reset();
}

void DownloadData::ClearData(const delegateProgress& listener) {
    --referenceCount;
    callbackProgress.remove(listener);
}

static auto findIn(std::list<DownloadData>& queue, const std::string& bundle) {
    return std::ranges::find(queue, bundle, &DownloadData::bundleName);
}

template <class Visit>
void BundleDownloads::EachOf(const std::string& bundle, Visit&& visit) {
    for (Queue* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate})
        if (const auto found = findIn(*queue, bundle); found != queue->end()) visit(*found);
    if (m_activatedDownloadData && m_activatedDownloadData->bundleName == bundle) visit(*m_activatedDownloadData);
}

bool BundleDownloads::AddDownloadList(const std::string& bundle, int save_type, bool load_first,
                                      bool parse_attached_script, const delegateProgress& progress) {
    const auto moveToEnd = [](Queue& from, Queue::iterator entry, Queue& to) { to.splice(to.end(), from, entry); };
    for (Queue* queue : {&m_listBundlesToDownloadLate, &m_listBundlesToDownload}) {
        const auto waiting = findIn(*queue, bundle);
        if (waiting == queue->end()) continue;
        waiting->UpdateData(save_type, progress);
        if (load_first) {
            waiting->load_immediately = true;
            moveToEnd(*queue, waiting, m_listBundlesToDownloadFirst);
        } else if (queue == &m_listBundlesToDownloadLate && waiting->saveFlag != SaveFlag::Caching) {
            moveToEnd(*queue, waiting, m_listBundlesToDownload);
        }
        return true;
    }
    if (IsQueued(bundle)) {
        EachOf(bundle, [&](DownloadData& data) { data.UpdateData(save_type, progress); });
        return true;
    }
    if (m_manager.m_loads->IsWaitingToLoad(bundle)) return true;
    if (!m_manager.GetVersionData(bundle)) return false;

    DownloadData data{.bundleName = bundle, .load_immediately = load_first, .parse_script = parse_attached_script};
    data.UpdateData(save_type, progress);
    Queue& queue = load_first                       ? m_listBundlesToDownloadFirst
                   : save_type == SaveFlag::Caching ? m_listBundlesToDownloadLate
                                                    : m_listBundlesToDownload;
    queue.push_back(std::move(data));
    return true;
}

bool BundleDownloads::IsQueued(const std::string& bundle) const {
    bool isQueued = false;
    const_cast<BundleDownloads*>(this)->EachOf(bundle, [&](const DownloadData&) { isQueued = true; });
    return isQueued;
}

void BundleDownloads::ClearDownloadData(const std::string& bundle, const delegateProgress& progress) {
    EachOf(bundle, [&](DownloadData& data) { data.ClearData(progress); });
    for (Queue* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate})
        std::erase_if(*queue, [](const DownloadData& data) { return data.referenceCount <= 0; });
}

// --- the routines ---

void BundleDownloads::SetNextDownload() {
    m_next.play(&m_manager, GetNextDownload());
}

Routine BundleDownloads::GetNextDownload() {
    co_await endOfFrame();
    while (!m_activatedDownloadData) {
        if (TakeNext()) co_return m_download.play(&m_manager, DownloadAssetbundle());
        const bool isIdle = m_listBundlesToDownloadFirst.empty() && m_listBundlesToDownload.empty() &&
                            (m_listBundlesToDownloadLate.empty() || m_bPauseLateQueue);
        if (isIdle) co_return;
        co_await endOfFrame();  // all downloads are pausing after a failure
    }
}

bool BundleDownloads::TakeNext() {
    const auto mayStart = [this](const DownloadData& data) {
        const size_t at = data.bundleName.find('@');  // the base bundle has to be there first
        const bool isBaseMissing = at != std::string::npos && IsQueued(data.bundleName.substr(0, at));
        return data.retryTime <= gameClock().realTime && !isBaseMissing;
    };
    for (Queue* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate}) {
        if (queue == &m_listBundlesToDownloadLate && m_bPauseLateQueue) break;
        const auto next = std::ranges::find_if(*queue, mayStart);
        if (next == queue->end()) continue;
        m_activatedDownloadData = std::move(*next);
        queue->erase(next);
        return true;
    }
    return false;
}

BundleFetch::Order BundleDownloads::OrderOf(const std::string& bundle) const {
    const bool hasHost = !m_manager.m_assetBaseUrl.empty();
    const bool isShipped = m_manager.IsLoadFromAttached(bundle) || !hasHost;
    const AssetVersionData* record = m_manager.GetVersionData(bundle);
    if (!record) return {.name = bundle};  // the list was replaced in the meantime
    const fs::path shippedFile = AssetManager::GetStreamingAssetResourceFolder(false) / record->filename;
    return {.name = bundle,
            .hash = record->hash,
            .shippedFile = isShipped ? shippedFile : fs::path(),
            .address = hasHost ? m_manager.GetBundleAddress(*record) : std::string()};
}

Routine BundleDownloads::DownloadAssetbundle() {
    const std::string name = m_activatedDownloadData->bundleName;
    m_fetch = std::make_unique<BundleFetch>(OrderOf(name));
    BundleFetch::Outcome outcome;
    while ((outcome = m_fetch->poll()) == BundleFetch::Outcome::Running) {
        NoteProgress(m_fetch->progress());
        const auto listeners = m_activatedDownloadData->callbackProgress;
        listeners(name, m_fetch->progress());
        co_await nextFrame();
    }
    Finish(outcome);
    // Starts the next one at once, so that its file is opened while this frame is drawn.
    if (!m_activatedDownloadData && TakeNext())
        m_download.play(&m_manager, DownloadAssetbundle());
    else
        SetNextDownload();
}

void BundleDownloads::NoteProgress(float progress) {
    DownloadData& data = *m_activatedDownloadData;
    if (data.progressTime && progress <= data.progress) return;
    data.progress = progress;
    data.progressTime = gameClock().realTime;
}

bool BundleDownloads::IsWorthRetrying(BundleFetch::Outcome outcome) const {
    const DownloadData& data = *m_activatedDownloadData;
    if (outcome == BundleFetch::Outcome::Refused) return data.failures < MostRefusals;
    const bool isPatient =
        !data.isAwaited() || !data.progressTime || gameClock().realTime - *data.progressTime < s_stallTimeout;
    return outcome == BundleFetch::Outcome::Unreachable && isPatient;
}

void BundleDownloads::Finish(BundleFetch::Outcome outcome) {
    using enum BundleFetch::Outcome;
    const auto fetch = std::move(m_fetch);
    if (m_activatedDownloadData->referenceCount <= 0) return m_activatedDownloadData.reset();
    if (outcome != Loaded) ++m_activatedDownloadData->failures;
    if (IsWorthRetrying(outcome)) return Retry();

    const DownloadData data = *std::exchange(m_activatedDownloadData, std::nullopt);
    if (outcome == Loaded)
        data.callbackProgress(data.bundleName, 1);
    else
        log::error("the bundle \"", data.bundleName, "\" cannot be used: ", fetch->error());
    m_manager.OnBundleFetched(data, fetch->takeBundle());
}

void BundleDownloads::Retry() {
    DownloadData data = *std::exchange(m_activatedDownloadData, std::nullopt);
    data.retryTime = gameClock().realTime + std::min(LongestPause, s_firstRetryDelay * std::exp2(data.failures - 1));
    (data.load_immediately ? m_listBundlesToDownloadFirst : m_listBundlesToDownload).push_back(std::move(data));
}

// --- the rest ---

void BundleDownloads::SetPauseCaching(bool set_pause) {
    m_bPauseLateQueue = set_pause;
    if (!set_pause && !m_listBundlesToDownloadLate.empty() && !m_activatedDownloadData) SetNextDownload();
}

bool BundleDownloads::AttachProgressState(const std::string& bundle, const delegateProgress& progress) {
    bool isFound = false;
    EachOf(bundle, [&](DownloadData& data) {
        data.callbackProgress.add(progress);
        isFound = true;
    });
    return isFound;
}

void BundleDownloads::DetachProgressState(const std::string& bundle, const delegateProgress& progress) {
    EachOf(bundle, [&](DownloadData& data) { data.callbackProgress.remove(progress); });
}

void BundleDownloads::Clear() {
    m_download.clear();
    m_next.clear();
    m_fetch.reset();
    m_activatedDownloadData.reset();
    for (Queue* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload, &m_listBundlesToDownloadLate})
        queue->clear();
    m_bPauseLateQueue = false;
}

void BundleDownloads::ClearExcept(const std::vector<std::string>& bundles) {
    for (Queue* queue : {&m_listBundlesToDownloadFirst, &m_listBundlesToDownload})
        std::erase_if(*queue, [&](const DownloadData& data) {
            return std::ranges::find(bundles, data.bundleName) == bundles.end();
        });
}

}  // namespace archery
