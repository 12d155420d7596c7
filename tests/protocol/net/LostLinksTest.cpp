// However often the link breaks, and whatever messages it loses, repeats or swaps: the server handles every request
// exactly once and in order, and so does the client with every message of the server.

#include <gtest/gtest.h>

#include <numeric>
#include <random>

#include "net/engine/CNetClient.h"
#include "net/game/ServerRecords.h"
#include "protocol/net/FakeNetwork.h"
#include "protocol/net/TestKeys.h"

namespace archery {
namespace {

// A server with one session.
class SmallServer {
public:
    SmallServer(FakeNetwork& network, bool packs) : m_network(network), m_packs(packs) {}

    std::vector<int32_t> handled;
    int resumed = 0;

    // Messages wait here while the link is down and enter the processor with the next update() on
    // an open link.
    void send(int32_t number) {
        m_waiting.push_back(
            std::make_shared<CMessage>(CMessage::FromProtocolData(CAttachBowAck{EErrorCode::SUCCESS, number})));
    }

    // Returns the frames that the server sends to the client now.
    std::vector<CMessage> update() {
        // Answers go first, so that a CAuthAck reaches the client ahead of the messages it opens
        // the way for.
        std::vector<CMessage> frames = std::exchange(m_answers, {});
        if (!m_isOpen) return frames;
        std::vector<CMessagePtr> messages(m_waiting.begin(), m_waiting.end());
        if (m_packs) messages = packMessages(m_waiting, 1000);
        m_waiting.clear();
        // The processor gets each new message before it is copied into a frame, so that it can
        // hand it out again until receive() passes on the client's acknowledgement.
        for (const CMessagePtr& message : messages) m_processor.AddSendingMessage(message, m_network.now);
        for (const CMessagePtr& due : m_processor.CheckSendingMessages(m_network.now).reSendMessages)
            messages.push_back(due);
        for (const CMessagePtr& message : messages) frames.push_back(*message);
        if (const auto numbers = m_processor.GetRecvedProtocolSequenceNums(); !numbers.empty())
            frames.push_back(CMessage::FromProtocolData(S2CSystemProtocolData::CNotifyRecvedProtocolInfos{numbers}));
        return frames;
    }

    // Drops what belonged to the link, which is the unsent answers. The waiting messages and the
    // processor's state stay, because the session goes on over the next link.
    void loseLink() {
        m_isOpen = false;
        m_answers.clear();
    }

    void receive(const CMessage& frame) {
        const EProtocolID id = frame.ProtocolID();
        if (id == C2SSystemProtocol::AuthReq) {
            authenticate(*frame.ToProtocolData<C2SSystemProtocolData::CAuthReq>());
        } else if (id == C2SSystemProtocol::NotifyRecvedProtocolInfos) {
            m_processor.RemoveSendingMessages(
                frame.ToProtocolData<C2SSystemProtocolData::CNotifyRecvedProtocolInfos>()->RecvedSequenceNums);
        } else if (id == C2SSystemProtocol::NotifyPingInfo) {
            const auto ping = frame.ToProtocolData<C2SSystemProtocolData::CNotifyPingInfo>();
            m_answers.push_back(CMessage::FromProtocolData(
                S2CSystemProtocolData::CNotifyPongInfo{m_network.utcNow, ping->PingSendTime}));
        } else {
            // Has to accept repeated and early frames as well, since the test produces both.
            ASSERT_TRUE(m_processor.AddRecvedProtocolSequenceNum(frame));
            // A frame may yield no message, if it is a repeat or came too early, or several, if it
            // fills a gap. A packed message then yields several requests.
            for (const auto& message : m_processor.ProcessableRecvMessages(std::make_shared<CMessage>(frame)))
                for (const auto& request : unpackMessage(message))
                    handled.push_back(request->ToProtocolData<CAttachBowReq>()->BowID);
        }
    }

private:
    void authenticate(const C2SSystemProtocolData::CAuthReq& request) {
        S2CSystemProtocolData::CAuthAck ack;
        // A client that names an earlier peer wants its session back; the first login names none.
        ack.IsReConnect = request.PrevPeerID != EPeerID::None;
        ack.SessionID = "1";
        ack.PeerID = EPeerID{1};
        ack.OpponentPublicKey = m_key.PublicKey();
        // Far longer than the whole test: 200,000 frames of 16 ms are 3,200 simulated seconds, so
        // the session doesn't run out during a break.
        ack.TimeOutReConnectSec = 1'000'000;
        ack.PingIntervalSec = 10;
        ack.EnableBulkSend = m_packs;
        ack.MaxProtocolLength = 1;
        m_answers.push_back(CMessage::FromProtocolData(ack));
        // Messages left from the lost link start with a fresh resend count. From here on update()
        // sends numbered messages again.
        m_processor.ResetSendingMessageResendCnt(m_network.now);
        m_isOpen = true;
        resumed += ack.IsReConnect;
    }

    FakeNetwork& m_network;
    const bool m_packs;
    CCryptographicKey m_key{TestKeyGroup};
    CMessageProcessor m_processor;
    std::deque<CMessagePtr> m_waiting;
    std::vector<CMessage> m_answers;
    bool m_isOpen = false;
};

// The parameter says whether the server packs its messages and allows the client to do the same.
class LostLinksTest : public testing::TestWithParam<bool> {};

TEST_P(LostLinksTest, everyMessageIsHandledExactlyOnce) {
    // With a fixed seed and a simulated clock, a failure can be repeated.
    std::mt19937 random(12345);
    const auto happens = [&](int percent) { return static_cast<int>(random() % 100) < percent; };
    FakeNetwork network;
    SmallServer server(network, GetParam());
    CNetClient client(network, TestKeyGroup);
    std::vector<int32_t> received;
    client.RecvMessageHandler = [&](const CMessage& message) {
        received.push_back(message.ToProtocolData<CAttachBowAck>()->BowID);
    };
    client.ExceptionHandler = [](const std::exception& error) { ADD_FAILURE() << error.what(); };
    client.Connect("wss://server/");
    client.Update();

    // Frames may overtake each other, arrive twice or not at all; the link still counts as up.
    const auto disturb = [&](std::vector<CMessage> frames) {
        std::vector<CMessage> arriving;
        for (CMessage& frame : frames) {
            // Frames without a number, such as a CAuthReq, pass once and in place, because the
            // loss, repeat and swap rules apply to numbered ones. A cut can still drop them.
            const bool isNumbered = frame.SequenceNum() > 0;
            if (isNumbered && happens(5)) continue;
            if (isNumbered && happens(5)) arriving.push_back(frame);
            arriving.push_back(std::move(frame));
            // Swaps with the frame before, so 4, 5 becomes 5, 4. Right after a repeat it merely
            // exchanges two equal copies.
            if (isNumbered && arriving.size() > 1 && arriving.end()[-2].SequenceNum() > 0 && happens(10))
                std::swap(arriving.end()[-1], arriving.end()[-2]);
        }
        return arriving;
    };

    constexpr int Cuts = 100;
    int32_t requests = 0;
    int32_t notices = 0;
    int cuts = 0;
    FakeNetwork::Socket* open = nullptr;
    for (int frame = 0; frame < 200'000; ++frame) {
        // Each cut uses up one socket, and old ones stay in the list. After one cut there must be
        // two before the client's new attempt counts as opened.
        if (network.sockets.size() > static_cast<size_t>(cuts) && network.last().isAlive && !open) {
            open = &network.last();
            open->events.opened();
        }
        // Both sides go on sending while the link is down, so messages pile up for the next one.
        // After the last cut nothing new is added and the loop ends once all have arrived. A
        // surplus message would prevent equality, and the frame limit ends the loop instead.
        if (cuts < Cuts) {
            for (int i = random() % 4; i > 0; --i) client.SendProtocol(CAttachBowReq{++requests});
            for (int i = random() % 4; i > 0; --i) server.send(++notices);
        } else if (server.handled.size() == static_cast<size_t>(requests) &&
                   received.size() == static_cast<size_t>(notices)) {
            break;
        }
        client.Update();
        if (open) {
            const bool isCut = cuts < Cuts && happens(3);
            auto toServer = disturb(open->takeSent());
            // Lets a random number of frames through, from none to all, and loses the rest. The
            // size can't grow; resize() just needs a value to fill with.
            if (isCut) toServer.resize(random() % (toServer.size() + 1), CMessage(EProtocolID::None));
            for (const CMessage& message : toServer) server.receive(message);
            auto toClient = disturb(server.update());
            if (isCut) toClient.resize(random() % (toClient.size() + 1), CMessage(EProtocolID::None));
            for (const CMessage& message : toClient) open->deliver(message);
            if (isCut) {
                // Tells both sides about the break. With no open socket the loop then waits for
                // the client's next attempt.
                open->events.closed("");
                server.loseLink();
                open = nullptr;
                ++cuts;
            }
        }
        network.advanceTime(TimeSpan::milliseconds(16));
    }

    std::vector<int32_t> expected(static_cast<size_t>(requests));
    std::iota(expected.begin(), expected.end(), 1);
    EXPECT_EQ(server.handled, expected);
    expected.resize(static_cast<size_t>(notices));
    std::iota(expected.begin(), expected.end(), 1);
    EXPECT_EQ(received, expected);
    // Fewer resumptions than cuts are fine, since a cut can swallow the CAuthReq itself.
    EXPECT_GT(server.resumed, Cuts / 2);
    EXPECT_EQ(client.State(), CNetClient::EState::Connected);
}

INSTANTIATE_TEST_SUITE_P(Sending, LostLinksTest, testing::Bool(),
                         [](const auto& info) { return info.param ? "Packed" : "Single"; });

}  // namespace
}  // namespace archery
