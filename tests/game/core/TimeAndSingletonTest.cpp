/*
 * Checks the singletons, the time scale helper and a timer that leaves out pauses, each in a world
 * of its own. The world's clock moves only when a frame is run, so the expected times are exact
 * sums of the steps.
 */
#include <gtest/gtest.h>

#include "core/IgnoreTimeScaleTimer.h"
#include "core/MonoSingleton.h"

using namespace archery;

namespace {
class Manager : public MonoSingleton<Manager> {
public:
    void OnAwake() override { ++awoken; }
    int awoken = 0;
};
class SceneBound : public MonoObjectSingleton<SceneBound> {
public:
    void awake() override {}
};
}  // namespace

TEST(MonoSingleton, ThereIsOneInstanceAndDuplicatesAreDestroyed) {
    World world;
    Manager* manager = Manager::Instance();
    EXPECT_EQ(manager->object().name, "_Manager");
    // The second instance destroys its whole object while it is being added; the reference notices
    // this, where a plain pointer would dangle.
    Ref<SceneObject> copy = SceneObject::create("copy");
    copy->addComponent<Manager>();
    EXPECT_FALSE(copy);
    EXPECT_EQ(Manager::Instance(), manager);
    EXPECT_EQ(manager->awoken, 1);

    SceneBound* bound = SceneObject::create("bound")->addComponent<SceneBound>();
    EXPECT_EQ(SceneBound::Instance(), bound);
    // Loading a scene removes SceneBound, but Manager survives. Existing is used for the check
    // because Instance may create a new object.
    world.loadScene("missing");
    world.frame(0.01);
    EXPECT_EQ(Manager::Existing(), manager);
    EXPECT_EQ(SceneBound::Existing(), nullptr);
    manager->object().destroyNow();
    EXPECT_EQ(Manager::Instance()->awoken, 1);
}

TEST(TimeHelper, ClampsTheScaleAndKeepsMotionsAtRealSpeed) {
    World world;
    const struct { float scale, expected; } cases[] = {{0.1f, 0.2f}, {2, 1}, {0.5f, 0.5f}};
    // The last case leaves the scale at 0.5, which the frame below relies on: 0.1 s become 0.05
    // scaled seconds.
    for (const auto& [scale, expected] : cases) {
        TimeHelper::SlowTime(scale, 0.2f, 1);
        EXPECT_FLOAT_EQ(world.clock().timeScale, expected);
    }
    world.frame(0.1);
    EXPECT_FLOAT_EQ(TimeHelper::updateDeltaTime(), 0.05f);
    EXPECT_FLOAT_EQ(TimeHelper::CheckDeltaTime(), 0.1f);
}

TEST(IgnoreTimeScaleTimer, LeavesOutPauses) {
    World world;
    auto* timer = SceneObject::create("timer")->addComponent<IgnoreTimeScaleTimer>();
    const auto advance = [&](double seconds) { world.frame(seconds); };
    advance(10);
    timer->Resume();
    EXPECT_FALSE(timer->IsPlaying()) << "Resume does not start a stopped timer";
    timer->Play();
    advance(5);
    timer->Pause();
    advance(10);
    timer->Resume();
    // A second Resume must not take the pause off again: 5 s before it and 5 s after it make 10.
    timer->Resume();
    advance(5);
    EXPECT_FLOAT_EQ(timer->time(), 10);
    timer->Stop();
    EXPECT_EQ(timer->time(), 0);
}
