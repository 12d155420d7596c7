/*
 * Checks that inverse kinematics lifts an animal's feet out of the ground. The fixture builds a
 * flat ground mesh slightly above the origin and a deer that plays a single standing clip at the
 * origin. raised() compares a foot's height with the correction on and off, so the tests measure
 * the correction alone, not the pose of the clip.
 */
#include <gtest/gtest.h>

#include "core/CommonDefine.h"
#include "engine/object/Layers.h"
#include "engine/object/World.h"
#include "engine/physics/Collider.h"
#include "hunt/animals/AnimalIK.h"

using namespace archery;

namespace {

constexpr float GroundHeight = 0.06f;

// A deer that stands still, six centimetres deep in the ground.
class AnimalIKTest : public testing::Test {
protected:
    AnimalIKTest() {
        CommonDefine::Initialize();
        auto plane = std::make_shared<Model>();
        ModelMesh& mesh = plane->meshes.emplace_back();
        // Two triangles that form a square of 18 by 18 metres around the deer, level at
        // GroundHeight.
        for (const Vec2 at : {Vec2(-9, -9), Vec2(-9, 9), Vec2(9, 9), Vec2(-9, -9), Vec2(9, 9), Vec2(9, -9)})
            mesh.vertices.push_back({.position = {at.x, GroundHeight, at.y}});
        SceneObject* const ground = SceneObject::create("Ground");
        // Inactive until the collider has its mesh, so that it enters the world complete. The deer
        // below is put together in the same way.
        ground->setActive(false);
        ground->setLayer(layerNumber("GroundObject"));
        auto* const collider = ground->addComponent<MeshCollider>();
        collider->model = plane;
        collider->isConvex = false;
        ground->setActive(true);

        SceneObject* const deer = SceneObject::create("Deer");
        deer->setActive(false);
        view = deer->addComponent<ModelView>();
        view->model = Model::parse(readFile(fs::path(SOURCE_DIR) / "content/bundles/deer/Deer.glb").value(), "Deer");
        deer->addComponent<Animator>()->controller = AnimatorController::parse(
            R"({"layers": [{"name": "Base", "start": "Stand", "states": [{"name": "Stand", "clip": "Idle1"}]}]})");
        ik = deer->addComponent<AnimalIK>();
        deer->setActive(true);
    }

    // How much higher a foot is than in the animation clip alone.
    float raised(const char* name) {
        const auto height = [&] {
            // A frame of zero length updates the pose without moving the clip on, so both
            // measurements see the same moment of the animation.
            world.frame(0);
            // Column 3 of a node's matrix holds its position.
            return view->nodeMatrices()[static_cast<size_t>(view->model->findNode(name))][3].y;
        };
        const float solved = height();
        ik->setEnabled(false);
        const float plain = height();
        ik->setEnabled(true);
        return solved - plain;
    }

    World world;
    ModelView* view = nullptr;
    AnimalIK* ik = nullptr;
};

TEST_F(AnimalIKTest, SunkFeetComeUpToTheGround) {
    ASSERT_EQ(ik->listIKData.size(), 4u);
    for (const char* foot : {"foreleg_left", "foreleg_right", "hindleg_left", "hindleg_right"})
        EXPECT_NEAR(raised(foot), GroundHeight, 0.01f) << foot;
    ik->SetEnable(false);
    EXPECT_EQ(raised("foreleg_left"), 0);
    ik->SetEnable(true);
    // At 0.1 the feet are above the ground at 0.06. The correction only lifts sunk feet and must
    // not pull these down.
    view->object().setLocalPosition({0, 0.1f, 0});
    EXPECT_NEAR(raised("foreleg_left"), 0, 1e-4f);
}

TEST_F(AnimalIKTest, AnAnimationClipCanTurnOffIKForALeg) {
    const auto maskWith = [&](float weight) {
        // The mask is found by clip name, then by leg. Its curve has a single key at time 0, so
        // the weight is constant.
        ik->listAniIKMask = {{"Idle1", {{AnimalRunStep::Foreleg_Left, {"", {{0, weight}}}}}}};
    };
    // A weight of 0.85 switches the leg off completely instead of lifting it by 85 percent, while
    // 0.95 scales the lift: 0.06 * 0.95 = 0.057. Legs without a mask keep the full lift.
    maskWith(0.85f);
    EXPECT_EQ(raised("foreleg_left"), 0);
    EXPECT_NEAR(raised("hindleg_left"), GroundHeight, 0.01f);
    maskWith(0.95f);
    EXPECT_NEAR(raised("foreleg_left"), GroundHeight * 0.95f, 0.01f);
}

}  // namespace
