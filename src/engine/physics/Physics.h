#pragma once

// What is solid: casts into the scene, and bodies that fall. One for the process, empty until colliders
// are switched on. Places are those of the objects at the moment of asking.

#include <cstdint>
#include <memory>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

class Collider;
struct PhysicsWorld;

struct PhysicsHit {
    Collider* collider = nullptr;
    Vec3 point{0};
    Vec3 normal{0};
    float distance = 0;  // 0, with the start as its point, where the cast begins inside
    explicit operator bool() const { return collider != nullptr; }
};

class Physics {
public:
    static constexpr float Unlimited = 1e5f;
    enum class Faces { Front, Both };  // whether a surface is hit from behind, too

    static Physics& Instance();

    // The nearest hit; of equally near ones the collider that was switched on first.
    PhysicsHit raycast(Vec3 origin, Vec3 direction, float distance, uint32_t layers, Faces faces = Faces::Front);
    PhysicsHit sphereCast(Vec3 origin, float radius, Vec3 direction, float distance, uint32_t layers);
    // All hits, nearest first, one for each collider; the answer is good until the next cast.
    const std::vector<PhysicsHit>& sphereCastAll(Vec3 origin, float radius, Vec3 direction, float distance,
                                                 uint32_t layers);

    Vec3 gravity{0, -9.81f, 0};
    // How exactly joints and contacts are solved.
    int solverIterations = 6;

    // Moves the bodies. The world does it in every fixed step as soon as there are any.
    void step(float seconds);

    PhysicsWorld& world() { return *m_world; }  // for the physics' own classes

private:
    Physics();
    ~Physics();
    std::unique_ptr<PhysicsWorld> m_world;
};

}  // namespace engine
