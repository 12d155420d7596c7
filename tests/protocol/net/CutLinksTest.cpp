// The real client engine and the real server program, over TLS and real sockets, with a proxy between them that cuts
// the connection.

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <future>
#include <numeric>
#include <random>
#include <thread>

#include "net/engine/CNetClient.h"
#include "net/engine/NetworkThread.h"
#include "protocol/server/LocalServer.h"

namespace archery {
namespace {

namespace asio = boost::asio;
using asio::use_awaitable;
using asio::ip::tcp;

// Passes everything on to a port of this machine, until it cuts all its connections.
class CuttingProxy {
public:
    // Port 0 lets the system pick a free port, which port() then reports. The accept loop is
    // queued before the thread starts, because run() returns at once when it finds no work.
    explicit CuttingProxy(uint16_t target) : m_target(target), m_acceptor(m_io, {asio::ip::address_v4::loopback(), 0}) {
        asio::co_spawn(m_io, accept(), asio::detached);
        m_thread = std::thread([this] { m_io.run(); });
    }
    // stop() makes run() return even while reads are pending. The join must come before the
    // members go, since the thread works on the acceptor and the sockets.
    ~CuttingProxy() {
        m_io.stop();
        m_thread.join();
    }

    uint16_t port() const { return m_acceptor.local_endpoint().port(); }

    // The closing runs on the proxy's thread, where the coroutines use the same sockets. Waiting
    // for it keeps the captured promise alive and means that both ends are closed when the call
    // returns.
    void cut() {
        std::promise<void> done;
        asio::post(m_io, [&] {
            for (const Socket& socket : m_sockets) socket->close();
            m_sockets.clear();
            done.set_value();
        });
        done.get_future().wait();
    }

private:
    using Socket = std::shared_ptr<tcp::socket>;

    asio::awaitable<void> accept() {
        for (;;) {
            const auto client = std::make_shared<tcp::socket>(co_await m_acceptor.async_accept(use_awaitable));
            const auto server = std::make_shared<tcp::socket>(m_io);
            m_sockets.insert(m_sockets.end(), {client, server});
            // This call blocks the thread that runs m_io, so a posted cut waits until the pair is
            // complete.
            server->connect({asio::ip::address_v4::loopback(), m_target});
            asio::co_spawn(m_io, pass(client, server), asio::detached);
            asio::co_spawn(m_io, pass(server, client), asio::detached);
        }
    }
    // Carries one direction of a link, so a link needs two of these. The parameters are copies on
    // purpose: they keep both sockets alive after cut() has emptied the list. The end of a stream
    // arrives as an exception too, and closing both sockets then ends the opposite direction,
    // whose pending read fails.
    static asio::awaitable<void> pass(Socket from, Socket to) {
        try {
            for (Bytes buffer(4096);;) {
                const size_t size = co_await from->async_read_some(asio::buffer(buffer), use_awaitable);
                co_await asio::async_write(*to, asio::buffer(buffer, size), use_awaitable);
            }
        } catch (const std::exception&) {
            from->close();
            to->close();
        }
    }

    const uint16_t m_target;
    asio::io_context m_io{1};
    tcp::acceptor m_acceptor;
    std::vector<Socket> m_sockets;
    std::thread m_thread;
};

// Uses real sockets, but tests can skip the pause before the client tries again.
class ImpatientNetwork : public NetworkThread {
public:
    using NetworkThread::NetworkThread;
    TimeSpan Now() override { return NetworkThread::Now() + TimeSpan::milliseconds(m_skipped); }
    void skip(int64_t milliseconds) { m_skipped += milliseconds; }

private:
    // Atomic, so that one thread can call Now() while the test's thread skips ahead.
    std::atomic<int64_t> m_skipped = 0;
};

// Requests carry the numbers 1, 2, 3 and so on, and the test expects each back as the StageID of
// its answer. A lost, repeated or swapped answer therefore shows up as a difference from the plain
// sequence.
TEST(CutLinks, aHundredInARowLoseNothing) {
    const LocalServer server;
    const GameSettings settings = LocalServer::settings();
    // Takes what follows the last colon. stoi stops at the first character that is no digit, so
    // "4433/" gives 4433.
    CuttingProxy proxy(static_cast<uint16_t>(std::stoi(server.address().substr(server.address().rfind(':') + 1))));

    ImpatientNetwork network(settings.ca_file);
    CNetClient client(network, {settings.dh_prime, settings.dh_generator});
    int32_t asked = 0;
    int resumed = 0;
    std::vector<int32_t> answered;
    bool isLoggedIn = false;
    client.JoinServerHandler = [&] { client.SendProtocol(CLoginReq{std::make_shared<CLoginInfo>()}); };
    client.OnlineServerHandler = [&] { ++resumed; };
    client.LeaveServerHandler = [] { ADD_FAILURE() << "the session was lost"; };
    client.RecvMessageHandler = [&](const CMessage& message) {
        if (message.ProtocolID() == GS2CProtocol::LoginAck) isLoggedIn = true;
        if (message.ProtocolID() == GS2CProtocol::SearchAnimalTopRankerAck)
            answered.push_back(message.ToProtocolData<CSearchAnimalTopRankerAck>()->StageID);
    };
    // Keeps the client running through Update() on this thread until the condition holds, for at
    // most 60 seconds. A failure recorded by a handler ends the wait early. The condition is asked
    // once more at the end, so a timeout returns false.
    const auto waitUntil = [&](auto condition) {
        const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(60);
        while (!condition() && std::chrono::steady_clock::now() < end && !testing::Test::HasFailure()) {
            client.Update();
            std::this_thread::sleep_for(std::chrono::microseconds(200));
        }
        return condition();
    };
    client.Connect("wss://localhost:" + std::to_string(proxy.port()) + "/");
    ASSERT_TRUE(waitUntil([&] { return isLoggedIn; }));

    constexpr int Cuts = 100;
    std::mt19937 random(1);
    for (int cut = 1; cut <= Cuts; ++cut) {
        for (int i = 0; i < 5; ++i) client.SendProtocol(CSearchAnimalTopRankerReq{++asked});
        // Cuts at a random moment: sometimes before anything was sent, sometimes in the middle of the answers.
        const auto end = std::chrono::steady_clock::now() + std::chrono::microseconds(random() % 10'000);
        // Lasts up to 9,999 microseconds with the client still working; the result doesn't matter
        // here.
        waitUntil([&] { return std::chrono::steady_clock::now() > end; });
        // Lets the answers catch up to at most one missing, so that some cuts hit a nearly idle
        // link. After round 20, 100 were asked and 99 answers are enough.
        if (cut % 20 == 0) {
            ASSERT_TRUE(waitUntil([&] { return answered.size() + 2 > static_cast<size_t>(asked); }));
        }
        proxy.cut();
        // The clock may jump only after the client has noticed the cut, so that the skip falls
        // into the pause before its next try.
        ASSERT_TRUE(waitUntil([&] { return client.State() == CNetClient::EState::ReConnecting; }));
        network.skip(2000);
        // Equality demands exactly one resumption per cut: an extra one would overshoot and let
        // the wait time out.
        ASSERT_TRUE(waitUntil([&] { return resumed == cut; })) << cut;
    }
    // A repeated answer mustn't hang this wait, hence "at least". The extra second after it gives
    // late repeats time to arrive, and the comparison then finds them.
    ASSERT_TRUE(waitUntil([&] { return answered.size() >= static_cast<size_t>(asked); }));
    waitUntil([until = network.Now() + TimeSpan::seconds(1), &network] { return network.Now() > until; });
    std::vector<int32_t> expected(static_cast<size_t>(asked));
    std::iota(expected.begin(), expected.end(), 1);
    EXPECT_EQ(answered, expected);
    // Objects are destroyed in reverse order, the client before the network. Without its handler,
    // a leave at that point can't be counted as a lost session.
    client.LeaveServerHandler = nullptr;
}

}  // namespace
}  // namespace archery
