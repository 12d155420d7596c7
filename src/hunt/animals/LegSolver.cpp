/*
 * Solves a leg of two bones with the law of cosines. find stores the three nodes, and solve then
 * works in model coordinates: it sets the knee angle that gives the needed length, then swings the
 * leg at the hip towards the goal.
 */
#include "hunt/animals/LegSolver.h"

namespace archery {

bool LegSolver::find(const Model& model, int end) {
    // Passing -1 through lets a chain that is too short end in upper = -1 without an invalid
    // index.
    const auto parentOf = [&model](int node) { return node < 0 ? -1 : model.nodes[static_cast<size_t>(node)].parent; };
    foot = end;
    lower = parentOf(foot);
    upper = parentOf(lower);
    return upper >= 0;
}

static Quat rotationOf(const Mat4& place) {
    return glm::quat_cast(
        glm::mat3(glm::normalize(Vec3(place[0])), glm::normalize(Vec3(place[1])), glm::normalize(Vec3(place[2]))));
}

// Rotates a node by a rotation that is given in the model's coordinates.
static void turn(ModelView& view, int node, Quat by) {
    const int parent = view.model->nodes[static_cast<size_t>(node)].parent;
    const Quat outer = parent < 0 ? Quat(1, 0, 0, 0) : rotationOf(view.nodeMatrices()[static_cast<size_t>(parent)]);
    Quat& rotation = view.pose()[static_cast<size_t>(node)].rotation;
    // Conjugating with the parent's rotation turns a model-space rotation into one that fits the
    // node's local pose.
    rotation = glm::normalize(glm::conjugate(outer) * by * outer * rotation);
}

void LegSolver::solve(ModelView& view) const {
    const auto placeOf = [&view](int node) { return Vec3(view.nodeMatrices()[static_cast<size_t>(node)][3]); };
    const Vec3 hip = placeOf(upper), knee = placeOf(lower), end = placeOf(foot);
    const Vec3 goal = glm::mix(end, view.object().inverseTransformPoint(target), weight);
    const float thigh = glm::distance(hip, knee), shank = glm::distance(knee, end);
    if (glm::distance(goal, end) < 1e-4f || thigh < 1e-4f || shank < 1e-4f) return;

    // Keeps the triangle solvable: bones of 0.5 and 0.4 allow a reach from 0.101 to 0.8991.
    const float reach = glm::clamp(glm::distance(hip, goal), std::abs(thigh - shank) * 1.01f, (thigh + shank) * 0.999f);
    const Vec3 up = (hip - knee) / thigh, down = (end - knee) / shank;
    const auto angleOf = [](float cosine) { return std::acos(glm::clamp(cosine, -1.0f, 1.0f)); };
    // With both bones and the reach at 0.5 the cosine is 0.5, so the knee angle becomes 60
    // degrees.
    const float bent = angleOf((thigh * thigh + shank * shank - reach * reach) / (2 * thigh * shank));
    Vec3 axis = glm::cross(up, down);
    // A straight leg defines no plane, so it bends about the model's x axis.
    axis = glm::length(axis) < 1e-3f ? Vec3(1, 0, 0) : glm::normalize(axis);
    const Quat bend = glm::angleAxis(bent - angleOf(glm::dot(up, down)), axis);
    const Vec3 bentEnd = knee + bend * (end - knee);

    turn(view, lower, bend);
    turn(view, upper, Quat(glm::normalize(bentEnd - hip), glm::normalize(goal - hip)));
}

}  // namespace archery
