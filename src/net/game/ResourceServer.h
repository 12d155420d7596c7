#pragma once

// The question with which the game starts: which game server, which content, and may this build play?
// It travels as one posted form under the exchange key of the settings.

#include <functional>
#include <optional>
#include <string>

#include "engine/http/HttpService.h"
#include "net/game/CResultResourceServer.h"

namespace archery {

struct CResourceRequestInfo {
    std::string BuildVersionString;
    int32_t StoreType = 0;
    int32_t ResourceVersion = 0;  // the content that the client holds
    int32_t ForcedServerGroupType = 0;
    FIELDS(CResourceRequestInfo, BuildVersionString, StoreType, ResourceVersion, ForcedServerGroupType)
};

class ResourceServer {
public:
    // Answered on the main thread, within this call only when the question cannot be put. An empty
    // answer of the server gives none. On any failure the answer carries the code INVALID, and `failure`
    // tells why. A new question drops the one before.
    using Answer = std::function<void(std::optional<CResultResourceServer> result, const std::string& failure)>;
    void ask(const std::string& address, const std::string& exchangeKey, const CResourceRequestInfo& request,
             Answer answer);

    static std::string writeForm(const std::string& exchangeKey, const CResourceRequestInfo& request);
    // Raises an exception for whatever is not such an answer.
    static std::optional<CResultResourceServer> readAnswer(const std::string& exchangeKey, std::string body);

private:
    engine::HttpJob m_job;
};

}  // namespace archery
