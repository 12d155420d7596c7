#pragma once

// Everything that the client fetches over HTTP. One background thread does the work; answers arrive
// on the main thread, never inside the call that asked. Answers whose HttpJob is gone are dropped,
// so that a callback may refer to the owner of its job.
//
// A request that names `keepAs` uses that file as its cache: a valid copy is answered without asking
// the host, a damaged one is removed. A fetched body replaces the file only when it is complete and
// valid, and in one step.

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
    inline static std::chrono::milliseconds s_silenceLimit{15'000};  // shorter in tests

    std::string address;  // https, or http within this machine
    std::string form;     // sent by POST when not empty
    fs::path keepAs;
    std::function<bool(std::string_view body)> isValid;       // called on the background thread
    std::chrono::milliseconds silenceLimit = s_silenceLimit;  // less than half a KB a second counts as silence too
    std::chrono::milliseconds timeLimit{600'000};             // altogether
    size_t sizeLimit = 64u << 20;
};

struct HttpAnswer {
    std::string error;  // for the log; empty when the body is complete and valid
    std::string body;
    bool isKept = false;     // the body lies in the file `keepAs`
    bool isRefused = false;  // a host was reached, but it has not got what was asked for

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

    // One more file of certificate authorities, for the jobs that start from now on.
    void setAuthorityFile(const fs::path& file) { m_tls = tlsContext(file); }

    [[nodiscard]] HttpJob start(HttpRequest request, std::function<void(HttpAnswer)> whenDone);

private:
    TlsContext m_tls;  // made for the first job unless an authority was named before
    std::unique_ptr<boost::asio::io_context> m_io;
    std::thread m_thread;
};

}  // namespace engine
