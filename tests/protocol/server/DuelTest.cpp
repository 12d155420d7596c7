// The server's rules for duels, tested with two players.

#include "data/tables/AnimalTables.h"
#include "data/tables/RewardTables.h"
#include "data/tables/WorldTables.h"
#include "protocol/server/RulesTest.h"
#include "server/Animals.h"
#include "server/Leagues.h"

namespace archery {

using enum EErrorCode;

// A player with shortcuts into the running hunt. Whatever goes through hunt needs a joined duel;
// after the end hunt is empty and these must not be called.
struct Duellist : RulesPlayer {
    void update() { withContext(updateHunt); }
    EErrorCode join(int32_t stage = 1) { return ask(CJoinStageReq{EGameMode::Duel, stage}).ErrorCode; }
    Duel& duel() const { return *hunt->duel; }
    bool& isAway() const { return duel().sides[hunt->side].isAway; }
    int32_t score() const { return duel().scoreOf(hunt->side); }
    int32_t lure() const { return duel().sides[hunt->side].lures.at(0); }
    // Plays one whole round. The HP is set to 100 so that the default damage of 150 exceeds it
    // whichever animal came, and the clock moves a second between the start and the report. What
    // comes back is the side's best score on the animal, so a poorer round returns the earlier,
    // higher value.
    int32_t shoot(int32_t animal, int32_t damage = 150) {  // returns the best score on it so far
        EXPECT_EQ(ask(CStartHuntingRoundReq{animal}).ErrorCode, SUCCESS);
        hunt->animals[0]->HP = 100;
        now = now + TimeSpan::seconds(1);
        ask(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, damage, 30});
        return duel().sides[hunt->side].best[animal];
    }
};

class DuelTest : public RulesTest {
protected:
    // A player at level 1 is refused, the trophies leave something to lose, and a finished
    // tutorial keeps its special rules for the first duel out of the other tests.
    void SetUp() override {
        RulesTest::SetUp();
        for (Duellist* player : {&one, &two}) {
            player->withContext(fillNewAccount);
            player->account.State.Level.Level = 2;
            player->account.State.Duels.Trophy = 100;
            player->account.State.Tutorial.TutorialStep = ETutorialStep::Max;
        }
    }
    void update() {
        one.update();
        two.update();
    }
    // Takes both players from joining to a running field. The first update lets both learn of the
    // match, and the second one follows both answers because the field waits for two ready
    // players. A failing ASSERT leaves this helper but not the test that called it.
    void begin() {
        ASSERT_EQ(one.join(), SUCCESS);
        ASSERT_EQ(two.join(), SUCCESS);
        update();
        one.ask(CReadyToStartFieldAck{one.lure()});
        two.ask(CReadyToStartFieldAck{two.lure()});
        update();
        ASSERT_EQ(one.hunt->phase, Hunt::Phase::Running);
        ASSERT_EQ(two.hunt->phase, Hunt::Phase::Running);
    }
    int32_t wins(const Duellist& player) { return player.account.State.Duels.TotalWinCnt; }
    int32_t losses(const Duellist& player) { return player.account.State.Duels.TotalLoseCnt; }

    Duellist one{newPlayer()}, two{newPlayer()};
};

// In duels, players also hunt animals that do not live on the duel's ground.
TEST_F(DuelTest, EveryAnimalPaysOnEveryGround) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    for (const CRefStage& stage : tables.GetRefStages())
        for (const CRefAnimal& animal : tables.GetRefAnimals()) {
            const auto* rows = tables.FindRefHuntCoinReward(stage.StageID);
            EXPECT_TRUE(rows && std::ranges::any_of(*rows,
                                                    [&](const CRefHuntCoinReward* row) {
                                                        return row->Rarity == animal.Rarity && row->CoinAmount > 0;
                                                    }))
                << animal.AnimalID << " on " << stage.StageID;
        }
}

TEST_F(DuelTest, AWaitingPlayerIsMatchedWithTheNextOne) {
    one.account.State.Level.Level = 1;
    EXPECT_EQ(one.join(), STAGE_PLAYER_LEVEL_IS_LOW);
    one.account.State.Level.Level = 2;

    ASSERT_EQ(one.join(), SUCCESS);
    ASSERT_EQ(one.join(), SUCCESS);  // no player meets themselves
    EXPECT_EQ(one.duel().sides.size(), 1u);
    EXPECT_EQ(one.ask(EmptyRequest<C2GSProtocol::CancelMatchingReq>{}).ErrorCode, SUCCESS);
    two.withContext([](Context& context) { moveToStage(context, 2); });
    ASSERT_EQ(two.join(2), SUCCESS);
    EXPECT_EQ(two.duel().sides.size(), 1u);  // the one who has cancelled is not found

    // Player two searches on stage 2 and one asks for stage 1; they still meet, and the duel takes
    // place on the lower of the two.
    ASSERT_EQ(one.join(), SUCCESS);
    ASSERT_EQ(one.hunt->duel, two.hunt->duel);
    EXPECT_EQ(one.duel().stageID, 1);  // where both may hunt
    EXPECT_EQ(two.ask(EmptyRequest<C2GSProtocol::CancelMatchingReq>{}).ErrorCode, STAGE_MATCHING_CAN_NOT_BE_CANCELED);
    update();
    EXPECT_EQ(two.hunt->stageID, 1);
    EXPECT_EQ(two.sentCount, 1u);
    EXPECT_EQ(wins(one) + losses(one) + wins(two) + losses(two), 0);
}

// The opponent's game learns from the picture what the player wears.
TEST_F(DuelTest, PlayersWithoutAPictureShowTheFaceOfTheirOutfit) {
    // Shared beyond this test, hence cleared at the end so that later tests do not see it.
    FacePictures = "https://here/faces/";
    // Starts a duel, reads the picture under which player two was entered, and ends the duel
    // again: two gives up, and one's update closes the other hunt. The next call then finds both
    // players free.
    const auto seen = [&] {
        begin();
        const std::string picture = two.duel().sides[two.hunt->side].hunters.at(1)->FacebookID;
        two.ask(CNotifyLeaveFieldInfo{true});
        one.update();
        return picture;
    };
    EXPECT_EQ(seen(), "https://here/faces/Hunter.png");
    two.withContext([](Context& context) {
        grant(context, EItemType::Character, 2, 1);
        grant(context, EItemType::Costume, 22, 1);
    });
    two.ask(CAttachCostumeReq{22});
    EXPECT_EQ(seen(), "https://here/faces/Hunter.png") << "an outfit of another hunter must not change the picture";
    two.ask(CAttachCharacterReq{2});
    EXPECT_EQ(seen(), "https://here/faces/RangerNight.png");
    // A linked Facebook account takes precedence over the outfit's picture.
    two.account.State.Platforms.InterlockedPlatformInfos = {
        std::make_shared<CInterlockedPlatformInfo>(CInterlockedPlatformInfo{EPlatformType::Facebook, "ann"})};
    EXPECT_EQ(seen(), "ann");
    FacePictures.clear();
}

TEST_F(DuelTest, WinsBringChestsInTheirOrder) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    one.account.State.Tutorial.TutorialStep = ETutorialStep::Max;
    // One win is played per chest slot. The order is read by the number of wins so far, so the
    // third win must bring the grade at index 2. Grades are compared, not chest ids.
    for (const auto& chest : one.account.State.VictoryChests.VictoryChestInfos) {
        begin();
        two.ask(CNotifyLeaveFieldInfo{true});
        one.update();
        ASSERT_GT(chest->ChestID, 0);
        const auto* turn = tables.FindRefVictoryChestOrder(1)->at(static_cast<size_t>(wins(one) - 1));
        EXPECT_EQ(tables.FindRefChest(chest->ChestID)->VictoryChestGrade, turn->VictoryChestGrade);
    }
}

TEST_F(DuelTest, TheBestRoundOnEachAnimalCounts) {
    // A win after defeats starts the streak at 1; counting up from -2 would give -1.
    one.account.State.Duels.StreakCnt = -2;  // two defeats in a row
    begin();
    ASSERT_EQ(one.duel().targets.size(), 2u);  // although both have chosen the same lure
    const int32_t first = one.duel().targets[0], second = one.duel().targets[1];
    EXPECT_NE(first, second);
    const int32_t best = one.shoot(first);
    two.update();
    EXPECT_EQ(two.sentCount, 2u);  // the beginning and the end of the round
    EXPECT_GE(one.shoot(first, 1), best);
    // The calls may run in either order. That does not matter, since each returns the best score
    // on a different animal and the total is the sum of these bests.
    const int32_t total = one.shoot(first) + one.shoot(second);
    EXPECT_EQ(one.score(), total);
    two.shoot(first);
    EXPECT_LT(two.score(), total);

    // Only one kill per round counts, and only if the report can be true.
    two.ask(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, 150, 30});
    two.ask(CStartHuntingRoundReq{second});
    two.ask(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, 150, 9'000});
    EXPECT_EQ(two.duel().sides[two.hunt->side].best[second], 0);
    EXPECT_EQ(two.ask(CStartHuntingRoundReq{6003}).ErrorCode, STAGE_NOT_EXIST_CHOSEN_TARGET_ANIMAL);

    advanceTime(120);
    // Once the time is up, a new round is refused with an error of its own, although this player's
    // hunt has not been closed yet.
    EXPECT_EQ(two.ask(CStartHuntingRoundReq{second}).ErrorCode, STAGE_ENDED_FIELD);
    advanceTime(1);
    one.update();
    EXPECT_FALSE(one.hunt);
    two.ask(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, 150, 30});  // reported too late
    // Settling is called directly here to see the record that player two would receive. The result
    // list begins with its receiver, so index 0 is two's defeat and index 1 is one's win.
    Context context = two.makeContext();
    const CNotifyFieldEndInfo end = settleDuel(context);
    EXPECT_TRUE(end.IsTimeOut);
    ASSERT_EQ(end.FieldResultInfos.size(), 2u);
    EXPECT_EQ(end.FieldResultInfos[0]->fieldResultType, EFieldResultType::Lose);
    EXPECT_EQ(end.FieldResultInfos[1]->fieldResultType, EFieldResultType::Win);
    EXPECT_EQ(end.FieldResultInfos[1]->Score, total);
    EXPECT_EQ(end.FieldResultInfos[1]->Trophy, one.account.State.Duels.Trophy);
    EXPECT_EQ(end.FieldResultInfos[0]->Trophy, two.account.State.Duels.Trophy);
    EXPECT_EQ(wins(one), 1);
    EXPECT_EQ(losses(two), 1);
    EXPECT_EQ(one.account.State.Duels.StreakCnt, 1);
    EXPECT_GT(one.account.State.VictoryChests.VictoryChestInfos[0]->ChestID, 0);
    EXPECT_GT(one.account.State.DuelChest.DuelChestInfo->Point, 0);
    begin();  // the next duel starts with no points
    EXPECT_EQ(one.score() + two.score(), 0);
}

TEST_F(DuelTest, BoostersHelpInTheRoundThatUsesThemUp) {
    begin();
    const auto& items = one.account.Owned.Items.ConsumableItemInfos;
    const int32_t lure = one.lure();
    struct Herd {
        double weight = 0, fur = 0, lured = 0;
    };
    // Adds x / rounds in each round, which makes the sums averages. Setting isRoundOver lets the
    // next round begin without a kill, and refilling to 2 keeps the boosters from running out. The
    // third figure is the share of rounds in which the second animal is of the lured kind.
    const auto spawn = [&](int rounds) {  // averages of what comes for the lure
        Herd herd;
        for (int round = 0; round < rounds; ++round) {
            for (const auto& item : items) item->ItemAmount = 2;
            one.hunt->isRoundOver = true;
            EXPECT_EQ(one.ask(CStartHuntingRoundReq{lure}).ErrorCode, SUCCESS);
            herd.weight += one.hunt->animals[0]->Weight / double(rounds);
            herd.fur += one.hunt->animals[0]->FurRank / double(rounds);
            herd.lured += one.hunt->animals[1]->AnimalID == lure ? 1.0 / rounds : 0;
        }
        return herd;
    };
    const Herd usual = spawn(2'000);
    for (const auto& item : items) item->ToggleOn = true;
    const Herd better = spawn(2'000);
    // The animals are random, so the effects are checked with margins: a tenth more weight, one
    // fur rank more, and lured animals in over ten more of a hundred rounds.
    EXPECT_NEAR(better.weight / usual.weight, 1.1, 0.03);
    EXPECT_NEAR(better.fur - usual.fur, 1, 0.2);
    EXPECT_GT(better.lured, usual.lured + 0.1);
    // The last round began with 2 of each, so 1 is left of a booster that was used.
    for (const auto& item : items) {
        const bool isDamage = item->ItemID == 5;  // no help in duels
        EXPECT_EQ(item->ItemAmount, isDamage ? 2 : 1) << item->ItemID;
    }

    one.hunt->isRoundOver = true;
    // No refill this time: the last piece goes at the start of the round, yet the booster stays
    // switched on until the kill report ends it.
    one.ask(CStartHuntingRoundReq{lure});
    EXPECT_TRUE(items[0]->ToggleOn);
    one.ask(CNotifyKilledAnimalInfo{});
    EXPECT_FALSE(items[0]->ToggleOn) << "a booster that is used up must be switched off";
    EXPECT_TRUE(items[4]->ToggleOn);
}

TEST_F(DuelTest, WhoeverLeavesADuelLosesIt) {
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"gives up", [&] { two.ask(CNotifyLeaveFieldInfo{true}); }},
        {"leaves", [&] { two.ask(CNotifyLeaveFieldInfo{false}); }},
        {"is lost", [&] { two.withContext(abandonHunt); }},
        {"begins a hunt",
         [&] {
             two.ask(CJoinStageReq{EGameMode::Solo, 0});
         }},
    };
    int32_t duels = 0;
    for (const auto& [name, go] : ways) {
        SCOPED_TRACE(name);
        begin();
        two.shoot(two.duel().targets[0]);  // being ahead does not help
        go();
        // The defeat is booked at once with the one who goes; the win follows when the other
        // player's hunt is updated.
        EXPECT_EQ(losses(two), ++duels);
        one.update();
        EXPECT_FALSE(one.hunt);
        EXPECT_EQ(wins(one), duels);
        // The last way leaves two in a solo hunt, which would be in the way of the next join.
        two.hunt.reset();
    }

    // If a player leaves before the field has started, it starts for the other one and ends at once.
    one.join();
    two.join();
    update();
    two.ask(CNotifyLeaveFieldInfo{true});
    one.update();
    ASSERT_TRUE(one.hunt);
    one.ask(CReadyToStartFieldAck{one.lure()});
    EXPECT_GE(one.sentCount, 2u);  // its start and its end, and perhaps a place won in the league
    EXPECT_FALSE(one.hunt);
    EXPECT_EQ(wins(one), duels + 1);

    // One player never gets ready. The duel must end before the other one's game gives up, after a minute.
    one.join();
    two.join();
    update();
    advanceTime(20);
    one.ask(CReadyToStartFieldAck{one.lure()});
    // After 20 + 49 = 69 seconds both hunts still stand, and at 71 they are over. Player one,
    // ready since second 20, has then waited 51 seconds, less than the minute.
    advanceTime(49);
    update();
    EXPECT_TRUE(one.hunt && two.hunt);
    advanceTime(2);
    update();
    EXPECT_FALSE(one.hunt || two.hunt);
    EXPECT_EQ(wins(one), duels + 2);
    EXPECT_EQ(losses(two), duels + 2);
    // Two began with 100 trophies and has now lost six duels: the four ways in the loop and the
    // two after it.
    EXPECT_EQ(two.account.State.Duels.Trophy, 0) << "trophies must not fall below 0";
}

TEST_F(DuelTest, PlayersWhoClosedTheGameAreNotMatched) {
    ASSERT_EQ(one.join(), SUCCESS);
    one.isAway() = true;
    ASSERT_EQ(two.join(), SUCCESS);
    EXPECT_NE(one.hunt->duel, two.hunt->duel);
    // Six seconds alone would normally bring the server's own opponent, but the search stands
    // still for a player who is away.
    advanceTime(6);
    one.update();
    EXPECT_EQ(one.hunt->phase, Hunt::Phase::Searching);
    one.isAway() = false;
    one.update();
    EXPECT_EQ(one.hunt->phase, Hunt::Phase::Preparing) << "the search must go on once the player is back";
}

// The server's own opponent waits while a beginner reads the tutorial; another player does not wait. Either way the
// duel brings a chest.
TEST_F(DuelTest, TheFirstDuelWaitsForTheTutorialAndBringsAChest) {
    ETutorialStep& step = one.account.State.Tutorial.TutorialStep;
    const auto& chests = one.account.State.VictoryChests.VictoryChestInfos;
    // Without another player the server's own opponent joins after six seconds. It needs no answer
    // of its own, so the field runs as soon as the player is ready.
    const auto beginAgainstServer = [&] {
        ASSERT_EQ(one.join(), SUCCESS);
        advanceTime(6);
        one.update();
        one.ask(CReadyToStartFieldAck{one.lure()});
        ASSERT_EQ(one.hunt->phase, Hunt::Phase::Running);
    };
    const auto lose = [&] {
        // Gives the opponent points that the player, who kills nothing here, does not reach, and
        // then lets the 120 seconds run out.
        one.duel().sides[1].best[one.duel().targets[0]] = 500;
        advanceTime(121);
        one.update();
        EXPECT_FALSE(one.hunt);
    };
    step = ETutorialStep::LureLevelUp;
    one.withContext([](Context& context) { giveLure(context, 1002); });
    beginAgainstServer();
    EXPECT_EQ(std::set(one.duel().targets.begin(), one.duel().targets.end()), std::set({1001, 1002}))
        << "only animals that the player can lure";
    // Five minutes, well over the usual 120 seconds, while the tutorial is read: the duel must
    // still be there and the opponent must not have begun a round.
    for (int i = 0; i < 300; ++i) {
        advanceTime(1);
        one.update();
    }
    ASSERT_TRUE(one.hunt);
    EXPECT_EQ(one.duel().rival->round, 0);
    // The first round starts the clock, and the new end is sent. A second request must not move it
    // again, so nothing is sent.
    one.ask(CStartHuntingRoundReq{one.duel().targets[0]});
    EXPECT_EQ(one.sentCount, 1u) << "the player must be told when the duel ends";
    EXPECT_EQ(one.duel().phaseEnd, now + TimeSpan::seconds(120));
    one.ask(CStartHuntingRoundReq{one.duel().targets[0]});
    EXPECT_EQ(one.sentCount, 0u);
    lose();
    EXPECT_EQ(losses(one), 1);
    EXPECT_EQ(chests[0]->ChestID, 3) << "the tutorial's chest";
    beginAgainstServer();
    EXPECT_EQ(one.duel().phaseEnd, now + TimeSpan::seconds(120)) << "the second duel must not wait for the tutorial";
    one.ask(CStartHuntingRoundReq{one.duel().targets[0]});
    lose();
    EXPECT_EQ(chests[1]->ChestID, 0) << "the tutorial's chest must come only once";

    step = ETutorialStep::DuelMode;
    beginAgainstServer();
    lose();
    EXPECT_EQ(losses(one), 3);
    EXPECT_EQ(chests[1]->ChestID, 0);

    step = ETutorialStep::BoosterItem;
    beginAgainstServer();
    // A minute passes before the first round, and the duel still runs its full 120 seconds from
    // that round on.
    advanceTime(60);
    one.update();
    one.ask(CStartHuntingRoundReq{one.duel().targets[0]});
    EXPECT_EQ(one.duel().phaseEnd, now + TimeSpan::seconds(120)) << "the tutorial of the boosters must not cost time";
    lose();

    step = ETutorialStep::LureLevelUp;
    // Makes the tutorial's chest due again, so that the missing wait below comes from having
    // another player as opponent.
    one.account.HasLessonChest = false;
    begin();
    EXPECT_EQ(one.duel().phaseEnd, now + TimeSpan::seconds(120));
    one.ask(CNotifyLeaveFieldInfo{});
    EXPECT_EQ(chests[1]->ChestID, 0) << "leaving a duel must not bring the tutorial's chest";
}

// Against weak and strong players alike, the server's own opponent wins some duels and loses others, often narrowly.
TEST_F(DuelTest, TheServersOpponentIsAFairOne) {
    // The player tries a shot each time roundSeconds have passed and takes it in kills out of ten
    // tries on average.
    struct Case {
        std::string_view who;
        int roundSeconds, kills;  // of ten rounds
    };
    for (const Case& player :
         {Case{"a beginner", 26, 3}, Case{"an average player", 22, 7}, Case{"an expert", 13, 10}}) {
        SCOPED_TRACE(player.who);
        const int Duels = 300, before = wins(one);
        int close = 0;
        for (int i = 0; i < Duels; ++i) {
            ASSERT_EQ(one.join(), SUCCESS);
            advanceTime(5);
            one.update();
            ASSERT_EQ(one.hunt->phase, Hunt::Phase::Searching);
            advanceTime(1);
            one.update();
            ASSERT_EQ(one.hunt->phase, Hunt::Phase::Preparing);
            one.ask(CReadyToStartFieldAck{one.lure()});
            // A copy of the pointer keeps the duel alive after hunt is gone, for the scores below.
            const auto duel = one.hunt->duel;
            ASSERT_EQ(duel->phase, Duel::Phase::Running);
            for (int second = 1; one.hunt; ++second) {
                // A beginner, for example, tries at seconds 26, 52, 78 and 104, on targets 1, 0, 1
                // and 0. The damage lies between 90 and 189 against 100 HP.
                if (second % player.roundSeconds == 0 && second < 120 && static_cast<int>(random() % 10) < player.kills)
                    one.shoot(duel->targets[static_cast<size_t>(second / player.roundSeconds % 2)],
                              90 + static_cast<int>(random() % 100));
                advanceTime(1);
                one.update();
            }
            EXPECT_GE(duel->rival->round, 3);
            EXPECT_LE(duel->rival->round, 11);
            const int32_t gap = std::abs(duel->scoreOf(0) - duel->scoreOf(1));
            close += gap < 120;  // one more good round would have turned it
        }
        const int won = wins(one) - before;
        // Of 300 duels, more than 60 and fewer than 225 must be won, and more than 100 must be
        // close.
        EXPECT_GT(won, Duels / 5);
        EXPECT_LT(won, Duels * 3 / 4);
        EXPECT_GT(close, Duels / 3);
    }
}

}  // namespace archery
