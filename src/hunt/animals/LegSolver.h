#pragma once

// Bends one leg of a model so that its foot reaches a target: the knee bends in the plane in which it is already bent,
// and the whole leg turns at the hip.

#include "engine/model/ModelView.h"

namespace archery {

using namespace engine;

struct LegSolver {
    int upper = -1, lower = -1, foot = -1;  // nodes, from hip to foot
    Vec3 target{0};                         // in world coordinates
    float weight = 1;                       // 0 leaves the leg as it is

    // Finds the leg that ends in node `end`. False if there is none.
    bool find(const Model& model, int end);
    // Changes the pose. Call view.applyPose() after all legs have been solved.
    void solve(ModelView& view) const;
};

}  // namespace archery
