#pragma once

// Every text that the player reads, by term key, in the language of the player's choice.
// Terms come from any number of named sources; where two hold the same term, the one imported last
// wins. A cell left empty falls back to English.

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
    // Replaces all terms of this source. A sheet that cannot be read is named in the log, changes
    // nothing and gives false.
    bool import(const std::string& source, std::string_view sheet);

    // The language columns of all sources, in the order in which they were first seen.
    std::vector<std::string> languages() const;

    const std::string& language() const { return m_language; }  // "German"
    Culture culture() const { return Culture::ofLanguage(m_language); }
    // False for a name that no source has as a column: the language stays until one with it is imported.
    bool setLanguage(std::string_view name);

    // Empty when there is no such term.
    std::string text(std::string_view term) const;

    // Raised after the language or the terms have changed.
    Signal<> changed;

private:
    struct Source {
        std::string name;
        TermSheet sheet;
    };

    bool takeWantedLanguage();
    void collect(std::string_view language);
    void refresh();

    std::vector<Source> m_sources;  // later ones win
    std::string m_language = "English";
    std::string m_wantedLanguage = m_language;
    std::map<std::string, std::string, std::less<>> m_texts;  // in the current language
};

}  // namespace engine
