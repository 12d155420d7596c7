#pragma once

// Lower and upper case of ASCII letters. All other characters stay unchanged, whatever the system's language is.

#include <string>
#include <string_view>

namespace engine {

constexpr char lowerCase(char c) {
    return c >= 'A' && c <= 'Z' ? static_cast<char>(c - 'A' + 'a') : c;
}

constexpr char upperCase(char c) {
    return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c;
}

inline std::string lowerCase(std::string_view text) {
    std::string result(text);
    for (char& c : result) c = lowerCase(c);
    return result;
}

inline std::string upperCase(std::string_view text) {
    std::string result(text);
    for (char& c : result) c = upperCase(c);
    return result;
}

}  // namespace engine
