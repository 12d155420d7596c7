#include "engine/physics/PhysicsWorld.h"

#include <algorithm>

#include "engine/physics/RigidBody.h"

namespace engine {

PhysicsWorld::PhysicsWorld() {
    broadphase.m_deferedcollide = true;  // hit zones move for the sake of casts: pairs can wait for a step
    bullet.setForceUpdateAllAabbs(false);
}

void PhysicsWorld::forget(const Solid& solid) {
    std::erase(solids, &solid);
    std::erase_if(contacts, [&](const Contact& pair) { return pair.first == &solid || pair.second == &solid; });
}

void PhysicsWorld::followObjects() {
    for (Solid* solid : solids) solid->follow();
}

void PhysicsWorld::reportContacts() {
    const std::vector<Contact> before = std::exchange(contacts, {});
    std::vector<std::pair<Ref<RigidBody>, Ref<Collider>>> begun;
    const auto note = [&](Solid* mine, Solid* other) {
        if (!mine->mover || !mine->mover->onCollisionEnter) return;
        const Contact contact(mine, other);
        if (std::ranges::count(contacts, contact)) return;
        contacts.push_back(contact);
        if (!std::ranges::count(before, contact)) begun.emplace_back(mine->mover, &other->collider);
    };
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold* pair = dispatcher.getManifoldByIndexInternal(i);
        if (pair->getNumContacts() == 0) continue;
        auto* const first = static_cast<Solid*>(pair->getBody0()->getUserPointer());
        auto* const second = static_cast<Solid*>(pair->getBody1()->getUserPointer());
        note(first, second);
        note(second, first);
    }
    for (const auto& [body, other] : begun)
        if (body && other) contained(body.get(), "onCollisionEnter", [&] { body->onCollisionEnter(*other); });
}

}  // namespace engine
