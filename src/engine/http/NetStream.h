#pragma once

// A TCP connection with or without TLS, for HTTP and WebSockets, used by clients and servers. It hides the types of
// buffers and completion handlers. So the costly templates of Beast are compiled once for both kinds of connection, and
// those of TLS only in this class's source file.

#include <array>
#include <boost/asio/any_completion_handler.hpp>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/posix/stream_descriptor.hpp>
#include <boost/beast/core/role.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <limits>
#include <memory>

#include "engine/http/Tls.h"
#include "engine/http/WebAddress.h"

namespace engine {

class NetStream {
public:
    using executor_type = boost::asio::any_io_executor;

    explicit NetStream(boost::asio::io_context& io);
    explicit NetStream(boost::asio::ip::tcp::socket connected);
    ~NetStream();

    // These throw a system_error when they fail.
    boost::asio::awaitable<void> connect(const WebAddress& address);
    boost::asio::awaitable<void> secureAsClient(boost::asio::ssl::context& tls, const std::string& host);
    boost::asio::awaitable<void> secureAsServer(boost::asio::ssl::context& tls);

    void close();  // aborts everything that is in progress; the stream cannot be used again

    // From now on the stream may read about this many bytes and closes itself before it reads more; without an argument
    // there is no limit. For exchanges whose size Beast does not limit.
    void limitReading(size_t bytes = std::numeric_limits<size_t>::max()) { m_readBytesLeft = bytes; }

    boost::beast::tcp_stream& tcp() { return m_tcp; }

    // ---- what Asio and Beast ask of a stream

    executor_type get_executor() { return m_tcp.get_executor(); }

    template <class Buffers, class Token>
    auto async_read_some(const Buffers& buffers, Token&& token) {
        return boost::asio::async_initiate<Token, void(boost::system::error_code, size_t)>(
            [this](auto handler, boost::asio::mutable_buffer buffer) { read(buffer, std::move(handler)); }, token,
            firstPieces<1, boost::asio::mutable_buffer>(buffers)[0]);
    }

    template <class Buffers, class Token>
    auto async_write_some(const Buffers& buffers, Token&& token) {
        return boost::asio::async_initiate<Token, void(boost::system::error_code, size_t)>(
            [this](auto handler, const Pieces& pieces) { write(pieces, std::move(handler)); }, token,
            firstPieces<MaxPieces, boost::asio::const_buffer>(buffers));
    }

    // Closes the connection in an orderly way: tells the peer and waits until it does the same.
    template <class Token>
    auto async_shutdown(boost::beast::role_type role, Token&& token) {
        return boost::asio::async_initiate<Token, void(boost::system::error_code)>(
            [this, role](auto handler) { shutdown(role, std::move(handler)); }, token);
    }

private:
    static constexpr size_t MaxPieces = 16;  // Beast passes each line of an HTTP header as a buffer of its own
    using Pieces = std::array<boost::asio::const_buffer, MaxPieces>;
    using TransferHandler = boost::asio::any_completion_handler<void(boost::system::error_code, size_t)>;
    using Endpoints = boost::asio::ip::tcp::resolver::results_type;
    using ShutdownHandler = boost::asio::any_completion_handler<void(boost::system::error_code)>;
    struct Tls;

    template <size_t Count, class Buffer, class Buffers>
    static std::array<Buffer, Count> firstPieces(const Buffers& buffers) {
        std::array<Buffer, Count> pieces;
        size_t count = 0;
        const auto end = boost::asio::buffer_sequence_end(buffers);
        for (auto at = boost::asio::buffer_sequence_begin(buffers); at != end && count < Count; ++at)
            if (const Buffer piece = *at; piece.size() > 0) pieces[count++] = piece;
        return pieces;
    }

    boost::asio::awaitable<Endpoints> lookUp(const WebAddress& address);
    void read(boost::asio::mutable_buffer buffer, TransferHandler handler);
    void write(const Pieces& pieces, TransferHandler handler);
    void shutdown(boost::beast::role_type role, ShutdownHandler handler);

    boost::beast::tcp_stream m_tcp;
    boost::asio::posix::stream_descriptor m_lookUpPipe;
    std::unique_ptr<Tls> m_tls;  // null without TLS
    size_t m_readBytesLeft = std::numeric_limits<size_t>::max();
    bool m_isClosed = false;
};

// Beast finds these two by name.
inline void beast_close_socket(NetStream& stream) {
    stream.close();
}
template <class Handler>
void async_teardown(boost::beast::role_type role, NetStream& stream, Handler&& handler) {
    stream.async_shutdown(role, std::forward<Handler>(handler));
}

}  // namespace engine
