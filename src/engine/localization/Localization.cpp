/*
 * Keeps the parsed term sheets in import order and flattens them into one map from key to text,
 * which is all that text() looks at. Importing a sheet and choosing a language both rebuild that
 * map from nothing and then announce the change. The wanted language is kept apart from the
 * current one, so a choice made before its sheet arrives takes effect with a later import.
 */
#include "engine/localization/Localization.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {

static constexpr std::string_view FallbackLanguage = "English";

bool Localization::import(const std::string& source, std::string_view sheet) {
    try {
        TermSheet parsed = TermSheet::parse(sheet);
        // Comes after parsing, which may throw, so a bad sheet leaves the old one in place.
        std::erase_if(m_sources, [&](const Source& old) { return old.name == source; });
        m_sources.push_back({source, std::move(parsed)});
    } catch (const TermSheetError& error) {
        log::error("Term sheet ", source, ", ", error.what());
        return false;
    }
    takeWantedLanguage();
    refresh();
    return true;
}

std::vector<std::string> Localization::languages() const {
    std::vector<std::string> names;
    for (const Source& source : m_sources)
        for (const std::string& name : source.sheet.languages)
            if (!name.empty() && std::find(names.begin(), names.end(), name) == names.end()) names.push_back(name);
    return names;
}

bool Localization::setLanguage(std::string_view name) {
    m_wantedLanguage = name;
    if (!takeWantedLanguage()) return false;
    refresh();
    return true;
}

bool Localization::takeWantedLanguage() {
    const std::vector<std::string> names = languages();
    if (std::find(names.begin(), names.end(), m_wantedLanguage) == names.end()) return false;
    m_language = m_wantedLanguage;
    return true;
}

std::string Localization::text(std::string_view term) const {
    const auto found = m_texts.find(term);
    return found == m_texts.end() ? std::string() : found->second;
}

void Localization::refresh() {
    m_texts.clear();
    // English goes in first; the second pass overwrites a text only where it has one itself.
    addTexts(FallbackLanguage);
    addTexts(m_language);
    changed();
}

void Localization::addTexts(std::string_view language) {
    for (const Source& source : m_sources) {
        const auto& languages = source.sheet.languages;
        const size_t column = std::find(languages.begin(), languages.end(), language) - languages.begin();
        if (column == languages.size()) continue;
        for (const auto& [key, texts] : source.sheet.terms)
            if (!texts[column].empty()) m_texts[key] = texts[column];
    }
}

}  // namespace engine
