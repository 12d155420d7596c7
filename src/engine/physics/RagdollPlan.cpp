/*
 * Works out from a model's meshes and clips how it can fall. The planner first lists the bones,
 * then fits a capsule to each hit zone, samples the clips for joint limits and death poses, and
 * adds capsules for antlers. Shapes are kept in the space of the bone's node, and angles are
 * relative to the nearest bone above. Finished plans are shared for as long as their model lives.
 */
#include "engine/physics/RagdollPlan.h"

#include <algorithm>
#define GLM_ENABLE_EXPERIMENTAL
#include <glm/gtx/quaternion.hpp>

#include "engine/physics/Bullet.h"

namespace engine {

// Uses the joint's own way of splitting a rotation into angles. With another order of axes, the
// limits and servo targets would not fit the joint.
Vec3 RagdollPlan::bend(const Quat& parent, const Quat& bone) {
    btVector3 angles;
    btGeneric6DofSpring2Constraint::matrixToEulerXYZ(btMatrix3x3(toBullet(glm::inverse(parent) * bone)), angles);
    return fromBullet(angles);
}

namespace {

class Planner {
public:
    Planner(const Model& model, RagdollPlan& plan) : m_model(model), m_plan(plan) {}

    // findBones() has to come first, because the other steps work on its list. The list must not
    // grow after that, as direction() gets a bone's index from its address.
    void plan() {
        findBones();
        for (RagdollBone& bone : m_plan.bones) fitCapsule(bone);
        findLimits();
        for (RagdollBone& bone : m_plan.bones)
            for (const float side : {-1.0f, 1.0f}) addAntler(bone, side);
    }

private:
    const ModelNode& node(int index) const { return m_model.nodes[static_cast<size_t>(index)]; }
    const ModelMesh& zone(const RagdollBone& bone) const {
        return m_model.meshes[static_cast<size_t>(node(bone.zone).mesh)];
    }

    // A bone's hit zone is the largest mesh with a tag on it; the others are organs.
    void findBones() {
        // For each node, the node of its hit zone and the index of the nearest bone at or above
        // it; -1 means none.
        std::vector<int> zoneOf(m_model.nodes.size(), -1), boneOf(m_model.nodes.size(), -1);
        for (size_t i = 0; i < m_model.nodes.size(); ++i) {
            const ModelNode& zone = m_model.nodes[i];
            if (zone.tag.empty() || zone.mesh < 0 || zone.parent < 0) continue;
            int& known = zoneOf[static_cast<size_t>(zone.parent)];
            const auto size = [&](int mesh) { return m_model.meshes[static_cast<size_t>(mesh)].radius; };
            if (known < 0 || size(zone.mesh) > size(node(known).mesh)) known = static_cast<int>(i);
        }
        for (size_t i = 0; i < m_model.nodes.size(); ++i) {
            // Passes the bone above down through nodes without a hit zone. In a chain of A, B and
            // C with zones on A and C, C is joined to A. This needs parents to come before
            // children.
            if (const int above = m_model.nodes[i].parent; above >= 0) boneOf[i] = boneOf[static_cast<size_t>(above)];
            if (zoneOf[i] < 0) continue;
            RagdollBone& bone = m_plan.bones.emplace_back();
            bone.node = static_cast<int>(i);
            // Must be read before boneOf[i] is set to the new bone, or the bone would be its own
            // parent.
            bone.parent = boneOf[i];
            bone.zone = zoneOf[i];
            boneOf[i] = static_cast<int>(m_plan.bones.size()) - 1;
        }
    }

    // Lays the capsule along the bone, as long as the hit zone and as thick as its thinner side, because most animals
    // lie on their flank.
    void fitCapsule(RagdollBone& bone) {
        const Vec3 along = direction(bone);
        // The model's X axis without its part along the bone, so that the thickness is measured
        // from flank to flank. For a bone straight along X nothing would be left to normalize.
        const Vec3 side = glm::normalize(Vec3(1, 0, 0) - along * along.x), up = glm::cross(side, along);
        const glm::mat3 axes(side, along, up);
        Vec3 low(1e9f), high(-1e9f);
        for (const ModelVertex& corner : zone(bone).vertices) {
            // A vector times a matrix applies the transpose, which gives the corner's coordinates
            // along the three axes.
            const Vec3 seen = corner.position * axes;
            low = glm::min(low, seen);
            high = glm::max(high, seen);
        }
        // A zone 0.3 wide, 1 long and 0.4 high gets radius 0.15, height 1 and mass 120 to the
        // power of 0.6, about 17.7. One with a volume of 0.001 gets mass 1, so a ratio of 120
        // shrinks to about 18.
        const Vec3 size = high - low;
        bone.center = axes * ((low + high) * 0.5f);
        bone.rotation = glm::quat_cast(axes);
        bone.radius = std::min(size.x, size.z) / 2;
        // A zone that is shorter than thick gets the height of a sphere.
        bone.height = std::max(size.y, 2 * bone.radius);
        // Evens out the masses: joints cannot hold a heavy body on a light one.
        bone.mass = std::pow(1000 * size.x * size.y * size.z, 0.6f);
    }

    // Where the bone points: to the next bone or, for a last one, to the middle of its hit zone.
    Vec3 direction(const RagdollBone& bone) const {
        // Works only for a reference into the plan's own list, not for a copy of a bone.
        const int index = static_cast<int>(&bone - m_plan.bones.data());
        Vec3 end = zone(bone).center;
        const auto next = std::ranges::find(m_plan.bones, index, &RagdollBone::parent);
        if (next != m_plan.bones.end()) {
            end = Vec3(0);
            // Takes the next bone's origin up through each node in between, until it is in this
            // bone's space.
            for (int at = next->node; at != bone.node; at = node(at).parent)
                end = node(at).rest.matrix() * Vec4(end, 1);
        }
        // Never straight to the side: fitCapsule cannot use that.
        return glm::normalize(end * Vec3(0.9f, 1, 1) + Vec3(0, 0, 1e-4f));
    }

    // Adds a capsule for anything that sticks out far from the hit zone on one side. Without it, antlers would sink
    // into the ground.
    void addAntler(RagdollBone& bone, float side) {
        const ModelMesh& head = zone(bone);
        // If no corner is found, the tip stays at the center and the length is 0, so no capsule is
        // added.
        Vec3 tip = head.center;
        for (const ModelMesh& mesh : m_model.meshes) {
            if (!mesh.isSkinned) continue;
            for (const ModelVertex& corner : mesh.vertices) {
                const ModelJoint& joint = m_model.joints[corner.joints[0]];
                if (joint.node != bone.node || corner.weights[0] < 200) continue;
                // Takes the corner from the bind pose into the space of the bone's node, where the
                // hit zone is measured too.
                const Vec3 at = joint.inverseBindMatrix * Vec4(corner.position, 1);
                if (at.x * side > 0 && glm::distance(at, head.center) > glm::distance(tip, head.center)) tip = at;
            }
        }
        const Vec3 reach = tip - head.center;
        const float length = glm::length(reach);
        // With a head radius of 0.15, tips nearer than 0.3 are ignored. A tip 0.8 away gets a
        // capsule of length 0.8 and radius 0.04, with its middle 0.4 out.
        if (length < 2 * head.radius) return;
        bone.antlers.push_back(
            {head.center + reach * 0.5f, glm::rotation(Vec3(0, 1, 0), reach / length), 0.05f * length, length});
    }

    void findLimits() {
        // Starts with the limits reversed, so that the first pose sets both. Bones without a
        // parent keep these values, which is harmless as they get no joint.
        for (RagdollBone& bone : m_plan.bones) bone.lowest = Vec3(1e9f), bone.highest = Vec3(-1e9f);
        std::vector<NodeTransform> rest;
        for (const ModelNode& node : m_model.nodes) rest.push_back(node.rest);
        // The rest pose counts as well, so a model without clips still has valid limits.
        widenLimits(rest);
        // Gives 17 samples, with both ends included: a clip of 2 seconds is looked at every 0.125
        // seconds.
        constexpr int Moments = 16;
        for (const ModelClip& clip : m_model.clips)
            for (int i = 0; i <= Moments; ++i) {
                // Begins at the rest pose each time, so that nothing carries over from the moment
                // before.
                std::vector<NodeTransform> pose = rest;
                clip.pose(clip.length * static_cast<float>(i) / Moments, pose);
                widenLimits(pose);
                if (i == Moments && clip.name.starts_with("Death")) addDeathPose(pose);
            }
    }

    std::vector<Quat> turnsOf(const std::vector<NodeTransform>& pose) const {
        std::vector<Quat> turns;
        for (size_t i = 0; i < pose.size(); ++i) {
            const int parent = m_model.nodes[i].parent;
            turns.push_back(parent < 0 ? pose[i].rotation : turns[static_cast<size_t>(parent)] * pose[i].rotation);
        }
        return turns;
    }

    // The bone must have a parent. Turns of nodes between the two bones are included, since both
    // are measured from the model's root.
    Vec3 bendOf(const RagdollBone& bone, const std::vector<Quat>& turns) const {
        const int parent = m_plan.bones[static_cast<size_t>(bone.parent)].node;
        return RagdollPlan::bend(turns[static_cast<size_t>(parent)], turns[static_cast<size_t>(bone.node)]);
    }

    // Adds one entry to every bone, so that an index into `deaths` means the same clip for all of
    // them. The inverse turns the model's downward direction into the node's space.
    void addDeathPose(const std::vector<NodeTransform>& pose) {
        if (m_plan.bones.empty()) return;
        const std::vector<Quat> turns = turnsOf(pose);
        for (RagdollBone& bone : m_plan.bones)
            bone.deaths.push_back({bone.parent < 0 ? Vec3(0) : bendOf(bone, turns),
                                   glm::inverse(turns[static_cast<size_t>(bone.node)]) * Vec3(0, -1, 0)});
    }

    void widenLimits(const std::vector<NodeTransform>& pose) {
        const std::vector<Quat> turns = turnsOf(pose);
        for (RagdollBone& bone : m_plan.bones) {
            if (bone.parent < 0) continue;
            const Vec3 bend = bendOf(bone, turns);
            bone.lowest = glm::min(bone.lowest, bend);
            bone.highest = glm::max(bone.highest, bend);
        }
    }

    const Model& m_model;
    RagdollPlan& m_plan;
};

}  // namespace

std::shared_ptr<const RagdollPlan> RagdollPlan::of(const std::shared_ptr<Model>& model) {
    struct Known {
        // Weak, so that the cache does not keep a model in memory. Its entry is dropped in the
        // next call after the model is gone, while ragdolls that hold the plan can go on using it.
        std::weak_ptr<Model> model;
        std::shared_ptr<const RagdollPlan> plan;
    };
    static std::vector<Known> s_known;
    std::erase_if(s_known, [](const Known& known) { return known.model.expired(); });
    for (const Known& known : s_known)
        if (known.model.lock() == model) return known.plan;
    auto plan = std::make_shared<RagdollPlan>();
    Planner(*model, *plan).plan();
    s_known.push_back({model, plan});
    return plan;
}

}  // namespace engine
