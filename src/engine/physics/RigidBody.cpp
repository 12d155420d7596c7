#include "engine/physics/RigidBody.h"

#include "engine/object/ComponentRegistry.h"

namespace engine {

void RigidBody::refresh() {}
void RigidBody::onEnable() {}
void RigidBody::onDisable() {}
Vec3 RigidBody::velocity() const {
    return Vec3(0);
}
bool RigidBody::isSleeping() const {
    return false;
}
Vec3 RigidBody::closestPointOnBounds(Vec3 point) const {
    return point;
}
void RigidBody::addVelocityAt(Vec3, Vec3) {}

REGISTER_COMPONENT(RigidBody);

}  // namespace engine
