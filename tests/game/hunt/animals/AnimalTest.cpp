/*
 * Checks how single animals react to hits, alarms, aiming, pausing and death on a loaded ground. A
 * test calls begin(), which fills animals in the order of the kinds asked for, then gives orders
 * to one animal or to the manager. It lets the clock run until the expected state or its deadline
 * comes. Some tests also measure the result in the world: where a body lies, how fast an agent is,
 * how far a foot slips.
 */
#include "core/TransformUtility.h"
#include "engine/model/ModelView.h"
#include "engine/physics/Ragdoll.h"
#include "engine/physics/RigidBody.h"
#include "game/hunt/animals/HerdFixture.h"
#include "hunt/animals/Animal.h"

using namespace archery;

namespace {

constexpr Vec3 Ahead(0, 0, 1);

struct AnimalTest : HerdTest {
    // Passes on the result of OnHit(), which is true when this hit kills and false when the animal
    // survives it or is dead already.
    bool hit(Animal& animal, int damage) { return manager().OnHit(&animal, 1, false, damage, animal.HeadPos(), Ahead); }
    // The state is tested before the first frame, so an animal that is already in it gives true at
    // once.
    bool becomes(const Animal& animal, AnimalState state, double seconds) {
        return runUntil(seconds, [&] { return animal.State() == state; });
    }
};

}  // namespace

TEST_F(AnimalTest, AKilledAnimalFallsAndStaysDown) {
    begin(1, {Deer, Deer}, 30);
    Animal& deer = *animals[0];
    // Both deer stand on one spot, so the living one could push the body about when the first one
    // falls.
    animals[1]->object().setPosition(deer.object().position());
    run(0.05);
    const AnimalState last = deer.State();
    // 45 damage against 30 health: the health ends at 0, not at -15. The state keeps its last
    // value, so a death shows in HP() and IsDeadDirectEnd(), not in State().
    EXPECT_TRUE(hit(deer, 45));
    EXPECT_EQ(deer.HP(), 0);
    EXPECT_EQ(deer.State(), last);
    EXPECT_EQ(animals[1]->State(), AnimalState::Detected);
    EXPECT_TRUE(manager().CheckAnimalDie());

    // A dead animal ignores orders and cannot be killed again.
    run(0.5);
    EXPECT_FALSE(hit(deer, 45));
    manager().GameEndExcape(false);
    // With the half second above, the fall has to be over 6.2 seconds after the hit.
    EXPECT_TRUE(runUntil(5.7, [&] { return deer.IsDeadDirectEnd(); }));
    EXPECT_EQ(deer.State(), last);
    EXPECT_TRUE(deer.activeSelf());
    const Vec3 torso = deer.object().getComponent<Ragdoll>()->bodies()[0]->object().position();
    EXPECT_LT(torso.y - deer.object().position().y, 0.6f) << "the body lies on the ground";
    EXPECT_LT(glm::distance(torso, deer.object().position()), 1) << "the other animal has flung it away";
}

TEST_F(AnimalTest, ADeadAnimalLiesInTheBrookNotOnIt) {
    constexpr Vec3 Ford(-5, 0, 43);
    begin(1, {Rabbit, Duck});
    // The physics ray gives the bed of the brook. The surface is taken from the drawn models
    // instead, where only the material "water" counts.
    const PhysicsHit bed = Physics::Instance().raycast(Ford, {0, -1, 0}, 10, CommonDefine::LAYERMASK_GROUND);
    ASSERT_TRUE(bed);
    std::optional<Vec3> water;
    for (const ModelView* view : ModelView::shown())
        if (const auto met = view->raycast(Ford, {0, -1, 0}, "water")) water = met;
    ASSERT_TRUE(water && water->y > bed.point.y);
    for (const auto& animal : animals) {
        animal->object().setPosition(bed.point);
        run(0.1);
        hit(*animal, 1000);
        ASSERT_TRUE(runUntil(7, [&] { return animal->IsDeadDirectEnd(); }));
        const auto* view = animal->object().getComponentsInChildren<ModelView>().at(0);
        const Vec3 torso = animal->object().getComponent<Ragdoll>()->bodies()[0]->object().position();
        // The ray comes from 1 above the torso, so it meets the top of the drawn body. A back
        // below the surface gives a negative difference and passes too.
        const auto back = view->raycast(torso + Vec3(0, 1, 0), {0, -1, 0}, "lit");
        ASSERT_TRUE(back);
        EXPECT_LT(back->y - water->y, 0.25f) << animal->AnimalName();
        // The next animal is put on the same point, where this body would be in its way.
        animal->SetActive(false);
    }
}

TEST_F(AnimalTest, AHurtAnimalFleesTwoSecondsAfterItsHitAnimation) {
    begin(1, {Deer, Rabbit});
    Animal& deer = *animals[0];
    const auto* animator = deer.object().getComponent<Animator>();
    const auto* agent = deer.object().getComponent<NavMeshAgent>();
    const auto isPlayingHit = [&] { return animator->GetCurrentStateInfo().IsName("Hit"); };
    // Each round takes 40: from 100 health to 60, then to 20. At 20 the speed is 4.2, which is 60
    // percent of 7.
    for (const auto& [health, speed] : {std::pair(60.0f, 7.0f), std::pair(20.0f, 4.2f)}) {
        EXPECT_FALSE(hit(deer, 40));
        EXPECT_EQ(deer.HP(), health);
        ASSERT_TRUE(runUntil(1, isPlayingHit));
        ASSERT_TRUE(runUntil(5, [&] { return !isPlayingHit(); }));
        const double end = world.clock().time;
        // In the second round the deer is hit while it flees. Had it kept the state ExcapeRun,
        // this would return at once and the time below would be near 0 instead of 2.
        ASSERT_TRUE(becomes(deer, AnimalState::ExcapeRun, 5));
        // Both moments are noticed only between frames, hence a tolerance of 2.5 frames, about
        // 0.083 seconds.
        EXPECT_NEAR(world.clock().time - end, 2, 2.5 * Frame);
        EXPECT_NEAR(agent->speed, speed, 0.01f) << "a badly hurt animal limps";
        EXPECT_EQ(agent->stoppingDistance, agent->speed);
    }
}

TEST_F(AnimalTest, ABeginnersAnimalsStayUntilTheyAreHurtOrTheHuntEnds) {
    // Replaces the step SoloMode, which the fixture has set, before the animals are spawned.
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Terms, false);
    begin(1, {Deer, Rabbit});
    Animal &deer = *animals[0], &rabbit = *animals[1];
    ASSERT_TRUE(deer.OnDetect());
    // In the other hunts here a detected animal goes on to flee; this one calms down again.
    ASSERT_TRUE(runUntil(5, [&] { return deer.IsIdleState(); }));
    hit(deer, 40);
    EXPECT_TRUE(becomes(deer, AnimalState::ExcapeRun, 5));
    EXPECT_TRUE(rabbit.IsIdleState());
    manager().GameEndExcape(true);
    EXPECT_TRUE(becomes(rabbit, AnimalState::ExcapeRun, 5));
}

// A walking animal stops once it has been aimed at for two seconds; the first one of a hunt, only after five.
TEST_F(AnimalTest, AWalkingAnimalStopsWhenAimedAtUnlessItIsAlarmed) {
    begin(1, {Deer, Deer});
    for (const auto& deer : animals) {
        ASSERT_TRUE(becomes(*deer, AnimalState::IdleWalk, 60));
        deer->SetIdleMoveStop(true);
    }
    // 2.5 seconds are past the limit of two but short of five. With the 3 seconds allowed below it
    // makes 5.5, enough for either limit.
    run(2.5);
    ASSERT_TRUE(animals[1]->OnDetect());
    EXPECT_TRUE(becomes(*animals[0], AnimalState::Idle, 3));
    ASSERT_TRUE(becomes(*animals[1], AnimalState::ExcapeRun, 5));
    // Both deer are still aimed at. That keeps the first from walking on, but it must not halt the
    // one that flees.
    for (int second = 0; second < 15; ++second) {
        run(1);
        EXPECT_EQ(animals[0]->State(), AnimalState::Idle);
        EXPECT_EQ(animals[1]->State(), AnimalState::ExcapeRun);
    }
}

TEST_F(AnimalTest, StaysInItsPlaceIfNoPathIsFound) {
    begin(1, {Deer});
    // Without its surfaces the ground offers no path to walk on.
    for (auto* surface : world.findComponents<NavMeshSurface>()) surface->setEnabled(false);
    ASSERT_TRUE(becomes(*animals[0], AnimalState::Idle, 60));
    const Vec3 place = animals[0]->object().position();
    run(30);
    EXPECT_EQ(animals[0]->object().position(), place);
    EXPECT_EQ(animals[0]->State(), AnimalState::Idle);
}

TEST_F(AnimalTest, StandsStillWhileItIsPausedAndThenFlees) {
    begin(1, {Deer});
    Animal& deer = *animals[0];
    deer.GameEndExcape();
    run(1);
    const Vec3 place = deer.object().position();
    // At 0 even a fleeing deer must not move at all, so the two places are compared exactly.
    manager().SetSlowAnimals(0);
    run(2);
    EXPECT_EQ(deer.object().position(), place);
    // At half of a speed of 7 the deer covers about 7 in 2 seconds, which is below the limit of 9.
    // At full speed it would be 14.
    manager().SetSlowAnimals(0.5f);
    run(2);
    const float way = glm::distance(deer.object().position(), place);
    EXPECT_GT(way, 1);
    EXPECT_LT(way, 9);
}

// While an animal walks straight ahead, at least one of its feet stands still.
TEST_F(AnimalTest, NoFootSlides) {
    begin(1, {Deer, Boar});
    using Feet = std::array<Vec3, 4>;
    const auto feetOf = [](const Animal& animal) {
        Feet feet;
        for (size_t i = 0; i < feet.size(); ++i) {
            const auto name = enumName(static_cast<AnimalRunStep>(1 << i));
            feet[i] = TransformUtility::FindChildByName(&animal.object(), name, 1)->position();
        }
        return feet;
    };
    for (const auto& animal : animals) {
        const auto* animator = animal->object().getComponent<Animator>();
        float way = 0, slid = 0;
        // The condition itself moves the world by 1/60 second and measures just that frame. The
        // frame of 1/30 that runUntil() adds between two calls is in neither sum.
        runUntil(200, [&] {
            const Vec3 place = animal->object().position(), forward = animal->object().forward();
            const Feet before = feetOf(*animal);
            world.frame(1 / 60.0);
            // This allows a turn of about 0.001 radians. A turning body swings its feet sideways,
            // which would look like sliding.
            const bool isStraight = glm::dot(forward, animal->object().forward()) > 0.9999995f;
            if (!isStraight || !animator->GetCurrentStateInfo().IsName("Walk")) return false;
            const Feet after = feetOf(*animal);
            float least = 1;
            // The foot that moved least is taken for the one that stands on the ground.
            for (size_t i = 0; i < after.size(); ++i) least = std::min(least, groundDistance(after[i], before[i]));
            way += groundDistance(animal->object().position(), place);
            slid += least;
            return way > 0.4f;
        });
        EXPECT_GT(way, 0.2f) << animal->object().name;
        // For a way of 0.4, the standing feet may slip by 0.06 in total.
        EXPECT_LT(slid, way * 0.15f) << animal->object().name;
    }
}
