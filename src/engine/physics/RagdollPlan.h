#pragma once

// How a model falls: a capsule for each bone with a hit zone, and the limits of its joint.

#include <memory>
#include <vector>

#include "engine/model/Model.h"

namespace engine {

// A capsule, placed relative to a node.
struct RagdollLimb {
    Vec3 center{0};
    Quat rotation{1, 0, 0, 0};
    float radius = 0, height = 0;
};

// How a bone lies at the end of a "Death..." clip.
struct RagdollRest {
    Vec3 bend{0};   // angles to its parent, see RagdollPlan::bend()
    Vec3 below{0};  // direction to the ground in its node's space
};

struct RagdollBone : RagdollLimb {
    int node = 0;     // of the model
    int zone = 0;     // the node of its hit zone
    int parent = -1;  // index of the bone that it is joined to; parents come first
    std::vector<RagdollLimb> antlers;
    float mass = 0;
    Vec3 lowest{0}, highest{0};       // limits of the joint: radians about the axes of the parent's node
    std::vector<RagdollRest> deaths;  // one for each clip in which the animal dies
};

struct RagdollPlan {
    std::vector<RagdollBone> bones;

    // All objects with the same model share one plan.
    static std::shared_ptr<const RagdollPlan> of(const std::shared_ptr<Model>& model);
    // The angles between a bone and its parent, as Bullet's joints measure them.
    static Vec3 bend(const Quat& parent, const Quat& bone);
};

}  // namespace engine
