#pragma once

// Converts text files in various encodings to UTF-8, which the program uses. Invalid characters become U+FFFD.

#include <string>
#include <string_view>

namespace archery {

// Reads UTF-8, unless a byte-order mark says UTF-16 or UTF-32. The mark is removed.
std::string decodeText(std::string bytes);

enum class ByteOrder { Little, Big };
std::string utf8FromUtf16(std::string_view bytes, ByteOrder order);  // keeps a byte-order mark

}  // namespace archery
