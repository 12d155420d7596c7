#pragma once

// The game's only access to its servers. Raises one event for every message from the game server, sends the game's
// requests, switches to another game server when the server names one, and queries the resource server when the game
// starts. It contains no game rules.
//
// Main thread only. Call Update() every frame: it handles the messages and raises their events.

#include <functional>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "net/engine/CBuildVersion.h"
#include "net/engine/CNetClient.h"
#include "net/engine/NetworkThread.h"
#include "net/game/GameSettings.h"
#include "net/game/MessageCatalogue.h"
#include "net/game/ResourceServer.h"

namespace archery {

// Listeners share the record; it is never null.
template <class Record>
using MessageEvent = Signal<const std::shared_ptr<Record>&>;

class CNetworkManager : public CSingleton<CNetworkManager> {
public:
    // Server addresses, keys and other settings; to be set before the first use.
    inline static GameSettings Settings;

    // Callbacks for changes of the connection; each has only one subscriber.
    std::function<void()> JoinServerHandler;     // connected: the game has to log in
    std::function<void()> LeaveServerHandler;    // the connection is over
    std::function<void()> RejectServerHandler;   // the server rejected this client; LeaveServerHandler is called next
    std::function<void()> OfflineServerHandler;  // connection lost; the client tries to reconnect
    std::function<void()> OnlineServerHandler;
    std::function<void(const std::exception&)> ExceptionHandler;
    std::function<void(const std::string&)> InformationHandler;
    std::function<void(const std::optional<CResultResourceServer>&)> CheckResourceServerHandler;

    // Called before the client switches to another game server. The LeaveServerHandler call that follows is not a lost
    // connection, so the player is not told.
    std::function<void()> ChangeServerHandler;

    // One event for each message: NotifyMoneyInfoEvent.add(this, [](const auto& info) { ... }).
#define RECORD_EVENT(id, name) MessageEvent<C##name> name##Event;
#define BARE_EVENT(id, name) Signal<> name##Event;
#define NO_EVENT(id, name)
    SERVER_MESSAGES(RECORD_EVENT, RECORD_EVENT, BARE_EVENT, NO_EVENT)
#undef RECORD_EVENT
#undef BARE_EVENT
#undef NO_EVENT

    // To be called first. Returns false when the settings are wrong, after reporting the reason to ExceptionHandler. An
    // empty buildVersion stands for the version released in the store.
    bool Initialize(const GameSettings& settings, const std::string& buildVersion);
    bool IsInitialized() const {
        return m_netClient != nullptr;
    }

    void CheckResourceServer(int32_t curResourceVersion, EServerGroupType forcedServerGroup = EServerGroupType::None);

    bool IsAllowedServer(const std::string& address) const;  // false: must not get the player's access key
    void Connect(const std::string& address);                // closes the current connection first
    void Close(bool isImmediately);
    void Update();

    // Sends the login request. The store, the build version and the reason for a server change are filled in here.
    void Login(CLoginInfo info);

    template <ProtocolData Record>
    void SendProtocol(const Record& record) {
        if (m_netClient) m_netClient->SendProtocol(record);
    }
    void SendProtocol(EProtocolID id) {
        if (m_netClient) m_netClient->SendProtocol(id);
    }

    DateTime ServerTime() const {
        return m_netClient ? m_netClient->ServerTime() : DateTime::utcNow();
    }
    std::string CountryCode() const {
        return m_netClient ? m_netClient->CountryCode() : "--";
    }
    CNetClient::EState NetClientState() const {
        return m_netClient ? m_netClient->State() : CNetClient::EState::None;
    }
    EServerChangeReason ServerChangeReason() const {
        return m_serverChangeReason;
    }

private:
    void relayHandlers();
    void _OnRecvMessage(const CMessage& message);
    template <class Record>
    void raise(const CMessage& message, MessageEvent<Record>& event);
    bool changeServer(CJoinStageAck& ack);
    void report(const std::string& text);

    GameSettings m_settings;
    CBuildVersion m_buildVersion;
    EServerChangeReason m_serverChangeReason = EServerChangeReason::None;
    ResourceServer m_resourceServer;
    std::unique_ptr<NetworkThread> m_network;  // must outlive m_netClient
    std::unique_ptr<CNetClient> m_netClient;
};

}  // namespace archery
