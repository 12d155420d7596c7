#pragma once

// Bends one leg of a model's pose so that its foot comes to a place: the lower leg turns in the knee, in the
// plane in which it is bent already, and the whole leg in the hip.

#include "engine/model/ModelView.h"

namespace archery {

using namespace engine;

struct LegSolver {
    int upper = -1, lower = -1, foot = -1;  // nodes, from hip to foot
    Vec3 target{0};                         // in the world
    float weight = 1;                       // 0 leaves the leg as it is

    // The leg that ends in that node; false when there is none.
    bool find(const Model& model, int end);
    // Changes the pose; whoever has solved all legs calls poseChanged().
    void solve(ModelView& view) const;
};

}  // namespace archery
