#pragma once

#include <algorithm>
#include <string>
#include <string_view>

#include "engine/base/Letters.h"

namespace archery::StringUtility {

// Removes white space from the end, in place.
inline std::string& TrimEnd(std::string& text) {
    text.erase(text.find_last_not_of(" \t\r\n\v\f") + 1);
    return text;
}

// Compares without regard to case, but only for ASCII letters.
inline bool IsSameWord(std::string_view a, std::string_view b) {
    return std::ranges::equal(a, b, [](char x, char y) { return engine::lowerCase(x) == engine::lowerCase(y); });
}

}  // namespace archery::StringUtility
