/*
 * Drives the hunting cameras through a round and checks where they stand, how they turn and how
 * far they zoom. The fixture instantiates the camera prototype, an archer with a figure, and an
 * object with SceneAir. Tests call beginShot or draw to bring the manager to a known step, start a
 * view, let time run and compare the main camera's pose and both fields of view. Many expected
 * values depend on the time that has passed, so the length of each run matters as much as the
 * order of the calls.
 */
#include "core/TimeHelper.h"
#include "engine/object/Layers.h"
#include "engine/physics/Collider.h"
#include "engine/scene/SceneAir.h"
#include "game/hunt/animals/HerdFixture.h"
#include "hunt/TempInfoManager.h"
#include "hunt/camera/CameraManager.h"
#include "hunt/scenery/CameraResolution.h"

using namespace archery;
using ShotSteps = CommonDefine::ShotSteps;
using State = CommonDefine::GameCameraState;

namespace {

// The camera is above the archer's shoulder and looks down to the animals.
constexpr Vec3 BehindTheArcher{0.4f, 1.8f + 0.2f * 10 / 20, -1.8f};
// Degrees, positive when looking down. The eye's height depends on the pitch: at 10 it is 1.8 +
// 0.2 * 10 / 20 = 1.9.
constexpr float RestingPitch = 10;

class CameraManagerTest : public HerdTest {
protected:
    CameraManagerTest() {
        SceneObject::instantiate(*world.prototype("Hunt/Cameras"))->setActive(true);
        SceneObject* object = SceneObject::create("archer");
        archer = object->addComponent<ArcherPlayer>();
        archer->m_trShapeParent = SceneObject::create("figure", object);
        // The main camera depends on this object: when the first test switches it off,
        // Camera::main() is expected to be null.
        land = SceneObject::create("air");
        land->addComponent<SceneAir>();
        cameras = CameraManager::Instance();
    }

    // Begins the archer's next shot, seen from behind.
    void beginShot() {
        cameras->StartRoundView(archer);
        // The move behind the archer is still under way after 0.4 s and over after 0.6 s. The shot
        // begins only once the camera has arrived.
        run(0.6);
        cameras->NextPlayRound(archer, true);
        cameras->m_ActiveCamera = true;
    }
    void draw() {
        beginShot();
        cameras->SetShotStep(ShotSteps::Ready, true);
        // Long enough for the zoom to end: from here on the fields of view are 60 and 35, which
        // the tests that call draw rely on.
        run(0.8);
    }
    // x is the main camera, y the one that shows the archer, so a single comparison covers both.
    Vec2 fov() const { return {cameras->m_Camera->fieldOfView, cameras->m_PlayerCamera->fieldOfView}; }
    SceneObject& eye() const { return cameras->m_Camera->object(); }
    // Brings the angle into the range from -180 to 180, so that 345 reads as -15 and can be
    // compared with the upper limit.
    float pitch() const { return std::remainder(toEuler(eye().rotation()).x, 360.0f); }

    ArcherPlayer* archer;
    SceneObject* land;
    CameraManager* cameras;
};

void expectNear(Vec3 value, Vec3 expected, float tolerance = 0.001f) {
    EXPECT_LT(glm::distance(value, expected), tolerance) << value.x << " " << value.y << " " << value.z << ", not "
                                                         << expected.x << " " << expected.y << " " << expected.z;
}

}  // namespace

TEST_F(CameraManagerTest, TwoCamerasShowLandAndArcherOnlyWhenNeeded) {
    const uint32_t archerLayer = layerMask("Player"), standLayer = layerMask("Stand");
    run(0.1);
    EXPECT_FALSE(Camera::main()) << "there is nothing to show yet";
    cameras->StartRoundView(archer);
    run(0.1);
    EXPECT_EQ(Camera::main(), cameras->MainCamera());
    EXPECT_EQ(cameras->m_Camera->cullingMask, ~(archerLayer | standLayer));
    // The camera that comes last by depth shows the archer alone, while the main camera leaves out
    // both the archer and the stand.
    EXPECT_EQ(Camera::allByDepth().back()->cullingMask, archerLayer);

    cameras->StartLobbyView(archer->m_trShapeParent.get());
    run(0.1);
    // In the lobby one camera is enough: it shows all layers but the stand, the archer's included.
    EXPECT_EQ(Camera::allByDepth().size(), 1);
    EXPECT_EQ(Camera::main()->cullingMask, ~standLayer);
    expectNear(eye().position(), {0, 1.45f, -2.5f});
    land->setActive(false);
    run(0.1);
    EXPECT_FALSE(Camera::main());
    EXPECT_TRUE(cameras->MainCamera()) << "still needed to convert positions to the screen";
}

TEST_F(CameraManagerTest, GoesBehindTheArcherAndCloserWhileTheBowIsDrawn) {
    cameras->StartRoundView(archer);
    run(0.4);
    EXPECT_TRUE(cameras->IsCameraViewMove());
    run(0.2);
    EXPECT_FALSE(cameras->IsCameraViewMove());
    expectNear(eye().position(), BehindTheArcher);
    EXPECT_EQ(fov(), Vec2(80, 70));

    cameras->NextPlayRound(archer, true);
    cameras->m_ActiveCamera = true;
    cameras->SetShotStep(ShotSteps::Ready, true);
    // Partway from 80 to 60. A zoom that jumped at once or had not begun would fall outside 65 to
    // 75.
    run(0.35);
    EXPECT_GT(fov().x, 65);
    EXPECT_LT(fov().x, 75);
    run(0.45);
    EXPECT_EQ(fov(), Vec2(60, 35));
    EXPECT_FALSE(cameras->IsCameraViewMove());

    cameras->SetShotStep(ShotSteps::Shot, true);
    cameras->StartCameraShotView(false);
    run(0.1);
    EXPECT_TRUE(cameras->WaitAnimation());
    run(1);
    EXPECT_FALSE(cameras->WaitAnimation()) << "otherwise the shot never ends";
    // Ready follows Shot directly, without None in between, and no frame passes before the check.
    // The player camera then takes 60 instead of the 35 of a normal draw.
    cameras->SetShotStep(ShotSteps::Ready, true);
    EXPECT_EQ(fov(), Vec2(60, 60)) << "drawn again without the view from behind";
}

TEST_F(CameraManagerTest, TheResultLooksStraightAheadPastTheArcher) {
    // The fixture has made an archer, but the manager is not told of him until draw calls
    // StartRoundView. The request has to be ignored until then.
    cameras->StartResultView();
    EXPECT_NE(cameras->CameraState(), State::Result) << "there is no archer yet";
    archer->object().setPosition({10, 0, 5});
    draw();
    cameras->StartResultView();
    run(0.5);
    // Relative to the archer at (10, 0, 5) this is (0.37, 1.55, -2.88): a little to the right and
    // behind him. He stands away from the origin so that a view that forgot his position would be
    // noticed.
    expectNear(eye().position(), {10.37f, 1.55f, 2.12f});
    expectNear(eye().forward(), {0, 0, 1});
    EXPECT_EQ(fov(), Vec2(65));
}

TEST_F(CameraManagerTest, MovesWithoutDurationFinishAtOnce) {
    auto& times = *TempInfoManager::Instance();
    // With all four durations at zero, no frame runs between SetShotStep and the checks, so the
    // move has to reach its end inside the call itself.
    times.ZoomInMainCamTime = times.ZoomInPlayerCamTime = times.ZoomOutTIme = times.DuplicationZoomInOutTime = 0;
    beginShot();
    cameras->SetShotStep(ShotSteps::Ready, true);
    EXPECT_EQ(fov(), Vec2(60, 35));
    cameras->SetShotStep(ShotSteps::None, true);
    EXPECT_EQ(fov(), Vec2(80, 70));
    expectNear(eye().position(), BehindTheArcher);
}

TEST_F(CameraManagerTest, ADragLooksUpAndDownWithinItsLimits) {
    draw();
    EXPECT_NEAR(pitch(), RestingPitch, 0.01f);
    cameras->SetCameraRotation(-8);
    world.frame(Frame);
    EXPECT_NEAR(pitch(), RestingPitch - 8, 0.5f) << "in the very next frame";
    // Far beyond both limits. The pitch stops at 20 downwards and at -15 upwards. The eye rises to
    // 1.8 + 0.2 * 20 / 20 = 2 at the first limit, and stands at 1.8 at the second rather than
    // sinking below it.
    cameras->SetCameraRotation(100);
    run(1);
    EXPECT_NEAR(pitch(), 20, 0.01f);
    EXPECT_NEAR(eye().position().y, 2, 0.01f) << "over the archer's shoulder";
    cameras->SetCameraRotation(-100);
    run(1);
    EXPECT_NEAR(pitch(), -15, 0.01f);
    EXPECT_NEAR(eye().position().y, 1.8f, 0.01f);
}

TEST_F(CameraManagerTest, ComesCloserToTheAnimalInTheAim) {
    begin(1, {Deer});
    struct {
        float distance, fov, rate;
    } const cases[] = {{20, 40, 0.68f}, {75, 25, 0.44f}, {200, 10, 0.2f}};
    for (const auto& expected : cases) {
        draw();
        // Put exactly on the line of sight, so that CheckAnimalAim finds this animal whatever the
        // pose of the camera after draw.
        animals[0]->object().setPosition(eye().position() + eye().forward() * expected.distance);
        Vec3 point;
        manager().CheckAnimalAim(point);
        ASSERT_EQ(manager().AimAnimal(), animals[0]) << expected.distance;
        run(4.2);
        EXPECT_NEAR(fov().x, expected.fov, 0.2f);
        EXPECT_EQ(fov().y, 20);
        EXPECT_NEAR(cameras->DuplicationMoveRate(), expected.rate, 0.01f);
        // Losing the animal has to undo both the zoom and the slower movement, otherwise the next
        // distance would start from the wrong state.
        manager().ClearAimAnimals(true);
        run(4.2);
        EXPECT_EQ(fov(), Vec2(60, 35));
        EXPECT_EQ(cameras->DuplicationMoveRate(), 1);
    }
}

TEST_F(CameraManagerTest, RidesWithAKillingArrowAndCirclesRoundItsHit) {
    draw();
    SceneObject *arrow = SceneObject::create("arrow"), *deer = SceneObject::create("deer");
    deer->setPosition({0, 0, 40});
    const Vec3 hit(0.2f, 1, 39.8f);
    // Once with a short move towards the hit and once with none, since a duration of zero must not
    // spoil the pose that the next view takes over.
    for (const float playTime : {0.1f, 0.0f}) {
        arrow->setPosition({0, 1.5f, 0});
        cameras->StartCameraShotView(true);
        cameras->StartCameraArrowFlyView(arrow, deer, true, true);
        for (int i = 0; i < 5; ++i) {
            arrow->setPosition({0, 1.5f, 6.0f * static_cast<float>(i)});
            // Called after the arrow has moved and before the frame. The arrow covers 6 units per
            // step, so a camera that lagged one step behind would be farther away than the 2.5
            // allowed.
            cameras->UpdateArrowFly();
            world.frame(Frame);
            EXPECT_LT(glm::distance(eye().position(), arrow->position()), 2.5f);
        }
        cameras->StartCameraHitInterpolationView(playTime, hit);
        run(0.3);
        const Vec3 place = eye().position();
        const Quat turn = eye().rotation();
        EXPECT_EQ(cameras->CameraState(), State::ArrowFly);
        cameras->StartCameraArrowFinish(hit);
        // No time passes in this frame, so a difference from the pose before can only come from
        // the change of view and not from the circling.
        world.frame(0);
        expectNear(eye().position(), place, 0.05f);
        // The absolute value is needed because a quaternion and its negative are the same
        // rotation. A product of 0.9999 allows a turn of about 1.6 degrees.
        EXPECT_GT(std::abs(glm::dot(eye().rotation(), turn)), 0.9999f) << "no jerk between the two";
        const Vec3 seen = cameras->m_Camera->worldToViewportPoint(hit);
        EXPECT_NEAR(seen.x, 0.5f, 0.2f);
        EXPECT_NEAR(seen.y, 0.5f, 0.2f);
        EXPECT_TRUE(cameras->WaitAnimation());
        // The circling ends within this time, and the camera must have left its first place by
        // then.
        run(5);
        EXPECT_FALSE(cameras->WaitAnimation());
        EXPECT_GT(glm::distance(eye().position(), place), 1.0f);
    }
}

TEST_F(CameraManagerTest, AHitThatDoesNotKillIsSeenFromWhereItWasShot) {
    draw();
    const Vec3 place = eye().position();
    cameras->StartCameraShotView(false);
    // The land serves as both arrow and target: for a hit that does not kill, the camera has to
    // stay where it is, wherever they are.
    cameras->StartCameraArrowFlyView(land, land, false, true);
    run(1);
    expectNear(eye().position(), place);
    EXPECT_EQ(fov(), Vec2(60, 35));

    cameras->StartFakeLastShot(3);
    // The wait asked for is 3 s: still on at 2.9 and over at 3.1.
    run(2.9);
    EXPECT_TRUE(cameras->WaitAnimation());
    run(0.2);
    EXPECT_FALSE(cameras->WaitAnimation());
}

// The camera keeps the zoom of the aim. The next draw begins with it, unless the player waits or turns away.
TEST_F(CameraManagerTest, AfterAHitTheAnimalIsWatchedForAMoment) {
    draw();
    const auto hit = [this] {
        // Sets the zoom of an aim directly, so that each call of hit starts from 25, whatever the
        // step before has left.
        cameras->m_Camera->fieldOfView = cameras->m_PlayerCamera->fieldOfView = 25;
        cameras->StartCameraShotView(false);
        cameras->StartCameraArrowFlyView(land, land, false, true);
        run(0.5);
        // Has to come before the step None, which otherwise leads back to 80 and 70, as the test
        // without durations shows.
        cameras->SeeHit();
        cameras->SetShotStep(ShotSteps::None, true);
        run(0.4);
        EXPECT_EQ(fov(), Vec2(25));
        EXPECT_FALSE(cameras->IsCameraViewMove()) << "the next draw need not wait";
    };
    hit();
    cameras->SetShotStep(ShotSteps::Ready, true);
    world.frame(Frame);
    // The draw heads for 60, but after a single frame it must still be close to the 25 it started
    // from.
    EXPECT_LT(fov().x, 30) << "no jump";
    run(0.8);
    hit();
    run(1);
    EXPECT_EQ(fov(), Vec2(80, 70));
    cameras->SetShotStep(ShotSteps::Ready, true);
    run(0.8);
    hit();
    // Ends the watching early: 0.6 s later the camera is back at its wide view, without the wait
    // of the case before.
    cameras->IsImmediatelyZoomOutView = true;
    run(0.6);
    EXPECT_EQ(fov(), Vec2(80, 70));
}

TEST_F(CameraManagerTest, AfterAKillHighGroundLiftsTheCamera) {
    SceneObject* ground = SceneObject::create("ground");
    ground->setLayer(layerNumber(CommonDefine::Layer_GroundObject));
    auto* ball = ground->addComponent<CapsuleCollider>();
    ball->radius = 50;
    // A height of twice the radius leaves no straight part, so the capsule is a ball whose top
    // lies 50 above its centre.
    ball->height = 100;
    ball->refresh();
    SceneObject* deer = SceneObject::create("deer");
    // As heights: ground at 2 lifts the manager's object to 3.5, while ground at 1.4 leaves it at
    // 0, level with the deer.
    for (const auto& [above, expected] : {std::pair(2.0f, 1.5f), std::pair(1.4f, -1.4f)}) {
        ground->setPosition({0, above - 50, 0});  // its top lies that far above the deer
        cameras->StartRealTimeLastShot(deer->position(), deer);
        EXPECT_NEAR(cameras->object().position().y - above, expected, 0.01f);
    }
}

TEST_F(CameraManagerTest, AfterAKillTheCameraComesCloserToSmallAnimals) {
    begin(1, {Rabbit, Moose});
    beginShot();
    for (const Ref<Animal>& animal : animals) {
        cameras->StartRealTimeLastShot(animal->HeadPos(), &animal->object());
        run(0.1);
        const ModelView::Sphere body = animal->object().getComponent<ModelView>()->bounds();
        const float side = std::tan(glm::radians(fov().x / 2)) * Camera::s_screenAspect;
        // The radius of the body divided by half the width that the screen covers at its distance.
        // At 1.9 the bounding sphere is nearly twice as wide as the screen, and the same range has
        // to hold for the rabbit and the moose.
        const float filled = body.radius / (side * glm::distance(eye().position(), body.center));
        EXPECT_NEAR(filled, 1.9f, 0.4f) << animal->object().name;

        run(5);
        const Vec3 place = eye().position();
        cameras->EndGame();
        run(0.1);
        expectNear(eye().position(), place);  // while the result page fades in
    }
}

TEST_F(CameraManagerTest, AfterAKillTheCameraAvoidsObstacles) {
    SceneObject *deer = SceneObject::create("deer"), *bush = SceneObject::create("bush");
    deer->setPosition({0, 0, 40});
    cameras->NextPlayRound(archer, true);
    const auto eyeAfterKill = [&] {
        cameras->StartRealTimeLastShot(deer->position(), deer);
        run(0.5);
        return eye().position();
    };
    // The place with nothing in the way, for comparison. The bush gets its collider only
    // afterwards.
    const Vec3 open = eyeAfterKill();
    bush->setLayer(layerNumber(CommonDefine::Layer_Leaf));
    bush->addComponent<CapsuleCollider>()->refresh();
    for (const float share : {1.0f, 0.15f}) {  // where the camera was, and close beside the animal
        // A share of 1 puts the bush where the camera stood, and 0.15 puts it 15 percent of the
        // way from the deer to there. In both cases the camera has to move elsewhere without
        // coming too close to the deer.
        bush->setPosition(glm::mix(deer->position(), open, share));
        EXPECT_GT(glm::distance(eyeAfterKill(), open), 1) << share;
        EXPECT_GT(glm::distance(eye().position(), deer->position()), 3) << share;
    }
}

TEST_F(CameraManagerTest, AStaticCameraAdaptsToTheScreensAspectRatio) {
    using Option = CameraResolution::CameraOption;
    struct {
        Option option;
        float tallness, fov;
        Vec3 place;
    } const cases[] = {
        {Option::CENTER, 2, 80, {0, 0, 0}},    {Option::UP, 2, 80, {0, -6, 0}},
        {Option::DOWN, 2, 80, {0, 6, 0}},      {Option::LEFT, 2, 80, {-4, 0, 0}},
        {Option::RIGHT, 2, 80, {4, 0, 0}},     {Option::WIDTH_BASE_UP, 1.5f, 60, {0, 0, 0}},
        {Option::CENTER, 1.2f, 60, {0, 0, 0}}, {Option::WIDTH_BASE_CENTER, 1.2f, 48, {0, 0, 0}},
    };
    const float before = Camera::s_screenAspect;
    for (const auto& expected : cases) {
        Camera::s_screenAspect = 9.0f / 16;
        SceneObject* object = SceneObject::create("still");
        // Kept inactive until the option is set, so that CameraResolution finds the right one when
        // it becomes active.
        object->setActive(false);
        auto* camera = object->addComponent<Camera>();
        object->addComponent<CameraResolution>()->cameraOption = expected.option;
        object->setActive(true);
        // The screen changes twice before it gets its final shape, once to an aspect of 0. The
        // result may depend only on the last value, so neither step may add up or leave an invalid
        // field of view.
        for (const float aspect : {9.0f / 21, 0.0f, 1 / expected.tallness}) {
            Camera::s_screenAspect = aspect;
            world.frame(Frame);
        }
        EXPECT_NEAR(camera->fieldOfView, expected.fov, 0.01f);
        expectNear(object->position(), expected.place);
        object->destroyNow();
    }
    // The aspect is static and shared with the other tests, so it has to be put back.
    Camera::s_screenAspect = before;
}
