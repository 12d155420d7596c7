#pragma once

#include <string>

namespace archery::StringUtility {

// Takes the white space off the end, in place.
inline std::string& TrimEnd(std::string& text) {
    text.erase(text.find_last_not_of(" \t\r\n\v\f") + 1);
    return text;
}

}  // namespace archery::StringUtility
