#pragma once

// The only place that talks to the game server: it builds every request, hands every answer and notice to
// the manager that owns the matter, and drives the connection once per frame. The player hears from it
// when the connection is lost or the login refused.

#include "core/MonoSingleton.h"
#include "net/game/CNetworkManager.h"

namespace archery {

class QORNetworkManager : public MonoSingleton<QORNetworkManager> {
public:
    // Where the servers are; set before the first use.
    inline static GameSettings Settings;

    // The login follows by itself. False, with the reason in the log, when no connection can be set up or the
    // settings do not allow this server.
    bool SendConnect(const std::string& serverUrl);

    void SendSearchRankingRecordReq(ERankingType type, bool isLocal, int32_t animalID, int32_t eventQuestID);
    void SendNotifyCompletedTutorialStepInfo(ETutorialStep step);
    // How the player's round of the hunt ended, once a round. Spawn id 0: no animal was killed, all are gone.
    void SendKilledAnimalInfo(int16_t spawnID, EShotType type, int32_t damage, float distance);
    // The player leaves the hunt early; in a duel that gives it up. The field's end follows.
    void SendNotifyLeaveFieldInfo(bool isGiveUp);
    void SendToggleConsumableItemReq(int32_t itemID, bool isToggleOn);

    // The player closes the window. True when the game may end now: the first time they are only asked.
    bool OnWantsToQuit();

    void OnAwake() override;
    void update() override;
    void OnDestroyed() override;

private:
    static bool initialize();
    void assignHandlers();

    void OnJoinServerComplete();
    void askConsent(bool isOnlyAge, std::function<void()> whenAnswered);
    void SendLogin();
    void OnRequestLogin(const CLoginAck& ack);
    void OnLeaveServer();
    void OnRejectServer();
    static void showConnectionLoss();
    static void OnDisconnectOk();

    bool m_isDestroy = false;
    bool m_isChangeServer = false;  // the connection closes because another one opens
};

}  // namespace archery
