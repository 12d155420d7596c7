#pragma once

// Reliable delivery of game messages over connections that may break, for client and server. Sent messages are numbered
// and kept until the other side acknowledges them. Received messages are returned in the order of their numbers, each
// exactly once. There is no socket and no lock here: the owner synchronizes all calls, asks for messages to resend
// several times a second, and decides what to do when the connection is lost.

#include <deque>
#include <map>
#include <optional>
#include <vector>

#include "net/engine/CMessage.h"

namespace archery {

class CMessageProcessor {
public:
    static constexpr int64_t MaxNumbersAhead = 10'000;

    // maxBytesAhead: how many bytes of received messages may wait for an earlier message that is missing.
    explicit CMessageProcessor(size_t maxBytesAhead = 64 << 20) : m_maxBytesAhead(maxBytesAhead) {}

    // ---- sending

    // Gives the message its number and keeps it. To be called when it is first sent.
    void AddSendingMessage(const CMessagePtr& message, TimeSpan now);
    void RemoveSendingMessages(const std::vector<int64_t>& acknowledged);

    struct DueMessages {
        std::vector<CMessagePtr> reSendMessages;
        std::optional<EProtocolID> exceedProtocolID;  // set when the other side never acknowledges this message
    };
    // Returns the messages to resend, at most once a second. Each is resent after 0.5 s, then 1, 2, 3, 4, 5, 5 ... s.
    DueMessages CheckSendingMessages(TimeSpan now);
    void SetMaxReSendCnt(int count) { m_maxReSendCnt = count; }

    // To be called when the connection was lost: restarts the delays and counts of all unacknowledged messages.
    void ResetSendingMessageResendCnt(TimeSpan now);
    size_t UnacknowledgedCount() const { return m_sendingMessages.size(); }
    size_t UnacknowledgedSize() const { return m_sendingSize; }

    // ---- receiving

    // To be called first for every numbered frame that arrives, also for duplicates: all are acknowledged. Returns
    // false when the peer is too far ahead; the frame must then be dropped and the connection closed.
    [[nodiscard]] bool AddRecvedProtocolSequenceNum(const CMessage& message);
    std::vector<int64_t> GetRecvedProtocolSequenceNums();  // returns the numbers to acknowledge now and clears them

    // Returns the messages that this one makes ready, in order; none while an earlier one is missing.
    std::vector<CMessagePtr> ProcessableRecvMessages(CMessagePtr message);

    void Reset() { *this = CMessageProcessor(m_maxBytesAhead); }

private:
    struct CSendingMessage {
        CMessagePtr message;
        int reSendCnt = 0;
        TimeSpan nextReSendTime;

        void Reset(TimeSpan now);
        void IncReSendCnt(TimeSpan now);
    };

    size_t m_maxBytesAhead;
    std::map<int64_t, CSendingMessage> m_sendingMessages;
    size_t m_sendingSize = 0;
    int64_t m_latestSendingSequenceNum = 0;
    std::optional<TimeSpan> m_nextCheckSendingMessageTime;
    int m_maxReSendCnt = 5;

    std::map<int64_t, CMessagePtr> m_pendingRecvMessages;
    size_t m_pendingRecvSize = 0;
    int64_t m_lastHandledRecvSequenceNum = 0;
    std::vector<int64_t> m_recvedProtocolSequenceNums;
};

// As many as fit into 8 KiB. Without this limit, a small compressed frame could hold too many messages to handle.
constexpr size_t MostInBulk = 500;

// Packs the waiting messages into as few bulk messages as the length allows. Messages that have a number already, and
// one that waits alone, stay as they are. The queue is empty afterwards.
std::vector<CMessagePtr> packMessages(std::deque<CMessagePtr>& waiting, size_t maxLength);

// Returns the messages inside a bulk message, in order and unchecked: the caller must refuse those that are not allowed
// there. Returns any other message unchanged. Throws a runtime_error when there are too many.
std::vector<CMessagePtr> unpackMessage(const CMessagePtr& message);

}  // namespace archery
