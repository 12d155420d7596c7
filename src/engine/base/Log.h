#pragma once

// One log line per event: time, level, text. Callable from any thread.
// Never hand it secrets, whole messages or addresses with queries.

#include <functional>
#include <sstream>
#include <string>
#include <string_view>

namespace engine::log {

enum class Level { Info, Warning, Error };

void write(Level level, std::string_view text);

// Every line also goes to the listener, on the thread that wrote it. Returns the former listener.
using Listener = std::function<void(Level, std::string_view)>;
Listener setListener(Listener listener);

// An exception that no code handled, only the last net under it. `where` is the same each time that it
// happens there, `what` need not be. Writes an error line; the listener is called as above.
void exception(std::string_view where, std::string_view what);
using ExceptionListener = std::function<void(std::string_view where, std::string_view what)>;
ExceptionListener setExceptionListener(ExceptionListener listener);

// Lines below this level are dropped; tests and tools raise it.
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

// A warning that others can cause as often as they like: only a few are written each minute.
bool mayComplain();
template <class... Parts>
void complain(const Parts&... parts) {
    if (mayComplain()) warning(parts...);
}

}  // namespace engine::log
