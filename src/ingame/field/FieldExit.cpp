#include "ingame/field/FieldExit.h"

#include "core/TimeHelper.h"
#include "phases/PhaseManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

Routine outwaitServer(std::function<bool()> isAwaited) {
    constexpr float Patience = 60;
    for (float since = TimeHelper::realtimeSinceStartup(); TimeHelper::realtimeSinceStartup() - since < Patience;) {
        co_await nextFrame();
        if (!isAwaited()) since = TimeHelper::realtimeSinceStartup();
    }
}

// Whoever leaves a duel has lost it.
void leaveField(const std::function<void()>& goHome, EErrorCode reason) {
    ServerRequests::SendNotifyLeaveFieldInfo(PhaseManager::Instance()->IsInGamePhasePvP(false, false, false));
    goHome();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(reason));
}

}  // namespace archery
