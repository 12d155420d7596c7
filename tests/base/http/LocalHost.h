#pragma once

// A content host in the test's own process, with TLS and keys made for this build. It has an empty folder of files to
// serve, and another one for the files that the client keeps.

#include <unistd.h>

#include <boost/asio/ssl/context.hpp>
#include <chrono>
#include <cstdlib>
#include <functional>
#include <thread>

#include "engine/base/MainThread.h"
#include "engine/http/HttpService.h"
#include "server/ContentHost.h"

namespace archery {

inline const engine::fs::path& testKeys() {
    static const engine::fs::path folder = [] {
        const std::string keys = BINARY_DIR "/test-keys";
        if (std::system((SOURCE_DIR "/tools/make-keys '" + keys + "'").c_str()) != 0) std::abort();
        return engine::fs::path(keys);
    }();
    return folder;
}

inline boost::asio::ssl::context& testTls() {
    static boost::asio::ssl::context context = [] {
        boost::asio::ssl::context made(boost::asio::ssl::context::tls_server);
        made.use_certificate_chain_file(testKeys() / "server.pem");
        made.use_private_key_file(testKeys() / "server.key", boost::asio::ssl::context::pem);
        return made;
    }();
    return context;
}

// The client's time limit for hosts that never answer. It is too short for other hosts, which a busy machine may slow.
constexpr std::chrono::milliseconds ShortSilence{300};

// Runs the functions that other threads post to the main thread until the condition holds.
inline bool pumpUntil(const std::function<bool()>& isDone) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(100);  // reached only if something hangs
    while (!isDone()) {
        if (std::chrono::steady_clock::now() > end) return false;
        if (engine::mainThread::runPosted() == 0) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

class LocalHost {
public:
    LocalHost()
        : m_folder(makeFolder()), host(m_io, &testTls(), 0, m_folder / "host"), m_thread([this] { m_io.run(); }) {
        engine::HttpService::Instance().setAuthorityFile(testKeys() / "authority.pem");
    }
    ~LocalHost() {
        engine::destroySingletons();
        m_io.stop();
        m_thread.join();
        engine::fs::remove_all(m_folder);
    }

    engine::fs::path served(const std::string& name) const { return m_folder / "host" / name; }
    engine::fs::path kept(const std::string& name) const { return m_folder / "kept" / name; }
    std::string address(const std::string& path) const { return host.address() + path; }

private:
    static engine::fs::path makeFolder() {
        std::string name = (engine::fs::temp_directory_path() / "hunt-test.XXXXXX").string();
        const engine::fs::path folder = ::mkdtemp(name.data());
        engine::fs::create_directories(folder / "host");
        engine::fs::create_directories(folder / "kept");
        return folder;
    }

    engine::fs::path m_folder;
    boost::asio::io_context m_io{1};

public:
    ContentHost host;

private:
    std::thread m_thread;
};

}  // namespace archery
