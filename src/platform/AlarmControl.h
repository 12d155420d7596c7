#pragma once

// Notifications that the desktop shows after a while, minimised or not, as long as the game runs.

#include <cstdint>
#include <functional>
#include <string>

#include "core/MonoSingleton.h"

namespace archery {

class AlarmControl : public MonoSingleton<AlarmControl> {
public:
    static void LocalNotification(int64_t iSecond, std::string strTitle, std::string strContent, int32_t iAlarmId);
    static void CancelLocalNotification();  // all that are still to come

    // What shows one; replaced where nobody watches a screen. Returns the former one.
    using Notifier = std::function<void(const std::string& title, const std::string& content, int32_t id)>;
    static Notifier SetNotifier(Notifier notifier);

private:
    static Routine show(int64_t iSecond, std::string strTitle, std::string strContent, int32_t iAlarmId);
};

namespace AlertManager {

// A short text that the desktop shows at once.
void ShowAlert(const std::string& data);

}  // namespace AlertManager

}  // namespace archery
