#pragma once

// The first request of the game: which game server, which content, and may this build play? It is sent as a form,
// encrypted with the exchange key from the settings.

#include <functional>
#include <optional>
#include <string>

#include "engine/http/HttpService.h"
#include "net/game/CResultResourceServer.h"

namespace archery {

struct CResourceRequestInfo {
    std::string BuildVersionString;
    int32_t StoreType = 0;
    int32_t ResourceVersion = 0;  // the client's current content version
    int32_t ForcedServerGroupType = 0;
    FIELDS(CResourceRequestInfo, BuildVersionString, StoreType, ResourceVersion, ForcedServerGroupType)
};

class ResourceServer {
public:
    // Calls `answer` on the main thread; before ask() returns only when the request cannot be sent. `result` is nullopt
    // when the server's answer is empty. On any failure, its ErrorCode is INVALID and `failure` contains the reason. A
    // new request cancels the previous one.
    using Answer = std::function<void(std::optional<CResultResourceServer> result, const std::string& failure)>;
    void ask(const std::string& address, const std::string& exchangeKey, const CResourceRequestInfo& request,
             Answer answer);

    static std::string writeForm(const std::string& exchangeKey, const CResourceRequestInfo& request);
    // Throws an exception for an invalid answer.
    static std::optional<CResultResourceServer> readAnswer(const std::string& exchangeKey, std::string body);

private:
    engine::HttpJob m_job;
};

}  // namespace archery
