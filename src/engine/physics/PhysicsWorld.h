#pragma once

// All solids, and Bullet's machinery that moves them. For the physics' own classes.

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
    std::vector<Contact> contacts;  // of the last step, where somebody wants to know
};

}  // namespace engine
