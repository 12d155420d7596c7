#pragma once

// All texts that the player reads, by term key, in the language of the player's choice. Terms come from any number of
// named sources; if two contain the same term, the one imported last wins. Empty cells fall back to English.

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "engine/localization/Culture.h"
#include "engine/localization/TermSheet.h"

namespace engine {

class Localization : public Singleton<Localization> {
public:
    // Replaces all terms of this source. If the sheet cannot be read, logs that, changes nothing and returns false.
    bool import(const std::string& source, std::string_view sheet);

    // The language columns of all sources, in the order in which they were first seen.
    std::vector<std::string> languages() const;

    const std::string& language() const { return m_language; }  // "German"
    Culture culture() const { return Culture::ofLanguage(m_language); }
    // Returns false if no source has a column for the language; it is then used as soon as such a source is imported.
    bool setLanguage(std::string_view name);

    // Empty when there is no such term.
    std::string text(std::string_view term) const;

    // Called after the language or the terms have changed.
    Signal<> changed;

private:
    struct Source {
        std::string name;
        TermSheet sheet;
    };

    bool takeWantedLanguage();
    void addTexts(std::string_view language);
    void refresh();

    std::vector<Source> m_sources;  // later ones win
    std::string m_language = "English";
    std::string m_wantedLanguage = m_language;
    std::map<std::string, std::string, std::less<>> m_texts;  // in the current language
};

}  // namespace engine
