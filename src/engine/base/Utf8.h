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
size_t utf16Length(std::string_view text);            // in the units of names and their limits: an emoji takes two
bool isValid(std::string_view text);
// Whether people can read it as it stands: there is something to see, and nothing that hides or turns the text round.
bool isReadable(std::string_view text);
void append(std::string& text, uint32_t character);  // a number that is no character becomes Replacement

}  // namespace engine::utf8
