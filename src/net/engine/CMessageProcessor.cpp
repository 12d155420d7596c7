/*
 * Numbers outgoing messages and holds them until they are acknowledged, puts incoming ones back in
 * order, and packs or unpacks bulk messages. A sent message enters a map under its number and
 * leaves it when that number is acknowledged; a periodic check returns the overdue ones. For a
 * received frame the owner records the number first and then hands the message in, which may
 * release others that waited. Sending and receiving share no data, and the two bulk functions keep
 * no state.
 */
#include "net/engine/CMessageProcessor.h"

#include <algorithm>

#include "net/engine/SystemProtocol.h"

namespace archery {

void CMessageProcessor::CSendingMessage::Reset(TimeSpan now) {
    reSendCnt = 0;
    nextReSendTime = now + TimeSpan::milliseconds(500);
}

void CMessageProcessor::CSendingMessage::IncReSendCnt(TimeSpan now) {
    ++reSendCnt;
    nextReSendTime = now + TimeSpan::seconds(std::min(reSendCnt, 5));
}

void CMessageProcessor::AddSendingMessage(const CMessagePtr& message, TimeSpan now) {
    // Such a message keeps the number 0 and is not stored, so it is not sent again when it is
    // lost.
    if (CProtocolMethodManager::IsUnReSendableProtocol(message->ProtocolID())) return;
    message->SetSequenceNum(++m_latestSendingSequenceNum);
    m_sendingMessages[m_latestSendingSequenceNum] = {message};
    m_sendingMessages[m_latestSendingSequenceNum].Reset(now);
    m_sendingSize += message->Size();
}

void CMessageProcessor::RemoveSendingMessages(const std::vector<int64_t>& acknowledged) {
    // A number that is unknown or acknowledged twice extracts nothing, so each size is subtracted
    // only once.
    for (const int64_t number : acknowledged)
        if (const auto sent = m_sendingMessages.extract(number)) m_sendingSize -= sent.mapped().message->Size();
}

CMessageProcessor::DueMessages CMessageProcessor::CheckSendingMessages(TimeSpan now) {
    DueMessages due;
    // Before the first check the time is unset; value_or(now) then makes the comparison false and
    // the check runs.
    if (now < m_nextCheckSendingMessageTime.value_or(now)) return due;
    m_nextCheckSendingMessageTime = now + TimeSpan::seconds(1);
    for (auto& [number, sending] : m_sendingMessages) {
        if (sending.reSendCnt >= m_maxReSendCnt) {
            ResetSendingMessageResendCnt(now);
            // Messages already collected in due are left out here. Their counts and delays were
            // just reset, so they become due again after 0.5 s.
            return {{}, sending.message->ProtocolID()};
        }
        if (sending.nextReSendTime > now) continue;
        sending.IncReSendCnt(now);
        due.reSendMessages.push_back(sending.message);
    }
    return due;
}

void CMessageProcessor::ResetSendingMessageResendCnt(TimeSpan now) {
    for (auto& [number, sending] : m_sendingMessages) sending.Reset(now);
}

bool CMessageProcessor::AddRecvedProtocolSequenceNum(const CMessage& message) {
    const int64_t number = message.SequenceNum();
    if (number > m_lastHandledRecvSequenceNum + MaxNumbersAhead) return false;
    // The next expected number is exempt from the byte limit, because only its arrival releases
    // the waiting messages. Without the exemption, a full buffer could never empty.
    if (number > m_lastHandledRecvSequenceNum + 1 && m_pendingRecvSize + message.Size() > m_maxBytesAhead) return false;
    m_recvedProtocolSequenceNums.push_back(number);
    return true;
}

std::vector<int64_t> CMessageProcessor::GetRecvedProtocolSequenceNums() {
    return std::exchange(m_recvedProtocolSequenceNums, {});
}

std::vector<CMessagePtr> CMessageProcessor::ProcessableRecvMessages(CMessagePtr message) {
    std::vector<CMessagePtr> due;
    const int64_t number = message->SequenceNum();
    if (number > m_lastHandledRecvSequenceNum + 1) {
        const size_t size = message->Size();
        // A duplicate of a waiting message is not inserted, so its size must not be added either.
        if (m_pendingRecvMessages.emplace(number, std::move(message)).second) m_pendingRecvSize += size;
    } else if (number == m_lastHandledRecvSequenceNum + 1) {
        ++m_lastHandledRecvSequenceNum;
        due.push_back(std::move(message));
        // Example: 4 was handled last, 6, 7 and 9 are waiting, and 5 arrives. 5, 6 and 7 are
        // returned, 7 becomes the last handled number, and 9 stays until 8 comes.
        auto next = m_pendingRecvMessages.begin();
        for (; next != m_pendingRecvMessages.end() && next->first == m_lastHandledRecvSequenceNum + 1; ++next) {
            ++m_lastHandledRecvSequenceNum;
            m_pendingRecvSize -= next->second->Size();
            due.push_back(std::move(next->second));
        }
        m_pendingRecvMessages.erase(m_pendingRecvMessages.begin(), next);
    }
    return due;
}

std::vector<CMessagePtr> packMessages(std::deque<CMessagePtr>& waiting, size_t maxLength) {
    std::vector<CMessagePtr> packed;
    CPData_NotifyMessages bulk;
    size_t bulkSize = 0;
    const auto close = [&] {
        if (bulk.Datas.empty()) return;
        packed.push_back(std::make_shared<CMessage>(CMessage::FromProtocolData(bulk)));
        bulk.Datas.clear();
        bulkSize = 0;
    };
    while (!waiting.empty()) {
        const CMessagePtr message = std::move(waiting.front());
        waiting.pop_front();
        // A numbered message may overtake the open bulk, because the receiver orders by number.
        if (message->SequenceNum() != 0 || message->ProtocolID() == BulkProtocol::NotifyMessages) {
            packed.push_back(message);
            continue;
        }
        // Example with maxLength 100 and sizes 60, 30, 20: the first two fill a bulk with 90, the
        // third would make 110, so the bulk is closed and the third, now last and alone, stays
        // unpacked.
        if (bulkSize + message->Size() > maxLength || bulk.Datas.size() == MostInBulk) close();
        if (waiting.empty() && bulk.Datas.empty()) {
            packed.push_back(message);
        } else {
            bulkSize += message->Size();
            bulk.Datas.push_back(std::move(*message).ToArray());
        }
    }
    close();
    return packed;
}

std::vector<CMessagePtr> unpackMessage(const CMessagePtr& message) {
    if (message->ProtocolID() != BulkProtocol::NotifyMessages) return {message};
    std::vector<CMessagePtr> messages;
    const auto bulk = message->ToProtocolData<CPData_NotifyMessages>();
    if (!bulk) return messages;
    if (bulk->Datas.size() > MostInBulk) throw std::runtime_error("Too many messages in one bulk message");
    // Frames are not unpacked recursively: a bulk inside a bulk is returned as one message.
    for (Bytes& frame : bulk->Datas)
        if (!frame.empty()) messages.push_back(std::make_shared<CMessage>(std::move(frame)));
    return messages;
}

}  // namespace archery
