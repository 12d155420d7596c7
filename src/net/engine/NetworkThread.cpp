/*
 * Runs WebSockets and repeating timers on one io_context that a single thread serves. Calls from
 * other threads post their work to it, so a connection needs a lock only for its queue of outgoing
 * messages. The caller holds a Handle, which starts, feeds and closes a Connection; the Connection
 * itself is kept alive by the shared pointers in its pending handlers. All ways in which a
 * connection can fail lead to finish(), which reports the end, and abandon(), which closes the
 * stream.
 */
#include "net/engine/NetworkThread.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/http/NetStream.h"

namespace archery {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;

namespace {

// One WebSocket connection. Runs on the network thread and lives until its last operation has ended. Only send() may be
// called from other threads.
class Connection : public std::enable_shared_from_this<Connection> {
public:
    Connection(asio::io_context& io, TlsContext tls, WebAddress address, WebSocketEvents events)
        : m_io(io),
          m_tls(std::move(tls)),
          m_address(std::move(address)),
          m_events(std::move(events)),
          m_timeLimit(io),
          m_socket(io) {}

    void open() {
        asio::co_spawn(
            m_io, [self = shared_from_this()] { return self->run(); }, asio::detached);
    }

    void send(std::shared_ptr<const Bytes> message) {
        {
            std::lock_guard guard(m_lock);
            m_waiting.push_back(std::move(message));
            // Only the call that finds no writer running starts one; the others just leave their
            // message in the queue. This keeps a single async_write in progress, as Beast
            // requires.
            if (std::exchange(m_isWriting, true)) return;
        }
        asio::post(m_io, [self = shared_from_this()] { self->writeNext(); });
    }

    // Sends a close frame if the socket is open, but nobody waits for the server's answer.
    void close() {
        // Dropped first, so that the closing below is not reported to an owner that has already
        // let go of the socket.
        m_events = {};
        if (!m_isOpen || !m_socket.is_open()) return abandon();
        limitTime();  // the server may have stopped reading
        m_socket.async_close(websocket::close_code::normal, [self = shared_from_this()](beast::error_code) {});
    }

private:
    asio::awaitable<void> run() {
        std::string reason;
        try {
            co_await connect();
            m_isOpen = true;
            m_timeLimit.cancel();
            if (m_events.opened) m_events.opened();
            // The loop has no exit of its own: a failed read throws, and so does a normal close by
            // the server.
            for (beast::flat_buffer buffer;; buffer.clear()) {
                co_await m_socket.async_read(buffer, use_awaitable);
                // Copied into a buffer of the exact size, because messages may wait for the main thread.
                const auto* data = static_cast<const uint8_t*>(buffer.cdata().data());
                // close() may have emptied m_events while the read was waiting. Text messages are
                // ignored.
                if (m_events.received && m_socket.got_binary()) m_events.received({data, data + buffer.size()});
            }
        } catch (const std::exception& error) {
            reason = error.what();
        }
        finish(reason);
        abandon();
    }

    void limitTime() {
        m_timeLimit.expires_after(NetworkThread::ConnectLimit);
        // Holds only a weak pointer, so that a waiting timer does not keep a finished connection
        // alive.
        m_timeLimit.async_wait([weak = weak_from_this()](beast::error_code error) {
            const auto self = weak.lock();
            // cancel() and a new expires_after() both end the old wait with an error, which must
            // not close the connection.
            if (error || !self) return;
            self->finish("no connection in time");
            self->abandon();
        });
    }

    asio::awaitable<void> connect() {
        limitTime();
        NetStream& stream = m_socket.next_layer();
        co_await stream.connect(m_address);
        if (m_address.isSecure()) co_await stream.secureAsClient(*m_tls, m_address.host);

        // No idle timeout and no WebSocket pings: the game's protocol has its own pings.
        websocket::stream_base::timeout limits{NetworkThread::ConnectLimit, websocket::stream_base::none(), false};
        m_socket.set_option(limits);
        m_socket.read_message_max(NetworkThread::MaxMessage);
        m_socket.binary(true);
        const std::string host = m_address.hostHeader();
        // The handshake needs a limit of its own, because read_message_max counts only WebSocket
        // messages.
        stream.limitReading(NetworkThread::MaxHandshake);
        co_await m_socket.async_handshake(host, m_address.target, use_awaitable);
        stream.limitReading();
    }

    // Sends one message and calls itself again from the completion handler until the queue is
    // empty. The lock is held only while the queue is touched, not during the write.
    void writeNext() {
        std::shared_ptr<const Bytes> message;
        {
            std::lock_guard guard(m_lock);
            if (m_waiting.empty()) {
                // Cleared under the same lock that found the queue empty. Otherwise send() could
                // add a message in between, see a writer still running, and leave the message
                // lying there.
                m_isWriting = false;
                return;
            }
            message = std::move(m_waiting.front());
            m_waiting.pop_front();
        }
        const auto buffer = asio::buffer(*message);
        // The buffer only points to the message's bytes, so the handler holds the message until
        // the write has ended.
        m_socket.async_write(buffer, [self = shared_from_this(), message](beast::error_code error, size_t) {
            if (!error) self->writeNext();  // on an error, run() fails too and reports it
        });
    }

    // Takes the events out before calling, so that closed runs at most once even when the time
    // limit and run() both get here, and no other event follows it.
    void finish(const std::string& reason) {
        if (const auto closed = std::exchange(m_events, {}).closed) closed(reason);
    }

    // Closing the stream makes the pending operations end with an error, which releases their
    // references to the connection.
    void abandon() {
        m_timeLimit.cancel();
        m_socket.next_layer().close();
    }

    asio::io_context& m_io;
    const TlsContext m_tls;
    const WebAddress m_address;
    WebSocketEvents m_events;
    asio::steady_timer m_timeLimit;
    websocket::stream<NetStream, false> m_socket;  // not compressed again: messages compress their own payload
    // Set after the handshake and never reset, so close() also asks the socket itself.
    bool m_isOpen = false;

    // Guards m_waiting and m_isWriting, the members that send() uses on other threads.
    std::mutex m_lock;
    std::deque<std::shared_ptr<const Bytes>> m_waiting;
    bool m_isWriting = false;
};

class Handle : public WebSocket {
public:
    Handle(asio::io_context& io, std::shared_ptr<Connection> connection)
        : m_io(io), m_connection(std::move(connection)) {}
    ~Handle() override {
        // The posted work holds the connection, because this handle is gone by the time it runs.
        asio::post(m_io, [connection = m_connection] { connection->close(); });
    }

    void Open() override {
        asio::post(m_io, [connection = m_connection] { connection->open(); });
    }
    void Send(std::shared_ptr<const Bytes> message) override { m_connection->send(std::move(message)); }

private:
    asio::io_context& m_io;
    std::shared_ptr<Connection> m_connection;
};

// Used for an address that must not be contacted: Open() only reports that the socket is closed.
class RefusedSocket : public WebSocket {
public:
    RefusedSocket(asio::io_context& io, WebSocketEvents events) : m_io(io), m_events(std::move(events)) {}
    void Open() override {
        // Posted, so that closed does not run inside Open(). The copy lets the report arrive even
        // if this socket is destroyed first.
        asio::post(m_io, [closed = m_events.closed] { closed("the address is neither wss nor on this machine"); });
    }
    void Send(std::shared_ptr<const Bytes>) override {}

private:
    asio::io_context& m_io;
    WebSocketEvents m_events;
};

}  // namespace

NetworkThread::NetworkThread(const fs::path& authorityFile)
    : m_tls(tlsContext(authorityFile)), m_io(std::make_unique<asio::io_context>(1)) {
    m_thread = std::thread([this] {
        // Without the guard, run() would return as soon as no socket or timer had work pending,
        // and the thread would end.
        const auto work = asio::make_work_guard(*m_io);
        m_io->run();
    });
}

NetworkThread::~NetworkThread() {
    // run() returns after the handler in progress; what is still queued does not run any more. The
    // join must come before the members go, since the thread uses m_io.
    m_io->stop();
    m_thread.join();
}

TimeSpan NetworkThread::Now() {
    return uptime();
}

std::unique_ptr<WebSocket> NetworkThread::CreateSocket(const std::string& address, WebSocketEvents events) {
    const auto parsed = WebAddress::parse(address);
    // An unusable address does not give a null pointer: the caller gets a socket and learns of the
    // refusal through closed, like any other failure.
    if (!parsed || !parsed->mayConnect() || !parsed->scheme.starts_with("ws"))
        return std::make_unique<RefusedSocket>(*m_io, std::move(events));
    return std::make_unique<Handle>(*m_io, std::make_shared<Connection>(*m_io, m_tls, *parsed, std::move(events)));
}

NetEnvironment::Timer NetworkThread::StartTimer(TimeSpan delay, TimeSpan period, std::function<void()> work) {
    struct Periodic : std::enable_shared_from_this<Periodic> {
        Periodic(asio::io_context& io, std::chrono::milliseconds every, std::function<void()> call)
            : timer(io), period(every), work(std::move(call)) {}

        void waitFor(std::chrono::steady_clock::time_point time) {
            timer.expires_at(time);
            timer.async_wait([self = shared_from_this()](beast::error_code error) {
                // work is empty when the timer was released while this handler was already queued,
                // too late for cancel().
                if (error || !self->work) return;
                self->work();
                // Counts from the planned time, so that delays do not add up. Missed calls are not
                // made up: with a period of 100 ms, a call planned for 0 that ends at 250 is
                // followed by one at 250, then 350.
                self->waitFor(std::max(self->timer.expiry() + self->period, std::chrono::steady_clock::now()));
            });
        }

        asio::steady_timer timer;
        const std::chrono::milliseconds period;
        std::function<void()> work;
    };
    const auto milliseconds = [](TimeSpan span) { return std::chrono::milliseconds(span.totalMilliseconds()); };
    const auto periodic = std::make_shared<Periodic>(*m_io, milliseconds(period), std::move(work));
    // The first time is computed here, so that the delay counts from this call and not from when
    // the thread gets to it.
    asio::post(*m_io, [periodic, first = std::chrono::steady_clock::now() + milliseconds(delay)] {
        if (periodic->work) periodic->waitFor(first);
    });
    // The returned pointer's deleter stops the timer. It posts the work, so that a function that
    // releases its own timer is not destroyed while it runs.
    return Timer(periodic.get(), [this, periodic](void*) {
        asio::post(*m_io, [periodic] {
            periodic->work = nullptr;
            periodic->timer.cancel();
        });
    });
}

}  // namespace archery
