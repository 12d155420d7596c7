/*
 * Converts dotted version text to numbers and formats them back with leading zeros. All reading
 * goes through Create(), which parses into a separate object first, so invalid text leaves the old
 * version in place.
 */
#include "net/engine/CBuildVersion.h"

#include <charconv>
#include <cstdio>
#include <stdexcept>
#include <vector>

namespace archery {

// Accepts the whole text or nothing: "7x", an empty piece and a value too large for T, such as 256
// for uint8_t, all fail.
template <class T>
static bool parse(std::string_view text, T& number) {
    const char* end = text.data() + text.size();
    const auto [stop, error] = std::from_chars(text.data(), end, number);
    return error == std::errc{} && stop == end;
}

CBuildVersion::CBuildVersion(std::string_view text) {
    if (!Create(text)) throw std::runtime_error("Invalid BuildVersion : " + std::string(text));
}

bool CBuildVersion::Create(std::string_view text) {
    std::vector<std::string_view> parts;
    // The <= lets a trailing dot yield an empty last piece, so "1.2." is refused.
    for (size_t start = 0; start <= text.size();) {
        const size_t end = std::min(text.find('.', start), text.size());
        parts.push_back(text.substr(start, end - start));
        start = end + 1;
    }
    CBuildVersion parsed;
    // Stays when there is no fourth number: "1.2.3" becomes 1.02.03.000001.
    parsed.BuildNum = 1;
    if (parts.size() < 3 || !parse(parts[0], parsed.PreVersion) || !parse(parts[1], parsed.MajorVersion) ||
        !parse(parts[2], parsed.MinorVersion) || (parts.size() > 3 && !parse(parts[3], parsed.BuildNum)))
        return false;
    *this = parsed;
    return true;
}

std::string CBuildVersion::ToDetailString() const {
    char text[40];
    std::snprintf(text, sizeof text, "%d.%02d.%02d.%06d", PreVersion, MajorVersion, MinorVersion, BuildNum);
    return text;
}

}  // namespace archery
