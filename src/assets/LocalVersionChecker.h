#pragma once

// Loads the sheet of localized texts that the resource server named: from the cache or from the content host. Exists
// for one update only and then destroys its own object.

#include <functional>
#include <string>

#include "core/MonoSingleton.h"
#include "engine/base/Files.h"
#include "engine/http/HttpService.h"

namespace archery {

class LocalVersionChecker : public MonoSingleton<LocalVersionChecker> {
public:
    // The callback is called in any case. After a failure, the game keeps its current texts.
    void CheckLocalizationVersion(const std::string& fileURL, std::function<void()> callback);

    // Version of a cached sheet; 0 when it is not in the cache.
    static int GetLocalVersion(const std::string& url);
    static std::string GetLocale();  // of the device

private:
    void DownloadLocalFile(const std::string& fileURL);
    void StartRead(const std::string& sheet);
    void Close();

    std::function<void()> m_Callback;
    engine::HttpJob m_download;
};

}  // namespace archery
