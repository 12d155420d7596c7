// The components of the developers' test scene.

#include <gtest/gtest.h>

#include "engine/app/Input.h"
#include "engine/base/Singleton.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIEventListener.h"
#include "engine/ui/UIRoot.h"
#include "hunt/testscene/TestArrowManager.h"
#include "hunt/testscene/TestJoystick.h"
#include "hunt/testscene/TestPlayer.h"

using namespace archery;

namespace {

class TestScene : public testing::Test {
protected:
    TestScene() {
        // Input is processed at the point where the frame asks for it, so a key injected before
        // world.frame is seen in that frame.
        world.onInput = [this] {
            input.beginFrame();
            UIEvents::Instance().process(input);
        };
        camera = SceneObject::create("Camera")->addComponent<Camera>();
    }
    // Singletons would carry their state into the next test. The world is a member and still
    // exists while this body runs.
    ~TestScene() override { destroySingletons(); }

    World world;
    Input input;
    Camera* camera;
};

TEST_F(TestScene, SpaceShootsAnArrowAndMarksItsPath) {
    SceneObject* const arrow = SceneObject::create("arrow");
    arrow->addComponent<ArrowObject>();
    auto* const manager = SceneObject::create("manager")->addComponent<TestArrowManager>();
    manager->m_objArrow = arrow;
    manager->m_TempParent = SceneObject::create("markers");
    manager->object().setPosition({0, 10, 0});
    const auto shoot = [&] {
        input.injectKey(Key::Space);
        world.frame(0.01);
    };
    world.frame(0.01);
    EXPECT_TRUE(manager->ListPos().empty());

    shoot();  // falls 0.03 from each of the 50 points to the next
    ASSERT_EQ(manager->ListPos().size(), 51u);
    // 50 steps of 0.4 lead 20 ahead, and 50 * 0.03 = 1.5 of drop leaves a height of 8.5. The start
    // is listed too, hence 51 points.
    EXPECT_LT(glm::distance(manager->ListPos().back(), Vec3(0, 8.5f, 20)), 0.001f);
    EXPECT_EQ(manager->m_TempParent->child(49)->name, "49_0");

    manager->m_Managerindex = 1;
    shoot();
    EXPECT_EQ(manager->m_TempParent->childCount(), 50);  // the old ones are gone
    EXPECT_LT(glm::distance(manager->ListPos()[1], Vec3(0, 10, 0.4f)), 0.001f);
    // Index 1 uses a curved path: the first step does not fall, and the other 49 count as 4.9 in
    // the square, a drop of about 1.44.
    EXPECT_LT(glm::distance(manager->ListPos().back(), Vec3(0, 10 - 0.06f * 4.9f * 4.9f, 20)), 0.001f);

    SceneObject* const wall = SceneObject::create("wall");
    wall->setPosition({0, 10, 5});
    wall->addComponent<CapsuleCollider>();
    shoot();
    // The start and 11 steps of 0.4 end at 4.4; the next point, 4.8, would be too close to the
    // wall at 5.
    EXPECT_EQ(manager->ListPos().size(), 12u);  // up to 4.4
    manager->startRoutine(manager->ArrowMoveCoroutine());
    for (int i = 0; i < 60; ++i) world.frame(0.01);
    const auto flying = world.findComponents<ArrowObject>();
    EXPECT_TRUE(std::ranges::all_of(flying, [](ArrowObject* a) { return a->object().position().z < 4.41f; }));

    // With no arrow to copy, the calculation has to return false for whatever CreateArrow hands
    // it.
    manager->m_objArrow = nullptr;
    EXPECT_FALSE(manager->CalculateArrowMove(manager->CreateArrow(Vec3(0)), Vec3(0, 0, 1)));
}

TEST_F(TestScene, TheStickPullsItsBaseAlongAndTurnsTheCamera) {
    auto* const stick = SceneObject::create("stick")->addComponent<TestJoystick>();
    UIRoot::setScreenSize({640, 1280});
    world.frame(0.01);
    UIEventListener& finger = UIEventListener::get(stick->object());
    finger.onPress(true);
    finger.onDrag({30, -20});
    // Vertical carries the sideways part of the drag and Horizontal the upright part.
    EXPECT_EQ(stick->Vertical(), 30);
    EXPECT_EQ(stick->Horizontal(), -20);
    world.frame(0.1);
    // The turn is drag * 0.1 seconds * 0.02, so 30 gives 0.06 around y, and -20 gives 0.04 around
    // x with its sign reversed.
    EXPECT_NEAR(camera->object().localEulerAngles().x, 0.04f, 1e-4f);
    EXPECT_NEAR(camera->object().localEulerAngles().y, 0.06f, 1e-4f);
    // Drags add up to {200, 0}, which is further than the stick reaches, so the clamped value
    // stops at 1.
    finger.onDrag({170, 20});
    EXPECT_NEAR(stick->VerticalClamp01(), 1, 1e-5f);
    finger.onPress(false);
    EXPECT_EQ(stick->Vertical(), 0);
}

TEST_F(TestScene, ArrowKeysWalkAsTheCameraLooks) {
    auto* const player = SceneObject::create("player")->addComponent<TestPlayer>();
    // The camera is tilted by 40 degrees, but walking stays level and at full length. Turned by 90
    // degrees, forward is +x and right is -z.
    camera->object().setLocalEulerAngles({40, 90, 0});
    input.injectKey(Key::Up);
    world.frame(0.01);
    world.frame(0.01);
    EXPECT_LT(glm::distance(player->InputVec(), Vec3(1, 0, 0)), 1e-5f);
    input.injectKeyUp(Key::Up);
    input.injectKey(Key::Right);
    world.frame(0.01);
    EXPECT_LT(glm::distance(player->InputVec(), Vec3(0, 0, -1)), 1e-5f);
}

}  // namespace
