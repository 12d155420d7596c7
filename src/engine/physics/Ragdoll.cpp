/*
 * Builds a chain of bodies for a model, joins them once they fall, and copies their motion back
 * into the model's pose. Until then matchModelPose() can place the kinematic bodies on the bones.
 * fixedUpdate() makes the joints when all bodies have falling solids, then pulls them towards a
 * death pose for a limited time, and lateUpdate() writes the outcome into the nodes. Everything
 * relies on m_bodies having the same order as the plan's bones.
 */
#include "engine/physics/Ragdoll.h"

#include "engine/model/ModelView.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/physics/RagdollPlan.h"
#include "engine/physics/RigidBody.h"

namespace engine {

// Seconds of pulling, and also the time over which lateUpdate() lets the model sink to its full
// depth.
static constexpr float PullTime = 1.2f;

void Ragdoll::awake() {
    m_view = object().getComponent<ModelView>();
    if (!m_view || !m_view->model) return;
    m_plan = RagdollPlan::of(m_view->model);
    for (const RagdollBone& bone : m_plan->bones) {
        // The number is the index of the bone, so a copied object finds its bodies in the order of
        // the plan.
        const std::string name = "Body" + std::to_string(m_bodies.size());
        SceneObject* at = object().find(name);  // a copied object already has its bodies
        if (!at) {
            at = SceneObject::create(name, &object());
            at->setLayer(object().layer());
            auto* collider = at->addComponent<CapsuleCollider>();
            collider->setEnabled(false);
            collider->radius = bone.radius;
            collider->height = bone.height;
            auto* body = at->addComponent<RigidBody>();
            body->isKinematic = true;
            body->mass = bone.mass;
        }
        m_bodies.push_back(at->getComponent<RigidBody>());
    }
    matchModelPose();
}

void Ragdoll::matchModelPose() {
    m_pullTime = PullTime;
    for (size_t i = 0; i < m_bodies.size(); ++i) {
        const RagdollBone& bone = m_plan->bones[i];
        SceneObject& body = m_bodies[i]->object();
        const Mat4& place = m_view->nodeMatrices()[static_cast<size_t>(bone.node)];
        // The capsule is given relative to its node. The node's matrix takes it into the model's
        // space, which is the parent space of the bodies.
        body.setLocalPosition(Vec3(place * Vec4(bone.center, 1)));
        body.setLocalRotation(glm::normalize(glm::quat_cast(place)) * bone.rotation);
    }
}

// Returns null if the body, its collider or its solid is missing, or if the solid is not falling.
// chooseDeathPose() may skip the test only because makeJoints() has made it for all bodies.
static Solid* fallingSolid(const Ref<RigidBody>& body) {
    const Collider* collider = body ? body->object().getComponent<Collider>() : nullptr;
    return collider && collider->solid() && collider->solid()->isFalling() ? collider->solid() : nullptr;
}

void Ragdoll::fixedUpdate() {
    if (m_bodies.empty() || m_bodies.front()->isKinematic) return;
    const Solid* torso = fallingSolid(m_bodies.front());
    // Without a joint registered at the torso, the joints are still to be made. If makeJoints()
    // gives up, this tries again in the next step.
    if (torso && torso->body.getNumConstraintRefs() == 0) makeJoints();
    if (m_pullTime > 0) layDown(world().clock().fixedStep());
}

// Where a bone is, computed from its body.
static Quat boneRotation(const Solid& solid, const RagdollBone& bone) {
    // matchModelPose() sets the body's rotation to the node's times bone.rotation; the inverse
    // takes the second factor off again.
    return solid.collider.object().rotation() * glm::inverse(bone.rotation);
}
static Vec3 bonePosition(const SceneObject& body, const RagdollBone& bone) {
    // The node's origin as seen from the capsule. Without rotation and with a center of (0, 0.2,
    // 0), it lies 0.2 below the body's middle.
    return body.transformPoint(glm::inverse(bone.rotation) * -bone.center);
}

static std::unique_ptr<btTypedConstraint> makeJoint(Solid& above, const RagdollBone& boneAbove, Solid& below,
                                                    const RagdollBone& bone) {
    const Quat outer = boneRotation(above, boneAbove), inner = boneRotation(below, bone);
    const btVector3 at = toBullet(bonePosition(below.collider.object(), bone));
    // Both frames sit where the lower bone begins, and each is turned like its own bone. The
    // joint's angles are therefore those that RagdollPlan::bend() gives for the two.
    auto joint = std::make_unique<btGeneric6DofSpring2Constraint>(
        above.body, below.body, above.body.getWorldTransform().inverse() * btTransform(toBullet(outer), at),
        below.body.getWorldTransform().inverse() * btTransform(toBullet(inner), at));
    // Equal limits lock an axis, so the bones can turn but not come apart.
    joint->setLinearLowerLimit({0, 0, 0});
    joint->setLinearUpperLimit({0, 0, 0});
    // The current pose may bend further, if it is a blend of two clips.
    const Vec3 now = RagdollPlan::bend(outer, inner);
    // With a highest angle of 0.4 and a current one of 0.5, the upper limit becomes 0.5. Otherwise
    // the joint would snap back at once.
    joint->setAngularLowerLimit(toBullet(glm::min(bone.lowest, now)));
    joint->setAngularUpperLimit(toBullet(glm::max(bone.highest, now)));
    return joint;
}

// --- the fall ---

static btGeneric6DofSpring2Constraint* jointOf(const Solid& solid) {
    return static_cast<btGeneric6DofSpring2Constraint*>(solid.joint.get());
}

// Grows with the weight and length that the joint has to turn, so that the same factors suit large
// and small bones.
static float strengthOf(const Solid& solid, const RagdollBone& bone) {
    return solid.mover->mass * bone.height;
}

// Lets servos turn the joint to the given angles, at 5 radians a second and with limited force, so
// that the ground can still stop it. A joint's first three axes are shifts, hence the 3 added to
// each index.
static void driveJoint(const Solid& solid, const RagdollBone& bone, Vec3 bend) {
    for (int axis = 0; axis < 3; ++axis) {
        jointOf(solid)->enableMotor(axis + 3, true);
        jointOf(solid)->setServo(axis + 3, true);
        jointOf(solid)->setServoTarget(axis + 3, bend[axis]);
        jointOf(solid)->setTargetVelocity(axis + 3, 5);
        jointOf(solid)->setMaxMotorForce(axis + 3, 10 * strengthOf(solid, bone));
    }
}

// Chooses the pose whose lower side is nearest to the ground, or to where a push sends the body. Poses that are far
// from the current one count less: a bird with open wings cannot lie on its side.
size_t Ragdoll::chooseDeathPose() const {
    const std::vector<RagdollBone>& bones = m_plan->bones;
    Vec3 push(0);
    std::vector<Quat> turns;
    for (size_t i = 0; i < bones.size(); ++i) {
        push += m_bodies[i]->velocity();
        turns.push_back(boneRotation(*fallingSolid(m_bodies[i]), bones[i]));
    }
    // Only the horizontal push counts, so the sum always has -1 as its height and can be
    // normalized. A push of (2, 0.5, 0) gives (2, -1, 0), or about (0.89, -0.45, 0).
    const Vec3 towards = glm::normalize(Vec3(0, -1, 0) + push * Vec3(1, 0, 1));
    const auto nearness = [&](size_t death) {
        float bent = 0;
        for (size_t i = 1; i < bones.size(); ++i) {
            const Vec3 now = RagdollPlan::bend(turns[static_cast<size_t>(bones[i].parent)], turns[i]);
            bent += glm::distance(now, bones[i].deaths[death].bend) / static_cast<float>(bones.size());
        }
        // The dot product lies between -1 and 1. Joints that are 0.3 radians away from the pose on
        // average cost about 0.9 of that.
        return glm::dot(turns[0] * bones[0].deaths[death].below, towards) - 3 * bent;
    };
    size_t best = 0;
    // The first pose wins a tie. There must be at least one, which makeJoints() checks before the
    // call.
    for (size_t i = 1; i < bones[0].deaths.size(); ++i)
        if (nearness(i) > nearness(best)) best = i;
    return best;
}

// Turns each body so that the side which lies below in the chosen pose faces the ground. With joints alone the animal
// would sink down on its belly.
void Ragdoll::layDown(float seconds) {
    // Small animals turn faster when they fall.
    const float pull = 30 / m_plan->bones.front().radius, damping = 1.3f * std::sqrt(pull);
    for (size_t i = 0; i < m_bodies.size(); ++i) {
        Solid* solid = fallingSolid(m_bodies[i]);
        if (!solid) continue;
        const RagdollBone& bone = m_plan->bones[i];
        const Vec3 below = boneRotation(*solid, bone) * bone.deaths[m_deathPose].below;
        // The axis that turns `below` to the ground, shorter the closer it gets: (1, 0, 0) gives
        // (0, 0, -1), a quarter turn from the side to the bottom.
        const btVector3 turn = toBullet(glm::cross(below, Vec3(0, -1, 0)));
        const btVector3 speed = solid->body.getAngularVelocity();
        // A damped spring. For a torso radius of 0.15, pull is 200 and damping about 18.4, so a
        // step of 0.02 takes off 37% of the speed. Much longer steps would overshoot, hence the
        // cap.
        solid->body.setAngularVelocity(speed + (turn * pull - speed * damping) * std::min(seconds, 0.02f));
    }
    m_pullTime -= seconds;
    if (m_pullTime <= 0) relax();
}

// Stops pulling the model towards its pose. Friction in the joints stays, or the dead animal would keep twitching.
void Ragdoll::relax() {
    // layDown() can leave a value below zero, which would make lateUpdate() sink the model deeper
    // than sinkDepth.
    m_pullTime = 0;
    for (size_t i = 0; i < m_bodies.size(); ++i) {
        Solid* solid = fallingSolid(m_bodies[i]);
        if (!solid) continue;
        solid->body.setSleepingThresholds(0.5f, 4);  // so that a trembling ear does not keep the body awake
        if (!solid->joint) continue;
        for (int axis = 3; axis < 6; ++axis) {
            jointOf(*solid)->enableMotor(axis, true);
            // Without the servo, the motor only tries to hold a speed of 0, which acts as friction
            // up to the maximum force.
            jointOf(*solid)->setServo(axis, false);
            jointOf(*solid)->setTargetVelocity(axis, 0);
            jointOf(*solid)->setMaxMotorForce(axis, 3 * strengthOf(*solid, m_plan->bones[i]));
        }
    }
}

void Ragdoll::makeJoints() {
    std::vector<Solid*> solids;
    for (const auto& body : m_bodies) solids.push_back(fallingSolid(body));
    if (std::ranges::count(solids, nullptr)) return;
    // The death pose and the joint frames are computed from the current places, so the solids have
    // to catch up with their objects first.
    for (Solid* solid : solids) solid->followObject();
    const bool hasDeath = !m_plan->bones.front().deaths.empty();
    if (hasDeath) m_deathPose = chooseDeathPose();
    for (size_t i = 0; i < solids.size(); ++i) {
        const RagdollBone& bone = m_plan->bones[i];
        // The capsules of neighbouring bones overlap and would push each other apart. One entry
        // for each pair is enough, as Bullet asks both bodies.
        for (size_t k = 0; k < i; ++k) solids[i]->body.setIgnoreCollisionCheck(&solids[k]->body, true);
        solids[i]->body.setRollingFriction(0.6f * bone.radius);  // or a round animal rolls on, back onto its feet
        const Quat toBody = glm::inverse(bone.rotation);
        for (const RagdollLimb& antler : bone.antlers)
            solids[i]->addCapsule(
                btTransform(toBullet(toBody * antler.rotation), toBullet(toBody * (antler.center - bone.center))),
                antler.radius, antler.height);
        if (bone.parent < 0) continue;
        const auto above = static_cast<size_t>(bone.parent);
        solids[i]->joint = makeJoint(*solids[above], m_plan->bones[above], *solids[i], bone);
        // With `true`, Bullet also registers the joint at both bodies. fixedUpdate() counts these
        // entries, so with `false` it would make the joints again in each step.
        Physics::Instance().world().bullet.addConstraint(solids[i]->joint.get(), true);
        if (hasDeath) driveJoint(*solids[i], bone, bone.deaths[m_deathPose].bend);
    }
    m_pullTime = PullTime;
    // Without death poses there is nothing to pull towards. relax() sets the time to 0, which
    // keeps layDown() from reading the empty list.
    if (!hasDeath) relax();
}

void Ragdoll::lateUpdate() {
    if (m_bodies.empty() || m_bodies.front()->isKinematic || m_bodies.front()->isSleeping()) return;
    const Model& model = *m_view->model;
    const Quat toModel = glm::inverse(object().rotation());
    std::vector<NodeTransform>& pose = m_view->pose();
    m_turns.resize(pose.size());
    size_t next = 0;  // bones come in the order of the nodes
    for (size_t i = 0; i < pose.size(); ++i) {
        // Parents come before their children in the list, so the parent's turn is already known
        // here.
        const int parent = model.nodes[i].parent;
        const Quat outer = parent < 0 ? Quat(1, 0, 0, 0) : m_turns[static_cast<size_t>(parent)];
        if (next < m_bodies.size() && m_plan->bones[next].node == static_cast<int>(i)) {
            const RagdollBone& bone = m_plan->bones[next];
            const SceneObject& body = m_bodies[next++]->object();
            pose[i].rotation =
                glm::normalize(glm::inverse(outer) * toModel * body.rotation() * glm::inverse(bone.rotation));
            // Only the first bone takes its body's position. All others keep their distance from their parents,
            // whatever the joints do.
            if (bone.parent < 0) {
                // Sinks gradually, so that the model does not jump: with a sinkDepth of 0.1 and
                // 0.3 of the 1.2 seconds left, it is 0.075 deeper.
                const Vec3 deeper(0, -sinkDepth * (1 - m_pullTime / PullTime), 0);
                const Vec3 at = object().inverseTransformPoint(bonePosition(body, bone) + deeper);
                pose[i].position =
                    parent < 0 ? at
                               : Vec3(glm::inverse(m_view->nodeMatrices()[static_cast<size_t>(parent)]) * Vec4(at, 1));
            }
        }
        // Nodes without a body are noted too: they keep their rotation to the parent, and bones
        // below them need their turn.
        m_turns[i] = outer * pose[i].rotation;
    }
    m_view->applyPose();
}

REGISTER_COMPONENT(Ragdoll).forBundles();

}  // namespace engine
