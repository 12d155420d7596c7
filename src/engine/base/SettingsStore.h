#pragma once

// The device's key-value store for whole numbers and texts: the player's options and what the game remembers between
// starts. Every change is on disk when its setter returns.

#include <map>
#include <string>

#include "engine/base/Files.h"
#include "engine/base/Json.h"

namespace engine {

class SettingsStore {
public:
    SettingsStore() = default;  // in memory only
    explicit SettingsStore(fs::path file);

    int getInt(const std::string& key, int fallback = 0) const;
    std::string getText(const std::string& key, const std::string& fallback = {}) const;
    bool has(const std::string& key) const { return m_values.contains(key); }

    void setInt(const std::string& key, int value) { set(key, value); }
    void setText(const std::string& key, const std::string& value) { set(key, json::value(value)); }
    void remove(const std::string& key);

private:
    void set(const std::string& key, json::value value);
    void save() const;

    fs::path m_file;
    std::map<std::string, json::value> m_values;
};

// The settings of this installation. Kept in memory only until the program names their file:
//     settings() = SettingsStore(folder / "options.json");
SettingsStore& settings();

}  // namespace engine
