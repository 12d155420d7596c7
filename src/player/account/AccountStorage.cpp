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
    // Earlier versions stored ID and key one after the other, so one may be missing. Either is useless alone.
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
