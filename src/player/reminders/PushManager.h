#pragma once

// Schedules notifications for events that happen while the game is in the background: a chest that opens, a gift, a new
// season. The design tables define the events; the player's setting decides whether and when to notify.

#include "core/MonoSingleton.h"
#include "engine/base/Signal.h"
#include "net/game/ProfileInfos.h"

namespace archery {

inline namespace GS2CProtocolData {
struct CChangePushConfigAck;
}

class PushManager : public MonoSingleton<PushManager> {
public:
    EPushConfigLevel CurrentPushConfigLevel() const { return m_level; }  // when the player wants to be reminded
    Signal<EPushConfigLevel> OnPushLevel;                                // the player has changed it

    void MakePush() const;
    static void ClearPush();

    void OnAwake() override;
    void start() override { ClearPush(); }
    void onApplicationPause(bool isPaused) override;

private:
    void ChangePushConfigAck(const CChangePushConfigAck& ack);

    static constexpr int32_t FirstNotificationID = 1000;
    EPushConfigLevel m_level = EPushConfigLevel::None;
};

}  // namespace archery
