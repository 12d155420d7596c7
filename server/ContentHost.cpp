/*
 * Accepts connections in a coroutine and answers one request on each before closing it. A request
 * is read within size and time limits, its path is decoded, and a reply is made from a form
 * handler or a file. Only then can a configured fault replace the reply, shorten it, slow it down
 * or hold it back. Form handlers and faults sit behind one lock because other threads may set them
 * while requests are served. Errors travel as exceptions and end just the connection they occur
 * on.
 */
#include "server/ContentHost.h"

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <charconv>

#include "engine/http/NetStream.h"

namespace archery {

using namespace engine;
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

static constexpr auto IdleLimit = std::chrono::seconds(30);
static constexpr int MaxConnections = 200;
static constexpr size_t MaxFormSize = 64 << 10;
static constexpr size_t MaxBuffered = 16 << 10;  // for a header, a chunk's extensions or the trailers
static constexpr std::string_view HtmlPage =
    "<!DOCTYPE html><html><head><title>Welcome</title></head><body>Please accept our terms.</body></html>";

// The path without query, "%5E" and the like resolved.
static std::string decodePath(std::string_view target) {
    target = target.substr(0, target.find('?'));
    std::string path;
    for (size_t i = 0; i < target.size(); ++i) {
        // Both digits must be there and be hexadecimal; otherwise the percent sign is kept as it
        // is. "%5E" becomes "^", while "%5" at the end and "%zz" stay unchanged.
        unsigned char code = 0;
        const char* digits = target.data() + i + 1;
        if (target[i] == '%' && i + 2 < target.size() &&
            std::from_chars(digits, digits + 2, code, 16).ptr == digits + 2) {
            path += static_cast<char>(code);
            i += 2;
        } else {
            path += target[i];
        }
    }
    return path;
}

// The port is read back from the acceptor, because port 0 lets the system choose one. This relies
// on m_acceptor being declared before m_port.
ContentHost::ContentHost(asio::io_context& io, asio::ssl::context* tls, uint16_t port, fs::path folder)
    : m_tls(tls),
      m_acceptor(io, tcp::endpoint(asio::ip::address_v4::loopback(), port)),
      m_port(m_acceptor.local_endpoint().port()),
      m_folder(std::move(folder)) {
    asio::co_spawn(io, accept(), asio::detached);
}

std::string ContentHost::address() const {
    return (m_tls ? "https://localhost:" : "http://localhost:") + std::to_string(m_port);
}

void ContentHost::setFormHandler(const std::string& path, FormHandler handler) {
    std::lock_guard guard(m_lock);
    m_formHandlers[path] = std::move(handler);
}

void ContentHost::setFaults(std::vector<HostFault> faults) {
    std::lock_guard guard(m_lock);
    m_faults = std::move(faults);
}

asio::awaitable<void> ContentHost::accept() {
    // Shared with the completion handlers below, which may still run after this coroutine has
    // ended.
    auto connections = std::make_shared<int>(0);
    while (m_acceptor.is_open()) {
        beast::error_code error;
        tcp::socket socket = co_await m_acceptor.async_accept(asio::redirect_error(use_awaitable, error));
        // Without the pause, an error that persists would make this loop spin.
        if (error) {  // no file handles left, for instance
            asio::steady_timer pause(m_acceptor.get_executor(), std::chrono::milliseconds(100));
            co_await pause.async_wait(use_awaitable);
            continue;
        }
        // The socket goes out of scope here, which closes the surplus connection without an
        // answer.
        if (*connections >= MaxConnections) continue;
        ++*connections;
        // The handler runs whether serve returned or threw, so the count goes down in both cases
        // and the error goes no further.
        asio::co_spawn(m_acceptor.get_executor(), serve(std::move(socket)),
                       [connections](std::exception_ptr) { --*connections; });
    }
}

// Any error of a client ends this function with an exception, which closes the connection.
asio::awaitable<void> ContentHost::serve(tcp::socket socket) {
    NetStream stream(std::move(socket));
    // One deadline for the TLS handshake and the whole request together, so a client that sends a
    // byte now and then cannot hold its place for long.
    stream.tcp().expires_after(IdleLimit);
    if (m_tls) co_await stream.secureAsServer(*m_tls);
    co_await handleRequest(stream);
    // Reached only if the whole reply went out. After a cut, the client sees the connection end
    // without the closing message of TLS.
    if (m_tls) co_await stream.async_shutdown(beast::role_type::server, use_awaitable);
}

asio::awaitable<void> ContentHost::handleRequest(NetStream& stream) {
    beast::flat_buffer buffer(MaxBuffered);
    http::request_parser<http::string_body> request;
    request.body_limit(MaxFormSize);
    co_await http::async_read(stream, buffer, request, use_awaitable);
    ++m_requestCount;
    if (onRequest) onRequest(std::string(request.get().target()));

    // Decoded before anything else looks at it, so that the check of the file name and the fault
    // prefixes judge the resolved path.
    const std::string path = decodePath(request.get().target());
    const bool isForm = request.get().method() == http::verb::post;
    // Runs before the fault is looked up, so a form handler does its work even if its answer is
    // then replaced.
    Reply reply = replyTo(path, isForm ? &request.get().body() : nullptr);
    // npos stands for "everything" and 0 bytes a second for "no brake"; the faults below change
    // one or the other.
    size_t sent = std::string::npos;
    size_t perSecond = 0;
    if (const auto fault = takeFault(path)) {
        switch (fault->Kind) {
            case EHostFault::Status:
                reply = {fault->Value, {}, {}, {}};
                break;
            case EHostFault::Empty:
                reply.body.clear();
                break;
            case EHostFault::Html:
                reply = {200, std::string(HtmlPage), {}, "text/html"};
                break;
            case EHostFault::Cut:
                sent = static_cast<size_t>(std::max(fault->Value, 0));
                break;
            case EHostFault::Slow:
                // At least 1, because 0 would switch the brake off.
                perSecond = static_cast<size_t>(std::max(fault->Value, 1));
                break;
            case EHostFault::Redirect:
                reply = {302, {}, fault->Target, {}};
                break;
            case EHostFault::Silent:
                // The deadline from serve would otherwise end the wait. The loop is left by the
                // exception that the read raises when the client closes.
                stream.tcp().expires_never();
                while (true) {  // until the client gives up
                    char ignored = 0;
                    co_await stream.async_read_some(asio::buffer(&ignored, 1), use_awaitable);
                }
        }
    }

    http::response<http::empty_body> header(static_cast<http::status>(reply.status), 11);
    header.set(http::field::connection, "close");
    header.set(http::field::cache_control, "no-store");
    if (!reply.type.empty()) header.set(http::field::content_type, reply.type);
    if (!reply.location.empty()) header.set(http::field::location, reply.location);
    // States the full size even if the body will be cut, so that the client can tell that bytes
    // are missing.
    header.content_length(reply.body.size());
    http::response_serializer<http::empty_body> serializer(header);
    co_await http::async_write_header(stream, serializer, use_awaitable);

    asio::steady_timer pause(stream.get_executor());
    // A slow reply goes out in about 20 pieces a second: 1000 bytes a second make pieces of 50
    // bytes with pauses of 50 ms. At 5 bytes a second the piece is 1 byte and the pause 200 ms.
    const size_t step = perSecond ? std::max<size_t>(perSecond / 20, 1) : 64 << 10;
    for (size_t at = 0; at < std::min(sent, reply.body.size()); at += step) {
        // The last piece is shortened to what may still be sent: a cut after 100'000 bytes gives
        // pieces of 65'536 and 34'464.
        const asio::const_buffer piece(reply.body.data() + at, std::min({step, sent - at, reply.body.size() - at}));
        // Renewed for each piece, so a long download may take its time as long as the client keeps
        // reading.
        stream.tcp().expires_after(IdleLimit);
        co_await asio::async_write(stream, piece, use_awaitable);
        if (!perSecond) continue;
        pause.expires_after(std::chrono::microseconds(step * 1'000'000 / perSecond));
        co_await pause.async_wait(use_awaitable);
    }
    if (sent < reply.body.size()) throw std::runtime_error("cut off by a simulated fault");
}

// A null form means that a file is wanted; an empty form is still a form.
ContentHost::Reply ContentHost::replyTo(const std::string& path, const std::string* form) {
    if (form) {
        FormHandler handler;
        {
            // The handler is copied and then called without the lock, so a slow one holds up no
            // other request and may itself call setFormHandler.
            std::lock_guard guard(m_lock);
            if (const auto found = m_formHandlers.find(path); found != m_formHandlers.end()) handler = found->second;
        }
        if (!handler) return {.status = 404};
        auto text = handler(*form);
        if (!text) return {.status = 400};
        return {.body = std::move(*text), .type = "text/plain"};
    }
    // Drops the leading slash. The min is there for an empty path, for which substr(1) would
    // throw.
    const std::string name = path.substr(std::min<size_t>(1, path.size()));
    auto bytes = !m_folder.empty() && isSafeResourceName(name) ? readFile(m_folder / name) : std::nullopt;
    if (!bytes) return {.status = 404};
    return {.body = std::move(*bytes)};
}

// The first fault in the list that matches and is not used up wins. One with Times 2 fails two
// requests and then lets later entries have their turn; a negative count is not reduced. The
// caller gets a copy, which it can use without the lock.
std::optional<HostFault> ContentHost::takeFault(const std::string& path) {
    std::lock_guard guard(m_lock);
    for (HostFault& fault : m_faults) {
        if (fault.Times == 0 || !path.starts_with(fault.Path)) continue;
        if (fault.Times > 0) --fault.Times;
        return fault;
    }
    return std::nullopt;
}

}  // namespace archery
