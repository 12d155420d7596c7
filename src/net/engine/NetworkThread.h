#pragma once

#include <thread>

#include "engine/http/Tls.h"
#include "net/engine/NetEnvironment.h"

namespace boost::asio {
class io_context;
}

namespace archery {

// The NetEnvironment of the game: one background thread that runs all sockets and timers. WebSockets use TLS and check
// the server's certificate; unencrypted connections are possible only within this machine. Must outlive its sockets and
// timers, and must not be destroyed on its own thread.
class NetworkThread : public NetEnvironment {
public:
    static constexpr size_t MaxMessage = 4 << 20;
    static constexpr size_t MaxHandshake = 1 << 20;
    static constexpr std::chrono::seconds ConnectLimit{10};  // until the socket is open

    // authorityFile: more certificate authorities, in addition to the system's.
    explicit NetworkThread(const fs::path& authorityFile = {});
    ~NetworkThread() override;

    TimeSpan Now() override;
    DateTime UtcNow() override { return DateTime::utcNow(); }
    std::unique_ptr<WebSocket> CreateSocket(const std::string& address, WebSocketEvents events) override;
    Timer StartTimer(TimeSpan delay, TimeSpan period, std::function<void()> work) override;

private:
    TlsContext m_tls;
    std::unique_ptr<boost::asio::io_context> m_io;
    std::thread m_thread;
};

}  // namespace archery
