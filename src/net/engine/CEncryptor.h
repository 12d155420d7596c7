#pragma once

// The cipher that peers of this protocol expect: AES-CBC with padding and a zero vector for every
// message. The connection's real protection is TLS.

#include "net/engine/Bytes.h"

namespace archery {

class CEncryptor {
public:
    // The key's length, 16, 24 or 32 bytes, selects the cipher. `headroom` bytes are left free before
    // the result, so that a frame's header fits there.
    static Bytes Encrypt(ByteView sharedKey, ByteView data, size_t headroom = 0);
    static Bytes Decrypt(ByteView sharedKey, ByteView data);

    // The envelope of the resource server: text, encrypted under the 16-character exchange key from the
    // settings, as Base64. Decrypting accepts spaces where a form turned "+" into them.
    static std::string Encrypt(std::string_view exchangeKey, std::string_view text);
    static std::string Decrypt(std::string_view exchangeKey, std::string_view text);
};

std::string toBase64(ByteView bytes);
Bytes fromBase64(std::string_view text);  // raises a runtime_error for anything else

}  // namespace archery
