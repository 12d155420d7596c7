#pragma once

// What the local server reads from the settings file, the environment and its command line. The last group makes the
// server misbehave on purpose, to test how clients deal with that.

#include "net/game/GameSettings.h"
#include "server/ContentHost.h"

namespace archery {

struct ServerSettings : GameSettings {
    int32_t game_port = 0;        // 0: any free port
    std::string content_dir;      // has the folders "refs", "av", "ab" and "loc"; empty: nothing to download
    std::string table_archive;    // the design tables; without it, the newest in content_dir
    std::string tls_certificate;  // PEM files; empty: connections are not encrypted
    std::string tls_key;
    std::string country_code = "US";
    std::vector<std::string> linkable_accounts;  // platform ids of test accounts; no other can be linked
    int32_t first_stage = 1;                     // where new players begin
    int32_t max_connections = 200;
    int32_t max_players = 10'000;
    int32_t ping_seconds = 10;
    int32_t resume_seconds = 60;      // how long a disconnected client can resume its session
    int32_t duel_wait_seconds = 6;    // how long players wait for each other before the server plays the opponent
    int32_t clock_ahead_seconds = 0;  // how far the server's clock runs ahead of real time
    bool bulk = false;                // client and server pack several messages into one

    int32_t check_error = 0;             // the resource check answers with this code
    int32_t maintenance_seconds = 0;     // the resource check reports maintenance for so long after the start
    std::string maintenance_url;         // web page about the maintenance
    std::string market_url;              // the resource check calls every build too old and names this page
    bool recommend_update = false;       // the resource check recommends an update
    std::vector<HostFault> host_faults;  // the content host fails in these ways
    int32_t late_ms = 0;                 // requests are answered this much later
    int32_t login_error = 0;             // every login is refused with this code
    int32_t drop_after = 0;              // the connection is cut after every so many requests
    int32_t silent_after = 0;            // after so many requests nothing is answered until the client reconnects
    int32_t reject_after = 0;            // after so many requests the client is thrown out
    int32_t deaf_to = 0;                 // requests with this protocol id are never answered
    int32_t refuse = 0;                  // requests with this protocol id are refused
    bool forget_sessions = false;        // clients cannot resume their sessions

    FIELDS_DERIVED(ServerSettings, GameSettings, game_port, content_dir, table_archive, tls_certificate, tls_key,
                   country_code, linkable_accounts, first_stage, max_connections, max_players, ping_seconds,
                   resume_seconds, duel_wait_seconds, clock_ahead_seconds, bulk, check_error, maintenance_seconds,
                   maintenance_url, market_url, recommend_update, host_faults, late_ms, login_error, drop_after,
                   silent_after, reject_after, deaf_to, refuse, forget_sessions)
};

}  // namespace archery
