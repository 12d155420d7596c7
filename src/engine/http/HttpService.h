#pragma once

// Everything that the client fetches over HTTP. One background thread does the work. Answers arrive on the main thread,
// never during start(). If an HttpJob no longer exists, its answer is dropped, so that the callback may safely refer to
// the owner of the job.
//
// A request with `cacheFile` uses that file as its cache: a valid copy is returned without asking the host, a damaged
// one is removed. A fetched body replaces the file atomically, and only when it is complete and valid.

#include <atomic>
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <thread>

#include "engine/base/Files.h"
#include "engine/base/Singleton.h"
#include "engine/http/Tls.h"

namespace boost::asio {
class io_context;
}

namespace engine {

struct HttpRequest {
    inline static std::chrono::milliseconds s_idleTimeout{15'000};  // shorter in tests

    std::string address;  // https, or http within this machine
    std::string form;     // sent by POST when not empty
    fs::path cacheFile;
    std::function<bool(std::string_view body)> isValid;     // called on the background thread
    std::chrono::milliseconds idleTimeout = s_idleTimeout;  // less than half a KB a second counts as idle, too
    std::chrono::milliseconds timeLimit{600'000};           // for the whole request
    size_t sizeLimit = 64u << 20;
};

struct HttpResponse {
    std::string error;  // for the log; empty when the body is complete and valid
    std::string body;
    bool isSaved = false;           // the body lies in the file `cacheFile`
    bool isPermanentError = false;  // retrying is useless: the body is missing or invalid, or the address not allowed

    bool succeeded() const { return error.empty(); }
};

class HttpJob {
public:
    HttpJob() = default;
    HttpJob(HttpJob&&) noexcept = default;
    HttpJob& operator=(HttpJob&& other) noexcept;
    ~HttpJob() { cancel(); }

    void cancel();
    bool isRunning() const;  // false once the answer is being delivered
    float progress() const;  // 0..1; 0 while the length is unknown

private:
    friend class HttpService;
    struct Ticket;
    class Exchange;
    std::shared_ptr<Ticket> m_ticket;
};

class HttpService : public Singleton<HttpService> {
public:
    HttpService();
    ~HttpService();

    // Trusts the certificate authorities in this file, too, in jobs that start from now on.
    void setAuthorityFile(const fs::path& file) { m_tls = tlsContext(file); }

    [[nodiscard]] HttpJob start(HttpRequest request, std::function<void(HttpResponse)> whenDone);

private:
    TlsContext m_tls;  // created for the first job unless setAuthorityFile() was called before
    std::unique_ptr<boost::asio::io_context> m_io;
    std::thread m_thread;
};

}  // namespace engine
