/*
 * Checks which tutorial step the lobby offers next. Each test sets up the account and saves a
 * tutorial step, then asks NextGuidance() for the step to show, the last step that counts as done
 * and whether the play or duel button glows. When steps cannot be taken, the done step runs ahead
 * of the saved one. The question itself saves nothing, so a test moves on by setting the step.
 */
#include "core/CommonDefine.h"
#include "game/player/account/AccountFixture.h"
#include "game/ui/InterfaceFixture.h"
#include "lobby/LobbyTutorial.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountManager.h"
#include "player/chests/ChestManager.h"

namespace archery {

using enum ETutorialStep;

class LobbyTutorial : public InterfaceTest {
protected:
    static AccountManager& account() { return AccountManager::Instance(); }
    static void setLevel(int32_t level) { account().SetLevelInfo({.Level = static_cast<int16_t>(level)}); }
};

// Without a season, lures, chests and boosters, nearly no step of the tutorial can be done. Players who go on playing
// skip such steps.
TEST_F(LobbyTutorial, StepsThatCannotBeTakenDoNotStopThePlayer) {
    setLevel(1);
    account().SetTutorialStep(SoloMode, false);
    // The second hunt comes next, although the saved step is further back than the steps that are
    // passed over.
    EXPECT_EQ(NextGuidance().step, SoloMode2);
    EXPECT_EQ(NextGuidance().done, LureChange) << "the steps before the next hunt are skipped";
    EXPECT_EQ(account().TutorialStep(), SoloMode) << "asking for the next step changes nothing";

    account().SetTutorialStep(LureLevelUp, false);
    // At level 1 there is no step to show. The play button glows instead, and the duel lesson
    // appears once the level is reached.
    EXPECT_EQ(NextGuidance().step, None);
    EXPECT_TRUE(NextGuidance().isPlayGlowing) << "duels are unlocked at a higher level";
    setLevel(CommonDefine::UnlockDuelUserLevel);
    EXPECT_EQ(NextGuidance().step, DuelMode);

    account().SetTutorialStep(DuelMode, false);
    EXPECT_EQ(NextGuidance().step, None);
    EXPECT_EQ(NextGuidance().done, BoosterItem) << "no chest was won, but events are still to come";
    EXPECT_TRUE(NextGuidance().isDuelGlowing);
}

TEST_F(LobbyTutorial, AnEarlyDuelSkipsOnlyTheDuelLesson) {
    setLevel(CommonDefine::UnlockDuelUserLevel);
    // One lost duel is enough to count as having played; it need not be won.
    account().SetDuelMathInfo(
        std::make_shared<CNotifyDuelMatchRecordInfo>(CNotifyDuelMatchRecordInfo{.TotalLoseCnt = 1}));
    // The duel does not help here: the quest comes first and is not skipped.
    account().SetTutorialStep(Championship2, false);
    EXPECT_TRUE(NextGuidance().isPlayGlowing) << "a quest is to be finished";
    account().SetTutorialStep(Quest, false);
    // Compares the values of the steps, so the order in which the enum declares them matters.
    EXPECT_GT(NextGuidance().done, DuelMode) << "nobody has to be told of duels again";
}

TEST_F(LobbyTutorial, TheLureLessonNeedsAnAnimalOfTheCurrentGround) {
    // Makes animal 1002 the example of the lesson. It belongs to stage 1, like 1001, while 2001
    // belongs to stage 2.
    CReferenceManager::Instance().RegistRefFTUEConfig({{.name = "1stChampionship_Example2AnimalID", .value = "1002"}});
    smallTables::load();
    account().SetTutorialStep(Championship, false);
    // One animal is attached each time: 1001 from the example's stage, then 2001 from the other.
    // The lesson is offered in the first case; in the second the guidance goes straight on to the
    // hunt.
    for (const bool isSame : {true, false}) {
        account().SetAnimalLureInfos(
            records<CAnimalInfo>({{.AnimalID = 1001, .LureLevel = 1, .StageID = 1, .IsAttached = isSame},
                                  {.AnimalID = 1002, .LureLevel = 1, .StageID = 1},
                                  {.AnimalID = 2001, .LureLevel = 1, .StageID = 2, .IsAttached = !isSame}}));
        EXPECT_EQ(NextGuidance().step, isSame ? LureChange : SoloMode2);
    }
}

TEST_F(LobbyTutorial, BoostersAreShownBeforeTheDuelThatUsesThem) {
    setLevel(CommonDefine::UnlockDuelUserLevel);
    // Owning boosters is what makes this lesson possible; without them the step is skipped.
    account().SetConsumItemInfos(
        {std::make_shared<CConsumableItemInfo>(CConsumableItemInfo{.ItemID = 1, .ItemAmount = 3})});
    account().SetTutorialStep(ChestOpen, false);
    EXPECT_EQ(NextGuidance().step, BoosterItem);
    account().SetTutorialStep(BoosterItem, false);
    // After the lesson the player is led to a duel, where the boosters can be used.
    EXPECT_TRUE(NextGuidance().isDuelGlowing);
    account().SetTutorialStep(DuelModeBoosterItem, false);
    EXPECT_EQ(NextGuidance().step, None);
    // The end marker counts as done although no step was shown for it.
    EXPECT_EQ(NextGuidance().done, DuelModeBoosterItemEnd);
}

TEST_F(LobbyTutorial, PopupsWaitWhileBeginnersAreGuided) {
    const struct {
        ETutorialStep step;
        bool hidesPopups;
    } cases[] = {{SoloMode2, true}, {Championship2, false}, {DuelMode, true},
                 {ChestOpen, true}, {BoosterItem, false},   {Max, false}};
    for (const auto& [step, hidesPopups] : cases) {
        account().SetTutorialStep(step, false);
        // True means that popups are held back, the reverse of what the function's name suggests.
        EXPECT_EQ(ValidCheckDisPlayPopup(), hidesPopups) << enumName(step);
    }
}

}  // namespace archery
