#pragma once

// Brings the term sheet that the resource server named into the game: from the cache if it was fetched
// before, otherwise from the content host. Lives for one update and destroys its own object then.

#include <functional>
#include <string>

#include "core/MonoSingleton.h"
#include "engine/base/Files.h"
#include "engine/http/HttpService.h"

namespace archery {

class LocalVersionChecker : public MonoSingleton<LocalVersionChecker> {
public:
    // The callback comes in every case; the game goes on with the texts that it has.
    void CheckLocalizationVersion(const std::string& fileURL, std::function<void()> callback);

    // The number of a cached sheet; 0 without one.
    static int GetLocalVersion(const std::string& url);
    static std::string GetLocale();  // the device's own

private:
    void DownloadLocalFile(const std::string& fileURL);
    void StartRead(const std::string& sheet);
    void Close();

    std::function<void()> m_Callback;
    engine::HttpJob m_download;
};

}  // namespace archery
