#include "data/tables/Encryption.h"

#include <openssl/evp.h>

#include "data/tables/TextDecoding.h"
#include "data/tables/ZipReader.h"

namespace archery {

namespace {

constexpr size_t MaxBytes = 128u << 20;

std::string decodeBase64(std::string_view text) {
    const size_t padding = text.ends_with("==") ? 2 : text.ends_with('=') ? 1 : 0;
    const std::string_view digits = text.substr(0, text.size() - padding);
    std::string bytes(text.size() / 4 * 3, '\0');
    const bool isBase64 =
        text.size() % 4 == 0 && text.size() < MaxBytes &&
        digits.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/") ==
            std::string_view::npos;
    if (!isBase64) throw ZipError("not Base64");
    EVP_DecodeBlock(reinterpret_cast<unsigned char*>(bytes.data()), reinterpret_cast<const unsigned char*>(text.data()),
                    static_cast<int>(text.size()));
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}  // namespace

std::optional<std::string> Encryption::UnzipDataOneFile(std::string_view archive) {
    if (archive.empty()) return std::nullopt;
    const ZipReader zip(archive);
    if (zip.count() == 0) return std::nullopt;
    return zip.read(0, MaxBytes);
}

std::string Encryption::UnzipTextOneFile(std::string_view base64) {
    const auto bytes = UnzipDataOneFile(decodeBase64(base64));
    if (!bytes) throw ZipError("no file in it");
    return utf8FromUtf16(*bytes, ByteOrder::Little);
}

}  // namespace archery
