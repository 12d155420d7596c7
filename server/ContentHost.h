#pragma once

// A small web server for the game's own content: it serves the files below one folder, and pages that answer a posted
// form. It can be told to fail in the ways that real hosts and networks do, so that every notice of the client can be
// seen and tested.
//
// All work runs on the given io_context. The functions can be called from any thread. The object must outlive the
// io_context's last run.

#include <atomic>
#include <boost/asio/awaitable.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/context.hpp>
#include <functional>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Files.h"

namespace engine {
class NetStream;
}

namespace archery {

ENUM(EHostFault, int32_t,
     Status,    // answer with the status `Value`
     Empty,     // status 200 and no body
     Html,      // status 200 and a page in place of the file, as hotel networks do
     Cut,       // promise the whole body, close after `Value` bytes
     Slow,      // send `Value` bytes a second
     Silent,    // take the request and never answer
     Redirect)  // lead to `Target`

struct HostFault {
    std::string Path;  // the beginning of the paths that fail
    EHostFault Kind{};
    int32_t Value = 0;
    int32_t Times = -1;  // how often; -1: always
    std::string Target;
    FIELDS(HostFault, Path, Kind, Value, Times, Target)
};

class ContentHost {
public:
    // Returns the answer to a posted form, or nothing to refuse the form.
    using FormHandler = std::function<std::optional<std::string>(std::string_view form)>;

    // Port 0 picks a free one. Without a TLS context it speaks plain HTTP, without a folder it has no files. It listens
    // on loopback only.
    ContentHost(boost::asio::io_context& io, boost::asio::ssl::context* tls, uint16_t port, engine::fs::path folder);

    std::string address() const;                               // "https://localhost:8443"
    std::function<void(const std::string& target)> onRequest;  // called for each request; to be set before the first
    int requestCount() const { return m_requestCount; }

    void setFormHandler(const std::string& path, FormHandler handler);
    void setFaults(std::vector<HostFault> faults);

private:
    struct Reply {
        int status = 200;
        std::string body;
        std::string location;
        std::string type = "application/octet-stream";
    };

    boost::asio::awaitable<void> accept();
    boost::asio::awaitable<void> serve(boost::asio::ip::tcp::socket socket);
    boost::asio::awaitable<void> handleRequest(engine::NetStream& stream);
    Reply replyTo(const std::string& path, const std::string* form);
    std::optional<HostFault> takeFault(const std::string& path);

    boost::asio::ssl::context* m_tls;
    boost::asio::ip::tcp::acceptor m_acceptor;
    uint16_t m_port;
    engine::fs::path m_folder;
    std::atomic<int> m_requestCount{0};
    std::mutex m_lock;  // guards the two below
    std::map<std::string, FormHandler> m_formHandlers;
    std::vector<HostFault> m_faults;
};

}  // namespace archery
