/*
 * Loads assets from bundles on the host and checks that requests end properly even when callbacks
 * make new requests, withdraw others or throw. It also covers what is unloaded at the end of a
 * round, when the list names another version, and when a ground's bundle goes. Objects and texts
 * report to the same answers, so their order across types can be compared. Most tests run some
 * frames beyond the last expected answer or look at the loaded data, because an answer alone does
 * not show that nothing else happened.
 */
#include "assets/AssetbundleData.h"
#include "assets/BundleLoads.h"
#include "game/assets/BundleFixture.h"

using namespace archery;

namespace {

class BundleLoadsTest : public BundleTest {
protected:
    using Answers = std::vector<std::string>;
    const std::string object = R"({"format": 1, "name": "Deer", "components": [{"type": "Light"}]})";

    // Adds to answers like ask, but for an object, and remembers the object in original. A failed
    // request sets original to null.
    void askObject(const std::string& name, int save = SaveFlag::Global, bool withData = false) {
        assets().LoadGameObject(name, save,
                                {&owner, name,
                                 [this](bool, const std::string& asked, SceneObject* given) {
                                     answers.push_back(given ? asked : "-" + asked);
                                     original = given;
                                 }},
                                withData, false, true);
    }
    // Does not keep the object alive: it becomes empty when the object is destroyed, which the
    // tests use to notice unloading.
    Ref<SceneObject> original;
};

}  // namespace

TEST_F(BundleLoadsTest, EveryRequestIsAnsweredOnceWithTheRequestedType) {
    // Two files share the asset name Deer, so the requested type must decide between the text and
    // the object.
    offer("deer", bundleOf("deer", {{"Deer.txt", "text"}, {"Deer.obj.json", object}, {"Other.txt", "other"}}));
    askObject("deer^Deer");
    ask("deer^Deer");
    // This has the same owner and name as the request before it, so the two get one answer
    // together. With the object, again, Other and None that makes five.
    ask("deer^Deer");  // the same asset again
    ask("deer^None");
    assets().LoadScriptInfo("deer^Deer", SaveFlag::Global,
                            {&owner, "again",
                             [this](const auto&) {
                                 answers.push_back("again");
                                 ask("deer^Other");
                                 // Thrown after the nested request, so both deer^Other and the
                                 // waiting deer^None must still be answered.
                                 throw std::runtime_error("does not keep the others from their answers");
                             }},
                            true, false);
    EXPECT_TRUE(answered(5));
    idle();
    EXPECT_EQ(answers, (Answers{"deer^Deer", "deer^Deer", "again", "deer^Other", "-deer^None"}));
    EXPECT_EQ(original->name, "Deer");
    EXPECT_FALSE(original->activeInHierarchy());
}

TEST_F(BundleLoadsTest, WithdrawingTheOnlyRequestLetsTheNextBundleLoad) {
    for (const char* name : {"deer", "wolf"})
        offer(name, bundleOf(name, {{"A.txt", "a"}, {"B.txt", "b"}, {"C.txt", "c"}}));
    assets().LoadScriptInfo("deer^A", SaveFlag::Global,
                            {&owner, "a",
                             [this](const auto&) {
                                 answers.push_back("a");
                                 // At this point deer^B is the last request that waits for deer.
                                 // Once it is gone, wolf must still get its turn.
                                 assets().CancelReserve("deer^B", note("deer^B"));
                             }},
                            true, false);
    ask("deer^B");
    ask("wolf^C");
    EXPECT_TRUE(answered(2));
    idle();
    EXPECT_EQ(answers, (Answers{"a", "wolf^C"}));
    // The withdrawal has not harmed the loaded deer: B is given within the call, without another
    // frame.
    ask("deer^B");
    EXPECT_EQ(answers.back(), "deer^B");
}

TEST_F(BundleLoadsTest, CallbacksThatRequestAndWithdrawDoNotStopTheLoading) {
    for (const char* name : {"deer", "howl", "wolf", "duck"}) {
        offer(name, bundleOf(name, {{"A.txt", "a"}}));
        ask(std::string(name) + "^A");
    }
    // All four bundles are loaded before the nested requests start, so what follows depends on
    // loading assets, not on downloads.
    EXPECT_TRUE(answered(4));
    const auto request = [this](const std::string& name, bool isAsync, const std::function<void()>& then) {
        assets().LoadScriptInfo(name, SaveFlag::Global, {&owner, name, [then](const auto&) { then(); }}, isAsync,
                                false);
    };
    const auto onWolf = [&] {
        ask("duck^B");
        ask("duck^C");
        // Withdraws the very request whose callback is running, since request uses the asset's
        // name for the callback too.
        assets().CancelReserve("wolf^B", note("wolf^B"));
    };
    const auto onHowl = [&] { request("wolf^B", true, onWolf); };
    // The chain runs from deer^B over howl^B, which is requested synchronously, to wolf^B and on
    // to the two requests for duck. The bundles contain nothing but A, yet callbacks run for
    // missing assets as well.
    request("deer^B", true, [&] { request("howl^B", false, onHowl); });
    // Four answers from the beginning plus the two for duck^B and duck^C; the chained callbacks
    // add none themselves.
    EXPECT_TRUE(answered(6));
}

TEST_F(BundleLoadsTest, RepeatedRequestsForAMissingSoundDoNotFreezeTheGame) {
    offer("deer", bundleOf("deer", {{"A.txt", "a"}}));
    int tries = 0;
    std::function<void()> askSound = [&] {
        assets().LoadSound(
            "deer^Howl", SaveFlag::Global,
            [&](const std::string&, const auto&) {
                // The limit ends the repetition. If the answers came within the same frame, all
                // 1000 tries would be over before framesUntil could look at the count.
                if (++tries < 1000) askSound();
            },
            false);
    };
    askSound();
    EXPECT_TRUE(framesUntil([&] { return tries > 3; }));
    EXPECT_LT(tries, 100) << "later tries come in later frames";
}

TEST_F(BundleLoadsTest, TheEndOfARoundUnloadsWhatWasLoadedOnlyForIt) {
    for (const char* name : {"round", "both", "base"}) offer(name, bundleOf(name, {{"Deer.obj.json", object}}));
    // The part before the @ names the bundle that this one builds on.
    offer("base@fur", bundleOf("base@fur", {{"fur.txt", "x"}}));
    askObject("both^Deer", SaveFlag::Global | SaveFlag::Ingame);
    EXPECT_TRUE(answered(1));
    // The next askObject overwrites original, so the object from both is remembered separately.
    const Ref<SceneObject> kept = original;
    askObject("round^Deer", SaveFlag::Ingame);
    EXPECT_TRUE(answered(2));
    ask("base@fur");
    EXPECT_TRUE(answered(3));
    EXPECT_EQ(answers.back(), "base@fur");
    // The four are both, round, base@fur and base.
    EXPECT_EQ(local.host.requestCount(), 4) << "the bundle's base is downloaded, too";

    // both stays because it was also requested with Global. base@fur was requested with Global
    // too, but base merely came along with it, so base goes now and takes base@fur with it.
    assets().ClearIngameAssets();
    EXPECT_FALSE(original) << "originals are destroyed with their bundle";
    EXPECT_TRUE(kept);
    EXPECT_TRUE(assets().GetLoadedData<SceneObject>("both^Deer", SaveFlag::None));
    EXPECT_FALSE(assets().GetLoadedData<SceneObject>("round^Deer", SaveFlag::None));
    EXPECT_FALSE(assets().GetLoadedData<TextAsset>("base@fur", SaveFlag::None)) << "its base is gone";
    assets().Clear();
    EXPECT_FALSE(kept);
}

TEST_F(BundleLoadsTest, AnotherVersionInTheListReplacesALoadedBundle) {
    offer("deer", bundleOf("deer", {{"A.txt", "old"}}));
    ask("deer^A");
    EXPECT_TRUE(answered(1));
    const std::string newer = bundleOf("deer", {{"B.txt", "new"}});
    writeFile(local.served("ab/2/deer.ab"), newer);
    // The new list names folder 2 and another hash. The loaded version has no B, so an answer
    // without a minus proves that the new file was fetched.
    assets().LoadAssetList(false, "2,deer.ab,0," + bundleHash(newer) + "\n");
    ask("deer^B");
    EXPECT_TRUE(answered(2));
    EXPECT_EQ(answers.back(), "deer^B");
}

TEST_F(BundleLoadsTest, AGroundIsNotLoadedTwiceAndUnloadsWithItsBundle) {
    offer("mapmeadow", bundleOf("mapmeadow", {{"MapMeadow.obj.json", R"({"format": 1, "roots": [{"name": "Land"}]})"}},
                                "MapMeadow"));
    // The callback gets just the name, whether or not there is such a ground, so the tests must
    // count the scene's roots to see what was loaded.
    const auto load = [&](const std::string& name) {
        assets().LoadScene(name, SaveFlag::Global,
                           {&owner, "scene", [this](const std::string& asked) { answers.push_back(asked); }}, true,
                           true, false);
    };
    load("MapMeadow");
    EXPECT_TRUE(answered(1));
    ASSERT_EQ(world.roots("MapMeadow").size(), 1u);
    load("MapMeadow");
    EXPECT_TRUE(answered(2));
    EXPECT_EQ(world.roots("MapMeadow").size(), 1u) << "it is not loaded a second time";
    // The scene is removed while its bundle stays loaded; the next request must notice this and
    // build the ground again.
    world.unloadScene("MapMeadow");
    load("MapMeadow");
    EXPECT_TRUE(answered(3));
    EXPECT_EQ(world.roots("MapMeadow").size(), 1u);
    assets().Clear();
    EXPECT_TRUE(world.roots("MapMeadow").empty());

    // A ground that no bundle has is answered within the call, without a frame.
    load("MapNowhere");
    EXPECT_EQ(answers, (Answers{"MapMeadow", "MapMeadow", "MapMeadow", "MapNowhere"}));
}
