/*
 * Moves single feet of the real deer model with LegSolver and compares places in the world before
 * and after. Each attempt starts from the rest pose, so the results do not add up.
 */
#include <gtest/gtest.h>

#include "engine/object/World.h"
#include "hunt/animals/LegSolver.h"

using namespace archery;

namespace {

TEST(LegSolver, AFootGoesWhereItIsWantedAndTheRestStays) {
    World world;
    SceneObject* const deer = SceneObject::create("Deer");
    // Away from the origin and turned, so that a mix-up of world and model space would show.
    deer->setLocalPosition({5, 0, 3});
    deer->setLocalEulerAngles({0, 70, 0});
    deer->setActive(false);
    auto* const view = deer->addComponent<ModelView>();
    view->model = Model::parse(readFile(fs::path(SOURCE_DIR) / "content/bundles/deer/Deer.glb").value(), "Deer");
    deer->setActive(true);
    const auto placeOf = [&](int node) {
        return deer->transformPoint(Vec3(view->nodeMatrices()[static_cast<size_t>(node)][3]));
    };
    for (const char* name : {"foreleg_left", "hindleg_right"}) {
        LegSolver leg;
        ASSERT_TRUE(leg.find(*view->model, view->model->findNode(name)));
        const Vec3 hip = placeOf(leg.upper), foot = placeOf(leg.foot), knee = placeOf(leg.lower);
        const auto solve = [&](Vec3 by, float weight) {
            // solve() changes the pose of these two nodes. They go back to rest first, and
            // applyPose() brings the matrices up to date before and after.
            for (const int node : {leg.upper, leg.lower})
                view->pose()[static_cast<size_t>(node)] = view->model->nodes[static_cast<size_t>(node)].rest;
            view->applyPose();
            leg.target = foot + by;
            leg.weight = weight;
            leg.solve(*view);
            view->applyPose();
            EXPECT_EQ(placeOf(leg.upper), hip);
            return placeOf(leg.foot) - foot;
        };
        for (const Vec3 by : {Vec3(0, 0.1f, 0), Vec3(0.05f, 0.15f, -0.1f)}) {
            EXPECT_LT(glm::distance(solve(by, 1), by), 1e-3f) << name;
            // Looks at the pose left by the solve with full weight, so it must come before the one
            // with half weight.
            EXPECT_LT(glm::distance(placeOf(leg.lower), knee), 0.25f) << name;  // it bends to the same side
            EXPECT_LT(glm::distance(solve(by, 0.5f), by / 2.0f), 1e-3f) << name;
        }
        EXPECT_EQ(solve({0, 0.1f, 0}, 0), Vec3(0));
        // The leg cannot reach 5 down. The foot must still go that way and have a valid place.
        const Vec3 stretched = solve({0, -5, 0}, 1);  // out of reach
        EXPECT_LT(stretched.y, 0);
        EXPECT_FALSE(std::isnan(stretched.x));
    }
}

}  // namespace
