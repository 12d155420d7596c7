#pragma once

// Combines the progress of several bundle downloads into one number.

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/base/Ref.h"

namespace archery {

class AssetDownloadChecker : public engine::Tracked {
public:
    ~AssetDownloadChecker() override;

    // `names` are bundles or assets in them. Reports progress from 0 to 1; at once 1 when nothing is to be downloaded.
    void CheckPreloadState(const std::vector<std::string>& names, std::function<void(float)> progress);
    bool IsProcessing() const { return !m_dicBundleNamesToLoad.empty(); }
    void Clear();

private:
    void OnAssetProgress(const std::string& bundle, float rate);

    std::map<std::string, float> m_dicBundleNamesToLoad;
    std::function<void(float)> m_callbackProgress;
};

}  // namespace archery
