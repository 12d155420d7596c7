/*
 * Handles the server's answers about the player's account and passes results on through the
 * signals in the header. Linking goes in steps: the answer to a check leads either to
 * OnLinkedToOther or to a link request, and the answer to that request either announces the link
 * or restarts the game as another player. Apart from this, a notice from the server brings the
 * sign-in services in line with the links it lists. The three services share a pattern: their
 * IsInterlock flag says that a link has been taken over.
 */
#include "net/calls/AccountAnswers.h"

#include <algorithm>

#include "core/Utility.h"
#include "data/account/AccountManager.h"
#include "engine/object/World.h"
#include "net/calls/QORNetworkManager.h"
#include "platform/PushManager.h"
#include "platform/SignInServices.h"
#include "ui/LocalizeUtility.h"
#include "ui/UIPopupPanelManager.h"

namespace archery::AccountAnswers {

static UIPopupPanelManager& panels() {
    return *UIPopupPanelManager::Instance();
}

// --- reminders ---

static void ChangePushConfigAck(const CChangePushConfigAck& ack) {
    // A refused change leaves the stored level and the listening pages as they were.
    if (!QORNetworkManager::IsGranted(ack.ErrorCode)) return;
    PushManager::Instance().CurrentPushConfigLevel = ack.PushConfigLevel;
    OnPushLevel(ack.PushConfigLevel);
    const char* text = ack.PushConfigLevel == EPushConfigLevel::PushOn         ? "Settings_Push_OnAll"
                       : ack.PushConfigLevel == EPushConfigLevel::NightPushOff ? "Settings_Push_OnDayTime"
                       : ack.PushConfigLevel == EPushConfigLevel::PushOff      ? "Settings_Push_Off"
                                                                               : nullptr;
    // A level without a text has still been stored and announced above; only the alarm is left
    // out.
    if (text) panels().SetAlarm(LocalizeUtility::Localize(text), false);
}

// --- linked accounts ---

static void requestLink(EPlatformType type, const std::string& id, const std::string& name) {
    QORNetworkManager::Instance()->InterlockPlatformReq(type, id, name);
}

static void link(EPlatformType type) {
    // Relies on the order of the enumeration: what passes here and is neither Google Play Games
    // nor Game Center is handled as Facebook below. It must return before the blocker is raised,
    // since no answer would come to lower it.
    if (type == EPlatformType::None || type > EPlatformType::Facebook) return;
    panels().OpenTouchDefence();
    if (type == EPlatformType::GooglePlayGames) {
        const auto& games = GooglePlayGameManager::Instance();
        requestLink(type, games.PlatformID(), games.UserName());
    } else if (type == EPlatformType::GameCenter) {
        const auto& apple = SignInWithAppleManager::Instance();
        requestLink(type, apple.UserID(), apple.NickName());
    } else {
        // The data arrives in a callback. If it is not known, no request goes out and no answer
        // can lower the blocker, so the callback does it.
        FacebookManager::Instance().GetUserDefaultData([type](bool isKnown) {
            const auto& network = FacebookManager::Instance();
            if (isKnown)
                requestLink(type, network.PlatformID(), network.FirstName());
            else
                panels().CloseTouchDefence();
        });
    }
}

static void CheckInterlockedPlatformAck(const CCheckInterlockedPlatformAck& ack) {
    // Lowered before link is called, because link raises the blocker again for its own request and
    // closing afterwards could take that one away.
    panels().CloseTouchDefence();
    if (ack.ErrorCode == EErrorCode::PROFILE_NOT_EXIST_INTERLOCKED_PLATFORM)
        link(ack.PlatformType);
    else if (ack.ErrorCode == EErrorCode::SUCCESS && ack.InterlockedPlatformPlayerInfo)
        OnLinkedToOther(*ack.InterlockedPlatformPlayerInfo);
}

// Signs in where the server says that the player is linked, and out again should somebody else be signed in there.
static void NotifyInterlockedPlatformInfos(const CNotifyInterlockedPlatformInfos& notice) {
    // Skips null entries; a null result means that the server lists no link of this type.
    const auto find = [&](EPlatformType type) {
        const auto& links = notice.InterlockedPlatformInfos;
        const auto found = std::find_if(links.begin(), links.end(),
                                        [&](const auto& link) { return link && link->PlatformType == type; });
        return found == links.end() ? nullptr : *found;
    };
    auto& network = FacebookManager::Instance();
    if (!network.IsInterlock) {
        const auto linked = find(EPlatformType::Facebook);
        // Set before the login has finished, so another notice in the meantime does not start a
        // second one. Without a link the flag stays false, and the next notice logs out again.
        network.IsInterlock = linked != nullptr;
        if (linked)
            network.Login([linked](bool isDone) {
                auto& network = FacebookManager::Instance();
                if (isDone && network.PlatformID() != linked->PlatformID) network.LogOut();
            });
        else
            network.LogOut();
    }
    auto& games = GooglePlayGameManager::Instance();
    if (!games.IsInterlock) {
        const auto linked = find(EPlatformType::GooglePlayGames);
        games.IsInterlock = linked != nullptr;
        if (linked)
            games.SignIn([linked](bool isDone) {
                auto& games = GooglePlayGameManager::Instance();
                if (isDone && games.PlatformID() != linked->PlatformID) games.SignOut();
            });
        else
            games.SignOut();
    }
    auto& apple = SignInWithAppleManager::Instance();
    // For this service only the flag is updated; no sign-in or sign-out is started.
    if (!apple.IsInterlock) apple.IsInterlock = find(EPlatformType::GameCenter) != nullptr;
}

// The game starts anew as the other player, who stays signed in only with the service that led there.
static void switchPlayer(const CInterlockPlatformAck& ack) {
    // Comes first, so a failure leaves the sign-ins and the connection untouched. The popup's
    // callbacks try again or quit; ack is captured by copy because the popup can be answered after
    // this call has returned.
    if (!AccountManager::Instance().SwitchPlayer(ack.InterlockedPID, ack.InterlockedAccessKey)) {
        return panels().SetNoticePopup(
            NoticeType::PlayerNotStored, NoticeButtonType::CancelOk, [ack] { switchPlayer(ack); }, Utility::OnAppQuit,
            UIPopupLevel::Sky);
    }
    if (ack.PlatformType == EPlatformType::Facebook)
        GooglePlayGameManager::Instance().SignOut();
    else
        FacebookManager::Instance().LogOut();
    // With the flags cleared, the next notice about links goes through all three services again
    // for the new player.
    FacebookManager::Instance().IsInterlock = GooglePlayGameManager::Instance().IsInterlock =
        SignInWithAppleManager::Instance().IsInterlock = false;
    QORNetworkManager::Instance()->Disconnect();
    world().loadScene("splash");
}

static void InterlockPlatformAck(const CInterlockPlatformAck& ack) {
    panels().CloseTouchDefence();
    if (ack.ErrorCode != EErrorCode::SUCCESS) return;
    // Another player's PID leads to a switch only if it is positive and comes with an access key.
    // Otherwise nothing happens beyond lowering the blocker.
    if (AccountManager::Instance().IsMyPidCheck(ack.InterlockedPID))
        OnLinked();
    else if (ack.InterlockedPID > 0 && !ack.InterlockedAccessKey.empty())
        switchPlayer(ack);
}

// --- all of them ---

void assignHandlers(engine::Tracked* owner) {
    // The handlers capture nothing, so the owner matters only for how long they stay registered.
    CNetworkManager& front = CNetworkManager::Instance();
    front.ChangeNickNameAckEvent.add(owner, [](const auto& ack) {
        if (QORNetworkManager::IsGranted(ack->ErrorCode)) OnNickName();
    });
    // Unlike the answer to a change, this notice only stores the level: OnPushLevel is not raised
    // and no alarm appears.
    front.NotifyPushConfigInfoEvent.add(
        owner, [](const auto& info) { PushManager::Instance().CurrentPushConfigLevel = info->PushConfigLevel; });
    front.ChangePushConfigAckEvent.add(owner, [](const auto& ack) { ChangePushConfigAck(*ack); });
    front.CheckInterlockedPlatformAckEvent.add(owner, [](const auto& ack) { CheckInterlockedPlatformAck(*ack); });
    front.NotifyInterlockedPlatformInfosEvent.add(owner,
                                                  [](const auto& info) { NotifyInterlockedPlatformInfos(*info); });
    front.InterlockPlatformAckEvent.add(owner, [](const auto& ack) { InterlockPlatformAck(*ack); });
}

}  // namespace archery::AccountAnswers
