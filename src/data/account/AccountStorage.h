#pragma once

// Who played here last: the id and the access key that let this device log in again.

#include <cstdint>
#include <string>

namespace archery {

struct StoredPlayer {
    int64_t pid = 0;  // 0: nobody yet
    std::string accessKey;
};

namespace AccountStorage {

StoredPlayer load();
void save(const StoredPlayer& player);
void forget();  // the next login makes a new player

}  // namespace AccountStorage

}  // namespace archery
