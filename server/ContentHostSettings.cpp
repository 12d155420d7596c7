/*
 * Starts the content host from the settings and prepares what the resource check answers. The port
 * comes from the resource address, and the fault texts are parsed and given to the host. The
 * answer is put together anew at each call, so it follows the content folder and the time left of
 * the maintenance.
 */
#include "server/ContentHostSettings.h"

#include <chrono>
#include <sstream>

#include "engine/http/WebAddress.h"
#include "server/ResourceCheck.h"

namespace archery {

// The words are path, kind, value and times, parted by spaces. Kinds that need no value still take
// one before the count, as in "/refs/ Empty 0 1". A missing value stays 0 and a missing count
// leaves the fault on for good.
static HostFault parseFault(const std::string& text) {
    HostFault fault;
    std::string kind;
    std::istringstream words(text);
    words >> fault.Path >> kind;
    const auto known = enumFromName<EHostFault>(kind);
    if (!known) throw std::runtime_error("host_faults: \"" + text + "\" names no known fault");
    fault.Kind = *known;
    if (fault.Kind == EHostFault::Redirect)
        words >> fault.Target;
    else
        words >> fault.Value;
    if (int times = 0; words >> times) fault.Times = times;
    return fault;
}

std::unique_ptr<ContentHost> startContentHost(boost::asio::io_context& io, boost::asio::ssl::context* tls,
                                              const ContentHostSettings& settings, const std::string& gameServer) {
    const auto address = WebAddress::parse(settings.resource_url);
    if (!address) throw std::runtime_error("resource_url is no address");
    auto host = std::make_unique<ContentHost>(io, tls, std::stoi(address->port), settings.content_dir);

    std::vector<HostFault> faults;
    for (const std::string& text : settings.host_faults) faults.push_back(parseFault(text));
    host->setFaults(std::move(faults));

    using Clock = std::chrono::steady_clock;
    // Fixed once at the start. The steady clock keeps the countdown right even if the system's
    // time is changed.
    const auto maintenanceEnd = Clock::now() + std::chrono::seconds(settings.maintenance_seconds);
    // Everything is captured by value, because the function is called long after startContentHost
    // has returned.
    const auto current = [settings, gameServer, maintenanceEnd, self = host->address()] {
        CResultResourceServer answer = newestContent(settings.content_dir, self);
        answer.ErrorCode = static_cast<EResourceErrorCode>(settings.check_error);
        answer.ServerURL = gameServer;
        answer.MarketURL = settings.market_url;
        answer.IsRecommendUpdate = settings.recommend_update;
        answer.MaintenanceURL = settings.maintenance_url;
        // Rounded up, so that with 0.2 seconds left the answer still says 1 and not 0.
        const auto left = std::chrono::ceil<std::chrono::seconds>(maintenanceEnd - Clock::now());
        if (left.count() > 0) {
            // Replaces check_error, which applies again once the maintenance is over.
            answer.ErrorCode = EResourceErrorCode::MAINTENANCE_TIME;
            answer.RemainMaintenanceSec = static_cast<int32_t>(left.count());
        }
        return answer;
    };
    host->setPage(address->target, ResourceCheck(settings.exchange_key, current));
    return host;
}

}  // namespace archery
