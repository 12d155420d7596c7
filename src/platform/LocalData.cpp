/*
 * Decides where the game keeps its local data and points the stores there. openLocalData() turns
 * the server's address into a folder name and assigns newly opened stores to the shared objects
 * behind settings(), secrets(), serverSettings() and playerSettings(). References to these objects
 * stay valid, because the assignment replaces just their contents.
 */
#include "platform/LocalData.h"

#include <cctype>

#include "core/AssetDefines.h"
#include "engine/http/WebAddress.h"

namespace archery {

// The folder for "https://localhost:18443/CheckClient.aspx" is "localhost_18443_CheckClient.aspx".
static std::string folderName(const std::string& resourceUrl) {
    const auto address = WebAddress::parse(resourceUrl);
    // No address can produce this name, because the loop below turns a space into an underscore.
    if (!address) return "no server";
    std::string name = address->host + "_" + address->port + address->target;
    for (char& c : name)
        if (!std::isalnum(static_cast<unsigned char>(c)) && c != '.') c = '_';
    return name;
}

SettingsStore& serverSettings() {
    static SettingsStore store;
    return store;
}

SettingsStore& playerSettings() {
    static SettingsStore store;
    return store;
}

static fs::path s_memory;  // file of playerSettings(); empty without a folder

void forgetPlayerSettings() {
    std::error_code ignored;
    fs::remove(s_memory, ignored);
    // s_memory outlives the deleted file, so the new store uses the same path as before.
    playerSettings() = s_memory.empty() ? SettingsStore() : SettingsStore(s_memory);
}

void openLocalData(const fs::path& folder, const std::string& resourceUrl, std::unique_ptr<SecretService> keyring) {
    if (folder.empty()) {
        // Clearing the path keeps a later forgetPlayerSettings() from deleting the file of a
        // folder used before.
        s_memory.clear();
        settings() = serverSettings() = playerSettings() = SettingsStore();
        secrets() = SecretStore();
        AssetDefines::s_cacheFolder = "cache";
        return;
    }
    const fs::path server = folder / folderName(resourceUrl);
    settings() = SettingsStore(folder / "options.json");
    secrets() = SecretStore(server / "player.json", std::move(keyring));
    serverSettings() = SettingsStore(server / "options.json");
    s_memory = server / "memory.json";
    playerSettings() = SettingsStore(s_memory);
    AssetDefines::s_cacheFolder = server / "cache";
}

}  // namespace archery
