/*
 * Decodes, measures, checks and writes UTF-8, with next() as the decoder that the other reading
 * functions build on. It moves forward by at least one byte each time, so loops over broken text
 * still end. A wrong byte yields Replacement and a step of one byte, which is how isValid() tells
 * it from a real U+FFFD, which takes three bytes.
 */
#include "engine/base/Utf8.h"

#include <algorithm>

namespace engine::utf8 {

namespace {
bool isContinuation(char byte) {
    return (static_cast<uint8_t>(byte) & 0xC0) == 0x80;
}
}  // namespace

// `byte` must be less than the text's size, as the first byte is read without a check.
uint32_t next(std::string_view text, size_t& byte) {
    const auto first = static_cast<uint8_t>(text[byte++]);
    if (first < 0x80) return first;
    // The first byte tells how many follow. 0x80 to 0xBF are continuation bytes, 0xC0 and 0xC1
    // could only begin needlessly long forms, and 0xF5 and above would exceed 0x10FFFF.
    const int following = first >= 0xF0 && first < 0xF5   ? 3
                          : first >= 0xE0 && first < 0xF0 ? 2
                          : first >= 0xC2 && first < 0xE0 ? 1
                                                          : 0;
    if (following == 0 || byte + following > text.size()) return Replacement;
    // Keeps the 5, 4 or 3 low bits that belong to the character. For E2 82 AC that is 2, then
    // 0x82, then 0x20AC.
    uint32_t character = first & (0x3F >> following);
    for (int i = 0; i < following; ++i) {
        if (!isContinuation(text[byte + i])) return Replacement;
        character = character << 6 | (static_cast<uint8_t>(text[byte + i]) & 0x3F);
    }
    constexpr uint32_t Smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool isSurrogate = character >= 0xD800 && character < 0xE000;
    // E0 80 80 would give 0, below the 0x800 that three bytes need. `byte` has passed only the
    // first byte here, so the rest is read again by itself.
    if (character < Smallest[following] || character > 0x10FFFF || isSurrogate) return Replacement;
    byte += following;
    return character;
}

size_t previous(std::string_view text, size_t byte) {
    if (byte == 0) return 0;
    // The nearest start from which exactly one character reaches up to `byte`.
    for (size_t back = 2; back <= std::min<size_t>(4, byte); ++back) {
        size_t end = byte - back;
        // Behind a three-byte character, a step of 2 lands on a continuation byte and a step of 3
        // fits. If nothing fits, the last byte is ASCII or broken and counts alone.
        if (!isContinuation(text[end]) && (next(text, end), end == byte)) return byte - back;
    }
    return byte - 1;
}

size_t length(std::string_view text) {
    size_t count = 0;
    for (size_t byte = 0; byte < text.size(); ++count) next(text, byte);
    return count;
}

size_t utf16Length(std::string_view text) {
    size_t units = 0;
    for (size_t byte = 0; byte < text.size();) units += next(text, byte) > 0xFFFF ? 2 : 1;
    return units;
}

bool isValid(std::string_view text) {
    // Most texts are plain ASCII. This loop finds that out quickly, many bytes at a time.
    char all = 0;
    // The high bit of `all` ends up set if any byte has it.
    for (const char c : text) all |= c;
    if ((all & 0x80) == 0) return true;

    for (size_t byte = 0; byte < text.size();) {
        const size_t start = byte;
        if (next(text, byte) == Replacement && byte == start + 1) return false;
    }
    return true;
}

bool isReadable(std::string_view text) {
    struct Range {
        uint32_t first, last;
    };
    // Allowed between visible characters: Latin and Japanese spaces, and joiners of letters or parts of an emoji.
    constexpr Range Between[] = {{' ', ' '}, {0x200C, 0x200D}, {0x3000, 0x3000}, {0xFE00, 0xFE0F}};
    // Never allowed: control characters, direction marks, other spaces and invisible letters.
    constexpr Range Hidden[] = {{0, 0x1F},        {0x7F, 0xA0},       {0xAD, 0xAD},      {0x34F, 0x34F},
                                {0x61C, 0x61C},   {0x115F, 0x1160},   {0x1680, 0x1680},  {0x17B4, 0x17B5},
                                {0x180B, 0x180F}, {0x2000, 0x200F},   {0x2028, 0x202F},  {0x205F, 0x206F},
                                {0x2800, 0x2800}, {0x3164, 0x3164},   {0xFEFF, 0xFEFF},  {0xFFA0, 0xFFA0},
                                {0xFFF0, 0xFFFC}, {0x1D173, 0x1D17A}, {0xE0000, 0xE0FFF}};
    bool hasLetters = false;
    for (size_t byte = 0; byte < text.size();) {
        const uint32_t character = next(text, byte);
        const auto holds = [character](Range range) { return range.first <= character && character <= range.last; };
        // Tested before Hidden because the tables overlap: 0x200C and 0x200D also lie within
        // 0x2000 to 0x200F.
        if (std::ranges::any_of(Between, holds)) continue;
        if (std::ranges::any_of(Hidden, holds)) return false;
        hasLetters = true;
    }
    // Broken bytes were decoded as U+FFFD, which neither table holds, so isValid() has to reject
    // them.
    return hasLetters && isValid(text);
}

void append(std::string& text, uint32_t character) {
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) character = Replacement;
    const auto byte = [&](uint32_t value) { text += static_cast<char>(value); };
    const int following = character < 0x80 ? 0 : character < 0x800 ? 1 : character < 0x10000 ? 2 : 3;
    constexpr uint32_t Leads[] = {0, 0xC0, 0xE0, 0xF0};
    // U+20AC has two following bytes: 0xE0 | 0x20AC >> 12 gives 0xE2, and the loop adds 0x82 and
    // 0xAC.
    byte(Leads[following] | character >> (6 * following));
    for (int i = following; i-- > 0;) byte(0x80 | (character >> (6 * i) & 0x3F));
}

}  // namespace engine::utf8
