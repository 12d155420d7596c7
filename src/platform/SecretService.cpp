#include <libsecret/secret.h>

#include <cstdlib>

#include "engine/base/Log.h"
#include "platform/SecretStore.h"

namespace archery {

namespace {

const SecretSchema Schema{"archery-hunt.Account",
                          SECRET_SCHEMA_NONE,
                          {{"installation", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"key", SECRET_SCHEMA_ATTRIBUTE_STRING}}};

class DesktopSecretService : public SecretService {
public:
    explicit DesktopSecretService(std::string installation) : m_installation(std::move(installation)) {}

    std::optional<std::string> load(const std::string& key) override {
        GError* error = nullptr;
        const std::unique_ptr<gchar, void (*)(gchar*)> secret(
            secret_password_lookup_sync(&Schema, nullptr, &error, "installation", m_installation.c_str(), "key",
                                        key.c_str(), nullptr),
            secret_password_free);
        if (!succeeded(error) || !secret) return std::nullopt;
        return secret.get();
    }
    bool save(const std::string& key, const std::string& value) override {
        GError* error = nullptr;
        secret_password_store_sync(&Schema, SECRET_COLLECTION_DEFAULT, "Archery Hunt account", value.c_str(), nullptr,
                                   &error, "installation", m_installation.c_str(), "key", key.c_str(), nullptr);
        return succeeded(error);
    }
    void remove(const std::string& key) override {
        GError* error = nullptr;
        secret_password_clear_sync(&Schema, nullptr, &error, "installation", m_installation.c_str(), "key", key.c_str(),
                                   nullptr);
        succeeded(error);
    }

private:
    static bool succeeded(GError* error) {
        if (!error) return true;
        log::info("secret service: ", error->message);
        g_error_free(error);
        return false;
    }

    std::string m_installation;
};

// Asked for one that does not run, the library would start a session bus of its own.
bool hasSessionBus() {
    const char* runtime = std::getenv("XDG_RUNTIME_DIR");
    return std::getenv("DBUS_SESSION_BUS_ADDRESS") || (runtime && fs::exists(fs::path(runtime) / "bus"));
}

}  // namespace

std::unique_ptr<SecretService> openSecretService(const fs::path& installation) {
    if (!hasSessionBus()) return nullptr;
    return std::make_unique<DesktopSecretService>(fs::absolute(installation).lexically_normal().string());
}

}  // namespace archery
