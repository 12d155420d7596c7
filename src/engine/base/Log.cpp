/*
 * Prints log lines to stderr and passes them on to a replaceable listener. The templates in the
 * header join their parts and end in write(), which prints under s_lock and calls the listener
 * after releasing it. exception() takes that path first and then calls a second listener. The one
 * mutex guards both listeners, the printing and the throttle's counter. It is not recursive, so no
 * listener may be called while it is held.
 */
#include "engine/base/Log.h"

#include <atomic>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <mutex>

namespace engine::log {

static std::mutex s_lock;
static Listener s_listener;
static ExceptionListener s_exceptionListener;
static std::atomic<Level> s_minimum{Level::Info};

void setMinimumLevel(Level level) {
    s_minimum = level;
}

Listener setListener(Listener listener) {
    std::lock_guard guard(s_lock);
    std::swap(s_listener, listener);
    return listener;
}

ExceptionListener setExceptionListener(ExceptionListener listener) {
    std::lock_guard guard(s_lock);
    std::swap(s_exceptionListener, listener);
    return listener;
}

void exception(std::string_view where, std::string_view what) {
    error(where, ": ", what);
    // Called as a copy outside the lock, so that the listener may log or replace itself without a
    // deadlock.
    ExceptionListener listener;
    {
        std::lock_guard guard(s_lock);
        listener = s_exceptionListener;
    }
    if (listener) listener(where, what);
}

bool allowThrottledWarning() {
    constexpr int MostEachMinute = 20;
    static std::chrono::steady_clock::time_point minuteEnd;
    static int written = 0;
    std::lock_guard guard(s_lock);
    const auto now = std::chrono::steady_clock::now();
    // A window opens with the first call after the last one ended. Within it, calls 1 to 20 see 0
    // to 19 and pass; the 21st sees 20 and is refused.
    if (now >= minuteEnd) {
        minuteEnd = now + std::chrono::minutes(1);
        written = 0;
    }
    return written++ < MostEachMinute;
}

void write(Level level, std::string_view text) {
    const auto now = std::chrono::system_clock::now();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    const int millis =
        static_cast<int>(std::chrono::duration_cast<std::chrono::milliseconds>(now.time_since_epoch()).count() % 1000);
    std::tm parts{};
    localtime_r(&seconds, &parts);
    // Indexed by the value of Level, so the order must match the enum.
    static constexpr const char* names[] = {"info ", "warn ", "ERROR"};

    Listener listener;
    {
        std::lock_guard guard(s_lock);
        if (level >= s_minimum)
            std::fprintf(stderr, "%02d:%02d:%02d.%03d %s %.*s\n", parts.tm_hour, parts.tm_min, parts.tm_sec, millis,
                         names[static_cast<int>(level)], static_cast<int>(text.size()), text.data());
        listener = s_listener;
    }
    if (listener) listener(level, text);
}

}  // namespace engine::log
