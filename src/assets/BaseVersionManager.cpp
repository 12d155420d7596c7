/*
 * Brings the data tables and bundle lists up to date, from files shipped with the game or from the
 * web. LoadVersion must run first, as it sets the shipped versions that CheckDownloadData compares
 * with when it fills m_listDownload. SetNextDownload then takes one entry at a time, ProcessWWW
 * fetches it, and OnCallbackDownload retries or hands the content to the callbacks.
 * m_activatedDownload marks the entry in progress and must be reset before the next can start.
 */
#include "assets/BaseVersionManager.h"

#include "assets/AssetManager.h"
#include "assets/AssetVersions.h"
#include "core/AssetDefines.h"
#include "data/tables/ZipReader.h"
#include "engine/base/Log.h"
#include "engine/http/WebAddress.h"
#include "engine/object/Resources.h"

namespace archery {

using namespace engine;

fs::path BaseVersionManager::GetVersionFilePath() {
    return AssetDefines::s_cacheFolder;
}

// "https://host/12.refs" names version 12.
static int versionFromUrl(const std::string& url) {
    const auto address = WebAddress::parse(url);
    return address ? parseInteger(fs::path(address->fileName()).stem().string()).value_or(0) : 0;
}

static bool isTableArchive(std::string_view bytes) {
    try {
        return ZipReader(bytes).count() > 0;
    } catch (const ZipError&) {
        return false;
    }
}

static bool isBundleList(std::string_view bytes) {
    return !AssetVersions::Load(bytes).empty();
}

void BaseVersionManager::LoadVersion() {
    m_RefsData = {.extension = REFSFILE_EXTENTION};
    m_AssetData = {.extension = AVFILE_EXTENTION};
    const auto text = resources().load<TextAsset>(enumName(AssetDefines::GetOSType()));
    if (!text) return;
    // "12,34" means shipped tables of version 12 and a shipped bundle list of version 34. Without
    // a comma only the first is set.
    const std::string_view versions = text->bytes;
    const size_t comma = std::min(versions.find(','), versions.size());
    m_RefsData.attached = parseInteger(versions.substr(0, comma)).value_or(0);
    if (comma < versions.size()) m_AssetData.attached = parseInteger(versions.substr(comma + 1)).value_or(0);
}

void BaseVersionManager::LoadResourceData(int revision, const std::string& fileURL, const std::string& avURL,
                                          std::function<void(const std::string&)> eventTables,
                                          AssetLists eventAssetLists, std::function<void(bool)> eventEnd) {
    m_eventEnd = std::move(eventEnd);
    m_eventLoadTables = std::move(eventTables);
    m_eventLoadAssetLists = std::move(eventAssetLists);
    // The order of these two calls is the order of the queue: tables are handed over before bundle
    // lists.
    CheckDownloadData(VersionType::Resource, fileURL, revision, 0);
    // Without an address the shipped version becomes the target, so that only the shipped list is
    // read.
    CheckDownloadData(VersionType::Asset, avURL, 0, avURL.empty() ? m_AssetData.attached : 0);
    SetNextDownload(true);
}

// Stops the routine and drops the callbacks, m_eventProcessing included, which LoadResourceData
// does not set again. The versions found by LoadVersion are kept.
void BaseVersionManager::Clear() {
    m_wwwEnum.clear();
    m_listDownload.clear();
    m_activatedDownload = {};
    m_eventProcessing = nullptr;
    m_eventEnd = nullptr;
    m_eventLoadTables = nullptr;
    m_eventLoadAssetLists = nullptr;
}

void BaseVersionManager::CheckDownloadData(VersionType type, const std::string& url, int revision, int target_version) {
    if (target_version == 0) target_version = versionFromUrl(url);
    if (target_version <= 0) return;
    VersionData& data = DataOf(type);
    data.download = target_version;
    data.revision = revision != 0 ? revision : target_version;

    // The shipped bundle list is always read: it tells which bundles came with the game.
    const bool isAttached = target_version == data.attached;
    // An entry without a target version stands for the shipped file. With a shipped list 34 and an
    // address for 36, the shipped list is queued first and the download second; for tables, only
    // the download is queued.
    if (isAttached || (type == VersionType::Asset && data.attached > 0)) m_listDownload.push_back({type});
    if (!isAttached) m_listDownload.push_back({type, target_version, url});
}

void BaseVersionManager::SetNextDownload(bool isSuccess) {
    if (m_activatedDownload.type != VersionType::None) return;
    // The first failure ends the whole run, even if entries are still waiting. An empty queue
    // counts as success.
    if (!isSuccess || m_listDownload.empty()) {
        UpdateProcessing(VersionType::None, 0);
        // Called through a copy, because the callback may call Clear, which would destroy the
        // function while it runs.
        if (const auto eventEnd = m_eventEnd) eventEnd(isSuccess);
        return;
    }
    m_activatedDownload = m_listDownload.front();
    m_listDownload.pop_front();
    m_wwwEnum.play(this, ProcessWWW());
}

Routine BaseVersionManager::ProcessWWW() {
    const DownloadData data = m_activatedDownload;
    HttpResponse answer;
    if (data.target_version == 0) {
        // Even a shipped file is answered a frame later, so its callbacks never run inside the
        // call that started the routine.
        co_await nextFrame();
        answer = ReadAttached(data);
    } else {
        bool isDone = false;
        const HttpRequest request{
            .address = data.target_url,
            .cacheFile = GetVersionFilePath() / (std::to_string(data.target_version) + DataOf(data.type).extension),
            .isValid = data.type == VersionType::Resource ? isTableArchive : isBundleList};
        // The callback writes to locals of this routine. The job is declared after them and is
        // therefore destroyed before them if the routine is dropped.
        const HttpJob job = HttpService::Instance().start(request, [&](HttpResponse given) {
            answer = std::move(given);
            isDone = true;
        });
        while (!isDone) {
            UpdateProcessing(data.type, job.progress());
            co_await nextFrame();
        }
        // The next start reads the tables from the cache, so a file that could not be stored there counts as failed.
        if (data.type == VersionType::Resource && !answer.isSaved) answer.error = "the file could not be stored";
    }
    if (answer.succeeded()) UpdateProcessing(data.type, 1);
    // Has to stay the last step, since it may play ProcessWWW anew in the same m_wwwEnum.
    OnCallbackDownload(answer);
}

// Packs the file into an HttpResponse, so that OnCallbackDownload treats shipped and downloaded
// data alike, retries included.
HttpResponse BaseVersionManager::ReadAttached(const DownloadData& data) const {
    const bool isCommon = data.type == VersionType::Resource;
    const fs::path file =
        AssetManager::GetStreamingAssetResourceFolder(isCommon) / DataOf(data.type).GetAttachedFileName();
    auto bytes = readFile(file);
    if (bytes) return {.body = std::move(*bytes)};
    log::error("the game's own file ", file.string(), " is missing");
    return {.error = "missing"};
}

void BaseVersionManager::OnCallbackDownload(const HttpResponse& answer) {
    if (!answer.succeeded()) {
        // The entry stays active during retries, which keeps its count. Counting from 0, a limit
        // of 3 would allow three attempts in all.
        if (++m_activatedDownload.try_count < TRY_MAX_COUNT) return m_wwwEnum.play(this, ProcessWWW());
        m_activatedDownload = {};
        return SetNextDownload(false);
    }
    // Taken out before the callbacks run, so that SetNextDownload below is not stopped by an
    // active entry.
    const DownloadData data = std::exchange(m_activatedDownload, {});
    const std::string fileName = std::to_string(data.target_version);
    if (data.type == VersionType::Resource) {
        CompleteDownload(data.type, m_RefsData.revision, fileName);
        if (m_eventLoadTables) m_eventLoadTables(answer.body);
    } else {
        const bool isAttached = data.target_version == 0;
        // A shipped list is only handed on; CompleteDownload is for downloaded ones.
        if (!isAttached) CompleteDownload(data.type, data.target_version, fileName);
        if (m_eventLoadAssetLists) m_eventLoadAssetLists(isAttached, answer.body);
    }
    SetNextDownload(true);
}

void BaseVersionManager::UpdateProcessing(VersionType type, float rate) const {
    if (m_eventProcessing) m_eventProcessing(type, rate);
}

}  // namespace archery
