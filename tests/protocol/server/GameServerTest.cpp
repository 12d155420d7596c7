/*
 * Starts the real server as its own process and plays against it through test clients: logins,
 * hunts, duels, midnight, wrong clocks, failing saves, kills, cut links and malformed bytes.
 * Handlers fill variables while a test pumps a client through waitUntil, step or ask, and the
 * checks read these variables afterwards. Start options simulate faults or move the server's
 * clock. Players survive from one server run to the next in one JSON file each, which is edited
 * here while the server is stopped, so that the two do not work on the same file at once.
 */
#include <algorithm>

#include "base/http/LocalHost.h"
#include "protocol/server/LocalServer.h"
#include "server/Account.h"
#include "server/Session.h"

namespace archery {

// Holds also when only the first message has arrived, because find returns the end for a missing
// id. Callers therefore wait for the second one before they ask.
static bool comesBefore(const std::vector<EProtocolID>& received, EProtocolID first, EProtocolID second) {
    return std::find(received.begin(), received.end(), first) < std::find(received.begin(), received.end(), second);
}

// Ends the background thread of the HttpService, which has sent the request to the resource check.
struct SingletonCleanup {
    ~SingletonCleanup() { destroySingletons(); }
};

TEST(GameServer, IsFoundThroughTheResourceCheck) {
    // Declared first and so destroyed last, after the network manager and the server.
    const SingletonCleanup cleanup;
    LocalServer server;
    GameSettings settings = LocalServer::settings();
    settings.resource_url = server.contentAddress() + "/CheckClient.aspx";
    CNetworkManager network;
    ASSERT_TRUE(network.Initialize(settings, ""));
    std::optional<CResultResourceServer> answer;
    network.CheckResourceServerHandler = [&](const auto& result) { answer = result; };
    network.CheckResourceServer(0);
    ASSERT_TRUE(pumpUntil([&] { return answer.has_value(); }));
    EXPECT_EQ(answer->ErrorCode, EResourceErrorCode::SUCCESS);
    EXPECT_EQ(answer->ServerURL, server.address());
}

TEST(GameServer, LogsNewAndKnownPlayersIn) {
    LocalServer server;
    int64_t pid = 0;
    std::string key;
    {
        // The block closes this client before the same player logs in again; two links at once are
        // tried at the end of the test.
        TestClient client(server.address());
        ASSERT_TRUE(client.waitForLogin());
        pid = client.login->PID;
        key = client.login->AccessKey;
        EXPECT_GT(pid, 0);
        EXPECT_GE(key.size(), 32u);
        EXPECT_GT(client.money->Coin, 0);
        ASSERT_FALSE(client.bows->BowInfos.empty());
        EXPECT_GT(client.bows->BowInfos[0]->StatInfo->DrawTime, 0);
        // The client must have its data by the time the login is confirmed, so these notices have
        // to come before the answer.
        for (const EProtocolID owned : {GS2CProtocol::NotifyBowInfos, GS2CProtocol::NotifyAnimalInfos})
            EXPECT_TRUE(comesBefore(client.received, owned, GS2CProtocol::LoginAck));
        EXPECT_EQ(client.faults, std::vector<std::string>{});
    }
    TestClient again(server.address(), pid, key);
    ASSERT_TRUE(again.waitForLogin());
    EXPECT_EQ(again.login->PID, pid);

    TestClient thief(server.address(), pid, std::string(32, '0'));
    ASSERT_TRUE(thief.waitForLogin());
    EXPECT_EQ(thief.login->ErrorCode, EErrorCode::COMMON_NOT_EXIST_PLAYER_WITH_PID_AND_ACCESS_KEY);
    EXPECT_EQ(thief.money, nullptr);

    TestClient elsewhere(server.address(), pid, key);
    ASSERT_TRUE(elsewhere.waitForLogin());
    // A second login of the same player pushes the earlier client out, which is rejected once and
    // leaves once.
    EXPECT_TRUE(again.waitUntil([&] { return again.rejects == 1 && again.leaves == 1; }));
    EXPECT_EQ(server.stop(SIGTERM), 0);
}

TEST(GameServer, SendsTheRewardsOfAHuntBeforeItsEnd) {
    LocalServer server;
    TestClient client(server.address());
    ASSERT_TRUE(client.waitForLogin());
    std::shared_ptr<CReadyToStartFieldReq> field;
    std::shared_ptr<CNotifyFieldEndInfo> end;
    client.network.ReadyToStartFieldReqEvent.add(nullptr, [&](const auto& ready) {
        field = ready;
        client.network.SendProtocol(CReadyToStartFieldAck{});
    });
    client.network.NotifyFieldEndInfoEvent.add(nullptr, [&](const auto& info) { end = info; });
    client.network.SendProtocol(CJoinStageReq{EGameMode::Solo, 0});
    ASSERT_TRUE(client.waitUntil([&] { return field != nullptr; }));
    client.waitUntil([] { return false; }, 1);  // time to draw the bow
    // The login has brought money and animals too. Without clearing, those earlier notices would
    // satisfy the order checks below.
    client.received.clear();
    client.network.SendProtocol(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, 300, 40});
    ASSERT_TRUE(client.waitUntil([&] { return end != nullptr; }));
    EXPECT_EQ(field->RandomValues.size(), 256u);
    EXPECT_EQ(field->FieldPlayerInfos[0]->PID, client.login->PID);
    EXPECT_GT(end->FieldResultInfos[0]->Score, 0);
    EXPECT_TRUE(comesBefore(client.received, GS2CProtocol::NotifyMoneyInfo, GS2CProtocol::NotifyFieldEndInfo));
    EXPECT_TRUE(comesBefore(client.received, GS2CProtocol::NotifyAnimalInfos, GS2CProtocol::NotifyFieldEndInfo));
}

TEST(GameServer, LetsTwoDuelUntilOneIsGone) {
    LocalServer server({"--first_stage", "2", "--drop_after", "5", "--resume_seconds", "10"});
    // The handlers capture this, so an object must stay where it was built. They are attached in
    // the constructor, before the test pumps the client, so a result that waits for a returning
    // player is not missed. Each pointer holds the latest notice of its kind.
    struct Duellist {
        explicit Duellist(const std::string& address, int64_t pid = 0, const std::string& key = {})
            : client(address, pid, key) {
            CNetworkManager& network = client.network;
            network.ReadyToStartFieldReqEvent.add(nullptr, [this](const auto& info) {
                field = info;
                client.network.SendProtocol(CReadyToStartFieldAck{});
            });
            network.NotifyFieldStartInfoEvent.add(nullptr, [this](const auto& info) { start = info; });
            network.NotifyOpponentHuntingRoundStartInfoEvent.add(nullptr, [this] { ++opponentRounds; });
            network.NotifyHuntingRoundEndInfoEvent.add(nullptr, [this](const auto& info) { round = info; });
            network.NotifyFieldEndInfoEvent.add(nullptr, [this](const auto& info) { end = info; });
        }
        TestClient client;
        std::shared_ptr<CReadyToStartFieldReq> field;
        std::shared_ptr<CNotifyFieldStartInfo> start;
        std::shared_ptr<CNotifyHuntingRoundEndInfo> round;
        std::shared_ptr<CNotifyFieldEndInfo> end;
        int opponentRounds = 0;
    };
    Duellist stays(server.address());
    auto goes = std::make_unique<Duellist>(server.address());
    // Serves both clients in one loop: stays is pumped by waitUntil, and goes is stepped inside
    // the condition before the result is computed. Without that step goes would not be pumped
    // while the test waits.
    const auto both = [&](auto condition, double seconds = 100) {
        return stays.client.waitUntil(
            [&] {
                goes->client.step();
                return condition(stays) && condition(*goes);
            },
            seconds);
    };
    ASSERT_TRUE(both([](Duellist& one) { return one.client.isComplete(); }));
    for (Duellist* one : {&stays, goes.get()}) one->client.network.SendProtocol(CJoinStageReq{EGameMode::Duel, 0});
    ASSERT_TRUE(both([](Duellist& one) { return one.start != nullptr; }));
    EXPECT_EQ(stays.field->FieldID, goes->field->FieldID);
    EXPECT_EQ(stays.field->RandomValues, goes->field->RandomValues);
    EXPECT_EQ(stays.start->EndTime, goes->start->EndTime);
    EXPECT_EQ(stays.start->TargetAnimalIDs, goes->start->TargetAnimalIDs);

    // Although connections are cut all the time, nothing is lost or sent twice. Each round uses one of three boosters.
    goes->client.network.SendProtocol(CToggleConsumableItemReq{1, true});
    for (int round = 1; round <= 3; ++round) {
        goes->client.network.SendProtocol(CStartHuntingRoundReq{goes->start->TargetAnimalIDs[0]});
        ASSERT_TRUE(both([&](Duellist&) { return stays.opponentRounds == round; }));
        both([](Duellist&) { return false; }, 1);  // time to draw the bow
        goes->client.network.SendProtocol(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, 200, 30});
        // The pointer keeps the last notice, so the number is compared to tell a new result from
        // the one before.
        ASSERT_TRUE(both([&](Duellist& one) { return one.round && one.round->HuntRound == round; }));
        EXPECT_EQ(stays.round->Score, goes->round->Score);
        EXPECT_EQ(stays.round->UsedConsumableItemIDs, std::vector<int32_t>{1});
        // Checked again after the round: a repeated notice would have raised the count.
        EXPECT_EQ(stays.opponentRounds, round);
        EXPECT_EQ(goes->opponentRounds, 0);
    }
    // Copied, because the next line destroys the client that holds them.
    const auto [pid, key] = std::pair(goes->client.login->PID, goes->client.login->AccessKey);
    // The test sends no CNotifyLeaveFieldInfo here; the server has to decide the duel from the
    // missing player.
    goes.reset();
    ASSERT_TRUE(stays.client.waitUntil([&] { return stays.end != nullptr; }));
    EXPECT_EQ(stays.end->FieldResultInfos[0]->fieldResultType, EFieldResultType::Win);
    EXPECT_TRUE(stays.end->FieldResultInfos[1]->IsLeft);

    // The first visit must bring the defeat that was settled in the player's absence, within 100
    // seconds; the second waits one second to see that it does not come again.
    for (const bool isNews : {true, false}) {
        Duellist returns(server.address(), pid, key);
        ASSERT_TRUE(returns.client.waitForLogin());
        EXPECT_EQ(returns.client.waitUntil([&] { return returns.end != nullptr; }, isNews ? 100 : 1), isNews);
        if (isNews) EXPECT_EQ(returns.end->FieldResultInfos[0]->fieldResultType, EFieldResultType::Lose);
        returns.client.waitUntil([] { return false; }, 1);  // time to tell the server that it has arrived
    }
}

TEST(GameServer, SendsNewQuestsAndGiftsAtMidnight) {
    // At 23:00:00 UTC, 82,800 seconds of the day are gone, which leaves 3,600. The server's clock
    // is then set 3,588 seconds ahead and starts at 23:59:48, so 12 seconds remain for the login.
    const int64_t untilMidnight = 86'400 - DateTime::utcNow().ticks / TimeSpan::TicksPerSecond % 86'400;
    LocalServer server({"--clock_ahead_seconds", std::to_string(untilMidnight - 12)});
    TestClient client(server.address());
    ASSERT_TRUE(client.waitForLogin());
    client.received.clear();
    const auto hasCome = [&](EProtocolID notice) { return std::ranges::count(client.received, notice) == 1; };
    EXPECT_TRUE(client.waitUntil([&] {
        return hasCome(GS2CProtocol::NotifyDailyQuestInfos) && hasCome(GS2CProtocol::NotifyDailyGiftInfos) &&
               hasCome(GS2CProtocol::NotifyDuelChestInfo);
    }));
}

// The clock may be wrong after an empty battery, for instance. Once it is right again, everything that belongs to a
// day, a season or an event is there again.
TEST(GameServer, PlayersLoseNothingWhenTheClockWasWrong) {
    LocalServer server;
    // Restarts the server with its clock shifted by the difference to the real time, negative for
    // the past. The shift is a start option, so a running server has to stop first.
    const auto at = [&](DateTime time) {
        server.stop(SIGTERM);
        server.start({"--clock_ahead_seconds", std::to_string((time - DateTime::utcNow()).wholeSeconds())});
    };
    const DateTime wednesday = DateTime::fromParts(2027, 3, 3, 12), nextMonday = DateTime::fromParts(2027, 3, 8, 12);
    at(wednesday);
    std::vector<std::pair<int64_t, std::string>> logins;
    for (int i = 0; i < 2; ++i) {  // the other one only appears again when the season is over
        TestClient client(server.address());
        ASSERT_TRUE(client.waitForLogin());
        logins.emplace_back(client.login->PID, client.login->AccessKey);
    }
    // Logs in at the given time and leaves again; what the server makes of that time ends up in
    // the player's file.
    const auto visit = [&](DateTime time, size_t player = 0) {
        at(time);
        TestClient client(server.address(), logins[player].first, logins[player].second);
        EXPECT_TRUE(client.waitForLogin());
        EXPECT_EQ(client.login->ErrorCode, EErrorCode::SUCCESS);
    };
    const auto file = [&](size_t player) {
        return server.players() / (std::to_string(logins[player].first) + ".json");
    };
    // Callers stop the server first, so that the file is complete. A missing file reads as an
    // empty object and gives a default account.
    const auto read = [&](size_t player) {
        Account account;
        fromJson(parseJson(readFile(file(player)).value_or("{}")), account);
        return account;
    };

    server.stop(SIGTERM);
    // Progress that a wrong day, season or event could wipe out. Player 1 gets 1,001 points
    // against 1,000 and must come out first later.
    for (const size_t player : {0, 1}) {
        Account account = read(player);
        account.State.Level.Level = 6;
        account.State.QuestPass.IsHaveProPass = true;
        account.State.QuestPass.QuestPoint = 7;
        account.State.DailyQuests.DailyQuestInfos[0]->ProgressCnt = 1;
        account.State.DailyGifts.RewardedSlot = 2;
        account.Season.WinPoint = 1'000 + static_cast<int32_t>(player);
        account.Season.AnimalScores["1001"] = 50'000;
        writeFile(file(player), formatJson(toJson(account)));
    }
    // The state to compare with is taken after this visit, so that what the server adds to the
    // edited account at login is part of it.
    visit(wednesday);
    server.stop(SIGTERM);
    Account before = read(0);
    ASSERT_EQ(before.Campaigns.size(), 3u);
    for (Campaign& campaign : before.Campaigns) {
        campaign.Info.EventQuestPoint = 9;
        campaign.Quests.EventQuestInfos[0]->ProgressValue = 1;
    }
    writeFile(file(0), formatJson(toJson(before)));

    // Turns what depends on dates into one text, so that a single comparison covers it. The two
    // gift fields are set to 0 in a copy and so do not count.
    const auto datedData = [](const Account& account) {
        const Progress& state = account.State;
        json::array parts{toJson(state.DailyQuests), toJson(state.DailyGifts), toJson(state.QuestPass)};
        SeasonRecord season = account.Season;
        season.ChampionshipGift = season.WinPointGift = 0;
        parts.push_back(toJson(season));
        for (const Campaign& campaign : account.Campaigns)
            parts.push_back(json::array{toJson(campaign.Info), toJson(campaign.Quests), campaign.IsClosed});
        return formatJson(parts);
    };
    const auto year = [](int32_t number) { return DateTime::fromParts(number, 8, 4, 12); };
    const DateTime back = wednesday + TimeSpan::seconds(30), later = wednesday + TimeSpan::seconds(40 * 86'400);
    // Jumps of years forward, then backward, into the next week, eight days back, and again and
    // again between two times about 40 days apart.
    const std::vector<DateTime> wrongTimes[] = {
        {year(2028), year(2029)},
        {year(2016), year(2011)},
        {nextMonday},
        {wednesday - TimeSpan::seconds(8 * 86'400)},
        {later, back, later, back, later, back, later, back, later, back, later}};
    for (const auto& wrong : wrongTimes) {
        // Each detour ends on the right day again, at 12:01, where the text must be the same as
        // before.
        for (const DateTime time : wrong) visit(time);
        visit(wednesday + TimeSpan::seconds(60));
        server.stop(SIGTERM);
        EXPECT_EQ(datedData(read(0)), datedData(before)) << "after " << wrong[0].text();
    }

    // Both players get the season's reward, and only once.
    for (const size_t player : {0, 1}) {
        visit(nextMonday, player);
        server.stop(SIGTERM);
        const Account account = read(player);
        // Player 0 was already at this Monday during the wrong times, so a count of 1 also shows
        // that the reward was not given twice.
        const auto isReward = [](const auto& gift) { return gift->GiftType == EGiftType::WinPointRankingReward; };
        EXPECT_EQ(std::ranges::count_if(account.State.Gifts.GiftInfos, isReward), 1);
        const auto gift = std::ranges::find_if(account.State.Gifts.GiftInfos, isReward);
        // Player 1 leads with 1,001 points and gets 0:1, player 0 gets 0:2. The comparison with
        // end keeps a missing gift from being dereferenced.
        if (gift != account.State.Gifts.GiftInfos.end()) EXPECT_EQ((*gift)->Comment, player == 1 ? "0:1" : "0:2");
        EXPECT_EQ(account.WinPointDivision, 2);
    }
}

TEST(GameServer, TellsWhenItCannotSave) {
    LocalServer server;
    TestClient client(server.address());
    ASSERT_TRUE(client.waitForLogin());
    const fs::path away = server.players().string() + ".away";
    // With the folder moved away and a plain file in its place, saving fails for the running
    // server.
    fs::rename(server.players(), away);
    writeFile(server.players(), "no folder");  // root could write to any folder

    // A missing answer becomes INVALID, which differs from the codes expected below.
    const auto login = [&](int64_t pid, const std::string& key) {
        TestClient one(server.address(), pid, key);
        return one.waitForLogin() ? one.login->ErrorCode : EErrorCode::INVALID;
    };
    client.network.SendProtocol(CChangeNickNameReq{"Robin"});
    EXPECT_TRUE(client.waitUntil([&] { return client.rejects == 1; }))
        << "a player whose data cannot be saved must be disconnected";
    EXPECT_EQ(login(client.login->PID, client.login->AccessKey), EErrorCode::DATABASE_ERROR);
    EXPECT_EQ(login(0, ""), EErrorCode::DATABASE_ERROR);

    // The same server process must recover as soon as the folder is back.
    fs::remove(server.players());
    fs::rename(away, server.players());
    EXPECT_EQ(login(client.login->PID, client.login->AccessKey), EErrorCode::SUCCESS);
}

TEST(GameServer, ForgetsNothingWhenItIsKilled) {
    LocalServer server;
    TestClient client(server.address());
    ASSERT_TRUE(client.waitForLogin());
    const auto named = client.ask(client.network.ChangeNickNameAckEvent, CChangeNickNameReq{"Robin"});
    ASSERT_TRUE(named);
    EXPECT_EQ(named->ErrorCode, EErrorCode::SUCCESS);
    // A killed process cannot save on its way out, so the new name has to be stored by the time
    // its answer arrives.
    EXPECT_EQ(server.stop(SIGKILL), -SIGKILL);
    server.start();

    // The session is gone with the server; the client is told and begins a new one.
    ASSERT_TRUE(client.waitUntil([&] { return client.leaves == 1; }));
    EXPECT_EQ(client.joins, 1);
    // Forgets the old name, so that the wait below ends only with the one the restarted server
    // sends.
    client.nickName = nullptr;
    client.network.Connect(server.address());
    ASSERT_TRUE(client.waitUntil([&] { return client.nickName != nullptr; }));
    EXPECT_EQ(client.nickName->NickName, "Robin");
}

TEST(GameServer, AnswersEachRequestOnceOverLostLinks) {
    LocalServer server({"--drop_after", "15", "--bulk", "1"});
    TestClient client(server.address());
    ASSERT_TRUE(client.waitForLogin());
    std::vector<EPushConfigLevel> asked, answered;
    client.network.ChangePushConfigAckEvent.add(nullptr,
                                                [&](const auto& ack) { answered.push_back(ack->PushConfigLevel); });
    for (int i = 0; i < 40; ++i) {
        asked.push_back(i % 3 == 0 ? EPushConfigLevel::PushOn : EPushConfigLevel::PushOff);
        client.network.SendProtocol(CChangePushConfigReq{asked.back()});
        // Waits until fewer than five requests are open: after the fifth, 0 + 5 > 5 is false until
        // one answer has come.
        client.waitUntil([&] { return answered.size() + 5 > asked.size(); });
    }
    ASSERT_TRUE(client.waitUntil([&] { return answered.size() >= asked.size(); }));
    EXPECT_EQ(answered, asked);
    // At least two times online show that the link really was cut, and one join shows that the
    // same session went on.
    EXPECT_GE(client.onlines, 2);
    EXPECT_EQ(client.joins, 1);
}

TEST(GameServer, FaultsCanBeSimulatedWithOptions) {
    LocalServer server({"--login_error", "22"});
    {
        TestClient refused(server.address());
        ASSERT_TRUE(refused.waitForLogin());
        EXPECT_EQ(refused.login->ErrorCode, EErrorCode::COMMON_GDPR_NEED_TO_CHECK_OVER_16_AGE);
    }
    server.stop(SIGTERM);
    server.start({"--reject_after", "2", "--late_ms", "300"});
    TestClient client(server.address());
    ASSERT_TRUE(client.waitForLogin());
    client.network.SendProtocol(CChangePushConfigReq{EPushConfigLevel::PushOff});
    EXPECT_TRUE(client.waitUntil([&] { return client.rejects == 1; }));
}

// ---- what no honest client sends

TEST(Session, LimitsWhatItKeepsForClientsThatAcknowledgeNothing) {
    Session session(EPeerID{1}, "", {}, false);
    // Ten answers of 100,000 characters may wait unacknowledged; the eleventh is too much. The
    // exception is expected from flush, not from send.
    for (int i = 0; i < 10; ++i) session.send(CChangeNickNameAck{EErrorCode::SUCCESS, std::string(100'000, 'x')});
    session.flush();
    session.send(CChangeNickNameAck{EErrorCode::SUCCESS, std::string(100'000, 'x')});
    EXPECT_THROW(session.flush(), std::runtime_error);
}

TEST(GameServer, DisconnectsHostileClientsAndServesTheOthers) {
    LocalServer server({"--bulk", "1"}), plainServer;
    TestClient honest(server.address());
    ASSERT_TRUE(honest.waitForLogin());

    // Builds a raw frame: 8 bytes of sequence number, 4 of id, 1 of option and 4 of length, 17 in
    // all, then the payload. A negative length stands for the payload's real size; another value
    // is written as it is.
    const auto frame = [](int64_t number, int32_t id, uint8_t option, Bytes payload, int32_t length = -1) {
        Bytes bytes(17);
        if (length < 0) length = static_cast<int32_t>(payload.size());
        std::memcpy(&bytes[0], &number, 8);
        std::memcpy(&bytes[8], &id, 4);
        bytes[12] = option;
        std::memcpy(&bytes[13], &length, 4);
        bytes.insert(bytes.end(), payload.begin(), payload.end());
        return bytes;
    };
    // A proper opening with a public key, so that the server gets as far as the frames that follow
    // it.
    const Bytes greeting = [] {
        const GameSettings settings = LocalServer::settings();
        CCryptographicKey key({settings.dh_prime, settings.dh_generator});
        return CMessage::FromProtocolData(
                   C2SSystemProtocolData::CAuthReq{EPeerID::None, "", key.PublicKey(), key.KeySize()})
            .ToArray();
    }();
    const Bytes bomb = {0xFF, 0xFF, 0xFF, 0x7F, 1, 0, 0, 0, 0};
    const auto bulkOf = [&](size_t count, int32_t id) {
        const CPData_NotifyMessages bulk{std::vector(count, frame(0, id, 4, {}))};
        return frame(1, 1'000'000, 0, CBinaryConverter::Serialize(bulk));
    };
    // The first four cases already fail at the opening. The others begin with a proper greeting,
    // so it is what follows that gets the client disconnected.
    const std::pair<const char*, std::vector<Bytes>> cases[] = {
        {"no greeting", {frame(1, 10001, 4, {})}},
        {"half a frame", {{1, 2, 3}}},
        {"greeting without a key", {frame(INT64_MIN, 100, 0, {0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 2, 0, 0, 0})}},
        {"greeting with endless lists",
         {frame(INT64_MIN, 100, 0, {0, 0, 0, 0, 0, 0, 0, 0, 0, 0xFF, 0xFF, 0xFF, 0x7F})}},
        {"an unknown message", {greeting, frame(1, 77'777, 4, {})}},
        {"a server's message", {greeting, frame(1, 20'000, 4, {})}},
        {"an unencrypted login", {greeting, frame(1, 10'000, 0, {0, 1})}},
        {"an empty login", {greeting, frame(1, 10'000, 4, {})}},
        {"a decompression bomb", {greeting, frame(1, 1'000'000, 2, bomb)}},
        {"system messages in a bulk", {greeting, bulkOf(1, 203)}},
        {"endless requests in a bulk", {greeting, bulkOf(MostInBulk + 1, 10'005)}},
        {"a sequence number far ahead", {greeting, frame(1'000'000'000, 10'001, 4, {})}},
        {"a second greeting", {greeting, greeting}},
        {"more than a message may hold", {greeting, Bytes(100'000)}},
    };
    // The bytes go out through bare sockets, since a network manager builds its own frames.
    NetworkThread network(LocalServer::settings().ca_file);
    const auto isRefused = [&](const std::string& address, const std::vector<Bytes>& frames) {
        // The callbacks may run on the network thread, hence the atomics. The socket is declared
        // after them and so lets go of its callbacks before they are gone.
        std::atomic<bool> isOpen = false, isClosed = false;
        const auto socket = network.CreateSocket(
            address, {[&] { isOpen = true; }, [](Bytes) {}, [&](const std::string&) { isClosed = true; }});
        socket->Open();
        // Waiting on the honest client keeps it pumped meanwhile, so it stays connected and would
        // notice trouble.
        honest.waitUntil([&] { return isOpen.load(); });
        for (const Bytes& bytes : frames) socket->Send(std::make_shared<Bytes>(bytes));
        // A server that was not reached at all does not count as a refusal: the link must have
        // opened and then closed.
        return honest.waitUntil([&] { return isClosed.load(); }) && isOpen;
    };
    for (const auto& [name, frames] : cases) EXPECT_TRUE(isRefused(server.address(), frames)) << name;
    EXPECT_TRUE(isRefused(plainServer.address(), {greeting, bulkOf(2, 10'005)})) << "a bulk where none is agreed";
    EXPECT_TRUE(server.isRunning());
    EXPECT_TRUE(honest.ask(honest.network.ChangePushConfigAckEvent, CChangePushConfigReq{EPushConfigLevel::PushOff}));
    EXPECT_EQ(honest.offlines, 0);
}

}  // namespace archery
