#pragma once

// Reminds the player of what happens while the game lies in the background: a chest that opens, a gift, a new season.
// The design tables say of what, the player's setting whether and when.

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
    Signal<EPushConfigLevel> OnPushLevel;                                // they have changed their mind

    void MakePush() const;
    static void ClearPush();

    void OnAwake() override;
    void start() override { ClearPush(); }
    void onApplicationPause(bool isPaused) override;

private:
    void ChangePushConfigAck(const CChangePushConfigAck& ack);

    static constexpr int32_t pushid_callback = 1000;  // the first one's id
    EPushConfigLevel m_level = EPushConfigLevel::None;
};

}  // namespace archery
