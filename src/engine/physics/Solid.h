#pragma once

// The Bullet body of an enabled collider.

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

    // Moves the body to where its object is now. Costs next to nothing if the object has not moved.
    void followObject() {
        if (m_seenPlace != collider.object().placeVersion()) moveBody();
    }
    // Moves the object to where the body has fallen.
    void moveObject();
    // Lets the body fall, with the mass and drag of `mover`. Without a mover, or with a kinematic one, the body stays
    // with its object.
    void setMover(RigidBody* mover);
    // Adds a capsule to the falling body, placed relative to its centre. Casts do not hit it.
    void addCapsule(const btTransform& place, float radius, float height);
    bool isFalling() const { return !body.isStaticObject(); }

    Collider& collider;
    const std::shared_ptr<ColliderShape> shape;
    const std::unique_ptr<btCollisionShape> bulletShape;
    btRigidBody body;
    RigidBody* mover = nullptr;
    std::unique_ptr<btTypedConstraint> joint;  // to its parent in a ragdoll
    const uint64_t enableOrder;                // numbers colliders in the order in which they were enabled

private:
    void moveBody();
    void enterWorld();
    void leaveWorld();

    uint32_t m_seenPlace;
    std::unique_ptr<btCompoundShape> m_compound;  // `bulletShape` and m_addedCapsules together
    std::vector<std::unique_ptr<btCollisionShape>> m_addedCapsules;
};

}  // namespace engine
