#include "data/tables/Encryption.h"

#include "data/tables/TextDecoding.h"
#include "data/tables/ZipReader.h"
#include "net/engine/CEncryptor.h"

namespace archery {

static constexpr size_t MaxBytes = 128u << 20;

std::optional<std::string> Encryption::UnzipDataOneFile(std::string_view archive) {
    if (archive.empty()) return std::nullopt;
    const ZipReader zip(archive);
    if (zip.count() == 0) return std::nullopt;
    return zip.read(0, MaxBytes);
}

std::string Encryption::UnzipTextOneFile(std::string_view base64) {
    const Bytes archive = fromBase64(base64);
    const auto bytes =
        UnzipDataOneFile(std::string_view(reinterpret_cast<const char*>(archive.data()), archive.size()));
    if (!bytes) throw ZipError("no file in it");
    return utf8FromUtf16(*bytes, ByteOrder::Little);
}

}  // namespace archery
