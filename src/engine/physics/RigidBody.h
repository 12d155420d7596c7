#pragma once

// Lets its object fall and be pushed, with the shape of the object's collider. A kinematic one goes where
// the game puts it.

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

    // After a change of the fields above.
    void refresh();
    void onEnable() override;
    void onDisable() override;

    Vec3 velocity() const;
    bool isSleeping() const;  // it has come to rest
    Vec3 closestPointOnBounds(Vec3 point) const;
    // A push that does not ask for the mass.
    void addVelocityAt(Vec3 change, Vec3 point);

    Signal<Collider&> onCollisionEnter;  // within the physics step
    FIELDS(RigidBody, isKinematic, mass, drag)
};

}  // namespace engine
