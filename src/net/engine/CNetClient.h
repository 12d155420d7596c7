#pragma once

// The client's end of the connection to the game server. It authenticates, keeps the session alive,
// notices when the server has gone silent, and resumes the same session over a new socket, so that every
// message is handled exactly once on both sides however often the link breaks.
//
// Everything here belongs to the main thread, handlers included: Update(), called once per frame, drives
// it all. Only the clock and latency getters may be asked from elsewhere. The network's thread answers
// pings and acknowledges what arrived, so the session outlives a frame that takes long.
//
// Handlers may call anything here, also Connect() and Close().

#include <atomic>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>

#include "net/engine/CCryptographicKey.h"
#include "net/engine/CMessageProcessor.h"
#include "net/engine/NetEnvironment.h"
#include "net/engine/ServerClock.h"

namespace archery {

class CNetClient {
public:
    NESTED_ENUM(EState, uint8_t, None = 0, FirstConnecting = 1, FirstConnect = 2, Connected = 3, Offline = 4,
                ReConnecting = 5, Rejected = 6, Closing = 7, Closed = 8)

    // The environment must outlive the client.
    CNetClient(NetEnvironment& environment, KeyGroup keyGroup, bool enablePingTimer = true,
               bool enableRecvedProtocolNoticeTimer = true);
    ~CNetClient();

    std::function<void()> JoinServerHandler;                  // a new session: the game has to log in
    std::function<void()> OfflineServerHandler;               // the link is lost, the session waits
    std::function<void()> OnlineServerHandler;                // the session goes on
    std::function<void()> RejectServerHandler;                // the server threw the client out; a leave follows
    std::function<void()> LeaveServerHandler;                 // the session is over
    std::function<void(const CMessage&)> RecvMessageHandler;  // each game message, in order, once
    std::function<void(const std::exception&)> ExceptionHandler;
    std::function<void(const std::string&)> InformationHandler;

    void Connect(const std::string& address);  // a new session; "wss://host:port/"
    void Update();
    void ForcedReConnect();
    void Close(bool isImmediately);

    template <ProtocolData Record>
    void SendProtocol(const Record& record) {
        Guarded([&] { Send(CMessage::FromProtocolData(record, CryptoSharedKey())); });
    }
    void SendProtocol(EProtocolID id) {
        Guarded([&] { Send(CMessage(id)); });
    }

    // Run by the timers.
    void SendPing();
    void NotifyRecvedProtocolInfos();

    EState State() const { return m_state; }
    EPeerID PeerID() const { return m_peerID; }
    const std::string& SessionID() const { return m_sessionID; }
    std::string RemoteIP() const;
    int RemotePort() const;
    const std::string& CountryCode() const { return m_countryCode; }
    int PingIntervalSec() const { return m_pingIntervalSec; }
    bool EnableBulkSend() const { return m_enableBulkSend; }
    int MaxProtocolLength() const { return m_maxProtocolLength; }
    ByteView CryptoSharedKey() const;  // empty until the first session has begun

    DateTime ServerTime() const;
    int LastLatencyMs() const;
    int AvgLatencyMs() const;
    int LatencyStddevMs() const;
    DateTime LastSendPingTime() const;

private:
    // Callbacks of the network's thread hold the gate and not the client, which may be gone when they
    // come in. Its lock guards whatever both threads touch; no handler runs under it.
    struct Gate {
        std::recursive_mutex lock;
        CNetClient* client;
    };
    using GateLock = std::lock_guard<std::recursive_mutex>;

    struct Arrivals {
        std::vector<CMessagePtr> messages;
        size_t size = 0;
        std::vector<std::string> faults;
        bool isOpened = false;
        bool isClosed = false;
    };

    // ---- the network's thread, with the gate locked
    template <class... Args>
    std::function<void(Args...)> SocketEvent(void (CNetClient::*react)(Args...));
    NetEnvironment::Timer StartTimer(TimeSpan delay, TimeSpan period, void (CNetClient::*work)());
    void OnOpened();
    void OnDataReceived(Bytes data);
    void OnClosed(std::string reason);
    void ReportFault(const std::string& text);
    void SendMessage(const CMessagePtr& message);

    // ---- the main thread
    void OpenSocket();
    void DropSocket();
    void Request(EState state) { m_nextState = state; }
    void UpdateState();
    void EnterState(EState state);
    void Authenticate();
    void Leave();
    void UpdateRecv(std::vector<CMessagePtr> messages);
    void OnGameMessage(const CMessage& message);
    void OnSystemMessage(const CMessage& message);
    void OnAuthAck(const S2CSystemProtocolData::CAuthAck& ack);
    void OnSocketClosed();
    void UpdateSend();
    void UpdateTimes();
    void Send(CMessage message);
    void Information(const std::string& text);

    template <class Work>
    void Guarded(Work work) {
        try {
            work();
        } catch (const std::exception& error) {
            Report(error);
        }
    }
    void Report(const std::exception& error);

    NetEnvironment& m_environment;
    const KeyGroup m_keyGroup;
    const bool m_enablePingTimer;
    const bool m_enableRecvedProtocolNoticeTimer;

    std::atomic<EState> m_state = EState::None;
    std::optional<EState> m_nextState;
    int m_session = 0;  // counts Connect() and the ends of sessions
    std::string m_address;
    EPeerID m_peerID = EPeerID::None;
    std::string m_sessionID;
    std::string m_countryCode;
    std::unique_ptr<CCryptographicKey> m_cryptoKey;
    std::optional<TimeSpan> m_timeoutAuthTime;
    std::optional<TimeSpan> m_nextReConnectTime;
    std::optional<TimeSpan> m_timeOutReConnectTime;
    TimeSpan m_nextCheckTime;  // for silence and due repeats
    int m_timeOutReConnectSec = 0;
    int m_pingIntervalSec = 0;
    bool m_enableBulkSend = false;
    int m_maxProtocolLength = 8192;
    std::deque<CMessagePtr> m_queueWaitingSendMessage;
    NetEnvironment::Timer m_pingTimer;
    NetEnvironment::Timer m_recvedProtocolNoticeTimer;

    // ---- guarded by the gate's lock
    const std::shared_ptr<Gate> m_gate;
    std::atomic<bool> m_hasArrivals = false;  // read without the lock
    std::unique_ptr<WebSocket> m_webSocket;
    int m_socketNumber = 0;  // events of any other socket are late and mean nothing
    bool m_isSocketOpen = false;
    Arrivals m_arrivals;
    CMessageProcessor m_processor;
    mutable ServerClock m_clock;
};

}  // namespace archery
