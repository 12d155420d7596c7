/*
 * Carries binary WebSocket frames to and from one client. Link::open runs the handshakes and hands
 * out the link; receive() then reads one frame per call, while send() queues frames that a chain
 * of writeNext() calls writes one by one. The queue, its size and m_isClosed are shared by send(),
 * close() and the handlers without a lock, so these must not run at the same time.
 */
#include "server/Link.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/websocket.hpp>
#include <deque>

#include "engine/http/NetStream.h"

namespace archery {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;

static constexpr auto HandshakeLimit = std::chrono::seconds(10);
static constexpr auto CloseLimit = std::chrono::seconds(2);

class WebSocketLink : public Link, public std::enable_shared_from_this<WebSocketLink> {
public:
    explicit WebSocketLink(asio::ip::tcp::socket socket)
        : m_socket(std::move(socket)), m_closeTimer(m_socket.get_executor()) {
        m_socket.binary(true);
        m_socket.read_message_max(MaxFrame);
    }

    asio::awaitable<void> handshake(asio::ssl::context* tls) {
        engine::NetStream& stream = m_socket.next_layer();
        // One deadline covers both handshakes together. It is lifted afterwards, as it would
        // otherwise break off later reads and writes.
        stream.tcp().expires_after(HandshakeLimit);
        if (tls) co_await stream.secureAsServer(*tls);
        co_await m_socket.async_accept(use_awaitable);
        stream.tcp().expires_never();
    }

    asio::awaitable<std::optional<Bytes>> receive() override {
        Bytes frame;
        auto buffer = asio::dynamic_buffer(frame);
        beast::error_code error;
        co_await m_socket.async_read(buffer, asio::redirect_error(use_awaitable, error));
        // A text frame ends the reading just as a closed connection does.
        if (error || !m_socket.got_binary()) co_return std::nullopt;
        co_return std::move(frame);
    }

    void send(std::shared_ptr<const Bytes> frame) override {
        if (m_isClosed) return;
        // The frame now being written counts too. A frame that exceeds the limit is dropped
        // together with the connection.
        m_waitingSize += frame->size();
        if (m_waitingSize > MaxWaiting) return closeNow();
        m_waiting.push_back(std::move(frame));
        // A queue of one means that no write is running; otherwise the running write's handler
        // goes on with this frame. Beast allows one write at a time.
        if (m_waiting.size() == 1) writeNext();
    }

    void close() override {
        m_isClosed = true;
        if (m_waiting.empty()) return closeNow();
        // Gives waiting frames two seconds to go out. The write handler closes earlier if the
        // queue empties first.
        m_closeTimer.expires_after(CloseLimit);
        m_closeTimer.async_wait([self = shared_from_this()](beast::error_code) { self->closeNow(); });
    }

private:
    void closeNow() {
        m_isClosed = true;
        m_closeTimer.cancel();
        m_socket.next_layer().close();
    }

    void writeNext() {
        // The frame stays at the front until it is written, which keeps its bytes alive and marks
        // the link as busy.
        m_socket.async_write(asio::buffer(*m_waiting.front()),
                             [self = shared_from_this()](beast::error_code error, size_t) {
                                 if (error) return self->closeNow();
                                 self->m_waitingSize -= self->m_waiting.front()->size();
                                 self->m_waiting.pop_front();
                                 if (!self->m_waiting.empty())
                                     self->writeNext();
                                 else if (self->m_isClosed)
                                     self->closeNow();
                             });
    }

    websocket::stream<engine::NetStream, false> m_socket;  // uncompressed: CMessage compresses by itself
    std::deque<std::shared_ptr<const Bytes>> m_waiting;
    size_t m_waitingSize = 0;
    bool m_isClosed = false;
    // Declared after m_socket, whose executor it is built from.
    asio::steady_timer m_closeTimer;
};

asio::awaitable<std::shared_ptr<Link>> Link::open(asio::ip::tcp::socket socket, asio::ssl::context* tls) {
    beast::error_code ignored;
    socket.set_option(asio::ip::tcp::no_delay(true), ignored);
    // Must be owned by a shared_ptr, since the handlers keep the link alive through
    // shared_from_this().
    const auto link = std::make_shared<WebSocketLink>(std::move(socket));
    try {
        co_await link->handshake(tls);
    } catch (const boost::system::system_error&) {
        co_return nullptr;
    }
    co_return link;
}

}  // namespace archery
