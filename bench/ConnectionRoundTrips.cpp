// Measures how many requests per second are answered over one connection through the whole engine, compared with a bare
// Beast echo of the same bytes. The bare client works as any program that draws frames must: its socket runs on a
// thread of its own, and the main thread checks for answers. "ratio" is our speed divided by that of the bare client,
// "blocking_ratio" our speed divided by that of a client that does nothing but wait for its socket. The benchmark's
// argument is how many requests are under way at a time. The clients take turns, so that a busy machine slows all of
// them.

#include <benchmark/benchmark.h>

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
#include <chrono>
#include <thread>

#include "net/engine/CNetClient.h"
#include "net/engine/NetworkThread.h"
#include "net/game/ServerRecords.h"
#include "server/Session.h"

using namespace archery;
namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

// Both ends of the engine's connection use this group, as the key exchange gives them the same
// shared key only if they agree on it.
const KeyGroup Group{"DC1DDB0D9D16ED68EDA6A8E0B5C9F2E26ECB72ABE8A605F27E167EE472CC0747", "02"};
const CNotifyKilledAnimalInfo Request{7, {}, 120, 34.5f};
constexpr int RequestsPerRound = 2000;

// Listens on a free port and serves every client with `serve`, on a thread of its own.
class Host {
public:
    using Serve = asio::awaitable<void> (*)(tcp::socket);

    // The acceptor is already listening when the constructor returns, so clients can connect at
    // once. The accept coroutine is started before the thread, because run() returns immediately
    // when there is no work.
    explicit Host(Serve serve) : m_acceptor(m_io, {asio::ip::address_v4::loopback(), 0}) {
        asio::co_spawn(m_io, accept(serve), asio::detached);
        m_thread = std::thread([this] { m_io.run(); });
    }
    // Accepting never ends by itself, so the context is stopped to make run() return. The thread
    // must be joined before the members it uses are destroyed.
    ~Host() {
        m_io.stop();
        m_thread.join();
    }
    uint16_t port() const { return m_acceptor.local_endpoint().port(); }

private:
    asio::awaitable<void> accept(Serve serve) {
        for (;;) {
            tcp::socket socket = co_await m_acceptor.async_accept(use_awaitable);
            // Turns off Nagle's algorithm, which could hold back small frames and distort the
            // times.
            socket.set_option(tcp::no_delay(true));
            // Each client gets a coroutine of its own, so the loop can go on to accept the next
            // one while this one is served.
            asio::co_spawn(m_io, serve(std::move(socket)), asio::detached);
        }
    }

    asio::io_context m_io{1};
    tcp::acceptor m_acceptor;
    std::thread m_thread;
};

asio::awaitable<void> echo(tcp::socket socket) {
    websocket::stream<tcp::socket> stream(std::move(socket));
    co_await stream.async_accept(use_awaitable);
    stream.binary(true);
    boost::beast::flat_buffer buffer;
    for (;;) {
        // When the client disconnects, this throws and so ends the coroutine; the detached token
        // drops the exception.
        co_await stream.async_read(buffer, use_awaitable);
        co_await stream.async_write(buffer.data(), use_awaitable);
        // Reading appends to the buffer. Without this, each echo would contain all the earlier
        // frames too.
        buffer.clear();
    }
}

// Sends the record of every request back as its answer.
asio::awaitable<void> answer(tcp::socket socket) {
    const auto link = co_await Link::open(std::move(socket), nullptr);
    // The first frame must be the CAuthReq, because the client's public key is needed to derive
    // the shared key that Session takes.
    const auto greeting = co_await link->receive();
    CCryptographicKey key(Group);
    key.DeriveSharedKey(CMessage(*greeting).ToProtocolData<C2SSystemProtocolData::CAuthReq>()->MyPublicKey);
    Session session(EPeerID{1}, "1", key.SharedKey(), false);
    session.onRequest = [&](const CMessage& message) { session.send(*session.read<CNotifyKilledAnimalInfo>(message)); };
    session.attach(link);
    S2CSystemProtocolData::CAuthAck welcome;
    welcome.PeerID = session.peer();
    welcome.SessionID = session.id();
    welcome.OpponentPublicKey = key.PublicKey();
    welcome.PingIntervalSec = 10;
    session.send(welcome);
    TimeSpan nextUpdate;
    while (auto frame = co_await link->receive()) {
        session.receive(std::move(*frame));
        session.flush();
        // Every frame is received and flushed, but update runs at most once in 200 ms, and only
        // after a frame has come in.
        if (monotonicTime() < nextUpdate) continue;
        session.update();
        nextUpdate = monotonicTime() + TimeSpan::milliseconds(200);
    }
}

// Connects through the engine's network code and drives it by calling Update in a loop. The answer
// count is a plain int, so the handler has to run on the thread that calls ask.
class EngineClient {
public:
    explicit EngineClient(uint16_t port) {
        m_client.RecvMessageHandler = [this](const CMessage& message) {
            benchmark::DoNotOptimize(message.ToProtocolData<CNotifyKilledAnimalInfo>());
            ++m_answers;
        };
        m_client.Connect("ws://127.0.0.1:" + std::to_string(port) + "/");
        while (m_client.State() != CNetClient::EState::Connected) m_client.Update();
    }
    void ask(int underWay) {
        m_answers = 0;
        // Tops up the requests under way, then lets the client work. With 20 allowed, the first
        // turn sends 20; after three answers, three more follow. The round ends when all 2,000
        // answers are in, so none is left over for the next round.
        for (int sent = 0; m_answers < RequestsPerRound; m_client.Update())
            for (; sent < RequestsPerRound && sent - m_answers < underWay; ++sent) m_client.SendProtocol(Request);
    }

private:
    // Declared before the client, which holds on to it from its initialiser and is destroyed
    // first.
    NetworkThread m_network;
    CNetClient m_client{m_network, Group};
    int m_answers = 0;
};

// Connects and shakes hands on the calling thread, then leaves the stream to its own thread. From
// then on ask may only post work to the context, because the stream must not be used from two
// threads at once.
class BareClient {
public:
    explicit BareClient(uint16_t port) : m_stream(m_io) {
        m_stream.next_layer().connect({asio::ip::address_v4::loopback(), port});
        m_stream.next_layer().set_option(tcp::no_delay(true));
        m_stream.handshake("localhost", "/");
        m_stream.binary(true);
        // Starts the first read before the thread, so that run() has work. Each completed read
        // starts the next, which keeps run() from returning between rounds.
        read();
        m_thread = std::thread([this] { m_io.run(); });
    }
    ~BareClient() {
        m_io.stop();
        m_thread.join();
    }
    void ask(int underWay) {
        m_answers = 0;
        for (int sent = 0; m_answers < RequestsPerRound;)
            for (; sent < RequestsPerRound && sent - m_answers < underWay; ++sent)
                asio::post(m_io, [this] { write(); });
    }

private:
    void read() {
        m_stream.async_read(m_buffer, [this](boost::beast::error_code error, size_t) {
            if (error) return;
            ++m_answers;
            m_buffer.clear();
            read();
        });
    }
    // Beast allows only one write at a time on a stream, so m_waiting counts the frames not yet
    // written, including the current one. Three quick calls start one write and raise the count to
    // 3; the completions lower it to 2 and 1, each starting another write, and then to 0. Only the
    // network thread touches it, so it needs no lock.
    void write() {
        if (m_waiting++ == 0) writeNext();
    }
    void writeNext() {
        m_stream.async_write(asio::buffer(m_frame), [this](boost::beast::error_code error, size_t) {
            if (!error && --m_waiting > 0) writeNext();
        });
    }

    // Encoded once and kept as a member, because async_write refers to these bytes until it
    // completes.
    const Bytes m_frame = CMessage::FromProtocolData(Request).ToArray();
    asio::io_context m_io{1};
    websocket::stream<tcp::socket> m_stream;
    boost::beast::flat_buffer m_buffer;
    int m_waiting = 0;
    // Atomic because the network thread counts up while ask polls it from the main thread.
    std::atomic<int> m_answers = 0;
    std::thread m_thread;
};

class BlockingClient {
public:
    explicit BlockingClient(uint16_t port) : m_stream(m_io) {
        m_stream.next_layer().connect({asio::ip::address_v4::loopback(), port});
        m_stream.next_layer().set_option(tcp::no_delay(true));
        m_stream.handshake("localhost", "/");
        m_stream.binary(true);
    }
    void ask(int underWay) {
        boost::beast::flat_buffer buffer;
        // Writes come before the read, so at least one answer is outstanding whenever read blocks.
        // This needs an underWay of at least 1.
        for (int sent = 0, answers = 0; answers < RequestsPerRound; ++answers) {
            for (; sent < RequestsPerRound && sent - answers < underWay; ++sent) m_stream.write(asio::buffer(m_frame));
            m_stream.read(buffer);
            buffer.clear();
        }
    }

private:
    const Bytes m_frame = CMessage::FromProtocolData(Request).ToArray();
    asio::io_context m_io;
    websocket::stream<tcp::socket> m_stream;
};

template <class Client>
double secondsFor(Client& client, int underWay) {
    const auto start = std::chrono::steady_clock::now();
    client.ask(underWay);
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void RoundTrips(benchmark::State& state) {
    // The hosts are declared before the clients, so they are destroyed after them. The bare and
    // the blocking client share one host but have separate connections.
    const Host engineHost(answer);
    const Host bareHost(echo);
    EngineClient engine(engineHost.port());
    BareClient bare(bareHost.port());
    BlockingClient blocking(bareHost.port());
    const int underWay = static_cast<int>(state.range(0));
    double engineTime = 0;
    double bareTime = 0;
    double blockingTime = 0;
    for (auto _ : state) {
        const double time = secondsFor(engine, underWay);
        state.SetIterationTime(time);
        engineTime += time;
        bareTime += secondsFor(bare, underWay);
        blockingTime += secondsFor(blocking, underWay);
    }
    const auto trips = static_cast<double>(state.iterations()) * RequestsPerRound;
    state.counters["per_second"] = trips / engineTime;
    state.counters["bare_per_second"] = trips / bareTime;
    // All clients make the same number of trips, so the ratio of speeds is the inverse ratio of
    // times: 0.3 s for the bare client and 0.4 s for the engine give 0.75.
    state.counters["ratio"] = bareTime / engineTime;
    state.counters["blocking_ratio"] = blockingTime / engineTime;
}
BENCHMARK(RoundTrips)->Arg(1)->Arg(20)->UseManualTime()->Unit(benchmark::kMillisecond)->MinTime(2);

}  // namespace
