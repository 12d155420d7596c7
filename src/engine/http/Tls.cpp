/*
 * Prepares OpenSSL for client connections in two steps. tlsContext() supplies a shared context
 * that demands a certificate from a known authority, and expectHost() ties a single stream to the
 * host it should reach. The second step is needed because the context knows nothing of host names;
 * it must come before the handshake.
 */
#include "engine/http/Tls.h"

#include <openssl/x509v3.h>

#include <boost/asio/ip/address.hpp>
#include <boost/asio/ssl/context.hpp>
#include <map>
#include <mutex>
#include <stdexcept>

namespace engine {

namespace ssl = boost::asio::ssl;

static TlsContext makeTlsContext(const fs::path& authorityFile) {
    auto context = std::make_shared<ssl::context>(ssl::context::tls_client);
    SSL_CTX_set_min_proto_version(context->native_handle(), TLS1_2_VERSION);
    context->set_verify_mode(ssl::verify_peer);
    context->set_default_verify_paths();
    if (!authorityFile.empty()) {
        boost::system::error_code error;
        context->load_verify_file(authorityFile.string(), error);
        if (error) throw std::runtime_error("no certificate authority in " + authorityFile.string());
    }
    return context;
}

TlsContext tlsContext(const fs::path& authorityFile) {
    static std::mutex lock;
    // Weak pointers let a context go with its last user; the next caller finds the entry expired
    // and loads it again. The lock is held while loading, so simultaneous callers do not read the
    // same authorities twice.
    static std::map<fs::path, std::weak_ptr<ssl::context>> known;
    std::lock_guard guard(lock);
    TlsContext context = known[authorityFile].lock();
    if (!context) known[authorityFile] = context = makeTlsContext(authorityFile);
    return context;
}

void expectHost(SSL* stream, const std::string& host) {
    // Ignores the certificate's dates: it was made on this machine, whose clock may have been ahead then.
    if (host == "localhost") X509_VERIFY_PARAM_set_flags(SSL_get0_param(stream), X509_V_FLAG_NO_CHECK_TIME);
    boost::system::error_code notNumeric;
    boost::asio::ip::make_address(host, notNumeric);
    // A name is both checked and sent to the server (SNI), which may need it to choose a
    // certificate. A numeric address is just compared with the addresses in the certificate, as
    // SNI carries no IP addresses.
    const bool done = notNumeric ? SSL_set1_host(stream, host.c_str()) && SSL_set_tlsext_host_name(stream, host.c_str())
                                 : X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(stream), host.c_str()) == 1;
    if (!done) throw std::runtime_error("cannot check the certificate of " + host);
}

}  // namespace engine
