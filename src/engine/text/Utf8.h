#pragma once

// Reading UTF-8 one character at a time.

#include <string_view>

namespace engine {

inline constexpr char32_t InvalidCharacter = 0xFFFFFFFF;

// Takes the next character off the front of a text that is not empty. A byte that belongs to no
// valid character is taken alone and read as InvalidCharacter.
char32_t takeCharacter(std::string_view& text);

}  // namespace engine
