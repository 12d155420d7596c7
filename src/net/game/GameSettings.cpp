/*
 * Does the non-template work behind loadSettings and setSetting: reads the JSON file, tells which
 * keys are paths, fetches overrides and splits lists.
 */
#include "net/game/GameSettings.h"

#include <algorithm>
#include <cstdlib>

#include "engine/base/Letters.h"

namespace archery {

std::string settingFromEnvironment(std::string_view key) {
    const char* value = std::getenv(("HUNT_" + upperCase(key)).c_str());
    // An unset variable and an empty one look the same to loadSettings, so the environment cannot
    // clear a value from the file.
    return value ? value : "";
}

bool isPathSetting(std::string_view key) {
    static constexpr std::string_view paths[] = {"ca_file",       "data_dir",        "content_dir",
                                                 "table_archive", "tls_certificate", "tls_key"};
    return std::find(std::begin(paths), std::end(paths), key) != std::end(paths);
}

std::vector<std::string> splitSetting(const std::string& text) {
    std::vector<std::string> items;
    for (size_t start = 0; start < text.size();) {
        const size_t comma = std::min(text.find(',', start), text.size());
        // Empty items are dropped: "a,,b," gives "a" and "b".
        if (comma > start) items.push_back(text.substr(start, comma - start));
        start = comma + 1;
    }
    return items;
}

json::value readSettingsFile(const fs::path& file) {
    const auto text = readFile(file, 1 << 20);
    if (!text) throw std::runtime_error("cannot read the settings file " + file.string());
    return parseJson(*text);
}

}  // namespace archery
