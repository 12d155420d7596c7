/*
 * Checks the life of objects and components in a small world: callbacks, frame stages, transforms,
 * documents, templates, routines, delayed calls and scenes. Many components here append a word or
 * letter to one shared string, and the tests compare it whole, so that a missing, extra or
 * misplaced call shows. The fixture clears that string, registers a component type for the
 * documents and collects logged errors. Time passes only in world.frame, which also carries out
 * what was put off, such as destroy and loadScene.
 */
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"

using namespace engine;

namespace {

// Shared by all the components here, so it records the order of calls between them too. Tests also
// clear it halfway to drop what they don't compare.
std::string s_story;

class Teller : public Component {
public:
    void awake() override { tell("awake"); }
    void onEnable() override { tell("on"); }
    void start() override { tell("start"); }
    void update() override { tell("update"); }
    void onDisable() override { tell("off"); }
    void onDestroy() override { tell("gone"); }
    // Each word ends with a space, and so do the expected strings.
    void tell(const char* what) { s_story += std::string(what) + ' '; }
};

class Button : public Component {
public:
    std::string caption;
    Color color;
    Ref<SceneObject> target;
    std::vector<Ref<Button>> group;
    int pressed = 0;
    void press(int times) { pressed += times; }
    // Lists the fields a document may set. pressed isn't among them; it only counts calls of
    // press.
    FIELDS(Button, caption, color, target, group)
};

class ObjectTest : public testing::Test {
protected:
    void SetUp() override {
        s_story.clear();
        // The first name is what documents write as a type, the second is what sendMessage looks
        // for.
        componentRegistry().add<Button>("Button").operation("Press", &Button::press);
        // The lambda holds this fixture, so TearDown must put back the earlier listener, which
        // setListener returned, before the fixture is gone.
        m_listener = log::setListener([this](log::Level level, std::string_view text) {
            if (level == log::Level::Error) errors.emplace_back(text);
        });
        log::setMinimumLevel(log::Level::Error);
    }
    void TearDown() override { log::setListener(m_listener); }

    SceneObject* build(const char* text) {
        // A member keeps the document alive after build has returned.
        document = std::make_shared<ObjectDocument>(parseJson(text), "Test");
        return document->build(nullptr);
    }

    World world;
    std::shared_ptr<ObjectDocument> document;
    std::vector<std::string> errors;
    log::Listener m_listener;
};

}  // namespace

TEST_F(ObjectTest, ComponentCallbacksComeInOrder) {
    SceneObject* parent = SceneObject::create("parent");
    // Under an inactive parent the new component isn't even woken; that waits for the activation
    // below.
    parent->setActive(false);
    SceneObject* object = SceneObject::create("child", parent);
    object->addComponent<Teller>();
    world.frame(0.01);
    EXPECT_EQ(s_story, "");
    parent->setActive(true);
    EXPECT_EQ(s_story, "awake on ");
    // start comes in the first frame, right before the first update, and not again after the
    // object was off.
    world.frame(0.01);
    parent->setActive(false);
    parent->setActive(true);
    world.frame(0.01);
    // destroy waits for the frame, in which the component is still updated once before "off" and
    // "gone".
    parent->destroy();
    EXPECT_EQ(s_story, "awake on start update off on update ");
    world.frame(0.01);
    EXPECT_EQ(s_story, "awake on start update off on update update off gone ");
}

namespace {
class Restarter : public Component {
public:
    void onEnable() override { restart(1); }
    void start() override { restart(3); }
    void update() override { ++updates; }
    // Switching the object on calls onEnable, and so this method again, before the outer call has
    // returned; the count ends that. At first activation restarts goes to 1, switches, and the
    // nested call makes it 2 and returns. start then makes it 3 and switches once more, and the
    // nested call stops at 4.
    void restart(int times) {
        if (++restarts > times) return;
        object().setActive(false);
        object().setActive(true);
    }
    int restarts = 0, updates = 0;
};
}  // namespace

TEST_F(ObjectTest, AComponentThatRestartsItselfIsUpdatedOncePerFrame) {
    auto* restarter = SceneObject::create("restarter")->addComponent<Restarter>();
    world.frame(0.01);
    world.frame(0.01);
    EXPECT_EQ(restarter->updates, 2);
    // start has already run, so this time only onEnable restarts the component. It must still be
    // updated just once in the next frame.
    restarter->restarts = 0;
    restarter->object().setActive(false);
    restarter->object().setActive(true);
    world.frame(0.01);
    EXPECT_EQ(restarter->updates, 3);
    restarter->object().destroyNow();
    // A frame without the component, in case the world still held on to it.
    world.frame(0.01);
}

namespace {
class Stages : public Component {
public:
    void fixedUpdate() override { s_story += 'f'; }
    void update() override { s_story += 'u'; }
    void lateUpdate() override { s_story += 'l'; }
    void cameraUpdate() override { s_story += 'c'; }
    void overlayUpdate() override { s_story += 'o'; }
    // Goes on after each fixed step, once physics has run, so its letter follows the 'p'.
    Routine afterPhysics() {
        for (;;) {
            co_await fixedStep();
            s_story += 'r';
        }
    }
};
}  // namespace

TEST_F(ObjectTest, FrameGoesThroughItsStagesInOrder) {
    for (const char* name : {"first", "second"}) SceneObject::create(name)->addComponent<Stages>();
    auto* stages = SceneObject::create("waiting")->addComponent<Stages>();
    stages->startRoutine(stages->afterPhysics());
    std::vector<float> steps;
    world.onPhysics = [&](float seconds) {
        s_story += 'p';
        steps.push_back(seconds);
        // Shortens the steps while a frame is still working through them.
        if (steps.size() == 2) world.clock().setFixedStep(0.01f);
    };
    world.onDraw = [] { s_story += 'd'; };
    world.frame(0.05);
    // Of the 0.05 seconds two steps use 0.04, and the last 0.01 is exactly one shorter step. Each
    // stage goes through all objects before the next one begins, and the stages after the fixed
    // steps come once per frame.
    EXPECT_EQ(s_story, "fffprfffprfffpruuulllcccoood");
    EXPECT_EQ(steps, (std::vector<float>{0.02f, 0.02f, 0.01f})) << "slow motion may begin between two steps";

    steps.clear();
    // 0.3 seconds would be 30 steps of 0.01, but 20 is the limit.
    world.frame(0.3);
    EXPECT_EQ(steps.size(), 20u) << "a slow frame must not run more steps than the limit";
    // The time beyond the limit is dropped. Had it been kept, this frame would run about 11 steps
    // instead of one.
    world.frame(0.011);
    EXPECT_EQ(steps.size(), 21u);
}

namespace {
// Destroys its parent, and with it itself, in the middle of its own update and then throws, so the
// world has to cope with both at once.
class Reckless : public Component {
public:
    void update() override {
        if (++updates == 1) object().getComponent<Reckless>()->object().parent()->destroyNow();
        throw std::runtime_error("oops");
    }
    int updates = 0;
};
// Destroys its object as soon as it is woken, after which it must not be enabled.
class Duplicate : public Component {
public:
    void awake() override { object().destroyNow(); }
    void onEnable() override { ADD_FAILURE() << "enabled after it was destroyed"; }
};
}  // namespace

TEST_F(ObjectTest, CallbacksMayDestroyTheirOwnObject) {
    SceneObject* parent = SceneObject::create("parent");
    // A Ref becomes empty when its object is destroyed, so it can be tested afterwards where a
    // plain pointer would dangle.
    Ref<SceneObject> child = SceneObject::create("child", parent);
    child->addComponent<Reckless>();
    // Comes after the reckless one, to show that the rest of the frame still runs for others.
    SceneObject* other = SceneObject::create("other");
    other->addComponent<Teller>();
    world.frame(0.01);
    EXPECT_FALSE(child);
    EXPECT_EQ(s_story, "awake on start update ");
    ASSERT_EQ(errors.size(), 1u);
    EXPECT_NE(errors[0].find("oops"), std::string::npos);

    Ref<SceneObject> duplicate = SceneObject::create("duplicate");
    // The object is active, so awake runs inside addComponent and the object is gone when that
    // returns.
    duplicate->addComponent<Duplicate>();
    EXPECT_FALSE(duplicate);
    world.frame(0.01);
}

TEST_F(ObjectTest, ChildrenMoveTurnAndScaleWithTheirParent) {
    SceneObject* parent = SceneObject::create("parent");
    SceneObject* child = SceneObject::create("child", parent);
    parent->setLocalPosition({10, 0, 0});
    parent->setLocalEulerAngles({0, 90, 0});
    parent->setLocalScale(Vec3(2));
    child->setLocalPosition({0, 0, 1});
    // The child's (0, 0, 1) is doubled to (0, 0, 2), turned to (2, 0, 0) and moved by 10 to (12,
    // 0, 0).
    EXPECT_LT(glm::distance(child->position(), Vec3(12, 0, 0)), 1e-4f);  // clockwise seen from above
    EXPECT_LT(glm::distance(child->forward(), Vec3(1, 0, 0)), 1e-4f);

    // Leaving the parent keeps the place and size in the world, so the local values have to
    // change.
    child->setParent(nullptr);
    EXPECT_LT(glm::distance(child->position(), Vec3(12, 0, 0)), 1e-4f);
    EXPECT_LT(glm::distance(child->lossyScale(), Vec3(2)), 1e-4f);
    // Straight up is the awkward case, since the direction of view is then parallel to the usual
    // up axis.
    child->lookAt({12, 5, 0});
    EXPECT_LT(glm::distance(child->forward(), Vec3(0, 1, 0)), 1e-4f);

    for (const Vec3 angles : {Vec3(10, 200, 30), Vec3(350, 5, 90), Vec3(0, 270, 0)})
        EXPECT_LT(glm::distance(toEuler(fromEuler(angles)), angles), 1e-2f);
}

TEST_F(ObjectTest, DocumentBuildsTreeWithReferencesAndReportsMistakes) {
    SceneObject* root = build(R"({"format": 1, "name": "Panel", "children": [
        {"name": "Row", "components": [{"type": "Button", "data": {"caption": "one", "color": "#FF000080"}}]},
        {"name": "Row", "components": [{"type": "Button", "data":
            {"caption": "two", "target": "#Row", "group": ["#Row", "#Row[1]"], "colour": 1}}]},
        {"name": "Bad", "components": [{"type": "Exploit"}, {"type": "Button", "data": {"target": "#Nowhere"}}]}]})");
    // A built tree is inactive until someone switches it on.
    EXPECT_FALSE(root->activeSelf());
    ASSERT_EQ(root->childCount(), 3);
    // The number counts children of the same name from 0, so this is the second Row, and plain
    // "Row" means the first.
    Button* two = root->find("Row[1]")->getComponent<Button>();
    EXPECT_EQ(two->caption, "two");
    EXPECT_EQ(two->target.get(), root->child(0));
    EXPECT_EQ(two->group.at(1).get(), two);
    // The last two digits of the colour are its alpha: hexadecimal 80 is 128, and 128 / 255 is
    // about 0.5.
    EXPECT_NEAR(two->group[0]->color.a, 0.5f, 0.01f);

    // The unknown component is reported first although it comes last in the tree, because all
    // components are created before any field is read. A mistake skips only its own part; the rest
    // is still built.
    EXPECT_EQ(errors, (std::vector<std::string>{
                          "Test, Panel/Bad: unknown component \"Exploit\"",
                          "Test, Panel/Row: Button.colour: unknown field",
                          "Test, Panel/Bad: Button.target: there is no object \"#Nowhere\"",
                      }));

    // References within a copy point to the copy's own objects, not to those of the original.
    SceneObject* copy = SceneObject::instantiate(*root);
    Button* copied = copy->find("Row[1]")->getComponent<Button>();
    EXPECT_EQ(copied->target.get(), copy->child(0));
    EXPECT_EQ(copied->group.at(1).get(), copied);
    EXPECT_EQ(copied->caption, "two");

    // The result is the number of components that took the message.
    EXPECT_EQ(copied->object().sendMessage("Press", 3), 1);
    EXPECT_EQ(copied->object().sendMessage("Unknown"), 0);
    EXPECT_EQ(copied->pressed, 3);
}

TEST_F(ObjectTest, TemplatesNestAndKeepTheirOwnReferences) {
    const fs::path folder = fs::path(BINARY_DIR) / "object_test";
    writeFile(folder / "UI/Button.obj.json", R"({"format": 1, "name": "Button", "components":
        [{"type": "Button", "data": {"caption": "inner", "target": "#Label"}}], "children": [{"name": "Label"}]})");
    // Uses itself twice, and each use has to be refused or building would never end.
    writeFile(folder / "UI/Self.obj.json", R"({"format": 1, "children": [{"use": "UI/Self"}, {"use": "UI/Self"}]})");
    writeFile(folder / "UI/Row.obj.json",
              R"({"format": 1, "components": [{"type": "Button", "data": {"target": "res:UI/Row"}}]})");
    resources().setFolder(folder);
    // The keys in "set" name a component and field of the template's root, or a path to a child
    // before them.
    SceneObject* root = build(R"({"format": 1, "name": "Panel", "children": [
        {"name": "Label"},
        {"name": "Yes", "use": "UI/Button", "set": {"Button.caption": "yes", "Label/Object.active": false}},
        {"name": "Endless", "use": "UI/Self"}, {"name": "Out", "use": "../../etc"},
        {"name": "Row", "use": "UI/Row"}]})");
    Button* yes = root->find("Yes")->getComponent<Button>();
    EXPECT_EQ(yes->caption, "yes");
    // The panel has a Label of its own, but the template's reference must find the one inside the
    // template.
    EXPECT_EQ(yes->target.get(), yes->object().find("Label"));
    EXPECT_FALSE(yes->target->activeSelf());
    // Both uses inside UI/Self are reported, a path that leaves the folder counts as a missing
    // template, and a nameless root leaves the place before the colon empty.
    EXPECT_EQ(errors, (std::vector<std::string>{
                          "UI/Self, Panel: the template \"UI/Self\" contains itself",
                          "UI/Self, Panel: the template \"UI/Self\" contains itself",
                          "Test, Panel: there is no template \"../../etc\"",
                          "UI/Row, : Button.target: \"UI/Row\" contains itself",
                      }));
}

namespace {
class Runner : public Component {
public:
    // Writes before it waits, so the first number appears as soon as the routine is started.
    Routine count(int times) {
        for (int i = 0; i < times; ++i) {
            s_story += std::to_string(i);
            co_await nextFrame();
        }
        s_story += '.';
    }
    Routine outer() {
        // Waits until the inner routine has ended, then goes on in the same frame.
        co_await count(2);
        s_story += 'o';
        co_await seconds(0.5f);
        s_story += 's';
        object().setActive(false);  // ends the running routine
        // Switching the object off doesn't cut the code short here. It runs on to the next
        // co_await and isn't resumed from there.
        s_story += '!';
        co_await nextFrame();
        s_story += "never";
    }
    Routine instant() {
        s_story += 'i';
        co_return;
    }
    Routine failing() {
        co_await nextFrame();
        throw std::runtime_error("inner failure");
    }
    // An exception in a routine comes out at the co_await of the one that waits for it.
    Routine catching() {
        try {
            co_await failing();
        } catch (const std::runtime_error&) {
            s_story += 'c';
        }
    }
    RoutineSlot slot;
};
}  // namespace

TEST_F(ObjectTest, RoutinesRunAtOnceAndEndWithTheirObject) {
    auto* runner = SceneObject::create("runner")->addComponent<Runner>();
    runner->slot.play(runner, runner->instant());
    EXPECT_EQ(s_story, "i");
    EXPECT_FALSE(runner->slot.isRunning());

    s_story.clear();
    runner->slot.play(runner, runner->outer());
    EXPECT_EQ(s_story, "0");
    // The first frame writes "1", the second ends the count with "." and goes on to "o", and the
    // third falls into the half second of waiting.
    for (int i = 0; i < 3; ++i) world.frame(0.1);
    EXPECT_EQ(s_story, "01.o");
    EXPECT_TRUE(runner->slot.isRunning());
    for (int i = 0; i < 8; ++i) world.frame(0.1);
    EXPECT_EQ(s_story, "01.os!");
    EXPECT_FALSE(runner->slot.isRunning());
    EXPECT_EQ(world.routines().count(), 0u);

    s_story.clear();
    runner->slot.play(runner, runner->count(9));
    EXPECT_FALSE(runner->slot.isRunning()) << "an object that is off starts nothing";
    runner->object().setActive(true);
    runner->slot.play(runner, runner->count(9));
    // Playing another routine in the slot ends the one before. The count has written its "0" by
    // then, and its "1" never comes.
    runner->slot.play(runner, runner->catching());
    world.frame(0.1);
    EXPECT_EQ(s_story, "0c");
}

TEST_F(ObjectTest, DelayedCallsFollowGameTimeEvenOnInactiveObjects) {
    auto* teller = SceneObject::create("teller")->addComponent<Teller>();
    s_story.clear();
    teller->invokeLater("a", 0.25f, [] { s_story += 'a'; });
    teller->invokeLater("b", 0.25f, [] { s_story += 'b'; });
    teller->cancelInvoke("b");
    EXPECT_TRUE(teller->isInvoking("a"));
    EXPECT_FALSE(teller->isInvoking("b"));
    teller->object().setActive(false);
    // Drops the words of the callbacks, among them the "off" from the line above.
    s_story.clear();
    // With a time scale of 0 the frames pass but game time doesn't, so the call isn't due yet.
    world.clock().timeScale = 0;
    for (int i = 0; i < 5; ++i) world.frame(0.1);
    EXPECT_EQ(s_story, "");
    world.clock().timeScale = 1;
    // Half a second of game time is more than the 0.25 asked for. "b" was cancelled and stays
    // away.
    for (int i = 0; i < 5; ++i) world.frame(0.1);
    EXPECT_EQ(s_story, "a");
}

TEST_F(ObjectTest, FailuresOfDelayedCallsThatScheduleOthersAreLogged) {
    auto* teller = SceneObject::create("teller")->addComponent<Teller>();
    // Such a name lives on the heap, while a short one lies inside the string object itself. The
    // two calls below cover both cases.
    const std::string name = "a name too long to be stored in place";
    teller->invokeLater(name, 0, [teller] {
        // Scheduling from within a running call makes the list of calls grow, which may move its
        // entries. The name of the running call must still be readable when its failure is logged.
        for (int i = 0; i < 100; ++i) teller->invokeLater("next", 1, [] {});
        throw std::runtime_error("failed");
    });
    teller->invokeLater("short", 0, [teller] {
        for (int i = 0; i < 1000; ++i) teller->invokeLater("next", 1, [] {});
        throw std::runtime_error("failed");
    });
    // Both calls are due at once; the ones they schedule need a whole second and don't run here.
    world.frame(0.1);
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_NE(errors[0].find(name), std::string::npos);
    EXPECT_NE(errors[1].find("short"), std::string::npos);
}

TEST_F(ObjectTest, LoadingASceneKeepsOnlyMarkedObjects) {
    const fs::path folder = fs::path(BINARY_DIR) / "scene_test";
    writeFile(folder / "Scene/Main.obj.json",
              R"({"format": 1, "roots": [{"name": "A"}, {"name": "B", "active": false}]})");
    resources().setFolder(folder);
    SceneObject* kept = SceneObject::create("kept");
    Ref<SceneObject> old = SceneObject::create("old");
    world.keepAcrossScenes(*kept);
    // The change waits for the next frame, so the old object is still there right after the call.
    world.loadScene("Main");
    EXPECT_TRUE(old);
    world.frame(0.01);
    EXPECT_FALSE(old);
    const auto roots = world.roots("Main");
    ASSERT_EQ(roots.size(), 2u);
    // The roots of a scene are switched on when it loads, except where the document says
    // otherwise.
    EXPECT_TRUE(roots[0]->activeInHierarchy());
    EXPECT_FALSE(roots[1]->activeSelf());
    EXPECT_TRUE(kept->isAlive());
}
