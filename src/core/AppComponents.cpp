/*
 * Both components act on the world: one quits it after a routine has waited 0.2 seconds, the other
 * reloads its active scene.
 */
#include "core/AppComponents.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(Quit);
REGISTER_COMPONENT(SceneRestarter);

static Routine quitSoon() {
    co_await seconds(0.2f);
    world().quit();
}

void Quit::start() {
    startRoutine(quitSoon());
}

void SceneRestarter::onClick() {
    world().loadScene(world().activeScene());
}

}  // namespace archery
