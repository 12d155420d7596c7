/*
 * Parses real model files from the content folder and checks the result, both as plain data and on
 * a live scene object. One test measures a single model closely, another parses each .glb file and
 * then many damaged copies of one of them. The last test gives a model to a view component,
 * changes its pose and sees whether the scene objects on the nodes follow.
 */
#include <gtest/gtest.h>

#include <cstring>
#include <random>

#include "engine/model/ModelView.h"
#include "engine/object/World.h"

using namespace engine;

namespace {

const fs::path Content = fs::path(SOURCE_DIR) / "content";

std::string bytesOf(const char* file) {
    return readFile(Content / file).value();
}

TEST(Model, TheDeerLoadsWithTheRightSizeOrientationAndClips) {
    const auto deer = Model::parse(bytesOf("bundles/deer/Deer.glb"), "Deer");
    // A negative index would turn into a huge one in the cast, so at() throws instead of reading
    // outside the vector.
    const ModelNode& body = deer->nodes.at(static_cast<size_t>(deer->findNode("body")));
    const ModelMesh& skin = deer->meshes.at(static_cast<size_t>(body.mesh));
    EXPECT_TRUE(skin.isSkinned);
    EXPECT_EQ(skin.material, "lit");
    float low = 1e9f, high = -1e9f;
    for (const ModelVertex& corner : skin.vertices) {
        low = std::min(low, corner.position.y);
        high = std::max(high, corner.position.y);
    }
    EXPECT_NEAR(low, 0, 0.02f);  // it stands on the ground
    EXPECT_GT(high, 1.5f);
    // Faces look outwards: most of the back's upper half points up.
    int up = 0, all = 0;
    // Looks at a strip 10 cm wide along the middle. If no corner lay in it, 0 > 0 would fail the
    // check below as well.
    for (const ModelVertex& corner : skin.vertices)
        if (corner.position.y > 1.0f && std::abs(corner.position.x) < 0.05f && corner.position.z < 0)
            ++all, up += corner.normal[1] > 0;
    EXPECT_GT(up * 2, all);
    // Its left side has negative x, because x points to the right in the game.
    EXPECT_LT(deer->nodes.at(static_cast<size_t>(deer->findNode("shoulder_left"))).rest.position.x, 0);

    const ModelClip* walk = deer->findClip("Walk");
    ASSERT_TRUE(walk);
    EXPECT_TRUE(walk->loop);
    EXPECT_NEAR(walk->speed, 0.877f, 0.001f);
}

TEST(Model, EveryShippedModelLoadsAndNoBrokenOneDoesHarm) {
    int count = 0;
    for (const auto& entry : fs::recursive_directory_iterator(Content)) {
        if (entry.path().extension() != ".glb") continue;
        EXPECT_NO_THROW(Model::parse(readFile(entry.path()).value(), entry.path())) << entry.path();
        ++count;
    }
    // Without a lower bound the test would also pass on an empty folder.
    EXPECT_GE(count, 46);

    const std::string whole = bytesOf("resources/Character/Bow/BowLeaf_arrow.glb");
    // The fixed seed damages the same bytes in every run, so a failure can be repeated.
    std::mt19937 chance(7);
    int refused = 0;
    for (int i = 0; i < 1500; ++i) {
        std::string bytes = whole;
        // Every tenth copy is cut short first, possibly to nothing; the loop below then skips it,
        // because a remainder by zero is undefined.
        if (i % 10 == 0) bytes.resize(chance() % bytes.size());
        for (int k = 0; k < 4 && !bytes.empty(); ++k) bytes[chance() % bytes.size()] = static_cast<char>(chance());
        try {
            Model::parse(bytes, "broken");
        } catch (const std::exception&) {
            ++refused;
        }
    }
    EXPECT_GT(refused, 100);

    // Puts a huge but finite number in place of each four bytes in turn. Parsing may succeed or
    // throw; it just must not crash.
    for (size_t at = 0; at + sizeof(float) <= whole.size(); at += sizeof(float)) {
        std::string bytes = whole;
        constexpr float farOff = 1e30f;
        std::memcpy(&bytes[at], &farOff, sizeof farOff);
        try {
            Model::parse(bytes, "out of range");
        } catch (const std::exception&) {
        }
    }
}

TEST(ModelView, ObjectsOnBonesMoveWithThem) {
    World world;
    SceneObject* deer = SceneObject::create("deer");
    // While the object is off, the view isn't woken, so it has its model by the time it is.
    deer->setActive(false);
    ModelView* view = deer->addComponent<ModelView>();
    view->model = Model::parse(bytesOf("bundles/deer/Deer.glb"), "Deer");
    deer->setActive(true);
    SceneObject* head = view->nodeObject("Hit_head");
    ASSERT_TRUE(head);
    EXPECT_EQ(head->tag, "Head");
    ASSERT_TRUE(deer->find("foreleg_left"));
    EXPECT_FALSE(deer->find("spine"));

    const Vec3 before = head->position();
    // Changing the pose moves nothing until applyPose. Only the hips are raised, and the head must
    // rise with them by the same metre.
    view->pose().at(static_cast<size_t>(view->model->findNode("hips"))).position.y += 1;
    view->applyPose();
    EXPECT_NEAR(head->position().y, before.y + 1, 1e-4f);

    // A copy has its own objects for the model's nodes.
    SceneObject* copy = SceneObject::instantiate(*deer);
    EXPECT_EQ(copy->childCount(), deer->childCount());
    EXPECT_EQ(copy->getComponent<ModelView>()->nodeObject("Heart")->parent(), copy);
}

}  // namespace
