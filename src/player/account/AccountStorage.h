#pragma once

// Who played here last: the id and the access key that let this device log in again.

#include <cstdint>
#include <optional>
#include <string>

namespace archery {

struct StoredPlayer {
    int64_t pid = 0;  // 0: nobody yet
    std::string accessKey;
};

namespace AccountStorage {

// Returns nothing if a player is stored but cannot be read now. That player must not be overwritten.
std::optional<StoredPlayer> load();
bool save(const StoredPlayer& player);
void forget();  // the next login makes a new player

}  // namespace AccountStorage

}  // namespace archery
