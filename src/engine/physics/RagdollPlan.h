#pragma once

// What falls when a model falls: a capsule for each bone with a hit zone, and how far its joint gives way.

#include <memory>
#include <vector>

#include "engine/model/Model.h"

namespace engine {

// A capsule, seen from a node.
struct RagdollLimb {
    Vec3 center{0};
    Quat rotation{1, 0, 0, 0};
    float radius = 0, height = 0;
};

// How a bone lies at the end of a clip.
struct RagdollRest {
    Vec3 bend{0};   // against its parent, as the limits count it
    Vec3 below{0};  // the direction to the ground, seen from its node
};

struct RagdollBone : RagdollLimb {
    int node = 0;     // of the model
    int zone = 0;     // the node of its hit zone
    int parent = -1;  // that it is tied to, among the bones; before its children
    std::vector<RagdollLimb> antlers;
    float mass = 0;
    Vec3 lowest{0}, highest{0};       // turns about the axes of the parent's node, in radians
    std::vector<RagdollRest> deaths;  // one for each clip in which the animal dies
};

struct RagdollPlan {
    std::vector<RagdollBone> bones;

    // All copies of a model share one.
    static std::shared_ptr<const RagdollPlan> of(const std::shared_ptr<Model>& model);
    // How far a bone is turned against its parent, as the limits count it.
    static Vec3 bend(const Quat& parent, const Quat& bone);
};

}  // namespace engine
