#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace archery {

// Table names and their texts, in the order of the archive.
using TableTexts = std::vector<std::pair<std::string, std::string>>;

class CFileCompressor {
public:
    // Opens the password-protected archive of all design tables. False, with the reason in the log,
    // when anything in it cannot be read; the texts read until then are to be thrown away.
    static bool ExtractToDataStrings(std::string_view archive, const std::string& password, TableTexts& texts);
};

}  // namespace archery
