/*
 * Steps through UTF-8 text by characters, in both directions. Malformed input never stops the
 * walk: a byte that begins no valid character counts as one Replacement.
 */
#include "engine/render/Utf8.h"

#include <algorithm>

namespace engine::utf8 {

namespace {
bool isContinuation(char byte) {
    return (static_cast<uint8_t>(byte) & 0xC0) == 0x80;
}
}  // namespace

// `byte` must be less than the text's size. It moves past the whole character, or by a single byte
// if that is malformed.
uint32_t next(std::string_view text, size_t& byte) {
    const auto first = static_cast<uint8_t>(text[byte++]);
    if (first < 0x80) return first;
    const int following = first >= 0xF0 && first < 0xF5   ? 3
                          : first >= 0xE0 && first < 0xF0 ? 2
                          : first >= 0xC2 && first < 0xE0 ? 1
                                                          : 0;
    if (following == 0 || byte + following > text.size()) return Replacement;
    // Keeps the payload of the first byte: for C3 A9 that is 3, and 3 << 6 | 0x29 gives E9.
    uint32_t character = first & (0x3F >> following);
    for (int i = 0; i < following; ++i) {
        if (!isContinuation(text[byte + i])) return Replacement;
        character = character << 6 | (static_cast<uint8_t>(text[byte + i]) & 0x3F);
    }
    constexpr uint32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    // Rejects characters written with more bytes than they need, such as E0 80 80.
    if (character < Smallest[following] || character > 0x10FFFF || isSurrogate) return Replacement;
    byte += following;
    return character;
}

size_t previous(std::string_view text, size_t byte) {
    if (byte == 0) return 0;
    // The nearest start from which exactly one character reaches up to `byte`.
    for (size_t back = 2; back <= std::min<size_t>(4, byte); ++back) {
        size_t end = byte - back;
        if (!isContinuation(text[end]) && (next(text, end), end == byte)) return byte - back;
    }
    // A one-byte character or a stray byte.
    return byte - 1;
}

size_t length(std::string_view text) {
    size_t count = 0;
    for (size_t byte = 0; byte < text.size(); ++count) next(text, byte);
    return count;
}

}  // namespace engine::utf8
