#pragma once

// The time that everything the server ends, unlocks or gives again goes by. It follows the calendar, so that tomorrow
// comes when it does. While somebody hunts it counts on steadily from there: when the machine's clock is set meanwhile,
// no hunt is cut short and no duel lasts for hours.
//
// It may run ahead of the real one, so that nobody has to wait for a chest or for tomorrow to see what comes then.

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

    // Each hunt holds one.
    struct Steadily {
        Steadily() { ++s_hunts; }
        Steadily(const Steadily&) : Steadily() {}
        Steadily& operator=(const Steadily&) { return *this; }
        ~Steadily() { --s_hunts; }
    };

private:
    inline static TimeSpan s_ahead;
    inline static DateTime s_start;  // when the steady clock stood at 0
    inline static int s_hunts = 0;
};

}  // namespace archery
