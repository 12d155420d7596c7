/*
 * Runs a client's network manager against a scripted server in the same process and checks which
 * events it raises, which messages it skips and where it agrees to move. The fixture waits for the
 * client's login request before a test body starts, so that there is a session to send into. Tests
 * queue records there and then pump the client until a value filled by its handlers shows that
 * they have arrived. The last two tests need no connection and try settings and addresses on a
 * bare manager.
 */
#include "net/game/CNetworkManager.h"
#include "net/game/QuestInfos.h"
#include "protocol/server/LocalServer.h"
#include "protocol/server/ScriptedServer.h"

namespace archery {

class CNetworkManagerTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(client.waitUntil([&] { return !server.logins().empty(); }));
    }
    template <class Record>
    void send(const Record& record) {
        // The record is copied into the callback, which therefore does not depend on the caller's
        // temporary.
        server.withSession([record](Session& session) { session.send(record); });
    }

    // The server comes first because the client's initializer asks for its address, and it is
    // destroyed last.
    ScriptedServer server{LocalServer::settings()};
    TestClient client{server.address()};
};

TEST_F(CNetworkManagerTest, RaisesOneEventForEveryMessage) {
    std::vector<EProtocolID> sent;
// Each expansion notes the id before sending, so sent holds the ids in sending order and the
// comparison below also finds duplicates and swaps.
#define SEND(id, name)               \
    sent.push_back(EProtocolID{id}); \
    send(C##name{});
#define SEND_BARE(id, name)          \
    sent.push_back(EProtocolID{id}); \
    send(EProtocolID{id});
#define NOTHING(id, name)
    SERVER_MESSAGES(SEND, SEND, SEND_BARE, NOTHING)
#undef SEND
#undef SEND_BARE
#undef NOTHING
    ASSERT_TRUE(client.waitUntil([&] { return client.received.size() >= sent.size(); }));
    EXPECT_EQ(client.received, sent);
    EXPECT_EQ(client.faults, std::vector<std::string>{});
}

TEST_F(CNetworkManagerTest, InvalidMessagesAreSkipped) {
    send(EProtocolID{20082});                  // a clan notice
    send(GS2CProtocol::NotifyMoneyInfo);       // without its record
    server.withSession([](Session& session) {  // an unencrypted login answer
        CMessage open(CMessage::FromProtocolData(CNotifyMoneyInfo{}));
        Bytes frame = open.ToArray();
        const auto id = static_cast<int32_t>(GS2CProtocol::LoginAck);
        // The id follows the frame's 8-byte sequence number. Overwriting it turns an unencrypted
        // money notice into a login answer, which goes out inside a bulk.
        std::memcpy(frame.data() + 8, &id, sizeof id);
        session.send(CPData_NotifyMessages{{frame}});
    });
    client.network.NotifyPushConfigInfoEvent.add(nullptr, [](const auto&) { throw std::runtime_error("a listener"); });
    send(CNotifyPushConfigInfo{});
    // Sent last: its arrival shows that the four bad cases before it, one of them a throwing
    // listener, did not stop later messages.
    send(CNotifyMoneyInfo{7});
    ASSERT_TRUE(client.waitUntil([&] { return client.money != nullptr; }));
    EXPECT_EQ(client.money->Coin, 7);
    EXPECT_EQ(client.login, nullptr);
    ASSERT_EQ(client.faults.size(), 4u);
    EXPECT_EQ(client.faults[0], "Invalid Protocol : 20082");
    EXPECT_EQ(client.faults[3], "An occurred exception: a listener");
}

TEST_F(CNetworkManagerTest, MovesOnlyToServersThatItKnows) {
    int answers = 0, refusals = 0, moves = 0;
    client.network.JoinStageAckEvent.add(nullptr, [&](const auto& ack) {
        ++answers;
        refusals += ack->ErrorCode != EErrorCode::SUCCESS;
    });
    client.network.ChangeServerHandler = [&] { ++moves; };

    // These report success but name a longer host that starts with localhost, a foreign host,
    // another scheme and no scheme. The listener must see an error instead.
    for (const char* stranger :
         {"wss://localhost.example.org/", "ws://example.org/", "https://localhost/", "localhost"})
        send(CJoinStageAck{EErrorCode::SUCCESS, EGameMode::Duel, stranger});
    ASSERT_TRUE(client.waitUntil([&] { return refusals == 4; })) << "a refused move must be answered with an error";
    send(CJoinStageAck{EErrorCode::INVALID, EGameMode::Duel, server.address()});
    send(CJoinStageAck{EErrorCode::SUCCESS, EGameMode::Duel, ""});
    ASSERT_TRUE(client.waitUntil([&] { return answers == 6; }));
    EXPECT_EQ(client.faults.size(), 4u);
    EXPECT_EQ(client.leaves, 0);

    ScriptedServer other(LocalServer::settings());
    // An accepted move is not passed on to the listener: answers stays at 6, four refusals plus
    // the two answers above.
    send(CJoinStageAck{EErrorCode::SUCCESS, EGameMode::Duel, other.address()});
    ASSERT_TRUE(client.waitUntil([&] { return !other.logins().empty(); }));
    EXPECT_EQ(other.logins()[0].ServerChangeReason, EServerChangeReason::GlobalMatching);
    EXPECT_EQ(moves, 1);
    EXPECT_EQ(client.leaves, 1);
    EXPECT_EQ(answers, 6);
    // Even a refusing login answer ends the move and resets its reason.
    other.withSession([](Session& session) { session.send(CLoginAck{EErrorCode::INVALID}); });
    ASSERT_TRUE(client.waitUntil([&] { return client.login != nullptr; }));
    EXPECT_EQ(client.network.ServerChangeReason(), EServerChangeReason::None);
}

TEST(CNetworkManager, NamesWhatIsWrongWithTheSettings) {
    const auto failure = [](auto change) {
        GameSettings settings = LocalServer::settings();
        change(settings);
        std::string told;
        CNetworkManager network;
        network.ExceptionHandler = [&](const std::exception& error) { told = error.what(); };
        EXPECT_FALSE(network.Initialize(settings, ""));
        return told;
    };
    EXPECT_EQ(failure([](GameSettings& settings) { settings.resource_url.clear(); }), "Invalid resourceServerURL");
    EXPECT_EQ(failure([](GameSettings& settings) { settings.store_type = 3; }), "Invalid StoreType - Steam");
    EXPECT_NE(failure([](GameSettings& settings) { settings.dh_prime = "15"; }), "");
}

TEST(CNetworkManager, AllowsTheServersInTheSettingsAndNoOthers) {
    GameSettings settings = LocalServer::settings();
    // Case does not matter and subdomains count, but the match must begin at a dot:
    // display.example ends in play.example and is still refused.
    settings.allowed_hosts = {"Play.Example"};
    CNetworkManager network;
    ASSERT_TRUE(network.Initialize(settings, ""));
    EXPECT_TRUE(network.IsAllowedServer("wss://play.example:4433/"));
    EXPECT_TRUE(network.IsAllowedServer("wss://EU.play.example/"));
    for (const char* other : {"wss://display.example/", "wss://play.example.org/", "ws://play.example/"})
        EXPECT_FALSE(network.IsAllowedServer(other)) << other;
}

}  // namespace archery
