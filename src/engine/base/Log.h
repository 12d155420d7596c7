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

}  // namespace engine::log
