#include "assets/LocalVersionChecker.h"

#include <random>

#include "assets/AssetVersions.h"
#include "assets/ClientVersion.h"
#include "core/AssetDefines.h"
#include "data/tables/Encryption.h"
#include "data/tables/ZipReader.h"
#include "engine/http/WebAddress.h"
#include "engine/localization/Localization.h"
#include "platform/Device.h"

namespace archery {

// The sheet's text; empty when the bytes are no archive with a text in it.
static std::string unzipSheet(std::string_view bytes) {
    try {
        return Encryption::UnzipDataOneFile(bytes).value_or("");
    } catch (const ZipError&) {
        return {};
    }
}

// Sheets are fetched over TLS, whatever the server's address says.
static std::string secureAddress(const std::string& url) {
    const size_t schemeEnd = url.find("://");
    return "https://" + (schemeEnd == std::string::npos ? url : url.substr(schemeEnd + 3));
}

// The cache file of a sheet; an empty path when the URL does not name a zip file.
static fs::path cacheFile(const std::string& url) {
    const auto address = WebAddress::parse(secureAddress(url));
    const std::string name = address ? address->fileName() : "";
    return isSafeFileName(name) && name.ends_with(".zip") ? AssetDefines::s_cacheFolder / "loc" / name : fs::path();
}

int LocalVersionChecker::GetLocalVersion(const std::string& url) {
    const fs::path file = cacheFile(url);
    std::error_code ignored;
    return fs::exists(file, ignored) ? parseInteger(file.stem().string()).value_or(0) : 0;
}

std::string LocalVersionChecker::GetLocale() {
    return Device::Locale();
}

void LocalVersionChecker::CheckLocalizationVersion(const std::string& fileURL, std::function<void()> callback) {
    m_Callback = std::move(callback);
    if (fileURL.empty()) return Close();
    DownloadLocalFile(fileURL);
}

void LocalVersionChecker::DownloadLocalFile(const std::string& fileURL) {
    // The random number prevents caches on the way from returning an old copy.
    const auto number = std::random_device()() & 0x7fffffff;
    const HttpRequest request{.address = secureAddress(fileURL) + "?t=" + std::to_string(number),
                              .cacheFile = cacheFile(fileURL),
                              .isValid = [](std::string_view bytes) { return !unzipSheet(bytes).empty(); }};
    m_download = HttpService::Instance().start(request, [this, fileURL](const HttpResponse& answer) {
        if (answer.succeeded()) {
            if (answer.isSaved) ClientVersion::CurrLocalizationVersion = GetLocalVersion(fileURL);
            StartRead(answer.body);
        }
        Close();
    });
}

void LocalVersionChecker::StartRead(const std::string& sheet) {
    Localization::Instance().import("sheet", unzipSheet(sheet));
}

void LocalVersionChecker::Close() {
    const auto callback = std::exchange(m_Callback, nullptr);
    m_download.cancel();
    object().destroyNow();  // first: the callback may start the next update, on a new object
    if (callback) callback();
}

}  // namespace archery
