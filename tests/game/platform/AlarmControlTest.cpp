/*
 * Schedules three notifications out of order and steps a world second by second to check that each
 * is shown once when due, and none after cancelling.
 */
#include <gtest/gtest.h>

#include "platform/AlarmControl.h"

using namespace archery;

TEST(AlarmControl, NotificationsAreShownWhenDueUnlessCancelled) {
    World world;
    std::string shown;
    const auto former =
        AlarmControl::SetNotifier([&](const std::string& title, const std::string& content, int32_t id) {
            shown += title + " " + content + " " + std::to_string(id) + "; ";
        });
    AlarmControl::LocalNotification(60, "Chest", "opens", 1000);
    AlarmControl::LocalNotification(20, "Gift", "waits", 1001);
    AlarmControl::LocalNotification(90, "Season", "begins", 1002);
    world.clock().timeScale = 0;  // a hunt that is paused does not hold them up
    const auto wait = [&](int seconds) {
        for (int i = 0; i < seconds; ++i) world.frame(1);
    };
    wait(19);
    EXPECT_EQ(shown, "");
    // Now 69 seconds in: those due at 20 and 60 have come, in order of time.
    wait(50);
    EXPECT_EQ(shown, "Gift waits 1001; Chest opens 1000; ");
    AlarmControl::CancelLocalNotification();
    // At 129 seconds the one due at 90 would have been shown, had it not been cancelled.
    wait(60);
    EXPECT_EQ(shown, "Gift waits 1001; Chest opens 1000; ");
    AlarmControl::SetNotifier(former);
}
