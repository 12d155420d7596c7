/*
 * Asks the platform's message service whether it is available and, if so, listens to it. A token
 * that arrives goes through Registeration into the settings, where SaveRegisterId finds it, also
 * after a restart.
 */
#include "platform/GCMManager.h"

#include "engine/base/Log.h"
#include "engine/base/SettingsStore.h"
#include "engine/object/ComponentRegistry.h"
#include "platform/PlatformServices.h"

namespace archery {

REGISTER_COMPONENT(GCMManager);

static constexpr const char* StoredToken = "SaveRegisterId";

std::string GCMManager::SaveRegisterId() {
    return settings().getText(StoredToken);
}

void GCMManager::Registeration(const std::string& RegisterId) {
    settings().setText(StoredToken, RegisterId);
}

void GCMManager::start() {
    PlatformServices::current().messages->check([](bool isAvailable) {
        if (!isAvailable) return log::info("push messages are not available on this machine");
        PlatformServices::current().messages->listen(
            Registeration, [](const std::string&) { log::info("a push message has arrived"); });
    });
}

void GCMManager::OnDestroyed() {
    // Takes back both callbacks, so that none stays registered after this component has gone.
    PlatformServices::current().messages->listen(nullptr, nullptr);
}

}  // namespace archery
