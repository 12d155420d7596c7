#pragma once

// What a connection needs from the world around it: clocks, timers and WebSockets. The game uses
// NetworkThread; tests put their own in its place.

#include <functional>
#include <memory>
#include <string>

#include "engine/base/DateTime.h"
#include "net/engine/Bytes.h"

namespace archery {

using namespace engine;

// The events of one socket, called one after the other on the network's thread. They may still come in
// shortly after the socket was destroyed.
struct WebSocketEvents {
    std::function<void()> opened;
    std::function<void(Bytes message)> received;
    std::function<void(std::string reason)> closed;  // the last one, also when it never opened
};

// One attempt to talk to a server. Destroying it closes it; no call waits for the network.
class WebSocket {
public:
    virtual ~WebSocket() = default;
    virtual void Open() = 0;
    virtual void Send(std::shared_ptr<const Bytes> message) = 0;  // from any thread, in this order
};

class NetEnvironment {
public:
    using Timer = std::shared_ptr<void>;  // runs until it is dropped

    virtual ~NetEnvironment() = default;

    virtual TimeSpan Now() = 0;     // steady: never set back, runs on while the device sleeps
    virtual DateTime UtcNow() = 0;  // the device's clock

    virtual std::unique_ptr<WebSocket> CreateSocket(const std::string& address, WebSocketEvents events) = 0;

    // Calls `work` on the network's thread after `delay` and then every `period`.
    virtual Timer StartTimer(TimeSpan delay, TimeSpan period, std::function<void()> work) = 0;
};

}  // namespace archery
