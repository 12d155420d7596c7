#include "server/Link.h"

#include <boost/asio/buffer.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>

namespace archery {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using asio::use_awaitable;

static constexpr auto HandshakeLimit = std::chrono::seconds(10);
static constexpr auto LastWordsLimit = std::chrono::seconds(2);

template <class Stream>
class WebSocketLink : public Link, public std::enable_shared_from_this<WebSocketLink<Stream>> {
public:
    template <class... Args>
    explicit WebSocketLink(Args&&... args)
        : m_socket(std::forward<Args>(args)...), m_lastWords(m_socket.get_executor()) {
        m_socket.binary(true);
        m_socket.read_message_max(MaxFrame);
    }

    auto& socket() { return m_socket; }

    asio::awaitable<std::optional<Bytes>> receive() override {
        Bytes frame;
        auto buffer = asio::dynamic_buffer(frame);
        beast::error_code error;
        co_await m_socket.async_read(buffer, asio::redirect_error(use_awaitable, error));
        if (error || !m_socket.got_binary()) co_return std::nullopt;
        co_return std::move(frame);
    }

    void send(std::shared_ptr<const Bytes> frame) override {
        if (m_isClosed) return;
        m_waitingSize += frame->size();
        if (m_waitingSize > MaxWaiting) return closeNow();
        m_waiting.push_back(std::move(frame));
        if (m_waiting.size() == 1) writeNext();
    }

    void close() override {
        m_isClosed = true;
        if (m_waiting.empty()) return closeNow();
        m_lastWords.expires_after(LastWordsLimit);
        m_lastWords.async_wait([self = this->shared_from_this()](beast::error_code) { self->closeNow(); });
    }

private:
    void closeNow() {
        m_isClosed = true;
        m_lastWords.cancel();
        beast::get_lowest_layer(m_socket).close();
    }

    void writeNext() {
        m_socket.async_write(asio::buffer(*m_waiting.front()),
                             [self = this->shared_from_this()](beast::error_code error, size_t) {
                                 if (error) return self->closeNow();
                                 self->m_waitingSize -= self->m_waiting.front()->size();
                                 self->m_waiting.pop_front();
                                 if (!self->m_waiting.empty())
                                     self->writeNext();
                                 else if (self->m_isClosed)
                                     self->closeNow();
                             });
    }

    websocket::stream<Stream> m_socket;
    std::deque<std::shared_ptr<const Bytes>> m_waiting;
    size_t m_waitingSize = 0;
    bool m_isClosed = false;
    asio::steady_timer m_lastWords;
};

template <class Stream>
static asio::awaitable<bool> shakeHands(websocket::stream<Stream>& socket) {
    beast::error_code error;
    auto& transport = beast::get_lowest_layer(socket);
    transport.expires_after(HandshakeLimit);
    if constexpr (!std::is_same_v<Stream, beast::tcp_stream>) {
        co_await socket.next_layer().async_handshake(asio::ssl::stream_base::server,
                                                     asio::redirect_error(use_awaitable, error));
        if (error) co_return false;
    }
    co_await socket.async_accept(asio::redirect_error(use_awaitable, error));
    transport.expires_never();
    co_return !error;
}

asio::awaitable<std::shared_ptr<Link>> Link::open(asio::ip::tcp::socket socket, asio::ssl::context* tls) {
    beast::error_code ignored;
    socket.set_option(asio::ip::tcp::no_delay(true), ignored);
    if (tls) {
        auto link = std::make_shared<WebSocketLink<beast::ssl_stream<beast::tcp_stream>>>(std::move(socket), *tls);
        if (co_await shakeHands(link->socket())) co_return link;
    } else {
        auto link = std::make_shared<WebSocketLink<beast::tcp_stream>>(std::move(socket));
        if (co_await shakeHands(link->socket())) co_return link;
    }
    co_return nullptr;
}

}  // namespace archery
