// A solo hunt from the play button on. The tests decide what the server says.

#include "game/ingame/HuntPhaseFixture.h"
#include "hunt/EventManager.h"
#include "hunt/TempInfoManager.h"
#include "ingame/solo/PanelInGame.h"
#include "net/game/GS2CProtocolData.h"

using namespace archery;

namespace {

// Puts the steps of a solo hunt in order: play() asks for the stage, the server's field leads to
// the InGame phase, and only its start lifts the touch block and brings the deer. Tests that need
// an earlier moment stop after play() or send the field themselves.
class SoloHunt : public HuntPhaseTest {
protected:
    // Builds a new field each time, so a test may change it before sending. Its FieldID of 5 comes
    // back as the round's MatchRoomID.
    static std::shared_ptr<CReadyToStartFieldReq> fieldOf(int64_t player) {
        return std::make_shared<CReadyToStartFieldReq>(CReadyToStartFieldReq{.GameMode = EGameMode::Solo,
                                                                             .StageID = 1,
                                                                             .FieldID = 5,
                                                                             .FieldPlayerInfos = {playerOf(player)},
                                                                             .RandomValues = {5000},
                                                                             .SpawnedAnimalInfos = oneDeer()});
    }
    void play() { ASSERT_TRUE(round().StartInGameReady(EGameMode::Solo, 1)); }
    // Must start from the lobby or a fresh fixture. A failed ASSERT leaves only this helper, not
    // the test that called it.
    void hunt() {
        play();
        server().ReadyToStartFieldReqEvent(fieldOf(Self));
        ASSERT_TRUE(playUntil([] { return phase() == Phase::InGame; }));
        EXPECT_TRUE(isBlocked()) << "until the server starts the field";
        startField(200);
        EXPECT_FALSE(isBlocked());
        ASSERT_TRUE(playUntil([] { return manager().ListAnimals().size() == 1; }));
    }
    // Hides the fixture's function of the same name to fill in the solo mode.
    static void endField(const CFieldResultInfo& result, bool isTimeOut = false) {
        HuntPhaseTest::endField(EGameMode::Solo, result, isTimeOut);
    }
};

}  // namespace

TEST_F(SoloHunt, LeadsFromThePlayButtonToTheTrophyAndBack) {
    hunt();
    EXPECT_EQ(round().MatchRoomID, 5);
    EXPECT_EQ(players().GetCurrentPlayerPID(), Self);
    EXPECT_FLOAT_EQ(TempInfoManager::Instance()->ZoomInMainCamTime, 0.3f) << "the server's bow";

    players().EndRound({1, EShotType::HeartShot, 120, 30});
    // An empty report would undo the kill if it were taken into account.
    players().EndRound({});
    EXPECT_TRUE(players().IsAnimalKill()) << "only the first report of a round counts";
    endRound(Self, 1, Deer, 900);
    endField({.PID = Self, .Score = 900});
    ASSERT_TRUE(runUntil(10, [] { return phase() == Phase::InGameResult; }));
    EXPECT_FALSE(isBlocked());
    EXPECT_EQ(round().GetRoundEndPacket(Self)->Score, 900);
    PhaseManager::Instance()->MovePhaseMain();
    EXPECT_TRUE(manager().ListAnimals().empty());
    // A second full hunt shows that the return to the lobby left nothing behind that blocks the
    // next one.
    hunt();
}

TEST_F(SoloHunt, EndsInTheLobbyIfNothingWasKilled) {
    // The seconds are the longest the way to the lobby may take. The first two cases must leave at
    // once, the others may take up to 5 seconds.
    const struct {
        const char* what;
        CFieldResultInfo result;
        bool isTimeOut;
        double seconds;
    } cases[] = {{"given up", {.PID = Self, .IsLeft = true}, false, 0},
                 {"not among the results", {.PID = Stranger, .Score = 5}, false, 0},
                 {"all animals are gone", {.PID = Self}, false, 5},
                 {"the time is up", {.PID = Self}, true, 5}};
    for (const auto& [what, result, isTimeOut, seconds] : cases) {
        hunt();
        players().SetUseConsumItem(true, false);
        input.injectTouch(0, TouchPhase::Began, {});
        EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::Ready, true);  // aims in slow motion to the last
        // When the time is up, the player's round has not been reported as ended.
        if (!isTimeOut) players().EndRound({});
        endField(result, isTimeOut);
        EXPECT_TRUE(reachesLobby(seconds)) << what;
        EXPECT_FALSE(hasNotice()) << what;
        // Lifts the finger, so that the next hunt does not begin with a touch still held.
        input.injectTouch(0, TouchPhase::Ended, {});
    }
    hunt();
    // As long as the time-out of the last case was allowed to take, so a leftover timer would
    // strike within it.
    run(5);
    EXPECT_EQ(phase(), Phase::InGame) << "the previous hunt's time-out does not end this one";
}

TEST_F(SoloHunt, TheQuestionWhetherToGiveUpEndsWithTheHunt) {
    // Beginners cannot give up, so the tutorial has to be over for the button to appear.
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false);
    hunt();
    ASSERT_TRUE(playUntil([] { return PrefabManager::panel<PanelInGame>()->m_btnGiveup->activeSelf(); }));
    pressBack();
    EXPECT_TRUE(hasNotice());
    // The animal dies while the question is still open.
    players().EndRound({1, EShotType::HeartShot, 120, 30});
    endRound(Self, 1, Deer, 900);
    run(0.1);
    EXPECT_TRUE(hasNotice()) << "the question stays until the server ends the hunt";
    endField({.PID = Self, .Score = 900});
    run(0.1);
    EXPECT_FALSE(hasNotice());
    EXPECT_TRUE(runUntil(10, [] { return phase() == Phase::InGameResult; }));
}

TEST_F(SoloHunt, ASilentServerIsLeftAfterAMinute) {
    // Not within 55 seconds but within the next 10, so the wait is about a minute. Confirming the
    // notice ends in the lobby, from where the next part can play again.
    const auto expectLeft = [&](const char* when) {
        EXPECT_FALSE(reachesLobby(55)) << when;
        EXPECT_TRUE(reachesLobby(10)) << when;
        EXPECT_TRUE(hasNotice()) << when;
        confirmNotice();
        EXPECT_EQ(phase(), Phase::Main) << when;
    };
    play();
    expectLeft("after the join");

    play();
    // The wait must run out even when touches are no longer blocked.
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    expectLeft("after another server has taken the player");

    play();
    // The field arrives but is never started, so the wait has to cover the InGame phase too.
    server().ReadyToStartFieldReqEvent(fieldOf(Self));
    ASSERT_TRUE(playUntil([] { return phase() == Phase::InGame; }));
    expectLeft("before the start");

    hunt();
    players().EndRound({1, EShotType::HeartShot, 120, 30});
    expectLeft("after the kill");

    hunt();
    QORNetworkManager::Instance()->SendNotifyLeaveFieldInfo(false);
    expectLeft("after giving up");
}

TEST_F(SoloHunt, AHuntThatCannotStartLeadsBackToTheLobby) {
    play();
    server().JoinStageAckEvent(std::make_shared<CJoinStageAck>(CJoinStageAck{EErrorCode::STAGE_PLAYER_LEVEL_IS_LOW}));
    EXPECT_FALSE(isBlocked());
    // Longer than the minute after which a silent server is left, so the refusal must have stopped
    // that wait.
    run(70);
    EXPECT_EQ(phase(), Phase::InGameReady) << "the notice waits for the player";
    confirmNotice();
    EXPECT_EQ(phase(), Phase::Main);
    // The player is back in the lobby, and the field of the refused hunt must not pull them out
    // again.
    server().ReadyToStartFieldReqEvent(fieldOf(Self));
    run(2);
    EXPECT_EQ(phase(), Phase::Main) << "a late start is ignored";

    play();
    server().ReadyToStartFieldReqEvent(fieldOf(Stranger));
    EXPECT_TRUE(reachesLobby(0)) << "the hunt is for another player";
    EXPECT_TRUE(hasNotice());

    play();
    round().ResetPreset();
    server().ReadyToStartFieldReqEvent(fieldOf(Self));
    // The end follows the field directly, with no time for the loading in between.
    endField({.PID = Self, .IsLeft = true}, true);
    EXPECT_TRUE(reachesLobby(0)) << "it ended before it began";
}

TEST_F(SoloHunt, AHuntWhoseAnimalsCannotBeLoadedCanBeRetried) {
    // Without this file a moose cannot be loaded, while deer still can.
    fs::remove(ownFiles() / "moose.ab");
    AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false);
    round().LoadMainMap(1);
    const PanelPopupCommon& notice = *PrefabManager::panel<PanelPopupCommon>();
    play();
    // The first pass retries and the second gives up. The retry leaves the game waiting for a
    // field again, so the second pass needs no play().
    for (const bool isLast : {false, true}) {
        const auto field = fieldOf(Self);
        field->SpawnedAnimalInfos[0]->AnimalID = Moose;
        server().ReadyToStartFieldReqEvent(field);
        ASSERT_TRUE(playUntil([] { return hasNotice(); }));
        // The notice waits for an answer: time alone neither leaves the phase nor blocks the
        // touches.
        run(1);
        EXPECT_EQ(phase(), Phase::InGameReady);
        EXPECT_FALSE(isBlocked());
        tap((isLast ? notice.m_LeftCancel : notice.m_RightOkBtn).get());
        EXPECT_EQ(phase(), isLast ? Phase::Main : Phase::InGameReady);
        EXPECT_EQ(isBlocked(), !isLast) << "the server is asked again";
        EXPECT_FALSE(hasNotice());
    }
    // A hunt with a deer still works after the two failed loads.
    hunt();
}
