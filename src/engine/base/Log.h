#pragma once

// One log line per event: time, level, text. Thread-safe.
// Never log secrets, whole messages or addresses with queries.

#include <functional>
#include <sstream>
#include <string>
#include <string_view>

namespace engine::log {

enum class Level { Info, Warning, Error };

void write(Level level, std::string_view text);

// The listener also receives every line, on the thread that wrote it. Returns the previous listener.
using Listener = std::function<void(Level, std::string_view)>;
Listener setListener(Listener listener);

// Reports an exception that no code handled, from the catch block that is the last resort. Writes an error line and
// calls the exception listener on the same thread. `where` is the same each time for the same place; `what` may differ.
void exception(std::string_view where, std::string_view what);
using ExceptionListener = std::function<void(std::string_view where, std::string_view what)>;
ExceptionListener setExceptionListener(ExceptionListener listener);

// Lines below this level are not printed, but still reach the listener; tests and tools raise the level.
void setMinimumLevel(Level level);

template <class... Parts>
std::string join(const Parts&... parts) {
    std::ostringstream text;
    (text << ... << parts);
    return std::move(text).str();
}

template <class... Parts>
void info(const Parts&... parts) {
    write(Level::Info, join(parts...));
}
template <class... Parts>
void warning(const Parts&... parts) {
    write(Level::Warning, join(parts...));
}
template <class... Parts>
void error(const Parts&... parts) {
    write(Level::Error, join(parts...));
}

// A warning that the other side of a connection can cause as often as it likes: only a few are written each minute.
bool allowThrottledWarning();
template <class... Parts>
void throttledWarning(const Parts&... parts) {
    if (allowThrottledWarning()) warning(parts...);
}

}  // namespace engine::log
