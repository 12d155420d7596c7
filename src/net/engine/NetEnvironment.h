#pragma once

// The clocks, timers and WebSockets of a connection: NetworkThread in the game, another implementation in tests.

#include <functional>
#include <memory>
#include <string>

#include "engine/base/DateTime.h"
#include "net/engine/Bytes.h"

namespace archery {

using namespace engine;

// Callbacks for the events of one socket. They run one at a time on the network thread, and may still be called shortly
// after the socket was destroyed.
struct WebSocketEvents {
    std::function<void()> opened;
    std::function<void(Bytes message)> received;
    std::function<void(std::string reason)> closed;  // always the last event, also when the socket never opened
};

// One connection to a server. The destructor closes it. No function blocks until the network answers.
class WebSocket {
public:
    virtual ~WebSocket() = default;
    virtual void Open() = 0;
    virtual void Send(std::shared_ptr<const Bytes> message) = 0;  // thread-safe; keeps the order of the calls
};

class NetEnvironment {
public:
    using Timer = std::shared_ptr<void>;  // the timer runs until the last reference is released

    virtual ~NetEnvironment() = default;

    virtual TimeSpan Now() = 0;     // monotonic; also runs while the device sleeps
    virtual DateTime UtcNow() = 0;  // the device's clock

    virtual std::unique_ptr<WebSocket> CreateSocket(const std::string& address, WebSocketEvents events) = 0;

    // Calls `work` on the network's thread after `delay` and then every `period`.
    virtual Timer StartTimer(TimeSpan delay, TimeSpan period, std::function<void()> work) = 0;
};

}  // namespace archery
