// huntserver: the local game server. See --help.

#include <boost/asio/signal_set.hpp>
#include <iostream>

#include "engine/base/Log.h"
#include "engine/http/WebAddress.h"
#include "server/GameServer.h"
#include "server/Leagues.h"
#include "server/MovableClock.h"
#include "server/ResourceCheck.h"

using namespace archery;
namespace asio = boost::asio;

static constexpr std::string_view Help = R"(huntserver [--settings FILE] [--KEY VALUE]...

The game server for this machine, with the resource check and the content that clients ask for first.
It reads the same settings file as the game. Every key of the file can also be set on the command line.
Once clients can connect, it prints "ready" and the addresses of the game server and the content host.
SIGTERM ends it.

  data_dir            the folder for the players, one file each
  table_archive       the design tables; without it the newest in content_dir is used
  content_dir         what clients may download: refs/1.refs, av/1.av, loc/1.zip, ab/...
  resource_url        the address of the resource check; the content is on the same host
  game_port           0 picks a free one
  tls_certificate, tls_key  PEM files; without them connections are not encrypted
  country_code        the country that every client is told
  linkable_accounts   platform ids of test accounts, separated by commas
  first_stage         where new players begin, 1 to 6
  ping_seconds, resume_seconds, max_connections, max_players
  duel_wait_seconds   how long players wait for each other before the server plays the opponent
  clock_ahead_seconds sets the server's clock ahead, for example to test chests or the next day without waiting
  bulk                1: client and server pack several messages into one

To test how clients deal with special answers and faults:
  check_error, market_url, recommend_update, maintenance_seconds, maintenance_url
                      what the resource check answers
  host_faults         faults of the content host: [{"Path": "/refs", "Kind": "Cut", "Value": 1000}], see ContentHost.h
  late_ms             every answer is delayed by so many milliseconds
  login_error         every login is refused with this code
  drop_after          the connection is cut each time after so many requests
  silent_after        after so many requests nothing is answered until the client reconnects
  reject_after        after so many requests the client's session is ended
  deaf_to             requests with this number are never answered, for example 10010 (an animal was killed)
  refuse              requests with this number are always refused, for example 10006 (choose another lure)
  forget_sessions     1: after a lost connection, clients cannot resume their session
)";

// Works in three steps: it collects the pairs, then loads the settings files, then sets the single
// keys. So a key on the command line outweighs the file wherever it stands: with --game_port 0
// --settings my.file, the port stays 0.
static ServerSettings readSettings(int count, char** arguments) {
    ServerSettings settings;
    std::vector<std::pair<std::string, std::string>> values;
    for (int i = 1; i < count; i += 2) {
        const std::string key = arguments[i];
        // Keys and values come in pairs, so a key at the very end has no value to read.
        if (!key.starts_with("--") || i + 1 == count) throw std::runtime_error("expected --KEY VALUE, see --help");
        values.emplace_back(key.substr(2), arguments[i + 1]);
    }
    for (const auto& [key, value] : values)
        if (key == "settings") loadSettings(settings, value);
    for (const auto& [key, value] : values)
        if (key != "settings" && !setSetting(settings, key, value)) throw std::runtime_error("unknown setting " + key);
    if (settings.data_dir.empty()) throw std::runtime_error("the settings lack data_dir");
    return settings;
}

// Loads the archive named by table_archive, or else the newest one that clients can download.
static void loadTables(const ServerSettings& settings) {
    // An absent table_archive leaves the path empty. The archive is then the one that
    // newestContent() names, the function that also answers the resource check.
    fs::path file = settings.table_archive;
    if (file.empty()) file = settings.content_dir + newestContent(settings.content_dir, "").RefsFileName;
    const auto archive = readFile(file);
    if (!archive) throw std::runtime_error("cannot read the design tables: set table_archive or content_dir");
    if (!CReferenceManager::Instance().Load(*archive, settings.table_password))
        throw std::runtime_error("cannot use the design tables in " + file.string());
}

// Builds the server from the settings and then stays in io.run() until a signal comes. The order
// of the locals matters: they are destroyed in reverse, so io and tls, which server and host are
// given, outlive both.
static int run(const ServerSettings& settings) {
    std::string error;
    if (!CProtocolMethodManager::Initialize(gameMessages(), error)) throw std::runtime_error(error);

    // Stays empty without a certificate; server and host then get a null pointer and work
    // unencrypted.
    std::optional<asio::ssl::context> tls;
    if (!settings.tls_certificate.empty()) {
        tls.emplace(asio::ssl::context::tls_server);
        tls->set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
        tls->use_certificate_chain_file(settings.tls_certificate);
        tls->use_private_key_file(settings.tls_key, asio::ssl::context::pem);
    }
    loadTables(settings);
    // Comes before the server is built, so that it sees the shifted clock from its start.
    MovableClock::runAhead(TimeSpan::seconds(settings.clock_ahead_seconds));
    // The hint 1 tells Asio that a single thread runs this context; its handlers therefore follow
    // one another and need no locks among themselves.
    asio::io_context io(1);
    GameServer server(io, tls ? &*tls : nullptr, settings);
    const auto page = WebAddress::parse(settings.resource_url);
    if (!page) throw std::runtime_error("resource_url is missing in the settings, or is not a web address");
    // The content host listens on the port of resource_url, so the resource check and the
    // downloads share one address.
    ContentHost host(io, tls ? &*tls : nullptr, static_cast<uint16_t>(std::stoi(page->port)), settings.content_dir);
    FacePictures = host.address() + "/faces/";
    host.setFaults(settings.host_faults);
    // Fixed once at the start, so the time left shrinks from answer to answer: with 60 maintenance
    // seconds, a check after 20 seconds is told 40. Maintenance overrides check_error, which
    // applies again when no time is left.
    const auto maintenanceEnd = DateTime::utcNow() + TimeSpan::seconds(settings.maintenance_seconds);
    // Runs for each resource check. It captures settings, host, server and maintenanceEnd by
    // reference, which works because all of them live until run() returns.
    host.setFormHandler(page->target, ResourceCheck(settings.exchange_key, [&] {
                            CResultResourceServer answer = newestContent(settings.content_dir, host.address());
                            answer.ErrorCode = static_cast<EResourceErrorCode>(settings.check_error);
                            answer.ServerURL = server.address();
                            answer.MarketURL = settings.market_url;
                            answer.IsRecommendUpdate = settings.recommend_update;
                            answer.MaintenanceURL = settings.maintenance_url;
                            const int64_t secondsLeft = (maintenanceEnd - DateTime::utcNow()).wholeSeconds();
                            if (secondsLeft > 0) {
                                answer.ErrorCode = EResourceErrorCode::MAINTENANCE_TIME;
                                answer.RemainMaintenanceSec = static_cast<int32_t>(secondsLeft);
                            }
                            return answer;
                        }));
    asio::signal_set stop(io, SIGTERM, SIGINT);
    stop.async_wait([&](boost::system::error_code, int) { io.stop(); });
    // Printed after both hosts have been built. endl flushes, so a program that waits for this
    // line through a pipe gets it at once.
    std::cout << "ready " << server.address() << " " << host.address() << std::endl;
    io.run();
    return 0;
}

// Runs the server and turns exceptions into a log line and exit code 1. system_error is itself a
// std::exception, so its handler has to stand first or it would not be reached.
int main(int count, char** arguments) {
    // Help is given only when it is the sole argument; elsewhere --help would be read as a key
    // that needs a value.
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
        std::cout << Help;
        return 0;
    }
    try {
        return run(readSettings(count, arguments));
    } catch (const boost::system::system_error& error) {
        log::error("cannot start the server: ", error.code().message());
        return 1;
    } catch (const std::exception& error) {
        log::error(error.what());
        return 1;
    }
}
