#pragma once

// One end of a reliable conversation, client or server: game messages survive links that break. What is
// sent gets a number and is kept until the other side acknowledges it; what arrives is released in the
// order of its numbers, each once. It knows neither sockets nor threads; its owner guards it, asks it
// several times a second for what is due, and decides what a lost link means.

#include <deque>
#include <map>
#include <optional>
#include <vector>

#include "net/engine/CMessage.h"

namespace archery {

class CMessageProcessor {
public:
    static constexpr int64_t MaxNumbersAhead = 10'000;

    // What a peer may leave waiting behind a missing number.
    explicit CMessageProcessor(size_t maxBytesAhead = 64 << 20) : m_maxBytesAhead(maxBytesAhead) {}

    // ---- sending

    // Gives the message its number and keeps it. To be called when it is first sent.
    void AddSendingMessage(const CMessagePtr& message, TimeSpan now);
    void RemoveSendingMessages(const std::vector<int64_t>& acknowledged);

    struct DueMessages {
        std::vector<CMessagePtr> reSendMessages;
        std::optional<EProtocolID> exceedProtocolID;  // set when the other side never acknowledges this one
    };
    // Looks once a second. A message is due again after 0.5 s, then 1, 2, 3, 4, 5, 5 ... s.
    DueMessages CheckSendingMessages(TimeSpan now);
    void SetMaxReSendCnt(int count) { m_maxReSendCnt = count; }

    // The link was lost: everything unacknowledged is due again soon and counts anew.
    void ResetSendingMessageResendCnt(TimeSpan now);
    size_t UnacknowledgedCount() const { return m_sendingMessages.size(); }
    size_t UnacknowledgedSize() const { return m_sendingSize; }

    // ---- receiving

    // Every numbered frame that arrives passes here first and is acknowledged, duplicates too. False when
    // the peer runs too far ahead: the frame must be dropped, and the link with it.
    [[nodiscard]] bool AddRecvedProtocolSequenceNum(const CMessage& message);
    std::vector<int64_t> GetRecvedProtocolSequenceNums();  // to acknowledge now

    // The messages that this one makes due, in order; none while an earlier one is missing.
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

// As many as fit into 8 KiB. Packed tightly, a small frame could hold more than anybody can handle.
constexpr size_t MostInBulk = 500;

// Packs the waiting messages into as few bulk messages as the length allows. Messages that have a number
// already, and one that waits alone, stay as they are. The queue is empty afterwards.
std::vector<CMessagePtr> packMessages(std::deque<CMessagePtr>& waiting, size_t maxLength);

// The messages inside a bulk message, in order and unchecked: whoever handles one must refuse what does not
// belong there. Any other message is answered as it is. Raises a runtime_error when there are too many.
std::vector<CMessagePtr> unpackMessage(const CMessagePtr& message);

}  // namespace archery
