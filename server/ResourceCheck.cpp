/*
 * Answers a client's encrypted question about the newest content and works out from a folder what
 * that content is. A form is decrypted, read as JSON, answered with what the callback returns at
 * that moment, and encrypted again with the same key. The folder scan builds the same type of
 * record that the callback returns.
 */
#include "server/ResourceCheck.h"

#include <charconv>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "net/engine/CEncryptor.h"
#include "net/game/ResourceServer.h"

namespace archery {

using namespace engine;

ResourceCheck::ResourceCheck(std::string exchangeKey, std::function<CResultResourceServer()> current)
    : m_exchangeKey(std::move(exchangeKey)), m_current(std::move(current)) {}

std::optional<std::string> ResourceCheck::operator()(std::string_view form) const {
    try {
        if (!form.starts_with("MSG=")) return std::nullopt;
        CResourceRequestInfo request;
        fromJson(parseJson(CEncryptor::Decrypt(m_exchangeKey, form.substr(4))), request);
        CResultResourceServer answer = m_current();
        // 0 keeps the server group that m_current() gave; another number replaces it for this one
        // answer.
        if (request.ForcedServerGroupType != 0)
            answer.ServerGroupType = static_cast<EServerGroupType>(request.ForcedServerGroupType);
        return CEncryptor::Encrypt(m_exchangeKey, json::serialize(toJson(answer)));
    } catch (const std::exception&) {
        log::throttledWarning("resource check: refused a request that cannot be decrypted or read");
        return std::nullopt;
    }
}

static int newestNumber(const fs::path& folder, std::string_view extension) {
    int newest = 0;
    std::error_code ignored;
    // Thanks to the error code, a missing folder gives an empty loop instead of an exception, and
    // the result is 0.
    for (const auto& entry : fs::directory_iterator(folder, ignored)) {
        const std::string stem = entry.path().stem();
        int number = 0;
        const auto end = std::from_chars(stem.data(), stem.data() + stem.size(), number).ptr;
        // The stem must be a number to its last character, and numbers are compared by value: of
        // 9.refs, 10.refs and 11b.refs, the result is 10.
        if (entry.path().extension() == extension && end == stem.data() + stem.size())
            newest = std::max(newest, number);
    }
    return newest;
}

CResultResourceServer newestContent(const fs::path& folder, const std::string& hostAddress) {
    const auto addressOf = [&](const std::string& part, const std::string& extension) {
        const int number = newestNumber(folder / part, extension);
        // 0 means that nothing was found; the name then stays empty.
        return number > 0 ? hostAddress + "/" + part + "/" + std::to_string(number) + extension : std::string();
    };
    CResultResourceServer content;
    content.ServerGroupType = EServerGroupType::Release;
    if (folder.empty()) return content;
    content.ResourceVersion = newestNumber(folder / "refs", ".refs");
    content.RefsFileName = addressOf("refs", ".refs");
    content.AvFileName = addressOf("av", ".av");
    content.LocalFileName = addressOf("loc", ".zip");
    content.BaseAssetURL = hostAddress + "/ab";
    return content;
}

}  // namespace archery
