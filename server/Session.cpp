/*
 * Keeps a client's exchange of messages going while its connections come and go. receive() puts
 * frames in order and hands requests to onRequest(). Answers wait in m_waiting until flush()
 * records them in m_processor and transmits them; system messages skip both. update() has to be
 * called repeatedly, as it acknowledges, resends and cuts a link on which resending has failed too
 * often.
 */
#include "server/Session.h"

#include <chrono>

namespace archery {

static constexpr size_t MaxBytesAhead = 1 << 20;
static constexpr size_t MaxUnacknowledged = 10'000;
static constexpr size_t MaxUnacknowledgedBytes = 1 << 20;  // short requests can have long answers
static constexpr size_t MaxPacked = 8 << 10;
static constexpr EProtocolID FirstRequest{10'000};
static constexpr EProtocolID LastRequest{19'999};

// A steady clock, so that resending does not depend on changes of the wall clock.
TimeSpan monotonicTime() {
    using namespace std::chrono;
    return TimeSpan::milliseconds(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count());
}

Session::Session(EPeerID peer, std::string id, Bytes sharedKey, bool packs)
    : m_peer(peer),
      m_id(std::move(id)),
      m_sharedKey(std::move(sharedKey)),
      m_packs(packs),
      m_processor(MaxBytesAhead) {}

void Session::attach(std::shared_ptr<Link> link) {
    cutLink();
    m_link = std::move(link);
    m_lastHeard = monotonicTime();
    // Failed attempts on the old link must not count against the new one.
    m_processor.ResetSendingMessageResendCnt(m_lastHeard);
}

void Session::detach(const Link* link) {
    // An old link can report its end after attach() has set a new one, which must stay.
    if (m_link.get() == link) m_link = nullptr;
}

void Session::cutLink() {
    // Empties m_link before closing, so a call back into detach() finds nothing to do.
    if (auto link = std::exchange(m_link, nullptr)) link->close();
}

void Session::end() {
    m_hasEnded = true;
    // Must precede cutLink(), since transmit() does nothing without a link.
    transmit(std::make_shared<CMessage>(S2CSystemProtocol::NotifyReject));
    cutLink();
}

void Session::receive(Bytes frame) {
    m_lastHeard = monotonicTime();
    auto message = std::make_shared<CMessage>(std::move(frame));
    if (CProtocolMethodManager::IsUnReSendableProtocol(message->ProtocolID())) return receiveSystemMessage(*message);

    if (!m_processor.AddRecvedProtocolSequenceNum(*message))
        throw std::runtime_error("a message is too far out of sequence");
    for (const CMessagePtr& due : m_processor.ProcessableRecvMessages(std::move(message))) {
        for (const CMessagePtr& request : m_packs ? unpackMessage(due) : std::vector{due}) {
            // Checked after unpacking, so packed messages are covered too. Requests before a wrong
            // one have already been handled.
            if (request->ProtocolID() < FirstRequest || request->ProtocolID() > LastRequest)
                throw std::runtime_error("a message is not a request");
            onRequest(*request);
        }
    }
}

void Session::receiveSystemMessage(const CMessage& message) {
    if (message.ProtocolID() == C2SSystemProtocol::NotifyRecvedProtocolInfos) {
        if (const auto record = message.ToProtocolData<C2SSystemProtocolData::CNotifyRecvedProtocolInfos>())
            m_processor.RemoveSendingMessages(record->RecvedSequenceNums);
    } else if (message.ProtocolID() == C2SSystemProtocol::NotifyPingInfo) {
        if (const auto ping = message.ToProtocolData<C2SSystemProtocolData::CNotifyPingInfo>())
            send(S2CSystemProtocolData::CNotifyPongInfo{MovableClock::now(), ping->PingSendTime});
    } else {
        throw std::runtime_error("unexpected system message");
    }
}

void Session::sendMessage(CMessagePtr message) {
    if (CProtocolMethodManager::IsUnReSendableProtocol(message->ProtocolID()))
        transmit(message);
    else
        m_waiting.push_back(std::move(message));
}

void Session::flush() {
    std::vector<CMessagePtr> messages;
    if (m_packs)
        messages = packMessages(m_waiting, MaxPacked);
    else
        messages.assign(m_waiting.begin(), m_waiting.end());
    m_waiting.clear();
    for (const CMessagePtr& message : messages) {
        // Recorded even without a link, so that update() can resend it after a reconnection.
        m_processor.AddSendingMessage(message, monotonicTime());
        transmit(message);
    }
    // Bounds the memory for a client that does not acknowledge. 10,000 answers of 200 bytes make
    // 2,000,000 bytes, so there the size limit is reached first.
    if (m_processor.UnacknowledgedCount() > MaxUnacknowledged ||
        m_processor.UnacknowledgedSize() > MaxUnacknowledgedBytes)
        throw std::runtime_error("too many unacknowledged messages");
}

void Session::update() {
    if (!m_link) return;
    if (auto numbers = m_processor.GetRecvedProtocolSequenceNums(); !numbers.empty())
        send(S2CSystemProtocolData::CNotifyRecvedProtocolInfos{std::move(numbers)});
    const auto due = m_processor.CheckSendingMessages(monotonicTime());
    for (const CMessagePtr& message : due.reSendMessages) transmit(message);
    if (due.exceedProtocolID) cutLink();  // the client can reconnect
}

// The frame is not copied: the link keeps the message alive until it is written.
void Session::transmit(const CMessagePtr& message) {
    // Without a link a system message is lost, while recorded messages stay in m_processor.
    if (m_link) m_link->send({message, &message->ToArray()});
}

}  // namespace archery
