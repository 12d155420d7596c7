// A duel from the duel button on. The tests decide what the server says.

#include "backdrop/LobbyManager.h"
#include "game/ingame/HuntPhaseFixture.h"
#include "hunt/EventManager.h"
#include "ingame/duel/PanelInGamePvP.h"
#include "ingame/duel/PanelInGameReadyPvP.h"
#include "ingame/result/PanelInGameResult.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/levelup/PanelPopupAccountLevelUp.h"
#include "player/ranking/RankingManager.h"

using namespace archery;

namespace {

// fieldOn copies this value into the request unchanged, so it is the way to announce a duel on a
// ground the game cannot load.
constexpr int UnknownStage = 99;

// The helpers build on one another: search opens the ready phase, match adds the opponent and the
// loaded ground, and duel starts the field. A test picks the deepest one it needs and plays the
// server's remaining messages itself. A failed ASSERT leaves just the helper it stands in, so the
// calling test goes on.
class Duel : public HuntPhaseTest {
protected:
    // With the last tutorial step set before the test body runs, no beginner's rule interferes.
    // Tests about lessons or a beginner's search set an earlier step themselves.
    Duel() { AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false); }

    // Both players receive this same message. Its one random value, 5000, is what the first test
    // reads back as 0.5 from a range of 0 to 1.
    static std::shared_ptr<CReadyToStartFieldReq> fieldOn(int stage) {
        return std::make_shared<CReadyToStartFieldReq>(
            CReadyToStartFieldReq{.GameMode = EGameMode::Duel,
                                  .StageID = stage,
                                  .FieldID = 6,
                                  .FieldPlayerInfos = {playerOf(Self), playerOf(Stranger)},
                                  .RandomValues = {5000},
                                  .DicTargetAnimalID = {{Rabbit, true}, {Deer, false}}});
    }
    void search() {
        ASSERT_TRUE(round().StartInGameReady(EGameMode::Duel, 0));
        run(1);
        EXPECT_FALSE(isBlocked()) << "a search can be cancelled";
    }
    // Input stays blocked while the ground loads, so the wait for the block to end is the wait for
    // loading. The answer with the rabbit goes out after that, and the next step is the server's.
    void match() {
        search();
        server().ReadyToStartFieldReqEvent(fieldOn(1));
        ASSERT_TRUE(playUntil([] { return !isBlocked(); }));
        QORNetworkManager::Instance()->SendReadyToStartFieldAck(Rabbit);
    }
    // The field lasts 1000 seconds, so that even the tests that wait 100 seconds several times do
    // not run out of time by accident.
    void duel() {
        match();
        startField(1000, {Rabbit, Deer});
        ASSERT_EQ(phase(), Phase::InGameDuel);
        EXPECT_FALSE(isBlocked());
        run(2);
    }
    // Plays the server's answer to a request for a round. The spawn list holds a single deer, so
    // one animal in the herd together with the loaded flag means that the round stands completely.
    void startRound(int number) {
        server().StartHuntingRoundAckEvent(std::make_shared<CStartHuntingRoundAck>(
            CStartHuntingRoundAck{EErrorCode::SUCCESS, number, Rabbit, oneDeer()}));
        ASSERT_TRUE(playUntil([] { return round().IsLoadSpawnData() && manager().ListAnimals().size() == 1; }));
        // These flags may still be set from the round before. A second call within one duel
        // therefore checks that a new round clears both the end and the kill.
        EXPECT_FALSE(players().m_isRoundEnd);
        EXPECT_FALSE(players().IsAnimalKill());
    }
    // This hides the base function of the same name, so the call must be qualified; without that
    // the compiler would find just this one-argument version.
    static void endField(const CFieldResultInfo& result) { HuntPhaseTest::endField(EGameMode::Duel, result); }
    // Both conditions are needed: the start button must be there and the radar of the hunt must be
    // gone, which is the state between two rounds.
    static bool isReady() {
        const PanelInGamePvP* panel = PrefabManager::panel<PanelInGamePvP>();
        return panel->m_aniStartHuntingButton->object().activeSelf() && !panel->m_aniRader->object().activeSelf();
    }
    // Allows ten seconds for the phase change. The block is looked at after the phase has been
    // reached, so a result page that cannot be touched counts as a failure too.
    bool reachesResult() {
        return runUntil(10, [] { return phase() == Phase::InGameDuelResult; }) && !isBlocked();
    }
};

}  // namespace

// Plays the same duel twice without a restart. What the first pass leaves behind, such as scores,
// the rank rise or an open trophy page, makes the checks at the top of the second pass fail.
TEST_F(Duel, LeadsThroughItsRoundsToTheResultAndStartsAnewCleanly) {
    const auto hasRisen = [] {
        return RankingManager::Instance()->IsRankingSeasonRankUpInfo(ERankingType::Championship);
    };
    PanelInGameResult* trophy = PrefabManager::panel<PanelInGameResult>();
    for (int i = 0; i < 2; ++i) {
        duel();
        EXPECT_FALSE(hasRisen());
        EXPECT_TRUE(isReady());
        EXPECT_EQ(round().GetTotalScore(true), 0);
        // The value follows from the 5000 in fieldOn. Any other number would mean that the two
        // players' games no longer agree on chance.
        EXPECT_EQ(Utility::RandomRange(0.0f, 1.0f), 0.5f) << "both games draw the same random numbers";
        EXPECT_EQ(players().OpponetInfo()->Who().PID, Stranger);
        EXPECT_EQ(players().OpponetInfo()->Who().FacebookID, "face");
        EXPECT_EQ(players().m_MyCharacter->Who().FacebookID, "") << "the player has not linked an account";

        startRound(1);
        EXPECT_FALSE(isReady());
        // Reports a kill by the opponent while the player's own round still runs. The PID must
        // decide whose round is over, so the start button has to stay away.
        endRound(Stranger, 1, Deer, 300);
        run(1);
        EXPECT_FALSE(isReady()) << "the opponent's round is not the player's";
        players().EndRound({1, EShotType::HeartShot, 120, 30});  // the server does not accept this kill
        // Animal 0 with score 0 stands for a round without a kill. It overrules the kill of 120
        // points reported just before, so no trophy page may open.
        endRound(Self, 0, 0, 0);
        run(0.1);
        EXPECT_TRUE(isReady());
        EXPECT_FALSE(trophy->activeSelf()) << "without a kill";

        startRound(2);
        // The news arrives in the middle of a round and has to survive the rest of the duel, since
        // it is checked again on the result page. By the next pass it must be gone.
        server().NotifyRankingSeasonRankRiseInfoEvent(std::make_shared<CNotifyRankingSeasonRankRiseInfo>(
            CNotifyRankingSeasonRankRiseInfo{.RankingType = ERankingType::Championship}));
        endRound(Self, 1, Deer, 500);
        run(1);
        EXPECT_TRUE(isReady());
        EXPECT_TRUE(trophy->activeSelf());

        // The end of the field comes while the trophy page is open. It has to be remembered and
        // not acted on: the phase stays the same for five seconds and changes after the page is
        // closed.
        endField({.PID = Self, .Score = 500});
        run(5);
        EXPECT_EQ(phase(), Phase::InGameDuel) << "the player looks at the trophy";
        for (int press = 0; press < 2; ++press) trophy->OnBackButton();  // the first one only ends its animation
        ASSERT_TRUE(reachesResult());
        EXPECT_TRUE(hasRisen()) << "the home page celebrates it";
        PhaseManager::Instance()->MovePhaseMain();
        EXPECT_FALSE(hasNotice()) << "the result is known";
        // The duel has already been left here. On the first pass the next duel follows directly,
        // so a score taken from this message would spoil its fresh start.
        endRound(Stranger, 1, Deer, 40);  // too late
    }
}

// One second after the report the screen is still free, and after six seconds it is blocked. The
// delay of the icon must lie between the two, so that a quick answer causes no flicker.
TEST_F(Duel, TheLoadingIconShowsThatTheAnswerToAKillIsLate) {
    duel();
    startRound(1);
    players().EndRound({1, EShotType::HeartShot, 120, 30});
    run(1);
    EXPECT_FALSE(isBlocked());
    run(5);
    EXPECT_TRUE(isBlocked());
    endRound(Self, 1, Deer, 500);
    run(0.1);
    EXPECT_FALSE(isBlocked()) << "the trophy page can be touched";
}

// OutNow closes the page without the two presses a player would need. Exactly one frame follows,
// so the button's animation has to begin on the very next update and not some time later.
TEST_F(Duel, TheStartButtonAppearsOnlyAfterTheTrophyPageHasClosed) {
    duel();
    startRound(1);
    endRound(Self, 1, Deer, 500);
    run(2);
    PrefabManager::panel<PanelInGameResult>()->OutNow();
    world.frame(Frame);
    EXPECT_TRUE(PrefabManager::panel<PanelInGamePvP>()->m_aniStartHuntingButton->isPlaying());
}

// Each row brings a fresh duel into a different situation, and then the same end message arrives.
// Whatever was pending, the result page must appear and accept touches. To cover a new situation,
// add a row; what stands in the trace is its first field.
TEST_F(Duel, EndsWhateverThePlayerDoes) {
    const struct {
        const char* what;
        std::function<void()> before;
    } cases[] = {{"nothing", [] {}},
                 {"hunts", [this] { startRound(1); }},
                 {"has shot",
                  [this] {
                      startRound(1);
                      // The steps of a shot are raised in the order in which the game goes through
                      // them. The wait then lasts until the shot counts as finished, but no round
                      // end follows, so the field ends with the round still open.
                      EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::Ready, true);
                      EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::Shot, true);
                      EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::ArrowFly, true);
                      ASSERT_TRUE(runUntil(20, [] { return players().IsShotEndCheck(); }));
                  }},
                 {"waits for the round's end",
                  [this] {
                      startRound(1);
                      // Reports an empty shot to the server, which never answers. The field's end
                      // arrives during that wait.
                      players().EndRound({});
                  }},
                 {"learns to use boosters",
                  [] {
                      AccountManager& account = AccountManager::Instance();
                      // The lesson needs both this step and a booster in stock. Opening the panel
                      // again and calling ReadyHunting makes it look at the changed account, and
                      // the check makes sure that the lesson really is open when the field ends.
                      account.SetTutorialStep(ETutorialStep::BoosterItem, false);
                      account.SetConsumItemInfos(
                          {std::make_shared<CConsumableItemInfo>(CConsumableItemInfo{.ItemID = 1, .ItemAmount = 3})});
                      PrefabManager::panel<PanelInGamePvP>()->OnIn(false);
                      PrefabManager::panel<PanelInGamePvP>()->ReadyHunting();
                      EXPECT_TRUE(PrefabManager::panel<PanelPopupTutorial>()->activeSelf());
                  }},
                 {"asks for a round", [] { QORNetworkManager::Instance()->StartHuntingRoundReq(Rabbit); }}};
    for (const auto& [what, before] : cases) {
        duel();
        before();
        // IsLeft together with IsGiveUp leads to the result page. The last case of this test sends
        // IsLeft alone, and that leads to the lobby.
        endField({.PID = Self, .IsLeft = true, .IsGiveUp = true});
        EXPECT_TRUE(reachesResult()) << what;
        PhaseManager::Instance()->MovePhaseMain();
    }
    // duel would let two seconds pass after the start. Here the end follows the start without a
    // frame between them, so the result must not depend on the duel having been set up first.
    match();
    startField(1000, {Rabbit, Deer});
    endField({.PID = Self, .fieldResultType = EFieldResultType::Win});
    EXPECT_TRUE(reachesResult()) << "the opponent has left before it began";
    PhaseManager::Instance()->MovePhaseMain();

    duel();
    endField({.PID = Self, .IsLeft = true});
    EXPECT_TRUE(reachesLobby(1)) << "left without giving up";
}

// The same defeat arrives in three situations: in the lobby, during the title phase, and after a
// match but before the field has started. Each time the news must appear once, in the main phase.
TEST_F(Duel, TheResultOfAMissedDuelIsShownOnceInTheLobby) {
    // The checks compare displayed text, so the terms must be loaded before the first notice is
    // built.
    Localization::Instance().import("duel", *readFile(fs::path(SOURCE_DIR) / "content/terms/duel.csv"));
    // The reward of -20 is the number that the notice text has to end with.
    const CFieldResultInfo defeat{
        .PID = Self, .IsLeft = true, .fieldResultType = EFieldResultType::Lose, .RewardTrophy = -20};
    const PanelPopupCommon& notice = *PrefabManager::panel<PanelPopupCommon>();
    // Confirms the notice and then enters the main phase again. A result that was not forgotten
    // after being shown would open a second notice there.
    const auto expectNews = [&](const char* when) {
        SCOPED_TRACE(when);
        EXPECT_EQ(phase(), Phase::Main);
        ASSERT_TRUE(hasNotice());
        EXPECT_EQ(notice.m_TitleLabel->text, "DEFEAT");
        EXPECT_TRUE(notice.m_NoticeLabel->text.ends_with(" -20")) << notice.m_NoticeLabel->text;
        confirmNotice();
        PhaseManager::Instance()->MovePhaseMain();
        EXPECT_FALSE(hasNotice());
    };
    endField(defeat);
    expectNews("the end came late");
    // In the title phase the message must be kept without a notice. Moving to the main phase is
    // what brings it up.
    PhaseManager::Instance()->ChangePhase(Phase::Title, false, false, true);
    endField(defeat);
    EXPECT_FALSE(hasNotice());
    PhaseManager::Instance()->MovePhaseMain();
    expectNews("the player was away");
    match();
    endField(defeat);
    expectNews("the player did not choose");
}

// The other animals appear when the content host responds again.
TEST_F(Duel, ARoundWaitsOnlyForTheLuredAnimalToLoad) {
    LocalHost local;
    // One second instead of the usual timeout lets the unanswered request fail quickly. The old
    // value is kept because the setting is static and outlives this test.
    const auto realTimeout = std::exchange(HttpRequest::s_idleTimeout, std::chrono::seconds(1));
    // One request meets silence and later ones are served. So the first attempt at the moose
    // fails, and a further attempt can succeed.
    local.host.setFaults({{.Path = "/", .Kind = EHostFault::Silent, .Times = 1}});
    AssetManager& assets = *AssetManager::Instance();
    assets.m_assetBaseUrl = local.address("");
    // Moves the moose from the game's own files to the host, under the version number the game
    // asks for. The copy is made before the file is removed, and all this happens before the duel,
    // so the moose has to be downloaded.
    const fs::path moose = ownFiles() / "moose.ab";
    const std::string version = std::to_string(assets.GetVersionData("moose")->version);
    writeFile(local.served(version + "/moose.ab"), readFile(moose).value());
    fs::remove(moose);
    duel();
    RoundSpawns::AnimalList animals = oneDeer();
    animals.push_back(std::make_shared<CSpawnedAnimalInfo>(CSpawnedAnimalInfo{.SpawnID = 2, .AnimalID = Moose}));
    // The deer is the lured animal and is available locally, so the round has to start with one
    // animal standing while the moose is still missing.
    server().StartHuntingRoundAckEvent(
        std::make_shared<CStartHuntingRoundAck>(CStartHuntingRoundAck{EErrorCode::SUCCESS, 1, Deer, animals}));
    const auto stand = [](size_t count) { return manager().ListAnimals().size() == count; };
    EXPECT_TRUE(playUntil([&] { return stand(1); }));
    EXPECT_FALSE(players().m_isRoundEnd);
    // Makes sure that the moose has really been requested. Without this the test could pass with a
    // host that nobody ever asked. The checks up to here are EXPECTs, so a failed one does not
    // skip the restoring of the timeout.
    EXPECT_TRUE(playUntil([&] { return local.host.requestCount() > 0; }));
    HttpRequest::s_idleTimeout = realTimeout;
    EXPECT_TRUE(playUntil([&] { return stand(2); }));
}

// This time no host offers the removed file, and the moose itself is the lured animal. The deer in
// the list does not save the round, which must end by itself instead of waiting forever.
TEST_F(Duel, ARoundWhosePreyCannotBeLoadedIsOverAtOnce) {
    fs::remove(ownFiles() / "moose.ab");
    duel();
    RoundSpawns::AnimalList animals = oneDeer();
    animals.push_back(std::make_shared<CSpawnedAnimalInfo>(CSpawnedAnimalInfo{.SpawnID = 2, .AnimalID = Moose}));
    server().StartHuntingRoundAckEvent(
        std::make_shared<CStartHuntingRoundAck>(CStartHuntingRoundAck{EErrorCode::SUCCESS, 1, Moose, animals}));
    EXPECT_TRUE(playUntil([] { return players().m_isRoundEnd; }));
    // The server's answer without a kill then brings the start button back, and an ordinary second
    // round shows that the failed one left nothing in the way.
    endRound(Self, 0, 0, 0);
    run(0.1);
    EXPECT_TRUE(isReady());
    startRound(2);
}

// The account starts at level 5. The first pass sets 5 again, so nothing was gained and no page
// may open. The second goes from 5 to 6, and the page must open after the duel has reached its
// result.
TEST_F(Duel, ALevelGainedDuringADuelIsCelebratedAfterIt) {
    AccountManager& account = AccountManager::Instance();
    account.SetLevelInfo({.Level = 5});
    for (const int16_t level : {5, 6}) {
        duel();
        account.SetLevelInfo({.Level = level});
        account.RefreshLevel();  // as a lure's upgrade does
        endField({.PID = Self});
        ASSERT_TRUE(reachesResult());
        EXPECT_EQ(PrefabManager::panel<PanelPopupAccountLevelUp>()->activeSelf(), level == 6);
        PhaseManager::Instance()->MovePhaseMain();
    }
}

// The clock of a beginner's first duel stands until the server says when it ends.
TEST_F(Duel, TheServerMaySetTheClockAgain) {
    duel();
    const std::string full = PrefabManager::panel<PanelInGamePvP>()->m_labelDuelTime->text;
    run(3);
    EXPECT_EQ(PrefabManager::panel<PanelInGamePvP>()->m_labelDuelTime->text, full);
    // A second start message during the duel sets the end to 20 seconds from now. Half a second
    // later 19.5 seconds remain, which the clock shows rounded down as 0:19. The duel itself must
    // not begin anew: phase and start button stay as they were.
    startField(20, {Rabbit, Deer});
    run(0.5);
    EXPECT_EQ(PrefabManager::panel<PanelInGamePvP>()->m_labelDuelTime->text, "0:19");
    EXPECT_EQ(phase(), Phase::InGameDuel);
    EXPECT_TRUE(isReady());
}

TEST_F(Duel, WaitsForTheServersEndWhenTheTimeIsUp) {
    duel();
    startRound(1);
    // The end of the duel is a moment on the server's clock. Setting it to the present moment
    // makes the time run out at once, without waiting through the 1000 seconds.
    players().SetRemainTime(server().ServerTime());
    run(0.5);
    EXPECT_TRUE(isBlocked());
    // Normally this message frees the screen and shows the start button. After the time is up it
    // must do neither, and even ten seconds later the phase waits for the field's end.
    endRound(Self, 0, 0, 0);  // this message was already on its way
    run(10);
    EXPECT_EQ(phase(), Phase::InGameDuel);
    EXPECT_TRUE(isBlocked());
    EXPECT_FALSE(isReady());
    endField({.PID = Self});
    EXPECT_TRUE(runUntil(0.5, [] { return phase() == Phase::InGameDuelResult; }));
}

TEST_F(Duel, TheConnectionNoticeStaysOpenWhenTheTimeIsUp) {
    duel();
    bool isAnswered = false;
    // The callback sets a local flag, which proves that the notice is still the original one with
    // its action, and not merely that some notice is open.
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok,
                                                    {UIPopupPanelManager::Instance(), [&] { isAnswered = true; }});
    players().SetRemainTime(server().ServerTime());
    run(1);
    EXPECT_TRUE(hasNotice());
    confirmNotice();
    EXPECT_TRUE(isAnswered);
}

// The trophy page switches the lobby's state to its own scenery. The end of the time has to switch
// it back, although nobody has closed the page.
TEST_F(Duel, TheTrophysSceneryDisappearsWhenTheTimeIsUp) {
    duel();
    startRound(1);
    endRound(Self, 1, Deer, 500);
    run(1);
    EXPECT_EQ(LobbyManager::Instance()->GameState(), LobbyManager::GameStateTypes::InGameResult);
    players().SetRemainTime(server().ServerTime());
    run(1);
    EXPECT_EQ(LobbyManager::Instance()->GameState(), LobbyManager::GameStateTypes::InGame);
}

// Silence counts against the server just while the game waits for an answer. A pause of 100
// seconds between rounds is allowed, but after a reported round end the lobby must come within 70.
// The waits add up to about 270 seconds, well inside the duel's 1000.
TEST_F(Duel, EndsWhenTheServerIsSilentButNotWhileThePlayerThinks) {
    duel();
    EXPECT_FALSE(reachesLobby(100));
    startRound(1);
    endRound(Self, 0, 0, 0);
    EXPECT_FALSE(reachesLobby(100));
    startRound(2);
    players().EndRound({});
    EXPECT_TRUE(reachesLobby(70));
    EXPECT_TRUE(hasNotice());

    match();
    EXPECT_TRUE(reachesLobby(70)) << "the opponent never chooses";

    search();
    EXPECT_FALSE(reachesLobby(100)) << "this search can be cancelled";
    PhaseManager::Instance()->MovePhaseMain();
    // The ordinary search above ran for 100 seconds without ending. With this earlier tutorial
    // step the same search has to give up within 70.
    AccountManager::Instance().SetTutorialStep(ETutorialStep::SoloMode, false);
    search();
    EXPECT_TRUE(reachesLobby(70)) << "a beginner's search cannot be cancelled";
}

TEST_F(Duel, ASearchCanBeCancelledUntilTheMatchIsMade) {
    // Sends the request first and then plays the server's answer. The order matters, because an
    // answer without a request of the current search is ignored, as shown further down.
    const auto cancel = [](EErrorCode code) {
        QORNetworkManager::Instance()->SendCancelMatchingReq();
        server().CancelMatchingAckEvent(std::make_shared<CCancelMatchingAck>(CCancelMatchingAck{code}));
    };
    search();
    cancel(EErrorCode::SUCCESS);
    EXPECT_TRUE(reachesLobby(0));

    // search is not used here because it lets a full second pass. The back button has to be
    // pressed after a tenth of a second, before the search itself has begun.
    ASSERT_TRUE(round().StartInGameReady(EGameMode::Duel, 0));
    run(0.1);
    pressBack();
    run(2);
    EXPECT_FALSE(PrefabManager::panel<PanelInGameReadyPvP>()->m_objSearchProfile->activeSelf())
        << "no search starts before the server has answered";
    server().CancelMatchingAckEvent(std::make_shared<CCancelMatchingAck>());
    EXPECT_TRUE(reachesLobby(0));

    search();
    // The same message ended the previous search, but this search has not asked to be cancelled,
    // so it must go on.
    server().CancelMatchingAckEvent(std::make_shared<CCancelMatchingAck>());
    EXPECT_EQ(phase(), Phase::InGameDuelReady) << "a late answer to the previous search does not end this one";
    cancel(EErrorCode::STAGE_MATCHING_CAN_NOT_BE_CANCELED);
    EXPECT_FALSE(isBlocked());
    EXPECT_EQ(phase(), Phase::InGameDuelReady);
    // The match is made before the refusal arrives. A refusal normally frees the screen, but now
    // the block belongs to the loading and must stay until that is done.
    server().ReadyToStartFieldReqEvent(fieldOn(2));
    cancel(EErrorCode::STAGE_MATCHING_CAN_NOT_BE_CANCELED);
    EXPECT_TRUE(isBlocked()) << "the ground still loads";
    ASSERT_TRUE(playUntil([] { return !isBlocked(); }));
}

// Two failures before the start: a ground that does not exist, and a field that ends before it
// began. Both lead to the lobby with a notice, and a start message that arrives afterwards must
// not pull the player out of it.
TEST_F(Duel, ADuelThatCannotStartLeadsBackToTheLobby) {
    search();
    server().ReadyToStartFieldReqEvent(fieldOn(UnknownStage));
    EXPECT_TRUE(reachesLobby(0)) << "there is no such ground";
    EXPECT_TRUE(hasNotice());
    startField(100, {Rabbit, Deer});
    EXPECT_EQ(phase(), Phase::Main);
    confirmNotice();

    match();
    endField({.PID = Self});
    EXPECT_TRUE(reachesLobby(0)) << "the opponent has left";
    EXPECT_TRUE(hasNotice());
    startField(100, {Rabbit, Deer});
    EXPECT_EQ(phase(), Phase::Main) << "a late start is ignored";
}
