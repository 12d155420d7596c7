#include <gtest/gtest.h>

#include "assets/AssetManager.h"
#include "engine/object/World.h"

using namespace archery;

TEST(AssetVersions, ReadsValidLinesAndSkipsInvalidOnes) {
    const auto records = AssetVersions::Load(
        "\xEF\xBB\xBF"
        "1,a.b.c,0,00FF\r\n"
        " +2 ,deer.ab,-1,11,Deer::Deer_D,ignored\r"
        "3,deer.ab,0,22\n"
        "\n"
        "x,bad.ab,0,22\n"
        "1,short.ab,0\n"
        "1,../evil.ab,0,22\n"
        "1,/etc/passwd,0,22\n"
        "99999999999,big.ab,0,22\n"
        "4,last.ab,0,33");
    ASSERT_EQ(records.size(), 3u);
    EXPECT_EQ(records.begin()->first, "a.b");
    EXPECT_EQ(records.begin()->second.hash, "00ff") << "hashes may be listed in upper or lower case";
    EXPECT_EQ(records.at("deer").version, 2) << "the first of two lines counts";
    EXPECT_EQ(records.at("deer").lookuptable, "Deer::Deer_D");
    EXPECT_EQ(records.at("last").hash, "33");
    EXPECT_TRUE(AssetVersions::Load("<!DOCTYPE html><html>, , , </html>").empty());
}

TEST(AssetManager, SplitsFullNames) {
    const struct {
        const char *name, *bundle, *asset, *base;
        bool isWhole;
    } cases[] = {{"Animal^Deer", "animal", "Deer", "", true},
                 {"Base@X", "base@x", "X", "base", true},
                 {"Deer", "deer", "Deer", "", true},
                 {"a^B^c", "a", "B", "", true},
                 {"^Deer", "", "Deer", "", false},
                 {"Animal^", "animal", "", "", false},
                 {"", "", "", "", false}};
    for (const auto& expected : cases) {
        std::string bundle, asset, base;
        EXPECT_EQ(AssetManager::GetBundleNames(expected.name, bundle, asset, base), expected.isWhole) << expected.name;
        EXPECT_EQ(bundle, expected.bundle);
        EXPECT_EQ(asset, expected.asset);
        EXPECT_EQ(base, expected.base);
    }
    EXPECT_EQ(AssetManager::GetBundleFileName("Animal^Deer"), "animal");
    EXPECT_EQ(AssetManager::GetBundleFileName("Base@X"), "base@x");
}

TEST(AssetManager, PrefersTheNewerListAndFindsBundlesByAsset) {
    resources().setFolder({});
    World world;
    AssetManager& assets = *AssetManager::Instance();
    EXPECT_EQ(assets.GetAssetVersion("deer"), -1);
    assets.LoadAssetList(true, "1,deer.ab,0,aa,Deer\n1,wolf.ab,0,bb,Wolf\n");
    assets.LoadLookupTable();
    EXPECT_TRUE(assets.IsLoadFromAttached("deer"));
    EXPECT_EQ(assets.FindFullAssetNameFromLookup("Wolf", ""), "wolf^Wolf");

    assets.LoadAssetList(false, "2,deer.ab,0,cc,Deer\n1,wolf.ab,0,bb\n1,icons.ab,0,dd,Deer:Wolf\n");
    assets.LoadLookupTable();
    EXPECT_FALSE(assets.IsLoadFromAttached("deer")) << "a newer one lies on the host";
    EXPECT_TRUE(assets.IsLoadFromAttached("wolf"));
    EXPECT_FALSE(assets.IsLoadFromAttached("icons"));
    EXPECT_EQ(assets.GetAssetHash("deer"), "cc");
    EXPECT_EQ(assets.FindFullAssetNameFromLookup("Deer", ""), "deer^Deer");
    EXPECT_EQ(assets.FindFullAssetNameFromLookup("Deer", "icon"), "icons^Deer");
    EXPECT_EQ(assets.FindFullAssetNameFromLookup("Deer", "none"), "deer^Deer");
    EXPECT_EQ(assets.FindFullAssetNameFromLookup("a^B", ""), "a^B");
    EXPECT_EQ(assets.FindFullAssetNameFromLookup("Bear", ""), "");
    EXPECT_EQ(assets.GetFullAssetNameFromLookup("Bear", ""), "Bear");
}
