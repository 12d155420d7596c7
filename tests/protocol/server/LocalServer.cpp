/*
 * Starts the server program as a child process with its own folder and port, and drives a client
 * engine against it. The child prints one line with the word ready and two addresses; start()
 * blocks until that line has come, so clients can connect as soon as it returns. stop() waits for
 * the child's end, after which start() may run again with the same folder and port. A TestClient
 * makes progress when step() is called, and its handlers then fill the public fields that tests
 * wait for.
 */
#include "protocol/server/LocalServer.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdlib>
#include <random>
#include <set>
#include <sstream>
#include <thread>

extern char** environ;

namespace archery {

GameSettings LocalServer::settings() {
    GameSettings settings;
    loadSettings(settings, testKeys() / "settings.json");
    return settings;
}

// Returns a port below the range from which the system assigns ports, so that no other test gets it while the server
// restarts.
static std::string freePort() {
    using boost::asio::ip::tcp;
    static auto port = static_cast<uint16_t>(10'000 + std::random_device()() % 9'000);
    boost::asio::io_context io;
    tcp::acceptor acceptor(io, tcp::v4());
    boost::system::error_code taken;
    // The acceptor closes on return, which frees the port for the server. The counter is static
    // and rises with each attempt, so two calls give different ports: a start value of 12000 tries
    // 12001 first, then 12002.
    do acceptor.bind({boost::asio::ip::address_v4::loopback(), ++port}, taken);
    while (taken);
    return std::to_string(port);
}

LocalServer::LocalServer(const Arguments& arguments) {
    std::string pattern = (fs::temp_directory_path() / "huntserver.XXXXXX").string();
    // mkdtemp replaces the six X in place, so it needs a writable string.
    m_folder = mkdtemp(pattern.data());
    start(arguments);
}

LocalServer::~LocalServer() {
    // The server must have ended before its folder is removed, or it could still write there.
    stop(SIGTERM);
    fs::remove_all(m_folder);
}

void LocalServer::start(const Arguments& arguments) {
    // A later start cuts the old port out of the address, without the one character that follows
    // it: with 24 characters and the last colon at index 17, the port has 24 - 17 - 2 = 5 digits.
    const std::string port =
        m_address.empty() ? freePort()
                          : m_address.substr(m_address.rfind(':') + 1, m_address.size() - m_address.rfind(':') - 2);
    Arguments line = {BINARY_DIR "/huntserver",
                      "--settings",
                      testKeys() / "server.json",
                      "--data_dir",
                      m_folder,
                      "--table_archive",
                      packedTables(),
                      "--game_port",
                      port,
                      "--resource_url",
                      "https://localhost:" + freePort() + "/CheckClient.aspx"};
    line.insert(line.end(), arguments.begin(), arguments.end());
    std::vector<char*> words;
    // The pointers lead into the strings of the list, which must not change until the process is
    // started.
    for (std::string& word : line) words.push_back(word.data());
    words.push_back(nullptr);

    int output[2];
    ASSERT_EQ(pipe2(output, O_CLOEXEC), 0);
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    // The copy on standard output survives the exec, while O_CLOEXEC closes the pipe's own two
    // ends in the child.
    posix_spawn_file_actions_adddup2(&actions, output[1], STDOUT_FILENO);
    ASSERT_EQ(posix_spawn(&m_process, words[0], &actions, nullptr, words.data(), environ), 0);
    posix_spawn_file_actions_destroy(&actions);
    // Once the parent's write end is closed, read returns 0 if the server ends without a line.
    // Otherwise the loop below would wait forever.
    close(output[1]);
    std::string said;
    for (char letter; read(output[0], &letter, 1) == 1 && letter != '\n';) said += letter;
    close(output[0]);
    std::istringstream answer(said);
    std::string ready;
    answer >> ready >> m_address >> m_contentAddress;
    ASSERT_EQ(ready, "ready");
}

int LocalServer::stop(int signal) {
    // Sending a signal to process 0 would hit the whole process group of the test.
    if (m_process == 0) return 0;
    kill(m_process, signal);
    int status = 0;
    // Clearing the process makes a second stop, such as the destructor's, return at once.
    waitpid(std::exchange(m_process, 0), &status, 0);
    return WIFSIGNALED(status) ? -WTERMSIG(status) : WEXITSTATUS(status);
}

bool LocalServer::isRunning() const {
    return m_process != 0 && waitpid(m_process, nullptr, WNOHANG) == 0;
}

TestClient::TestClient(const std::string& address, int64_t pid, std::string accessKey) {
    network.ExceptionHandler = [this](const std::exception& error) { faults.push_back(error.what()); };
    // After a reconnect, the client logs in with the ID and key of the last answer, so it comes
    // back as the same player.
    network.JoinServerHandler = [this, pid, accessKey] {
        ++joins;
        CLoginInfo info;
        info.PID = login ? login->PID : pid;
        info.AccessKey = login ? login->AccessKey : accessKey;
        network.Login(info);
    };
    network.LeaveServerHandler = [this] { ++leaves; };
    network.RejectServerHandler = [this] { ++rejects; };
    network.OfflineServerHandler = [this] { ++offlines; };
    network.OnlineServerHandler = [this] { ++onlines; };
    network.LoginAckEvent.add(this, [this](const auto& ack) { login = ack; });
    network.NotifyMoneyInfoEvent.add(this, [this](const auto& info) { money = info; });
    network.NotifyBowInfosEvent.add(this, [this](const auto& info) { bows = info; });
    network.NotifyNickNameInfoEvent.add(this, [this](const auto& info) { nickName = info; });
#define NOTE(id, name) \
    network.name##Event.add(this, "note", [this](const auto&...) { received.push_back(EProtocolID{id}); });
#define NOTHING(id, name)
    SERVER_MESSAGES(NOTE, NOTE, NOTE, NOTHING)
#undef NOTE
#undef NOTHING
    EXPECT_TRUE(network.Initialize(LocalServer::settings(), "")) << faults.back();
    network.Connect(address);
}

bool TestClient::isComplete() const {
    // Order and repetitions do not matter, since each received ID is just taken out of the set.
    // Nothing here clears the received list, so the result stays true after a reconnect.
    std::set<int> missing = {20074, 20001, 20002, 20052, 20053, 20008, 20009,
                             20063, 20025, 20034, 20044, 20043, 20045, 20058};
    for (const EProtocolID id : received) missing.erase(static_cast<int>(id));
    return missing.empty();
}

TimeSpan TestClient::now() {
    return TimeSpan::milliseconds(
        std::chrono::duration_cast<std::chrono::milliseconds>(std::chrono::steady_clock::now().time_since_epoch())
            .count());
}

void TestClient::step() {
    mainThread::runPosted();
    network.Update();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

}  // namespace archery
