#include "data/tables/TextDecoding.h"

#include <cstdint>

namespace archery {

namespace {

constexpr char32_t Replacement = 0xFFFD;

void append(std::string& text, char32_t c) {
    if (c > 0x10FFFF || (c >= 0xD800 && c < 0xE000)) c = Replacement;
    const auto tail = [&](int shift) { text += static_cast<char>(0x80 | ((c >> shift) & 0x3F)); };
    if (c < 0x80) {
        text += static_cast<char>(c);
    } else if (c < 0x800) {
        text += static_cast<char>(0xC0 | (c >> 6));
        tail(0);
    } else if (c < 0x10000) {
        text += static_cast<char>(0xE0 | (c >> 12));
        tail(6);
        tail(0);
    } else {
        text += static_cast<char>(0xF0 | (c >> 18));
        tail(12);
        tail(6);
        tail(0);
    }
}

// The bytes of one well-formed character at the start; of a malformed one as many as could still have
// begun one, at least 1.
struct Sequence {
    size_t length;
    bool isWellFormed;
};
Sequence firstSequence(std::string_view text) {
    const auto byte = [&](size_t i) { return static_cast<uint8_t>(text[i]); };
    const uint8_t lead = byte(0);
    if (lead < 0x80) return {1, true};
    const size_t wanted = lead >= 0xC2 && lead < 0xE0   ? 2
                          : lead >= 0xE0 && lead < 0xF0 ? 3
                          : lead >= 0xF0 && lead < 0xF5 ? 4
                                                        : 1;
    if (wanted == 1) return {1, false};
    // The second byte is narrower after some leads: no detours, no surrogates, nothing above U+10FFFF.
    uint8_t smallest = lead == 0xE0 ? 0xA0 : lead == 0xF0 ? 0x90 : 0x80;
    uint8_t largest = lead == 0xED ? 0x9F : lead == 0xF4 ? 0x8F : 0xBF;
    size_t length = 1;
    while (length < wanted && length < text.size() && byte(length) >= smallest && byte(length) <= largest) {
        ++length;
        smallest = 0x80;
        largest = 0xBF;
    }
    return {length, length == wanted};
}

std::string repairedUtf8(std::string text) {
    size_t good = 0;
    while (good < text.size()) {
        const Sequence sequence = firstSequence(std::string_view(text).substr(good));
        if (!sequence.isWellFormed) break;
        good += sequence.length;
    }
    if (good == text.size()) return text;

    std::string repaired = text.substr(0, good);
    for (std::string_view rest = std::string_view(text).substr(good); !rest.empty();) {
        const Sequence sequence = firstSequence(rest);
        if (sequence.isWellFormed)
            repaired += rest.substr(0, sequence.length);
        else
            append(repaired, Replacement);
        rest.remove_prefix(sequence.length);
    }
    return repaired;
}

char32_t unit(std::string_view bytes, size_t size, ByteOrder order) {
    char32_t value = 0;
    for (size_t i = 0; i < size; ++i)
        value = value << 8 | static_cast<uint8_t>(bytes[order == ByteOrder::Big ? i : size - 1 - i]);
    return value;
}

std::string utf8FromUtf32(std::string_view bytes, ByteOrder order) {
    std::string text;
    for (; bytes.size() >= 4; bytes.remove_prefix(4)) append(text, unit(bytes, 4, order));
    if (!bytes.empty()) append(text, Replacement);
    return text;
}

}  // namespace

std::string utf8FromUtf16(std::string_view bytes, ByteOrder order) {
    std::string text;
    while (bytes.size() >= 2) {
        char32_t c = unit(bytes, 2, order);
        bytes.remove_prefix(2);
        if (c >= 0xD800 && c < 0xDC00 && bytes.size() >= 2) {
            const char32_t low = unit(bytes, 2, order);
            if (low >= 0xDC00 && low < 0xE000) {
                c = 0x10000 + ((c - 0xD800) << 10) + (low - 0xDC00);
                bytes.remove_prefix(2);
            }
        }
        append(text, c);
    }
    if (!bytes.empty()) append(text, Replacement);
    return text;
}

std::string decodeText(std::string bytes) {
    using namespace std::string_view_literals;
    const std::string_view view = bytes;
    if (view.starts_with("\xEF\xBB\xBF")) return repairedUtf8(bytes.substr(3));
    if (view.starts_with("\xFF\xFE\0\0"sv)) return utf8FromUtf32(view.substr(4), ByteOrder::Little);
    if (view.starts_with("\0\0\xFE\xFF"sv)) return utf8FromUtf32(view.substr(4), ByteOrder::Big);
    if (view.starts_with("\xFF\xFE")) return utf8FromUtf16(view.substr(2), ByteOrder::Little);
    if (view.starts_with("\xFE\xFF")) return utf8FromUtf16(view.substr(2), ByteOrder::Big);
    return repairedUtf8(std::move(bytes));
}

}  // namespace archery
