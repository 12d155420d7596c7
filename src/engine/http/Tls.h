#pragma once

// TLS connections as a client: version 1.2 or later, with the peer's certificate checked against the system's
// authorities, those named by SSL_CERT_FILE, and one more file if the settings name it. The check cannot be turned off.

#include <memory>
#include <string>

#include "engine/base/Files.h"

struct ssl_st;  // OpenSSL's SSL
namespace boost::asio::ssl {
class context;
}

namespace engine {

using TlsContext = std::shared_ptr<boost::asio::ssl::context>;

// Reading all authorities takes a tenth of a second, so callers that name the same file share one context while any of
// them holds it. Throws std::runtime_error if the file contains no certificate.
TlsContext tlsContext(const fs::path& authorityFile = {});

// The next handshake asks for a certificate for this host name or IP address and fails without it.
// For an asio stream: expectHost(stream.native_handle(), host).
void expectHost(ssl_st* stream, const std::string& host);

}  // namespace engine
