#pragma once

// All solids, and the Bullet world that moves them. Only for the physics classes.

#include "engine/physics/Physics.h"
#include "engine/physics/Solid.h"

namespace engine {

struct PhysicsWorld {
    PhysicsWorld();

    void forget(const Solid& solid);
    void followObjects();
    void reportContacts();

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};

    std::vector<Solid*> solids;
    std::vector<PhysicsHit> hits;
    using Contact = std::pair<Solid*, Solid*>;
    std::vector<Contact> contacts;  // of the last step, only for bodies with listeners on onCollisionEnter
};

}  // namespace engine
