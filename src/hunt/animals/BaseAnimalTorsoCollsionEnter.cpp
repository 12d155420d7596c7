/*
 * Passes on the first ragdoll body's collisions with ground objects to one stored callback.
 */
#include "hunt/animals/BaseAnimalTorsoCollsionEnter.h"

#include "core/CommonDefine.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/RigidBody.h"

namespace archery {

void BaseAnimalTorsoCollsionEnter::SetCallback(std::function<void()> callback) {
    m_Callback = std::move(callback);
    const Ragdoll* ragdoll = object().getComponent<Ragdoll>();
    // Without a ragdoll body the callback is stored, but nothing will call it.
    if (!ragdoll || ragdoll->bodies().empty()) return;
    ragdoll->bodies().front()->onCollisionEnter.add(this, [this](Collider& other) {
        // The member is read at each contact, so an empty callback silences the report.
        if (m_Callback && other.object().tag == CommonDefine::Tag_Ground) m_Callback();
    });
}

REGISTER_COMPONENT(BaseAnimalTorsoCollsionEnter).forBundles();

}  // namespace archery
