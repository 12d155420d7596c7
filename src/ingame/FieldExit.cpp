/*
 * Takes the player out of the field: reports it to the server, runs the caller's way home, then
 * shows the reason as an error notice.
 */
#include "ingame/FieldExit.h"

#include "net/calls/QORNetworkManager.h"
#include "ui/UIPopupPanelManager.h"

namespace archery {

void leaveField(const std::function<void()>& goHome, EErrorCode reason) {
    QORNetworkManager::Instance()->SendNotifyLeaveFieldInfo(false);
    goHome();
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    UIPopupPanelManager::Instance()->SetNoticeError(static_cast<int>(reason));
}

}  // namespace archery
