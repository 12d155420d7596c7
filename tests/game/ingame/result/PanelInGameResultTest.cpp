/*
 * Feeds the result panel with made-up round-end data and reads back its labels, gauges and active
 * flags. The coin and record tests only hand over data and look at once, without playing the
 * panel. The other two begin a hunt, play the panel as a popup and let time run, since the count,
 * the skip area and the claim button change as its animation advances. What the panel takes for a
 * record also depends on the account's lures and on the results shown before, so the order of
 * calls matters.
 */
#include "backdrop/LobbyManager.h"
#include "game/hunt/animals/HerdFixture.h"
#include "ingame/result/PanelInGameResult.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"

using namespace archery;

namespace {

using Step = PanelInGameResult::ResultDirectionStep;

class PanelInGameResultTest : public HerdTest {
protected:
    PanelInGameResultTest() {
        Localization::Instance().import("hunt", *readFile(fs::path(SOURCE_DIR) / "content/terms/hunt.csv"));
        page = PrefabManager::panel<PanelInGameResult>();
    }
    // The default coins stay below the daily limit, 3 of 5, and their 1200 is the amount that
    // expectFinalValues looks for.
    void show(int animalID, int score, CDailyFieldCoinRewardInfo coins = {5, 3, 1200}) {
        auto info = std::make_shared<CNotifyHuntingRoundEndInfo>();
        info->SpawnID = 1;
        info->AnimalID = animalID;
        info->Score = score;
        info->DailyFieldCoinRewardInfo = std::make_shared<CDailyFieldCoinRewardInfo>(coins);
        page->SetUIData(info);
    }
    bool isRecord() const { return page->m_objNewRecord->activeSelf(); }
    bool isNewAnimal() const { return page->m_objNewAnimal->activeSelf(); }
    std::string score() const { return page->m_AnimalInfo->m_labelPoint->text; }
    // Holds only after show() with a score of 1284 and the default coins. The claim button must be
    // visible together with its parents, while for the skip area its own flag is enough.
    void expectFinalValues() const {
        EXPECT_EQ(score(), "1,284");
        EXPECT_EQ(page->m_labelCoin->text, "1,200");
        EXPECT_TRUE(page->m_btnClaim->activeInHierarchy());
        EXPECT_FALSE(page->m_btnSkip->activeSelf());
    }

    PanelInGameResult* page;
};

}  // namespace

TEST_F(PanelInGameResultTest, CoinsAreShownUntilTheDailyLimitIsReached) {
    struct Case {
        CDailyFieldCoinRewardInfo coins;
        float gauge;
        bool isLimit;
    };
    // The gauge is the second number divided by the first: 3 / 5 = 0.6 and 5 / 5 = 1. With 0 of 0
    // it must be a plain 0, and the limit counts as reached.
    for (const Case& c : {Case{{5, 3, 120}, 0.6f, false}, Case{{5, 5, 0}, 1, true}, Case{{0, 0, 0}, 0, true}}) {
        show(0, 100, c.coins);
        EXPECT_FLOAT_EQ(page->m_sprGaugeCoin->fillAmount, c.gauge);
        EXPECT_EQ(page->m_objCoinLimit->activeSelf(), c.isLimit);
        EXPECT_EQ(page->m_labelCoin->object().activeSelf(), !c.isLimit);
    }
    // The last case left the limit notice switched on, so this shows that missing data clears it.
    page->SetUIData(nullptr);
    EXPECT_FALSE(page->m_objCoinLimit->activeSelf());
    EXPECT_EQ(page->m_sprGaugeCoin->fillAmount, 0);
}

TEST_F(PanelInGameResultTest, OnlyRecordsAndNewAnimalsAreAnnounced) {
    const auto own = [](int animalID, int best) {
        return std::make_shared<CAnimalInfo>(CAnimalInfo{.AnimalID = animalID, .LureLevel = 1, .BestScore = best});
    };
    // Deer has a lure but no score yet, Rabbit has a best score of 300 and Bear has no lure at
    // all.
    AccountManager::Instance().SetAnimalLureInfos({own(Deer, 0), own(Rabbit, 300)});
    struct Case {
        const char* what;
        int animalID, score;
        bool isRecord, isNewAnimal;
    };
    // The order matters, as each result shown raises the best score for the next: after 200, a
    // deer of 150 is no record but one of 250 is. An equal score is not enough, so Rabbit needs
    // 301. An animal is new only while it has no earlier score.
    const Case cases[] = {{"the first catch", Deer, 200, true, true},
                          {"worse than the first catch", Deer, 150, false, false},
                          {"better than both", Deer, 250, true, false},
                          {"only as good as in former hunts", Rabbit, 300, false, false},
                          {"better than in former hunts", Rabbit, 301, true, false},
                          {"without a lure", Bear, 10, true, true},
                          {"again", Bear, 10, false, false}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        show(c.animalID, c.score);
        EXPECT_EQ(isRecord(), c.isRecord);
        EXPECT_EQ(isNewAnimal(), c.isNewAnimal);
    }
}

TEST_F(PanelInGameResultTest, PartsComeOneAfterTheOtherAndBackLeavesForTheLobby) {
    begin(1, {Deer});
    show(Deer, 1284);
    UIPopupPanelManager::Play(page);
    // The data already holds 1284, yet the label starts from zero until the animation counts it
    // up.
    EXPECT_EQ(score(), "0");
    EXPECT_TRUE(runUntil(2, [&] { return score() != "0"; })) << "the stage's clip starts the count";
    EXPECT_FALSE(page->m_objNewRecord->activeInHierarchy());
    EXPECT_TRUE(runUntil(3, [&] { return page->DirectionStep() == Step::CoinInfoWaiting; }));
    EXPECT_EQ(score(), "1,284");
    EXPECT_TRUE(runUntil(3, [&] { return page->DirectionStep() == Step::Skip; }));
    expectFinalValues();
    EXPECT_TRUE(page->m_objNewRecord->activeInHierarchy());

    tap(page->m_btnClaim.get());
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Main);
    EXPECT_FALSE(page->activeSelf());
    // Leaving for the lobby also removes the deer that begin() spawned.
    EXPECT_TRUE(manager().ListAnimals().empty());
}

TEST_F(PanelInGameResultTest, ATapSkipsTheAnimationAndADuelGoesOnAfterwards) {
    begin(1, {Deer});
    round().LoadDuelMap(1);
    ASSERT_TRUE(waitUntilLoaded());
    round().SetSelectLureInfo({Deer, Rabbit});
    round().SelectAnimalLure(Rabbit);
    for (const int animal : {Deer, Rabbit, Bear}) {
        show(animal, 100);
        EXPECT_EQ(page->m_objNotCounted->activeSelf(), animal == Bear) << "only the two lured animals count";
    }
    // Wherever in the animation the tap falls, from its very start to 3.2 seconds in, the panel
    // must end up with the same values.
    for (const double moment : {0.0, 0.3, 1.0, 2.9, 3.2}) {
        SCOPED_TRACE(moment);
        manager().ClearInGame();
        spawn({Deer});
        show(Deer, 1284);
        UIPopupPanelManager::Play(page);
        run(moment);
        tap(page->object().find("Skip/Low/Text"));
        expectFinalValues();
        tap(page->m_btnClaim.get());
        EXPECT_TRUE(page->activeSelf()) << "an extra tap where the button has just appeared";
        run(1);
        expectFinalValues();

        tap(page->m_btnCoinInfo.get());
        EXPECT_TRUE(page->m_objTooptipCoinInfo->activeInHierarchy());
        EXPECT_TRUE(page->m_labelCoinResetTime->text.starts_with("New rewards in "));
        tap(page->object().find("Picture"));
        EXPECT_FALSE(page->m_objTooptipCoinInfo->activeSelf());

        // With the tooltip closed, back closes the panel itself. In a duel this returns to the
        // running game instead of the lobby.
        pressBack();
        EXPECT_FALSE(page->activeSelf());
        EXPECT_EQ(LobbyManager::Instance()->GameState(), CommonDefine::GameStateTypes::InGame);
        EXPECT_TRUE(round().IsVisibleRoundObject());
        run(0.6);  // every hunt takes longer than this
    }
}
