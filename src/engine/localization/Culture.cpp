/*
 * Finds the number separators of a language in a constant table, by English name or by code. Both
 * searches compare case-sensitively and fall back to a default Culture, which writes 1,234.5 and
 * 50%.
 */
#include "engine/localization/Culture.h"

namespace engine {

static constexpr std::string_view Space = "\u00A0", SpacePercent = "\u00A0%";  // no-break space

// Values left out at the end of a row take the defaults of Culture: Italian states its separators
// but keeps the plain "%".
static constexpr Culture Cultures[] = {
    {"English", "en"},
    {"Korean", "ko"},
    {"Japanese", "ja"},
    {"Chinese", "zh"},
    {"Thai", "th"},
    {"German", "de", ",", ".", SpacePercent},
    {"Spanish", "es", ",", ".", SpacePercent},
    {"Italian", "it", ",", "."},
    {"Portuguese", "pt", ",", "."},
    {"Dutch", "nl", ",", "."},
    {"Turkish", "tr", ",", "."},
    {"Indonesian", "id", ",", "."},
    {"Vietnamese", "vi", ",", "."},
    {"French", "fr", ",", Space, SpacePercent},
    {"Polish", "pl", ",", Space},
    {"Russian", "ru", ",", Space, SpacePercent},
    {"Ukrainian", "uk", ",", Space},
    {"Czech", "cs", ",", Space, SpacePercent},
    {"Swedish", "sv", ",", Space, SpacePercent},
};

Culture Culture::ofLanguage(std::string_view name) {
    for (const Culture& culture : Cultures)
        if (culture.language == name) return culture;
    return {};
}

Culture Culture::ofCode(std::string_view code) {
    // Ignores the region: "de-AT" is compared as "de". Without a hyphen, find() returns npos and
    // substr() keeps the whole code.
    for (const Culture& culture : Cultures)
        if (culture.code == code.substr(0, code.find('-'))) return culture;
    return {};
}

}  // namespace engine
