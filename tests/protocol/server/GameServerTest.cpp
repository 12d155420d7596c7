#include "protocol/server/LocalServer.h"

namespace archery {

TEST(GameServer, LogsNewAndKnownPlayersIn) {
    LocalServer server;
    int64_t pid = 0;
    std::string key;
    {
        TestClient client(server.address());
        ASSERT_TRUE(client.waitForLogin());
        pid = client.login->PID;
        key = client.login->AccessKey;
        EXPECT_GT(pid, 0);
        EXPECT_GE(key.size(), 32u);
        EXPECT_GT(client.money->Coin, 0);
    }
    TestClient again(server.address(), pid, key);
    ASSERT_TRUE(again.waitForLogin());
    EXPECT_EQ(again.login->PID, pid);

    TestClient thief(server.address(), pid, std::string(32, '0'));
    ASSERT_TRUE(thief.waitForLogin());
    EXPECT_EQ(thief.login->ErrorCode, EErrorCode::COMMON_NOT_EXIST_PLAYER_WITH_PID_AND_ACCESS_KEY);
    EXPECT_EQ(thief.money, nullptr);
}

}  // namespace archery
