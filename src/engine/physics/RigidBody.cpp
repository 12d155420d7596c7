/*
 * Connects a body to the solid of the collider on its object, where the actual motion is kept.
 * While enabled it is that solid's mover, and enabling it also hooks physics into the world's
 * fixed step. Without a solid, the velocity reads as zero and changes to it are dropped.
 */
#include "engine/physics/RigidBody.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/physics/PhysicsWorld.h"

namespace engine {

static Solid* solidOf(const RigidBody& body) {
    const Collider* collider = body.object().getComponent<Collider>();
    return collider ? collider->solid() : nullptr;
}

void RigidBody::refresh() {
    if (Solid* solid = solidOf(*this)) solid->setMover(isActiveAndEnabled() ? this : nullptr);
}

void RigidBody::onEnable() {
    // The first body enabled in a world installs the hook, and later ones find it set.
    if (!world().onPhysics) world().onPhysics = [](float seconds) { Physics::Instance().step(seconds); };
    refresh();
}

void RigidBody::onDisable() {
    if (Solid* solid = solidOf(*this)) solid->setMover(nullptr);
}

Vec3 RigidBody::velocity() const {
    const Solid* solid = solidOf(*this);
    return solid ? fromBullet(solid->body.getLinearVelocity()) : Vec3(0);
}

bool RigidBody::isSleeping() const {
    const Solid* solid = solidOf(*this);
    // A body that is not falling never counts as sleeping, even if Bullet has it inactive.
    return solid && solid->isFalling() && !solid->body.isActive();
}

Vec3 RigidBody::closestPointOnBounds(Vec3 point) const {
    Solid* solid = solidOf(*this);
    if (!solid) return object().position();
    solid->followObject();
    const btTransform& place = solid->body.getWorldTransform();
    btVector3 low, high;
    solid->bulletShape->getAabb(place, low, high);
    if (solid->bulletShape->isConvex()) {  // getAabb() is too wide for rotated shapes
        const auto& bulletShape = static_cast<const btConvexShape&>(*solid->bulletShape);
        for (int axis = 0; axis < 3; ++axis) {
            // A row of the basis is a world axis seen from the body, so the farthest points along
            // it give the exact bounds.
            const btVector3 towards = place.getBasis().getRow(axis);
            low[axis] = (place * bulletShape.localGetSupportingVertex(-towards))[axis];
            high[axis] = (place * bulletShape.localGetSupportingVertex(towards))[axis];
        }
    }
    // A point inside the bounds comes back unchanged.
    return glm::clamp(point, fromBullet(low), fromBullet(high));
}

void RigidBody::addVelocityAt(Vec3 change, Vec3 point) {
    Solid* solid = solidOf(*this);
    if (!solid || !solid->isFalling()) return;
    solid->followObject();
    btRigidBody& body = solid->body;
    // Bullet does not move a sleeping body, so it has to be woken for the new velocity to show.
    body.activate();
    body.setLinearVelocity(body.getLinearVelocity() + toBullet(change));
    // A change away from the center of mass also adds spin: an arm of (0, 1, 0) and a change of
    // (2, 0, 0) add (0, 0, -2). Mass plays no part.
    const btVector3 arm = toBullet(point) - body.getCenterOfMassPosition();
    body.setAngularVelocity(body.getAngularVelocity() + arm.cross(toBullet(change)));
}

REGISTER_COMPONENT(RigidBody).forBundles();

}  // namespace engine
