/*
 * Registers the animal components and reports when an animal's torso touches the ground.
 */
#include "hunt/BaseAnimal.h"

#include "core/CommonDefine.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/RigidBody.h"

namespace archery {

REGISTER_COMPONENT(BaseAnimal);
REGISTER_COMPONENT(BaseAnimalTorsoCollsionEnter);

void BaseAnimalTorsoCollsionEnter::SetCallback(std::function<void()> callback) {
    const Ragdoll* ragdoll = object().getComponent<Ragdoll>();
    // The ragdoll's first body is taken as the torso. Without a ragdoll or bodies nothing is set,
    // so they must exist before this call.
    RigidBody* torso = ragdoll && !ragdoll->bodies().empty() ? ragdoll->bodies().front().get() : nullptr;
    if (!torso) return;
    torso->onCollisionEnter = [callback = std::move(callback)](const Collider& other) {
        if (callback && other.object().tag == CommonDefine::Tag_Ground) callback();
    };
}

}  // namespace archery
