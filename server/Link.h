#pragma once

// The WebSocket connection to one client, with or without TLS. Frames go out in the order of send(). All calls are safe
// on a closed link.

#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <memory>
#include <optional>

#include "net/engine/Bytes.h"

namespace archery {

class Link {
public:
    static constexpr size_t MaxFrame = 64 << 10;    // no honest client sends more at once
    static constexpr size_t MaxWaiting = 16 << 20;  // bytes that a client may leave unread

    virtual ~Link() = default;

    // Does the TLS and WebSocket handshakes. Null when they fail or take too long.
    static boost::asio::awaitable<std::shared_ptr<Link>> open(boost::asio::ip::tcp::socket socket,
                                                              boost::asio::ssl::context* tls);

    // The next frame; nothing once the link is closed.
    virtual boost::asio::awaitable<std::optional<Bytes>> receive() = 0;
    virtual void send(std::shared_ptr<const Bytes> frame) = 0;
    virtual void close() = 0;  // what was sent before still goes out
};

}  // namespace archery
