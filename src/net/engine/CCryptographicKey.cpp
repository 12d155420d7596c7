/*
 * Creates a key pair in a given group, encodes the public half as nested DER elements, and turns
 * the other side's encoded key into a shared key. The constructor sets up the group, then the
 * private value, then the public one, because power() needs the first two. DeriveSharedKey()
 * decodes and checks the other side's value, raises it to the same private value and cuts the
 * result to a cipher key. Both sides reach the same number, since (g^a)^b equals (g^b)^a modulo
 * the prime.
 */
#include "net/engine/CCryptographicKey.h"

#include <openssl/bn.h>

#include <algorithm>
#include <stdexcept>

namespace archery {

// ---- the DER elements that a public key consists of

namespace {

enum DerTag : uint8_t { Integer = 0x02, BitString = 0x03, Sequence = 0x30 };

// A complete element in itself: it is joined and compared byte for byte, without der() or
// takeDer().
constexpr uint8_t KeyAgreementId[] = {0x06, 0x09, 0x2a, 0x86, 0x48, 0x86, 0xf7, 0x0d, 0x01, 0x03, 0x01};

Bytes operator+(Bytes first, const Bytes& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// Lengths below 0x80 take one byte, those up to 0xff follow 0x81, and larger ones follow 0x82 as
// two bytes. A content of 300 bytes gets 82 01 2c after the tag. Two bytes suffice up to 65535.
Bytes der(DerTag tag, const Bytes& content) {
    Bytes header{tag};
    const size_t length = content.size();
    if (length >= 0x100)
        header = header + Bytes{0x82, static_cast<uint8_t>(length >> 8)};
    else if (length >= 0x80)
        header.push_back(0x81);
    header.push_back(static_cast<uint8_t>(length));
    return header + content;
}

Bytes bigEndian(const BIGNUM* number) {
    Bytes bytes(static_cast<size_t>(BN_num_bytes(number)));
    BN_bn2bin(number, bytes.data());
    return bytes;
}

// DER integers are signed, so a first byte of 0x80 or more needs a zero before it: 0x80 is stored
// as 00 80.
Bytes derInteger(const BIGNUM* number) {
    const Bytes bytes = bigEndian(number);
    const bool looksNegative = !bytes.empty() && bytes[0] >= 0x80;
    return der(Integer, (looksNegative ? Bytes{0} : Bytes{}) + bytes);
}

// Removes the first element, which must have this tag, and returns its content.
ByteView takeDer(ByteView& in, DerTag tag) {
    const auto fail = [] { throw std::runtime_error("malformed key"); };
    if (in.size() < 2 || in[0] != tag) fail();
    size_t length = in[1];
    size_t header = 2;
    // The long form: 0x81 announces one length byte, 0x82 two. After 82 01 2c the length is 300
    // and the header has 4 bytes. Other forms are refused.
    if (length >= 0x80) {
        const size_t digits = length - 0x80;
        if (digits < 1 || digits > 2 || in.size() < 2 + digits) fail();
        length = digits == 1 ? in[2] : static_cast<size_t>(in[2] << 8 | in[3]);
        header += digits;
    }
    // Cannot wrap around, because the checks above ensure that the header itself is there. Adding
    // header and length is thus avoided until the length is known to fit.
    if (in.size() - header < length) fail();
    const ByteView content = in.subspan(header, length);
    in = in.subspan(header + length);
    return content;
}

}  // namespace

// Overwrites the number's memory before releasing it, which matters for the private value and for
// the secret.
void CCryptographicKey::Free::operator()(bignum_st* number) const {
    BN_clear_free(number);
}

static void check(bool done) {
    if (!done) throw std::runtime_error("big-number failure");
}

CCryptographicKey::Number CCryptographicKey::parseNumber(const std::string& hex) {
    BIGNUM* number = nullptr;
    const int digits = BN_hex2bn(&number, hex.c_str());
    // Takes ownership before the check, so that the number is freed when it throws.
    Number result(number);
    // BN_hex2bn stops at the first character that is no digit and returns how many it used: "12G4"
    // gives 2 instead of 4.
    if (hex.empty() || digits != static_cast<int>(hex.size()))
        throw std::runtime_error("Invalid key group: not a hexadecimal number");
    return result;
}

CCryptographicKey::CCryptographicKey(const KeyGroup& group, ByteView privateValue)
    : m_prime(parseNumber(group.prime)), m_generator(parseNumber(group.generator)) {
    KeySize();  // throws for other sizes
    // Tests no more than oddness, which the Montgomery exponentiation in power() requires of its
    // modulus.
    if (!BN_is_odd(m_prime.get())) throw std::runtime_error("Invalid key group: not a prime");
    if (!privateValue.empty()) {
        m_private.reset(BN_bin2bn(privateValue.data(), static_cast<int>(privateValue.size()), nullptr));
    } else {
        m_private.reset(BN_new());
        // The range starts at 0, so values below 64 bits are drawn again; a tiny exponent could be
        // found by trying.
        do check(m_private && BN_priv_rand_range(m_private.get(), m_prime.get()));
        while (BN_num_bits(m_private.get()) < 64);
    }
    m_public = power(m_generator.get());
}

CCryptographicKey::~CCryptographicKey() = default;

ECryptographicKeySize CCryptographicKey::KeySize() const {
    // Counts from the highest set bit, not from the text's length: 64 digits that start with 7
    // make 255 bits and are refused.
    switch (const int bits = BN_num_bits(m_prime.get())) {
        case 256:
            return ECryptographicKeySize::KS256;
        case 512:
            return ECryptographicKeySize::KS512;
        case 1024:
            return ECryptographicKeySize::KS1024;
        default:
            throw std::runtime_error("Invalid key size: " + std::to_string(bits));
    }
}

CCryptographicKey::Number CCryptographicKey::power(const bignum_st* base) const {
    const std::unique_ptr<BN_CTX, decltype(&BN_CTX_free)> context(BN_CTX_new(), BN_CTX_free);
    Number result(BN_new());
    // The constant-time variant keeps the duration from revealing the private exponent.
    check(context && result && m_private &&
          BN_mod_exp_mont_consttime(result.get(), base, m_private.get(), m_prime.get(), context.get(), nullptr));
    return result;
}

Bytes CCryptographicKey::PublicKey() const {
    const Bytes id(std::begin(KeyAgreementId), std::end(KeyAgreementId));
    const Bytes group = der(Sequence, derInteger(m_prime.get()) + derInteger(m_generator.get()));
    // The zero byte that starts the bit string is its count of unused bits. publicValueOf() takes
    // the same nesting apart in the same order.
    return der(Sequence, der(Sequence, id + group) + der(BitString, Bytes{0} + derInteger(m_public.get())));
}

CCryptographicKey::Number CCryptographicKey::publicValueOf(ByteView encodedKey) const {
    const auto number = [](ByteView& in) {
        const ByteView bytes = takeDer(in, Integer);
        return Number(BN_bin2bn(bytes.data(), static_cast<int>(bytes.size()), nullptr));
    };
    ByteView key = takeDer(encodedKey, Sequence);
    ByteView algorithm = takeDer(key, Sequence);
    if (algorithm.size() < sizeof(KeyAgreementId) ||
        !std::equal(std::begin(KeyAgreementId), std::end(KeyAgreementId), algorithm.begin()))
        throw std::runtime_error("not a key-agreement key");
    algorithm = algorithm.subspan(sizeof(KeyAgreementId));
    ByteView group = takeDer(algorithm, Sequence);  // the length of the private value may follow the two numbers
    const Number prime = number(group);
    const Number generator = number(group);
    ByteView value = takeDer(key, BitString);
    if (value.empty() || value[0] != 0) throw std::runtime_error("malformed key");
    value = value.subspan(1);
    Number result = number(value);

    // The three conversions return null on failure, so they are checked together before the first
    // use.
    check(prime && generator && result);
    if (BN_cmp(prime.get(), m_prime.get()) != 0 || BN_cmp(generator.get(), m_generator.get()) != 0)
        throw std::runtime_error("key of another group");
    // 0, 1 and p-1 would make the secret known to everybody.
    const Number last(BN_dup(m_prime.get()));
    check(last && BN_sub_word(last.get(), 1));
    // Leaves 2 to p-2. The upper bound also refuses values that are not reduced modulo the prime.
    if (BN_cmp(result.get(), BN_value_one()) <= 0 || BN_cmp(result.get(), last.get()) >= 0)
        throw std::runtime_error("weak key");
    return result;
}

void CCryptographicKey::DeriveSharedKey(ByteView otherPartyPublicKey) {
    if (otherPartyPublicKey.empty()) throw std::runtime_error("Public key is null or empty");
    try {
        // Leading zero bytes are dropped here, so the key starts at the secret's first nonzero
        // byte. The other side must cut in the same way.
        Bytes secret = bigEndian(power(publicValueOf(otherPartyPublicKey).get()).get());
        // CEncryptor picks the cipher by this length: 24 bytes mean AES-192, 32 mean AES-256. A
        // 256-bit group yields up to 32 bytes, of which the first 24 are used.
        const size_t keyLength = KeySize() == ECryptographicKeySize::KS256 ? 24 : 32;
        if (secret.size() < keyLength) throw std::runtime_error("secret too short");
        secret.resize(keyLength);
        // Assigned last, so a failed call keeps the previous key.
        m_sharedKey = std::move(secret);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error("Invalid public key: " + hexPairs(otherPartyPublicKey) + "(" +
                                 std::to_string(otherPartyPublicKey.size()) + "). Exception: " + error.what());
    }
}

}  // namespace archery
