#pragma once

// Notifications that the desktop shows after a given time. They appear even when the game is minimised, but only as
// long as it runs.

#include <cstdint>
#include <functional>
#include <string>

#include "core/MonoSingleton.h"

namespace archery {

class AlarmControl : public MonoSingleton<AlarmControl> {
public:
    static void LocalNotification(int64_t iSecond, std::string strTitle, std::string strContent, int32_t iAlarmId);
    static void CancelLocalNotification();  // cancels all that were not shown yet

    // Shows a notification. Tests replace this function. Returns the former one.
    using Notifier = std::function<void(const std::string& title, const std::string& content, int32_t id)>;
    static Notifier SetNotifier(Notifier notifier);

private:
    static Routine show(int64_t iSecond, std::string strTitle, std::string strContent, int32_t iAlarmId);
};

namespace AlertManager {

// Shows a short text on the desktop at once.
void ShowAlert(const std::string& data);

}  // namespace AlertManager

}  // namespace archery
