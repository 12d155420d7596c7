/*
 * Runs the client's session as a state machine that Update() advances on the main thread. Socket
 * events on the network thread only fill m_arrivals under the gate's lock; Update() swaps that
 * out, handles the messages, then reacts to the socket's opening or closing, sends what is queued
 * and checks the timeouts. State changes are requested through m_nextState and entered later by
 * UpdateState(), so a later request replaces one that is still pending. m_session tells work begun
 * for one session that another has started, and m_socketNumber does the same for events of
 * replaced sockets.
 */
#include "net/engine/CNetClient.h"

#include <algorithm>

#include "engine/http/WebAddress.h"

namespace archery {

static constexpr TimeSpan AuthLimit = TimeSpan::seconds(5);
static constexpr TimeSpan ReConnectPause = TimeSpan::seconds(2);
static constexpr TimeSpan AcknowledgePeriod = TimeSpan::milliseconds(200);
static constexpr TimeSpan CheckPeriod = TimeSpan::milliseconds(100);
static constexpr size_t MaxSendPerUpdate = 20;
static constexpr size_t MaxWaitingBytes = 64 << 20;  // received messages that wait for the main thread
static constexpr size_t OverheadOfMessage = 200;     // counted for each message: even an empty one takes memory
static constexpr size_t MaxFaults = 100;
static constexpr int MaxHandledPerUpdate = 20'000;  // a few compressed bytes can hold minutes of work

// Calls a copy of the handler, because a handler may replace itself while it runs.
template <class... Args, class... Values>
static void raise(std::function<void(Args...)> handler, const Values&... values) {
    if (handler) handler(values...);
}

CNetClient::CNetClient(NetEnvironment& environment, KeyGroup keyGroup, bool enablePingTimer,
                       bool enableRecvedProtocolNoticeTimer)
    : m_environment(environment),
      m_keyGroup(std::move(keyGroup)),
      m_enablePingTimer(enablePingTimer),
      m_enableRecvedProtocolNoticeTimer(enableRecvedProtocolNoticeTimer),
      m_gate(std::make_shared<Gate>()) {
    CCryptographicKey usable(m_keyGroup);  // throws now, not at the first connection, if the settings are wrong
    m_gate->client = this;
}

// Taking the lock waits for a callback that is running. Later callbacks still own the gate, find a
// null client and do nothing.
CNetClient::~CNetClient() {
    GateLock guard(m_gate->lock);
    m_gate->client = nullptr;
}

void CNetClient::Report(const std::exception& error) {
    raise(ExceptionHandler, error);
}

void CNetClient::Information(const std::string& text) {
    raise(InformationHandler, "[" + ServerTime().text() + "] " + text);
}

// ---- for the network thread

template <class... Args>
std::function<void(Args...)> CNetClient::SocketEvent(void (CNetClient::*react)(Args...)) {
    // The number is copied when the handler is made, so an event that arrives after DropSocket()
    // has raised m_socketNumber no longer matches and is ignored.
    return [gate = m_gate, number = m_socketNumber, react](Args... args) {
        GateLock guard(gate->lock);
        if (gate->client && gate->client->m_socketNumber == number) (gate->client->*react)(std::move(args)...);
    };
}

// Unlike socket events, timer work is not tied to a socket number, so the work itself must check
// the state and the socket.
NetEnvironment::Timer CNetClient::StartTimer(TimeSpan delay, TimeSpan period, void (CNetClient::*work)()) {
    return m_environment.StartTimer(delay, period, [gate = m_gate, work] {
        GateLock guard(gate->lock);
        if (gate->client) (gate->client->*work)();
    });
}

void CNetClient::OnOpened() {
    // The flag may be raised before the data is written: Update() takes the lock, which is held
    // here, before it reads m_arrivals.
    m_hasArrivals = true;
    m_isSocketOpen = true;
    m_arrivals.isOpened = true;
}

void CNetClient::OnClosed(std::string reason) {
    m_hasArrivals = true;
    m_isSocketOpen = false;
    m_arrivals.isClosed = true;
    if (!reason.empty()) ReportFault("Connection closed: " + reason);
}

void CNetClient::ReportFault(const std::string& text) {
    m_hasArrivals = true;
    // Faults beyond the limit are dropped until the next Update() takes the list, which bounds the
    // memory when frames are bad and the main thread is busy.
    if (m_arrivals.faults.size() < MaxFaults) m_arrivals.faults.push_back(text);
}

void CNetClient::OnDataReceived(Bytes data) {
    try {
        if (data.empty()) return;
        const auto message = std::make_shared<CMessage>(std::move(data));
        // Pongs are handled here and not queued, so the time the main thread needs for a frame
        // does not count as latency.
        if (message->ProtocolID() == S2CSystemProtocol::NotifyPongInfo) {
            const auto pong = message->ToProtocolData<S2CSystemProtocolData::CNotifyPongInfo>();
            if (!pong || !m_clock.OnPong(*pong, m_environment.Now())) ReportFault("Pong without a ping");
            return;
        }
        const bool isNumbered = !CProtocolMethodManager::IsUnReSendableProtocol(message->ProtocolID());
        // With the overhead, even messages of size 0 are limited: 64 MiB / 200 allows 335,544 of
        // them to wait.
        const size_t size = message->Size() + OverheadOfMessage;
        // The size is tested first because AddRecvedProtocolSequenceNum() marks the number for
        // acknowledgment. In the other order, a frame dropped for its size would be acknowledged
        // and never sent again.
        if (m_arrivals.size + size > MaxWaitingBytes ||
            (isNumbered && !m_processor.AddRecvedProtocolSequenceNum(*message))) {
            m_webSocket.reset();
            // Events of the old socket no longer count from here on, so the closing is recorded by
            // calling OnClosed() directly.
            ++m_socketNumber;
            OnClosed("the server sends more than can wait");
            return;
        }
        m_arrivals.size += size;
        m_arrivals.messages.push_back(message);
        m_hasArrivals = true;
    } catch (const std::exception& error) {
        ReportFault(error.what());
    }
}

void CNetClient::SendPing() {
    GateLock guard(m_gate->lock);
    // The timer keeps running while the client reconnects, so pings have to be skipped until the
    // session is connected again.
    if (m_state != EState::Connected || !m_isSocketOpen) return;
    const auto ping = m_clock.SendPing(m_environment.Now(), m_environment.UtcNow());
    SendMessage(std::make_shared<CMessage>(CMessage::FromProtocolData(ping)));
}

void CNetClient::NotifyRecvedProtocolInfos() {
    GateLock guard(m_gate->lock);
    // This test must come before the numbers are fetched, because fetching clears them. While the
    // connection is down they stay in the processor and are acknowledged after the reconnection.
    if (m_state != EState::Connected || !m_isSocketOpen) return;
    const C2SSystemProtocolData::CNotifyRecvedProtocolInfos notice{m_processor.GetRecvedProtocolSequenceNums()};
    if (!notice.RecvedSequenceNums.empty()) SendMessage(std::make_shared<CMessage>(CMessage::FromProtocolData(notice)));
}

// Numbered messages are kept until the server acknowledges them, so messages lost with a connection are sent again.
void CNetClient::SendMessage(const CMessagePtr& message) {
    // Number 0 means not sent before, or not resendable. A message that is sent again has its
    // number already and must not get a second one.
    if (message->SequenceNum() == 0) m_processor.AddSendingMessage(message, m_environment.Now());
    // Without an open socket, a numbered message waits in the processor for its resend time, and
    // an unnumbered one is lost.
    if (m_isSocketOpen) m_webSocket->Send({message, &message->ToArray()});
}

// ---- connecting and closing

void CNetClient::Connect(const std::string& address) {
    m_address = address;
    // Raising the session makes a running UpdateRecv() and Update() drop what is left of the old
    // one. The new socket is opened when UpdateState() enters FirstConnecting.
    ++m_session;
    DropSocket();
    Request(EState::FirstConnecting);
}

void CNetClient::DropSocket() {
    GateLock guard(m_gate->lock);
    m_webSocket.reset();
    ++m_socketNumber;
    // Both flags belong to the dropped socket and must not affect the next one. Messages that have
    // arrived are kept, because their numbers may already have been acknowledged.
    m_isSocketOpen = m_arrivals.isOpened = m_arrivals.isClosed = false;
    m_clock.ResetLatency();
}

void CNetClient::OpenSocket() {
    GateLock guard(m_gate->lock);
    // This has to come before SocketEvent(), which copies the socket number raised here. The lock
    // is recursive, so DropSocket() can take it again.
    DropSocket();
    m_webSocket = m_environment.CreateSocket(
        m_address, {SocketEvent(&CNetClient::OnOpened), SocketEvent(&CNetClient::OnDataReceived),
                    SocketEvent(&CNetClient::OnClosed)});
    m_webSocket->Open();
}

void CNetClient::ForcedReConnect() {
    // Offline is skipped, so OfflineServerHandler is not called. The first attempt follows after
    // ReConnectPause.
    if (m_state == EState::Connected) Request(EState::ReConnecting);
}

void CNetClient::Close(bool isImmediately) {
    if (m_state == EState::Closing || m_state == EState::Closed) return;
    if (isImmediately)
        Leave();
    else
        Request(EState::Closing);
}

void CNetClient::Leave() {
    if (m_state == EState::Closed) return;
    m_timeoutAuthTime = m_nextReConnectTime = m_timeOutReConnectTime = std::nullopt;
    m_pingTimer = m_recvedProtocolNoticeTimer = nullptr;
    m_peerID = EPeerID::None;
    m_sessionID.clear();
    // Cancels a pending change, such as a reconnection. It must happen before the handler below is
    // called, which may request a new session with Connect().
    m_nextState.reset();
    ++m_session;
    {
        GateLock guard(m_gate->lock);
        DropSocket();
        m_processor.Reset();
    }
    // The state is set and everything is cleared before the handler runs, so that a Connect() in
    // it starts from a finished session.
    m_state = EState::Closed;
    raise(LeaveServerHandler);
}

void CNetClient::Update() {
    Guarded([&] {
        UpdateState();
        Arrivals arrivals;
        // The flag is cleared before the data is taken. An event that comes in between raises it
        // again, which costs at most one empty pass.
        if (m_hasArrivals.exchange(false)) {
            GateLock guard(m_gate->lock);
            std::swap(arrivals, m_arrivals);
        }
        for (const std::string& fault : arrivals.faults) Report(std::runtime_error(fault));

        // Messages are handled before the closing of their socket: a server may reject a client and close at once.
        const int session = m_session;
        UpdateRecv(std::move(arrivals.messages));
        // Enters what a message has requested, for example Connected after the authentication
        // answer, before the closing of the socket is judged by the state.
        UpdateState();
        if (m_session == session) {
            // Closing takes precedence: a socket that opened and closed since the last call is of
            // no use for authentication.
            if (arrivals.isClosed)
                OnSocketClosed();
            else if (arrivals.isOpened)
                Request(EState::FirstConnect);
            UpdateState();
        }
        UpdateSend();
        UpdateTimes();
    });
}

void CNetClient::OnSocketClosed() {
    switch (m_state) {
        case EState::Connected:
            return Request(EState::Offline);
        case EState::FirstConnect:
            // Without a peer ID there is no session to resume, so a failed first authentication
            // ends the attempt instead of repeating it.
            return Request(m_peerID == EPeerID::None ? EState::Closing : EState::ReConnecting);
        case EState::ReConnecting:
            // An attempt to reconnect has failed. The next one follows after the pause, until
            // m_timeOutReConnectTime has passed.
            m_nextReConnectTime = m_environment.Now() + ReConnectPause;
            return;
        case EState::FirstConnecting:
            return Request(EState::Closing);
        default:
            return;
    }
}

void CNetClient::UpdateState() {
    if (!m_nextState) return;
    m_state = *m_nextState;
    // Cleared before the state is entered, because entering may request the next one: Offline
    // requests ReConnecting, which the next call of UpdateState() enters.
    m_nextState.reset();
    try {
        EnterState(m_state);
    } catch (...) {
        if (m_state == EState::FirstConnecting) Request(EState::Closing);  // no socket event will end this state
        throw;
    }
}

void CNetClient::EnterState(EState state) {
    const TimeSpan now = m_environment.Now();
    switch (state) {
        case EState::FirstConnecting: {
            m_timeoutAuthTime = m_nextReConnectTime = m_timeOutReConnectTime = std::nullopt;
            m_peerID = EPeerID::None;
            m_sessionID.clear();
            m_cryptoKey = std::make_unique<CCryptographicKey>(m_keyGroup);
            // Queued messages were built with the shared key of the previous session, which the
            // new key pair replaces.
            m_queueWaitingSendMessage.clear();
            // The lock is held until the socket is opened, so no event can add anything between
            // the clearing and the new connection.
            GateLock guard(m_gate->lock);
            m_arrivals.messages.clear();
            m_arrivals.size = 0;
            m_processor.Reset();
            OpenSocket();
            break;
        }
        case EState::FirstConnect:
            m_timeoutAuthTime = now + AuthLimit;
            Authenticate();
            break;
        case EState::Connected:
            if (m_enablePingTimer)
                m_pingTimer = StartTimer({}, TimeSpan::seconds(m_pingIntervalSec), &CNetClient::SendPing);
            if (m_enableRecvedProtocolNoticeTimer)
                m_recvedProtocolNoticeTimer =
                    StartTimer(AcknowledgePeriod, AcknowledgePeriod, &CNetClient::NotifyRecvedProtocolInfos);
            break;
        case EState::Offline: {
            // Requested before the handler is called, so that a Close() or Connect() in the
            // handler overrides the reconnection.
            Request(EState::ReConnecting);
            {
                GateLock guard(m_gate->lock);
                m_processor.ResetSendingMessageResendCnt(now);
            }
            raise(OfflineServerHandler);
            break;
        }
        case EState::ReConnecting:
            m_nextReConnectTime = now + ReConnectPause;
            // The limit is set once and kept over failed attempts. With 30 s and a first entry at
            // 100 s, it stays at 130 s even if the state is entered again at 110 s. A successful
            // authentication clears it.
            if (!m_timeOutReConnectTime) m_timeOutReConnectTime = now + TimeSpan::seconds(m_timeOutReConnectSec);
            break;
        case EState::Rejected:
            raise(RejectServerHandler);
            // The handler may have called Close() or Connect(). Leaving again here would cancel
            // the new request.
            if (m_state == EState::Rejected && !m_nextState) Leave();
            break;
        case EState::Closing:
            Leave();
            break;
        default:
            break;
    }
}

void CNetClient::Authenticate() {
    // An empty session ID with EPeerID::None asks for a new session, other values for the old one.
    // The request bypasses the queue, which is sent only when connected.
    const C2SSystemProtocolData::CAuthReq request{m_peerID, m_sessionID, m_cryptoKey->PublicKey(),
                                                  m_cryptoKey->KeySize()};
    GateLock guard(m_gate->lock);
    SendMessage(std::make_shared<CMessage>(CMessage::FromProtocolData(request)));
}

void CNetClient::OnAuthAck(const S2CSystemProtocolData::CAuthAck& ack) {
    if (ack.ErrorCode != ESystemErrorCode::SUCCESS) return;  // the authentication timeout ends the attempt
    const bool isResuming = m_peerID != EPeerID::None;
    // The timeout is cleared when an answer is accepted. A second answer in the same Update()
    // still finds the state FirstConnect and is refused by this test.
    if (m_state != EState::FirstConnect || !m_timeoutAuthTime || (ack.IsReConnect && !isResuming)) {
        Request(EState::Closing);
        throw std::runtime_error("Unexpected authentication answer");
    }
    // A resumed session keeps its shared key, so messages that were built before the connection
    // broke remain valid.
    if (!ack.IsReConnect) m_cryptoKey->DeriveSharedKey(ack.OpponentPublicKey);

    const TimeSpan now = m_environment.Now();
    const bool isForgotten = isResuming && !ack.IsReConnect;  // the server forgot the session: drop its messages
    m_timeoutAuthTime = m_timeOutReConnectTime = std::nullopt;
    m_peerID = ack.PeerID;
    m_sessionID = ack.SessionID;
    m_countryCode = ack.CountryCode;
    m_timeOutReConnectSec = ack.TimeOutReConnectSec;
    // Keeps the ping timer's period above zero and bounds the time after which a silent server is
    // noticed: 0 becomes 1, and 1000 becomes 300.
    m_pingIntervalSec = std::clamp(ack.PingIntervalSec, 1, 300);
    m_enableBulkSend = ack.EnableBulkSend;
    // The server states the length in KiB: 8 becomes 8192 bytes.
    m_maxProtocolLength = ack.MaxProtocolLength * 1024;
    {
        GateLock guard(m_gate->lock);
        m_clock.SetServerTime(ack.ServerTime, now);
        if (isForgotten) m_processor.Reset();
        // Must follow Reset(), which sets the limit back to its default.
        m_processor.SetMaxReSendCnt(std::clamp(ack.ReSendCnt, 5, 100));
    }
    if (isForgotten) m_queueWaitingSendMessage.clear();

    // Requested first, so that the handler can override it. What the handler sends is queued and
    // goes out once Connected is entered.
    Request(EState::Connected);
    raise(ack.IsReConnect ? OnlineServerHandler : JoinServerHandler);
}

void CNetClient::UpdateTimes() {
    const TimeSpan now = m_environment.Now();
    const auto isPast = [now](const std::optional<TimeSpan>& time) { return time && *time <= now; };
    // A pending change is entered first; a timeout of the current state must not replace it.
    if (m_nextState) return;
    if (m_state == EState::FirstConnect) {
        if (isPast(m_timeoutAuthTime)) Request(EState::Closing);
    } else if (m_state == EState::ReConnecting) {
        if (isPast(m_timeOutReConnectTime)) {
            Request(EState::Closing);
        } else if (isPast(m_nextReConnectTime)) {
            // Unset while an attempt is running, so no second socket is opened. OnSocketClosed()
            // sets it again if the attempt fails.
            m_nextReConnectTime.reset();
            OpenSocket();
        }
    } else if (m_state == EState::Connected && now >= m_nextCheckTime) {
        m_nextCheckTime = now + CheckPeriod;
        std::string offline;
        {
            GateLock guard(m_gate->lock);
            if (m_clock.IsServerSilent(TimeSpan::seconds(2 * m_pingIntervalSec))) {
                const DateTime contact = m_environment.UtcNow() - m_clock.SinceContact(now);
                offline = "Forced Offline By Ping - LastSendPingTime(" + m_clock.LastSendPingTime().text() +
                          ") UpdateServerTime(" + contact.text() + ")";
            } else {
                auto due = m_processor.CheckSendingMessages(now);
                if (due.exceedProtocolID)
                    offline = "Forced Offline By Exceed ReSendCnt - " +
                              std::string(CProtocolMethodManager::FindProtocolName(*due.exceedProtocolID));
                // These messages keep their numbers, so packMessages() leaves them unpacked and
                // SendMessage() does not register them again.
                for (CMessagePtr& message : due.reSendMessages) m_queueWaitingSendMessage.push_back(std::move(message));
            }
        }
        if (offline.empty()) return;
        // The request and the report wait until the lock is released, because Information() calls
        // a handler.
        Request(EState::Offline);
        Information(offline);
    }
}

// ---- messages

void CNetClient::Send(CMessage message) {
    if (!m_cryptoKey) throw std::runtime_error("Nothing can be sent before the first connection");
    auto shared = std::make_shared<CMessage>(std::move(message));
    if (!CProtocolMethodManager::IsUnReSendableProtocol(shared->ProtocolID())) {
        // Queued messages get their numbers only when they are sent, so the order of the queue
        // becomes the order of handling on the other side.
        m_queueWaitingSendMessage.push_back(std::move(shared));
        return;
    }
    GateLock guard(m_gate->lock);
    SendMessage(shared);
}

void CNetClient::UpdateSend() {
    if (m_state != EState::Connected || m_queueWaitingSendMessage.empty()) return;
    {
        GateLock guard(m_gate->lock);
        if (m_enableBulkSend) {
            // Packing empties the whole queue, so the loop below has work only when bulk sending
            // is off. It then sends 45 messages as 20, 20 and 5 in three updates.
            for (const CMessagePtr& message :
                 packMessages(m_queueWaitingSendMessage, static_cast<size_t>(m_maxProtocolLength)))
                SendMessage(message);
        }
        for (size_t i = 0; i < MaxSendPerUpdate && !m_queueWaitingSendMessage.empty(); ++i) {
            SendMessage(m_queueWaitingSendMessage.front());
            m_queueWaitingSendMessage.pop_front();
        }
    }
}

void CNetClient::UpdateRecv(std::vector<CMessagePtr> messages) {
    // When a handler ends the session or starts a new one, the remaining messages of this session are dropped.
    const auto isCurrent = [this, session = m_session] { return m_session == session; };
    int handled = 0;
    for (CMessagePtr& message : messages) {
        if (!isCurrent()) return;
        // Each message is guarded separately, so an error in one is reported and the next is still
        // handled.
        Guarded([&] {
            // System messages skip the ordering by number, so acknowledgments and authentication
            // answers do not wait for a missing game message.
            if (message->ProtocolID() < EProtocolID::MaxSystemProtocolID) return OnSystemMessage(*message);
            std::vector<CMessagePtr> released;
            {
                GateLock guard(m_gate->lock);
                // Only the processor needs the lock. The handlers run after it is released, so
                // they do not hold up the network thread.
                released = m_processor.ProcessableRecvMessages(std::move(message));
            }
            for (const CMessagePtr& next : released) {
                if (!isCurrent()) return;
                Guarded([&] {
                    for (const CMessagePtr& single : unpackMessage(next)) {
                        if (!isCurrent()) return;
                        // Counted over the whole call and inside bulks: 40 full bulks of 500 reach
                        // the limit.
                        if (++handled > MaxHandledPerUpdate) {
                            // Leaving raises m_session, so the isCurrent() tests drop everything
                            // that remains, and the exception only reports the reason.
                            Leave();
                            throw std::runtime_error("the server sends more than can be handled");
                        }
                        Guarded([&] { OnGameMessage(*single); });
                    }
                });
            }
        });
    }
}

[[noreturn]] static void refuse(EProtocolID id) {
    throw std::runtime_error("Invalid Protocol : " + std::to_string(static_cast<int32_t>(id)));
}

void CNetClient::OnGameMessage(const CMessage& message) {
    const EProtocolID id = message.ProtocolID();
    // The upper bound also refuses a bulk message inside another one, which unpackMessage()
    // returns unopened.
    if (id < EProtocolID{10'000} || id >= BulkProtocol::NotifyMessages) refuse(id);
    raise(RecvMessageHandler, message);
}

void CNetClient::OnSystemMessage(const CMessage& message) {
    const EProtocolID id = message.ProtocolID();
    if (id == S2CSystemProtocol::NotifyReject) return Request(EState::Rejected);
    if (id == S2CSystemProtocol::AuthAck) {
        if (const auto ack = message.ToProtocolData<S2CSystemProtocolData::CAuthAck>()) return OnAuthAck(*ack);
    } else if (id == S2CSystemProtocol::NotifyRecvedProtocolInfos) {
        if (const auto notice = message.ToProtocolData<S2CSystemProtocolData::CNotifyRecvedProtocolInfos>()) {
            GateLock guard(m_gate->lock);
            return m_processor.RemoveSendingMessages(notice->RecvedSequenceNums);
        }
    }
    // Reached for an unknown ID and also for a known one whose content cannot be read. The
    // exception is reported, and the session goes on.
    refuse(id);
}

// ---- getters

std::string CNetClient::RemoteIP() const {
    const auto address = WebAddress::parse(m_address);
    return address ? address->host : std::string();
}

int CNetClient::RemotePort() const {
    const auto address = WebAddress::parse(m_address);
    return address ? std::stoi(address->port) : 0;
}

ByteView CNetClient::CryptoSharedKey() const {
    // The view refers to the key object, which the next FirstConnecting replaces, so it is for
    // immediate use.
    return m_cryptoKey ? ByteView(m_cryptoKey->SharedKey()) : ByteView();
}

DateTime CNetClient::ServerTime() const {
    // The network thread updates the clock when pongs arrive, so every clock getter takes the
    // lock.
    GateLock guard(m_gate->lock);
    return m_clock.ServerTime(m_environment.Now());
}

int CNetClient::LastLatencyMs() const {
    GateLock guard(m_gate->lock);
    return m_clock.LastLatencyMs();
}

int CNetClient::AvgLatencyMs() const {
    GateLock guard(m_gate->lock);
    return m_clock.AvgLatencyMs();
}

int CNetClient::LatencyStddevMs() const {
    GateLock guard(m_gate->lock);
    return m_clock.LatencyStddevMs();
}

DateTime CNetClient::LastSendPingTime() const {
    GateLock guard(m_gate->lock);
    return m_clock.LastSendPingTime();
}

}  // namespace archery
