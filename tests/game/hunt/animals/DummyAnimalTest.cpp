/*
 * Drives a DummyAnimal on the real deer model and reads which animator state results. There is no
 * herd or hunting ground: the tests give each order themselves, through PlayAnimation() or
 * SetTargetAnimal(), and then step the world. Each test gets a new deer, but within a test the
 * animator carries its state from one order to the next.
 */
#include <gtest/gtest.h>

#include <set>

#include "engine/object/World.h"
#include "hunt/animals/AnimalIdleSMB.h"
#include "hunt/animals/DummyAnimal.h"

using namespace archery;

namespace {

// A deer with the controller that all animals share.
class DummyAnimalTest : public testing::Test {
protected:
    DummyAnimalTest() {
        const fs::path content = fs::path(SOURCE_DIR) / "content";
        SceneObject* const deer = SceneObject::create("Deer");
        // The deer stays inactive until its model, controller and dummy are in place, so that
        // nothing starts up half equipped.
        deer->setActive(false);
        deer->addComponent<ModelView>()->model =
            Model::parse(readFile(content / "bundles/deer/Deer.glb").value(), "Deer");
        animator = deer->addComponent<Animator>();
        animator->controller =
            AnimatorController::parse(readFile(content / "resources/Animator/Animal.animator.json").value());
        dummy = deer->addComponent<DummyAnimal>();
        deer->setActive(true);
    }
    void run(double seconds) {
        for (double time = 0; time < seconds; time += 0.05) world.frame(0.05);
    }
    std::string after(AnimalState state, double seconds) {
        dummy->PlayAnimation(state);
        run(seconds);
        return std::string(animator->GetCurrentStateInfo().name);
    }

    World world;
    Animator* animator = nullptr;
    DummyAnimal* dummy = nullptr;
};

TEST_F(DummyAnimalTest, PlaysTheAnimationOfEachState) {
    EXPECT_EQ(after(AnimalState::IdleWalk, 3), "Walk");
    EXPECT_EQ(after(AnimalState::Detected, 0.5), "Detect");
    EXPECT_EQ(after(AnimalState::ExcapeRun, 3), "Run");
    // After half a second the clip of the hit is still playing; the last check waits 1.5 seconds
    // and finds it over.
    EXPECT_EQ(after(AnimalState::Hit, 0.5), "Hit");
    EXPECT_EQ(after(AnimalState::ExcapeHurtWalk, 3), "HurtWalk");
    // The order Death leaves the animator in the state it had, so this result depends on the line
    // before.
    EXPECT_EQ(after(AnimalState::Death, 1), "HurtWalk");
    EXPECT_TRUE(after(AnimalState::Idle, 1).starts_with("Idle"));
    EXPECT_EQ(after(AnimalState::Hit, 1.5), "Idle1");  // the state ends with its clip
}

TEST_F(DummyAnimalTest, FollowsItsTarget) {
    SceneObject* const target = SceneObject::create("Target");
    target->setPosition({3, 1, 2});
    dummy->SetTargetAnimal(7, target, nullptr);
    run(0.1);
    EXPECT_EQ(dummy->object().position(), target->position());
    target->destroyNow();
    run(0.1);
    // The target no longer exists, so its last place is written out here. The dummy has to stay
    // there.
    EXPECT_EQ(dummy->object().position(), Vec3(3, 1, 2));
}

TEST_F(DummyAnimalTest, AllIdleAnimationsTakeTurns) {
    EXPECT_EQ(animator->GetBehaviour<AnimalIdleSMB>()->m_IdleCount, 3);
    std::set<std::string> seen;
    // Looks once a second, at most 300 times. The sets must be equal, so a state besides these
    // three fails the test as well.
    for (int i = 0; i < 300 && seen.size() < 3; ++i) {
        run(1);
        seen.emplace(animator->GetCurrentStateInfo().name);
    }
    EXPECT_EQ(seen, (std::set<std::string>{"Idle1", "Idle2", "Idle3"}));
}

}  // namespace
