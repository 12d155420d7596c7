// Loads grounds and animals, from small bundles and from those that are shipped with the game.

#include "assets/AssetLoaderImage.h"
#include "assets/BaseAssetLoaderIngames.h"
#include "assets/loaderMapAmbient.h"
#include "data/tables/WorldTables.h"
#include "engine/model/ModelView.h"
#include "engine/navigation/NavMesh.h"
#include "engine/object/Layers.h"
#include "game/assets/BundleFixture.h"
#include "hunt/animals/AnimalManager.h"
#include "hunt/animals/BaseAnimal.h"
#include "hunt/animals/loaderAnimal.h"
#include "hunt/ground/BasePreset.h"
#include "hunt/ground/BaseRound.h"
#include "hunt/ground/loaderMap.h"
#include "net/engine/CEncryptor.h"

using namespace archery;

namespace {

// Reads a real file from the source tree; a missing one ends the test with an exception.
std::string contentFile(const std::string& path) {
    return readFile(SOURCE_DIR "/content/resources/" + path).value();
}

// Packs text the way a ground or an animal carries its data: as UTF-16 with the low byte first,
// zipped, then in Base64. "{}" becomes the bytes 7B 00 7D 00 before zipping. Adding a zero byte to
// each character is right for ASCII only.
std::string loaderData(const std::string& plain) {
    std::string utf16;
    for (const char c : plain) utf16 += {c, '\0'};
    const std::string archive = zipOf(utf16);
    return toBase64({reinterpret_cast<const uint8_t*>(archive.data()), archive.size()});
}

// Loads whole grounds and animals through their loaders. The resource manager is shared, so it is
// emptied before and after each test, and the map lets go of its ground before that.
class LoaderTest : public BundleTest {
protected:
    LoaderTest() { ResourceManager::Clear(); }
    ~LoaderTest() override {
        map.Clear();
        ResourceManager::Clear();
    }

    // A ground with three roots: a bare one, one with two lights, and one that carries the data.
    // The Base64 text of the data can stand in the JSON without escaping.
    std::string ground(const std::string& data) {
        return R"({"format": 1, "roots": [
            {"name": "Bare"},
            {"name": "Lights", "children": [{"name": "Sun", "components": [{"type": "Light"}]},
                {"name": "Lamp", "components": [{"type": "Light", "data": {"type": "Point"}}]}]},
            {"name": "Data", "components": [{"type": "AssetBundleEtcData", "data": {"ScriptData": ")" +
               loaderData(data) + R"("}}]}]})";
    }
    // Loading also counts as complete when it failed, so tests must ask IsLoadFailed separately.
    bool loaded() {
        return framesUntil([&] { return map.IsLoadComplete(); });
    }

    loaderMap map;
    std::vector<Ref<Light>> lights;
    const std::string music = contentFile("Sound/UI/ButtonTap.ogg");
};

}  // namespace

TEST_F(LoaderTest, AGroundIsCompleteWhenItsMusicIsThere) {
    // The data asks for two sounds. Tune is found without a bundle name because the list gives it
    // as an asset of tunes; Nowhere does not exist, which must not make the ground fail.
    offer("valley",
          bundleOf("valley", {{"Valley.obj.json", ground(R"({"bgm": "Tune", "amb": "Nowhere"})")}}, "Valley"));
    offer("tunes", bundleOf("tunes", {{"Tune.ogg", music}}), "Tune");
    // Slows the download down so that a progress between 0 and 1 can be seen.
    local.host.setFaults({{"/ab/1/valley.ab", EHostFault::Slow, 3000}});
    map.LoadAsync("Valley", false, &lights);
    EXPECT_FALSE(map.IsLoadComplete());
    EXPECT_TRUE(framesUntil([&] { return map.GetProgress() > 0; }));
    EXPECT_LT(map.GetProgress(), 1) << "the host is slow";
    EXPECT_TRUE(loaded());
    EXPECT_EQ(map.GetProgress(), 1);
    EXPECT_FALSE(map.IsLoadFailed());
    EXPECT_TRUE(map.GetLoadedBGMClip(true));
    EXPECT_FALSE(map.GetLoadedBGMClip(false));
    // Of the two lights in the ground, Sun is handed over and the point light Lamp is not.
    ASSERT_EQ(lights.size(), 1u);
    EXPECT_EQ(lights[0]->object().name, "Sun");
    map.Clear();
    EXPECT_FALSE(map.IsLoadComplete());
}

TEST_F(LoaderTest, LoadingEndsEvenIfTheMusicOrTheGroundIsMissing) {
    offer("valley", bundleOf("valley", {{"Valley.obj.json", ground(R"({"bgm": "Tune"})")}}, "Valley"));
    // The list promises Tune, but the bundle has just Other. The download succeeds and the sound
    // is still missing, and the ground must not wait for it forever.
    offer("tunes", bundleOf("tunes", {{"Other.ogg", music}}), "Tune");
    map.LoadAsync("Valley", false, nullptr);
    EXPECT_TRUE(loaded());
    EXPECT_FALSE(map.IsLoadFailed());
    map.Clear();

    // Besides names that no list has, this tries tunes, which can be downloaded but contains no
    // ground. The map is cleared after each failure and used again.
    for (const char* name : {"Nowhere", "", "tunes"}) {
        map.LoadAsync(name, false, nullptr);
        EXPECT_TRUE(loaded()) << name;
        EXPECT_TRUE(map.IsLoadFailed()) << name;
        map.Clear();
    }
}

TEST_F(LoaderTest, ClearingCancelsTheLoadingOfAGround) {
    offer("valley", bundleOf("valley", {{"Valley.obj.json", ground("{}")}}, "Valley"));
    map.LoadAsync("Valley", false, &lights);
    // No frame has run since the request, so it is still open. The 20 frames that follow would
    // bring a late answer to light.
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
    // Records key, name, id and argument, and adds "none" unless the animal exists and is active.
    const auto note = [this](const std::string& key) -> delegateAnimalCallback {
        return {&owner, key, [this, key](bool, const std::string& name, int id, SceneObject* animal, int arg) {
                    const bool isShown = animal && animal->activeSelf();
                    answers.push_back(log::join(key, ' ', name, ' ', id, ' ', arg, isShown ? "" : " none"));
                }};
    };
    // Requests for Deer gather while its bundle loads. The callbacks a and b then each get the
    // animals 1 and 2, with the argument -5 of the first request, and c is not called. Two times
    // two answers and one for Stone make five.
    animals.GetAnimal(note("a"), 1, "Deer", -5);
    animals.GetAnimal(note("b"), 1, "Deer", -6);
    animals.GetAnimal(note("c"), 2, "Deer", -7);
    // Stone can be loaded but has no BaseAnimal component, so its callback gets no animal.
    animals.GetAnimal(note("d"), 3, "Stone", 0);
    EXPECT_FALSE(animals.IsLoadComplete());
    EXPECT_TRUE(answered(5));
    std::ranges::stable_sort(answers);
    EXPECT_EQ(answers, (std::vector<std::string>{"a Deer 1 -5", "a Deer 2 -5", "b Deer 1 -5", "b Deer 2 -5",
                                                 "d Stone 3 0 none"}));
    EXPECT_TRUE(animals.IsLoadComplete());

    // Deer leaves one template under the manager however many animals were made from it; Stone
    // leaves none.
    const int templates = AnimalManager::Instance()->TransSelf()->childCount();
    EXPECT_EQ(templates, 1);
    animals.GetAnimal(note("e"), 9, "Deer", 4);
    // With the template in place, the animal is given within the call and with the argument of its
    // own request.
    EXPECT_EQ(answers.back(), "e Deer 9 4");
    animals.ClearPool();
    idle();
    EXPECT_EQ(AnimalManager::Instance()->TransSelf()->childCount(), 0);

    // Only the hunt's requests are cancelled, not those of the lobby.
    answers.clear();
    // Both stores are emptied so that Deer and Stone must load again and both requests are still
    // open when Clear is called.
    assets().Clear();
    ResourceManager::Clear();
    animals.GetAnimal(note("hunt"), 1, "Deer", -1);
    animals.GetAnimal(note("lobby"), 1, "Stone", 0);
    animals.Clear(true);
    EXPECT_TRUE(answered(1));
    idle(20);
    EXPECT_EQ(answers, (std::vector<std::string>{"lobby Stone 1 0 none"}));
}

TEST_F(LoaderTest, LateTexturesReachTheMaterialsThatCameWithTheObject) {
    // Names a texture for each property of each material. All three places use Brown, so one
    // texture must end up in all of them.
    const std::string data =
        loaderData(R"({"basetex": {"Fur": {"_MainTex": "Brown", "_Detail": "Brown"}, "Eye": {"_MainTex": "Brown"}}})");
    const std::string parts = R"("components": [{"type": "BaseAnimal"}, {"type": "AssetBundleEtcData",
        "data": {"ScriptData": ")" +
                              data + R"(", "objAttached": ["own:Fur", "own:Eye"]}}])";
    // Both bundles get materials of the same names. The prefix own: in objAttached refers to those
    // in the object's own bundle.
    const Files materials{{"Fur.mat.json", R"({"shader": "Lit"})"}, {"Eye.mat.json", R"({"shader": "Lit"})"}};
    offer("textures", bundleOf("textures", {{"Brown.png", contentFile("Flag/fr.png")}}), "Brown");
    Files deer = materials, valley = materials;
    deer.push_back({"Deer.obj.json", R"({"format": 1, "name": "Deer", )" + parts + "}"});
    valley.push_back({"Valley.obj.json", R"({"format": 1, "roots": [{"name": "Ground", )" + parts + "}]}"});
    offer("deer", bundleOf("deer", deer));
    offer("valley", bundleOf("valley", valley, "Valley"));

    // Looks at the materials in the bundle's store, not at a copy on the object. While Brown is
    // not there yet, the result is false.
    const auto isPainted = [](const std::string& bundle) {
        const auto fur = AssetStore::resolve("ab:" + bundle + "^Fur").store->load<Material>("Fur");
        const auto eye = AssetStore::resolve("ab:" + bundle + "^Eye").store->load<Material>("Eye");
        const TexturePointer brown = fur->textures["_MainTex"];
        return brown && brown == fur->textures["_Detail"] && brown == eye->textures["_MainTex"];
    };
    loaderAnimal animals;
    animals.GetAnimal(
        {&owner, "deer", [&](bool, const std::string&, int, SceneObject*, int) { answers.push_back("deer"); }}, 1,
        "Deer", 0);
    EXPECT_TRUE(answered(1));
    // An animal is handed over before its textures have come, so the test runs on until they
    // arrive.
    EXPECT_TRUE(framesUntil([&] { return isPainted("deer"); }));
    map.LoadAsync("Valley", false, nullptr);
    EXPECT_TRUE(loaded());
    // For a ground the textures belong to loading, so they must be there without a further frame.
    EXPECT_TRUE(isPainted("valley"));
}

TEST_F(LoaderTest, ComponentDataGetsItsSoundsFromOtherBundles) {
    // The data is plain JSON here, not packed as by loaderData. The position 0 picks the first
    // entry of objLists, and "." means the object itself, so that is where BaseRound is added.
    const std::string birds = R"({"format": 1, "name": "Birds", "components": [{"type": "AssetBundleEtcData", "data": {
        "objLists": ["."], "ScriptData": "{\"BaseRound\": {\"pos\": \"0\", \"data\": {\"m_clipAMB\": \"Song\"}}}"}}]})";
    offer("birds", bundleOf("birds", {{"Birds.obj.json", birds}}));
    offer("songs", bundleOf("songs", {{"Song.ogg", music}}), "Song");
    loaderMapAmbient ambient;
    Ref<SceneObject> made;
    ambient.GetAmbientSoundData({&owner, "birds",
                                 [&](bool, const std::string& name, SceneObject* given) {
                                     made = given;
                                     answers.push_back(name);
                                 }},
                                "birds^Birds");
    EXPECT_FALSE(ambient.IsLoadComplete());
    // The answer waits for Song from the other bundle, so GetAMB can be checked straight away.
    EXPECT_TRUE(answered(1));
    EXPECT_TRUE(ambient.IsLoadComplete());
    ASSERT_TRUE(made && made->getComponent<BaseRound>());
    EXPECT_TRUE(made->getComponent<BaseRound>()->GetAMB());
}

TEST_F(LoaderTest, LoadingSeveralAssetsCallsBackOnceAtTheEnd) {
    offer("deer", bundleOf("deer", {{"Deer.obj.json", R"({"format": 1})"}}));
    offer("pictures", bundleOf("pictures", {{"Brown.png", contentFile("Flag/fr.png")}}));
    BaseAssetLoaderIngames loader;
    using Type = BaseAssetLoaderIngames::IngameAssetType;
    loader.m_callbackEnd = [this] { answers.push_back("end"); };
    loader.LoadAsset("deer^Deer", Type::GameObject, true, SaveFlag::Global, false);
    loader.LoadAsset("pictures^Brown", Type::Texture, true, SaveFlag::Global, false);
    // A missing asset counts as done too; otherwise the end would never be reported.
    loader.LoadAsset("pictures^None", Type::Texture, true, SaveFlag::Global, false);
    EXPECT_TRUE(answered(1));
    idle(20);
    EXPECT_EQ(answers.size(), 1u);
    loader.LoadAsset("pictures^Brown", Type::Texture, true, SaveFlag::Global, false);  // in the cache
    // Brown is loaded already, yet the end is not reported within LoadAsset, so clearing in the
    // same frame still prevents the call.
    loader.Clear();
    idle();
    EXPECT_EQ(answers.size(), 1u);
}

TEST_F(LoaderTest, AWidgetShowsOnlyTheLastPictureItWasGiven) {
    offer("pictures", bundleOf("pictures", {{"Brown.png", contentFile("Flag/fr.png")}}));
    SceneObject* object = SceneObject::create("Picture");
    auto* widget = object->addComponent<UITexture>();
    auto* image = object->addComponent<AssetLoaderImage>();
    image->SetUIImageNoDefault("pictures^None", SaveFlag::Global, false, false);
    // Replaces the request for None before a frame has run. The last argument, true here, makes
    // the widget take the picture's width.
    image->SetUIImageNoDefault("pictures^Brown", SaveFlag::Global, false, true);
    EXPECT_TRUE(framesUntil([&] { return widget->mainTexture != nullptr; }));
    EXPECT_EQ(widget->width, static_cast<float>(widget->mainTexture->width()));
    image->SetUIImageNoDefault("pictures^None", SaveFlag::Global, false, false);
    // A missing picture hides the whole object when there is no default to show.
    EXPECT_TRUE(framesUntil([&] { return !object->activeSelf(); }));
}

TEST_F(LoaderTest, TheShippedGroundsAreComplete) {
    // From here on the real content is used instead of the fixture's empty folders. The shipped
    // bundles must have been built before this test runs.
    AssetDefines::s_shippedFolder = BINARY_DIR "/shipped";
    resources().setFolder(SOURCE_DIR "/content/resources");
    const auto list = readFile(AssetManager::GetStreamingAssetResourceFolder(false) / "1.av");
    ASSERT_TRUE(list);
    assets().LoadAssetList(true, *list);
    assets().LoadLookupTable();
    for (const char* name : {"MapForest", "MapLake", "MapMountain", "MapCanyon", "MapSnowfield", "MapMeadow"}) {
        SCOPED_TRACE(name);
        // Leaves out the sun of the ground before, so that the size checked below counts this
        // ground's lights alone.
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
        // This vector points towards the sun, while the light's forward direction points away from
        // it, hence the minus. A product above 0.9999 allows an angle of about 0.8 degrees.
        const Vec3 toSun = SceneAir::valueOf(SceneAir::current()->source(), "light");
        EXPECT_GT(glm::dot(lights[0]->object().forward(), -glm::normalize(toSun)), 0.9999f);

        CRefStage stage;
        stage.MapAssetName = name;
        stage.PresetMaxCount = 3;
        Ref<BasePreset> preset;
        // The stage is passed by address, so it has to live until the preset has arrived.
        map.LoadPreset({&owner, "preset", [&](const std::string&, BasePreset* given) { preset = given; }}, &stage,
                       false);
        ASSERT_TRUE(framesUntil([&] { return preset != nullptr; }));
        EXPECT_TRUE(preset->StartPoint && preset->SpawnParent && preset->CourseParent);
        // The preset is placed in the ground's scene, which is why it is gone once that scene has
        // been unloaded.
        EXPECT_EQ(preset->object().scene(), name);
        map.Clear();
        world.unloadScene(name);
        EXPECT_FALSE(preset);
    }

    Ref<SceneObject> deer;
    loaderAnimal animals;
    // Takes the animal from the shipped bundles and checks that its model came with the clip Walk.
    animals.GetAnimal({&owner, "deer", [&](bool, const std::string&, int, SceneObject* given, int) { deer = given; }},
                      1, "Deer", 0);
    ASSERT_TRUE(framesUntil([&] { return deer != nullptr; }));
    EXPECT_TRUE(deer->getComponent<BaseAnimal>()->m_Renderer->model->findClip("Walk"));
}
