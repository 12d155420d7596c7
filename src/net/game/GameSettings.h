#pragma once

// The settings file that client and local server share. Secrets have no built-in values; whatever the
// file says, an environment variable HUNT_<KEY> overrides it. Relative paths in the file lead on from its
// own folder, so that the two can be moved together.

#include <string>
#include <vector>

#include "engine/base/Files.h"
#include "engine/base/Json.h"

namespace archery {

using namespace engine;

struct GameSettings {
    std::string resource_url;                // the resource server's check page
    std::vector<std::string> allowed_hosts;  // game servers lie there or in domains below, and nowhere else
    std::string exchange_key;                // 16 characters, known to the resource server
    std::string dh_prime;                    // hexadecimal
    std::string dh_generator;
    std::string table_password;
    int32_t store_type = 1;
    std::string ca_file;  // one more certificate authority, for a server of one's own
    std::string data_dir;
    std::string invite_url;  // the web site whose page "/invite/friend" invitations lead to; none: no invitations

    // Outside services, each off while its host is empty.
    std::string graph_host;  // where the social network has its players' pictures
    std::string analytics_host;
    std::string analytics_property;  // the account there, "UA-..."
    std::string analytics_domain;
    std::string scrambler_key;  // of texts that the maker's games hand to each other
    // Sign-ins to try account linking with, "Facebook:ann": nobody is asked, and the names say that it is a test.
    std::vector<std::string> simulated_accounts;
    FIELDS(GameSettings, resource_url, allowed_hosts, exchange_key, dh_prime, dh_generator, table_password, store_type,
           ca_file, data_dir, invite_url, graph_host, analytics_host, analytics_property, analytics_domain,
           scrambler_key, simulated_accounts)
};

// Takes one value as text, as it stands in the environment or on a command line; the texts of a list
// are separated by commas, a list of records is JSON. False when there is no such key. Raises JsonError for a value of
// the wrong kind.
template <Described Settings>
bool setSetting(Settings& settings, std::string_view key, const std::string& text);

// Raises a runtime_error that tells the person what is wrong with the file.
template <Described Settings>
void loadSettings(Settings& settings, const fs::path& file);

// ---- details

std::string settingFromEnvironment(std::string_view key);
bool isPathSetting(std::string_view key);
std::vector<std::string> splitSetting(const std::string& text);
json::value readSettingsFile(const fs::path& file);

template <Described Settings>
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

template <Described Settings>
void loadSettings(Settings& settings, const fs::path& file) {
    try {
        fromJson(readSettingsFile(file), settings);
    } catch (const JsonError& error) {
        throw std::runtime_error(file.string() + ": " + error.what() + "; ./play makes it anew once it is deleted");
    }
    forEachField(settings, [&](std::string_view name, auto& field) {
        if constexpr (std::is_same_v<std::decay_t<decltype(field)>, std::string>)
            if (isPathSetting(name) && !field.empty()) field = (file.parent_path() / field).string();
        if (const std::string text = settingFromEnvironment(name); !text.empty()) setSetting(settings, name, text);
    });
}

}  // namespace archery
