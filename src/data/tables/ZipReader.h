#pragma once

#include <stdexcept>
#include <string>
#include <string_view>

struct zip;

namespace archery {

struct ZipError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Reads a zip archive from memory; the bytes must outlive the reader. Entries have the order of the archive's
// directory. Every failure throws ZipError.
class ZipReader {
public:
    explicit ZipReader(std::string_view bytes, const std::string& password = {});
    ~ZipReader();
    ZipReader(const ZipReader&) = delete;
    ZipReader& operator=(const ZipReader&) = delete;

    size_t count() const;
    std::string name(size_t index) const;  // as UTF-8
    std::string read(size_t index, size_t limit) const;

private:
    zip* m_archive;
};

}  // namespace archery
