/*
 * Moves the object first, so that it turns to the target from its new position.
 */
#include "hunt/scenery/CameraFollow.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

void CameraFollow::update() {
    if (!target) return;
    // SmoothSpeed 5 and a frame of 0.02 seconds give 0.1 of the way; the clamp prevents
    // overshooting.
    const float part = glm::clamp(SmoothSpeed * gameClock().deltaTime, 0.0f, 1.0f);
    object().setPosition(glm::mix(object().position(), target->position() + offset, part));
    object().lookAt(target->position());
}

REGISTER_COMPONENT(CameraFollow).forBundles();

}  // namespace archery
