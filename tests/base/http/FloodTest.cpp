// Peers that send without end: the connection to them must be closed before they have taken much memory.

#include <gtest/gtest.h>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <future>

#include "base/http/LocalHost.h"
#include "net/engine/NetworkThread.h"
#include "server/Link.h"

namespace archery {
namespace {

using boost::asio::ip::tcp;

constexpr size_t FloodSize = 64 << 20;  // more than the system's own buffers accept

// Sends the beginning, then endless data until the peer hangs up. Returns how much the peer has accepted.
size_t flood(tcp::socket& socket, const std::string& beginning) {
    // With an error code given, write reports the hang-up here and doesn't throw; the loop ends on
    // it.
    boost::system::error_code hungUp;
    boost::asio::write(socket, boost::asio::buffer(beginning), hungUp);
    const std::string more(64 << 10, 'x');
    size_t sent = 0;
    while (!hungUp && sent < FloodSize) sent += boost::asio::write(socket, boost::asio::buffer(more), hungUp);
    // Counts only the endless part, in blocks of 64 KiB. A result of FloodSize or more means that
    // the peer took 1024 blocks and never hung up.
    return sent;
}

const std::string Chunked = "Transfer-Encoding: chunked\r\n\r\n";

TEST(Flood, ClientsDisconnectFromServersThatSendEndlessly) {
    boost::asio::io_context io;
    tcp::acceptor acceptor(io, {boost::asio::ip::address_v4::loopback(), 0});
    const std::string place = "://localhost:" + std::to_string(acceptor.local_endpoint().port()) + "/";
    const auto answer = [&](const std::string& beginning) {
        // The host runs on its own thread, since the test's thread must start the client
        // meanwhile. The beginning is copied because the thread outlives this call.
        return std::async(std::launch::async, [&acceptor, beginning] {
            tcp::socket socket = acceptor.accept();
            char request[4096];
            socket.read_some(boost::asio::buffer(request));
            return flood(socket, beginning);
        });
    };
    const std::string http = "HTTP/1.1 200 OK\r\n", webSocket = "HTTP/1.1 101 Switching Protocols\r\n";

    // Three places where an answer can grow without end although no body arrives: a header's
    // value, the extension of a chunk's size line, and a trailer after the last chunk.
    for (const std::string& beginning : {http + "X: ", http + Chunked + "1;", http + Chunked + "0\r\nX: "}) {
        auto sent = answer(beginning);
        std::optional<HttpResponse> outcome;
        const HttpJob job = HttpService::Instance().start({.address = "http" + place},
                                                          [&](HttpResponse given) { outcome = std::move(given); });
        // This waits until the flood is over, while the main thread runs no posted functions. The
        // client must therefore hang up from its own thread; its answer is delivered only by
        // pumpUntil below.
        EXPECT_LT(sent.get(), FloodSize) << beginning;
        EXPECT_TRUE(pumpUntil([&] { return outcome.has_value(); }));
        EXPECT_FALSE(outcome->succeeded());
    }
    destroySingletons();

    NetworkThread network;
    // The first case accepts the upgrade and never finishes its headers. The others refuse it with
    // an ordinary answer, whose body must be limited too.
    for (const std::string& beginning : {webSocket + "X: ", http + Chunked + "1;", http + Chunked + "0\r\nX: "}) {
        auto sent = answer(beginning);
        // Declared before the socket, so it is destroyed after it and the callback never refers to
        // a dead promise. set_value throws if the socket reports its closing twice.
        std::promise<std::string> closed;
        const auto socket = network.CreateSocket(
            "ws" + place, {nullptr, nullptr, [&](const std::string& reason) { closed.set_value(reason); }});
        socket->Open();
        EXPECT_LT(sent.get(), FloodSize) << beginning;
        EXPECT_NE(closed.get_future().get(), "");
    }
}

TEST(Flood, ServersDisconnectClientsThatSendEndlessly) {
    boost::asio::io_context io;
    // Without a TLS context the host speaks plain HTTP, so flood can write its bytes directly to
    // the socket.
    ContentHost host(io, nullptr, 0, {});
    host.setFormHandler("/", [](std::string_view) { return "an answer"; });
    tcp::acceptor links(io, {boost::asio::ip::address_v4::loopback(), 0});
    boost::asio::co_spawn(
        io,
        [&]() -> boost::asio::awaitable<void> {
            for (;;) co_await Link::open(co_await links.async_accept(boost::asio::use_awaitable), nullptr);
        },
        boost::asio::detached);
    // The servers need a thread of their own, because flood blocks this one.
    std::thread serving([&] { io.run(); });

    const std::string page = host.address().substr(host.address().rfind(':') + 1);
    const std::string post = "POST / HTTP/1.1\r\n", upgrade = "GET / HTTP/1.1\r\n";
    // The page's cases add two bodies whose announced size is already too large: fffffff is
    // 268435455 bytes in hexadecimal, and 999999999 is given in decimal. Both exceed FloodSize, so
    // the server must not simply wait for them to end.
    const std::pair<std::string, std::string> cases[] = {
        {page, post + "X: "},
        {page, post + Chunked + "1;"},
        {page, post + Chunked + "0\r\nX: "},
        {page, post + Chunked + "fffffff\r\n"},
        {page, post + "Content-Length: 999999999\r\n\r\n"},
        {std::to_string(links.local_endpoint().port()), upgrade + "X: "},
        {std::to_string(links.local_endpoint().port()), upgrade + Chunked + "1;"},
    };
    for (const auto& [port, beginning] : cases) {
        boost::asio::io_context own;
        tcp::socket socket(own);
        boost::asio::connect(socket, tcp::resolver(own).resolve("127.0.0.1", port));
        EXPECT_LT(flood(socket, beginning), FloodSize) << beginning;
    }
    // The accepting loop never ends, so run() would not return and join would wait forever without
    // this.
    io.stop();
    serving.join();
}

}  // namespace
}  // namespace archery
