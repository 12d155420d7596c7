#pragma once

// The one way in which this program speaks TLS as a client: version 1.2 or later, the peer's
// certificate checked against the system's authorities, those named by SSL_CERT_FILE, and one more
// file if the settings name it. There is no way to turn the check off.

#include <memory>
#include <string>

#include "engine/base/Files.h"

struct ssl_st;  // OpenSSL's SSL
namespace boost::asio::ssl {
class context;
}

namespace engine {

using TlsContext = std::shared_ptr<boost::asio::ssl::context>;

// Reading all authorities takes a tenth of a second, so those who name the same file share one context
// for as long as one of them keeps it. Raises std::runtime_error when the file holds no certificate.
TlsContext tlsContext(const fs::path& authorityFile = {});

// The next handshake asks for, and insists on, a certificate of this host name or numeric address.
// For an asio stream: expectHost(stream.native_handle(), host).
void expectHost(ssl_st* stream, const std::string& host);

}  // namespace engine
