#include "engine/http/NetStream.h"

#include <fcntl.h>
#include <unistd.h>

#include <boost/asio/bind_executor.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ssl/stream.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_stream.hpp>
#include <boost/beast/websocket/teardown.hpp>
#include <future>
#include <thread>

namespace engine {

namespace asio = boost::asio;
using asio::use_awaitable;

// flat_stream joins small buffers. Otherwise each of them would be sent as a TLS record of its own.
struct NetStream::Tls : boost::beast::flat_stream<asio::ssl::stream<boost::beast::tcp_stream&>> {
    using flat_stream::flat_stream;
};

NetStream::NetStream(asio::io_context& io) : m_tcp(io), m_lookUpPipe(io) {}
NetStream::NetStream(asio::ip::tcp::socket connected)
    : m_tcp(std::move(connected)), m_lookUpPipe(m_tcp.get_executor()) {}
NetStream::~NetStream() = default;

// Looks up the address of a host name. If the name server is silent, this takes half a minute and cannot be
// interrupted. When the game ends, it would have to wait for Asio's own look-up, so this one runs on a detached thread,
// which closes a pipe when it is done.
asio::awaitable<NetStream::Endpoints> NetStream::lookUp(const WebAddress& address) {
    std::packaged_task<Endpoints()> task([host = address.host, port = address.port] {
        asio::io_context io;
        return asio::ip::tcp::resolver(io).resolve(host, port);
    });
    std::future<Endpoints> answer = task.get_future();
    int ends[2];
    if (pipe2(ends, O_CLOEXEC) != 0) throw std::system_error(errno, std::generic_category());
    m_lookUpPipe.assign(ends[0]);
    const auto closePipe = [end = ends[1]](void*) { ::close(end); };
    std::thread([task = std::move(task), pipe = std::shared_ptr<void>(nullptr, closePipe)]() mutable {
        task();
    }).detach();
    co_await m_lookUpPipe.async_wait(asio::posix::stream_descriptor::wait_read, use_awaitable);
    m_lookUpPipe.close();
    co_return answer.get();
}

asio::awaitable<void> NetStream::connect(const WebAddress& address) {
    const Endpoints endpoints = co_await lookUp(address);
    if (m_isClosed) throw boost::system::system_error(asio::error::operation_aborted);
    co_await m_tcp.async_connect(endpoints, use_awaitable);
    m_tcp.socket().set_option(asio::ip::tcp::no_delay(true));
}

asio::awaitable<void> NetStream::secureAsClient(asio::ssl::context& tls, const std::string& host) {
    m_tls = std::make_unique<Tls>(m_tcp, tls);
    expectHost(m_tls->next_layer().native_handle(), host);
    co_await m_tls->next_layer().async_handshake(asio::ssl::stream_base::client, use_awaitable);
}

asio::awaitable<void> NetStream::secureAsServer(asio::ssl::context& tls) {
    m_tls = std::make_unique<Tls>(m_tcp, tls);
    co_await m_tls->next_layer().async_handshake(asio::ssl::stream_base::server, use_awaitable);
}

void NetStream::close() {
    m_isClosed = true;
    m_lookUpPipe.close();
    m_tcp.close();
}

// Type-erased handlers cannot be posted by themselves, so these functions bind them to the socket's executor.

void NetStream::read(asio::mutable_buffer buffer, TransferHandler erased) {
    if (buffer.size() > m_readBytesLeft) close();
    m_readBytesLeft -= std::min(m_readBytesLeft, buffer.size());
    auto handler = asio::bind_executor(get_executor(), std::move(erased));
    if (m_tls)
        m_tls->async_read_some(buffer, std::move(handler));
    else
        m_tcp.async_read_some(buffer, std::move(handler));
}

void NetStream::write(const Pieces& pieces, TransferHandler erased) {
    auto handler = asio::bind_executor(get_executor(), std::move(erased));
    if (m_tls)
        m_tls->async_write_some(pieces, std::move(handler));
    else
        m_tcp.async_write_some(pieces, std::move(handler));
}

void NetStream::shutdown(boost::beast::role_type role, ShutdownHandler erased) {
    auto handler = asio::bind_executor(get_executor(), std::move(erased));
    if (m_tls)
        m_tls->next_layer().async_shutdown(std::move(handler));
    else
        boost::beast::websocket::async_teardown(role, m_tcp.socket(), std::move(handler));
}

}  // namespace engine
