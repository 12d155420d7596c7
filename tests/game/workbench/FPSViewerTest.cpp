/*
 * Feeds a world with frames of a chosen length and reads the text and colour that the viewer puts
 * into its label. One world serves all the cases, so their order matters: the second expects the
 * first one's text to remain.
 */
#include <gmock/gmock.h>

#include "engine/object/World.h"
#include "workbench/FPSViewer.h"

using namespace archery;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

TEST(FPSViewer, ShowsTheRateInItsColourWhateverTheTimeScale) {
    World world;
    SceneObject* object = SceneObject::create("Rate");
    const UILabel* label = object->addComponent<UILabel>();
    object->addComponent<FPSViewer>();
    const struct {
        int rate;
        float timeScale;
        const char* text;
        Color color;
    } cases[] = {
        {60, 1, "60.0 FPS", {0, 1, 0, 1}},
        {20, 0, "60.0 FPS", {0, 1, 0, 1}},  // nothing is measured while the game stands still
        {20, 0.5f, "20.0 FPS", {1, 0, 0, 1}},
        {8, 1, "8.0 FPS", {1, 1, 0, 1}},
    };
    const auto run = [&](int rate, int seconds) {
        for (int i = 0; i < rate * seconds; ++i) world.frame(1.0 / rate);
    };
    for (const auto& [rate, timeScale, text, color] : cases) {
        world.clock().timeScale = timeScale;
        run(rate, 3);
        EXPECT_THAT(label->text, StartsWith(text));
        EXPECT_EQ(label->color, color) << text;
    }
    // Seven seconds fill the short average with 50s, while the long one still contains earlier
    // rates.
    run(50, 7);
    EXPECT_THAT(label->text, EndsWith("\n50.0 Aver(10)"));
    EXPECT_THAT(label->text, Not(HasSubstr("\n50.0 Aver(100)")));
}
