#pragma once

// The client's settings. The local server has these and more, in a file of its own. Secrets have no default values. An
// environment variable HUNT_<KEY> overrides the value in the file. Relative paths in the file start at the file's
// folder, so that the folder can be moved with everything in it.

#include <string>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Json.h"

namespace archery {

using namespace engine;

struct GameSettings {
    std::string resource_url;                // URL of the resource server's check page
    std::vector<std::string> allowed_hosts;  // the only hosts allowed as game servers; subdomains are allowed, too
    std::string exchange_key;                // 16 characters, known to the resource server
    std::string dh_prime;                    // hexadecimal
    std::string dh_generator;
    std::string table_password;
    int32_t store_type = 1;
    std::string ca_file;  // additional certificate authority, for a private server
    std::string data_dir;
    std::string invite_url;  // web site of the invitation page "/invite/friend"; empty: no invitations

    // External services; each is off while its host is empty.
    std::string graph_host;  // source of the social network's profile pictures
    std::string analytics_host;
    std::string analytics_property;  // the analytics account, "UA-..."
    std::string analytics_domain;
    std::string scrambler_key;  // for texts exchanged between games of the same publisher
    // Test accounts for account linking, like "Facebook:ann". They sign in without a dialog; their names say "(test)".
    std::vector<std::string> simulated_accounts;
    FIELDS(GameSettings, resource_url, allowed_hosts, exchange_key, dh_prime, dh_generator, table_password, store_type,
           ca_file, data_dir, invite_url, graph_host, analytics_host, analytics_property, analytics_domain,
           scrambler_key, simulated_accounts)
};

// Sets one value from text, as given in the environment or on the command line. Lists of strings are separated by
// commas, lists of records are JSON. Returns false for an unknown key. Throws JsonError for a value of the wrong type.
template <HasFields Settings>
bool setSetting(Settings& settings, std::string_view key, const std::string& text);

// Throws a runtime_error that explains to the user what is wrong with the file.
template <HasFields Settings>
void loadSettings(Settings& settings, const fs::path& file);

// ---- details

std::string settingFromEnvironment(std::string_view key);
bool isPathSetting(std::string_view key);
std::vector<std::string> splitSetting(const std::string& text);
json::value readSettingsFile(const fs::path& file);

template <HasFields Settings>
bool setSetting(Settings& settings, std::string_view key, const std::string& text) {
    bool found = false;
    forEachField(settings, [&](std::string_view name, auto& field) {
        if (name != key) return;
        found = true;
        using Field = std::remove_reference_t<decltype(field)>;
        if constexpr (std::is_same_v<Field, std::vector<std::string>>)
            field = splitSetting(text);
        else if constexpr (isVector<Field>)
            fromJson(parseJson(text), field);
        else
            fromJson(json::value(text), field);
    });
    return found;
}

template <HasFields Settings>
void loadSettings(Settings& settings, const fs::path& file) {
    try {
        fromJson(readSettingsFile(file), settings);
    } catch (const JsonError& error) {
        throw std::runtime_error(file.string() + ": " + error.what() +
                                 "; delete the file, and ./play creates a new one");
    }
    forEachField(settings, [&](std::string_view name, auto& field) {
        if constexpr (std::is_same_v<std::decay_t<decltype(field)>, std::string>)
            if (isPathSetting(name) && !field.empty()) field = (file.parent_path() / field).string();
        if (const std::string text = settingFromEnvironment(name); !text.empty()) setSetting(settings, name, text);
    });
}

}  // namespace archery
