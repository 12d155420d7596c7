/*
 * Links the current player with accounts of sign-in services by sending requests to the server and
 * acting on its answers. Start signs in and asks whether the account is taken; the answer leads
 * either straight to Link or to PanelPopupLoginLink, whose confirmation also calls Link. The
 * answer to Link raises OnLinked if the account is now this player's, or restarts the game as the
 * other player. The touch defence opened before a request stays until the answer arrives or the
 * sign-in fails. The IsInterlock flags of the services keep repeated notices from signing in
 * again.
 */
#include "pages/settings/AccountLinking.h"

#include "core/Utility.h"
#include "engine/object/World.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/settings/PanelPopupLoginLink.h"
#include "platform/SignInServices.h"
#include "player/account/AccountManager.h"
#include "player/server/ServerRequests.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery::AccountLinking {

// The manager has to exist before a request or an answer gets here.
static UIPopupPanelManager& panels() {
    return *UIPopupPanelManager::Instance();
}

// --- requests ---

// Starts sign-ins only with Facebook and Google; the third service, GameCenter, belongs to the phone.
void Start(EPlatformType type) {
    // After a successful sign-in the touch defence stays open, and CheckInterlockedPlatformAck
    // closes it.
    const auto ask = [type](bool isSignedIn) {
        if (!isSignedIn) return panels().CloseTouchDefence();
        ServerRequests::CheckInterlockedPlatformReq(type, type == EPlatformType::Facebook
                                                              ? FacebookManager::Instance().PlatformID()
                                                              : GooglePlayGameManager::Instance().PlatformID());
    };
    // This test comes before the touch defence opens, because no callback or answer would follow
    // to close it.
    if (type != EPlatformType::Facebook && type != EPlatformType::GooglePlayGames) return;
    panels().OpenTouchDefence();
    if (type == EPlatformType::Facebook)
        FacebookManager::Instance().Login(ask);
    else
        GooglePlayGameManager::Instance().SignIn(ask);
}

void Link(EPlatformType type) {
    // Relies on the order of the enum: values above Facebook are refused. A new value below it
    // would pass and end up in the last branch, which treats it as Facebook.
    if (type == EPlatformType::None || type > EPlatformType::Facebook) return;
    panels().OpenTouchDefence();
    const auto request = [type](const std::string& id, const std::string& name) {
        ServerRequests::InterlockPlatformReq(type, id, name);
    };
    if (type == EPlatformType::GooglePlayGames) {
        // The id and name are read at once here and for GameCenter, so those sign-ins must be
        // finished before Link is called. Facebook has to fetch its data first.
        const auto& games = GooglePlayGameManager::Instance();
        request(games.PlatformID(), games.UserName());
    } else if (type == EPlatformType::GameCenter) {
        const auto& apple = SignInWithAppleManager::Instance();
        request(apple.UserID(), apple.NickName());
    } else {
        // The callback may run after Link has returned, so it holds its own copy of request. It
        // closes the touch defence only on failure; otherwise InterlockPlatformAck does.
        FacebookManager::Instance().GetUserDefaultData([request](bool isKnown) {
            const auto& network = FacebookManager::Instance();
            if (isKnown)
                request(network.PlatformID(), network.FirstName());
            else
                panels().CloseTouchDefence();
        });
    }
}

// Does nothing for types other than these two.
void SignOut(EPlatformType type) {
    if (type == EPlatformType::GooglePlayGames) GooglePlayGameManager::Instance().SignOut();
    if (type == EPlatformType::Facebook) FacebookManager::Instance().LogOut();
}

// --- answers and notices ---

static void CheckInterlockedPlatformAck(const CCheckInterlockedPlatformAck& ack) {
    // Closed before the branches, because Link opens it again for its own request.
    panels().CloseTouchDefence();
    // This error means that no player has the account yet, so it is linked without asking. Success
    // means that a player was found, and the user has to choose. Other errors just end the
    // attempt.
    if (ack.ErrorCode == EErrorCode::PROFILE_NOT_EXIST_INTERLOCKED_PLATFORM)
        Link(ack.PlatformType);
    else if (ack.ErrorCode == EErrorCode::SUCCESS && ack.InterlockedPlatformPlayerInfo)
        PanelPopupLoginLink::Show(*ack.InterlockedPlatformPlayerInfo);
}

// Signs in with a service if the server says that the player is linked there, otherwise signs out. Also signs out if a
// different account turns out to be signed in.
template <class Service>
static void syncSignIn(const CInterlockedPlatformInfo* link, void (Service::*signIn)(DoneCallback),
                       void (Service::*signOut)()) {
    Service& service = Service::Instance();
    // The flag is already set if an earlier notice reported a link. switchPlayer clears it, so
    // that the next player's links are handled afresh.
    if (service.IsInterlock) return;
    service.IsInterlock = link != nullptr;
    if (!link) return (service.*signOut)();
    (service.*signIn)([id = link->PlatformID, signOut](bool isDone) {
        // The id was copied into the callback because link points into the notice, which may be
        // gone by now.
        Service& service = Service::Instance();
        // If the server has "A" but the phone is signed in as "B", the service is signed out.
        // IsInterlock stays true even then: it tells what the server has linked, not who is signed
        // in.
        if (isDone && service.PlatformID() != id) (service.*signOut)();
    });
}

static void NotifyInterlockedPlatformInfos(const CNotifyInterlockedPlatformInfos& notice) {
    // Skips null entries. The result points into the notice, so it must not be kept longer than
    // that.
    const auto find = [&](EPlatformType type) -> const CInterlockedPlatformInfo* {
        for (const auto& link : notice.InterlockedPlatformInfos)
            if (link && link->PlatformType == type) return link.get();
        return nullptr;
    };
    syncSignIn(find(EPlatformType::Facebook), &FacebookManager::Login, &FacebookManager::LogOut);
    syncSignIn(find(EPlatformType::GooglePlayGames), &GooglePlayGameManager::SignIn, &GooglePlayGameManager::SignOut);
    // For this service only the flag is updated; there is no sign-in or sign-out.
    auto& apple = SignInWithAppleManager::Instance();
    if (!apple.IsInterlock) apple.IsInterlock = find(EPlatformType::GameCenter) != nullptr;
}

// Restarts the game as the other player, who stays signed in only with the service whose account is theirs.
static void switchPlayer(const CInterlockPlatformAck& ack) {
    // Nothing has been signed out or disconnected yet if this fails, so the notice can offer to
    // try the same switch again or to quit. The retry keeps its own copy of the answer.
    if (!AccountManager::Instance().SwitchPlayer(ack.InterlockedPID, ack.InterlockedAccessKey)) {
        return panels().SetNoticePopup(NoticeType::PlayerNotStored, NoticeButtonType::CancelOk,
                                       {&panels(), [ack] { switchPlayer(ack); }}, {&panels(), Utility::OnAppQuit},
                                       UIPopupLevel::Sky);
    }
    SignOut(ack.PlatformType == EPlatformType::Facebook ? EPlatformType::GooglePlayGames : EPlatformType::Facebook);
    // These flags describe the former player's links. Left true, they would make syncSignIn ignore
    // the links of the new one.
    FacebookManager::Instance().IsInterlock = GooglePlayGameManager::Instance().IsInterlock =
        SignInWithAppleManager::Instance().IsInterlock = false;
    ServerRequests::Disconnect();
    world().loadScene("splash");
}

static void InterlockPlatformAck(const CInterlockPlatformAck& ack) {
    panels().CloseTouchDefence();
    if (ack.ErrorCode != EErrorCode::SUCCESS) return;
    // One's own id means that the link was made. With another player's id, an access key is needed
    // to continue as them; without a positive id and a key nothing happens.
    if (AccountManager::Instance().IsMyPidCheck(ack.InterlockedPID))
        OnLinked();
    else if (ack.InterlockedPID > 0 && !ack.InterlockedAccessKey.empty())
        switchPlayer(ack);
}

// Has to run before the first request, since after a successful sign-in only these handlers close
// the touch defence.
void assignHandlers(engine::Tracked* owner) {
    CNetworkManager& network = CNetworkManager::Instance();
    network.CheckInterlockedPlatformAckEvent.add(owner, [](const auto& ack) { CheckInterlockedPlatformAck(*ack); });
    network.NotifyInterlockedPlatformInfosEvent.add(owner,
                                                    [](const auto& info) { NotifyInterlockedPlatformInfos(*info); });
    network.InterlockPlatformAckEvent.add(owner, [](const auto& ack) { InterlockPlatformAck(*ack); });
}

}  // namespace archery::AccountLinking
