/*
 * Checks that a steady scope hides a shift of the clock as long as it lives, and that the shift
 * shows afterwards.
 */
#include <gtest/gtest.h>

#include "server/MovableClock.h"

namespace archery {

TEST(MovableClock, IgnoresChangesOfTheSystemClockDuringAHunt) {
    const DateTime start = MovableClock::now();
    const auto passed = [&] { return (MovableClock::now() - start).totalSeconds(); };
    {
        const MovableClock::SteadyScope hunt;
        MovableClock::runAhead(TimeSpan::seconds(-7'200));  // as if somebody had set the machine's clock
        EXPECT_NEAR(passed(), 0, 60);
    }
    EXPECT_NEAR(passed(), -7'200, 60) << "after the hunt, the clock must follow the system clock again";
    // Takes the shift back for whatever runs later in this process.
    MovableClock::runAhead({});
}

}  // namespace archery
