/*
 * Unpacks archives with one file in two layers: the text function decodes Base64, lets the data
 * function unzip, then converts the result to UTF-8.
 */
#include "data/tables/Encryption.h"

#include "data/tables/TextDecoding.h"
#include "data/tables/ZipReader.h"
#include "net/engine/CEncryptor.h"

namespace archery {

std::optional<std::string> Encryption::UnzipDataOneFile(std::string_view archive, size_t limit) {
    if (archive.empty()) return std::nullopt;
    const ZipReader zip(archive);
    if (zip.count() == 0) return std::nullopt;
    return zip.read(0, limit);
}

std::string Encryption::UnzipTextOneFile(std::string_view base64, size_t limit) {
    const Bytes archive = fromBase64(base64);
    const auto bytes =
        UnzipDataOneFile(std::string_view(reinterpret_cast<const char*>(archive.data()), archive.size()), limit);
    // Only a missing entry fails here; an entry of zero bytes goes on to the conversion.
    if (!bytes) throw ZipError("no file in it");
    return utf8FromUtf16(*bytes, ByteOrder::Little);
}

}  // namespace archery
