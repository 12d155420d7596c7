/*
 * Detects the encoding of a text by its first bytes and rewrites it as UTF-8. decodeText strips
 * the mark and hands the rest to the converter for that encoding; text without a mark is taken as
 * UTF-8 and repaired if invalid. The UTF-16 and UTF-32 converters assemble numbers in the given
 * byte order and append them as characters. utf8FromUtf16 can also be called directly when the
 * byte order is already known.
 */
#include "data/tables/TextDecoding.h"

#include "engine/base/Utf8.h"

namespace archery {

using namespace engine;

namespace {

// Valid text is returned unchanged; otherwise it is rebuilt character by character. The loop has
// no step of its own and relies on utf8::next to advance byte.
std::string repairedUtf8(std::string text) {
    if (utf8::isValid(text)) return text;
    std::string repaired;
    for (size_t byte = 0; byte < text.size();) utf8::append(repaired, utf8::next(text, byte));
    return repaired;
}

// Takes the most significant byte first, so little-endian input is read from its end: 41 00 gives
// 0x0041, just as 00 41 does in big-endian order. The caller must make sure that size bytes are
// there.
uint32_t number(std::string_view bytes, size_t size, ByteOrder order) {
    uint32_t value = 0;
    // Without the cast to uint8_t, a byte from 0x80 up could be a negative char and set all the
    // higher bits of the value.
    for (size_t i = 0; i < size; ++i)
        value = value << 8 | static_cast<uint8_t>(bytes[order == ByteOrder::Big ? i : size - 1 - i]);
    return value;
}

std::string utf8FromUtf32(std::string_view bytes, ByteOrder order) {
    std::string text;
    for (; bytes.size() >= 4; bytes.remove_prefix(4)) utf8::append(text, number(bytes, 4, order));
    // One to three bytes left over cannot form a character and become a single replacement
    // character.
    if (!bytes.empty()) utf8::append(text, utf8::Replacement);
    return text;
}

}  // namespace

std::string utf8FromUtf16(std::string_view bytes, ByteOrder order) {
    std::string text;
    while (bytes.size() >= 2) {
        uint32_t character = number(bytes, 2, order);
        bytes.remove_prefix(2);
        // A character above U+FFFF is stored as a high surrogate followed by a low one, each
        // carrying ten bits.
        if (character >= 0xD800 && character < 0xDC00 && bytes.size() >= 2) {
            const uint32_t low = number(bytes, 2, order);
            // If the second unit is not a low surrogate, it is not consumed, and the next round
            // reads it as a character of its own.
            if (low >= 0xDC00 && low < 0xE000) {
                // D83D DE00 gives 0x10000 + 0xF400 + 0x200 = 0x1F600.
                character = 0x10000 + ((character - 0xD800) << 10) + (low - 0xDC00);
                bytes.remove_prefix(2);
            }
        }
        utf8::append(text, character);
    }
    // An odd number of bytes leaves half a unit at the end.
    if (!bytes.empty()) utf8::append(text, utf8::Replacement);
    return text;
}

std::string decodeText(std::string bytes) {
    using namespace std::string_view_literals;
    const std::string_view view = bytes;
    if (view.starts_with("\xEF\xBB\xBF")) return repairedUtf8(bytes.substr(3));
    // Must come before the UTF-16 test, because the little-endian UTF-32 mark begins with the
    // UTF-16 one. The sv suffix keeps the zero bytes, at which a plain literal would end.
    if (view.starts_with("\xFF\xFE\0\0"sv)) return utf8FromUtf32(view.substr(4), ByteOrder::Little);
    if (view.starts_with("\0\0\xFE\xFF"sv)) return utf8FromUtf32(view.substr(4), ByteOrder::Big);
    if (view.starts_with("\xFF\xFE")) return utf8FromUtf16(view.substr(2), ByteOrder::Little);
    if (view.starts_with("\xFE\xFF")) return utf8FromUtf16(view.substr(2), ByteOrder::Big);
    // The move avoids a copy, and view must not be used after it.
    return repairedUtf8(std::move(bytes));
}

}  // namespace archery
