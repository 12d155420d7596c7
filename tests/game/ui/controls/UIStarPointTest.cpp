/*
 * Checks how a star row turns a rating into sprite fills by reading the stars back after each of
 * four ratings.
 */
#include "core/Utility.h"
#include "engine/ui/UISprite.h"
#include "game/ui/InterfaceFixture.h"
#include "ui/controls/UIStarPoint.h"

using namespace archery;

// All calls use the same row, so each starts with what the previous one has left.
TEST_F(InterfaceTest, RatingsShowWholeStarsAndPartsOfOne) {
    SceneObject* row = Utility::InstantiatePanel("UI/Common/StarRow", nullptr, Vec3(0));
    auto* stars = row->getComponent<UIStarPoint>();
    // A hidden star counts as 0 whatever fill its sprite still has, so the expected lists describe
    // what the player sees.
    const auto shown = [&] {
        std::vector<float> parts;
        for (const auto& star : stars->m_listStarts)
            parts.push_back(star->activeSelf() ? star->getComponent<UISprite>()->fillAmount : 0);
        return parts;
    };
    stars->SetActiveStarts(3.5f);
    EXPECT_EQ(shown(), (std::vector<float>{1, 1, 1, 0.5f, 0}));
    stars->SetActiveStarts(4);
    EXPECT_EQ(shown(), (std::vector<float>{1, 1, 1, 1, 0}));
    stars->SetActiveStarts(0.0f);
    EXPECT_EQ(shown(), (std::vector<float>(5, 0)));
    // Nine exceeds the five stars, so the row is simply full.
    stars->SetActiveStarts(9);
    EXPECT_EQ(shown(), (std::vector<float>(5, 1)));
}
