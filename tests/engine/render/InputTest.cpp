/*
 * Injects touches, keys, text and wheel turns into an Input and checks what it reports after each
 * beginFrame(). Injected events wait until beginFrame() takes them up, and some are held back for
 * a later frame, so the tests call it once for each state they expect.
 */
#include <gtest/gtest.h>

#include "engine/app/Input.h"

using namespace engine;

TEST(Input, TapBetweenTwoFramesIsSeenDownAndThenUp) {
    Input input;
    input.injectTouch(7, TouchPhase::Began, {10, 20});
    input.injectTouch(7, TouchPhase::Moved, {12, 20});
    input.injectTouch(7, TouchPhase::Ended, {15, 20});
    input.injectTouch(7, TouchPhase::Began, {30, 20});

    input.beginFrame();
    ASSERT_EQ(input.touches().size(), 1u);
    EXPECT_EQ(input.touches()[0].phase, TouchPhase::Began);
    input.beginFrame();
    EXPECT_EQ(input.touches()[0].phase, TouchPhase::Ended);
    // The move to 12 and the lift at 15 share this frame. Movement counts from the place shown in
    // the frame before: 15 - 10 = 5.
    EXPECT_EQ(input.touches()[0].movement, glm::vec2(5, 0));
    input.beginFrame();
    ASSERT_EQ(input.touches().size(), 1u) << "the second tap with the same finger";
    EXPECT_EQ(input.touches()[0].phase, TouchPhase::Began);
    input.beginFrame();
    EXPECT_EQ(input.touches()[0].phase, TouchPhase::Stationary);

    // The finger is still down here. Its end shows for one frame as Canceled before the touch
    // leaves the list.
    input.releaseAll();
    input.beginFrame();
    EXPECT_EQ(input.touches()[0].phase, TouchPhase::Canceled);
    input.beginFrame();
    EXPECT_TRUE(input.touches().empty());
}

TEST(Input, KeysTextAndWheelLastOneFrame) {
    Input input;
    input.injectTouch(1, TouchPhase::Moved, {0, 0});  // never went down
    input.injectKey(Key::Escape);
    input.injectText("a");
    input.injectText("é");
    input.injectWheel(2, {5, 6});
    input.beginFrame();
    EXPECT_TRUE(input.touches().empty());
    EXPECT_TRUE(input.isPressed(Key::Escape));
    EXPECT_EQ(input.text(), "aé");
    EXPECT_EQ(input.wheel(), 2);
    EXPECT_EQ(input.pointer(), glm::vec2(5, 6));
    input.beginFrame();
    EXPECT_FALSE(input.isPressed(Key::Escape));
    EXPECT_EQ(input.text(), "");
    EXPECT_EQ(input.wheel(), 0);
}

TEST(Input, KeysComeAfterTheTextThatWasTypedBefore) {
    Input input;
    input.injectText("a");
    input.injectKey(Key::Backspace);
    input.beginFrame();
    EXPECT_EQ(input.text(), "a");
    // The key waits for the next frame; if both came together, nobody could tell that the letter
    // was typed first.
    EXPECT_TRUE(input.keys().empty());
    input.beginFrame();
    EXPECT_TRUE(input.isPressed(Key::Backspace));
}
