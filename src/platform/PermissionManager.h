#pragma once

// Asks the user for permissions on a phone. No screen of the game needs it.

#include "engine/base/Enum.h"
#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "platform/PlatformServices.h"

namespace archery {

ENUM(AndroidPermission, int32_t, ACCESS_COARSE_LOCATION, ACCESS_FINE_LOCATION, ADD_VOICEMAIL, BODY_SENSORS, CALL_PHONE,
     CAMERA, GET_ACCOUNTS, PROCESS_OUTGOING_CALLS, READ_CALENDAR, READ_CALL_LOG, READ_CONTACTS, READ_EXTERNAL_STORAGE,
     READ_PHONE_STATE, READ_SMS, RECEIVE_MMS, RECEIVE_SMS, RECEIVE_WAP_PUSH, RECORD_AUDIO, SEND_SMS, USE_SIP,
     WRITE_CALENDAR, WRITE_CALL_LOG, WRITE_CONTACTS, WRITE_EXTERNAL_STORAGE)

class PermissionManager : public Singleton<PermissionManager> {
public:
    using Callback = std::function<void()>;

    static std::string GetPermittionStr(AndroidPermission permission) {
        return "android.permission." + std::string(enumName(permission));
    }
    void RequestPremission(AndroidPermission permission, Callback onPermit, Callback notPermit) {
        ShowDialogPremission(permission, "", 0, std::move(onPermit), std::move(notPermit));
    }
    // Shows an explanation first, for the given time. Only one request can wait for its answer: a new one replaces it.
    void ShowDialogPremission(AndroidPermission permission, const std::string& text, int32_t durationMS,
                              Callback onPermit, Callback notPermit) {
        m_answer = [=](bool isGranted) {
            if (const Callback& callback = isGranted ? onPermit : notPermit) callback();
        };
        PlatformServices::current().permissions->request(GetPermittionStr(permission), text, durationMS,
                                                         [](bool isGranted) { Instance().m_answer.invoke(isGranted); });
    }

private:
    PendingCall<bool> m_answer;
};

}  // namespace archery
