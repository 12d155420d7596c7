#include "engine/physics/Physics.h"

namespace engine {

struct Physics::Impl {
    std::vector<PhysicsHit> hits;
};
Physics::Physics() : m_impl(std::make_unique<Impl>()) {}
Physics::~Physics() = default;
Physics& Physics::Instance() {
    static Physics physics;
    return physics;
}
PhysicsHit Physics::raycast(Vec3, Vec3, float, uint32_t, Faces) {
    return {};
}
PhysicsHit Physics::sphereCast(Vec3, float, Vec3, float, uint32_t) {
    return {};
}
const std::vector<PhysicsHit>& Physics::sphereCastAll(Vec3, float, Vec3, float, uint32_t) {
    return m_impl->hits;
}
void Physics::step(float) {}

}  // namespace engine
