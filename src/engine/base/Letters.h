#pragma once

// Functions for ASCII letters and white space. Other characters stay unchanged, whatever the system's language is.

#include <algorithm>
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

// The text without the white space around it.
constexpr std::string_view trimmed(std::string_view text) {
    constexpr std::string_view Blanks = " \t\r\n\v\f";
    text.remove_prefix(std::min(text.find_first_not_of(Blanks), text.size()));
    return text.substr(0, text.find_last_not_of(Blanks) + 1);
}

}  // namespace engine
