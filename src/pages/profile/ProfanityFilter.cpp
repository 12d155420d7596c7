#include "pages/profile/ProfanityFilter.h"

#include <sstream>

#include "engine/base/Letters.h"
#include "engine/object/Resources.h"

namespace archery::ProfanityFilter {

// Reduces the text to lower-case letters: digits that look like letters become letters, everything else is left out.
// Non-Latin scripts stay as they are.
static std::string plain(std::string_view text) {
    constexpr std::string_view Digits = "013457$@", Letters = "oieastsa";
    std::string letters;
    for (char c : text) {
        if (const size_t digit = Digits.find(c); digit != Digits.npos) c = Letters[digit];
        c = engine::lowerCase(c);
        if ((c >= 'a' && c <= 'z') || (c & 0x80)) letters += c;
    }
    return letters;
}

bool IsClean(std::string_view name) {
    const auto list = engine::resources().load<engine::TextAsset>("Profile/ForbiddenWords");
    if (!list) return true;
    const std::string letters = plain(name);
    std::istringstream words(list->bytes);
    for (std::string word; words >> word;)
        if (letters.find(word) != letters.npos) return false;
    return true;
}

}  // namespace archery::ProfanityFilter
