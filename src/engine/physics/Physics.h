#pragma once

// Casts into the scene, and bodies that fall. There is one instance, which is empty until colliders are enabled. Casts
// see all objects where they are at that moment, even if they have just been moved.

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
    float distance = 0;  // 0 if the cast begins inside the collider; then `point` is the start
    explicit operator bool() const { return collider != nullptr; }
};

class Physics {
public:
    static constexpr float Unlimited = 1e5f;
    enum class Faces { Front, Both };  // Both: also hits surfaces from behind

    static Physics& Instance();

    // Returns the nearest hit; if several are equally near, that of the collider that was enabled first.
    PhysicsHit raycast(Vec3 origin, Vec3 direction, float distance, uint32_t layers, Faces faces = Faces::Front);
    PhysicsHit sphereCast(Vec3 origin, float radius, Vec3 direction, float distance, uint32_t layers);
    // Returns one hit for each collider, nearest first. The list is valid until the next call.
    const std::vector<PhysicsHit>& sphereCastAll(Vec3 origin, float radius, Vec3 direction, float distance,
                                                 uint32_t layers);

    Vec3 gravity{0, -9.81f, 0};
    // How exactly joints and contacts are solved.
    int solverIterations = 6;

    // Moves the bodies. The World calls it in every fixed step once there is a RigidBody.
    void step(float seconds);

    PhysicsWorld& world() { return *m_world; }  // for the physics classes

private:
    Physics();
    ~Physics();
    std::unique_ptr<PhysicsWorld> m_world;
};

}  // namespace engine
