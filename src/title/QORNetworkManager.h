#pragma once

// The connection to the game server: updates it every frame, logs the player in, unblocks the input when an awaited
// answer arrives, and tells the player about refused requests and a lost connection. Server messages about the player
// and the hunt go straight to the managers responsible, which subscribe to them.

#include "core/MonoSingleton.h"
#include "player/server/ServerRequests.h"

namespace archery {

class QORNetworkManager : public MonoSingleton<QORNetworkManager>, public ServerRequests {
public:
    // Connects and then logs in. Returns false and logs the reason if no connection can be set up or the settings do
    // not allow this server.
    bool SendConnect(const std::string& serverUrl);

    // Called when the player closes the window. True: the game may end now. The first time, it asks the player first
    // and returns false.
    bool OnWantsToQuit();

    void OnAwake() override;
    void update() override;
    void OnDestroyed() override;

private:
    static bool initialize();
    void subscribeToAnswers();
    template <class Message>
    void subscribeToAnswer(MessageEvent<Message>& event);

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

    RoutineSlot m_login;  // gives up when the login is not answered in time
    bool m_isDestroy = false;
    bool m_isChangeServer = false;  // the connection closes on purpose: not a connection loss
};

}  // namespace archery
