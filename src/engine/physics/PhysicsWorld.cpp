/*
 * Makes the ground solid from one side and reports which solids have begun to touch. A callback
 * that Bullet runs for added contact points rewrites those between a triangle and a convex body
 * when they would push the body down. reportContacts() reads the manifolds in the dispatcher and
 * compares them with the pairs kept from its previous call. The lists hold plain pointers, so
 * forget() has to be called before a solid goes away.
 */
#include "engine/physics/PhysicsWorld.h"

#include <algorithm>

#include "engine/physics/RigidBody.h"

namespace engine {

// Makes the ground solid from above only: a foot that begins below it is lifted out. Bullet would hold it there.
static bool makeGroundOneSided(btManifoldPoint& contact, const btCollisionObjectWrapper* first, int, int,
                               const btCollisionObjectWrapper* second, int, int) {
    const bool isFirst = first->getCollisionShape()->getShapeType() == TRIANGLE_SHAPE_PROXYTYPE;
    const btCollisionObjectWrapper *ground = isFirst ? first : second, *body = isFirst ? second : first;
    if (ground->getCollisionShape()->getShapeType() != TRIANGLE_SHAPE_PROXYTYPE ||
        !body->getCollisionShape()->isConvex())
        return false;
    btVector3 up;
    static_cast<const btTriangleShape*>(ground->getCollisionShape())->calcNormal(up);
    up = ground->getWorldTransform().getBasis() * up;
    btVector3& normal = contact.m_normalWorldOnB;  // points to the first body
    // Leaves the contact alone if it already pushes the body upwards. With the ground first, up
    // (0, 1, 0) and normal (0, -1, 0), the product is -1 * -1 = 1.
    if (normal.dot(up) * (isFirst ? -1 : 1) >= 0) return false;

    const btTransform& place = body->getWorldTransform();
    const auto* shape = static_cast<const btConvexShape*>(body->getCollisionShape());
    // A vector times a matrix applies the transpose, which turns the direction into the body's own
    // space.
    const btVector3 lowest = place * shape->localGetSupportingVertex(-up * place.getBasis());
    const btVector3 onGround = isFirst ? contact.m_positionWorldOnA : contact.m_positionWorldOnB;
    // Negative below the triangle's plane: 0.2 under it gives -0.2, which Bullet reads as
    // penetration.
    const btScalar depth = (lowest - onGround).dot(up);
    const btVector3 surface = lowest - up * depth;
    normal = isFirst ? -up : up;
    contact.m_distance1 = depth;
    contact.m_positionWorldOnA = isFirst ? surface : lowest;
    contact.m_positionWorldOnB = isFirst ? lowest : surface;
    // Bullet recomputes the world points from these local ones when it refreshes a manifold, so
    // they must match the new positions.
    contact.m_localPointA = first->getCollisionObject()->getWorldTransform().invXform(contact.m_positionWorldOnA);
    contact.m_localPointB = second->getCollisionObject()->getWorldTransform().invXform(contact.m_positionWorldOnB);
    return true;
}

PhysicsWorld::PhysicsWorld() {
    gContactAddedCallback = &makeGroundOneSided;
    broadphase.m_deferedcollide = true;  // looks for pairs only in steps, because hit zones often move just for casts
    bullet.setForceUpdateAllAabbs(false);
    gDeactivationTime = 0.5f;  // seconds at rest until a body sleeps
}

void PhysicsWorld::forget(const Solid& solid) {
    std::erase(solids, &solid);
    std::erase_if(contacts, [&](const Contact& pair) { return pair.first == &solid || pair.second == &solid; });
}

void PhysicsWorld::followObjects() {
    for (Solid* solid : solids) solid->followObject();
}

void PhysicsWorld::reportContacts() {
    // Empties `contacts` for this step's pairs, while `before` tells which of them are new.
    const std::vector<Contact> before = std::exchange(contacts, {});
    std::vector<std::pair<Ref<RigidBody>, Ref<Collider>>> begun;
    const auto note = [&](Solid* mine, Solid* other) {
        if (!mine->mover || mine->mover->onCollisionEnter.empty()) return;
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
    // Listeners may remove solids, which would change the manifolds during the loop above. So the
    // calls wait until here, and both references are tested just before each one.
    for (const auto& [body, other] : begun)
        if (body && other) body->onCollisionEnter(*other);
}

}  // namespace engine
