#pragma once

// What the settings file and the command line say about the local content host and the resource check,
// which it answers. The last group makes both misbehave, to see how a client copes.

#include <memory>

#include "net/game/GameSettings.h"
#include "server/ContentHost.h"

namespace archery {

struct ContentHostSettings : GameSettings {
    std::string content_dir;  // "refs", "av", "ab" and "loc" below it; without it clients use what they have

    int32_t check_error = 0;          // the resource check answers with this code
    std::string market_url;           // every build is too old and is sent here
    bool recommend_update = false;    // a newer build may be had
    int32_t maintenance_seconds = 0;  // counted from the server's start
    std::string maintenance_url;
    std::vector<std::string> host_faults;  // "/refs/ Cut 1000 1": path, kind, value, times

    FIELDS_DERIVED(ContentHostSettings, GameSettings, content_dir, check_error, market_url, recommend_update,
                   maintenance_seconds, maintenance_url, host_faults)
};

// Listens where `resource_url` points. Raises a runtime_error for settings that make no sense.
std::unique_ptr<ContentHost> startContentHost(boost::asio::io_context& io, boost::asio::ssl::context* tls,
                                              const ContentHostSettings& settings, const std::string& gameServer);

}  // namespace archery
