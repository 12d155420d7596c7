/*
 * Follows a shot from letting go of the string to its end: the path of the arrow, what it hits,
 * the damage, the cameras and the slow motion. Shots are driven by step events. None and Ready
 * prepare one, Shot fixes its path, hit and damage, and ArrowFly sends the arrow off, after which
 * the damage falls due and IsShotEndCheck turns true. Player, settings and camera are reached
 * through singletons, so beginHunt has to set them up before release can shoot.
 */
#include "core/SharedRandom.h"
#include "engine/model/ModelView.h"
#include "engine/object/Layers.h"
#include "engine/physics/Solid.h"
#include "game/hunt/animals/HerdFixture.h"
#include "hunt/TempInfoManager.h"
#include "hunt/camera/CameraManager.h"

using namespace archery;

// An archer and a deer high above the ground, where nothing else is in the way. The deer stands sideways to the archer.
class PlayerShotsTest : public HerdTest {
protected:
    using Steps = CommonDefine::ShotSteps;
    static constexpr Vec3 Bow{0, 300, 0};
    static constexpr float Distance = 30;

    static PlayerManager& player() { return *PlayerManager::Instance(); }
    static TempInfoManager& values() { return *TempInfoManager::Instance(); }
    static void step(Steps step) { EventManager::ExcuteEvent_ShotStep(step, true); }

    // The deer is listed first, so it is animals[0]. Equal damage limits, such as 20 and 20, take
    // the random spread out of the damage.
    void beginHunt(int hp, int minDamage = 10, int maxDamage = 50) {
        begin(1, {Deer, Rabbit}, hp);
        deer = animals[0].get();
        const auto bow = std::make_shared<BowEquipment>();
        bow->Init(
            std::make_shared<CBowInfo>(CBowInfo{.BowID = 101,
                                                .Level = 1,
                                                .Rank = 1,
                                                .IsAttached = true,
                                                .StatInfo = std::make_shared<CBowInfo::CStatInfo>(CBowInfo::CStatInfo{
                                                    .MinDamage = minDamage, .MaxDamage = maxDamage, .Range = 1000})}));
        player().RegisterPlayer({.PID = 1}, {{CommonDefine::EquipTypes::Bow, {bow}}});
        player().InitEvent();
        player().SetRemainTime(60);
        player().OnDamage.add(&player(), [this](Animal*, int32_t, bool) { ++damages; });
        player().OnLastShot.add(&player(), [this] { ++lastShots; });
        camera = SceneObject::create("camera");
        // Shots go where this camera looks, so a test aims by turning it, and without any camera
        // there is no shot.
        CameraManager::Instance()->m_Camera = camera->addComponent<Camera>();
    }

    // The centre is given in the collider's own space and has to pass through the object's
    // transform to follow an animal that was moved or turned.
    static Vec3 middle(const Collider& zone) { return zone.object().transformPoint(zone.solid()->shape->center); }
    MeshCollider* zone(std::string_view tag) const {
        for (MeshCollider* zone : deer->object().getComponentsInChildren<MeshCollider>())
            if (zone->object().tag == tag) return zone;
        // Callers use the result at once, so a missing zone throws instead of returning null.
        throw std::runtime_error("no such zone");
    }

    // Shoots an arrow at the deer, or far above it.
    void release(bool isHit) {
        // The deer is placed and turned before the camera aims, because the position of its chest
        // depends on both. A miss points 45 degrees upwards.
        player().m_MyCharacter->object().setPosition(Bow);
        deer->object().setPosition(Bow + Vec3(0, 0, Distance));
        deer->object().setRotation(fromEuler({0, 90, 0}));
        camera->setPosition(Bow);
        camera->lookAt(isHit ? middle(*zone("Chest")) : Bow + Vec3(0, 100, 100));
        // Passing through None first lets release follow an earlier shot in the same test.
        // Afterwards the arrow still lies on the bow until the caller raises ArrowFly.
        step(Steps::None);
        player().NextPlayerSetting();
        step(Steps::Ready);
        step(Steps::Shot);
    }
    // Runs until the shot has ended. Returns how many seconds this took.
    double finishShot() {
        const double start = world.clock().time;
        // Gives up after 10 seconds, so a shot that never ends yields a long time here instead of
        // hanging the test.
        runUntil(10, [] { return player().IsShotEndCheck(); });
        return world.clock().time - start;
    }

    Animal* deer = nullptr;
    SceneObject* camera = nullptr;
    // Counted rather than flagged, so that a shot reported twice is noticed.
    int damages = 0, lastShots = 0;
};

TEST_F(PlayerShotsTest, AnArrowDropsMoreAndMore) {
    auto* arrow = SceneObject::create("arrow")->addComponent<ArrowObject>();
    ArrowHit hit;
    const ArrowPath path = ArrowPath::Calculate(*arrow, Vec3(0), {0, 0, 1}, hit);
    ASSERT_EQ(path.points.size(), 101);
    // A path point is where the arrow's origin is, and its tip lies FrontOffset further along the
    // flight. The direction comes from the point before, so i must be at least 1.
    const auto tip = [&](size_t i) {
        return path.points[i] + glm::normalize(path.points[i] - path.points[i - 1]) * arrow->FrontOffset();
    };
    // The drop grows with the square of the steps after the first: 0.00015 * 50 * 50 = 0.375 at
    // point 51 and 0.00015 * 99 * 99 = 1.47015 at point 100.
    EXPECT_NEAR(tip(1).y, 0, 1e-5);
    EXPECT_NEAR(tip(2).y, -0.00015, 1e-5);
    EXPECT_NEAR(tip(51).y, -0.375, 1e-3);
    EXPECT_NEAR(tip(100).y, -1.47015, 1e-3);
    EXPECT_NEAR(tip(100).z, 600, 0.01);
    // A time beyond the end of the flight gives the last point.
    EXPECT_EQ(path.at(path.duration() * 2), path.points.back());

    // With no speed the path is just its starting point.
    values().Arrow_fps = 0;
    EXPECT_EQ(ArrowPath::Calculate(*arrow, Vec3(0), {0, 0, 1}, hit).points.size(), 1);
}

TEST_F(PlayerShotsTest, AHitCountsTheFirstPartAndEveryOrganBehindIt) {
    beginHunt(100);
    const auto all = deer->object().getComponentsInChildren<MeshCollider>();
    ASSERT_GE(all.size(), 2);
    // Lines up one zone per tag, 20 ahead of the bow and 0.5 apart, and switches off the other
    // colliders so that they cannot be struck.
    const auto shoot = [&](const std::vector<std::string>& tags, std::string_view layer = CommonDefine::Layer_Animal) {
        for (MeshCollider* each : all) each->setEnabled(false);
        for (size_t i = 0; i < tags.size(); ++i) {
            SceneObject& object = all[i]->object();
            all[i]->setEnabled(true);
            object.tag = tags[i];
            object.setLayer(layerNumber(layer));
            // Moves the object by the difference between the wanted and the present middle, since
            // the collider's centre need not be the object's origin.
            object.setPosition(object.position() + Bow + Vec3(0, 0, 20 + 0.5f * float(i)) - middle(*all[i]));
        }
        const auto hit = ArrowPath::GetHitInfo(Bow, {0, 0, 1}, 21);
        return hit ? hit->result : 0;
    };
    // Results are sums of bits: heart 8 + 1, lung 16 + 1, brain 32 + 2. A chest behind a leg adds
    // nothing to the leg's 4, but a heart behind it adds its whole 9, which makes 13.
    EXPECT_EQ(shoot({"Heart"}), 9);
    EXPECT_EQ(shoot({"Lung"}), 17);
    EXPECT_EQ(shoot({"Brain"}), 34);
    EXPECT_EQ(shoot({"Leg", "Chest"}), 4);
    EXPECT_EQ(shoot({"Chest", "Leg"}), 1);
    EXPECT_EQ(shoot({"Leg", "Heart"}), 13);
    // A tag that is no known part counts like the chest. The layer outranks the tag: the same
    // chest gives -1 on the tail layer and 0 on the leaf layer.
    EXPECT_EQ(shoot({"Tree"}), 1);
    EXPECT_EQ(shoot({"Chest"}, "AnimalTail"), -1);
    EXPECT_EQ(shoot({"Chest"}, "Leaf"), 0);
}

TEST_F(PlayerShotsTest, WhatTheSightTouchesIsHitUnlessSomethingIsInTheWay) {
    // About thirty shots follow, so the deer gets far more HP than they can take away.
    beginHunt(100'000);
    release(true);
    const Vec3 middleOfBody = middle(*zone("Chest"));
    const auto aimAbove = [&](float metres) {
        camera->setPosition(Bow);
        camera->lookAt(middleOfBody + Vec3(0, metres, 0));
    };
    int beside = 0;
    for (float above = 0; above < 3; above += 0.1f) {
        aimAbove(above);
        const bool isSeen = player().TakeAim().animal;
        const auto straight = ArrowPath::GetHitInfo(Bow, camera->forward(), 2 * Distance);
        // Counts the aims where the sight finds the deer but a straight line misses it. Without at
        // least one, the loop would say nothing about the width of the sight.
        beside += isSeen && !(straight && straight->isAnimal());
        // The steps are raised one by one because release would turn the camera back to the chest.
        step(Steps::None);
        step(Steps::Ready);
        step(Steps::Shot);
        EXPECT_EQ(player().CurrentShot()->hit.isAnimal(), isSeen) << above;
    }
    EXPECT_GT(beside, 0) << "the sight is wider than an arrow";

    SceneObject* fence = SceneObject::create("fence");
    fence->setLayer(layerNumber(CommonDefine::Layer_Wall));
    fence->setPosition(Bow + Vec3(0, 0, Distance / 2));
    // No frame runs between here and the aim, so the new collider is refreshed by hand.
    fence->addComponent<CapsuleCollider>()->refresh();
    aimAbove(0);
    EXPECT_FALSE(player().TakeAim().animal);
}

TEST_F(PlayerShotsTest, AnArrowThatHitsEntersTheVisibleBody) {
    beginHunt(100'000);
    for (const auto& animal : animals) {
        const auto* const view = animal->object().getComponentsInChildren<ModelView>().at(0);
        const Vec3 above = animal->object().position() + Vec3(0, 100, 0);  // where nothing else is
        animal->object().setPosition(above);
        int hits = 0, beside = 0;
        for (int i = 0; i < 200; ++i) {
            const Vec3 way = fromEuler({0, 17.0f * static_cast<float>(i), 0}) * Vec3(0, 0, 1);
            // Starts 5 in front of the animal and sweeps from -0.4 to 0.38 sideways and from 0 to
            // 1.45 in height, while the direction turns by 17 degrees each time.
            const Vec3 start = above - way * 5.0f +
                               glm::cross(way, Vec3(0, 1, 0)) * (0.02f * static_cast<float>(i % 40 - 20)) +
                               Vec3(0, 0.05f * static_cast<float>(i % 30), 0);
            // GetHitInfo tests the hit zones, while Strike also finds the point where the arrow
            // goes in. The two must agree on whether anything is hit, even if the line passes
            // beside the visible body.
            const auto zone = ArrowPath::GetHitInfo(start, way, 10), seen = ArrowPath::Strike(start, way, 10);
            ASSERT_EQ(zone.has_value(), seen.has_value());
            if (!zone) continue;
            ++hits;
            beside += !view->raycast(start, way, "lit");
            // The ray starts slightly before the point, as one that begins on the surface might
            // miss it.
            EXPECT_TRUE(view->raycast(seen->point - way * 0.01f, way, "lit")) << "the arrow enters the visible body";
            EXPECT_LT(glm::distance(zone->point, seen->point), 0.6f);
        }
        // Guards against a sweep that passes the animal by and so checks nothing.
        EXPECT_GT(hits, 25);
        EXPECT_GT(beside, 0) << "hit zones are larger than the visible body";
    }
}

TEST_F(PlayerShotsTest, DamageIsAppliedShortlyAfterTheArrowStrikes) {
    beginHunt(100);
    // The first number sets the damage: 10 + 0.25 * (50 - 10) = 20. The shot uses up the second
    // one too, and 5000 must be left over at the end.
    Utility::SetRandValueInfo({2500, 10000, 5000});
    player().IsAimBonus = false;
    release(true);
    ASSERT_NE(player().CurrentShot(), nullptr);
    // Copied, so that what was decided at the release can be compared after the flight.
    const PlayerShots::Shot shot = *player().CurrentShot();
    EXPECT_EQ(shot.hit.animal, deer);
    EXPECT_EQ(shot.damage, 20);
    EXPECT_FALSE(shot.isLastShot);
    EXPECT_TRUE(deer->IsPause());
    run(0.5);
    EXPECT_FALSE(player().IsShotEndCheck()) << "the arrow still lies on the bow";

    step(Steps::ArrowFly);
    const double start = world.clock().time;
    // A striking arrow becomes a child of the deer. The damage comes a little later, and until
    // then the deer is held still with its HP unchanged.
    ASSERT_TRUE(runUntil(2, [&] { return shot.arrow->object().isBelow(&deer->object()); }));
    EXPECT_EQ(deer->HP(), 100);
    EXPECT_TRUE(deer->IsPause());
    ASSERT_TRUE(runUntil(1, [&] { return damages == 1; }));
    EXPECT_EQ(deer->HP(), 80) << "as decided when the string was let go";
    EXPECT_FALSE(deer->IsPause());
    EXPECT_EQ(Utility::RandomRange(0.0f, 1.0f), 0.5f) << "a shot uses two random numbers";
    finishShot();
    // The arrow spends 0.05 / 2.5 = 0.02 seconds on each path point, and the shot ends half a
    // second after the flight.
    const double flight = static_cast<double>(shot.path.points.size()) * 0.05 / 2.5;
    EXPECT_NEAR(world.clock().time - start, flight + 0.5, 4 * Frame);
    EXPECT_EQ(lastShots, 0);
}

TEST_F(PlayerShotsTest, AKillIsShownInThreeWays) {
    using Cam = PlayerShots::ShotCamMovingType;
    struct Way {
        // The second rate is written to HitCamRate, where 1 leads to Cam::None.
        float hitCamRate, noneRate;
        double remaining;
        Cam expected;
    };
    beginHunt(100, 1000, 1000);
    // Rates of 1 and 0 take chance out of the choice. The last row has the rates of the first, but
    // with 2 seconds left the hit camera gives way to the chase.
    for (const Way& way : {Way{1, 0, 60, Cam::HitCam}, Way{0, 1, 60, Cam::None}, Way{0, 0, 60, Cam::ChaseAndSlowHitCam},
                           Way{1, 0, 2, Cam::ChaseAndSlowHitCam}}) {
        SCOPED_TRACE(enumName(way.expected));
        manager().Clear();
        spawn({Deer, Rabbit});
        // The old deer is gone with the cleared herd, so the pointer has to be set again.
        deer = animals[0].get();
        lastShots = damages = 0;
        AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false);
        values().HitZoomCamRate = way.hitCamRate;
        values().HitCamRate = way.noneRate;
        player().SetRemainTime(way.remaining);
        release(true);
        EXPECT_EQ(player().CurrentShot()->cam, way.expected);
        EXPECT_TRUE(player().IsLastShot());
        // The last shot is announced at the release, before the arrow has flown.
        EXPECT_EQ(lastShots, 1);
        step(Steps::ArrowFly);
        // 9 is less than the 10 seconds after which finishShot gives up, so this also shows that
        // the shot really ended.
        EXPECT_LT(finishShot(), 9);
        EXPECT_TRUE(deer->IsDie());
        EXPECT_EQ(damages, 1);
        // Takes the report out, so that the next way cannot pass on an old one.
        const auto report = std::exchange(player().m_AnimalKillInfo, {});
        ASSERT_TRUE(report);
        EXPECT_EQ(report->SpawnID, 1);
        EXPECT_EQ(report->KillShotType, EShotType::BodyShot);
        EXPECT_EQ(report->KillDamage, player().CurrentShot()->damage);
        EXPECT_NEAR(report->Distance, Distance, 0.1f);
        player().NextPlayer();
        EXPECT_EQ(world.clock().timeScale, 1);
        EXPECT_GT(manager().ExcapeEndTime(), 0) << "the others flee";
    }
}

TEST_F(PlayerShotsTest, AnimalsMayStillWalkIntoAnArrow) {
    beginHunt(100, 20, 20);
    release(false);
    const Ref<ArrowObject> arrow = player().CurrentShot()->arrow;
    EXPECT_FALSE(player().CurrentShot()->hit.isAnimal());
    step(Steps::ArrowFly);
    // A miss ends the shot after half a second, without waiting for the arrow to finish its path.
    EXPECT_NEAR(finishShot(), 0.5, 2 * Frame);
    EXPECT_TRUE(arrow->activeSelf()) << "it still flies";
    run(2);
    EXPECT_FALSE(arrow->activeSelf());
    EXPECT_EQ(damages, 0);

    release(false);
    // Puts the chest on a point of a path already planned as a miss, so the hit can only be found
    // during the flight.
    const Vec3 ahead = player().CurrentShot()->path.points[10];
    deer->object().setPosition(deer->object().position() + ahead - middle(*zone("Chest")));
    manager().SetSlowAnimals(0);  // it stays there
    step(Steps::ArrowFly);
    ASSERT_TRUE(runUntil(1, [&] { return damages == 1; }));
    EXPECT_LT(deer->HP(), 100);
}

TEST_F(PlayerShotsTest, ADeepBreathSlowsTimeUntilTheStringIsLetGo) {
    beginHunt(100);
    // The second pass shows that the slow motion does not stay switched on for later shots.
    for (const bool isSlow : {true, false}) {
        SCOPED_TRACE(isSlow);
        player().SetUseConsumItem(isSlow, false);
        step(Steps::Ready);
        EXPECT_EQ(world.clock().timeScale, isSlow ? 0.3f : 1);
        step(Steps::None);  // the bow is lowered
        EXPECT_EQ(world.clock().timeScale, 1);
        // Release passes through Ready, which slows time again, so the Shot step has to undo it.
        release(false);
        EXPECT_EQ(world.clock().timeScale, 1);
        step(Steps::ArrowFly);
        finishShot();
        step(Steps::None);
        EXPECT_EQ(world.clock().timeScale, 1);
    }
}

TEST_F(PlayerShotsTest, ALateArrowDoesNotDisturbTheNextShot) {
    beginHunt(100, 1000, 1000);
    release(false);
    const Ref<ArrowObject> late = player().CurrentShot()->arrow;
    step(Steps::ArrowFly);
    finishShot();
    ASSERT_TRUE(late->activeSelf());

    // With a scale of its own for this shot, a late arrow that set time back to 1 would be
    // noticed.
    values().NormalShotTimeScale = 0.5f;
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false);
    values().HitZoomCamRate = 1;
    release(true);
    // The second arrow is still on the bow when the first one disappears. That must not free the
    // deer, change the time scale or cancel the last shot.
    ASSERT_TRUE(runUntil(5, [&] { return !late->activeSelf(); }));
    run(0.1);
    EXPECT_TRUE(deer->IsPause());
    EXPECT_EQ(world.clock().timeScale, 0.5f);
    EXPECT_TRUE(player().IsLastShot());
    step(Steps::ArrowFly);
    finishShot();
    EXPECT_TRUE(deer->IsDie());
}

TEST_F(PlayerShotsTest, AShotAlwaysEndsEvenIfItsObjectsAreGone) {
    beginHunt(100, 20, 20);
    // Either outcome will do, an ended shot or a return to None; only getting stuck is a failure.
    const auto ends = [&] {
        return runUntil(5, [] { return player().IsShotEndCheck() || player().ShotStep() == Steps::None; });
    };
    for (const bool isHit : {true, false}) {
        release(isHit);
        player().CurrentShot()->arrow->object().destroy();
        run(0.1);
        step(Steps::ArrowFly);
        EXPECT_TRUE(ends()) << "the arrow was gone before it flew";

        release(isHit);
        step(Steps::ArrowFly);
        player().CurrentShot()->arrow->object().destroy();
        EXPECT_TRUE(ends()) << "the arrow was gone in flight";
    }
    EXPECT_EQ(damages, 0);

    step(Steps::None);
    step(Steps::ArrowFly);
    EXPECT_TRUE(ends()) << "there was no shot";

    // ArrowFly is not raised here, so the shot has to end by itself.
    release(false);
    EXPECT_TRUE(ends()) << "the archer's animation never released the arrow";

    release(true);
    step(Steps::ArrowFly);
    deer->object().destroy();
    EXPECT_TRUE(ends()) << "the animal was gone";

    step(Steps::None);
    CameraManager::Instance()->m_Camera = nullptr;
    camera->destroyNow();
    // Any other camera could take the place of the missing one, so they are switched off too.
    for (Camera* other : world.findComponents<Camera>()) other->setEnabled(false);
    step(Steps::Shot);
    EXPECT_EQ(player().CurrentShot(), nullptr);
    EXPECT_TRUE(ends()) << "there was no camera";
}
