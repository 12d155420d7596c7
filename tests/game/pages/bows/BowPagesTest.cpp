// The prices of a bow's next level and rank, and what the player gets for them.

#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/bows/PanelPopupBowLevelUp.h"
#include "pages/bows/PanelPopupBowLevelUpdirect.h"
#include "pages/bows/PanelPopupBowRankUp.h"
#include "ui/texts/LocalizeUtility.h"

using namespace archery;

namespace {

// The one bow of these tests; own() gives it to the player and the answers of the server name it.
constexpr int32_t Bow = 101;
constexpr int32_t Coin = static_cast<int32_t>(ECostType::Coin);

// Shows the bow pages with small tables of known prices. A test calls own() for the player's bow,
// opens a page, taps, and then plays the server: own() again for the changed bow, followed by
// answer() for the reply.
class BowPages : public GearTest {
protected:
    BowPages() {
        CReferenceManager& tables = CReferenceManager::Instance();
        // A row holds the price of reaching its level: level 2 takes 4 cards and 100 coins. Ranks
        // work the same way, with 50 coins for rank 2.
        tables.RegistRefBowLevelGroup(
            {{.GroupID = 1, .Level = 1, .CardAmount = 1, .DrawTime = 8000, .ReloadTime = 7000},
             {.GroupID = 1, .Level = 2, .CardAmount = 4, .CostType = Coin, .CostAmount = 100, .DrawTime = 6800},
             {.GroupID = 1, .Level = 3, .CardAmount = 9, .CostType = Coin, .CostAmount = 900, .DrawTime = 6600}});
        tables.RegistRefBowRankGroup({{.GroupID = 1, .Rank = 1},
                                      {.GroupID = 1, .Rank = 2, .CostType = Coin, .CostAmount = 50},
                                      {.GroupID = 1, .Rank = 3, .CostType = Coin, .CostAmount = 70}});
        // Mission 7 has a name and can be paid off for 100 gems. Mission 8 has a price but no
        // name, and the page offers no payment for it.
        tables.RegistRefBowRankUpKillMission({{.RankUpMissionID = 7,
                                               .RankUpMissionName = "Gear_Equip",
                                               .CostType = static_cast<uint8_t>(ECostType::Cash),
                                               .CostAmount = 100},
                                              {.RankUpMissionID = 8, .CostAmount = 100}});
        // Loads the data again, so that it is built from the tables registered above.
        DataManager::Instance().Clear();
        DataManager::Instance().Load();
    }

    // Replaces the player's bows with this single one. Each mission needs 10 kills, so the default
    // of 10 makes it complete and 3 leaves it in progress. The second slot gets mission 8, the
    // others mission 7.
    static void own(int16_t level, uint8_t rank, int32_t cards, int32_t kills = 10, uint8_t missions = 1) {
        CBowInfo bow{.BowID = Bow, .Level = level, .Rank = rank, .IsAttached = true, .CardAmount = cards};
        for (uint8_t slot = 1; slot <= missions; ++slot)
            bow.BowRankUpMissionInfos.push_back(std::make_shared<CBowRankUpMissionInfo>(
                CBowRankUpMissionInfo{.Slot = slot,
                                      .MissionID = slot == 2 ? 8 : 7,
                                      .MissionType = EBowRankUpMissionType::Kill,
                                      .CompleteCnt = 10,
                                      .ProgressCnt = kills,
                                      .State = kills < 10 ? EMissionState::Progress : EMissionState::Complete}));
        account().SetBowInfos(records<CBowInfo>({bow}));
    }
    void openLevel() {
        PanelPopupBowLevelUp::PlayPopupBowLevelUp(Bow, {});
        run(1);
    }
    void openRank() {
        PanelPopupBowRankUp::PlayPopupBowRankUp(Bow);
        run(1);
    }

    PanelPopupBowLevelUp* level = PrefabManager::panel<PanelPopupBowLevelUp>();
    PanelPopupBowLevelUpdirect* result = PrefabManager::panel<PanelPopupBowLevelUpdirect>();
    PanelPopupBowRankUp* rank = PrefabManager::panel<PanelPopupBowRankUp>();
};

}  // namespace

TEST_F(BowPages, ALevelNeedsItsCardsAndItsPrice) {
    // One coin less than level 2 costs. The cards are short as well at first, with 3 of 4.
    account().SetMoneyInfo({.Coin = 99});
    own(1, 1, 3);
    openLevel();
    tap(&level->m_btnUpgradeOff->object());
    EXPECT_FALSE(isRequestPending());
    confirmNotice();
    EXPECT_TRUE(level->activeSelf()) << "it tells how many are missing";
    pressBack();

    // With enough cards the active button appears, although the coins do not suffice; these are
    // checked at the tap.
    own(1, 1, 4);
    openLevel();
    EXPECT_EQ(level->m_btnUpgradeOn->m_labelCost->text, "100");
    tap(&level->m_btnUpgradeOn->object());
    EXPECT_FALSE(isRequestPending()) << "one coin is missing";
    confirmNotice();
    // Unlike the notice about cards, the one about coins takes the player away from this page.
    EXPECT_FALSE(level->activeSelf());
}

TEST_F(BowPages, ADoubleTapBuysOneLevelAndARefusalNone) {
    // Enough for two levels at 100 coins, so a lack of money cannot be what stops a second
    // purchase.
    account().SetMoneyInfo({.Coin = 200});
    own(1, 1, 4);
    openLevel();
    SceneObject* button = &level->m_btnUpgradeOn->object();
    int taps = 0;
    // Counts the taps that reach the button, whatever the page makes of them.
    UIEvents::Instance().onTap.add(level, "count", [&](const SceneObject* tapped) { taps += tapped == button; });
    const Vec2 place = UIRoot::current()->screenPoint(button->position());
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
        // Two fingers press and lift on the same place within the same frames, which is the
        // closest form of a double tap.
        for (const int finger : {0, 1}) input.injectTouch(finger, phase, place);
        world.frame(0.01);
    }
    tap(button);
    // Of both fingers and the later tap one gets through, as the waiting request blocks the
    // screen.
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(isRequestPending());

    // The refusal comes without a change to the bow or the coins, so the page must still show
    // level 1 and allow another try.
    answer(server().LevelUpBowAckEvent, {EErrorCode::INVALID, Bow});
    confirmNotice();
    EXPECT_TRUE(level->activeSelf());
    EXPECT_EQ(level->m_labelLevel->text, "1");
    EXPECT_EQ(account().Coin(), 200);

    tap(button);
    // The bow changes before the answer arrives, so the result page finds the new level in the
    // account.
    own(2, 1, 0);
    answer(server().LevelUpBowAckEvent, {EErrorCode::SUCCESS, Bow});
    EXPECT_FALSE(level->activeSelf());
    EXPECT_TRUE(result->activeSelf());
    // The result starts with the old level and reveals the new one during its animation.
    EXPECT_EQ(result->m_labelLevel->text, "1");
    run(3);
    EXPECT_EQ(result->m_labelNextLevel->text, "2");
    tap(result->m_btnOk.get());
    answer(server().LevelUpBowAckEvent, {EErrorCode::SUCCESS, Bow});
    EXPECT_FALSE(result->activeSelf()) << "a second answer is ignored";
}

// The tables know a third level and rank, which this bow does not reach.
TEST_F(BowPages, TheLastLevelAndRankHaveNoPrice) {
    // With 99 cards the 9 for the third level would be there, so the missing price is not due to a
    // lack of cards.
    own(2, 2, 99);
    openLevel();
    EXPECT_TRUE(isOn(level->m_objFullUpgrade));
    for (const auto& button : {level->m_btnUpgradeOn, level->m_btnUpgradeOff}) EXPECT_FALSE(isOn(button));
    EXPECT_FALSE(isOn(level->m_labelLevelCount));
    pressBack();
    openRank();
    ASSERT_TRUE(rank->activeSelf());
    EXPECT_FALSE(isOn(rank->m_btnUpgrade));
    EXPECT_FALSE(isOn(rank->m_btnNotUpgrade));
    // The bow does carry a mission here, but at the last rank its title must stay hidden.
    EXPECT_FALSE(isOn(rank->m_objMissionTitle)) << "it has no missions";
}

TEST_F(BowPages, SkippingAMissionCostsOnlyItsRemainingPart) {
    // 3 of 10 kills are done, so 7 tenths of the mission's 100 gems remain to be paid: 70.
    own(2, 1, 0, 3);
    // The coins are exactly the price of rank 2, while the gems are one short of the 70.
    account().SetMoneyInfo({.Coin = 50, .Cash = 69});
    openRank();
    EXPECT_TRUE(isOn(rank->m_btnNotUpgrade));
    EXPECT_FALSE(isOn(rank->m_btnUpgrade));
    // Leaves out inactive slots, so the number found is that of the missions shown.
    const auto missions = rank->m_Grid->object().getComponentsInChildren<UISlotBowRankMission>(false);
    ASSERT_EQ(missions.size(), 1u);
    const Ref<UICostButton> payOff = missions[0]->m_btnMissionClear;
    EXPECT_EQ(payOff->m_labelCost->text, "70");
    tap(&payOff->object());
    EXPECT_FALSE(isRequestPending()) << "one gem is missing";
    confirmNotice();
    EXPECT_TRUE(rank->activeSelf());

    account().SetMoneyInfo({.Coin = 50, .Cash = 70});
    tap(&payOff->object());
    EXPECT_TRUE(isRequestPending());
    // The default of 10 kills completes the mission, which frees the button for the rank.
    own(2, 1, 0);
    answer(server().ImmediatelyCompleteBowRankUpMissionAckEvent, {EErrorCode::SUCCESS, Bow, 1});
    EXPECT_FALSE(isOn(payOff));
    EXPECT_EQ(rank->m_btnUpgrade->m_labelCost->text, "50");
    tap(&rank->m_btnUpgrade->object());
    EXPECT_TRUE(isRequestPending());
    // The new rank brings its mission back to 0 kills, but there is no further rank to buy.
    own(2, 2, 0, 0);
    answer(server().RankUpBowAckEvent, {EErrorCode::SUCCESS, Bow});
    EXPECT_EQ(rank->m_labelRank->text, LocalizeUtility::LocalizeFormat("Rank_Num", 2));
    EXPECT_FALSE(isOn(rank->m_btnUpgrade)) << "it was the last one";
}

TEST_F(BowPages, TheMissionsScrollToTheFirstOneAfterANewRank) {
    // Nine missions give the list enough length to scroll. The second slot holds the mission
    // without a name.
    own(2, 1, 0, 3, 9);
    openRank();
    const auto missions = rank->m_Grid->object().getComponentsInChildren<UISlotBowRankMission>(false);
    ASSERT_EQ(missions.size(), 9u);
    EXPECT_TRUE(isOn(missions[0]->m_btnMissionClear));
    EXPECT_FALSE(isOn(missions[1]->m_btnMissionClear)) << "one without a name is not for sale";

    const auto place = [&] { return rank->m_ScrollView->object().localPosition().y; };
    const float start = place();
    // Scrolls by 100, lets the answer arrive and returns how far the list is from its start. It
    // takes the two kinds of events and answers, hence the generic parameters.
    const auto scrollAndAnswer = [&](auto& event, const auto& ack) {
        rank->m_ScrollView->MoveRelative({0, 100});
        run(0.1);
        answer(event, ack);
        run(0.1);
        return place() - start;
    };
    using PaidOff = CImmediatelyCompleteBowRankUpMissionAck;
    // Paying off a mission keeps the place in the list, so the 100 remain.
    EXPECT_EQ(
        scrollAndAnswer(server().ImmediatelyCompleteBowRankUpMissionAckEvent, PaidOff{EErrorCode::SUCCESS, Bow, 1}),
        100);
    // The list was at 100 and is scrolled by another 100 first, so 0 shows that the new rank took
    // it back to the top.
    EXPECT_EQ(scrollAndAnswer(server().RankUpBowAckEvent, CRankUpBowAck{EErrorCode::SUCCESS, Bow}), 0);
}
