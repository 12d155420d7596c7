#pragma once

// A web address, split into its parts. Every address that the client contacts is checked here, as servers send
// addresses in their answers and none of them is trusted.

#include <optional>
#include <string>
#include <string_view>

namespace engine {

struct WebAddress {
    std::string scheme;  // "http", "https", "ws" or "wss"
    std::string host;    // lower case; an IPv6 address stands without its brackets
    std::string port;
    std::string target;  // path and query; begins with "/"

    // Returns nothing if the text has another scheme, a user name or invalid characters.
    static std::optional<WebAddress> parse(std::string_view text);

    bool isSecure() const { return scheme == "https" || scheme == "wss"; }
    bool isLoopback() const;

    // With TLS to any host, without it only to this machine.
    bool mayConnect() const { return isSecure() || isLoopback(); }

    std::string hostHeader() const;  // with the port unless it is the scheme's default
    std::string fileName() const;    // the path's last part, without the query
    std::string text() const;        // the whole address
    std::string origin() const;      // without path and query, for the log
};

}  // namespace engine
