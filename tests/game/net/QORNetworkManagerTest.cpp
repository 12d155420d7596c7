/*
 * Runs the real client against a real server in one process. The server has its own thread, while
 * the test plays frames until the client has its answer. Both sides get the same settings, with a
 * fresh data folder for each test, so a player can only come back from what this server has
 * stored.
 */
#include <thread>

#include "../data/account/AccountFixture.h"
#include "net/calls/QORNetworkManager.h"
#include "server/GameServer.h"

using namespace archery;

namespace {

// The local game server on a thread of its own.
class ServerThread {
public:
    // The thread is declared last, so it starts when the server is complete.
    explicit ServerThread(ServerSettings settings)
        : m_server(m_io, nullptr, settings), m_thread([this] { m_io.run(); }) {}
    ~ServerThread() {
        // Stopping comes first: while the server waits for connections, run() does not return and
        // join() would hang.
        m_io.stop();
        m_thread.join();
    }
    std::string address() const { return m_server.address(); }

private:
    boost::asio::io_context m_io{1};
    GameServer m_server;
    std::thread m_thread;
};

class ServerCalls : public AccountFixture {
protected:
    ServerCalls() {
        // mkdtemp writes the folder's name over the X characters, so it needs a string it may
        // change.
        std::string pattern = (fs::temp_directory_path() / "players.XXXXXX").string();
        server.data_dir = mkdtemp(pattern.data());
        server.resource_url = "https://localhost/CheckClient.aspx";
        server.dh_prime = "DC1DDB0D9D16ED68EDA6A8E0B5C9F2E26ECB72ABE8A605F27E167EE472CC0747";
        server.dh_generator = "2";
        QORNetworkManager::Settings = server;
    }
    ~ServerCalls() override { fs::remove_all(server.data_dir); }

    template <class Condition>
    bool playUntil(Condition condition) {
        // Gives up after 5000 frames, which is 80 seconds of game time and at least 10 real
        // seconds. The sleep leaves the server time to answer.
        for (int frame = 0; frame < 5000 && !condition(); ++frame) {
            world.frame(0.016);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        return condition();
    }
    bool login(const ServerThread& running) {
        return QORNetworkManager::Instance()->SendConnect(running.address()) &&
               playUntil([this] { return account().IsLoggedIn(); });
    }

    ServerSettings server;
};

TEST_F(ServerCalls, ANewPlayerLogsInAndComesBackAsTheSame) {
    const ServerThread running(server);
    ASSERT_TRUE(login(running));
    const int64_t pid = account().PID();
    EXPECT_GT(pid, 0);
    EXPECT_GT(account().Coin(), 0);
    EXPECT_EQ(account().Level(), 1);
    EXPECT_EQ(account().CountryCode(), "US");
    const auto bow = account().GetEquippedBow(account().CurrCountryID());
    ASSERT_TRUE(bow);
    EXPECT_EQ(bow->GetMinDamage(), 90);

    // The server keeps running, so the second login must find the stored player.
    account().Logout();
    EXPECT_FALSE(account().IsLoggedIn());
    ASSERT_TRUE(login(running));
    EXPECT_EQ(account().PID(), pid);
}

TEST_F(ServerCalls, ContactsOnlyAddressesThatAreSafe) {
    // No frame is played and no server runs: the refusal must come from the call itself.
    for (const char* address : {"", "nonsense", "ws://example.com/", "file:///etc/passwd"})
        EXPECT_FALSE(QORNetworkManager::Instance()->SendConnect(address)) << address;
}

}  // namespace
