#pragma once

// The game's single front to its servers. It turns every message of the game server into one event,
// sends the game's requests, moves to another game server when one is named, and asks the resource
// server at the start. It knows no rules of the game.
//
// Main thread only. Update(), called once per frame, raises all events and handlers.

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
    // Where the servers are; set before the first use.
    inline static GameSettings Settings;

    // What the connection tells; each has one subscriber.
    std::function<void()> JoinServerHandler;     // connected: the game has to log in
    std::function<void()> LeaveServerHandler;    // the connection is over
    std::function<void()> RejectServerHandler;   // the server threw the client out; a leave follows
    std::function<void()> OfflineServerHandler;  // the link is lost, the connection waits for another
    std::function<void()> OnlineServerHandler;
    std::function<void(const std::exception&)> ExceptionHandler;
    std::function<void(const std::string&)> InformationHandler;
    std::function<void(const std::optional<CResultResourceServer>&)> CheckResourceServerHandler;

    // A join answer has named another game server: the leave that follows is none for the player.
    std::function<void()> ChangeServerHandler;

    // One event for each message: NotifyMoneyInfoEvent.add(this, [](const auto& info) { ... }).
#define RECORD_EVENT(id, name) MessageEvent<C##name> name##Event;
#define BARE_EVENT(id, name) Signal<> name##Event;
#define NO_EVENT(id, name)
    SERVER_MESSAGES(RECORD_EVENT, RECORD_EVENT, BARE_EVENT, NO_EVENT)
#undef RECORD_EVENT
#undef BARE_EVENT
#undef NO_EVENT

    // Before anything else. False after telling ExceptionHandler what is wrong with the settings. An empty
    // build text stands for the one that was shipped to the store.
    bool Initialize(const GameSettings& settings, const std::string& buildVersion);
    bool IsInitialized() const {
        return m_netClient != nullptr;
    }

    void CheckResourceServer(int32_t curResourceVersion, EServerGroupType forcedServerGroup = EServerGroupType::None);

    bool IsAllowedServer(const std::string& address) const;  // whoever names it: the player's key goes there
    void Connect(const std::string& address);                // leaves the present server first
    void Close(bool isImmediately);
    void Update();

    // Fills in what the front knows better than its caller.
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
    bool movesToAnotherServer(CJoinStageAck& ack);
    void report(const std::string& text);

    GameSettings m_settings;
    CBuildVersion m_buildVersion;
    EServerChangeReason m_serverChangeReason = EServerChangeReason::None;
    ResourceServer m_resourceServer;
    std::unique_ptr<NetworkThread> m_network;  // outlives the connection
    std::unique_ptr<CNetClient> m_netClient;
};

}  // namespace archery
