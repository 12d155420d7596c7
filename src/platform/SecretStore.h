#pragma once

// One player's id and access key between two runs. Whoever can read them can play as this player, so the
// desktop's keyring keeps them, and the file only names the entry. Where there is no keyring, they stand
// in the file itself, which only the user may read. The file alone tells whether there is a player: one
// whose keyring does not answer is not lost, and nobody else may take the place.

#include <map>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Files.h"

namespace archery {

using namespace engine;

using Secrets = std::map<std::string, std::string>;  // texts by name, stored and read as one

// The desktop's keyring.
class SecretService {
public:
    virtual ~SecretService() = default;
    // Empty when nothing is kept under this id; nothing when the keyring stays locked or does not answer.
    virtual std::optional<Secrets> load(const std::string& id) = 0;
    virtual bool save(const std::string& id, const Secrets& secrets) = 0;
    virtual void remove(const std::string& id) = 0;
};

// Null without a desktop session. The service may ask the user to unlock it, and calls wait for that.
std::unique_ptr<SecretService> openSecretService();

class SecretStore {
public:
    SecretStore() = default;  // in memory only
    SecretStore(const fs::path& file, std::unique_ptr<SecretService> service);

    // Empty when nobody has played yet; nothing when there is a player who cannot be read now.
    std::optional<Secrets> load();
    bool save(const Secrets& secrets);  // all of them or, when it fails, none
    void remove();

private:
    std::optional<Secrets> readFile() const;
    bool writeFile(const Secrets& values) const;
    std::string ownEntry() const;  // in the keyring, and no other folder's; empty when there is none
    bool saveInService(const Secrets& secrets);

    std::unique_ptr<SecretService> m_service;
    fs::path m_file;
    std::string m_folder;
    Secrets m_inMemory;
};

// The store of the server played on. In memory only until openLocalData().
SecretStore& secrets();

}  // namespace archery
