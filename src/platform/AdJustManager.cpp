/*
 * Passes the game's start, its pauses and a player's first login to the platform's attribution
 * service; the login is sent only if that service is enabled.
 */
#include "platform/AdJustManager.h"

#include "engine/object/ComponentRegistry.h"
#include "platform/PlatformServices.h"

namespace archery {

REGISTER_COMPONENT(AdJustManager);

static Attribution& service() {
    return *PlatformServices::current().attribution;
}

void AdJustManager::OnAwake() {
    service().start();
}

void AdJustManager::onApplicationPause(bool isPaused) {
    service().pause(isPaused);
}

void AdJustManager::FirstLogin(int64_t pid) {
    if (service().isEnabled()) service().track("first_login", {{"user_id", std::to_string(pid)}});
}

}  // namespace archery
