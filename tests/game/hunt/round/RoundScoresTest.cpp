/*
 * Feeds made-up round-end messages and lure choices straight into the class under test, which the
 * fixture itself derives from. The account is saved as player 7, so messages with that id count
 * for the own side and those of player 8 for the other. Both sides are then read back through the
 * getters, where true asks for the own one.
 */
#include "game/player/account/AccountFixture.h"
#include "hunt/EventManager.h"
#include "hunt/round/RoundScores.h"
#include "net/game/GS2CProtocolData.h"

using namespace archery;

namespace {

struct Scores : AccountFixture, RoundScores {
    Scores() { account().Save(7, "key"); }
    // The handler set by a test captures its local variables by reference, so it must not outlive
    // the test.
    ~Scores() override { EventManager::Clear(); }
    void roundEnds(int64_t pid, int animal, int score) {
        OnNotifyHuntingRoundEndInfo(std::make_shared<CNotifyHuntingRoundEndInfo>(
            CNotifyHuntingRoundEndInfo{.PID = pid, .AnimalID = animal, .Score = score}));
    }
};

}  // namespace

TEST_F(Scores, TheTotalIsUpToDateWhenTheRoundEndEventIsRaised) {
    int total = 0;
    // Reads the scores from inside the event: packet and sum have to be stored before it is
    // raised, or -1 or an old total comes out.
    EventManager::SetEvent_RoundEnd([&](int64_t pid) { total = GetRoundEndPacket(pid) ? GetTotalScore(true) : -1; },
                                    true);
    roundEnds(7, 1001, 30);
    EXPECT_EQ(total, 30);
    roundEnds(7, 1001, 12);
    EXPECT_EQ(total, 42);
    EXPECT_EQ(GetRoundEndPacket(7)->Score, 12);
    // Animal 0 adds nothing, and the 9 points of player 8 go to the other side, so the own total
    // stays 30 + 12 = 42.
    roundEnds(7, 0, 5);
    roundEnds(8, 1002, 9);
    EXPECT_EQ(GetTotalScore(true), 42);
    EXPECT_EQ(GetAnimalScore(true, 1002), 0);
    EXPECT_EQ(GetAnimalScore(false, 1002), 9);
    EXPECT_EQ(GetRoundEndPacket(9), nullptr);

    clearScores();
    EXPECT_EQ(GetTotalScore(true) + GetTotalScore(false), 0);
    EXPECT_EQ(GetRoundEndPacket(7), nullptr);
}

TEST_F(Scores, ALureMayBeChosenBeforeTheListOfLuresArrives) {
    SelectAnimalLure(1002);
    SetSelectLureInfo({1001, 1002});
    EXPECT_EQ(GetSelectAnimalLureInfo(true)->AnimalLureID, 1002);
    EXPECT_EQ(GetSelectAnimalLureInfo(false)->AnimalLureID, 1001);
    SelectAnimalLure(5);
    EXPECT_EQ(GetSelectAnimalLureID(), 5);
    EXPECT_EQ(GetSelectAnimalLureInfo(true), nullptr) << "this lure is not on the list";
    EXPECT_EQ(GetSelectAnimalLureInfo(false)->AnimalLureID, 1001);
}
