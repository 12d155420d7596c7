/*
 * Encrypts and decrypts with AES through OpenSSL, and converts between bytes and Base64. Both
 * directions run through crypt(), which differs only in a flag. The text overloads wrap the byte
 * overloads: they widen the exchange key, then encode after encrypting or decode before
 * decrypting. Empty text stays empty both ways and skips the cipher.
 */
#include "net/engine/CEncryptor.h"

#include <openssl/err.h>
#include <openssl/evp.h>

#include <algorithm>
#include <limits>
#include <memory>
#include <stdexcept>

namespace archery {

static const EVP_CIPHER* cipherFor(ByteView key) {
    switch (key.size()) {
        case 16:
            return EVP_aes_128_cbc();
        case 24:
            return EVP_aes_192_cbc();
        case 32:
            return EVP_aes_256_cbc();
        default:
            throw std::runtime_error("Invalid key length: " + std::to_string(key.size()));
    }
}

// Reports the oldest queued error and drops the others, so that a later failure does not pick up a
// stale reason.
static std::string cipherError() {
    const char* reason = ERR_reason_error_string(ERR_get_error());
    ERR_clear_error();
    return reason ? reason : "cipher failure";
}

static Bytes crypt(ByteView key, ByteView data, size_t headroom, bool encrypt) {
    constexpr size_t BlockSize = 16;
    static constexpr uint8_t ZeroVector[BlockSize] = {};
    // Keeps the data's size and the padded result within int, which OpenSSL uses for lengths.
    if (data.size() > std::numeric_limits<int>::max() - BlockSize) throw std::runtime_error("too much data");

    const std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(),
                                                                                  EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes: 16 bytes become 32, and 20 also become 32. One extra block is
    // therefore enough.
    Bytes result(headroom + data.size() + BlockSize);
    uint8_t* out = result.data() + headroom;
    int length = 0;
    int rest = 0;
    // The steps depend on this order, and each writes behind the one before. When decrypting, the
    // final call checks the padding, so a wrong key usually fails there.
    if (!context || !EVP_CipherInit_ex(context.get(), cipherFor(key), nullptr, key.data(), ZeroVector, encrypt) ||
        !EVP_CipherUpdate(context.get(), out, &length, data.data(), static_cast<int>(data.size())) ||
        !EVP_CipherFinal_ex(context.get(), out + length, &rest))
        throw std::runtime_error(cipherError());
    result.resize(headroom + static_cast<size_t>(length + rest));
    return result;
}

Bytes CEncryptor::Encrypt(ByteView sharedKey, ByteView data, size_t headroom) {
    return crypt(sharedKey, data, headroom, true);
}

Bytes CEncryptor::Decrypt(ByteView sharedKey, ByteView data) {
    try {
        return crypt(sharedKey, data, 0, false);
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(std::string("Failed to Decrypt Data: msg=") + error.what() +
                                 ", data=" + hexPairs(data));
    }
}

// The resource server uses the key's characters as UTF-16.
static Bytes wideKey(std::string_view exchangeKey) {
    const bool plain = std::all_of(exchangeKey.begin(), exchangeKey.end(), [](char c) { return c > 0; });
    if (exchangeKey.size() != 16 || !plain) throw std::runtime_error("The exchange key must be 16 plain characters");
    Bytes key;
    // Low byte first: "A" becomes 41 00. The 16 characters thus give 32 bytes, which select
    // AES-256.
    for (const char character : exchangeKey) key.insert(key.end(), {static_cast<uint8_t>(character), 0});
    return key;
}

std::string CEncryptor::Encrypt(std::string_view exchangeKey, std::string_view text) {
    return text.empty() ? std::string() : toBase64(Encrypt(wideKey(exchangeKey), byteView(text)));
}

std::string CEncryptor::Decrypt(std::string_view exchangeKey, std::string_view text) {
    if (text.empty()) return {};
    std::string restored(text);
    std::replace(restored.begin(), restored.end(), ' ', '+');
    const Bytes plain = Decrypt(wideKey(exchangeKey), fromBase64(restored));
    return {plain.begin(), plain.end()};
}

std::string toBase64(ByteView bytes) {
    if (bytes.size() > std::numeric_limits<int>::max() / 2) throw std::runtime_error("Too much data for Base64");
    // Each started group of 3 bytes takes 4 characters, so 4 bytes take 8. EVP_EncodeBlock also
    // writes a closing zero, which lands on the string's own terminator.
    std::string text((bytes.size() + 2) / 3 * 4, '\0');
    EVP_EncodeBlock(reinterpret_cast<uint8_t*>(text.data()), bytes.data(), static_cast<int>(bytes.size()));
    return text;
}

Bytes fromBase64(std::string_view text) {
    if (text.empty()) return {};
    Bytes bytes(text.size() / 4 * 3);
    // For text of nothing but "=", the search returns npos, and npos + 1 wraps to 0. All
    // characters then count as padding, so "====" is refused.
    const auto padding = text.size() - std::min(text.find_last_not_of('=') + 1, text.size());
    // The size checks come first, because the buffer fits the decoder's output only for whole
    // groups of 4.
    const bool sound = text.size() % 4 == 0 && padding <= 2 && text.size() < std::numeric_limits<int>::max() &&
                       EVP_DecodeBlock(bytes.data(), byteView(text).data(), static_cast<int>(text.size())) ==
                           static_cast<int>(bytes.size());
    if (!sound) throw std::runtime_error("Invalid Base64 text");
    // EVP_DecodeBlock counts padding as zero bytes: "QQ==" decodes to 3 bytes, of which 1 remains.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace archery
