/*
 * Writes bytes as hex pairs joined by dashes.
 */
#include "net/engine/Bytes.h"

#include <algorithm>

namespace archery {

std::string hexPairs(ByteView bytes, size_t limit) {
    static constexpr char Digits[] = "0123456789ABCDEF";
    std::string text;
    for (const uint8_t byte : bytes.first(std::min(bytes.size(), limit))) {
        if (!text.empty()) text += '-';
        text += {Digits[byte >> 4], Digits[byte & 15]};
    }
    // With limit 2, the bytes 4D 86 31 become 4D-86...; exactly limit bytes get no dots.
    return bytes.size() > limit ? text + "..." : text;
}

}  // namespace archery
