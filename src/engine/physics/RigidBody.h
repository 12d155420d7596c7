#pragma once

// Lets its object fall and be pushed, with the shape of the object's collider. A kinematic body only moves when the
// game moves its object.

#include "engine/base/Math.h"
#include "engine/base/Signal.h"
#include "engine/object/Component.h"

namespace engine {

class Collider;

class RigidBody : public Component {
public:
    bool isKinematic = false;
    float mass = 1;
    float drag = 0;

    // To be called after changing the fields above.
    void refresh();
    void onEnable() override;
    void onDisable() override;

    Vec3 velocity() const;
    bool isSleeping() const;  // true when it has come to rest
    Vec3 closestPointOnBounds(Vec3 point) const;
    // Pushes it at a point. The change of speed does not depend on its mass.
    void addVelocityAt(Vec3 change, Vec3 point);

    Signal<Collider&> onCollisionEnter;  // called within the physics step
    FIELDS(RigidBody, isKinematic, mass, drag)
};

}  // namespace engine
