#pragma once

// The cipher that the protocol prescribes: AES-CBC with padding and an initialization vector of zeros for every
// message. The connection's real protection is TLS.

#include "net/engine/Bytes.h"

namespace archery {

class CEncryptor {
public:
    // The key's length, 16, 24 or 32 bytes, selects the cipher. `headroom` bytes are left free before the result, so
    // that a frame's header fits there.
    static Bytes Encrypt(ByteView sharedKey, ByteView data, size_t headroom = 0);
    static Bytes Decrypt(ByteView sharedKey, ByteView data);

    // For the resource server: text, encrypted with the 16-character exchange key from the settings, as Base64.
    // Decrypt() accepts a space for each "+", because web forms replace them.
    static std::string Encrypt(std::string_view exchangeKey, std::string_view text);
    static std::string Decrypt(std::string_view exchangeKey, std::string_view text);
};

std::string toBase64(ByteView bytes);
Bytes fromBase64(std::string_view text);  // throws a runtime_error for invalid text

}  // namespace archery
