/*
 * Eases the object towards its target each frame, snaps to it once near, then disables itself and
 * reports the end.
 */
#include "engine/ui/Spring.h"

#include <cmath>
#include <utility>

#include "engine/object/World.h"

namespace engine {

void Spring::update() {
    constexpr float Near = 0.3f;
    // Thanks to the exponential, two short frames cover as much as one long one.
    const float share = 1 - std::exp(-strength * world().clock().unscaledDeltaTime);
    const Vec3 next = glm::mix(object().localPosition(), target, share);
    const bool isThere = glm::distance(next, target) < Near;
    moveTo(isThere ? target : next);
    if (!isThere) return;
    setEnabled(false);
    // Emptied before the call, so the callback can start this spring again with a new one.
    if (const auto finished = std::exchange(onFinished, nullptr)) finished();
}

}  // namespace engine
