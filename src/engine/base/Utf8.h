#pragma once

// Steps through UTF-8 text that may be broken: every wrong byte counts as one replacement character.

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>

namespace engine::utf8 {

constexpr uint32_t Replacement = 0xFFFD;

uint32_t next(std::string_view text, size_t& byte);   // reads the character at `byte` and steps over it
size_t previous(std::string_view text, size_t byte);  // where the character before `byte` begins
size_t length(std::string_view text);                 // in characters
size_t utf16Length(std::string_view text);            // in UTF-16 units, in which names are limited: an emoji takes two
bool isValid(std::string_view text);
// Whether people can read the text: it has visible characters, and none that are hidden or change its direction.
bool isReadable(std::string_view text);
void append(std::string& text, uint32_t character);  // an invalid character becomes Replacement

}  // namespace engine::utf8
