#include "assets/AssetBundle.h"
#include "engine/model/ModelView.h"
#include "game/assets/BundleFixture.h"

using namespace archery;

namespace {

std::string reasonFor(const std::string& archive) {
    try {
        AssetBundle::open(archive, "deer");
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

TEST(AssetBundle, RejectsInvalidAndUnsafeArchives) {
    const std::string text(1000, 'x'), valid = bundleOf("deer", {{"Deer.txt", text}});
    EXPECT_EQ(reasonFor(valid), "");
    resources().setFolder(SOURCE_DIR "/content/resources");
    const auto object = [](const std::string& content) {
        return bundleOf("deer", {{"Deer.obj.json", R"({"format": 1, "children": [{)" + content + "}]}"}});
    };
    EXPECT_EQ(reasonFor(object(R"("use": "Hunt/Animal", "components": [{"type": "Light"}])")), "");
    const struct {
        const char* what;
        std::string archive;
    } cases[] = {
        {"an empty file", ""},
        {"an HTML page", "<!DOCTYPE html>"},
        {"half an archive", valid.substr(0, valid.size() / 2)},
        {"no bundle.json", zipOf(Files{{"Deer.txt", "x"}})},
        {"the name of another bundle", bundleOf("wolf", {})},
        {"an unknown format", zipOf(Files{{"bundle.json", R"({"format": 2, "name": "deer"})"}})},
        {"a program", bundleOf("deer", {{"run.so", "x"}})},
        {"a path out of the bundle", bundleOf("deer", {{"../Deer.txt", "x"}})},
        {"too large a file", bundleOf("deer", {{"Deer.txt", std::string(40 << 20, ' ')}})},
        {"a broken model", bundleOf("deer", {{"Deer.glb", "glTF"}})},
        {"a component that bundles may not use", object(R"("components": [{"type": "PanelInGamePvP"}])")},
        {"a template that bundles may not use", object(R"("use": "UI/PanelInGamePvP")")},
        {"a forbidden template as a value", object(R"("set": {"Animator.target": "res:UI/PanelInGamePvP"})")},
    };
    for (const auto& bad : cases) EXPECT_NE(reasonFor(bad.archive), "") << bad.what;

    for (size_t at = 0; at < valid.size(); ++at) {  // a damaged archive is refused or gives the right text
        std::string changed = valid;
        changed[at] = static_cast<char>(changed[at] ^ 0x55);
        if (!reasonFor(changed).empty()) continue;
        for (const auto& [name, bytes] : AssetBundle::open(changed, "deer").files)
            if (name == "Deer.txt") EXPECT_EQ(bytes, text) << at;
    }
}

TEST(AssetBundle, ObjectsUseAssetsOfTheirOwnAndOtherBundles) {
    World world;
    resources().setFolder(SOURCE_DIR "/content/resources");
    const auto open = [](const std::string& name, const Files& files) {
        return AssetBundle(name, AssetBundle::open(bundleOf(name, files), name));
    };
    const std::string model = readFile(SOURCE_DIR "/content/bundles/deer/Deer.glb").value();
    const AssetBundle shared = open("shared", {{"Deer.glb", model}});
    AssetBundle bundle = open(
        "deer",
        {{"Deer.glb", model},
         {"Part.obj.json", R"({"format": 1, "components": [{"type": "ModelView", "data": {"model": "own:Deer"}}]})"},
         {"Deer.obj.json", R"({"format": 1, "name": "Deer", "children": [
                     {"name": "Own", "use": "own:Part"},
                     {"name": "Other", "components": [{"type": "ModelView", "data": {"model": "ab:shared^Deer"}}]},
                     {"name": "Lost", "components": [{"type": "ModelView", "data": {"model": "ab:gone^Deer"}}]}]})"},
         {"Loop.obj.json", R"({"format": 1, "use": "own:Loop"})"},
         {"Many.obj.json", R"({"format": 1, "children": [{"use": "own:Many2"}, {"use": "own:Many2"}]})"}});
    const Ref<SceneObject> deer = bundle.get(typeid(SceneObject), "Deer").object;
    ASSERT_TRUE(deer);
    const auto modelOf = [&](const char* child) { return deer->find(child)->getComponent<ModelView>()->model.get(); };
    EXPECT_EQ(modelOf("Own"), bundle.load<Model>("Deer").get());
    EXPECT_TRUE(modelOf("Other"));
    EXPECT_NE(modelOf("Other"), modelOf("Own"));
    EXPECT_FALSE(modelOf("Lost"));
    EXPECT_EQ(bundle.get(typeid(SceneObject), "Deer").object, deer) << "the same original each time";
    EXPECT_TRUE(bundle.get(typeid(SceneObject), "Loop"));
    EXPECT_FALSE(bundle.get(typeid(SceneObject), "None"));
    EXPECT_FALSE(bundle.get(typeid(Texture), "Deer"));
}
