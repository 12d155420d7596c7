#pragma once

// An address on the network, taken apart. Everything that the client contacts passes through here:
// servers name addresses in their answers, and none of them is trusted.

#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct WebAddress {
    std::string scheme;  // "http", "https", "ws" or "wss"
    std::string host;    // lower case; an IPv6 address stands without its brackets
    std::string port;
    std::string target;  // path and query; begins with "/"

    // Nothing for another scheme, a user name, or characters that have no place in an address.
    static std::optional<WebAddress> parse(std::string_view text);

    bool isSecure() const { return scheme == "https" || scheme == "wss"; }
    bool isLoopback() const;

    // Over TLS to anywhere, in clear only within this machine.
    bool mayConnect() const { return isSecure() || isLoopback(); }

    std::string hostHeader() const;  // the port is named unless it is the scheme's own
    std::string fileName() const;    // the path's last part, without the query
    std::string text() const;        // the whole address
    std::string origin() const;      // without path and query, for the log
};

}  // namespace engine
