#pragma once

// The server's rules with the game's own tables, without a network: time passes as the test says.

#include "protocol/server/LocalServer.h"
#include "server/Rules.h"

namespace archery {

struct RulesPlayer {
    Account& account;
    const PlayerStore& players;
    DateTime& now;
    std::mt19937& random;
    Matches& matches;
    std::optional<Hunt> hunt = {};
    size_t told = 0;  // number of messages sent after the last call

    Visit visit() { return {account, hunt, players, CReferenceManager::Instance(), now, random, matches, {}}; }
    template <class Action>
    void act(Action action) {
        Visit turn = visit();
        action(turn);
        told = turn.later.size();
    }
    template <class Request>
    auto ask(const Request& request) {
        if constexpr (std::is_void_v<decltype(answer(std::declval<Visit&>(), request))>) {
            act([&](Visit& turn) { answer(turn, request); });
        } else {
            decltype(answer(std::declval<Visit&>(), request)) result;
            act([&](Visit& turn) {
                try {
                    result = answer(turn, request);
                } catch (const Denied& denied) {
                    result.ErrorCode = denied.code;
                }
            });
            return result;
        }
    }
};

class RulesTest : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(CReferenceManager::Instance().Load(readFile(packedTables()).value_or(""),
                                                       LocalServer::settings().table_password));
    }
    void TearDown() override {
        destroySingletons();
        fs::remove_all(folder);
    }
    void pass(double seconds) { now = now + TimeSpan::seconds(seconds); }
    RulesPlayer newPlayer() { return {*players.create(), players, now, random, matches}; }

    const fs::path folder = fs::temp_directory_path() / ("players" + std::to_string(getpid()));
    PlayerStore players{folder, 10};
    DateTime now = DateTime::fromParts(2026, 3, 1, 12);
    std::mt19937 random{7};
    Matches matches;
};

}  // namespace archery
