/*
 * Loads settings from a JSON file into a map and writes the whole map back after a change. The
 * setters go through set(), which saves only if the value differs, and remove() saves only if the
 * key existed. Without a file path, save() does nothing.
 */
#include "engine/base/SettingsStore.h"

#include "engine/base/Log.h"

namespace engine {

SettingsStore::SettingsStore(fs::path file) : m_file(std::move(file)) {
    const auto text = readFile(m_file);
    if (!text) return;
    try {
        const json::value values = parseJson(*text);
        for (const auto& [key, value] : values.as_object()) m_values.emplace(key, value);
    } catch (const std::exception& error) {
        log::error(m_file.string(), ": ", error.what(),
                   "; starting with empty settings, the old file is kept as .broken");
        std::error_code ignored;
        // Moved aside because the next save would overwrite it. If the rename fails, the program
        // still starts.
        fs::rename(m_file, m_file.string() + ".broken", ignored);
    }
}

int SettingsStore::getInt(const std::string& key, int fallback) const {
    const auto found = m_values.find(key);
    // A value of another type, such as a text or 1.5, gives the fallback just as a missing key
    // does.
    return found != m_values.end() && found->second.is_int64() ? static_cast<int>(found->second.get_int64()) : fallback;
}

std::string SettingsStore::getText(const std::string& key, const std::string& fallback) const {
    const auto found = m_values.find(key);
    return found != m_values.end() && found->second.is_string() ? std::string(found->second.get_string()) : fallback;
}

void SettingsStore::remove(const std::string& key) {
    if (m_values.erase(key)) save();
}

void SettingsStore::set(const std::string& key, json::value value) {
    // A new key starts as JSON null, which equals no number or text, so its first value is saved.
    json::value& stored = m_values[key];
    if (stored == value) return;
    stored = std::move(value);
    save();
}

void SettingsStore::save() const {
    if (m_file.empty()) return;
    json::object values;
    for (const auto& [key, value] : m_values) values.emplace(key, value);
    writeFile(m_file, formatJson(values), FileAccess::OwnerOnly);
}

SettingsStore& settings() {
    static SettingsStore store;
    return store;
}

}  // namespace engine
