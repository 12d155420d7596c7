/*
 * Connects the game to its servers and turns incoming messages into typed events. Initialize
 * checks the settings, creates the client and hooks up its callbacks; without a client, Update and
 * Close do nothing. Update drives the client, whose messages reach _OnRecvMessage, are decoded and
 * limited in raise, and end at the listeners of the matching event. A successful join answer that
 * names another allowed server is consumed by changeServer instead, and the reason stored there
 * goes out with the next Login until a login answer clears it. Errors met on this path go to
 * ExceptionHandler through report.
 */
#include "net/game/CNetworkManager.h"

#include <algorithm>

#include "engine/base/Letters.h"
#include "engine/http/WebAddress.h"
#include "net/game/FieldLimits.h"
#include "net/game/ServerRecords.h"

namespace archery {

static std::string shippedBuildVersion(EStoreType store) {
    if (store == EStoreType::AOS) return "1.01.01.000007";
    if (store == EStoreType::IOS) return "1.01.01.000008";
    throw std::runtime_error("Invalid StoreType - " + enumName(store));
}

bool CNetworkManager::Initialize(const GameSettings& settings, const std::string& buildVersion) {
    try {
        if (!WebAddress::parse(settings.resource_url)) throw std::runtime_error("Invalid resourceServerURL");
        // The store type is checked even when a build version is given, because this call throws
        // for a store without a shipped version.
        const std::string shipped = shippedBuildVersion(static_cast<EStoreType>(settings.store_type));
        m_buildVersion = CBuildVersion(buildVersion.empty() ? shipped : buildVersion);
        std::string error;
        if (!CProtocolMethodManager::Initialize(gameMessages(), error))
            throw std::runtime_error("Failed Initialize ProtocolMethodManager - " + error);
        // Reached only when the checks above have passed, so a failed check leaves the former
        // settings and client in use.
        m_settings = settings;
        HttpService::Instance().setAuthorityFile(settings.ca_file);
        // On a second call the old client has to go first: it was built on *m_network, and the
        // next line destroys that object.
        m_netClient.reset();
        m_network = std::make_unique<NetworkThread>(settings.ca_file);
        m_netClient = std::make_unique<CNetClient>(*m_network, KeyGroup{settings.dh_prime, settings.dh_generator});
        relayHandlers();
        return true;
    } catch (const std::exception& error) {
        report(error.what());
        return false;
    }
}

// Forwards the client's callbacks to the handlers of this class, which may still be set or replaced later.
void CNetworkManager::relayHandlers() {
    // Captures the handler member by reference, so a handler assigned after Initialize is still
    // found. The call runs on a copy, which keeps the function alive if it replaces its own
    // handler.
    const auto relay = [](auto& handler) {
        return [&handler](const auto&... values) {
            if (const auto current = handler) current(values...);
        };
    };
    m_netClient->JoinServerHandler = relay(JoinServerHandler);
    m_netClient->LeaveServerHandler = relay(LeaveServerHandler);
    m_netClient->RejectServerHandler = relay(RejectServerHandler);
    m_netClient->OfflineServerHandler = relay(OfflineServerHandler);
    m_netClient->OnlineServerHandler = relay(OnlineServerHandler);
    m_netClient->ExceptionHandler = relay(ExceptionHandler);
    m_netClient->InformationHandler = relay(InformationHandler);
    m_netClient->RecvMessageHandler = [this](const CMessage& message) { _OnRecvMessage(message); };
}

void CNetworkManager::report(const std::string& text) {
    if (const auto handler = ExceptionHandler) handler(std::runtime_error(text));
}

void CNetworkManager::CheckResourceServer(int32_t curResourceVersion, EServerGroupType forcedServerGroup) {
    const CResourceRequestInfo request{m_buildVersion.ToDetailString(), m_settings.store_type, curResourceVersion,
                                       static_cast<int32_t>(forcedServerGroup)};
    m_resourceServer.ask(m_settings.resource_url, m_settings.exchange_key, request,
                         [this](const std::optional<CResultResourceServer>& result, const std::string& failure) {
                             // A failure does not skip the handler below: it is called either way
                             // and has to cope with an empty result.
                             if (!failure.empty()) report(failure);
                             if (const auto handler = CheckResourceServerHandler) handler(result);
                         });
}

// ---- the connection

void CNetworkManager::Connect(const std::string& address) {
    if (!m_netClient) return report("m_NetClient is null");
    if (m_netClient->State() == CNetClient::EState::Connected) m_netClient->Close(true);
    m_netClient->Connect(address);
}

void CNetworkManager::Close(bool isImmediately) {
    if (m_netClient) m_netClient->Close(isImmediately);
}

void CNetworkManager::Update() {
    if (m_netClient) m_netClient->Update();
}

void CNetworkManager::Login(CLoginInfo info) {
    // Whatever the caller put into these three fields is overwritten.
    info.StoreType = static_cast<EStoreType>(m_settings.store_type);
    info.BuildVersion = m_buildVersion.ToDetailString();
    info.ServerChangeReason = m_serverChangeReason;
    SendProtocol(CLoginReq{std::make_shared<CLoginInfo>(std::move(info))});
}

// ---- messages

// Throws when a listener of an event has failed. The caller reports it, and the next message is still handled.
static void rethrow(const std::exception_ptr& failure) {
    try {
        // A null pointer means that no listener failed, and the function simply returns.
        if (failure) std::rethrow_exception(failure);
    } catch (const std::exception& error) {
        throw std::runtime_error("An occurred exception: " + std::string(error.what()));
    }
}

void CNetworkManager::_OnRecvMessage(const CMessage& message) {
    const auto id = static_cast<int32_t>(message.ProtocolID());
    try {
        switch (id) {
#define RECORD_CASE(id, name) \
    case id:                  \
        return raise(message, name##Event);
#define BARE_CASE(id, name) \
    case id:                \
        return rethrow(name##Event());
#define NO_CASE(id, name)
            // Expands to one case per message id, each with its own record type and event. Ids of
            // the fourth group get no case and end in the default branch.
            SERVER_MESSAGES(RECORD_CASE, RECORD_CASE, BARE_CASE, NO_CASE)
#undef RECORD_CASE
#undef BARE_CASE
#undef NO_CASE
            default:
                return report("Invalid Protocol : " + std::to_string(id));
        }
    } catch (const std::exception& error) {
        report(error.what());
    }
}

template <class Record>
void CNetworkManager::raise(const CMessage& message, MessageEvent<Record>& event) {
    const auto record = message.ToProtocolData<Record>(m_netClient->CryptoSharedKey());
    if (!record) throw std::runtime_error("message without data");
    // Decided at compile time: record types without a matching sanitize overload skip this step.
    if constexpr (requires { sanitize(*record); }) sanitize(*record);
    if constexpr (std::is_same_v<Record, CLoginAck>) m_serverChangeReason = EServerChangeReason::None;
    // True means that the client is moving to another server, so the listeners do not get this
    // answer.
    if constexpr (std::is_same_v<Record, CJoinStageAck>)
        if (changeServer(*record)) return;
    rethrow(event(record));
}

// The matching continues on another game server. The client sends its access key there when it logs in, so only servers
// from the settings are allowed. Any other server makes the matching fail with an error that the player sees.
bool CNetworkManager::changeServer(CJoinStageAck& ack) {
    if (ack.ErrorCode != EErrorCode::SUCCESS || ack.ChangeServerURL.empty()) return false;
    if (!IsAllowedServer(ack.ChangeServerURL)) {
        report("refused to move to a server that is not in allowed_hosts");
        // raise passes the same record on, so the listeners see this error instead of SUCCESS.
        ack.ErrorCode = EErrorCode::INVALID;
        return false;
    }
    // Set before Connect, because the login on the new server has to send it.
    m_serverChangeReason = EServerChangeReason::GlobalMatching;
    if (const auto handler = ChangeServerHandler; handler && NetClientState() == CNetClient::EState::Connected)
        handler();
    Connect(ack.ChangeServerURL);
    return true;
}

bool CNetworkManager::IsAllowedServer(const std::string& address) const {
    const auto server = WebAddress::parse(address);
    return server && server->mayConnect() && server->scheme.starts_with("ws") &&
           std::any_of(m_settings.allowed_hosts.begin(), m_settings.allowed_hosts.end(), [&](const std::string& name) {
               // With "a.b" in the settings, "a.b" and "x.a.b" match but "xa.b" does not, thanks
               // to the added dot. Without the check for empty, an empty entry would match any
               // host that ends in a dot.
               const std::string host = lowerCase(name);
               return server->host == host || (!host.empty() && server->host.ends_with("." + host));
           });
}

}  // namespace archery
