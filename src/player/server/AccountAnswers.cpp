/*
 * Turns the server's answers about the nickname and the reminder level into signals for the pages.
 * assignHandlers connects the network events; a granted change is stored first and then announced.
 */
#include "player/server/AccountAnswers.h"

#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery::AccountAnswers {

// --- reminders ---

static void ChangePushConfigAck(const CChangePushConfigAck& ack) {
    // IsGranted also lowers the input blocker, so it must run for a refusal too. The old level
    // then stays.
    if (!ServerRequests::IsGranted(ack.ErrorCode)) return;
    // Stored before the signal, so that listeners reading CurrentPushConfigLevel get the new
    // value.
    CurrentPushConfigLevel = ack.PushConfigLevel;
    OnPushLevel(ack.PushConfigLevel);
    const char* text = ack.PushConfigLevel == EPushConfigLevel::PushOn         ? "Settings_Push_OnAll"
                       : ack.PushConfigLevel == EPushConfigLevel::NightPushOff ? "Settings_Push_OnDayTime"
                       : ack.PushConfigLevel == EPushConfigLevel::PushOff      ? "Settings_Push_Off"
                                                                               : nullptr;
    // Levels without a text, such as None, show no message.
    if (text) UIPopupPanelManager::Instance()->SetAlarm(LocalizeUtility::Localize(text), false);
}

// --- all of them ---

void assignHandlers(engine::Tracked* owner) {
    CNetworkManager& front = CNetworkManager::Instance();
    front.ChangeNickNameAckEvent.add(owner, [](const auto& ack) {
        if (ServerRequests::IsGranted(ack->ErrorCode)) OnNickName();
    });
    // Only stores the level, without raising OnPushLevel.
    front.NotifyPushConfigInfoEvent.add(owner,
                                        [](const auto& info) { CurrentPushConfigLevel = info->PushConfigLevel; });
    front.ChangePushConfigAckEvent.add(owner, [](const auto& ack) { ChangePushConfigAck(*ack); });
}

}  // namespace archery::AccountAnswers
