/*
 * Runs request handlers directly on in-memory state, with no network. The fixture owns the store,
 * clock, random generator and match queue; each RulesPlayer borrows them by reference, so players
 * in one test share them and must not outlive the fixture. A request passes through ask, which
 * builds a fresh context and calls the matching answer overload.
 */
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
    MatchQueue& matchQueue;
    std::optional<Hunt> hunt = {};
    size_t sentCount = 0;  // number of messages sent after the last call

    Context makeContext() {
        return {account, hunt, players, CReferenceManager::Instance(), now, random, matchQueue, {}};
    }
    template <class Action>
    void withContext(Action action) {
        Context context = makeContext();
        action(context);
        sentCount = context.queuedMessages.size();
    }
    template <class Request>
    auto ask(const Request& request) {
        // Handlers returning nothing have no ErrorCode to fill, so here Denied reaches the test
        // and sentCount keeps its previous value.
        if constexpr (std::is_void_v<decltype(answer(std::declval<Context&>(), request))>) {
            withContext([&](Context& context) { answer(context, request); });
        } else {
            decltype(answer(std::declval<Context&>(), request)) result;
            withContext([&](Context& context) {
                // Catching inside the lambda lets withContext still update sentCount after a
                // refusal.
                try {
                    result = answer(context, request);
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
    // Players already created see the new time too, since they refer to this clock.
    void advanceTime(double seconds) { now = now + TimeSpan::seconds(seconds); }
    RulesPlayer newPlayer() { return {*players.create(), players, now, random, matchQueue}; }

    const fs::path folder = fs::temp_directory_path() / ("players" + std::to_string(getpid()));
    // Must stay declared after folder, which initialises it.
    PlayerStore players{folder, 10};
    DateTime now = DateTime::fromParts(2026, 3, 1, 12);
    std::mt19937 random{7};
    MatchQueue matchQueue;
};

}  // namespace archery
