// Stores secrets in the desktop's keyring, through libsecret.

#include <libsecret/secret.h>

#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "platform/Device.h"
#include "platform/SecretStore.h"

namespace archery {

namespace {

// The attribute "installation" carries the id that SecretStore generates, and "key" carries
// Record. load() and save() use both attributes, while remove() matches the id alone.
const SecretSchema Schema{"archery-hunt.Account",
                          SECRET_SCHEMA_NONE,
                          {{"installation", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"key", SECRET_SCHEMA_ATTRIBUTE_STRING}}};
constexpr const char* Record = "player";  // one entry with all secrets

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

class DesktopSecretService : public SecretService {
public:
    // An empty result list leaves the map empty, which means that nothing is stored. A failed
    // search or a single unreadable entry gives nullopt instead, so that a locked keyring is not
    // mistaken for a missing player.
    std::optional<Secrets> load(const std::string& id) override {
        GError* error = nullptr;
        const auto flags = static_cast<SecretSearchFlags>(SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK);
        const Owned<GList> entries(secret_password_search_sync(&Schema, flags, nullptr, &error, "installation",
                                                               id.c_str(), "key", Record, nullptr),
                                   [](GList* list) { g_list_free_full(list, g_object_unref); });
        if (!succeeded(error)) return std::nullopt;
        Secrets secrets;
        for (const GList* entry = entries.get(); entry; entry = entry->next)
            if (!read(SECRET_RETRIEVABLE(entry->data), secrets)) return std::nullopt;
        return secrets;
    }
    bool save(const std::string& id, const Secrets& secrets) override {
        GError* error = nullptr;
        // An entry with the same two attributes is replaced, so saving again under one id does not
        // pile up entries.
        secret_password_store_sync(&Schema, SECRET_COLLECTION_DEFAULT, "Archery Hunt account",
                                   json::serialize(toJson(secrets)).c_str(), nullptr, &error, "installation",
                                   id.c_str(), "key", Record, nullptr);
        return succeeded(error);
    }
    void remove(const std::string& id) override {
        GError* error = nullptr;
        secret_password_clear_sync(&Schema, nullptr, &error, "installation", id.c_str(), nullptr);
        succeeded(error);
    }

private:
    static bool read(SecretRetrievable* entry, Secrets& secrets) {
        GError* error = nullptr;
        // The text read below belongs to this value, which therefore has to live until parsing is
        // done.
        const Owned<SecretValue> value(secret_retrievable_retrieve_secret_sync(entry, nullptr, &error),
                                       [](SecretValue* owned) { secret_value_unref(owned); });
        // succeeded() is asked first, so that an error is logged and freed even when there is no
        // value. The text is also null if the value is not plain text.
        const char* text = succeeded(error) && value ? secret_value_get_text(value.get()) : nullptr;
        if (!text) return false;
        try {
            fromJson(parseJson(text), secrets);
            return true;
        } catch (const JsonError&) {
            return false;
        }
    }

    // Takes ownership of the error and frees it. Call it once after a libsecret call and do not
    // use the error afterwards.
    static bool succeeded(GError* error) {
        if (!error) return true;
        log::warning("keyring: ", error->message);
        g_error_free(error);
        return false;
    }
};

}  // namespace

std::unique_ptr<SecretService> openSecretService() {
    return Device::HasSessionBus() ? std::make_unique<DesktopSecretService>() : nullptr;
}

}  // namespace archery
