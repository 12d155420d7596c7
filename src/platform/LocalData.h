#pragma once

// What this machine remembers. The device's options are the same everywhere; a player, what the game
// recalls of them, and downloaded content belong to the server they came from:
//
//   options.json                           settings(): sound, language
//   localhost_18443_CheckClient.aspx/
//       player.json                        secrets(): who plays there
//       memory.json                        playerSettings(): what the game recalls of them
//       options.json                       serverSettings()
//       cache/                             downloads; may be emptied at any time

#include "engine/base/SettingsStore.h"
#include "platform/SecretStore.h"

namespace archery {

// In memory only until openLocalData().
SettingsStore& serverSettings();
SettingsStore& playerSettings();
void forgetPlayerSettings();  // somebody else plays there now

// Without a folder everything stays in memory. `resourceUrl` tells which server is meant.
void openLocalData(const fs::path& folder, const std::string& resourceUrl,
                   std::unique_ptr<SecretService> keyring = openSecretService());

}  // namespace archery
