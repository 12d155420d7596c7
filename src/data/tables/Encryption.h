#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace archery {

// Opens a zip archive that carries a single file, without a password.
class Encryption {
public:
    static constexpr size_t MaxBytes = 128u << 20;  // size limit of the unzipped file

    // Returns the bytes of the first entry, or nullopt for an empty input or an archive without entries. Throws
    // ZipError for an unreadable archive.
    static std::optional<std::string> UnzipDataOneFile(std::string_view archive, size_t limit = MaxBytes);

    // For an archive in Base64 with a UTF-16 (little-endian) text, which is returned as UTF-8. A byte-order mark stays
    // in the text. Throws a runtime_error when there is no text.
    static std::string UnzipTextOneFile(std::string_view base64, size_t limit = MaxBytes);
};

}  // namespace archery
