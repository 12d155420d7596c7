/*
 * Requests assets by names such as "deer^Deer", a bundle and an asset within it, and records the
 * answers as text to compare their order, name and object. ResourceManager's state is static and
 * outlives a test, so the fixture clears it before and after each one. An answer comes inside the
 * request if nothing has to be loaded, otherwise in a later frame.
 */
#include "assets/BundleDownloads.h"
#include "assets/ResourceManager.h"
#include "game/assets/BundleFixture.h"

using namespace archery;

namespace {

class ResourceManagerTest : public BundleTest {
protected:
    ResourceManagerTest() {
        ResourceManager::Clear();
        const std::string object = R"({"format": 1, "name": "Deer"})";
        offer("deer", bundleOf("deer", {{"Deer.obj.json", object}}));
        writeFile(local.kept("../builtin/Stand/In.obj.json"), R"({"format": 1, "name": "StandIn"})");
    }
    ~ResourceManagerTest() override { ResourceManager::Clear(); }

    // A callback that adds "key name object" to `answers`, with "?" after the key if `isDefault` is true.
    delegateAssetLoading note(const std::string& key) {
        return {&owner, key, [this, key](bool isDefault, const std::string& name, AssetEnum, const AssetObject& given) {
                    answers.push_back(key + (isDefault ? "? " : " ") + name + " " +
                                      (given.object ? given.object->name : "-"));
                }};
    }
    using Answers = std::vector<std::string>;
};

}  // namespace

TEST_F(ResourceManagerTest, RequestsAreAnsweredInOrderAndCachedAssetsAtOnce) {
    ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, note("a"));
    ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, note("b"));
    EXPECT_TRUE(answers.empty());
    EXPECT_TRUE(answered(2));
    idle();
    // A request made inside the callback is answered there, too.
    int asked = 0;
    // The delegate refers to itself and asks again on its calls 1 and 2, so the recursion ends at
    // asked == 3 without a frame in between.
    delegateAssetLoading again = {&owner, "again", [&](bool, const std::string&, AssetEnum, const AssetObject&) {
                                      if (++asked < 3)
                                          ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, again);
                                  }};
    ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, again);
    EXPECT_EQ(asked, 3);
    ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, note("c"), false, false, {}, "ignored");
    EXPECT_EQ(answers, (Answers{"a deer^Deer Deer", "b deer^Deer Deer", "c deer^Deer Deer"}));

    // Without its bundle the asset is gone; the next request loads both again.
    assets().Clear();
    ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, note("d"));
    EXPECT_TRUE(answered(4));
    EXPECT_EQ(answers.back(), "d deer^Deer Deer");
}

TEST_F(ResourceManagerTest, MissingAssetsAreAnsweredByTheirStandIn) {
    ResourceManager::AssetBundleLoad("deer^None", AssetEnum::Animal, note("a"), false, false, "Stand/In", "None");
    EXPECT_TRUE(answered(1));
    ResourceManager::AssetBundleLoad("deer^None", AssetEnum::Animal, note("b"));
    ResourceManager::AssetBundleLoad("", AssetEnum::Animal, note("c"), false, false, "Stand/In");
    ResourceManager::AssetBundleLoad("unlisted^Deer", AssetEnum::Animal, note("d"));
    ResourceManager::LoadVolatileAssetBundle("deer^", AssetEnum::Animal, SaveFlag::Global, note("e"));
    // The empty name is reported as a default, hence "?" and two spaces. No frames run after the
    // first answer, so b to e are answered inside their calls, d and e without an object.
    EXPECT_EQ(answers, (Answers{"a None StandIn", "b None StandIn", "c?  StandIn", "d unlisted^Deer -", "e deer^ -"}));
}

TEST_F(ResourceManagerTest, AStandInServesUntilTheHostHasTheAsset) {
    local.host.setFaults({{"/ab/1/deer.ab", EHostFault::Status, 404, BundleDownloads::MostRefusals}});
    for (const size_t asked : {1u, 2u, 3u}) {
        ResourceManager::AssetBundleLoad("deer^Deer", AssetEnum::Animal, note("a"), false, false, "Stand/In", "Deer");
        EXPECT_TRUE(answered(asked));
    }
    EXPECT_EQ(answers, (Answers{"a Deer StandIn", "a Deer Deer", "a Deer Deer"}));
}

TEST_F(ResourceManagerTest, JoiningALoadGivesAnInterimAnswerAndLoadsCanBeCancelled) {
    const auto ask = [](const delegateAssetLoading& callback) {
        ResourceManager::LoadVolatileAssetBundle("deer^Deer", AssetEnum::Animal, SaveFlag::Global, callback);
    };
    const delegateAssetLoading second = note("b");
    ask(note("a"));
    ask(second);
    ask(second);
    // b joins the running load twice and hears at once each time, without an object. The repeated
    // delegate gets only one final answer, which makes 2 interim and 2 final ones.
    EXPECT_EQ(answers, (Answers{"b? deer^Deer -", "b? deer^Deer -"}));
    EXPECT_TRUE(answered(4));
    EXPECT_EQ(answers[2], "a deer^Deer Deer");
    EXPECT_EQ(answers[3], "b deer^Deer Deer");

    assets().Clear();
    ask(note("c"));
    // A newly built delegate cancels the first, so they are matched by owner and key, not by the
    // function itself.
    ResourceManager::AssetBundleCancelReserve("deer^Deer", AssetEnum::Animal, note("c"));
    idle(20);
    EXPECT_EQ(answers.size(), 4u);
}
