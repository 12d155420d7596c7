#include <gtest/gtest.h>

#include "assets/AssetIOUtil.h"
#include "engine/audio/AudioClip.h"
#include "engine/base/Bounds.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/render/Material.h"

namespace archery {

namespace {

ENUM(Mood, int32_t, Calm, Wild)

struct Row {
    std::string name;
    Ref<SceneObject> target;
    TexturePointer picture;
    FIELDS(Row, name, target, picture)
};

class EveryKind : public Component {
public:
    Mood mood = Mood::Calm;
    float number = 7;
    std::string text = "former", quoted;
    Color color, clear;
    Vec2 two{0};
    Vec3 three{0};
    Rect rect;
    Bounds box;
    Ref<EveryKind> other;
    std::vector<Row> rows;
    std::vector<TexturePointer> pictures;
    MaterialPointer material;
    FIELDS(EveryKind, mood, number, text, quoted, color, clear, two, three, rect, box, other, rows, pictures, material)
};
REGISTER_COMPONENT(EveryKind).forBundles();

class AssetIOUtilTest : public testing::Test {
protected:
    bool apply(const std::string& data, AssetIOUtil::LaterList* later = nullptr) {
        auto* carrier = root->addComponent<AssetBundleEtcData>();
        carrier->objLists = {root, branch};
        carrier->ScriptData = data;
        carrier->objAttached = {fur};
        return AssetIOUtil::CheckScriptData(later, root);
    }

    World world;
    SceneObject* root = SceneObject::create("Root");
    SceneObject* branch = SceneObject::create("Branch");
    SceneObject* leaf = SceneObject::create("Leaf", branch);
    const MaterialPointer fur = [] {
        auto material = std::make_shared<Material>();
        material->name = "Mat/Fur";
        return material;
    }();
};

}  // namespace

TEST_F(AssetIOUtilTest, AddsTheNamedComponentsWithTheirValues) {
    EXPECT_TRUE(apply(R"data({
        "EveryKind#first": {"pos": "1\\0", "data": {
            "mood": "Wild", "number": 3, "text": "null", "quoted": "(1, 2)", "color": "RGB(1, 0, 0)",
            "clear": "RGBA(0,0.5,0,0.25)", "two": "(1.5, -2)", "three": "( 1,2 ,3)",
            "rect": "(x:1, y:2, width:3, height:4)", "box": {"Center": "(1, 2, 3)"},
            "other": "0", "rows": {"0": {"name": "a", "target": "1/0"}, "1": {"name": "b"}}, "material": "Fur"}},
        "EveryKind#2": {"pos": "0", "data": {"mood": "Sad", "two": "(1)", "text": null, "number": "many"}},
        "std::system": {"pos": "0", "data": {}},
        "UIPanel": {"pos": "0", "data": {}},
        "EveryKind#lost": {"pos": "0/9", "data": {}},
        "EveryKind#bare": {"pos": "0"}})data"));
    const auto* first = leaf->getComponent<EveryKind>();
    const auto* second = root->getComponent<EveryKind>();
    ASSERT_TRUE(first && second);
    EXPECT_EQ(first->mood, Mood::Wild);
    EXPECT_EQ(first->number, 3);
    EXPECT_EQ(first->text, "");
    EXPECT_EQ(first->quoted, "(1, 2)");
    EXPECT_EQ(first->color, (Color{1, 0, 0, 1}));
    EXPECT_EQ(first->clear, (Color{0, 0.5f, 0, 0.25f}));
    EXPECT_EQ(first->two, Vec2(1.5f, -2));
    EXPECT_EQ(first->three, Vec3(1, 2, 3));
    EXPECT_EQ(first->rect, (Rect{1, 2, 3, 4}));
    EXPECT_EQ(first->box.center, Vec3(1, 2, 3));
    EXPECT_EQ(first->other, second) << "a component that is added later";
    ASSERT_EQ(first->rows.size(), 2u);
    EXPECT_EQ(first->rows[0].target, leaf);
    EXPECT_EQ(first->rows[1].name, "b");
    EXPECT_EQ(first->material, fur);

    EXPECT_EQ(second->mood, Mood::Calm) << "invalid values change nothing";
    EXPECT_EQ(second->text, "former");
    EXPECT_EQ(second->number, 7);
    EXPECT_EQ(root->components().size(), 2u) << "nothing else was added";
    EXPECT_FALSE(root->getComponent<AssetBundleEtcData>());
}

TEST_F(AssetIOUtilTest, AssetsThatArriveLaterFindTheirPlaces) {
    AssetIOUtil::LaterList later;
    EXPECT_TRUE(apply(R"({"EveryKind": {"pos": "0", "data": {
        "pictures": {"0": "A", "1": "B"}, "rows": {"0": {"picture": "A"}}, "material": "Unknown"}}})",
                      &later));
    ASSERT_EQ(later.size(), 3u) << "materials are never loaded later";
    const auto picture = [](const char* name) {
        auto made = std::make_shared<Texture>(Image{});
        made->name = name;
        return made;
    };
    const auto a = picture("A"), b = picture("B");
    const auto* component = root->getComponent<EveryKind>();
    const auto find = [&](const std::string& name) {
        return *std::ranges::find(later, name, &PostLoadingAssetInfo::asset_name);
    };
    AssetIOUtil::ApplyLoadedAsset(find("B"), b);
    EXPECT_EQ(component->pictures, (std::vector<TexturePointer>{nullptr, b}));
    const PostLoadingAssetInfo first = find("A");
    AssetIOUtil::ApplyLoadedAsset(first, a, later);
    EXPECT_EQ(component->pictures, (std::vector<TexturePointer>{a, b}));
    EXPECT_EQ(component->rows[0].picture, a);
    EXPECT_EQ(later.size(), 1u) << "only the entry for B is left";

    root->destroyNow();
    AssetIOUtil::ApplyLoadedAsset(first, a);  // harmless, although the object is gone
}

TEST_F(AssetIOUtilTest, DataInOtherFormatsIsLeftInPlace) {
    EXPECT_FALSE(apply("UEsDBBQAAAAI"));
    EXPECT_TRUE(root->getComponent<AssetBundleEtcData>());
    EXPECT_FALSE(AssetIOUtil::CheckScriptData(nullptr, std::vector<Ref<SceneObject>>{nullptr, leaf}));
}

}  // namespace archery
