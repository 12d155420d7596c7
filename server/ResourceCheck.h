#pragma once

// The resource check: a page of the content host that every client asks first for the game server's address and the
// newest content.

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Files.h"
#include "net/game/CResultResourceServer.h"

namespace archery {

class ResourceCheck {
public:
    // `current` is asked for every client, so that new content is offered without a restart.
    ResourceCheck(std::string exchangeKey, std::function<CResultResourceServer()> current);

    // Returns nothing for a form that is not encrypted with the right key.
    std::optional<std::string> operator()(std::string_view form) const;

private:
    std::string m_exchangeKey;
    std::function<CResultResourceServer()> m_current;
};

// The newest content below a host's folder: "refs/<number>.refs", "av/<number>.av", "loc/<number>.zip" and the bundles,
// "ab/<version>/<file>". What the folder lacks, the client takes from its own shipped files.
CResultResourceServer newestContent(const engine::fs::path& folder, const std::string& hostAddress);

}  // namespace archery
