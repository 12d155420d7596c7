/*
 * Drives a CNetClient through joining, losing and resuming a link, repeating, pinging and closing,
 * against a fake network whose clock moves only when a test moves it. The tests open, close and
 * feed the newest fake socket and then mostly call client.Update, in which the client acts on what
 * has happened. Its handlers note their calls in events, received, faults and information, which
 * the tests compare. Most tests begin with join, which completes the handshake and leaves the
 * event list and the sent frames empty; serverKey plays the server's half of the key agreement.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "net/engine/CNetClient.h"
#include "protocol/net/FakeNetwork.h"
#include "protocol/net/TestKeys.h"

namespace archery {
namespace {

using EState = CNetClient::EState;
using CAuthAck = S2CSystemProtocolData::CAuthAck;
using CAuthReq = C2SSystemProtocolData::CAuthReq;
using CPong = S2CSystemProtocolData::CNotifyPongInfo;
using CAcknowledged = C2SSystemProtocolData::CNotifyRecvedProtocolInfos;
using testing::ElementsAre;

constexpr EProtocolID Question{10005};
constexpr EProtocolID Notice{20001};

// Makes a message as the server sends it. The number matters, because the client releases messages
// in the order of their numbers and drops repeats.
CMessage notice(int64_t number, EProtocolID id = Notice) {
    CMessage message(id);
    message.SetSequenceNum(number);
    return message;
}

// Holds the client, its fake surroundings and the records of its handlers. Since each handler
// writes down its call, a notice that is missing, doubled or out of order shows in one comparison.
class CNetClientTest : public testing::Test {
protected:
    CNetClientTest() {
        client.JoinServerHandler = [this] { events.push_back("join"); };
        client.LeaveServerHandler = [this] { events.push_back("leave"); };
        client.OfflineServerHandler = [this] { events.push_back("offline"); };
        client.OnlineServerHandler = [this] { events.push_back("online"); };
        client.RejectServerHandler = [this] { events.push_back("reject"); };
        client.RecvMessageHandler = [this](const CMessage& message) { received.push_back(message.SequenceNum()); };
        client.ExceptionHandler = [this](const std::exception& error) { faults.push_back(error.what()); };
        client.InformationHandler = [this](const std::string& text) { information.push_back(text); };
    }

    // The server's answer to an authentication request. The tests count on its times: a ping every
    // 10 seconds and 60 seconds in which a lost session can be resumed. With isReConnect the
    // server says that the old session goes on, otherwise that a new one begins.
    CAuthAck ack(bool isReConnect = false) {
        CAuthAck answer;
        answer.IsReConnect = isReConnect;
        answer.SessionID = "session";
        answer.PeerID = EPeerID{7};
        answer.OpponentPublicKey = serverKey.PublicKey();
        answer.TimeOutReConnectSec = 60;
        answer.PingIntervalSec = 10;
        answer.ServerTime = DateTime::fromUnixSeconds(2'000'000'000);
        answer.CountryCode = "US";
        return answer;
    }

    // Lets time pass as the game does: an update in every frame.
    void run(double seconds) {
        // The end is fixed once, at the start, and the clock moves on in steps of 50 milliseconds.
        // The Update behind the loop lets the client see the final moment too.
        for (const TimeSpan end = network.now + TimeSpan::seconds(seconds); network.now < end;) {
            client.Update();
            network.advanceTime(TimeSpan::milliseconds(50));
        }
        client.Update();
    }

    // Reports the newest socket as open; the client sends its authentication request in the Update
    // that follows.
    void openSocket() {
        network.last().events.opened();
        client.Update();
    }
    // The request is taken out of the sent frames before the answer arrives, so later checks see
    // only what the client sends after it.
    void authenticate(const CAuthAck& answer) {
        openSocket();
        network.last().takeSent();
        network.last().deliver(CMessage::FromProtocolData(answer));
        client.Update();
    }
    // Goes through the whole handshake, then forgets the join notice and the frames sent so far,
    // so that a test sees only its own effects.
    void join() {
        client.Connect("wss://one/");
        client.Update();
        authenticate(ack());
        network.advanceTime({});
        events.clear();
        network.last().takeSent();
    }
    void loseLink() {
        network.last().events.closed("cut");
        client.Update();
    }

    // Takes the frames sent since the last look and returns their sequence numbers. System
    // messages carry a negative number and are left out, so pings and acknowledgements do not
    // disturb the comparison.
    std::vector<int64_t> sentNumbers() {
        std::vector<int64_t> numbers;
        for (const CMessage& message : network.last().takeSent())
            if (message.SequenceNum() >= 0) numbers.push_back(message.SequenceNum());
        return numbers;
    }

    // Stands before client, which is constructed with it; members are destroyed in reverse order,
    // so the network also outlives the client.
    FakeNetwork network;
    CCryptographicKey serverKey{TestKeyGroup};
    CNetClient client{network, TestKeyGroup};
    std::vector<std::string> events, faults, information;
    std::vector<int64_t> received;
};

TEST_F(CNetClientTest, joinsWithAnAgreedKey) {
    client.Connect("wss://game.example:4433/");
    client.Update();
    EXPECT_EQ(client.State(), EState::FirstConnecting);
    EXPECT_EQ(client.RemoteIP(), "game.example");
    EXPECT_EQ(client.RemotePort(), 4433);
    openSocket();
    const auto sent = network.last().takeSent();
    ASSERT_EQ(sent.size(), 1u);
    const auto request = sent[0].ToProtocolData<CAuthReq>();
    ASSERT_TRUE(request);
    EXPECT_EQ(request->PrevPeerID, EPeerID::None);
    EXPECT_EQ(request->KeySize, ECryptographicKeySize::KS256);
    // The server can compute its side only from the public key in the request, so this has to come
    // before the two shared keys are compared.
    serverKey.DeriveSharedKey(request->MyPublicKey);

    network.last().deliver(CMessage::FromProtocolData(ack()));
    client.Update();
    EXPECT_EQ(client.State(), EState::Connected);
    EXPECT_THAT(events, ElementsAre("join"));
    EXPECT_EQ(hexPairs(client.CryptoSharedKey()), hexPairs(serverKey.SharedKey()));
    EXPECT_EQ(client.CountryCode(), "US");
}

TEST_F(CNetClientTest, eachFailedConnectionIsReportedOnce) {
    client.Connect("wss://one/");
    client.Update();
    // The socket closes without ever having been open. That counts as a failed connection, with
    // one leave and no attempt to resume.
    network.last().events.closed("refused");
    run(1);
    EXPECT_EQ(client.State(), EState::Closed);
    EXPECT_THAT(events, ElementsAre("leave"));

    // A refused authentication shows only after its time limit.
    client.Connect("wss://one/");
    client.Update();
    CAuthAck refusal;
    refusal.ErrorCode = ESystemErrorCode::FAILED_RECONNECT;
    authenticate(refusal);
    // The refusal arrives at once but changes nothing yet: after 4.5 seconds there is still only
    // the first leave, and after 5.5 seconds the second is there.
    run(4.5);
    EXPECT_EQ(events.size(), 1u);
    run(1);
    EXPECT_THAT(events, ElementsAre("leave", "leave"));

    client.Connect("wss://one/");
    client.Update();
    client.Close(false);
    // Closing again before the next Update must not lead to a second leave.
    client.Close(false);
    run(1);
    EXPECT_THAT(events, ElementsAre("leave", "leave", "leave"));
    EXPECT_FALSE(network.last().isAlive);

    // If no socket can be created at all, the attempt still has to end in a leave, or the game
    // would wait for ever.
    network.isBroken = true;
    client.Connect("wss://one/");
    run(1);
    EXPECT_THAT(events, ElementsAre("leave", "leave", "leave", "leave"));
    // Only the closed socket and the failed creation are reported as errors; the refused
    // authentication and the game's own Close are not.
    EXPECT_THAT(faults, ElementsAre("Connection closed: refused", "no socket"));
}

TEST_F(CNetClientTest, requestsLeaveInPortionsAndAreRepeatedUntilAcknowledged) {
    client.SendProtocol(Question);
    EXPECT_EQ(faults.size(), 1u);  // refused, as there is no session yet
    join();
    for (int i = 0; i < 45; ++i) client.SendProtocol(Question);
    // One update sends at most 20 requests, so 45 need three updates and the fourth has nothing to
    // send.
    for (const size_t portion : {20, 20, 5, 0}) {
        client.Update();
        EXPECT_EQ(sentNumbers().size(), portion);
    }
    S2CSystemProtocolData::CNotifyRecvedProtocolInfos acknowledged;
    for (int64_t number = 1; number <= 43; ++number) acknowledged.RecvedSequenceNums.push_back(number);
    network.last().deliver(CMessage::FromProtocolData(acknowledged));
    run(1.2);
    // 1 to 43 are acknowledged, so after a good second only 44 and 45 are sent again.
    EXPECT_THAT(sentNumbers(), ElementsAre(44, 45));
    // Nobody acknowledges these two. Once their repeats are used up, the client itself gives up
    // the link, well before missing pongs would make it do so after 20 seconds.
    run(12);
    EXPECT_THAT(events, ElementsAre("offline"));
    ASSERT_EQ(information.size(), 1u);
    EXPECT_THAT(information[0], testing::HasSubstr("Forced Offline By Exceed ReSendCnt"));
}

TEST_F(CNetClientTest, bulkSendingPacksWaitingMessages) {
    client.Connect("wss://one/");
    client.Update();
    CAuthAck answer = ack();
    answer.EnableBulkSend = true;
    answer.MaxProtocolLength = 8;
    authenticate(answer);
    for (int i = 0; i < 3; ++i) client.SendProtocol(Question);
    client.Update();
    // Three requests leave as one bulk with one number. The parts do not use up numbers of their
    // own, so the next request gets 2.
    EXPECT_THAT(sentNumbers(), ElementsAre(1));
    client.SendProtocol(Question);
    client.Update();
    EXPECT_THAT(sentNumbers(), ElementsAre(2));
}

TEST_F(CNetClientTest, lostLinkIsResumedWithTheSameSequenceNumbers) {
    join();
    const std::string key = hexPairs(client.CryptoSharedKey());
    client.SendProtocol(Question);
    client.Update();
    // Arrives just before the link breaks, so the server cannot know whether it was received.
    network.last().deliver(notice(1));
    loseLink();
    // A request made while offline is kept; it gets number 2 and leaves after the session is
    // resumed.
    client.SendProtocol(Question);
    EXPECT_THAT(events, ElementsAre("offline"));
    // About two seconds after each loss the client tries again, every time with a new socket.
    run(2.1);
    ASSERT_EQ(network.sockets.size(), 2u);
    network.last().events.closed("still down");
    run(2.1);
    ASSERT_EQ(network.sockets.size(), 3u);

    openSocket();
    const auto request = network.last().takeSent().at(0).ToProtocolData<CAuthReq>();
    // The old peer ID and session ID tell the server which session to resume.
    EXPECT_EQ(request->PrevPeerID, EPeerID{7});
    EXPECT_EQ(request->PrevSessionID, "session");
    network.last().deliver(CMessage::FromProtocolData(ack(true)));
    // A repeat of the notice from before the loss. The client must recognise it by its number and
    // not hand it out again.
    network.last().deliver(notice(1));
    network.last().deliver(notice(2));
    run(1.1);
    EXPECT_THAT(events, ElementsAre("offline", "online"));
    const auto sent = sentNumbers();
    // A set, because a request may go out more than once until it is acknowledged; what counts is
    // that 1 and 2 are both there and nothing else is.
    EXPECT_EQ(std::set(sent.begin(), sent.end()), (std::set<int64_t>{1, 2}));
    EXPECT_THAT(received, ElementsAre(1, 2));
    // A resumed session goes on with the key agreed at the first join, although this answer
    // carries a public key as well.
    EXPECT_EQ(hexPairs(client.CryptoSharedKey()), key);
}

TEST_F(CNetClientTest, serverThatForgotTheSessionStartsANewOne) {
    join();
    for (const int64_t number : {1, 2, 3}) network.last().deliver(notice(number));
    client.SendProtocol(Question);
    client.Update();
    loseLink();
    client.SendProtocol(Question);  // belongs to the old session
    run(2.1);
    openSocket();
    network.last().takeSent();
    // Without isReConnect the server declares a new session, so the client has to drop the numbers
    // and the waiting requests of the old one.
    network.last().deliver(CMessage::FromProtocolData(ack()));
    network.last().deliver(notice(1));
    client.Update();
    EXPECT_THAT(events, ElementsAre("offline", "join"));
    // Numbers start again at 1 in the new session. If the old count were kept, this last notice
    // would be taken for a repeat.
    EXPECT_THAT(received, ElementsAre(1, 2, 3, 1));
    client.SendProtocol(Question);
    client.Update();
    // Neither the unacknowledged request nor the one made while offline is carried over, so the
    // first new request gets number 1.
    EXPECT_THAT(sentNumbers(), ElementsAre(1));
    run(70);  // the old session's deadline means nothing any more
    EXPECT_EQ(std::count(events.begin(), events.end(), "leave"), 0);
}

TEST_F(CNetClientTest, silentServerIsLeftAfterTwoPingsAndGivenUpAtTheDeadline) {
    join();
    // Pings leave every 10 seconds and none is answered. Shortly before 20 seconds the link still
    // stands; half a second later the client has given it up.
    run(19.8);
    EXPECT_TRUE(events.empty());
    run(0.5);
    EXPECT_THAT(events, ElementsAre("offline"));
    EXPECT_THAT(information.at(0), testing::HasSubstr("Forced Offline By Ping"));
    // Every new socket fails at once, so the client tries again about every two seconds until the
    // 60 seconds for resuming have passed. 40 rounds of 2.1 seconds, 84 in all, keep the loop from
    // running for ever if it never gives up.
    for (int i = 0; i < 40 && client.State() != EState::Closed; ++i) {
        run(2.1);
        if (client.State() == EState::ReConnecting) network.last().events.closed("down");
    }
    EXPECT_THAT(events, ElementsAre("offline", "leave"));
    EXPECT_GT(network.sockets.size(), 20u);
    // With the end of the session its peer ID is forgotten, so a later Connect cannot try to
    // resume it.
    EXPECT_EQ(client.PeerID(), EPeerID::None);
}

TEST_F(CNetClientTest, eventsOfAReplacedSocketMeanNothing) {
    join();
    client.Connect("wss://two/");
    // The old socket reports its end at three moments: here before the client has acted on the new
    // Connect, then before the new socket is open, and last when the new session stands. None of
    // them may touch the new connection.
    network.sockets[0]->events.closed("late");
    network.sockets[0]->deliver(notice(1));
    client.Update();
    ASSERT_EQ(network.sockets.size(), 2u);
    network.sockets[0]->events.closed("later");
    authenticate(ack());
    network.sockets[0]->events.closed("latest");
    client.Update();
    EXPECT_EQ(client.State(), EState::Connected);
    EXPECT_THAT(events, ElementsAre("join"));
    EXPECT_TRUE(received.empty());
}

TEST_F(CNetClientTest, handlersMayMoveToAnotherServer) {
    join();
    // Closes and reconnects from inside the handler, while the client is still handing out
    // messages. Notice 2 belongs to the session that has just been left and must not be handed out
    // any more.
    client.RecvMessageHandler = [this](const CMessage& message) {
        received.push_back(message.SequenceNum());
        client.Close(true);
        client.Connect("wss://two/");
    };
    client.LeaveServerHandler = [this] { events.push_back("leave"); };
    network.last().deliver(notice(1));
    network.last().deliver(notice(2));
    run(0.1);
    EXPECT_THAT(received, ElementsAre(1));
    authenticate(ack());
    EXPECT_EQ(network.last().address, "wss://two/");
    // The leave of the first session is still reported, and before the join of the second,
    // although Connect was called straight after Close.
    EXPECT_THAT(events, ElementsAre("leave", "join"));

    // Here Connect is called while the client is reporting the end. The closing that is under way
    // must not wipe out the new attempt.
    client.LeaveServerHandler = [this] { client.Connect("wss://three/"); };
    client.Close(false);
    run(0.1);
    EXPECT_EQ(network.last().address, "wss://three/");
    EXPECT_EQ(client.State(), EState::FirstConnecting);
}

TEST_F(CNetClientTest, rejectedClientLeavesWithoutAnOfflineNotice) {
    join();
    // A rejection is final. The socket closes just as it does when a link is lost, but the client
    // reports no offline and does not try to resume.
    network.last().deliver(CMessage(S2CSystemProtocol::NotifyReject));
    network.last().events.closed("bye");
    run(0.1);
    EXPECT_THAT(events, ElementsAre("reject", "leave"));
    EXPECT_EQ(client.State(), EState::Closed);
}

TEST_F(CNetClientTest, authenticationThatNobodyAskedForEndsTheSession) {
    join();
    // The session is already running, so a second answer breaks the protocol. It ends the session
    // with a leave, not with an attempt to resume.
    network.last().deliver(CMessage::FromProtocolData(ack()));
    run(0.1);
    EXPECT_THAT(events, ElementsAre("leave"));

    events.clear();
    client.Connect("wss://one/");
    client.Update();
    authenticate(ack(true));  // resumes a session that never was
    run(0.1);
    EXPECT_THAT(events, ElementsAre("leave"));
}

TEST_F(CNetClientTest, outOfOrderAndBrokenFramesDoNotStopTheOthers) {
    join();
    // The middle part is a system message, which has no place in a bulk. It costs one fault, and
    // the parts before and after it are still delivered.
    const CMessage nested = CMessage::FromProtocolData(CPData_NotifyMessages{
        {notice(0).ToArray(), CMessage(S2CSystemProtocol::AuthAck).ToArray(), notice(0).ToArray()}});
    const CMessage bulk = CMessage::FromProtocolData(
        CPData_NotifyMessages{{notice(0).ToArray(), notice(0).ToArray(), notice(0).ToArray()}});
    // The frames arrive as 1, 3, 3, 2, 4, 5, so 3 has to wait for the bulk with number 2, and its
    // repeat is dropped.
    for (auto [message, number] :
         {std::pair{notice(0), 1}, {notice(0), 3}, {notice(0), 3}, {nested, 2}, {bulk, 4}, {notice(0), 5}}) {
        message.SetSequenceNum(number);
        network.last().deliver(message);
    }
    network.last().deliver(CMessage(EProtocolID{500}));
    network.last().deliver(notice(6));
    client.Update();
    // Parts of a bulk keep their own number 0, as only the bulk counts in the sequence. So 2 shows
    // as two zeros, its bad part being skipped, and 4 as three.
    EXPECT_THAT(received, ElementsAre(1, 0, 0, 3, 0, 0, 0, 5, 6));
    EXPECT_THAT(faults, ElementsAre("Invalid Protocol : 200", "Invalid Protocol : 500"));

    // Acknowledgements are collected and leave together in one message. It names every arrival in
    // the order in which it came, the repeated 3 included, and a bulk by its own number.
    network.advanceTime(TimeSpan::milliseconds(200));
    const auto sent = network.last().takeSent();
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_THAT(sent[0].ToProtocolData<CAcknowledged>()->RecvedSequenceNums, ElementsAre(1, 3, 3, 2, 4, 5, 6));
}

TEST_F(CNetClientTest, bulkCarriesNothingButGameMessages) {
    join();
    CPData_NotifyMessages parts;
    // The numbers lie on both sides of the limits: 10,000 and 999,999 are the first and last that
    // pass. Each of the other six gives one fault and does not stop the parts after it.
    for (const int id : {200, 999, 9'999, 10'000, 1'000'000, 999'999, 2'000'000, -1})
        parts.Datas.push_back(notice(id, EProtocolID{id}).ToArray());
    CMessage bulk = CMessage::FromProtocolData(parts);
    bulk.SetSequenceNum(1);
    network.last().deliver(bulk);
    client.Update();
    EXPECT_THAT(received, ElementsAre(10'000, 999'999));
    EXPECT_EQ(faults.size(), 6u);
}

TEST_F(CNetClientTest, endlessMessagesBehindAGapCloseTheConnection) {
    join();
    // Number 1 never comes, so nothing can be handed out and everything would have to be kept. At
    // its limit the client drops the link and tries to resume instead of storing without end.
    for (int64_t number = 2; number < 20'000; ++number) network.last().deliver(notice(number));
    client.Update();
    client.Update();
    EXPECT_EQ(client.State(), EState::ReConnecting);
    EXPECT_FALSE(network.last().isAlive);
}

// Packed into bulks, a server can send in a moment what would keep the main thread busy for minutes.
TEST_F(CNetClientTest, endlessMessagesInBulksEndTheSession) {
    join();
    CMessage bulk = CMessage::FromProtocolData(CPData_NotifyMessages{std::vector(MostInBulk, notice(0).ToArray())});
    // The bulks arrive in order, so the limit for messages behind a gap does not help here. The
    // amount of waiting work needs a limit of its own, and passing it ends the session for good,
    // without an offline notice.
    for (int64_t number = 1; number <= 1000; ++number) {
        bulk.SetSequenceNum(number);
        network.last().deliver(bulk);
    }
    client.Update();
    EXPECT_LT(received.size(), 50'000u);
    EXPECT_THAT(events, ElementsAre("leave"));
}

TEST_F(CNetClientTest, serverClockFollowsPongsAndNothingElse) {
    join();
    const DateTime serverTime = DateTime::fromUnixSeconds(2'000'000'100);
    // Sends a ping and answers it after the given time. The pong returns the ping's own sending
    // time, by which the client recognises it and measures the round trip.
    const auto answerPing = [&](int64_t milliseconds) {
        network.last().takeSent();
        client.SendPing();
        const DateTime sentTime = client.LastSendPingTime();
        network.advanceTime(TimeSpan::milliseconds(milliseconds));
        network.last().deliver(CMessage::FromProtocolData(CPong{serverTime, sentTime}));
    };
    answerPing(81);
    // The answer is taken to have travelled for half of the 81 milliseconds, 40.5, which is
    // rounded up to 41.
    EXPECT_EQ(client.ServerTime(), serverTime + TimeSpan::milliseconds(41));
    EXPECT_EQ(client.LastLatencyMs(), 81);

    network.utcNow = network.utcNow - TimeSpan::seconds(3600);  // somebody sets the device's clock back
    network.advanceTime(TimeSpan::seconds(1));
    // The server's time goes on from the last pong by the time that has passed, 41 + 1000
    // milliseconds, and does not follow the hour by which the device's clock was moved.
    EXPECT_EQ(client.ServerTime(), serverTime + TimeSpan::milliseconds(1041));

    // None of these is the sending time of an open ping, so such pongs may change neither the
    // server's time nor the latency.
    for (const DateTime forged : {DateTime{}, DateTime{DateTime::MaxTicks}, network.utcNow})
        network.last().deliver(CMessage::FromProtocolData(CPong{DateTime{1}, forged}));
    EXPECT_EQ(client.ServerTime(), serverTime + TimeSpan::milliseconds(1041));
    EXPECT_EQ(client.LastLatencyMs(), 81);
}

TEST(CSampling, leavesOutliersOutOfTheAverage) {
    struct {
        std::vector<int32_t> values;
        int32_t average, deviation;
    } cases[] = {{{}, 0, 0}, {{100, 100, 100, 1000}, 100, 389}, {{1, 2}, 1, 0}};
    // 100, 100, 100 and 1000 have the mean 325 and a deviation of 389.7, cut to 389. 1000 lies
    // further from the mean than that and is left out, so the average is 100. For 1 and 2 the
    // results 1.5 and 0.5 are cut to 1 and 0, and no values at all give zeros.
    for (const auto& [values, average, deviation] : cases) {
        CSampling sampling;
        for (const int32_t value : values) sampling.Regist(value);
        // Starts at -1, since 0 is an expected result and a deviation that was never written would
        // otherwise go unnoticed.
        int32_t stddev = -1;
        EXPECT_EQ(sampling.GetValue(stddev), average);
        EXPECT_EQ(stddev, deviation);
    }
    CSampling full;
    full.Regist(1'000'000);
    // Only the latest values are kept. A hundred more push the million out, otherwise the
    // deviation could not be 0.
    for (int i = 0; i < 100; ++i) full.Regist(5);
    int32_t stddev = 0;
    EXPECT_EQ(full.GetValue(stddev), 5);
    EXPECT_EQ(stddev, 0);
}

}  // namespace
}  // namespace archery
