/*
 * Decodes one UTF-8 character from the front of a view and drops the bytes it used, so a caller
 * can loop until the view is empty.
 */
#include "engine/text/Utf8.h"

namespace engine {

char32_t takeCharacter(std::string_view& text) {
    const auto byteAt = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
    const unsigned char first = byteAt(0);
    const size_t length = first < 0x80 ? 1 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : 2;

    // Indexed by length: a smaller value took more bytes than it needs, as C0 80 does for 0, and
    // is refused.
    static constexpr char32_t Smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    char32_t character = length == 1 ? first : first & (0x7F >> length);
    bool isValid = length <= text.size() && first < 0xF8;
    for (size_t i = 1; isValid && i < length; ++i) {
        isValid = (byteAt(i) & 0xC0) == 0x80;
        character = character << 6 | (byteAt(i) & 0x3F);
    }
    // The mask maps D800 to DFFF, the surrogates, onto D800.
    isValid = isValid && character >= Smallest[length] && character <= 0x10FFFF && (character & ~0x7FFu) != 0xD800;

    text.remove_prefix(isValid ? length : 1);
    return isValid ? character : InvalidCharacter;
}

}  // namespace engine
