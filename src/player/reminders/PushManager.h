#pragma once

// Reminds the player of what happens while the game lies in the background: a chest that opens, a gift, a new season.
// The design tables say of what, the player's setting whether and when.

#include "core/MonoSingleton.h"

namespace archery {

class PushManager : public MonoSingleton<PushManager> {
public:
    static void MakePush();
    static void ClearPush();

    void start() override { ClearPush(); }
    void onApplicationPause(bool isPaused) override;

private:
    static constexpr int32_t pushid_callback = 1000;  // the first one's id
};

}  // namespace archery
