/*
 * Splits the text of a web address into checked parts and joins them again. parse() works from
 * left to right: scheme, target, port, host. The scheme comes first because the default port
 * depends on it. If a check fails, it returns nothing instead of a partly filled address. The
 * other methods build on its results, such as a target that begins with "/" and an IPv6 host
 * without brackets.
 */
#include "engine/http/WebAddress.h"

#include <algorithm>
#include <boost/asio/ip/address.hpp>
#include <cctype>
#include <charconv>

#include "engine/base/Letters.h"

namespace engine {

static std::string_view defaultPort(const WebAddress& address) {
    return address.isSecure() ? "443" : "80";
}

static bool isHostName(std::string_view host) {
    return !host.empty() && host.size() <= 253 && std::all_of(host.begin(), host.end(), [](unsigned char c) {
        return std::isalnum(c) || c == '.' || c == '-' || c == '_';
    });
}

static bool isPort(std::string_view port) {
    unsigned number = 0;
    const auto [end, error] = std::from_chars(port.data(), port.data() + port.size(), number);
    // The whole text must be a number: "80x" stops early, an empty text gives an error, and 70000
    // is out of range.
    return error == std::errc{} && end == port.data() + port.size() && number >= 1 && number <= 65535;
}

std::optional<WebAddress> WebAddress::parse(std::string_view text) {
    if (text.size() > 4096) return std::nullopt;
    // Excluding blanks and control characters keeps line breaks out of the HTTP header that is
    // built from these parts.
    const bool isPlain = std::all_of(text.begin(), text.end(), [](unsigned char c) { return c > 0x20 && c < 0x7f; });
    const auto schemeEnd = text.find("://");
    if (!isPlain || schemeEnd == std::string_view::npos) return std::nullopt;

    WebAddress address;
    address.scheme = lowerCase(text.substr(0, schemeEnd));
    if (address.scheme != "http" && address.scheme != "https" && address.scheme != "ws" && address.scheme != "wss")
        return std::nullopt;
    text.remove_prefix(schemeEnd + 3);
    // The fragment concerns the client alone and is not sent to a host.
    text = text.substr(0, text.find('#'));

    const auto hostEnd = std::min(text.find_first_of("/?"), text.size());
    std::string_view host = text.substr(0, hostEnd);
    address.target = text.substr(hostEnd);
    if (address.target.empty() || address.target.front() != '/') address.target.insert(0, "/");

    std::string_view port = defaultPort(address);
    const auto bracket = host.starts_with('[') ? host.find(']') : std::string_view::npos;
    // Starts behind an IPv6 address, whose own colons do not introduce a port: in "[::1]:8080" the
    // bracket is at 4 and the colon found at 5.
    const auto colon = host.find(':', bracket == std::string_view::npos ? 0 : bracket);
    if (colon != std::string_view::npos) {
        port = host.substr(colon + 1);
        host = host.substr(0, colon);
    }
    if (!isPort(port)) return std::nullopt;
    address.port = port;

    if (bracket != std::string_view::npos) {
        // Refuses text between the bracket and the port, as in "[::1]x:80".
        if (bracket != host.size() - 1) return std::nullopt;
        host = host.substr(1, host.size() - 2);
        boost::system::error_code error;
        boost::asio::ip::make_address_v6(std::string(host), error);
        if (error) return std::nullopt;
    } else if (!isHostName(host)) {
        return std::nullopt;
    }
    address.host = lowerCase(host);
    return address;
}

// Judges the text without a DNS look-up: "localhost", 127.x.x.x and ::1 count, but no other name,
// wherever it may lead.
bool WebAddress::isLoopback() const {
    if (host == "localhost") return true;
    boost::system::error_code error;
    const auto number = boost::asio::ip::make_address(host, error);
    return !error && number.is_loopback();
}

std::string WebAddress::hostHeader() const {
    // Among parsed hosts, a colon occurs just in IPv6 addresses. They get their brackets back, so
    // that a port can follow: "[::1]:8443".
    const std::string name = host.find(':') == std::string::npos ? host : "[" + host + "]";
    return port == defaultPort(*this) ? name : name + ":" + port;
}

std::string WebAddress::fileName() const {
    // The query goes first, as it may contain slashes: "/a/b.png?x=/1" gives "b.png". A path that
    // ends with "/" gives an empty name.
    const std::string path = target.substr(0, target.find('?'));
    return path.substr(path.rfind('/') + 1);
}

std::string WebAddress::origin() const {
    return scheme + "://" + hostHeader();
}

std::string WebAddress::text() const {
    return origin() + target;
}

}  // namespace engine
