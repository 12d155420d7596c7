// Grounds and animals, from small bundles and from those that come with the game.

#include "assets/loaderAnimal.h"
#include "assets/loaderMap.h"
#include "assets/loaderMapAmbient.h"
#include "data/tables/WorldTables.h"
#include "engine/model/ModelView.h"
#include "engine/navigation/NavMesh.h"
#include "engine/object/Layers.h"
#include "game/assets/BundleFixture.h"
#include "hunt/AnimalManager.h"
#include "hunt/BaseAnimal.h"
#include "hunt/BasePreset.h"
#include "hunt/BaseRound.h"
#include "net/engine/CEncryptor.h"

using namespace archery;

namespace {

std::string loaderData(const std::string& plain) {
    std::string utf16;
    for (const char c : plain) utf16 += {c, '\0'};
    const std::string archive = zipOf(utf16);
    return toBase64({reinterpret_cast<const uint8_t*>(archive.data()), archive.size()});
}

class LoaderTest : public BundleTest {
protected:
    LoaderTest() { ResourceManager::Clear(); }
    ~LoaderTest() override {
        map.Clear();
        ResourceManager::Clear();
    }

    std::string ground(const std::string& data) {
        return R"({"format": 1, "roots": [
            {"name": "Bare"},
            {"name": "Lights", "children": [{"name": "Sun", "components": [{"type": "Light"}]},
                {"name": "Lamp", "components": [{"type": "Light", "data": {"type": "Point"}}]}]},
            {"name": "Data", "components": [{"type": "AssetBundleEtcData", "data": {"ScriptData": ")" +
               loaderData(data) + R"("}}]}]})";
    }
    bool loaded() {
        return framesUntil([&] { return map.IsLoadComplete(); });
    }

    loaderMap map;
    std::vector<Ref<Light>> lights;
    const std::string music = readFile(SOURCE_DIR "/content/resources/Sound/UI/ButtonTap.ogg").value();
};

}  // namespace

TEST_F(LoaderTest, AGroundIsCompleteWhenItsMusicIsThere) {
    offer("valley",
          bundleOf("valley", {{"Valley.obj.json", ground(R"({"bgm": "Tune", "amb": "Nowhere"})")}}, "Valley"));
    offer("tunes", bundleOf("tunes", {{"Tune.ogg", music}}), "Tune");
    map.LoadAsync("Valley", false, &lights);
    EXPECT_FALSE(map.IsLoadComplete());
    EXPECT_TRUE(loaded());
    EXPECT_FALSE(map.IsLoadFailed());
    EXPECT_TRUE(map.GetLoadedBGMClip(true));
    EXPECT_FALSE(map.GetLoadedBGMClip(false));
    ASSERT_EQ(lights.size(), 1u);
    EXPECT_EQ(lights[0]->object().name, "Sun");
    map.Clear();
    EXPECT_FALSE(map.IsLoadComplete());
}

TEST_F(LoaderTest, AGroundThatLacksSomethingIsCompleteAllTheSame) {
    offer("valley", bundleOf("valley", {{"Valley.obj.json", ground(R"({"bgm": "Tune"})")}}, "Valley"));
    offer("tunes", bundleOf("tunes", {{"Other.ogg", music}}), "Tune");
    map.LoadAsync("Valley", false, nullptr);
    EXPECT_TRUE(loaded());
    EXPECT_FALSE(map.IsLoadFailed());
    map.Clear();

    for (const char* name : {"Nowhere", "", "tunes"}) {
        map.LoadAsync(name, false, nullptr);
        EXPECT_TRUE(loaded()) << name;
        EXPECT_TRUE(map.IsLoadFailed()) << name;
        map.Clear();
    }
}

TEST_F(LoaderTest, AClearedGroundComesNoMore) {
    offer("valley", bundleOf("valley", {{"Valley.obj.json", ground("{}")}}, "Valley"));
    map.LoadAsync("Valley", false, &lights);
    map.Clear();
    idle(20);
    EXPECT_FALSE(map.IsLoadComplete());
    EXPECT_TRUE(lights.empty());
}

TEST_F(LoaderTest, AnimalsAreMadeFromOneTemplate) {
    const std::string deer = R"({"format": 1, "name": "Deer", "components": [{"type": "BaseAnimal"}]})";
    offer("deer", bundleOf("deer", {{"Deer.obj.json", deer}}));
    offer("stone", bundleOf("stone", {{"Stone.obj.json", R"({"format": 1, "name": "Stone"})"}}));
    loaderAnimal animals;
    const auto note = [this](const std::string& key) -> delegateAnimalCallback {
        return {&owner, key, [this, key](bool, const std::string& name, int id, SceneObject* animal, int arg) {
                    const bool isShown = animal && animal->activeSelf();
                    answers.push_back(log::join(key, ' ', name, ' ', id, ' ', arg, isShown ? "" : " none"));
                }};
    };
    animals.GetAnimal(note("a"), 1, "Deer", -5);
    animals.GetAnimal(note("b"), 1, "Deer", -6);
    animals.GetAnimal(note("c"), 2, "Deer", -7);
    animals.GetAnimal(note("d"), 3, "Stone", 0);
    EXPECT_FALSE(animals.IsLoadComplete());
    EXPECT_TRUE(answered(5));
    std::ranges::stable_sort(answers);
    EXPECT_EQ(answers, (std::vector<std::string>{"a Deer 1 -5", "a Deer 2 -5", "b Deer 1 -5", "b Deer 2 -5",
                                                 "d Stone 3 0 none"}));
    EXPECT_TRUE(animals.IsLoadComplete());

    const int templates = AnimalManager::Instance()->TransSelf()->childCount();
    EXPECT_EQ(templates, 1);
    animals.GetAnimal(note("e"), 9, "Deer", 4);
    EXPECT_EQ(answers.back(), "e Deer 9 4");
    animals.ClearPool();
    idle();
    EXPECT_EQ(AnimalManager::Instance()->TransSelf()->childCount(), 0);

    // Only requests of the hunt are taken back.
    answers.clear();
    assets().Clear();
    ResourceManager::Clear();
    animals.GetAnimal(note("hunt"), 1, "Deer", -1);
    animals.GetAnimal(note("lobby"), 1, "Stone", 0);
    animals.Clear(true);
    EXPECT_TRUE(answered(1));
    idle(20);
    EXPECT_EQ(answers, (std::vector<std::string>{"lobby Stone 1 0 none"}));
}

TEST_F(LoaderTest, TheShippedGroundsAreWhole) {
    AssetDefines::s_shippedFolder = BINARY_DIR "/shipped";
    resources().setFolder(SOURCE_DIR "/content/resources");
    const auto list = readFile(AssetManager::GetStreamingAssetResourceFolder(false) / "1.av");
    ASSERT_TRUE(list);
    assets().LoadAssetList(true, *list);
    assets().LoadLookupTable();
    for (const char* name : {"MapForest", "MapLake", "MapMountain", "MapCanyon", "MapSnowfield", "MapMeadow"}) {
        SCOPED_TRACE(name);
        lights.clear();
        map.LoadAsync(name, false, &lights);
        ASSERT_TRUE(loaded());
        ASSERT_FALSE(map.IsLoadFailed());
        EXPECT_TRUE(map.GetLoadedBGMClip(true));
        const auto* round = world.findComponent<BaseRound>();
        EXPECT_TRUE(round && round->GetAMB());
        EXPECT_TRUE(NavMesh::current());

        // The sun shines from where the sky shows it.
        ASSERT_EQ(lights.size(), 1u);
        EXPECT_EQ(lights[0]->object().layer(), layerNumber("Sun"));
        ASSERT_TRUE(SceneAir::current());
        const Vec3 toSun = SceneAir::valueOf(SceneAir::current()->source(), "light");
        EXPECT_GT(glm::dot(lights[0]->object().forward(), -glm::normalize(toSun)), 0.9999f);

        CRefStage stage;
        stage.MapAssetName = name;
        stage.PresetMaxCount = 3;
        Ref<BasePreset> preset;
        map.LoadPreset({&owner, "preset", [&](const std::string&, BasePreset* given) { preset = given; }}, &stage,
                       false);
        ASSERT_TRUE(framesUntil([&] { return preset != nullptr; }));
        EXPECT_TRUE(preset->StartPoint && preset->SpawnParent && preset->CourseParent);
        EXPECT_EQ(preset->object().scene(), name);
        map.Clear();
        world.unloadScene(name);
        EXPECT_FALSE(preset);
    }

    Ref<SceneObject> deer;
    loaderAnimal animals;
    animals.GetAnimal({&owner, "deer", [&](bool, const std::string&, int, SceneObject* given, int) { deer = given; }},
                      1, "Deer", 0);
    ASSERT_TRUE(framesUntil([&] { return deer != nullptr; }));
    EXPECT_TRUE(deer->getComponent<BaseAnimal>()->m_Renderer->model->findClip("Walk"));
}
