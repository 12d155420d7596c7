/*
 * Attaches itself to the progress of each bundle that AssetManager accepts, keeps the latest rate
 * by bundle name, and reports the mean. It detaches when all are complete, when a new check starts
 * or when it is destroyed.
 */
#include "assets/AssetDownloadChecker.h"

#include "assets/AssetManager.h"

namespace archery {

AssetDownloadChecker::~AssetDownloadChecker() {
    Clear();
}

void AssetDownloadChecker::CheckPreloadState(const std::vector<std::string>& names,
                                             std::function<void(float)> progress) {
    Clear();
    m_callbackProgress = std::move(progress);
    for (const std::string& name : names) {
        const std::string bundle = AssetManager::GetBundleFileName(name);  // progress is reported under this name
        if (!m_dicBundleNamesToLoad.contains(bundle) &&
            AssetManager::Instance()->AttachProgressState(true, bundle, {this, &AssetDownloadChecker::OnAssetProgress}))
            m_dicBundleNamesToLoad[bundle] = 0;
    }
    if (!IsProcessing() && m_callbackProgress) m_callbackProgress(1);
}

void AssetDownloadChecker::OnAssetProgress(const std::string& bundle, float rate) {
    m_dicBundleNamesToLoad[bundle] = rate;
    float sum = 0;
    // Bundles count equally, whatever their size: rates of 1 and 0.5 give 0.75.
    for (const auto& [name, part] : m_dicBundleNamesToLoad) sum += part;
    const float mean = sum / static_cast<float>(m_dicBundleNamesToLoad.size());
    // A copy, because Clear() drops the member. Clearing before the last call lets the callback
    // start a new check without losing it.
    const auto progress = m_callbackProgress;
    if (mean >= 1) Clear();
    if (progress) progress(mean);
}

void AssetDownloadChecker::Clear() {
    if (AssetManager* assets = AssetManager::Existing())
        for (const auto& [bundle, rate] : m_dicBundleNamesToLoad)
            assets->DetachProgressState(bundle, {this, &AssetDownloadChecker::OnAssetProgress});
    m_dicBundleNamesToLoad.clear();
    m_callbackProgress = nullptr;
}

}  // namespace archery
