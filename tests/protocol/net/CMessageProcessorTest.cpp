/*
 * Checks the bookkeeping behind reliable delivery. An incoming message is first noted with
 * AddRecvedProtocolSequenceNum and then passed to ProcessableRecvMessages, which returns whatever
 * is now in turn. An outgoing one is kept from AddSendingMessage until RemoveSendingMessages
 * acknowledges it, and CheckSendingMessages names those to repeat. Time is handed in as a value,
 * so nothing waits. The last test joins messages into bulks with packMessages and splits them with
 * unpackMessage.
 */
#include <gtest/gtest.h>

#include "net/engine/CMessageProcessor.h"
#include "net/engine/SystemProtocol.h"

namespace archery {
namespace {

CMessagePtr request(int id, int64_t number = 0) {
    auto message = std::make_shared<CMessage>(EProtocolID{id});
    message->SetSequenceNum(number);
    return message;
}

std::vector<int64_t> numbers(const std::vector<CMessagePtr>& messages) {
    std::vector<int64_t> list;
    for (const CMessagePtr& message : messages) list.push_back(message->SequenceNum());
    return list;
}

using Numbers = std::vector<int64_t>;

TEST(CMessageProcessor, releasesInOrderAndOnceButAcknowledgesEverything) {
    CMessageProcessor processor;
    const auto arrive = [&](int64_t number) {
        const CMessagePtr message = request(20001, number);
        EXPECT_TRUE(processor.AddRecvedProtocolSequenceNum(*message));
        return numbers(processor.ProcessableRecvMessages(message));
    };
    EXPECT_EQ(arrive(1), Numbers{1});
    EXPECT_EQ(arrive(3), Numbers{});
    EXPECT_EQ(arrive(3), Numbers{});
    // Number 2 closes the gap and brings the waiting 3 along, once, although 3 arrived twice.
    EXPECT_EQ(arrive(2), (Numbers{2, 3}));
    EXPECT_EQ(arrive(2), Numbers{});
    EXPECT_EQ(arrive(0), Numbers{});
    // Repeats are acknowledged again, in order of arrival, because the peer goes on sending what
    // it believes lost. Reading the list empties it, as the next line shows.
    EXPECT_EQ(processor.GetRecvedProtocolSequenceNums(), (Numbers{1, 3, 3, 2, 2, 0}));
    EXPECT_EQ(processor.GetRecvedProtocolSequenceNums(), Numbers{});
}

TEST(CMessageProcessor, peerCannotPileUpMessagesBehindAGap) {
    CMessageProcessor processor;
    EXPECT_TRUE(processor.AddRecvedProtocolSequenceNum(*request(20001, CMessageProcessor::MaxNumbersAhead)));
    EXPECT_FALSE(processor.AddRecvedProtocolSequenceNum(*request(20001, CMessageProcessor::MaxNumbersAhead + 1)));

    Bytes megabyte = request(20001)->ToArray();
    megabyte.resize(1 << 20);
    const auto length = static_cast<int32_t>(megabyte.size() - CMessage::HeaderSize);
    // The payload length stands at offset 13, behind eight bytes of sequence number, four of
    // protocol ID and one of option. It must agree with the enlarged frame.
    std::memcpy(megabyte.data() + 13, &length, sizeof length);
    int64_t number = 2;
    for (; number < 1000; ++number) {
        const auto message = std::make_shared<CMessage>(megabyte);
        message->SetSequenceNum(number);
        if (!processor.AddRecvedProtocolSequenceNum(*message)) break;
        processor.ProcessableRecvMessages(message);
    }
    // Number 1 is missing, so 2 to 65 pile up: 64 frames of one mebibyte. Number 66 is refused.
    EXPECT_EQ(number, 2 + 64);
    // Number 1 releases itself and the 64 frames behind it.
    EXPECT_EQ(processor.ProcessableRecvMessages(request(20001, 1)).size(), 65u);
    const auto next = std::make_shared<CMessage>(megabyte);
    // This is number 67, which still has to wait for the refused 66, but the space it needs has
    // been freed.
    next->SetSequenceNum(number + 1);
    EXPECT_TRUE(processor.AddRecvedProtocolSequenceNum(*next)) << "there is room again";
}

TEST(CMessageProcessor, repeatsUntilAcknowledgedThenGivesUp) {
    CMessageProcessor processor;
    TimeSpan now;
    processor.CheckSendingMessages(now);
    for (const int id : {10001, 10002}) processor.AddSendingMessage(request(id), now);
    processor.AddSendingMessage(request(102), now);  // pings are never repeated
    EXPECT_EQ(processor.UnacknowledgedCount(), 2u);
    // Message 1 is acknowledged; 77 was never sent and must not disturb anything. Only message 2
    // is left to be repeated.
    processor.RemoveSendingMessages({1, 77});

    std::vector<double> repeatedAt;
    std::optional<EProtocolID> exceeded;
    while (!exceeded && now < TimeSpan::seconds(60)) {
        now = now + TimeSpan::milliseconds(100);
        const auto due = processor.CheckSendingMessages(now);
        for (const int64_t number : numbers(due.reSendMessages)) {
            EXPECT_EQ(number, 2);
            repeatedAt.push_back(now.totalSeconds());
        }
        exceeded = due.exceedProtocolID;
    }
    // The waits between sendings are 1, 1, 2, 3 and 4 seconds. After the fifth repeat the message
    // is reported as exceeded instead of being sent again.
    EXPECT_EQ(repeatedAt, (std::vector<double>{1, 2, 4, 7, 11}));
    EXPECT_EQ(exceeded, EProtocolID{10002});
    EXPECT_LT(now, TimeSpan::seconds(14));
    EXPECT_EQ(processor.UnacknowledgedCount(), 1u);  // it waits for the next link
}

TEST(CMessageProcessor, packsWaitingMessagesTogether) {
    std::deque<CMessagePtr> waiting{request(10001), request(10002), request(10003, 7), request(10004)};
    auto packed = packMessages(waiting, 8192);
    // A message that already has a number cannot go into a bulk. It leaves on its own and first,
    // and the other three share one bulk in their old order.
    ASSERT_EQ(numbers(packed), (Numbers{7, 0}));
    EXPECT_EQ(packed[1]->ProtocolID(), BulkProtocol::NotifyMessages);
    const auto inside = unpackMessage(packed[1]);
    ASSERT_EQ(numbers(inside), (Numbers{0, 0, 0}));
    EXPECT_EQ(inside[2]->ProtocolID(), EProtocolID{10004});

    waiting = {request(10001)};
    // A single message is sent as it is, without a bulk around it.
    EXPECT_EQ(packMessages(waiting, 8192)[0]->ProtocolID(), EProtocolID{10001});
    waiting = {request(10001), request(10002), request(10003)};
    EXPECT_EQ(packMessages(waiting, 40).size(), 2u);  // two frames of 17 bytes fit
    EXPECT_TRUE(waiting.empty());

    while (waiting.size() < MostInBulk + 2) waiting.push_back(request(10001));
    packed = packMessages(waiting, 1 << 20);
    // The count splits them here: MostInBulk in the first bulk and the remaining two in the
    // second.
    ASSERT_EQ(packed.size(), 2u);
    EXPECT_EQ(unpackMessage(packed[0]).size(), MostInBulk);
    // The receiver holds a bulk to the same limit, so a peer cannot send one with more parts.
    const CPData_NotifyMessages endless{{MostInBulk + 1, Bytes()}};
    EXPECT_THROW(unpackMessage(std::make_shared<CMessage>(CMessage::FromProtocolData(endless))), std::runtime_error);
}

}  // namespace
}  // namespace archery
