#pragma once

// The server's clock for everything that ends, unlocks or repeats. It follows the machine's clock, so that days change
// at midnight. During hunts it follows the steady clock instead: if the machine's clock is changed meanwhile, no hunt
// is cut short and no duel lasts for hours.
//
// It can run ahead of real time, to test chests or the next day without waiting.

#include "engine/base/DateTime.h"

namespace archery {

using namespace engine;

TimeSpan monotonicTime();

class MovableClock {
public:
    static DateTime now() {
        const TimeSpan steady = monotonicTime();
        if (s_hunts == 0) s_start = DateTime::utcNow() + s_ahead - steady;
        return s_start + steady;
    }
    static void runAhead(TimeSpan by) { s_ahead = by; }

    // A member of each hunt. While any exists, the clock is steady.
    struct SteadyScope {
        SteadyScope() { ++s_hunts; }
        SteadyScope(const SteadyScope&) : SteadyScope() {}
        SteadyScope& operator=(const SteadyScope&) { return *this; }
        ~SteadyScope() { --s_hunts; }
    };

private:
    inline static TimeSpan s_ahead;
    inline static DateTime s_start;  // when the steady clock stood at 0
    inline static int s_hunts = 0;
};

}  // namespace archery
