/*
 * Plays clips parsed from JSON on a small tree of objects and looks at the objects after set
 * amounts of time. The fixture puts an Animation on a root object and a Lamp on its child, which
 * gives clips an object to move, fields to change and a method to call. Time passes through
 * world.frame(seconds), so the expected poses can be worked out by hand. Log lines of level Error
 * are collected, which lets a test see that a mistake was reported, or that none was.
 */
#include <gtest/gtest.h>

#include "engine/animation/Animation.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"
#include "engine/ui/UIPanel.h"

using namespace engine;

namespace {

// Curves reach the members named in FIELDS by paths such as child/Lamp.power; changes and calls
// just record what was done to the component.
class Lamp : public Component {
public:
    Color color;
    float power = 0;
    int changes = 0;
    std::vector<int> calls;
    std::function<void()> onCall;
    void onFieldsChanged() override { ++changes; }
    void call(int argument) {
        // The argument is recorded before the callback runs, because a callback may read
        // calls.size() or destroy this very object.
        calls.push_back(argument);
        if (onCall) onCall();
    }
    FIELDS(Lamp, color, power)
};

class AnimationTest : public testing::Test {
protected:
    void SetUp() override {
        // Clips name the component and its operation as text, so both are registered before a clip
        // is played.
        componentRegistry().add<Lamp>("Lamp").operation("Call", &Lamp::call);
        m_listener = log::setListener([this](log::Level level, std::string_view text) {
            if (level == log::Level::Error) errors.emplace_back(text);
        });
        log::setMinimumLevel(log::Level::Error);
        object = SceneObject::create("object");
        child = SceneObject::create("child", object);
        lamp = child->addComponent<Lamp>();
        animation = object->addComponent<Animation>();
    }
    // The listener writes to errors, which is destroyed before world is, so the former listener is
    // put back while both still exist.
    void TearDown() override { log::setListener(m_listener); }

    std::shared_ptr<AnimationClip> addClip(const char* name, const char* text) {
        auto clip = AnimationClip::parse(text);
        // A clip is played by the last part of its name: UI/Anim/All answers to play("All").
        clip->name = std::string("UI/Anim/") + name;
        animation->addClip(clip);
        return clip;
    }

    World world;
    SceneObject* object = nullptr;
    SceneObject* child = nullptr;
    Lamp* lamp = nullptr;
    Animation* animation = nullptr;
    std::vector<std::string> errors;
    log::Listener m_listener;
};

constexpr const char* Rise = R"({"length": 0.4, "curves": [
    {"target": "Object.pos.y", "keys": [{"time": 0, "value": 0}, {"time": 0.4, "value": 40}]}]})";

}  // namespace

TEST_F(AnimationTest, ClipMovesObjectsAndFieldsAndEndsAtItsLastPose) {
    // No length is given, so the clip lasts until its latest key at 0.2 s. The alpha keys stand in
    // reverse order, and Step holds power at 5 until the next key. The last two curves find no
    // target, since a float has no x and no object is called nobody; they cause the two errors
    // expected below.
    addClip("All", R"({"curves": [
        {"target": "child/Object.scale", "keys": [{"time": 0, "value": 1}, {"time": 0.2, "value": 2}]},
        {"target": "child/Object.rot.z", "keys": [{"time": 0.2, "value": 90}]},
        {"target": "child/Lamp.color.a", "keys": [{"time": 0.2, "value": 0}, {"time": 0, "value": 1}]},
        {"target": "child/Lamp.power", "keys": [{"time": 0, "value": 5, "ease": "Step"}, {"time": 0.2, "value": 7}]},
        {"target": "child/Lamp.power.x", "keys": [{"time": 0, "value": 5}]},
        {"target": "nobody/Object.active", "keys": [{"time": 0, "value": 0}]}]})");
    ASSERT_TRUE(animation->play("All"));
    EXPECT_FLOAT_EQ(lamp->power, 5) << "the first pose shows at once";
    world.frame(0.1);
    EXPECT_TRUE(animation->isPlaying());
    EXPECT_NEAR(lamp->color.a, 0.5f, 1e-5f);
    EXPECT_NEAR(child->localScale().z, 1.5f, 1e-5f);
    // One change came from play and one from the frame, although two fields of the lamp are
    // animated.
    EXPECT_EQ(lamp->changes, 2) << "components are told once per pose";
    world.frame(0.15);
    EXPECT_FALSE(animation->isPlaying());
    EXPECT_FLOAT_EQ(lamp->power, 7);
    EXPECT_NEAR(child->localEulerAngles().z, 90, 1e-3f);
    EXPECT_EQ(errors.size(), 2u);
    animation->play("All");
    EXPECT_EQ(errors.size(), 2u) << "mistakes are named once";
}

// Beyond 90 degrees about x, several triples of angles describe the same direction.
TEST_F(AnimationTest, RotationsGoBeyondNinetyDegrees) {
    // The curves of Axes leave y alone, so these 20 degrees must survive next to the animated x
    // and z.
    child->setLocalEulerAngles({0, 20, 0});
    addClip("Axes", R"({"length": 1, "curves": [
        {"target": "child/Object.rot.x", "keys": [{"time": 0, "value": 0}, {"time": 0.5, "value": 100}, {"time": 1, "value": 170}]},
        {"target": "child/Object.rot.z", "keys": [{"time": 0, "value": 30}]}]})");
    addClip("Bones", R"({"length": 1, "turns": [{"target": "child", "keys": [
        {"time": 0}, {"time": 0.5, "rotation": [100, 20, 30]}, {"time": 1, "rotation": [170, 20, 30]}]}]})");
    for (const char* clip : {"Axes", "Bones"}) {
        animation->play(clip);
        for (const float angle : {100.0f, 170.0f}) {
            // Ten frames of 0.05 s lead to the key at 0.5 s, and ten more to the one at 1 s.
            for (int i = 0; i < 10; ++i) world.frame(0.05);
            const Quat wanted = fromEuler({angle, 20, 30});
            // A quaternion and its negative are the same rotation, hence the absolute value.
            EXPECT_GT(std::abs(glm::dot(child->localRotation(), wanted)), 0.99999f) << clip << " " << angle;
        }
        animation->stop();
    }
}

TEST_F(AnimationTest, EventsFireOnceARoundAndMayChangeWhatPlays) {
    // Events look for their operation on the object that holds the Animation, so a second Lamp is
    // needed there.
    SceneObject* host = lamp->object().parent();
    Lamp* listener = host->addComponent<Lamp>();
    addClip("Loop", R"({"length": 0.4, "loop": true, "events": [
        {"time": 0.4, "call": "Call", "argument": 3}, {"time": 0, "call": "Call", "argument": 1},
        {"time": 0.3, "call": "Call", "argument": 2}, {"time": 0.3, "call": "Unknown"}]})");
    animation->play("Loop");
    // Rounds begin at 0, 0.4 and 0.8 s. The first two give 1, 2, 3 each, with the event at 0.4 s
    // coming before the one at 0 of the next round, and the third has just given its 1.
    for (int i = 0; i < 7; ++i) world.frame(0.125);  // 0.875 seconds
    EXPECT_EQ(listener->calls, (std::vector<int>{1, 2, 3, 1, 2, 3, 1}));

    addClip("Once", R"({"length": 0.1, "events": [{"time": 0.1, "call": "Call", "argument": 9}]})");
    listener->calls.clear();
    // The first call restarts the clip from within its own event; the second leaves it stopped.
    listener->onCall = [&] {
        animation->stop();
        if (listener->calls.size() < 2) animation->play("Once");
    };
    animation->play("Once");
    world.frame(0.2);
    EXPECT_TRUE(animation->isPlaying()) << "restarted by its own event";
    world.frame(0.2);
    EXPECT_FALSE(animation->isPlaying());
    // Destroys the Animation while it is handing out an event, so nothing may touch animation or
    // listener after this frame.
    listener->onCall = [&] { host->destroyNow(); };
    animation->play("Once");
    world.frame(0.2);
    EXPECT_TRUE(errors.empty());
}

TEST_F(AnimationTest, ClipsQueueAndStopWithTheirObject) {
    animation->clip = addClip("Rise", Rise);
    addClip("Next", R"({"length": 0.2})");
    EXPECT_FALSE(animation->play("Missing"));
    // Nothing is playing, so Rise starts right away and Next waits for its end at 0.4 s.
    EXPECT_TRUE(animation->queue("Rise"));
    EXPECT_TRUE(animation->queue("Next"));
    world.frame(0.3);
    EXPECT_TRUE(animation->isPlaying("Rise"));
    world.frame(0.3);
    EXPECT_TRUE(animation->isPlaying("Next"));
    world.frame(0.3);
    EXPECT_FALSE(animation->isPlaying());

    // Each time the object is activated, the default clip plays from its start, unless another clip was requested.
    object->setActive(false);
    object->setActive(true);
    world.frame(0.1);
    EXPECT_NEAR(object->localPosition().y, 10, 1e-3f);
    object->setActive(false);
    EXPECT_FALSE(animation->isPlaying());
    // A request made while the object is off is kept and takes the place of the default clip.
    animation->play("Next");
    object->setActive(true);
    EXPECT_TRUE(animation->isPlaying("Next"));
}

TEST_F(AnimationTest, ClipsFollowGameTimeRealTimeOrAManualPosition) {
    addClip("Rise", Rise);
    world.clock().timeScale = 0;
    animation->play("Rise");
    world.frame(0.1);
    EXPECT_FLOAT_EQ(object->localPosition().y, 0);
    animation->useRealTime = true;
    world.frame(0.1);
    EXPECT_NEAR(object->localPosition().y, 10, 1e-3f);

    // Half of 0.4 s is a height of 20. A sampled position holds for the following frame; otherwise
    // that frame would move on to 30.
    for (int i = 0; i < 3; ++i) {
        animation->state("Rise")->setNormalizedTime(0.5f);
        animation->sample();
        world.frame(0.1);
        EXPECT_NEAR(object->localPosition().y, 20, 1e-3f);
    }
    world.frame(0.1);
    EXPECT_NEAR(object->localPosition().y, 30, 1e-3f) << "goes on alone when nobody samples any more";

    animation->stop();
    // The static form poses an object directly, without starting playback.
    Animation::sample(*object, animation->state("Rise")->clip(), 0.1f);
    EXPECT_NEAR(object->localPosition().y, 10, 1e-3f);
    EXPECT_FALSE(animation->isPlaying());
}

TEST_F(AnimationTest, BrokenClipsAreRefused) {
    // In turn: a curve without keys, a length that is text, a negative time, an unknown member and
    // an unknown ease.
    for (const char* text : {R"({"curves": [{"target": "Object.pos.x"}]})", R"({"length": "inf"})",
                             R"({"events": [{"time": -1, "call": "Call"}]})", R"({"lenght": 1})",
                             R"({"curves": [{"target": "Object.pos.x", "keys": [{"ease": "Bounce"}]}]})"})
        EXPECT_THROW(AnimationClip::parse(text), JsonError) << text;
    const auto empty = AnimationClip::parse("{}");
    empty->name = "Empty";
    empty->loop = true;
    animation->addClip(empty);
    animation->play("Empty");
    world.frame(0.1);
    EXPECT_TRUE(animation->isPlaying()) << "an endless clip of no length";
}

TEST_F(AnimationTest, ShippedClipsMoveAPanel) {
    object->addComponent<UIPanel>();
    // The panel is there for curves that aim at its fields, and the resources are read from the
    // source tree.
    resources().setFolder(fs::path(SOURCE_DIR) / "content/resources");
    for (const auto& file : fs::directory_iterator(resources().folder() / "UI/Anim")) {
        // Removes two extensions, one with each stem().
        const std::string name = file.path().stem().stem().string();
        const auto clip = resources().load<AnimationClip>("UI/Anim/" + name);
        ASSERT_TRUE(clip) << name;
        EXPECT_GT(clip->length, 0) << name;
        EXPECT_EQ(clip->clipName(), name);
        Animation::sample(*object, *clip, clip->length);
    }
    // Comparing with an empty list, instead of calling empty(), makes a failure print the
    // messages.
    EXPECT_EQ(errors, std::vector<std::string>{});
}
