/*
 * Shows notifications through one replaceable function, either at once or after a wait. Each
 * waiting notification is a routine of the AlarmControl object, so cancelling means stopping its
 * routines.
 */
#include "platform/AlarmControl.h"

#include <gio/gio.h>

#include <utility>

#include "engine/base/Log.h"
#include "platform/Device.h"

namespace archery {

// The content is escaped, because the desktop reads it as markup. The call does not wait for an answer.
static void notifyDesktop(const std::string& title, const std::string& content, int32_t) {
    // The connection is made once, at the first notification. A failure is kept as well: null then
    // means no notifications until the game ends.
    static GDBusConnection* const bus =
        Device::HasSessionBus() ? g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr) : nullptr;
    if (!bus) return log::info("there is no desktop to show a notification on");
    char* const text = g_markup_escape_text(content.c_str(), -1);
    constexpr int DesktopDecides = -1;
    // The two null arguments stand for an empty array each. The variant copies the strings, so the
    // escaped text can be freed right after the call.
    g_dbus_connection_call(
        bus, "org.freedesktop.Notifications", "/org/freedesktop/Notifications", "org.freedesktop.Notifications",
        "Notify",
        g_variant_new("(susssasa{sv}i)", "Archery Hunt", 0u, "", title.c_str(), text, nullptr, nullptr, DesktopDecides),
        nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr, nullptr);
    g_free(text);
}

static AlarmControl::Notifier s_notifier = notifyDesktop;
AlarmControl::Notifier AlarmControl::SetNotifier(Notifier notifier) {
    return std::exchange(s_notifier, std::move(notifier));
}

void AlarmControl::LocalNotification(int64_t iSecond, std::string strTitle, std::string strContent, int32_t iAlarmId) {
    if (AlarmControl* alarms = Instance())
        alarms->startRoutine(show(iSecond, std::move(strTitle), std::move(strContent), iAlarmId));
}

void AlarmControl::CancelLocalNotification() {
    // Without an AlarmControl object no notification can be waiting.
    if (AlarmControl* alarms = Existing()) alarms->stopRoutines();
}

// The texts are taken by value, because the routine goes on long after its caller has returned.
Routine AlarmControl::show(int64_t iSecond, std::string strTitle, std::string strContent, int32_t iAlarmId) {
    co_await realSeconds(static_cast<float>(iSecond));
    s_notifier(strTitle, strContent, iAlarmId);
}

void AlertManager::ShowAlert(const std::string& data) {
    s_notifier(data, "", 0);
}

}  // namespace archery
