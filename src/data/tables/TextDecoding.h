#pragma once

// Bytes of foreign text files to the UTF-8 that the program works with. What is malformed becomes
// U+FFFD.

#include <string>
#include <string_view>

namespace archery {

// UTF-8, unless a byte-order mark says UTF-16 or UTF-32. The mark is not part of the text.
std::string decodeText(std::string bytes);

enum class ByteOrder { Little, Big };
std::string utf8FromUtf16(std::string_view bytes, ByteOrder order);  // keeps a byte-order mark

}  // namespace archery
