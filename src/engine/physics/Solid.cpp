/*
 * Keeps one Bullet body in step with one collider. The constructor puts the body into the physics
 * world and the destructor takes it out again. While the body is static, moveBody carries the
 * object's place into Bullet; once setMover has given it mass, moveObject carries Bullet's result
 * back. Both note the object's place version, which is how followObject tells a move by the game
 * from one that the body made itself.
 */
#include "engine/physics/Solid.h"

#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RigidBody.h"

namespace engine {

static uint64_t s_enableCount = 0;

Solid::Solid(Collider& collider, std::shared_ptr<ColliderShape> givenShape)
    : collider(collider),
      shape(std::move(givenShape)),
      bulletShape(shape->makeBulletShape()),
      body(0, nullptr, bulletShape.get()),
      enableOrder(++s_enableCount) {
    body.setUserPointer(this);
    if (collider.isTrigger)
        body.setCollisionFlags(body.getCollisionFlags() | btCollisionObject::CF_NO_CONTACT_RESPONSE);
    if (bulletShape->isConcave())
        body.setCollisionFlags(body.getCollisionFlags() | btCollisionObject::CF_CUSTOM_MATERIAL_CALLBACK);
    body.setSleepingThresholds(0.5f, 1.0f);
    body.setFriction(1);  // grass and fur are rough
    // The body must enter first: moveBody updates its box in the broadphase, which exists only for
    // bodies in the world.
    enterWorld();
    moveBody();
    Physics::Instance().world().solids.push_back(this);
}

Solid::~Solid() {
    Physics::Instance().world().forget(*this);
    leaveWorld();
}

void Solid::enterWorld() {
    using Filter = btBroadphaseProxy;
    // Two bodies meet only if each one's mask accepts the other's group. A mask of 0 therefore
    // pairs a trigger with nothing, and static bodies skip each other.
    const bool falls = isFalling();
    Physics::Instance().world().bullet.addRigidBody(&body, falls ? Filter::DefaultFilter : Filter::StaticFilter,
                                                    collider.isTrigger ? 0
                                                    : falls            ? Filter::AllFilter
                                                                       : Filter::AllFilter ^ Filter::StaticFilter);
}

void Solid::leaveWorld() {
    // Each removal takes the constraint off the body's list, so index 0 is the next one until none
    // is left. enterWorld does not add them again, so a joint has to be added after any change
    // between static and falling.
    btDiscreteDynamicsWorld& world = Physics::Instance().world().bullet;
    while (body.getNumConstraintRefs() > 0) world.removeConstraint(body.getConstraintRef(0));
    world.removeRigidBody(&body);
}

void Solid::moveBody() {
    const SceneObject& object = collider.object();
    m_seenPlace = object.placeVersion();
    const Mat4& place = object.worldMatrix();
    const Vec3 scale(glm::length(Vec3(place[0])), glm::length(Vec3(place[1])), glm::length(Vec3(place[2])));
    // Differences of less than one part in ten thousand come from rounding in the matrix and leave
    // the shape alone.
    if (glm::any(glm::greaterThan(glm::abs(scale - fromBullet(bulletShape->getLocalScaling())), scale * 1e-4f)))
        bulletShape->setLocalScaling(toBullet(scale));
    const glm::mat3 turned(Vec3(place[0]) / scale.x, Vec3(place[1]) / scale.y, Vec3(place[2]) / scale.z);
    const btTransform there(toBullet(glm::normalize(glm::quat_cast(turned))),
                            toBullet(object.transformPoint(shape->center)));
    body.setWorldTransform(there);
    body.setInterpolationWorldTransform(there);
    // A sleeping body would otherwise stay hanging at its new place.
    if (isFalling()) body.activate();
    Physics::Instance().world().bullet.updateSingleAabb(&body);
}

void Solid::moveObject() {
    SceneObject& object = collider.object();
    const Quat rotation = fromBullet(body.getOrientation());
    object.setRotation(rotation);
    // The body's origin is the centre of the shape, not that of the object. With a centre of (0,
    // 1, 0), a scale of 2 and no rotation, a body at height 5 puts the object at height 3.
    object.setPosition(fromBullet(body.getWorldTransform().getOrigin()) -
                       rotation * (shape->center * fromBullet(bulletShape->getLocalScaling())));
    m_seenPlace = object.placeVersion();
}

void Solid::addCapsule(const btTransform& place, float radius, float height) {
    const btVector3 size = bulletShape->getLocalScaling();
    if (!m_compound) {
        m_compound = std::make_unique<btCompoundShape>();
        m_compound->addChildShape(btTransform::getIdentity(), bulletShape.get());
    }
    // The given height includes both round ends, while Bullet counts only the part between them:
    // height 2 and radius 0.5 leave 1.
    m_addedCapsules.push_back(std::make_unique<btCapsuleShape>(radius * size.x(), (height - 2 * radius) * size.y()));
    m_compound->addChildShape(btTransform(place.getBasis(), place.getOrigin() * size), m_addedCapsules.back().get());
    body.setCollisionShape(m_compound.get());
    Physics::Instance().world().bullet.updateSingleAabb(&body);
}

void Solid::setMover(RigidBody* newMover) {
    mover = newMover;
    const bool falls = mover && !mover->isKinematic;
    if (falls != isFalling()) {
        // Bullet fixes the filter group when a body is added, so the body leaves and enters again
        // around the change. setMassProps has to come in between, because isFalling reads the
        // static flag that it sets.
        leaveWorld();
        btVector3 inertia(0, 0, 0);
        if (falls) bulletShape->calculateLocalInertia(mover->mass, inertia);
        // Thin bodies would turn about their length too easily for a joint to hold them.
        inertia.setMax(btVector3(0.5f, 0.5f, 0.5f) * inertia[inertia.maxAxis()]);
        body.setMassProps(falls ? mover->mass : 0, inertia);
        body.updateInertiaTensor();  // else rolling friction divides by zero in the first step
        body.setLinearVelocity({0, 0, 0});
        body.setAngularVelocity({0, 0, 0});
        enterWorld();
        if (falls) body.forceActivationState(ACTIVE_TAG);
    }
    // Bullet expects the part of the speed that is lost in a second.
    if (falls) body.setDamping(1 - std::exp(-mover->drag), 1 - std::exp(-mover->drag - 0.5f));
}

}  // namespace engine
