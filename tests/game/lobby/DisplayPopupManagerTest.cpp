/*
 * Checks the queue of popups that greets the player in the lobby. The fixture makes the review
 * due, then a test calls arrive(), which starts the queue and plays a few frames, and looks at
 * which panel is open and how often the callback has come. Player level, tutorial step and
 * settings live in singletons, so a test changes them before it arrives. The manager also
 * remembers at which level it has asked, so the order of calls within a test matters.
 */
#include "core/ApplicationUtil.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "game/hunt/HuntFixture.h"
#include "lobby/DisplayPopupManager.h"
#include "lobby/PanelPopupReview.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/chests/PanelPopupChestOpenDirect.h"
#include "pages/leaderboards/seasons/SeasonResultPopups.h"

using namespace archery;
using Position = DisplayPopupManager::CheckPosition;

namespace {

class DisplayPopup : public HuntTest {
protected:
    // Starts where the review is due: tutorial finished, level 10, both intervals 5. The first
    // arrive() of a test therefore opens it, unless the test changes one of these.
    DisplayPopup() {
        configure("5", "https://example.com/review");
        account().SetTutorialStep(ETutorialStep::Max, false);
        reachLevel(10);
    }

    static AccountManager& account() { return AccountManager::Instance(); }
    static void reachLevel(int32_t level) { account().SetLevelInfo({.Level = static_cast<int16_t>(level)}); }
    // Both table entries get the same number. With 5 in each, the review comes at levels 10, 20
    // and 30, but not at 5 or 15.
    static void configure(const char* halfInterval, const char* url) {
        CReferenceManager::Instance().RegistRefCommonConfig({{"AppReviewPopUp_DisplayPoint_VariableA", halfInterval},
                                                             {"AppReviewPopUp_DisplayPoint_VariableB", halfInterval},
                                                             {"AppReviewURL_Android", url}});
    }
    // The callback counts how often the queue reports its end. The short run lets the first popup
    // open.
    void arrive(Position position = Position::Home) {
        display->ExecuteDisplayingPopups(position, [this] { ++finished; });
        run(0.1);
    }
    // Asking has an effect: a review that opens here counts as asked at this level, so a second
    // call at the same level returns false. The state is read before the panel is closed, and the
    // last run lets the queue react to the closing.
    bool isAsked() {
        arrive();
        const bool isOpen = review->activeSelf();
        review->OutNow();
        run(0.1);
        return isOpen;
    }

    DisplayPopupManager* display = DisplayPopupManager::Instance();
    PanelPopupReview* review = PrefabManager::panel<PanelPopupReview>();
    // Not reset between arrivals, so the expected numbers add up over a test.
    int finished = 0;
};

}  // namespace

TEST_F(DisplayPopup, TheReviewIsAskedForEveryTenLevelsUntilThePlayerHasWrittenIt) {
    const struct {
        int32_t level;
        bool isAsked;
        const char* why;
    } cases[] = {{5, false, "too early"}, {10, true, ""}, {10, false, "asked at this level"},
                 {15, false, "between"},  {20, true, ""}, {30, true, ""}};
    // The cases depend on their order: the second one at level 10 is false just because the first
    // has already asked there.
    for (const auto& [level, expected, why] : cases) {
        reachLevel(level);
        EXPECT_EQ(isAsked(), expected) << level << ' ' << why;
    }

    std::string opened;
    // Catches the address instead of opening a browser, and keeps the former opener to put it
    // back.
    const auto former = ApplicationUtil::SetOpener([&](const std::string& url) {
        opened = url;
        return true;
    });
    reachLevel(40);
    arrive();
    run(1);
    tap(review->m_btnReview.get());
    // The opener refers to the local string above, so it must not outlive this test.
    ApplicationUtil::SetOpener(former);
    EXPECT_EQ(opened, "https://example.com/review");
    EXPECT_FALSE(review->activeSelf());
    // Level 50 would be due again; the tap on the button is what keeps the review away.
    reachLevel(50);
    EXPECT_FALSE(isAsked());
}

TEST_F(DisplayPopup, WithoutItsConfigurationThereIsNoReview) {
    // Level 10 is due, so it is the zero interval, not the level, that holds the review back.
    configure("0", "https://example.com/review");
    EXPECT_FALSE(isAsked());
    configure("5", "");
    EXPECT_FALSE(isAsked());
}

TEST_F(DisplayPopup, TellsOnceWhenAllHaveBeenShown) {
    arrive();
    // The review is still open, so the queue has not ended.
    EXPECT_EQ(finished, 0);
    pressBack();
    run(0.1);
    EXPECT_EQ(finished, 1);
    // The review was already asked at level 10, so the queue is empty and the callback comes
    // without a popup.
    arrive();
    EXPECT_EQ(finished, 2) << "at once when there is none";

    reachLevel(20);
    arrive();
    // Clearing comes before the closing, so the callback of this third arrival is dropped and the
    // count stays at 2.
    display->Clear();
    review->OutNow();
    run(0.1);
    EXPECT_EQ(finished, 2);
}

TEST_F(DisplayPopup, TheNextPopupAppearsAsSoonAsThePreviousOneCloses) {
    // Two season results join the review that is due at level 10, which makes a queue of three:
    // championship, win points, review.
    for (const ERankingType type : {ERankingType::Championship, ERankingType::WinPoint})
        RankingManager::Instance()->OnRankingPrevSeasonResultInfo(
            std::make_shared<CNotifyRankingPrevSeasonResultInfo>(CNotifyRankingPrevSeasonResultInfo{
                .RankingType = type,
                .PrevSeasonRankingRecordInfos = {
                    std::make_shared<CPrevSeasonRankingRecordInfo>(CPrevSeasonRankingRecordInfo{.Rank = 1})}}));
    arrive();
    auto* first = PrefabManager::panel<PanelPopupRankingChampionShipReward>();
    auto* second = PrefabManager::panel<PanelPopupRankingWinpointReward>();
    ASSERT_TRUE(first->activeSelf());
    input.injectKey(Key::Escape);
    // Plays a single frame, where run() could hide a gap between the two popups.
    world.frame(0.01);
    EXPECT_FALSE(first->activeSelf());
    EXPECT_TRUE(second->activeSelf()) << "in the same frame";
    // Out() would normally play an outro. With the review waiting, the panel must be gone after
    // one frame.
    second->Out();
    world.frame(0.01);
    EXPECT_FALSE(second->activeSelf()) << "its outro is left out";
    EXPECT_TRUE(review->activeSelf());
}

TEST_F(DisplayPopup, TheNextPopupWaitsUntilAChestIsOpened) {
    auto* chest = PrefabManager::panel<PanelPopupChestOpenDirect>();
    // The chest is opened directly and not through the queue, which still has to wait for it.
    UIPopupPanelManager::PlayPopup(chest, false, UIPopupLevel::Middle);
    arrive();
    EXPECT_FALSE(review->activeSelf());
    chest->OutNow();
    run(0.1);
    // There was no second arrive(): the queue itself kept the review and went on once the chest
    // closed.
    EXPECT_TRUE(review->activeSelf());
}

TEST_F(DisplayPopup, ADoubleTapOnTheLeaguesResultDoesNotCloseThePageOfLeagues) {
    RankingManager::Instance()->OnRankingPrevSeasonResultInfo(
        std::make_shared<CNotifyRankingPrevSeasonResultInfo>(CNotifyRankingPrevSeasonResultInfo{
            .RankingType = ERankingType::WinPoint,
            .PrevSeasonRankingRecordInfos = {
                std::make_shared<CPrevSeasonRankingRecordInfo>(CPrevSeasonRankingRecordInfo{.Rank = 1})}}));
    arrive();
    auto* result = PrefabManager::panel<PanelPopupRankingWinpointReward>();
    run(1);
    // The first tap moves on to the divisions instead of closing the panel.
    tap(result->m_btnOk.get());
    run(0.1);
    EXPECT_TRUE(result->m_objDivisionInfos->activeSelf());
    // This tap follows just 0.1 seconds after the first, as in a double tap, and must have no
    // effect.
    tap(result->m_btnOk.get());
    run(0.1);
    EXPECT_TRUE(result->activeSelf());
    // After another second the same button closes the panel.
    run(1);
    tap(result->m_btnOk.get());
    run(0.1);
    EXPECT_FALSE(result->activeSelf());
}

TEST_F(DisplayPopup, ShowsNothingOutsideTheHomePageOrDuringTheTutorial) {
    // The review is due, but not at this position. The callback must come all the same, or whoever
    // waits for the end of the queue would be stuck.
    arrive(Position::InGameResultOut);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(review->activeSelf());
    // The review has not been asked yet at level 10, so here the tutorial step alone keeps it
    // away.
    for (const ETutorialStep step : {ETutorialStep::SoloMode, ETutorialStep::ChestOpen}) {
        account().SetTutorialStep(step, false);
        EXPECT_FALSE(isAsked());
    }
}

TEST_F(DisplayPopup, AnActionChosenInAPopupEndsTheQueue) {
    bool isDone = false;
    arrive();
    // The action raises the level so that a review is due again, and starts a new queue from
    // within the closing of the old one.
    review->SetEventAfterOut([&] {
        isDone = true;
        reachLevel(20);
        display->ExecuteDisplayingPopups(Position::Home);
    });
    review->OutNow();
    run(0.1);
    EXPECT_TRUE(isDone);
    EXPECT_TRUE(review->activeSelf());
    // The same panel is open again. If the old action were still attached, it would run once more
    // at the next closing.
    EXPECT_FALSE(review->IsExistEventAfterOut());
    // The first queue was replaced before it could report its end, and the second was started
    // without a callback.
    EXPECT_EQ(finished, 0);
}
