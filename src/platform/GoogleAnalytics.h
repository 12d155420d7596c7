#pragma once

// Events for the analytics service. This platform has none and drops them; tests take them instead.

#include <functional>
#include <string>

namespace archery::GoogleAnalytics {

inline std::function<void(const std::string& category, const std::string& action, const std::string& label)> Receiver;

inline void SendEvent(const std::string& category, const std::string& action, const std::string& label) {
    if (Receiver) Receiver(category, action, label);
}

}  // namespace archery::GoogleAnalytics
