/*
 * Compares fitScreen and fitSize with tables of worked cases, for the page inside a frame and for
 * the window on a desktop.
 */
#include <gtest/gtest.h>

#include "engine/app/ScreenShape.h"

using namespace engine;

TEST(ScreenShape, PagesStayWithinTheSupportedAspectRatios) {
    // A frame of 300 x 1000 allows 300 * 21 / 9 = 700 in height, and the spare 300 is split into
    // 150 on both sides. One spare pixel moves nothing.
    const struct {
        Vec2 frame;
        Rect screen;
    } cases[] = {
        {{540, 960}, {0, 0, 540, 960}},       // 9:16
        {{900, 2100}, {0, 0, 900, 2100}},     // 9:21, the longest
        {{900, 2101}, {0, 0, 900, 2100}},     // longer: bars below and above
        {{300, 1000}, {0, 150, 300, 700}},    //
        {{1200, 1600}, {0, 0, 1200, 1600}},   // 3:4, the widest
        {{1920, 1080}, {555, 0, 810, 1080}},  // wider: bars beside
        {{1, 1}, {0, 0, 1, 1}},
    };
    for (const auto& [frame, screen] : cases)
        EXPECT_EQ(fitScreen(frame), screen) << "in a frame of " << frame.x << " x " << frame.y;
}

TEST(ScreenShape, WindowKeepsItsShapeWhereTheDesktopIsSmall) {
    // A size that fits is kept. In 1280 x 680 the height decides, and 680 * 540 / 960 = 382.5 is
    // cut to 382.
    const struct {
        Vec2 wanted, room, size;
    } cases[] = {
        {{540, 960}, {1920, 1040}, {540, 960}},
        {{540, 960}, {1280, 680}, {382, 680}},
        {{1200, 800}, {600, 800}, {600, 400}},
    };
    for (const auto& [wanted, room, size] : cases) EXPECT_EQ(fitSize(wanted, room), size) << room.x;
}
