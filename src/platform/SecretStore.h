#pragma once

// Keeps a player's id and access key between two runs of the game. Whoever can read them can play as this player. So
// they are stored in the desktop's keyring, and the file only names the entry. Without a keyring they are stored in the
// file itself, which only the user may read. Only the file tells whether there is a player: if the keyring does not
// answer, the player is not lost and must not be replaced by a new one.

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

using Secrets = std::map<std::string, std::string>;  // texts by name, always stored and read together

// The desktop's keyring.
class SecretService {
public:
    virtual ~SecretService() = default;
    // Returns an empty map if nothing is stored under this id, and nullopt if the keyring stays locked or does not
    // answer.
    virtual std::optional<Secrets> load(const std::string& id) = 0;
    virtual bool save(const std::string& id, const Secrets& secrets) = 0;
    virtual void remove(const std::string& id) = 0;
};

// Returns null without a desktop session. The keyring may ask the user to unlock it; calls wait for that.
std::unique_ptr<SecretService> openSecretService();

class SecretStore {
public:
    SecretStore() = default;  // in memory only
    SecretStore(const fs::path& file, std::unique_ptr<SecretService> service);

    // Returns an empty map if nobody has played yet, and nullopt if there is a player whose data cannot be read now.
    std::optional<Secrets> load();
    bool save(const Secrets& secrets);  // all of them or, when it fails, none
    void remove();

private:
    std::optional<Secrets> readFile() const;
    bool writeFile(const Secrets& values) const;
    std::string ownEntry() const;  // id of this folder's entry in the keyring, or empty
    bool saveInService(const Secrets& secrets);

    std::unique_ptr<SecretService> m_service;
    fs::path m_file;
    std::string m_folder;
    Secrets m_inMemory;
};

// The store for the server that the game uses. In memory only until openLocalData().
SecretStore& secrets();

}  // namespace archery
