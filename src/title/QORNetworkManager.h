#pragma once

// The way to the game server: it drives the connection once a frame, logs the player in, ends the waiting for
// answers and says what was refused, or that the connection is lost. What the server has to tell of the player and
// the hunt goes to the managers that own the matter; they listen by themselves.

#include "core/MonoSingleton.h"
#include "player/server/ServerRequests.h"

namespace archery {

class QORNetworkManager : public MonoSingleton<QORNetworkManager>, public ServerRequests {
public:
    // The login follows by itself. False, with the reason in the log, when no connection can be set up or the
    // settings do not allow this server.
    bool SendConnect(const std::string& serverUrl);

    // The player closes the window. True when the game may end now: the first time they are only asked.
    bool OnWantsToQuit();

    void OnAwake() override;
    void update() override;
    void OnDestroyed() override;

private:
    static bool initialize();
    void assignAnswers();
    template <class Message>
    void takeAwaited(MessageEvent<Message>& event);

    void OnJoinServerComplete();
    void askConsent(bool isOnlyAge, std::function<void()> whenAnswered);
    void SendLogin();
    void OnRequestLogin(const CLoginAck& ack);
    void OnLeaveServer();
    void OnRejectServer();
    void giveUp();
    bool isLost() const;
    Routine awaitLogin();
    static void showConnectionLoss();
    static void OnDisconnectOk();

    RoutineSlot m_login;  // its answer is awaited
    bool m_isDestroy = false;
    bool m_isChangeServer = false;  // the connection closes because another one opens
};

}  // namespace archery
