/*
 * Makes real connection attempts and checks by which words each one ends. An Attempt turns the
 * opening or the closing of its socket into a text, and outcome() blocks until that text is there.
 * A server with a certificate, a silent port and unacceptable addresses provide the different
 * endings.
 */
#include <gmock/gmock.h>

#include <boost/asio/ip/tcp.hpp>
#include <future>

#include "net/engine/NetworkThread.h"
#include "protocol/server/LocalServer.h"

namespace archery {
namespace {

using testing::HasSubstr;

class Attempt {
public:
    Attempt(NetworkThread& network, const std::string& address)
        : m_outcome(std::make_shared<std::promise<std::string>>()) {
        // The callbacks share ownership of the promise, so it exists for as long as one of them
        // might set it.
        const auto end = [outcome = m_outcome](const std::string& reason) { outcome->set_value(reason); };
        m_socket = network.CreateSocket(address, {[end] { end("opened"); }, nullptr, end});
        m_socket->Open();
    }
    // Call it once per Attempt: a promise hands out its future a single time.
    std::string outcome() { return m_outcome->get_future().get(); }  // why it failed

private:
    std::shared_ptr<std::promise<std::string>> m_outcome;
    std::unique_ptr<WebSocket> m_socket;
};

TEST(NetworkThread, connectsOnlyWhereItIsSafe) {
    const LocalServer server;
    const std::string port = server.address().substr(server.address().rfind(':'));
    NetworkThread stranger;
    NetworkThread network(LocalServer::settings().ca_file);

    boost::asio::io_context io;
    // Listens but accepts nothing. The system still completes the TCP connection, so the missing
    // handshake has to end by the time limit.
    const boost::asio::ip::tcp::acceptor silent(io, {boost::asio::ip::address_v4::loopback(), 0});
    // Started first, so that its time limit runs during the other checks.
    Attempt nobodyAnswers(network, "ws://localhost:" + std::to_string(silent.local_endpoint().port()) + "/");

    EXPECT_EQ(Attempt(network, server.address()).outcome(), "opened");
    EXPECT_THAT(Attempt(stranger, server.address()).outcome(), HasSubstr("certificate verify failed"));
    for (const char* address : {"ws://192.0.2.1/", "ws://game.example/", "https://localhost/", "", "wss//localhost"})
        EXPECT_THAT(Attempt(network, address).outcome(), HasSubstr("neither wss nor on this machine")) << address;
    EXPECT_THAT(nobodyAnswers.outcome(), HasSubstr("no connection in time"));
}

}  // namespace
}  // namespace archery
