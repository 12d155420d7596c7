#include "platform/LocalData.h"

#include <cctype>

#include "core/AssetDefines.h"
#include "engine/http/WebAddress.h"

namespace archery {

// "https://localhost:18443/CheckClient.aspx" is kept as "localhost_18443_CheckClient.aspx".
static std::string folderName(const std::string& resourceUrl) {
    const auto address = WebAddress::parse(resourceUrl);
    if (!address) return "no server";
    std::string name = address->host + "_" + address->port + address->target;
    for (char& c : name)
        if (!std::isalnum(static_cast<unsigned char>(c)) && c != '.') c = '_';
    return name;
}

// Earlier versions had the player among the options, in a file of their own or in the keyring. False when
// they cannot be stored anew.
static bool takeOverPlayer(const fs::path& folder, const fs::path& player) {
    static const std::string Pid = "atpid", AccessKey = "ataccesskey";
    if (settings().has(AccessKey)) {
        if (!secrets().save({{Pid, settings().getText(Pid)}, {AccessKey, settings().getText(AccessKey)}})) return false;
        settings().remove(AccessKey);
        settings().remove(Pid);
        return true;
    }
    if (fs::exists(player)) return true;
    const fs::path former = folder / "secrets.json";
    if (const SettingsStore file(former); file.has(AccessKey) || file.has("keyring")) {
        std::error_code error;
        fs::rename(former, player, error);
        return !error;
    }
    if (!settings().has("IsPrevInGDPRCCountry")) return true;                 // nobody has ever logged in
    const std::string id = fs::absolute(folder).lexically_normal().string();  // the keyring knew them by this
    return writeFile(player, formatJson({{"keyring", id}}), FileAccess::OwnerOnly);
}

// They also had one player, one set of options and one cache for all servers. All that belongs to the server
// in use when this version first starts. What is done already may be done again.
static void takeOver(const fs::path& folder, const fs::path& server) {
    static const std::string Version = "builtinresversion";  // every start left it there
    if (!settings().has(Version) && !settings().has("ataccesskey")) return;
    std::error_code ignored;
    fs::create_directories(server, ignored);
    if (!takeOverPlayer(folder, server / "player.json"))
        throw std::runtime_error("cannot write to " + server.string() + ": is the disk full?");
    fs::copy_file(folder / "options.json", server / "options.json", ignored);
    fs::rename(folder / "cache", server / "cache", ignored);
    settings().remove(Version);
}

SettingsStore& serverSettings() {
    static SettingsStore store;
    return store;
}

SettingsStore& playerSettings() {
    static SettingsStore store;
    return store;
}

static fs::path s_memory;  // of the player; none without a folder

void forgetPlayerSettings() {
    std::error_code ignored;
    fs::remove(s_memory, ignored);
    playerSettings() = s_memory.empty() ? SettingsStore() : SettingsStore(s_memory);
}

void openLocalData(const fs::path& folder, const std::string& resourceUrl, std::unique_ptr<SecretService> keyring) {
    if (folder.empty()) {
        s_memory.clear();
        settings() = serverSettings() = playerSettings() = SettingsStore();
        secrets() = SecretStore();
        AssetDefines::s_cacheFolder = "cache";
        return;
    }
    const fs::path server = folder / folderName(resourceUrl);
    settings() = SettingsStore(folder / "options.json");
    secrets() = SecretStore(server / "player.json", std::move(keyring));
    takeOver(folder, server);
    serverSettings() = SettingsStore(server / "options.json");
    s_memory = server / "memory.json";
    std::error_code ignored;  // earlier versions had both in one file
    if (!fs::exists(s_memory)) fs::copy_file(server / "options.json", s_memory, ignored);
    playerSettings() = SettingsStore(s_memory);
    AssetDefines::s_cacheFolder = server / "cache";
}

}  // namespace archery
