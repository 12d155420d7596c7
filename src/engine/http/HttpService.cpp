/*
 * Runs HTTP exchanges as coroutines on one background thread and hands their answers to the main
 * thread. start() splits a job in two: the caller's HttpJob holds the Ticket, the coroutine holds
 * the Exchange. run() tries the cache file first, then fetches, checks and stores the body, and
 * finish() posts the answer. Once spawned, an Exchange changes on the background thread alone,
 * which is why cancel() posts stop() there instead of calling it. Answer, timeout and cancellation
 * compete: the first to set m_isFinished wins, and the others then do nothing.
 */
#include "engine/http/HttpService.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/executor_work_guard.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <optional>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/http/NetStream.h"

namespace engine {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::use_awaitable;
using Clock = std::chrono::steady_clock;

// Size of the read buffer: a header, a chunk extension or a trailer must fit into it as a whole.
static constexpr size_t ReadBufferSize = 64 << 10;
// Bytes per second. A host that sends less counts as silent: even a phone's worst connection is faster.
static constexpr size_t MinBytesPerSecond = 512;

// A failure that a second attempt would not cure. run() turns it into isPermanentError, so its
// handler must stand before the one for std::exception, which would match it too.
struct Refusal : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The part of a job that the main thread and the background thread share. Only the main thread touches the callback: it
// takes it out when the answer arrives or the job is cancelled.
struct HttpJob::Ticket {
    // Emptied by cancel() or by the delivery in finish(), whichever comes first. isRunning() takes
    // an empty callback as the end of the job.
    std::function<void(HttpResponse)> whenDone;
    std::atomic<float> progress{0};
    // Weak because the Exchange owns the Ticket: two strong pointers would keep both alive
    // forever.
    std::weak_ptr<Exchange> exchange;
};

// The background thread's side of one job.
class HttpJob::Exchange : public std::enable_shared_from_this<Exchange> {
public:
    Exchange(asio::io_context& io, TlsContext tls, HttpRequest request, std::shared_ptr<Ticket> ticket)
        : m_io(io), m_tls(std::move(tls)), m_request(std::move(request)), m_ticket(std::move(ticket)), m_timer(io) {}

    // Takes the pointer by value, so that the coroutine's frame keeps the Exchange alive even
    // after the HttpJob is gone.
    static asio::awaitable<void> run(std::shared_ptr<Exchange> self) {
        HttpResponse answer;
        try {
            if (!self->answerFromFile(answer)) {
                self->startTimeout();
                answer.body = co_await self->fetch();
                self->checkAndKeep(answer);
            }
        } catch (const boost::system::system_error& error) {
            // Failures reported by Asio and Beast, such as a lost connection, leave
            // isPermanentError false.
            answer.error = error.code().message();
        } catch (const Refusal& error) {
            answer.error = error.what();
            answer.isPermanentError = true;
        } catch (const std::exception& error) {
            answer.error = error.what();
        }
        // A body that checkAndKeep() rejected is still in the answer here; an error must not
        // arrive together with content.
        if (!answer.succeeded()) answer.body.clear();
        self->finish(std::move(answer));
    }

    // Closing the stream makes the coroutine's pending operation fail, so that run() unwinds and
    // releases the Exchange. The cancelled timer still calls its handler, which sees the flag and
    // returns; hence the flag is set as well.
    void stop() {
        m_isFinished = true;
        m_timer.cancel();
        if (m_stream) m_stream->close();
    }

    asio::any_io_executor executor() { return m_timer.get_executor(); }

private:
    using Answer = http::response<http::string_body>;

    bool answerFromFile(HttpResponse& answer) {
        if (m_request.cacheFile.empty()) return false;
        auto bytes = readFile(m_request.cacheFile, m_request.sizeLimit);
        if (bytes && isValid(*bytes)) {
            answer.body = std::move(*bytes);
            answer.isSaved = true;
            return true;
        }
        std::error_code ignored;
        // remove() returns false when there was no file, so an empty cache causes no warning.
        if (fs::remove(m_request.cacheFile, ignored))
            log::warning("removed the damaged file ", m_request.cacheFile.string());
        return false;
    }

    void checkAndKeep(HttpResponse& answer) {
        if (!isValid(answer.body)) throw Refusal("the response has unexpected content");
        // A job that was stopped while its last bytes came in must not touch the file any more.
        // The result of writeFile() goes into isSaved and not into the error: the body is usable
        // without a copy on disk.
        if (!m_request.cacheFile.empty() && !m_isFinished) answer.isSaved = writeFile(m_request.cacheFile, answer.body);
    }

    bool isValid(std::string_view body) const { return !m_request.isValid || m_request.isValid(body); }

    asio::awaitable<std::string> fetch() {
        static constexpr int MaxRedirects = 5;
        auto address = WebAddress::parse(m_request.address);
        if (!address) throw Refusal("not an address");
        if (!address->mayConnect()) throw Refusal("refused an unencrypted connection to another machine");

        // Follows at most five redirects, thus sends at most six requests; a sixth redirect is
        // refused with its status. Redirects of a POST are refused at once, so the form goes to no
        // other address.
        for (int redirects = 0;; ++redirects) {
            Answer answer = co_await exchange(*address);
            if (answer.result() == http::status::ok) co_return std::move(answer.body());

            const auto kind = http::to_status_class(answer.result());
            const std::string status = "status " + std::to_string(answer.result_int());
            // A status such as 503 becomes a plain runtime_error, while 404 becomes a Refusal.
            if (kind == http::status_class::server_error) throw std::runtime_error(status);  // retrying may help
            if (kind != http::status_class::redirection || !m_request.form.empty() || redirects == MaxRedirects)
                throw Refusal(status);
            const std::string target(answer[http::field::location]);
            address = WebAddress::parse(target.starts_with('/') ? address->origin() + target : target);
            // Stricter than mayConnect(): even a redirect to this machine needs TLS.
            if (!address || !address->isSecure()) throw Refusal("redirected to an address without TLS");
        }
    }

    asio::awaitable<Answer> exchange(const WebAddress& address) {
        // stop() can close just the stream that exists at that moment. Without this check, a job
        // stopped between two redirects would open a new connection.
        if (m_isFinished) throw std::runtime_error("stopped");
        NetStream& stream = m_stream.emplace(m_io);
        co_await stream.connect(address);
        // Look-up and connection together had one idle period; the handshake, the request and the
        // wait for the header now get a fresh one.
        m_lastActivity = Clock::now();
        if (address.isSecure()) co_await stream.secureAsClient(*m_tls, address.host);

        http::request<http::string_body> request(m_request.form.empty() ? http::verb::get : http::verb::post,
                                                 address.target, 11);
        request.set(http::field::host, address.hostHeader());
        request.set(http::field::user_agent, "ArcheryHunt");
        request.set(http::field::connection, "close");
        if (!m_request.form.empty()) {
            request.set(http::field::content_type, "application/x-www-form-urlencoded");
            request.body() = m_request.form;
            request.prepare_payload();
        }
        co_await http::async_write(stream, request, use_awaitable);

        boost::beast::flat_buffer buffer(ReadBufferSize);
        http::response_parser<http::string_body> parser;
        parser.body_limit(m_request.sizeLimit);
        // The bytes that must arrive to renew the idle period: with 15,000 ms it is 512 * 15,000 /
        // 1,000 = 7,680. Multiplying first keeps periods that are not whole seconds exact.
        const size_t activityBytes = MinBytesPerSecond * static_cast<size_t>(m_request.idleTimeout.count()) / 1'000;
        size_t received = 0;
        while (!parser.is_done()) {
            const bool isAnswering = parser.is_header_done();
            received += co_await http::async_read_some(stream, buffer, parser, use_awaitable);
            // Small pieces add up until they reach the threshold, so a host that trickles single
            // bytes does not keep the job alive. A completed header counts as activity whatever
            // its size.
            if (received >= activityBytes || isAnswering != parser.is_header_done()) {
                m_lastActivity = Clock::now();
                received = 0;
            }
            // Without a Content-Length, as in a chunked answer, the progress is left as it is. The
            // test for zero prevents a division by zero.
            if (const auto length = parser.content_length(); length && *length > 0)
                m_ticket->progress = static_cast<float>(parser.get().body().size()) / static_cast<float>(*length);
        }
        co_return parser.release();
    }

    // Ends the job when its host falls silent or takes too long. The error is reported at once, even while a DNS
    // look-up, which cannot be interrupted, is still running.
    void startTimeout() {
        // The earlier deadline counts: with 15 s of idle time and a limit of 600 s, activity at
        // 590 s lets the timer expire at 600 s, not at 605 s.
        m_timer.expires_at(std::min(m_lastActivity + m_request.idleTimeout, m_start + m_request.timeLimit));
        m_timer.async_wait([self = shared_from_this()](boost::system::error_code) {
            if (self->m_isFinished) return;
            const auto now = Clock::now();
            // Activity merely moves m_lastActivity and leaves the timer alone. When the timer
            // expires, the deadlines are therefore computed anew, and it is set again if neither
            // has passed.
            if (now < self->m_lastActivity + self->m_request.idleTimeout &&
                now < self->m_start + self->m_request.timeLimit)
                return self->startTimeout();
            self->finish({.error = "no answer in time"});
        });
    }

    void finish(HttpResponse answer) {
        if (m_isFinished) return;
        stop();
        if (!answer.succeeded()) {
            const auto address = WebAddress::parse(m_request.address);
            log::warning("http: ", address ? address->origin() + "/.../" + address->fileName() : "?", ": ",
                         answer.error);
        }
        // The callback is moved out of the Ticket before it runs, so isRunning() is already false
        // inside it, and it may destroy or replace its own HttpJob. If cancel() came before this
        // delivery, the callback is empty and the answer is dropped.
        mainThread::post([ticket = m_ticket, answer = std::move(answer)]() mutable {
            if (auto whenDone = std::exchange(ticket->whenDone, nullptr)) whenDone(std::move(answer));
        });
    }

    asio::io_context& m_io;
    // Shares ownership, so a running job keeps its context when setAuthorityFile() installs
    // another.
    TlsContext m_tls;
    HttpRequest m_request;
    std::shared_ptr<Ticket> m_ticket;
    std::optional<NetStream> m_stream;  // connection to the current host
    asio::steady_timer m_timer;
    Clock::time_point m_start = Clock::now();
    // Initialised from m_start, which must therefore be declared before it.
    Clock::time_point m_lastActivity = m_start;
    bool m_isFinished = false;
};

// The job being replaced is cancelled first. Merely dropping its Ticket would not end it, as the
// Exchange holds the Ticket too, and its callback would still run.
HttpJob& HttpJob::operator=(HttpJob&& other) noexcept {
    if (this != &other) {
        cancel();
        m_ticket = std::move(other.m_ticket);
    }
    return *this;
}

void HttpJob::cancel() {
    const auto ticket = std::exchange(m_ticket, nullptr);
    if (!ticket || !ticket->whenDone) return;
    // Takes effect at once: even an answer already queued for the main thread finds no callback.
    // Stopping the exchange below just saves work.
    ticket->whenDone = nullptr;
    if (auto exchange = ticket->exchange.lock()) {
        // Fetched in a statement of its own, because the capture in the next line moves the
        // pointer away and the order in which arguments are evaluated is not fixed.
        const auto executor = exchange->executor();
        asio::post(executor, [exchange = std::move(exchange)] { exchange->stop(); });
    }
}

bool HttpJob::isRunning() const {
    return m_ticket && m_ticket->whenDone;
}

float HttpJob::progress() const {
    return m_ticket ? m_ticket->progress.load() : 0;
}

HttpService::HttpService() : m_io(std::make_unique<asio::io_context>(1)) {
    m_thread = std::thread([this] {
        // Without the guard, run() would return as soon as no job is pending, and later jobs would
        // never start.
        const auto work = asio::make_work_guard(*m_io);
        m_io->run();
    });
}

HttpService::~HttpService() {
    // Ends run() without waiting for open jobs, whose callbacks are not called. The thread must be
    // joined before m_io is destroyed, since it uses it until then.
    m_io->stop();
    m_thread.join();
}

HttpJob HttpService::start(HttpRequest request, std::function<void(HttpResponse)> whenDone) {
    if (!m_tls) m_tls = tlsContext();
    HttpJob job;
    job.m_ticket = std::make_shared<HttpJob::Ticket>();
    job.m_ticket->whenDone = std::move(whenDone);
    auto exchange = std::make_shared<HttpJob::Exchange>(*m_io, m_tls, std::move(request), job.m_ticket);
    // Must precede co_spawn(), whose argument moves the pointer away; cancel() finds the Exchange
    // through this link.
    job.m_ticket->exchange = exchange;
    asio::co_spawn(*m_io, HttpJob::Exchange::run(std::move(exchange)), asio::detached);
    return job;
}

}  // namespace engine
