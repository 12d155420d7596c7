#pragma once

// Reads the archive of the design tables.

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace archery {

// Table names and their texts, in the order of the archive.
using TableTexts = std::vector<std::pair<std::string, std::string>>;

class CFileCompressor {
public:
    // Reads all tables from the password-protected archive. Returns false and logs the reason when any part of it is
    // unreadable; the texts read so far must not be used then.
    static bool ExtractToDataStrings(std::string_view archive, const std::string& password, TableTexts& texts);
};

}  // namespace archery
