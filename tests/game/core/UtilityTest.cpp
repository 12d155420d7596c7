/*
 * Checks the small helpers for angles, text, clips, object searches, events and web addresses.
 * Most tests call a helper directly and compare its answer, with missing objects, names and
 * arguments among the inputs. The clip tests use a fixture that stops the scaled clock, so that
 * only helpers working in real time can move an animation. The address tests replace the program
 * or the function that opens an address and must put the former one back, because both belong to
 * the whole process.
 */
#include <gtest/gtest.h>

#include "core/AniUtility.h"
#include "core/ApplicationUtil.h"
#include "core/GameObjectUtility.h"
#include "core/StringUtility.h"
#include "core/TransformUtility.h"
#include "core/Utility.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

using namespace archery;

TEST(Utility, AnglesGoClockwiseAndTakeTheShortWay) {
    const Vec3 ahead(0, 0, 1);
    EXPECT_NEAR(Utility::CalculateAngle(ahead, {1, 0, 0}), 90, 1e-3f);
    EXPECT_NEAR(Utility::CalculateAngle(ahead, {-1, 0, 0}), 270, 1e-3f);
    EXPECT_NEAR(Utility::CalculateAngle(ahead, {0, 0, -2}), 180, 1e-3f);
    // A tiny angle to the left is just under 360. Taken from 360 as a float, something like
    // 0.000006 degrees is lost in rounding and would give 360 itself, which is outside the range.
    for (const float left : {1e-2f, 1e-4f, 1e-7f, 1e-20f})
        EXPECT_LT(Utility::CalculateAngle(ahead, {-left, 0, 1}), 360) << left;
    // The result is the second angle, moved by full turns to lie nearest to the first: from 350 to
    // 10 is 20 degrees onwards, hence 370.
    EXPECT_EQ(Utility::ClosestRot(350, 10), 370);
    EXPECT_EQ(Utility::ClosestRot(10, 350), -10);
    EXPECT_EQ(Utility::ClosestRot(10, 20), 20);
    // Angles are compared with the limits as turns from -180 to 180, but the answer keeps the sign
    // of the input: 200 is -160, is held at -30 and comes back as 330, while -45 comes back as
    // -30.
    for (const auto& [asked, held] :
         {std::pair{200, 330}, {340, 340}, {45, 30}, {10, 10}, {-45, -30}, {-10, -10}, {370, 10}, {-370, -10}})
        EXPECT_EQ(Utility::ClampRot(static_cast<float>(asked), -30, 30), held) << asked;
}

TEST(Utility, FormattingNeverFails) {
    EXPECT_EQ(Utility::SafeStringFormat("{0} / {1}", 3, "x"), "3 / x");
    // The format asks for a second argument that is not there; the answer is an empty text, not an
    // exception.
    EXPECT_EQ(Utility::SafeStringFormat("{1}", 3), "");
}

namespace {

class Counter : public Component {
public:
    int calls = 0;
    void count() { ++calls; }
};

class ClipPlayTest : public testing::Test {
protected:
    void SetUp() override {
        // The clips' events call "Count" by this name, so it has to be registered for calls to be
        // counted.
        componentRegistry().add<Counter>("Counter").operation("Count", &Counter::count);
        SceneObject* object = SceneObject::create("animated");
        counter = object->addComponent<Counter>();
        animation = object->addComponent<Animation>();
        for (const char* name : {"Once", "Loop", "Empty"}) {
            const auto clip = AnimationClip::parse(R"({"length": 0.3, "events": [{"time": 0, "call": "Count"},
                {"time": 0.25, "call": "Count"}], "curves": [{"target": "Object.pos.x", "keys":
                [{"time": 0, "value": 0}, {"time": 0.3, "value": 3}]}]})");
            clip->name = name;
            // "Once" is the only clip that ends by itself; "Empty" loops as well and has no length
            // to run through.
            clip->loop = clip->name != "Once";
            if (clip->name == "Empty") clip->length = 0;
            animation->addClip(clip);
        }
        // With the scaled clock stopped, the clips advance only through the routine of
        // AnimationPlay.
        world.clock().timeScale = 0;
    }
    // The number of frames of 0.1 s until the callback is called: 0 if at once, -1 if never.
    int framesOf(const char* clip, float endTime = 0, float speed = 1) {
        bool isDone = false;
        counter->calls = 0;
        counter->startRoutine(Utility::AnimationPlay(
            animation, clip, [&isDone] { isDone = true; }, endTime, speed));
        // The flag is looked at before each frame, so a callback made at once counts as 0. Twenty
        // frames are 2 s, several times the clip's length, and stand for never.
        for (int frame = 0; frame <= 20; ++frame) {
            if (isDone) return frame;
            world.frame(0.1);
        }
        // The callback holds a reference to the local flag, so the routine must not outlive this
        // call.
        counter->stopRoutines();
        return -1;
    }

    World world;
    Ref<Counter> counter;
    Ref<Animation> animation;
};

}  // namespace

TEST_F(ClipPlayTest, ClipsRunInRealTimeAndCallBackWhenTheyEnd) {
    // A missing clip and a speed of zero could never reach an end, so both call back at once and
    // do not leave the caller waiting.
    EXPECT_EQ(framesOf("Missing"), 0);
    EXPECT_EQ(framesOf("Once", 0, 0), 0);
    EXPECT_EQ(framesOf("Once"), 4) << "three frames, and one after the end";
    EXPECT_EQ(counter->calls, 2);
    EXPECT_FLOAT_EQ(animation->object().localPosition().x, 3);
    EXPECT_FALSE(animation->isPlaying());
    // At double speed 0.3 s shrink to 0.15 s, which takes two frames, and the callback follows one
    // frame later.
    EXPECT_EQ(framesOf("Once", 0, 2), 3);

    EXPECT_EQ(framesOf("Loop"), -1);
    EXPECT_EQ(counter->calls, 2) << "events come once, however often the clip loops";
    // An end time stops a looping clip that would otherwise run on, and a looping clip without
    // length ends too.
    EXPECT_NE(framesOf("Loop", 1), -1);
    EXPECT_NE(framesOf("Empty"), -1);
}

TEST_F(ClipPlayTest, RestartFallsBackToTheDefaultClip) {
    // The cast gives the null pointer the type of an animation. The answer is the length of the
    // clip that was started, so 0 means that nothing plays.
    EXPECT_EQ(AniUtility::SafePlay(static_cast<Animation*>(nullptr), "Once"), 0);
    EXPECT_EQ(AniUtility::SafePlay(animation.get(), "Missing"), 0);
    // The clips are kept in the order they were added, so the first is "Once"; it is now played in
    // place of the missing name.
    animation->clip = animation->clips.front();
    EXPECT_FLOAT_EQ(AniUtility::SafePlay(animation.get(), "Missing"), 0.3f);
    EXPECT_TRUE(animation->isPlaying("Once"));
    AniUtility::Reset(animation.get(), "Loop");
    EXPECT_FALSE(animation->isPlaying());
}

TEST(Helpers, SearchesGoDepthFirst) {
    World world;
    SceneObject* root = SceneObject::create("root");
    SceneObject* first = SceneObject::create("A", root);
    SceneObject* deep = SceneObject::create("Same", first);
    SceneObject* shallow = SceneObject::create("Same", root);
    deep->tag = "Leg";
    shallow->tag = "Leg";
    first->tag = "Head";
    using namespace TransformUtility;
    // The deeper object wins over the nearer one, because the search finishes the branch of "A"
    // before it goes on to the next child of the root.
    EXPECT_EQ(FindChildByName(root, "Same"), deep);
    EXPECT_EQ(FindChildByName(root, "SAME"), nullptr);
    // The third argument makes the search ignore upper and lower case.
    EXPECT_EQ(FindChildByName(root, "SAME", 1), deep);
    // An empty name gives back the starting object itself.
    EXPECT_EQ(FindChildByName(root, ""), root);
    EXPECT_EQ(FindChildByTag(root, "Leg"), deep);
    std::vector<std::string> tags = {"Leg", "Tail", "Head"};
    std::vector<Ref<Transform>> found;
    FindChildByTags(root, tags, found);
    // Tags that were found are taken out of the caller's list, so what remains is what is missing.
    // Each tag yields one object, in the order of the walk: "A" with "Head" first, then the deeper
    // "Leg".
    EXPECT_EQ(tags, std::vector<std::string>{"Tail"});
    ASSERT_EQ(found.size(), 2u);
    EXPECT_EQ(found[1].get(), deep);
}

namespace {
class Curtain : public MonoBehaviourObject {
public:
    // Counts the calls, to tell whether a switch went through the component or straight to its
    // object.
    void SetActive(bool state) override { ++switched, MonoBehaviourObject::SetActive(state); }
    int switched = 0;
};
}  // namespace

TEST(Helpers, SafeSetActiveCallsTheOverrideAndIgnoresMissingObjects) {
    World world;
    Ref<MonoBehaviourObject> curtain = SceneObject::create("curtain")->addComponent<Curtain>();
    Ref<SceneObject> object = &curtain->object();
    GameObjectUtility::SafeSetActive(curtain, false);
    EXPECT_FALSE(object->activeSelf());
    EXPECT_EQ(static_cast<Curtain&>(*curtain).switched, 1);
    // Switching the object itself does not go through the component's override, so the count stays
    // at 1.
    GameObjectUtility::SafeSetActive(object, true);
    EXPECT_EQ(static_cast<Curtain&>(*curtain).switched, 1);
    // Both references are empty from here on; the calls below only have to return without touching
    // the lost object.
    object->destroyNow();
    GameObjectUtility::SafeSetActive(curtain, true);
    GameObjectUtility::SafeSetActive(object, true);
    GameObjectUtility::SafeSetActive(nullptr, true);
}

TEST(Helpers, ClicksGoToTheLastHandlerOnly) {
    World world;
    Ref<SceneObject> button = SceneObject::create("button");
    std::string heard;
    GameObjectUtility::SafeSetClickEvent(button, [&] { heard += "old "; });
    // Setting a click handler replaces the former one, so "old" is never heard; the press handler
    // is kept separately.
    GameObjectUtility::SafeSetClickEvent(button, [&](SceneObject* clicked) { heard += clicked->name; });
    GameObjectUtility::SafeSetPressEvent(button, [&](bool isPressed) { heard += isPressed ? " down" : " up"; });
    auto& listener = UIEventListener::get(*button);
    listener.onClick();
    listener.onPress(true);
    EXPECT_EQ(heard, "button down");
    GameObjectUtility::SafeSetClickEvent(nullptr, [] {});
}

TEST(Helpers, TrimEndTakesOnlyTheEnd) {
    std::string text = " ab \n", blank = "   ";
    EXPECT_EQ(StringUtility::TrimEnd(text), " ab");
    // Text made only of spaces has to end up empty, without running past its start.
    EXPECT_EQ(StringUtility::TrimEnd(blank), "");
}

TEST(ApplicationUtil, KnowsWhenTheSystemHasNoProgramForAnAddress) {
    // The process number keeps test runs at the same time from sharing a folder.
    const fs::path folder = fs::temp_directory_path() / ("opener" + std::to_string(getpid()));
    // Copied into a string, because the pointer from getenv may no longer hold after setenv.
    const std::string path = getenv("PATH");
    // The folder comes first in the search path, so the script written below is found before an
    // installed xdg-open.
    setenv("PATH", (folder.string() + ":" + path).c_str(), 1);
    for (const bool isKnown : {true, false}) {
        // One script runs for a moment and ends well, the other ends at once with an error code;
        // only the second counts as having no program.
        writeFile(folder / "xdg-open", isKnown ? "#!/bin/sh\nsleep 0.1" : "#!/bin/sh\nexit 3");
        fs::permissions(folder / "xdg-open", fs::perms::owner_all);
        EXPECT_EQ(ApplicationUtil::OpenURL("market://details?id=hunt"), isKnown);
    }
    setenv("PATH", path.c_str(), 1);
    fs::remove_all(folder);
}

TEST(ApplicationUtil, OpensOnlyAddressesThatAreSafeToHandOver) {
    std::vector<std::string> opened;
    // Records each address and reports success, so a false answer from OpenURL comes from its own
    // check and not from the opener.
    const auto former = ApplicationUtil::SetOpener([&](const std::string& url) {
        opened.push_back(url);
        return true;
    });
    engine::log::setMinimumLevel(engine::log::Level::Error);
    const std::vector<std::string> good = {"https://example.com/a?b=c%20d#e", "mailto:help@example.com?subject=Hi",
                                           "market://details?id=hunt"};
    for (const std::string& url : good) EXPECT_TRUE(ApplicationUtil::OpenURL(url)) << url;
    // Refused are a missing or other scheme, a program option, an address without a host, a user
    // name before the host, and spaces, line breaks, quotes or shell characters.
    for (const char* url : {"", "http://example.com", "file:///etc/passwd", "javascript:alert(1)", "--help", "https://",
                            "https://a.example/$(id)", "https://a.example/`id`", "https://a.example/a b",
                            "https://user@a.example/", "mailto:a@b\n-x", "mailto:\"a\""})
        EXPECT_FALSE(ApplicationUtil::OpenURL(url)) << url;
    // The refused addresses must not even have reached the opener.
    EXPECT_EQ(opened, good);
    // OpenPage takes the same addresses except mail ones.
    for (const std::string& url : good) EXPECT_EQ(ApplicationUtil::OpenPage(url), !url.starts_with("mailto:")) << url;

    Utility::Share("", "Ann & Bob's");
    // The text is percent-encoded, because a bare & would end the body and begin another field of
    // the address.
    EXPECT_EQ(opened.back(), "mailto:?subject=&body=Ann%20%26%20Bob%27s");
    ApplicationUtil::SetOpener(former);
}
