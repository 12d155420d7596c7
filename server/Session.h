#pragma once

// The server's side of the connection to one client. A session outlives its link: a client that reconnects keeps its
// key and message numbers, and gets every message that it has not acknowledged. onRequest gets each request once, in
// the order in which the client sent them.
//
// Invalid messages cause a runtime_error; the owner then ends the session.

#include <functional>
#include <memory>

#include "net/engine/CMessageProcessor.h"
#include "net/engine/SystemProtocol.h"
#include "server/Link.h"
#include "server/MovableClock.h"

namespace archery {

class Session {
public:
    Session(EPeerID peer, std::string id, Bytes sharedKey, bool packs);

    EPeerID peer() const { return m_peer; }
    const std::string& id() const { return m_id; }
    std::function<void(const CMessage&)> onRequest;

    // The client has connected or reconnected. Closes its former link.
    void attach(std::shared_ptr<Link> link);
    void detach(const Link* link);
    bool isAttached() const { return m_link != nullptr; }
    bool isAllReceived() const { return m_waiting.empty() && m_processor.UnacknowledgedCount() == 0; }
    TimeSpan lastHeard() const { return m_lastHeard; }

    // Rejects the client and closes the link.
    void end();
    bool hasEnded() const { return m_hasEnded; }
    void cutLink();

    void receive(Bytes frame);

    template <ProtocolData Record>
    void send(const Record& record) {
        sendMessage(std::make_shared<CMessage>(CMessage::FromProtocolData(record, m_sharedKey)));
    }

    void send(EProtocolID id) { sendMessage(std::make_shared<CMessage>(id)); }

    template <ProtocolData Record>
    std::shared_ptr<Record> read(const CMessage& message) const {
        return message.ToProtocolData<Record>(m_sharedKey);
    }

    // flush() sends queued messages; to be called after each request. update() acknowledges received messages and
    // repeats unacknowledged ones. Both are to be called several times a second.
    void flush();
    void update();

private:
    void receiveSystemMessage(const CMessage& message);
    void sendMessage(CMessagePtr message);
    void transmit(const CMessagePtr& message);

    const EPeerID m_peer;
    const std::string m_id;
    const Bytes m_sharedKey;
    const bool m_packs;  // packs several messages into one
    std::shared_ptr<Link> m_link;
    TimeSpan m_lastHeard = monotonicTime();
    bool m_hasEnded = false;
    CMessageProcessor m_processor;
    std::deque<CMessagePtr> m_waiting;
};

}  // namespace archery
