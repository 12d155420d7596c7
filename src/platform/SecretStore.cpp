#include "platform/SecretStore.h"

namespace archery {

SecretStore::SecretStore(const fs::path& folder, std::unique_ptr<SecretService> service)
    : m_service(std::move(service)), m_file(folder / "secrets.json") {}

std::string SecretStore::load(const std::string& key) const {
    if (const auto secret = m_service ? m_service->load(key) : std::nullopt) return *secret;
    return m_file.getText(key);
}

void SecretStore::save(const std::string& key, const std::string& value) {
    if (m_service && m_service->save(key, value))
        m_file.remove(key);
    else
        m_file.setText(key, value);
}

void SecretStore::remove(const std::string& key) {
    if (m_service) m_service->remove(key);
    m_file.remove(key);
}

SecretStore& secrets() {
    static SecretStore store;
    return store;
}

}  // namespace archery
