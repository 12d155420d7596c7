#pragma once

// The real server program in a process of its own, with the game's own content, and clients that talk to it through the
// real engine. Everything goes over TLS.

#include <gtest/gtest.h>
#include <signal.h>

#include <filesystem>

#include "base/PackedTables.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"

namespace archery {

class LocalServer {
public:
    using Arguments = std::vector<std::string>;  // "--late_ms", "100"

    explicit LocalServer(const Arguments& arguments = {});
    ~LocalServer();

    void start(const Arguments& arguments = {});  // later starts keep the port and the players
    int stop(int signal);                         // returns the exit code, or minus the signal that ended it
    bool isRunning() const;

    const std::string& address() const { return m_address; }
    const std::string& contentAddress() const { return m_contentAddress; }
    fs::path players() const { return m_folder / "players"; }
    static GameSettings settings();  // a client's

private:
    fs::path m_folder;
    std::string m_address;
    std::string m_contentAddress;
    int m_process = 0;
};

// One player's client. It logs in as soon as it is connected and records what the server sends.
class TestClient : public Tracked {
public:
    explicit TestClient(const std::string& address, int64_t pid = 0, std::string accessKey = {});
    ~TestClient() override { network.Close(true); }

    // Keeps updating the client until the condition holds. Returns false after the time limit.
    template <class Condition>
    bool waitUntil(Condition condition, double seconds = 100) {
        const TimeSpan end = now() + TimeSpan::seconds(seconds);
        while (!condition()) {
            if (now() > end) return false;
            step();
        }
        return true;
    }
    void step();  // updates the client once
    bool waitForLogin() {
        return waitUntil([&] { return login && (login->ErrorCode != EErrorCode::SUCCESS || isComplete()); });
    }
    bool isComplete() const;  // all messages of the login have arrived

    // Sends a request and waits for its answer.
    template <class Answer, class Request>
    std::shared_ptr<Answer> ask(MessageEvent<Answer>& event, const Request& request) {
        std::shared_ptr<Answer> answer;
        event.add(this, "ask", [&](const std::shared_ptr<Answer>& given) { answer = given; });
        network.SendProtocol(request);
        waitUntil([&] { return answer != nullptr; });
        event.remove(this, "ask");
        return answer;
    }

    CNetworkManager network;
    std::shared_ptr<CLoginAck> login;
    std::shared_ptr<CNotifyMoneyInfo> money;
    std::shared_ptr<CNotifyBowInfos> bows;
    std::shared_ptr<CNotifyNickNameInfo> nickName;
    std::vector<EProtocolID> received;  // in order
    std::vector<std::string> faults;
    int joins = 0, leaves = 0, rejects = 0, offlines = 0, onlines = 0;

private:
    static TimeSpan now();
};

}  // namespace archery
