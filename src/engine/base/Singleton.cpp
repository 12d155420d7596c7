/*
 * Keeps the functions that destroy singletons and runs them from the last registered to the first.
 */
#include "engine/base/Singleton.h"

#include <vector>

namespace engine {

static std::mutex s_lock;

static std::vector<std::function<void()>>& destroyers() {
    static auto* list = new std::vector<std::function<void()>>;  // outlives static destruction
    return *list;
}

void onDestroySingletons(std::function<void()> destroy) {
    std::lock_guard guard(s_lock);
    destroyers().push_back(std::move(destroy));
}

void destroySingletons() {
    for (;;) {
        std::function<void()> destroy;
        {
            // The lock is released before destroy() runs, as a destructor may register another
            // singleton; the loop then destroys that one too.
            std::lock_guard guard(s_lock);
            if (destroyers().empty()) return;
            destroy = std::move(destroyers().back());
            destroyers().pop_back();
        }
        destroy();
    }
}

}  // namespace engine
