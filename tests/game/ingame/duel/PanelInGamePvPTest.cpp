/*
 * Checks what the duel's panel shows by calling its methods and tapping its widgets directly. The
 * fixture's open prepares texts, players and camera once and ends in begin, which tests call again
 * after OutNow to start another duel on the same panel. Within a duel, ReadyHunting and
 * StartHunting switch between the pause and the hunt, and endRound hands in results as packets.
 * Tutorial step, boosters and lures live in the shared account, so they must be set before the
 * call that reads them.
 */
#include "core/GameObjectUtility.h"
#include "game/hunt/animals/HerdFixture.h"
#include "game/ingame/display/PictureMiddle.h"
#include "hunt/camera/CameraManager.h"
#include "ingame/display/PanelInGameProfile.h"
#include "ingame/duel/PanelInGamePvP.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupTutorial.h"

using namespace archery;

class PanelInGamePvPTest : public HerdTest {
protected:
    // The PID in a result decides whose score it changes. open also saves Me as the account's own
    // ID, which makes this player the local one.
    static constexpr int64_t Me = 1, Opponent = 2;
    static constexpr int32_t Map = 3;  // the booster with the radar

    static PlayerManager& player() { return *PlayerManager::Instance(); }
    static AccountManager& account() { return AccountManager::Instance(); }

    // A duel in which the player has chosen the deer's lure, and the opponent the rabbit's.
    void open(ETutorialStep step = ETutorialStep::DuelModeBoosterItemEnd, int opponentLure = Rabbit) {
        // Several tests compare displayed words such as "IT GOT AWAY", so the term tables must be
        // there before the panel writes its labels.
        for (const char* texts : {"hunt", "duel", "tables"})
            Localization::Instance().import(
                texts, *readFile(fs::path(SOURCE_DIR) / "content/terms" / (std::string(texts) + ".csv")));
        // Two arguments select the base fixture's begin, which sets up the herd. The call with one
        // lure at the end of open is the one that starts the duel.
        begin(1, {Deer});
        account().Save(Me, "key");
        account().SetTutorialStep(step, false);
        player().RegisterPlayer({.PID = Me}, {});
        player().RegisterPlayerOpponetInfo({.PID = Opponent, .PlayerName = "Marian"}, {});
        player().m_MyCharacter->InitData(round().GetStartTransform(), true, true);
        player().InitEvent();
        // The camera hangs below the character's shape, so it follows when the character turns or
        // moves.
        SceneObject* eye = SceneObject::create("eye", player().m_MyCharacter->m_trShapeParent.get());
        CameraManager::Instance()->m_Camera = eye->addComponent<Camera>();
        panel = PrefabManager::panel<PanelInGamePvP>();
        begin(opponentLure);
    }
    // The order matters: the remaining time is taken from the turn time, which must be set first,
    // and the lures must be chosen before the panel opens and shows them. The player's lure is
    // always the deer, so passing Deer here gives a duel with two equal lures.
    void begin(int opponentLure) {
        player().SetPlayerTurnTime();
        player().SetRemainTime(player().PlayerTurnTime());
        round().SelectAnimalLure(Deer);
        round().SetSelectLureInfo({Deer, opponentLure});
        UIPopupPanelManager::Play(panel);
        panel->ReadyHunting();
    }
    using HerdTest::begin;

    // Feeds the panel a result as if the server had sent it. An animal of 0 stands for a round
    // without a kill.
    void endRound(int64_t pid, int32_t animal, int32_t score, std::vector<int32_t> boosters = {}) {
        panel->SetResultPacket(std::make_shared<CNotifyHuntingRoundEndInfo>(CNotifyHuntingRoundEndInfo{
            .PID = pid, .AnimalID = animal, .Score = score, .UsedConsumableItemIDs = std::move(boosters)}));
    }
    // Replaces the whole stock with this one booster. An amount of 0 gives a player who knows the
    // booster but has none left.
    void own(int32_t booster, bool isOn, int32_t amount = 5) {
        account().SetConsumItemInfos({std::make_shared<CConsumableItemInfo>(
            CConsumableItemInfo{.ItemID = booster, .ItemAmount = amount, .ToggleOn = isOn})});
    }
    // Calls the click handler directly and sends no touch, so it also reaches a widget that is
    // covered or hidden. Whether a player could see the widget has to be checked separately with
    // isShown.
    static void tap(const auto& target) { UIEventListener::get(objectOf(target)).onClick(); }
    // Some of the panel's members are scene objects and others are widgets that own one. The
    // compiler prefers this exact overload for the former, and the template below unwraps the
    // latter, so the helpers take both.
    static SceneObject& objectOf(const Ref<SceneObject>& target) { return *target; }
    static SceneObject& objectOf(const auto& target) { return target->object(); }
    // Looks at the parents too: a widget that is active itself but sits in a hidden group counts
    // as not shown.
    static bool isShown(const auto& target) { return objectOf(target).activeInHierarchy(); }
    static std::string text(const Ref<UILabel>& label) { return label->text; }

    // Null until open has run, so every use of the panel has to come after it.
    PanelInGamePvP* panel = nullptr;
};

TEST_F(PanelInGamePvPTest, OnlyTheBestRoundOnEachAnimalCounts) {
    open();
    // Joins six labels in a fixed order: the first animal's score for the player and the opponent,
    // the second animal's in the same way, and then the two totals.
    const auto scores = [&] {
        std::string all;
        for (const auto& label : {panel->m_labelScoreMy1, panel->m_labelScoreOpponent1, panel->m_labelScoreMy2,
                                  panel->m_labelScoreOpponent2, panel->m_labelPointMy, panel->m_labelPointOpponent})
            all += (all.empty() ? "" : " ") + text(label);
        return all;
    };
    EXPECT_EQ(text(panel->m_labelOpponentName), "Marian");
    EXPECT_EQ(scores(), "0 0 0 0 0 0");
    EXPECT_EQ(panel->m_labelPointMy->color, CommonDefine::ColorDraw);
    // The 900 does not replace the better 1,200 on the same animal. The bear is nobody's lure, and
    // the round without a kill and the missing packet bring nothing, so the opponent is left with
    // the 300 for the rabbit.
    endRound(Me, Deer, 1200);
    endRound(Me, Deer, 900);
    endRound(Opponent, Rabbit, 300);
    endRound(Opponent, Bear, 5000);
    endRound(Opponent, 0, 0);
    panel->SetResultPacket(nullptr);
    EXPECT_EQ(scores(), "1,200 0 0 300 1,200 300");
    EXPECT_EQ(panel->m_labelPointMy->color, CommonDefine::ColorWin);
    EXPECT_EQ(panel->m_labelPointOpponent->color, CommonDefine::ColorLose);
    EXPECT_EQ(panel->m_labelScoreMy2->color, CommonDefine::ColorLose);
    // The opponent now has 900 for the deer and 300 for the rabbit, together 1,200. That equals
    // the player's total, so the colour changes to that of a draw.
    endRound(Opponent, Deer, 900);
    EXPECT_EQ(scores(), "1,200 900 0 300 1,200 1,200");
    EXPECT_EQ(panel->m_labelPointOpponent->color, CommonDefine::ColorDraw);

    panel->SetFinishMode();
    panel->OutNow();
    // Both lures are the deer, so there are two rows for one animal. The 100 points may enter just
    // the first of them; counted in both, the total would be 200.
    begin(Deer);
    EXPECT_EQ(scores(), "0 0 0 0 0 0") << "the next duel";
    endRound(Me, Deer, 100);
    EXPECT_EQ(scores(), "100 0 0 0 100 0") << "both lure the same animal";
}

TEST_F(PanelInGamePvPTest, GivingUpIsOfferedLateAndOnlyToAPlayerFarBehind) {
    open();
    const double late = player().GiveUpActiveTime();
    // Every trial starts a new duel, because the panel keeps the best score per animal and results
    // of the previous trial would otherwise remain. The time passed in is what is left: one second
    // above the limit is too early, the limit itself is late enough.
    const auto isOffered = [&](int32_t my, int32_t opponent) {
        panel->OutNow();
        begin(Rabbit);
        endRound(Me, Deer, my);
        endRound(Opponent, Deer, opponent);
        panel->UpdateTimerDuel(late + 1);
        EXPECT_FALSE(isShown(panel->m_btnGiveUp)) << "too early";
        panel->UpdateTimerDuel(late);
        return isShown(panel->m_btnGiveUp);
    };
    // With a ratio of 0.75 and 100 points for the opponent, the border lies at 75. A player with
    // 75 may give up, one with 76 may not, and 0 against 0 meets the condition as well.
    ASSERT_EQ(player().GiveUpActiveScoreRatio(), 0.75f);
    EXPECT_TRUE(isOffered(75, 100));
    EXPECT_FALSE(isOffered(76, 100));
    EXPECT_TRUE(isOffered(0, 0));
}

TEST_F(PanelInGamePvPTest, ATapOnACardBringsTheOtherLureToTheFront) {
    open();
    // These names stay bound to the same two card objects. After the move the cards have exchanged
    // their animals, and the first object is in front again.
    const auto& front = panel->m_AnimalLureInfo1;
    const auto& back = panel->m_AnimalLureInfo2;
    EXPECT_EQ(front->ItemID(), Deer);
    EXPECT_EQ(back->ItemID(), Rabbit);
    EXPECT_FALSE(isShown(panel->m_objChangeLureCard));
    EXPECT_FALSE(isShown(back->m_objLock)) << "it can be hunted without a lure";
    // A score on the deer marks that card as winning. Points on the other animal would now add
    // more, hence the hint to change.
    endRound(Me, Deer, 100);
    EXPECT_TRUE(isShown(front->m_objWinning));
    EXPECT_TRUE(isShown(panel->m_objChangeLureCard)) << "the player is advised to change the lure";

    tap(front);
    EXPECT_EQ(round().GetSelectAnimalLureID(), Rabbit);
    // The first tap has already chosen the rabbit. If this one counted too, the choice would flip
    // back to the deer in the middle of the movement.
    tap(back);
    EXPECT_EQ(round().GetSelectAnimalLureID(), Rabbit) << "the cards still move";
    // The depth is taken before time passes. After a quarter of a second it must be lower, and
    // after three quarters it must be back at this value, now with the rabbit on the card.
    const int depth = front->object().getComponent<UIPanel>()->depth;
    run(0.25);
    EXPECT_LT(front->object().getComponent<UIPanel>()->depth, depth) << "half way it goes behind";
    run(0.5);
    EXPECT_EQ(front->ItemID(), Rabbit);
    EXPECT_EQ(front->object().getComponent<UIPanel>()->depth, depth);
    EXPECT_FALSE(isShown(panel->m_objChangeLureCard));
    // The mark belongs to the deer and not to the card object, so it has moved to the back
    // together with the animal.
    EXPECT_TRUE(isShown(back->m_objWinning));
}

TEST_F(PanelInGamePvPTest, TheDisplayFollowsTheRoundsUntilTheDuelIsOver) {
    open();
    // A booster that is switched on gives StartHunting something to show first, so the trigger
    // appears with a delay. Switching it off later is what makes the second hunt begin at once.
    own(Map, true);
    EXPECT_FALSE(isShown(panel->m_btnTrigger));
    panel->StartHunting();
    EXPECT_FALSE(isShown(panel->m_btnTrigger)) << "the boosters come first";
    ASSERT_TRUE(runUntil(3, [&] { return isShown(panel->m_btnTrigger); }));
    EXPECT_TRUE(isShown(panel->m_btnRader));
    own(Map, false);

    // A notice over the hunt lowers the bow.
    EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::Ready, true);
    // The bow was raised just before. The notice has to cancel the aim, because the finger's
    // release would otherwise go to the notice or get lost.
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok);
    run(0.1);
    EXPECT_FALSE(isShown(panel->m_objAim));
    UIPopupPanelManager::Instance()->ClosePopup(true);

    // The round ends in the middle of a shot.
    EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::Ready, true);
    EXPECT_TRUE(isShown(panel->m_objAim));
    EXPECT_FALSE(isShown(panel->m_objCameraRotClickArea));
    // Adds the time warning to the raised bow, so that ReadyHunting has several things to clear
    // away at once: the aim, the warning and the radar.
    panel->TimeOutWarning();
    endRound(Me, 0, 0);
    EXPECT_EQ(text(panel->m_labelResult), "IT GOT AWAY");
    EXPECT_TRUE(isShown(panel->m_labelResult));
    panel->ReadyHunting();
    EXPECT_FALSE(isShown(panel->m_objAim));
    EXPECT_FALSE(isShown(panel->m_objWarning));
    EXPECT_FALSE(isShown(panel->m_aniRader));
    run(2);
    EXPECT_FALSE(isShown(panel->m_objFinish));

    panel->StartHunting();
    EXPECT_TRUE(isShown(panel->m_btnTrigger)) << "at once, without boosters";
    EXPECT_TRUE(isShown(panel->m_objCameraRotClickArea));
    EXPECT_FALSE(isShown(panel->m_btnRader));

    // Once the duel is over, late messages change only the scores.
    EventManager::ExcuteEvent_OpponentRounStart();
    // The opponent's box was opened immediately before this call, and the end of the duel has to
    // close it as well.
    panel->SetFinishMode();
    EXPECT_FALSE(isShown(panel->m_aniOppoentHunt));
    panel->UpdateTimerDuel(0);
    EXPECT_FALSE(isShown(panel->m_btnGiveUp));
    // These calls are the usual way from one round to the next. After the finish they may bring
    // back neither the start button nor the trigger, and the label of the finish must stay even
    // after two seconds.
    endRound(Me, 0, 0);
    panel->ReadyHunting();
    panel->StartHunting();
    run(2);
    EXPECT_TRUE(isShown(panel->m_objlabelFisish));
    EXPECT_FALSE(isShown(panel->m_labelResult));
    EXPECT_FALSE(isShown(panel->m_btnStartHunt));
    EXPECT_FALSE(isShown(panel->m_btnTrigger));
}

TEST_F(PanelInGamePvPTest, ASecondTapOnTheStartButtonAsksForNoSecondRound) {
    open();
    // The touch defence goes up when a request is sent, so it shows here whether a tap has asked
    // the server for a round.
    const auto isAsking = [] { return UIPopupPanelManager::IsActiveInputDefence(); };
    tap(panel->m_btnStartHunt);
    EXPECT_TRUE(isAsking());
    // Removes the defence by hand, as an answer would. Otherwise it would still be up from the
    // first tap and the second check could not tell a new request from the old one.
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    panel->StartHunting();
    tap(panel->m_btnStartHunt);
    EXPECT_FALSE(isAsking());
    // Going back to the pause arms the button again, so the next round can be requested.
    panel->ReadyHunting();
    tap(panel->m_btnStartHunt);
    EXPECT_TRUE(isAsking());
}

TEST_F(PanelInGamePvPTest, TheCardsButtonsLeaveTheScreenDuringARound) {
    // The lure has plenty of cards, which makes the upgrade button appear. It is set before open
    // because the panel decides about the button when it opens.
    account().SetAnimalLureInfos(
        {std::make_shared<CAnimalInfo>(CAnimalInfo{.AnimalID = Deer, .LureLevel = 1, .CardAmount = 999})});
    open();
    run(1);
    // Converts a button's place to screen coordinates. Above 0 it lies on the screen, and below 0
    // it has moved out past the lower edge.
    const auto height = [](const auto& button) { return UIRoot::current()->screenPoint(button->position()).y; };
    for (const auto& button : {panel->m_btnStartHunt, panel->m_btnAnimalLureUpgrade}) {
        ASSERT_TRUE(isShown(button));
        EXPECT_GT(height(button), 0);
    }
    panel->StartHunting();
    run(1);
    // The opponent's result refreshes the panel during the player's round. That must not bring the
    // buttons back onto the screen.
    endRound(Opponent, Rabbit, 100);
    for (const auto& button : {panel->m_btnStartHunt, panel->m_btnAnimalLureUpgrade}) EXPECT_LT(height(button), 0);
}

// The same box goes through three states, and each new one has to hide the one before: hunting,
// failed, and hunted with the score. The last also lights the boosters the opponent used.
TEST_F(PanelInGamePvPTest, ABoxTellsOfTheOpponentsRounds) {
    open();
    EXPECT_FALSE(isShown(panel->m_aniOppoentHunt));
    EventManager::ExcuteEvent_OpponentRounStart();
    EXPECT_TRUE(isShown(panel->m_objOpHunting));
    endRound(Opponent, 0, 0);
    EXPECT_TRUE(isShown(panel->m_objOpHuntingFail));
    EXPECT_FALSE(isShown(panel->m_objHunted));
    endRound(Opponent, Rabbit, 1552, {Map});
    EXPECT_FALSE(isShown(panel->m_objOpHuntingFail));
    EXPECT_TRUE(isShown(panel->m_objHunted));
    EXPECT_EQ(text(panel->m_labelOpScore), "1,552");
    // The rabbit is the opponent's lure and stands in the second row, so the box must show the
    // same name as that row.
    EXPECT_EQ(text(panel->labelOpHuntingAnimalName), text(panel->m_labelAnimal2));
    for (const auto& widget : panel->m_listOpHuntingCounsumItems)
        EXPECT_EQ(widget->isToggle(), widget->ConsumItemID() == Map);

    const auto alpha = [&] { return panel->m_aniOppoentHunt->object().getComponent<UIPanel>()->alpha; };
    // After two seconds the box is still fully visible, and one second later it has faded out
    // completely.
    run(2);
    EXPECT_EQ(alpha(), 1);
    run(1);
    EXPECT_EQ(alpha(), 0) << "the box has disappeared";
}

// Brings as much as possible onto the screen at once and then checks that the middle stays empty.
// The list of asserted widgets guards against a test that passes because something was not shown
// at all.
TEST_F(PanelInGamePvPTest, TheMiddleOfTheScreenStaysFreeForTheAnimals) {
    own(Map, true);
    open();
    panel->StartHunting();
    run(2);
    // No time left and no points on either side meet the conditions for giving up, so this call
    // makes that button appear.
    panel->UpdateTimerDuel(0);
    panel->TimeOutWarning();
    manager().GameEndExcape(true);
    run(1.5);
    endRound(Opponent, Rabbit, 1552, {Map});
    for (const auto& shown : {panel->m_btnGiveUp, panel->m_btnRader, panel->m_objBooster, panel->m_objWarning})
        ASSERT_TRUE(isShown(shown));
    expectFreeMiddle(*panel, [&] { run(0.1); });
    // A touch raises the bow, which changes the display. The second check therefore runs with the
    // aim shown and with both animal finders at a count of five.
    input.injectTouch(1, TouchPhase::Began, {320, 700});
    run(0.1);
    ASSERT_TRUE(isShown(panel->m_objAim));
    expectFreeMiddle(
        *panel, [&] { run(0.1); },
        [&] {
            for (const auto& finder : {panel->m_AnimalFindL, panel->m_AnimalFindR}) finder->SetVisibleCount(5);
        });
}

TEST_F(PanelInGamePvPTest, NothingCoversTheMedalOfAKill) {
    open();
    SceneObject& medal = PrefabManager::panel<PanelInGameProfile>()->m_aniShotResult->object();
    // Goes through both directions: the panel fades out when the medal appears and has to come
    // back when it is gone. Half a second must be enough for either.
    for (const bool isShown : {true, false}) {
        medal.setActive(isShown);
        run(0.5);
        EXPECT_EQ(panel->MainPanel()->alpha, isShown ? 0 : 1);
    }
}

// Each tap moves the explanation one step on, from the first arrow to the lure and then to the
// start button. The previous hint has to vanish every time.
TEST_F(PanelInGamePvPTest, TheFirstDuelExplainsItself) {
    // With these cards the upgrade button could be offered. That makes its absence during the
    // lesson meaningful, and the second duel with the same lure shows it.
    account().SetAnimalLureInfos(
        {std::make_shared<CAnimalInfo>(CAnimalInfo{.AnimalID = Deer, .LureLevel = 1, .CardAmount = 999})});
    open(ETutorialStep::LureLevelUp);
    EXPECT_TRUE(isShown(panel->m_objTutorialStep1Arrow));
    EXPECT_FALSE(isShown(panel->m_AnimalLureInfo1));
    EXPECT_FALSE(isShown(panel->m_aniReady)) << "no boosters yet";
    tap(panel->m_btnTutorialStep);
    EXPECT_TRUE(isShown(panel->m_objTutorialArrowAnimalLure));
    EXPECT_FALSE(isShown(panel->m_btnStartHunt));
    tap(panel->m_btnTutorialStep);
    EXPECT_TRUE(isShown(panel->m_objTutorialArrowStart));
    EXPECT_FALSE(isShown(panel->m_objTutorialArrowAnimalLure)) << "one thing at a time";
    panel->StartHunting();
    EXPECT_FALSE(isShown(panel->m_btnTutorialStep)) << "it would take the first touch";
    EXPECT_TRUE(isShown(panel->m_objTutorialArrowLeft));
    // Pressing the left arrow completes that hint, and the one for the right arrow takes its
    // place.
    panel->OnPressFunction(panel->m_btnArrowLeft.get(), true);
    EXPECT_FALSE(isShown(panel->m_objTutorialArrowLeft));
    EXPECT_TRUE(isShown(panel->m_objTutorialArrowRight));
    panel->ReadyHunting();
    EXPECT_FALSE(isShown(panel->m_btnAnimalLureUpgrade)) << "one thing at a time";

    // The next duel runs on the same panel with a later tutorial step. Hints left over from the
    // first one would show up here.
    panel->OutNow();
    account().SetTutorialStep(ETutorialStep::DuelMode, false);
    begin(Rabbit);
    EXPECT_FALSE(isShown(panel->m_objTutorialStepMsg));
    EXPECT_FALSE(isShown(panel->m_objTutorialArrowStart));
    EXPECT_TRUE(isShown(panel->m_btnStartHunt));
    EXPECT_TRUE(isShown(panel->m_btnAnimalLureUpgrade));
}

TEST_F(PanelInGamePvPTest, ALaterDuelShowsHowToUseAllBoosters) {
    const auto* lesson = PrefabManager::panel<PanelPopupTutorial>();
    // Five boosters are in stock but switched off, so there is something to teach. This has to
    // happen before open, which already brings up the lesson.
    own(Map, false);
    open(ETutorialStep::BoosterItem);
    ASSERT_TRUE(lesson->activeSelf());
    EXPECT_TRUE(isShown(lesson->m_btnBoosterAll));
    const auto& strip = panel->m_aniReady->object();
    // Remembered before the tap so that the later check can tell whether closing the lesson moved
    // the strip or played its entrance again.
    const Vec3 place = strip.localPosition();
    tap(lesson->m_btnBoosterAll);
    EXPECT_FALSE(lesson->activeSelf());
    EXPECT_EQ(account().TutorialStep(), ETutorialStep::DuelModeBoosterItem);
    run(1);
    EXPECT_EQ(strip.localPosition(), place) << "the strip was already in its place";
    EXPECT_EQ(strip.getComponent<UIPanel>()->alpha, 1);
    // The step has advanced, so another call of ReadyHunting must not open the lesson a second
    // time.
    panel->ReadyHunting();
    EXPECT_FALSE(lesson->activeSelf());

    panel->OutNow();
    // Sets the step back so that the lesson opens once more, this time to be ended by the clock.
    account().SetTutorialStep(ETutorialStep::BoosterItem, false);
    begin(Rabbit);
    run(0.1);
    EXPECT_TRUE(lesson->activeSelf());
    // Takes nine seconds off the remaining time instead of waiting. Ending by itself has to
    // advance the tutorial exactly as the tap did, or the lesson would return.
    player().SetRemainTime(player().PlayerRemainTime() - 9);
    run(0.1);
    EXPECT_FALSE(lesson->activeSelf()) << "the lesson ends by itself, because the duel goes on";
    EXPECT_EQ(account().TutorialStep(), ETutorialStep::DuelModeBoosterItem);

    panel->OutNow();
    account().SetTutorialStep(ETutorialStep::BoosterItem, false);
    // An amount of 0 leaves nothing to demonstrate. The lesson is skipped, and the step goes
    // directly to the end of this part of the tutorial.
    own(Map, false, 0);
    begin(Rabbit);
    EXPECT_FALSE(lesson->activeSelf()) << "the player has no boosters";
    EXPECT_EQ(account().TutorialStep(), ETutorialStep::DuelModeBoosterItemEnd);
}
