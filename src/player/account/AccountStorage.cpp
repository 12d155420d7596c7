#include "player/account/AccountStorage.h"

#include <charconv>

#include "platform/SecretStore.h"

namespace archery::AccountStorage {

static const std::string playerpref_account = "atpid";
static const std::string playerpref_account_accesskey = "ataccesskey";

std::optional<StoredPlayer> load() {
    auto record = secrets().load();
    if (!record) return std::nullopt;
    StoredPlayer player{.accessKey = (*record)[playerpref_account_accesskey]};
    const std::string& pid = (*record)[playerpref_account];
    std::from_chars(pid.data(), pid.data() + pid.size(), player.pid);
    // Earlier versions stored one after the other. Without its counterpart neither opens anything.
    return player.pid == 0 || player.accessKey.empty() ? StoredPlayer() : player;
}

bool save(const StoredPlayer& player) {
    return secrets().save(
        {{playerpref_account, std::to_string(player.pid)}, {playerpref_account_accesskey, player.accessKey}});
}

void forget() {
    secrets().remove();
}

}  // namespace archery::AccountStorage
