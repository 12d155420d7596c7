#pragma once

// Where the player's id and access key lie between two runs. Whoever can read them can play as this
// player, so they are kept by the desktop's secret service. Where there is none, they stand in a file
// that only the user may read.

#include <memory>
#include <optional>

#include "engine/base/SettingsStore.h"

namespace archery {

using namespace engine;

// The desktop's keeper of secrets.
class SecretService {
public:
    virtual ~SecretService() = default;
    virtual std::optional<std::string> load(const std::string& key) = 0;  // none: missing or not at hand
    virtual bool save(const std::string& key, const std::string& value) = 0;
    virtual void remove(const std::string& key) = 0;
};

// Every installation has its own secrets; null without a desktop session. The service may ask the user
// to unlock it, and calls wait for that.
std::unique_ptr<SecretService> openSecretService(const fs::path& installation);

class SecretStore {
public:
    SecretStore() = default;  // in memory only
    explicit SecretStore(const fs::path& folder) : SecretStore(folder, openSecretService(folder)) {}
    SecretStore(const fs::path& folder, std::unique_ptr<SecretService> service);

    std::string load(const std::string& key) const;  // empty when missing
    void save(const std::string& key, const std::string& value);
    void remove(const std::string& key);

private:
    std::unique_ptr<SecretService> m_service;
    SettingsStore m_file;  // what the service did not take
};

// The store of this installation. In memory only until the program says where it lies:
//     secrets() = SecretStore(folder);
SecretStore& secrets();

}  // namespace archery
