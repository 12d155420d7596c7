#include "ingame/field/FieldExit.h"

#include "core/TimeHelper.h"
#include "phases/PhaseManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

// Counts game time, not real time: while the game was suspended, it could not receive answers either.
Routine waitForServerTimeout(std::function<bool()> isAwaited, float patience) {
    for (float waited = 0; waited < patience;) {
        co_await nextFrame();
        waited = isAwaited() ? waited + TimeHelper::CheckDeltaTime() : 0;
    }
}

// Leaving a duel counts as giving up.
void leaveField(const std::function<void()>& goHome, EErrorCode reason) {
    ServerRequests::SendNotifyLeaveFieldInfo(PhaseManager::Instance()->IsInGamePhasePvP(false, false, false));
    goHome();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(reason));
}

}  // namespace archery
