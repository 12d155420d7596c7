#pragma once

#include <optional>
#include <string>
#include <string_view>

namespace archery {

// Opens a zip archive that carries a single file, without a password.
class Encryption {
public:
    static constexpr size_t MaxBytes = 128u << 20;  // of the file

    // The bytes of the first entry; nothing for an empty input or an archive without entries.
    // Raises ZipError for bytes that are no readable archive.
    static std::optional<std::string> UnzipDataOneFile(std::string_view archive, size_t limit = MaxBytes);

    // The archive comes as Base64 and holds UTF-16 (little-endian) text, which is returned as UTF-8.
    // A byte-order mark stays in the text. Raises a runtime_error whenever there is no text.
    static std::string UnzipTextOneFile(std::string_view base64, size_t limit = MaxBytes);
};

}  // namespace archery
