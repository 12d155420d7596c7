/*
 * Answers ray and sphere casts and moves the bodies forward in time. Casts go through visitHits(),
 * where Bullet's broadphase finds colliders near the path and their shapes do the exact test;
 * nearest() keeps one hit, sphereCastAll() all of them. step() runs Bullet in short parts, then
 * moves the objects of active bodies and reports contacts. Both work on the same PhysicsWorld and
 * call its followObjects() first.
 */
#include "engine/physics/Physics.h"

#include <algorithm>

#include "engine/physics/PhysicsWorld.h"

namespace engine {

Physics::Physics() : m_world(std::make_unique<PhysicsWorld>()) {}
Physics::~Physics() = default;

Physics& Physics::Instance() {
    static Physics physics;
    return physics;
}

// --- casts ---

// Tests a copy of `cast` against every collider near it and calls `onHit` for each hit. `onHit` may shorten `cast`, so
// that only nearer colliders are hit from then on.
template <class OnHit>
static void visitHits(PhysicsWorld& world, Sweep& cast, uint32_t layers, OnHit&& onHit) {
    const double length = glm::length(cast.direction);
    // A direction without length can't be normalised, so such a cast hits nothing.
    if (length == 0 || layers == 0) return;
    cast.direction /= length;
    world.followObjects();

    struct Visitor : btBroadphaseRayCallback {
        Visitor(Sweep& cast, uint32_t layers, OnHit& onHit) : cast(cast), layers(layers), onHit(onHit) {
            for (int i = 0; i < 3; ++i) {
                const auto part = static_cast<btScalar>(cast.direction[i]);
                // Bullet cuts the ray with boxes by multiplying with these inverses. A huge number
                // stands in for a division by zero, and the signs tell which side of a box comes
                // first.
                m_rayDirectionInverse[i] = part == 0 ? BT_LARGE_FLOAT : 1 / part;
                m_signs[i] = m_rayDirectionInverse[i] < 0;
            }
            // Counts as a distance only because the direction has been normalised above.
            m_lambda_max = static_cast<btScalar>(cast.distance);
        }
        bool process(const btBroadphaseProxy* proxy) override {
            const auto* solid = static_cast<const Solid*>(
                static_cast<const btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
            const SceneObject& object = solid->collider.object();
            if (!(layers >> object.layer() & 1)) return true;
            // A fresh copy for each collider keeps one hit from leaking into the next test, yet it
            // starts with the distance to which onHit may have shortened `cast`.
            Sweep sweep = cast;
            solid->shape->testSweep(sweep, object.worldMatrix());
            if (sweep.isHit) onHit(*solid, sweep);
            return true;
        }
        Sweep& cast;
        uint32_t layers;
        OnHit& onHit;
    } visitor(cast, layers, onHit);
    // The boxes are widened by the radius, so that a sphere passing beside a collider's centre
    // line still finds it.
    const auto reach = static_cast<btScalar>(cast.radius);
    world.broadphase.rayTest(toBullet(Vec3(cast.origin)), toBullet(Vec3(cast.origin + cast.direction * cast.distance)),
                             visitor, btVector3(-reach, -reach, -reach), btVector3(reach, reach, reach));
}

static PhysicsHit hitOf(const Solid& solid, const Sweep& sweep) {
    return {&solid.collider, Vec3(sweep.point), Vec3(sweep.normal), static_cast<float>(sweep.distance)};
}

static PhysicsHit nearest(PhysicsWorld& world, Sweep cast, uint32_t layers) {
    PhysicsHit best;
    visitHits(world, cast, layers, [&](const Solid& solid, const Sweep& sweep) {
        // At equal distances the collider enabled first wins, so the result doesn't depend on the
        // broadphase's order: with orders 3 and 7, 3 replaces 7 but not the reverse.
        if (best && sweep.distance == cast.distance && solid.enableOrder > best.collider->solid()->enableOrder) return;
        best = hitOf(solid, sweep);
        cast.distance = sweep.distance;
    });
    return best;
}

PhysicsHit Physics::raycast(Vec3 origin, Vec3 direction, float distance, uint32_t layers, Faces faces) {
    return nearest(*m_world,
                   {.origin = origin, .direction = direction, .distance = distance, .hitsBacks = faces == Faces::Both},
                   layers);
}

PhysicsHit Physics::sphereCast(Vec3 origin, float radius, Vec3 direction, float distance, uint32_t layers) {
    return nearest(*m_world, {.origin = origin, .direction = direction, .radius = radius, .distance = distance},
                   layers);
}

const std::vector<PhysicsHit>& Physics::sphereCastAll(Vec3 origin, float radius, Vec3 direction, float distance,
                                                      uint32_t layers) {
    // The list belongs to the world and is reused, so the next call overwrites what the caller
    // got; copy it to keep it longer.
    std::vector<PhysicsHit>& hits = m_world->hits;
    hits.clear();
    Sweep cast{.origin = origin, .direction = direction, .radius = radius, .distance = distance};
    // `cast` keeps its full length here, so colliders behind others are reported as well.
    visitHits(*m_world, cast, layers,
              [&](const Solid& solid, const Sweep& sweep) { hits.push_back(hitOf(solid, sweep)); });
    std::ranges::sort(
        hits, {}, [](const PhysicsHit& hit) { return std::pair(hit.distance, hit.collider->solid()->enableOrder); });
    return hits;
}

// --- bodies ---

// Faster bodies would pass through the ground between two steps, and a shot animal would fly off like a ball.
static void limitSpeed(btRigidBody& body) {
    constexpr float Fastest = 10, FastestTurn = 15;
    const float speed = body.getLinearVelocity().length(), turn = body.getAngularVelocity().length();
    // Scaling the whole vector keeps its direction: a speed of 25 is multiplied by 0.4.
    if (speed > Fastest) body.setLinearVelocity(body.getLinearVelocity() * (Fastest / speed));
    if (turn > FastestTurn) body.setAngularVelocity(body.getAngularVelocity() * (FastestTurn / turn));
}

void Physics::step(float seconds) {
    btDiscreteDynamicsWorld& bullet = m_world->bullet;
    const auto& falling = bullet.getNonStaticRigidBodies();
    bool isMoving = false;
    for (int i = 0; i < falling.size(); ++i) isMoving |= falling[i]->isActive();
    // While every body sleeps, the step ends here, without moving objects or reporting contacts.
    if (!isMoving) return;
    m_world->followObjects();
    bullet.setGravity(toBullet(gravity));
    bullet.getSolverInfo().m_numIterations = solverIterations;
    for (int i = 0; i < falling.size(); ++i) limitSpeed(*falling[i]);
    // Joints come apart in longer steps.
    constexpr float LongestStep = 0.01f;
    // Subtracting 0.01 keeps rounding errors from adding a part: 0.02 s gives 2 parts, not 3, and
    // 1/60 s gives 2 as well. At least one part avoids dividing by zero.
    const int parts = std::max(static_cast<int>(std::ceil(seconds / LongestStep - 0.01f)), 1);
    // With 0 substeps, Bullet advances by exactly the given time instead of saving it up for fixed
    // steps of its own.
    for (int i = 0; i < parts; ++i) bullet.stepSimulation(seconds / static_cast<float>(parts), 0);
    for (int i = 0; i < falling.size(); ++i)
        if (falling[i]->isActive()) static_cast<Solid*>(falling[i]->getUserPointer())->moveObject();
    m_world->reportContacts();
}

}  // namespace engine
