#pragma once

// The time that everything the server ends, unlocks or gives again goes by. It may run ahead of the real one, so that
// nobody has to wait for a chest or for tomorrow to see what comes then.

#include "engine/base/DateTime.h"

namespace archery {

class MovableClock {
public:
    static DateTime now() { return DateTime::utcNow() + s_ahead; }
    static void runAhead(TimeSpan by) { s_ahead = by; }  // before anybody asks for it

private:
    inline static TimeSpan s_ahead;
};

}  // namespace archery
