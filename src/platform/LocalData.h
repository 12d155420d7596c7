#pragma once

// The data that the game keeps on this machine. The options of the device apply to all servers. Each server has its own
// folder for the player, the notes of the game about the player, and downloaded content:
//
//   options.json                           settings(): sound, language
//   localhost_18443_CheckClient.aspx/
//       player.json                        secrets(): id and access key of the player
//       memory.json                        playerSettings(): notes about this player
//       options.json                       serverSettings()
//       cache/                             downloads; may be emptied at any time

#include "engine/base/SettingsStore.h"
#include "platform/SecretStore.h"

namespace archery {

// In memory only until openLocalData().
SettingsStore& serverSettings();
SettingsStore& playerSettings();
void forgetPlayerSettings();  // to be called for a new player on this server

// Without a folder everything stays in memory. `resourceUrl` is the address of the server.
void openLocalData(const fs::path& folder, const std::string& resourceUrl,
                   std::unique_ptr<SecretService> keyring = openSecretService());

}  // namespace archery
