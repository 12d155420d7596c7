#pragma once

// The client's end of the connection to the game server. It authenticates, keeps the session alive, notices when the
// server has gone silent, and resumes the same session over a new socket, so that every message is handled exactly once
// on both sides however often the connection breaks.
//
// Main thread only, also for handlers: Update(), called every frame, does the work. Only the clock and latency getters
// are thread-safe. The network thread sends pings and acknowledges received messages, so that a long frame does not end
// the session.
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

    std::function<void()> JoinServerHandler;     // a new session: the game has to log in
    std::function<void()> OfflineServerHandler;  // connection lost; the client tries to resume the session
    std::function<void()> OnlineServerHandler;   // reconnected; the session was resumed
    std::function<void()> RejectServerHandler;   // the server rejected this client; LeaveServerHandler is called next
    std::function<void()> LeaveServerHandler;    // the session is over
    std::function<void(const CMessage&)> RecvMessageHandler;  // each game message, in order, once
    std::function<void(const std::exception&)> ExceptionHandler;
    std::function<void(const std::string&)> InformationHandler;

    void Connect(const std::string& address);  // starts a new session; address: "wss://host:port/"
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

    // Called by the timers on the network thread.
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
    // Callbacks on the network thread hold this gate instead of the client, because the client may be destroyed before
    // they run. The lock guards all data that both threads use. No handler is called while it is held.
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

    // ---- for the network thread, with the gate locked
    template <class... Args>
    std::function<void(Args...)> SocketEvent(void (CNetClient::*react)(Args...));
    NetEnvironment::Timer StartTimer(TimeSpan delay, TimeSpan period, void (CNetClient::*work)());
    void OnOpened();
    void OnDataReceived(Bytes data);
    void OnClosed(std::string reason);
    void ReportFault(const std::string& text);
    void SendMessage(const CMessagePtr& message);

    // ---- main thread only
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
    int m_session = 0;  // increased by Connect() and at the end of every session
    std::string m_address;
    EPeerID m_peerID = EPeerID::None;
    std::string m_sessionID;
    std::string m_countryCode;
    std::unique_ptr<CCryptographicKey> m_cryptoKey;
    std::optional<TimeSpan> m_timeoutAuthTime;
    std::optional<TimeSpan> m_nextReConnectTime;
    std::optional<TimeSpan> m_timeOutReConnectTime;
    TimeSpan m_nextCheckTime;  // next check for a silent server and for messages to resend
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
    int m_socketNumber = 0;  // events of sockets with another number are outdated and ignored
    bool m_isSocketOpen = false;
    Arrivals m_arrivals;
    CMessageProcessor m_processor;
    mutable ServerClock m_clock;
};

}  // namespace archery
