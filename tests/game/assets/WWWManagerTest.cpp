/*
 * Queues downloads from a local host and logs each delivery as its key, a failure mark and the
 * picture's width. Downloads run one after another in the order of the calls, so the log shows
 * both the order and whether a failed or stopped one lets the next proceed.
 */
#include "assets/WWWManager.h"
#include "game/assets/ContentUpdate.h"

using namespace archery;

namespace {

class WWWManagerTest : public ContentUpdateTest {
protected:
    void load(const std::string& name, WWWManager::DownLoadTypes type = WWWManager::DownLoadTypes::Texture) {
        downloads.LoadWWWAsync(type, local.address("/" + name), [&](const WWWManager::WWWObject& download) {
            const std::string size = download.Texture ? std::to_string(download.Texture->width()) : "none";
            log.push_back(download.privateKey + (WWWManager::IsSuccessWWWObject(download) ? " " : " failed ") + size);
        });
    }

    WWWManager& downloads = *WWWManager::Instance();
    std::vector<std::string> log;
};

TEST_F(WWWManagerTest, DeliversInOrderEvenIfSomeDownloadsFail) {
    writePng(local.served("a.png"), Image(3, 2));
    writePng(local.served("large.png"), Image(600, 300));
    writeFile(local.served("b.png"), "no picture");
    setFault({"/dead", EHostFault::Silent});
    load("dead");
    EXPECT_TRUE(framesUntil([&] { return log.size() == 1; }));
    mendHost();
    // The query is not part of the key: "a.png?size=1" is logged as "a.png".
    for (const char* name : {"a.png?size=1", "b.png", "missing", "large.png"}) load(name);
    // As None the same bytes count as a success, because no picture is made from them.
    load("b.png", WWWManager::DownLoadTypes::None);
    EXPECT_TRUE(framesUntil([&] { return log.size() == 6; }));
    // large.png is 600 wide but arrives at 150, a quarter, while the picture of width 3 keeps its
    // size.
    EXPECT_EQ(log, (std::vector<std::string>{"dead failed none", "a.png 3", "b.png failed none", "missing failed none",
                                             "large.png 150", "b.png none"}));
}

TEST_F(WWWManagerTest, OneAtATimeAndNothingAfterAStop) {
    local.host.setFaults({{"/dead", EHostFault::Silent, 0, 1}});  // the first download hangs until StopWWW
    writePng(local.served("a.png"), Image(3, 2));
    for (const char* name : {"dead", "dead", "dead", "a.png"}) load(name);
    EXPECT_TRUE(framesUntil([&] { return local.host.requestCount() == 1; }));
    for (int i = 0; i < 5; ++i) world.frame(0.01);
    EXPECT_EQ(local.host.requestCount(), 1);
    downloads.StopWWW("dead");
    EXPECT_TRUE(framesUntil([&] { return log.size() == 2; }));
    // Three requests for "dead" leave a single entry, and a.png, which waited behind them, still
    // arrives.
    EXPECT_EQ(log, (std::vector<std::string>{"dead failed none", "a.png 3"}));

    load("a.png");
    downloads.StopAllLoadWWW();
    // A second stop, with nothing left to end, must not keep later loads from arriving.
    downloads.StopAllLoadWWW();
    load("a.png?2");
    EXPECT_TRUE(framesUntil([&] { return log.size() == 3; }));
}

}  // namespace
