#include <gtest/gtest.h>

#include "server/MovableClock.h"

namespace archery {

TEST(MovableClock, CountsOnSteadilyWhileSomebodyHunts) {
    const DateTime start = MovableClock::now();
    const auto passed = [&] { return (MovableClock::now() - start).totalSeconds(); };
    {
        const MovableClock::Steadily hunt;
        MovableClock::runAhead(TimeSpan::seconds(-7'200));  // as if somebody had set the machine's clock
        EXPECT_NEAR(passed(), 0, 60);
    }
    EXPECT_NEAR(passed(), -7'200, 60) << "what follows the calendar follows it again";
    MovableClock::runAhead({});
}

}  // namespace archery
