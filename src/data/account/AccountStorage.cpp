/*
 * Keeps the id and access key of the last player in the secret store, each under its own key.
 * Loading goes through loadSecret(), which also looks in the plain settings.
 */
#include "data/account/AccountStorage.h"

#include <charconv>

#include "platform/SecretStore.h"

namespace archery::AccountStorage {

static const std::string playerpref_account = "atpid";
static const std::string playerpref_account_accesskey = "ataccesskey";

// Earlier versions kept both among the plain settings; they move when they are first asked for.
static std::string loadSecret(const std::string& key) {
    if (const std::string plain = settings().getText(key); !plain.empty()) {
        // Saved before the plain copy is removed, so that stopping in between loses nothing.
        secrets().save(key, plain);
        settings().remove(key);
    }
    return secrets().load(key);
}

StoredPlayer load() {
    StoredPlayer player;
    const std::string pid = loadSecret(playerpref_account);
    // Empty or unreadable text leaves pid at 0.
    std::from_chars(pid.data(), pid.data() + pid.size(), player.pid);
    player.accessKey = loadSecret(playerpref_account_accesskey);
    return player;
}

void save(const StoredPlayer& player) {
    secrets().save(playerpref_account, std::to_string(player.pid));
    secrets().save(playerpref_account_accesskey, player.accessKey);
}

void forget() {
    // Clears the settings as well, or a plain copy not yet moved would bring the old player back.
    for (const std::string& key : {playerpref_account, playerpref_account_accesskey}) {
        secrets().remove(key);
        settings().remove(key);
    }
}

}  // namespace archery::AccountStorage
