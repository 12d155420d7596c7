#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace archery {

// Writes a zip archive. With a password, its entries are encrypted with the format's traditional cipher. The same
// entries and password always give the same bytes, which common zip libraries do not offer.
class ZipWriter {
public:
    explicit ZipWriter(std::string password = {}) : m_password(std::move(password)) {}

    void add(std::string_view name, std::string_view content);
    std::string finish();

private:
    std::string m_password;
    std::string m_files;
    std::string m_directory;
    uint16_t m_count = 0;
};

}  // namespace archery
