#pragma once

// One side's Diffie-Hellman key pair for one connection, and the message key agreed with the other side.
// Client and server use the same class.

#include <memory>

#include "net/engine/Bytes.h"
#include "net/engine/SystemProtocol.h"

struct bignum_st;

namespace archery {

// Diffie-Hellman parameters as hexadecimal numbers; both peers must use the same. The prime has 256, 512 or 1024 bits.
struct KeyGroup {
    std::string prime;
    std::string generator;
};

class CCryptographicKey {
public:
    // Makes a fresh pair. The private value may be given for tests with known results.
    explicit CCryptographicKey(const KeyGroup& group, ByteView privateValue = {});
    ~CCryptographicKey();

    ECryptographicKeySize KeySize() const;
    Bytes PublicKey() const;                                // as a DER SubjectPublicKeyInfo
    const Bytes& SharedKey() const { return m_sharedKey; }  // empty until derived

    // Throws a runtime_error for a key of another group and for a weak key, with which anybody could know the secret.
    void DeriveSharedKey(ByteView otherPartyPublicKey);

private:
    struct Free {
        void operator()(bignum_st* number) const;
    };
    using Number = std::unique_ptr<bignum_st, Free>;

    static Number parseNumber(const std::string& hex);
    Number power(const bignum_st* base) const;  // base ^ private value
    Number publicValueOf(ByteView encodedKey) const;

    Number m_prime;
    Number m_generator;
    Number m_private;
    Number m_public;
    Bytes m_sharedKey;
};

}  // namespace archery
