#pragma once

// A collider that is switched on, as Bullet knows it.

#include "engine/object/SceneObject.h"
#include "engine/physics/Bullet.h"
#include "engine/physics/Collider.h"
#include "engine/physics/ColliderShape.h"

namespace engine {

class RigidBody;

struct Solid {
    Solid(Collider& collider, std::shared_ptr<ColliderShape> shape);
    ~Solid();
    Solid(const Solid&) = delete;

    // Goes to where its object is now; next to nothing while that has not moved.
    void follow() {
        if (m_seenPlace != collider.object().placeVersion()) place();
    }
    // Takes its object to where it has fallen.
    void lead();
    // Lets it fall as the body says; without one, or with a kinematic one, it stays with its object.
    void setMover(RigidBody* mover);
    // Adds a capsule, placed as seen from the middle, that counts for the fall and not for casts.
    void grow(const btTransform& place, float radius, float height);
    bool isFalling() const { return !body.isStaticObject(); }

    Collider& collider;
    const std::shared_ptr<ColliderShape> shape;
    const std::unique_ptr<btCollisionShape> form;
    btRigidBody body;
    RigidBody* mover = nullptr;
    std::unique_ptr<btTypedConstraint> tie;  // that it hangs on
    const uint64_t turn;                     // colliders count in the order in which they were switched on

private:
    void place();
    void enterWorld();
    void leaveWorld();

    uint32_t m_seenPlace;
    std::unique_ptr<btCompoundShape> m_grown;  // all together
    std::vector<std::unique_ptr<btCollisionShape>> m_growths;
};

}  // namespace engine
