/*
 * Checks the lookups of CommonDefine against tables of inputs and expected results. The calls need
 * no world and share no state, so cases can be added in any order. Blank, negative and too large
 * inputs are among them, because the lookups must answer these with a default.
 */
#include <gtest/gtest.h>

#include "core/CommonDefine.h"

using namespace archery;

TEST(CommonDefine, FlagPathTakesOnlyPlainCodes) {
    EXPECT_EQ(CommonDefine::FlagPath(" KR "), "Flag/kr");
    // Blank codes and codes with dots or slashes get the default flag, so a code cannot name a
    // path outside the flag folder.
    for (const char* code : {"", "  ", "../x", "a/b", ".."})
        EXPECT_EQ(CommonDefine::FlagPath(code), "Flag/DefaultFlag") << code;
}

TEST(CommonDefine, LanguageCodesFollowTheSystemsNumbers) {
    const std::pair<int, std::string_view> cases[] = {{0, "Af"},  {23, "Ko"}, {28, "En"}, {34, "Sp"},
                                                      {41, "Ch"}, {42, "En"}, {-1, "En"}};
    for (const auto& [number, code] : cases) EXPECT_EQ(CommonDefine::ConvertToLanguageCode(number), code) << number;
}

TEST(CommonDefine, HitsOnSeveralPartsAreReportedByPriority) {
    using Hit = CommonDefine::HitTypes;
    // Both -1 and 0 count as no hit; chest and leg share BodyShot, while lung, heart and brain
    // have shot types of their own.
    const struct {
        int hit;
        Hit kind;
        EShotType shot;
    } cases[] = {{-1, Hit::None, EShotType::None},     {0, Hit::None, EShotType::None},
                 {1, Hit::Chest, EShotType::BodyShot}, {12, Hit::Leg, EShotType::BodyShot},
                 {17, Hit::Lung, EShotType::LungShot}, {24, Hit::Heart, EShotType::HeartShot},
                 {34, Hit::Brain, EShotType::HeadShot}};
    for (const auto& c : cases) {
        EXPECT_EQ(CommonDefine::GetKillHitType(c.hit), c.kind) << c.hit;
        EXPECT_EQ(CommonDefine::GetKillHitServerType(c.hit), c.shot) << c.hit;
    }
}

TEST(CommonDefine, RanksAndRaritiesHaveTheirLooks) {
    EXPECT_EQ(CommonDefine::GetFurRankString(10), "SS");
    EXPECT_EQ(CommonDefine::GetFurRankStarCount(10), 5);
    EXPECT_EQ(CommonDefine::GetFurRankString(11), "None");
    EXPECT_EQ(CommonDefine::GetFurRankStarCount(0), 0);
    // The flag decides between two colours for rarity 4; rarity 5 falls back to the common colour.
    EXPECT_EQ(CommonDefine::GetItemRariyColor(4, true), CommonDefine::ColorMythical);
    EXPECT_EQ(CommonDefine::GetItemRariyColor(4, false), CommonDefine::ColorLegendary);
    EXPECT_EQ(CommonDefine::GetItemRariyColor(5, false), CommonDefine::ColorCommon);
}
