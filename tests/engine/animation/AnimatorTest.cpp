/*
 * Steps an Animator through a small state machine and checks its states, callbacks, events and
 * poses. Most clips hold the bones at an x of their own, so a bone's x shows which clips are mixed
 * and in what shares. Behaviours and the event listener append to one shared list, s_told, which
 * therefore also shows the order in which things happened. The fixture builds model and controller
 * first, then an animated object, and run() lets time pass in equal frames.
 */
#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Holds "+" and a name for a state entered, "-" for one left, and "shot" for a clip event, from
// whichever animator in the world.
std::vector<std::string> s_told;
std::function<void(Animator&, const AnimatorStateInfo&)> s_onExit;

struct TellingSMB : StateMachineBehaviour {
    // The controller's text sets this to 3, which tells a configured behaviour from a default one.
    int m_Count = 0;
    void OnStateEnter(Animator&, const AnimatorStateInfo& state, int) override {
        s_told.push_back("+" + std::string(state.name));
    }
    void OnStateExit(Animator& animator, const AnimatorStateInfo& state, int) override {
        s_told.push_back("-" + std::string(state.name));
        if (s_onExit) s_onExit(animator, state);
    }
    FIELDS(TellingSMB, m_Count)
};
REGISTER_STATE_BEHAVIOUR(TellingSMB);

struct EventListener : Component {
    void OnEventShot() { s_told.push_back("shot"); }
    FIELDS(EventListener)
};
// Clip events carry the name of an operation, so the method is registered under the text the clips
// use.
REGISTER_COMPONENT(EventListener).operation("OnEventShot", &EventListener::OnEventShot);

// A root, an arm and a hand. Each clip places the root and the hand on the x axis.
std::shared_ptr<Model> makeModel() {
    auto model = std::make_shared<Model>();
    model->nodes = {{"root", -1, true}, {"arm", 0, true}, {"hand", 1, false}};
    // The returned reference is valid only until the next clip is added, as the list may then move
    // its elements.
    const auto add = [&](const char* name, float length, bool loop, float x) -> ModelClip& {
        ModelClip& clip = model->clips.emplace_back();
        clip.name = name;
        clip.length = length;
        clip.loop = loop;
        // Both keys have the same x, so the pose does not depend on the time within the clip. The
        // arm itself gets no track.
        for (const int node : {0, 2}) clip.tracks.push_back({node, {0, length}, {Vec3(x, 0, 0), Vec3(x, 0, 0)}, {}});
        return clip;
    };
    add("Stand", 1, true, 0);
    add("Look", 1, true, 0);
    add("Start", 0.5f, false, 1);
    add("Walk", 1, true, 2);
    // Each of the three has the event, so a mix of two could tell it twice. The uneven places -1,
    // 0 and 4 make the shares of a mix visible.
    for (const auto& [name, x] : {std::pair{"ShotUp", -1.0f}, {"Shot", 0.0f}, {"ShotDown", 4.0f}})
        add(name, 0.5f, false, x).events = {{0.04f, "OnEventShot"}};
    return model;
}

// Stand and Look take turns after one round each, and Start returns to Stand when it ends. Walk
// and Attack.Shot have no transitions of their own and are left through fromAny. The second layer
// is limited to the arm and what hangs below it. Parameters without a kind are used as triggers.
constexpr std::string_view Controller = R"({
  "parameters": [{"name": "Start"}, {"name": "Walk"}, {"name": "Shot"}, {"name": "Aim", "kind": "Float"},
                 {"name": "Arm", "kind": "Bool"}, {"name": "Pace", "kind": "Float", "value": 1}],
  "behaviours": {"TellingSMB": {"m_Count": 3}},
  "layers": [
    {"name": "Base", "start": "Stand", "states": [
      {"name": "Stand", "clip": "Stand", "behaviours": ["TellingSMB"], "transitions": [{"to": "Look", "at": 1}]},
      {"name": "Look", "clip": "Look", "behaviours": ["TellingSMB"], "transitions": [{"to": "Stand", "at": 1}]},
      {"name": "Start", "clip": "Start", "behaviours": ["TellingSMB"], "transitions": [{"to": "Stand", "at": 1}]},
      {"name": "Walk", "clip": "Walk", "speed": "Pace"},
      {"name": "Attack.Shot", "mix": {"parameter": "Aim", "clips": ["ShotUp", "Shot", "ShotDown"]}}],
     "fromAny": [{"to": "Start", "fade": 0.2, "when": [{"parameter": "Start"}]},
                 {"to": "Walk", "fade": 0, "when": [{"parameter": "Walk"}]},
                 {"to": "Attack.Shot", "fade": 0, "when": [{"parameter": "Shot"}]}]},
    {"name": "Arm", "start": "Empty", "bones": ["arm"], "states": [
      {"name": "Empty", "transitions": [{"to": "Raised", "fade": 0, "when": [{"parameter": "Arm"}]}]},
      {"name": "Raised", "clip": "Walk"}]}]})";

class AnimatorTest : public testing::Test {
protected:
    AnimatorTest() {
        // Cleared before the animator is made, since that animator will report entering Stand.
        s_told.clear();
        s_onExit = nullptr;
        animator = make("Animal");
    }
    // The callbacks refer to local variables of a test that has returned by now, while world is
    // destroyed only after this body.
    ~AnimatorTest() override { s_onExit = nullptr; }

    Animator* make(const char* name) {
        SceneObject* const object = SceneObject::create(name);
        // The object stays off until model, listener and controller are in place, so the animator
        // starts with everything it needs.
        object->setActive(false);
        object->addComponent<ModelView>()->model = model;
        object->addComponent<EventListener>();
        auto* const made = object->addComponent<Animator>();
        made->controller = controller;
        object->setActive(true);
        return made;
    }
    void run(double seconds, double step = 1.0 / 64) {
        // Half a step of tolerance keeps rounding errors in the sum from adding a frame: 1.2 s in
        // steps of 0.3 are four frames. The default step of 1/64 is exact in binary.
        for (double time = 0; time < seconds - step / 2; time += step) world.frame(step);
    }
    float x(int node = 0) const {
        return animator->object().getComponent<ModelView>()->pose()[static_cast<size_t>(node)].position.x;
    }
    std::string_view state() const { return animator->GetCurrentStateInfo().name; }

    World world;
    std::shared_ptr<Model> model = makeModel();
    std::shared_ptr<AnimatorController> controller = AnimatorController::parse(Controller);
    Animator* animator = nullptr;
};

TEST_F(AnimatorTest, StatesEndAndReportOnce) {
    EXPECT_EQ(animator->GetBehaviour<TellingSMB>()->m_Count, 3);
    run(1.5);
    EXPECT_THAT(s_told, ElementsAre("+Stand", "-Stand", "+Look"));
    animator->SetTrigger("Start");
    run(0.1);
    EXPECT_EQ(state(), "Start");
    // About 0.09 s of the 0.2 s fade from x = 0 to x = 1 have passed. The state being faded to
    // already counts as the current one.
    EXPECT_NEAR(x(), 0.5f, 0.15f);  // half way through the fade
    run(0.3);
    EXPECT_FLOAT_EQ(x(), 1);
    run(0.2);
    EXPECT_THAT(s_told, ElementsAre("+Stand", "-Stand", "+Look", "-Look", "+Start", "-Start", "+Stand"));
}

TEST_F(AnimatorTest, ACrossFadeFromAnExitCallbackCausesNoSecondExit) {
    int exits = 0;
    // The callback asks for Stand while Stand is being left for Look. The request replaces that
    // transition, so Stand is left at 1, 2 and 3 s; a second exit for the same departure would
    // double the count.
    s_onExit = [&](Animator& left, const AnimatorStateInfo&) {
        ++exits;
        EXPECT_TRUE(left.CrossFade("Stand", 0.2f));
    };
    run(3.5);
    EXPECT_EQ(exits, 3);
    EXPECT_EQ(state(), "Stand");
}

TEST_F(AnimatorTest, StateCallbacksMayDestroyTheirObjectAndOthers) {
    // A Ref turns false when its target is destroyed, so it can be tested where the plain pointer
    // animator may no longer be used.
    Ref<Animator> other = make("Other");
    Ref<Animator> first = animator;
    s_onExit = [&](Animator&, const AnimatorStateInfo&) {
        first->object().destroyNow();
        other->object().destroyNow();
    };
    run(2.5);
    EXPECT_FALSE(first);
    // Two entries but one exit: whichever animator leaves Stand first destroys both, and the other
    // must not be updated after that.
    EXPECT_THAT(s_told, ElementsAre("+Stand", "+Stand", "-Stand"));
}

TEST_F(AnimatorTest, TheTriggerSetLastDecides) {
    animator->SetTrigger("Walk");
    animator->SetTrigger("Start");
    run(0.1);
    EXPECT_EQ(state(), "Start");
    // Start comes before Walk in fromAny, so reaching Walk here cannot be owed to the order of
    // that list.
    animator->SetTrigger("Start");
    animator->SetTrigger("Walk");
    run(1);
    EXPECT_EQ(state(), "Walk");
    const float before = animator->GetCurrentStateInfo().normalizedTime;
    animator->SetTrigger("Walk");  // it walks already and does not start anew
    animator->SetTrigger("Shot");
    animator->ResetTrigger("Shot");
    run(0.1);
    // The time counts whole rounds and does not wrap. A restart of Walk, or a change to the
    // withdrawn Shot, would put it back below one round.
    EXPECT_GT(animator->GetCurrentStateInfo().normalizedTime, before);
}

TEST_F(AnimatorTest, ABlendedShotFiresItsEventOnceAtAnyFrameRate) {
    // The event at 0.04 s gets a frame of its own at the smallest step and is jumped over by the
    // first frame at the others. From the second pass on, the state is already Attack.Shot with
    // its clip finished, and the trigger must start it anew.
    for (const double step : {0.001, 0.05, 0.3}) {
        s_told.clear();
        animator->SetFloat("Aim", 0.5f);
        animator->SetTrigger("Shot");
        run(1.2, step);
        EXPECT_EQ(std::ranges::count(s_told, "shot"), 1) << step;
        // An Aim of 0.5 lies half way between Shot at 0 and ShotDown at 4.
        EXPECT_FLOAT_EQ(x(), 2);
        EXPECT_TRUE(animator->GetCurrentStateInfo().IsName("Attack.Shot"));
    }
}

TEST_F(AnimatorTest, StatesPlayAtTheSpeedOfTheirParameter) {
    // Play starts the state from the beginning, so each result is the speed alone: the parameter
    // times the animator's own speed, as in 0.5 * 0.5 = 0.25.
    const auto rounds = [&] {
        animator->Play("Base.Walk");
        run(1);
        return animator->GetCurrentStateInfo().normalizedTime;
    };
    EXPECT_NEAR(rounds(), 1, 1e-3f);
    animator->SetFloat("Pace", 0.5f);
    EXPECT_NEAR(rounds(), 0.5f, 1e-3f);
    animator->speed = 0.5f;
    EXPECT_NEAR(rounds(), 0.25f, 1e-3f);
    // A speed that is not finite counts as standing still.
    animator->SetFloat("Pace", std::numeric_limits<float>::infinity());  // as after a division by zero
    EXPECT_EQ(rounds(), 0);
}

TEST_F(AnimatorTest, AClipThatHasPlayedForMonthsGoesOn) {
    model->clips[3].events = {{0.5f, "OnEventShot"}};
    // From 2^24 on, neighbouring floats are 2 apart, so adding a frame of 1/64 to such a time
    // would change nothing. The event must still come once in each of the three seconds.
    constexpr float Rounds = 1 << 24;  // of one second each
    animator->Play("Base.Walk", 0, Rounds);
    run(3);
    EXPECT_EQ(std::ranges::count(s_told, "shot"), 3);
}

TEST_F(AnimatorTest, ALayerMovesItsOwnBonesOnly) {
    EXPECT_EQ(animator->GetLayerIndex("Arm"), 1);
    animator->SetBool("Arm", true);
    run(0.1);
    EXPECT_FLOAT_EQ(x(0), 0);
    // The hand hangs below the arm, so it follows Walk on the second layer while the root stays
    // with Stand.
    EXPECT_FLOAT_EQ(x(2), 2);
}

TEST_F(AnimatorTest, RealTimeGoesOnInSlowMotion) {
    world.clock().timeScale = 0.1f;
    run(0.5);
    EXPECT_NEAR(animator->GetCurrentStateInfo().normalizedTime, 0.05f, 1e-3f);
    animator->useRealTime = true;
    // Adds 0.25 s at full speed to the 0.05 s that half a second of slow motion gave.
    run(0.25);
    EXPECT_NEAR(animator->GetCurrentStateInfo().normalizedTime, 0.3f, 1e-3f);
}

// The first text starts in a state that does not exist, the second tests a parameter that is not
// declared.
TEST(AnimatorController, UnknownNamesAreRejected) {
    EXPECT_THROW(AnimatorController::parse(R"({"layers": [{"name": "A", "start": "B"}]})"), JsonError);
    EXPECT_THROW(AnimatorController::parse(R"({"layers": [{"name": "A", "start": "B", "states": [
        {"name": "B", "transitions": [{"to": "B", "when": [{"parameter": "Nobody"}]}]}]}]})"),
                 JsonError);
    for (const char* name : {"Animal", "Archer", "Bow", "Arrow"})
        EXPECT_NO_THROW(AnimatorController::parse(
            readFile(fs::path(SOURCE_DIR) / "content/resources/Animator" / (std::string(name) + ".animator.json"))
                .value()))
            << name;
}

}  // namespace
