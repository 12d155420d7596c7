/*
 * Drives the quest page with made-up server notices and reads the result from the visible objects.
 * The fixture turns a list of quest states into a notice for the quest manager and sums up the
 * rows on the page as a short text. The tests open the page, send notices, let simulated time pass
 * and then compare what is shown or whether a tap has sent a request. The last test checks
 * separately which place in the game a quest's condition leads to.
 */
#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "pages/animalbook/PanelAnimalBook.h"
#include "pages/questbook/PanelPopupBuyProPass.h"
#include "pages/questbook/PanelPopupQuest.h"
#include "player/quests/QuestManager.h"

using namespace archery;

namespace {

class QuestPagesTest : public GearTest {
protected:
    // Negative seconds give a time in the past, which the tests use for gifts already due and
    // seasons already begun.
    static DateTime in(double seconds) { return DateTime::utcNow() + TimeSpan::seconds(seconds); }
    // Slots count from 1 in the order of the list. Apart from the slot only the state differs:
    // each quest stands at 2 of 5, even one given as Complete, so the page has to go by the state.
    void receiveDay(std::initializer_list<EDailyQuestState> states) {  // as an owner of the pass, who may change quests
        auto day = std::make_shared<CNotifyDailyQuestInfos>(CNotifyDailyQuestInfos{tomorrow, true, 2});
        for (const EDailyQuestState state : states)
            day->DailyQuestInfos.push_back(std::make_shared<CDailyQuestInfo>(
                CDailyQuestInfo{.Slot = static_cast<uint8_t>(day->DailyQuestInfos.size() + 1),
                                .QuestID = 1,
                                .QuestType = EDailyQuestType::Kill,
                                .CompleteCnt = 5,
                                .ProgressCnt = 2,
                                .State = state}));
        quests.SetDailyQuestInfo(day);
    }
    // The visible rows from top to bottom. "claim3": the third quest, whose reward can be claimed; "change2": the
    // second quest, which can be exchanged for another.
    std::string rows() const {
        std::vector<std::pair<std::string, std::string>> found;
        for (int i = 0; i < page->m_tableQuest->object().childCount(); ++i) {
            const SceneObject& row = *page->m_tableQuest->object().child(i);
            const auto* open = row.getComponent<UIQuestInfoSlot>();
            // A row without a UIQuestInfoSlot counts as done. The last character of the row's name
            // is the quest's slot, so "0000010001" with its collect button on becomes "claim1".
            std::string look = open ? "" : "done";
            if (open && isOn(open->m_btnCollect)) look += "claim";
            if (open && isOn(open->m_btnChangeQuest)) look += "change";
            if (row.activeSelf()) found.emplace_back(row.name, look + row.name.back());
        }
        // The names decide the order, not the positions of the children: "0000010001", a reward to
        // claim, sorts before "0000015002", a quest in progress. As text this works because the
        // names have the same length.
        std::ranges::sort(found);
        std::string text;
        for (const auto& [name, look] : found) text += look + " ";
        return text;
    }

    // One hour ahead, which the gift test relies on: a wait of 7'200 seconds ends after it.
    const DateTime tomorrow = in(3'600);
    QuestManager& quests = *QuestManager::Instance();
    PanelPopupQuest* page = PrefabManager::panel<PanelPopupQuest>();
};

}  // namespace

TEST_F(QuestPagesTest, RewardsComeFirstAndWhatHasBeenTakenLast) {
    using enum EDailyQuestState;
    receiveDay({Complete, Progress, Complete, Rewarded});
    PanelPopupQuest::PlayPopupQuest(true);
    run(1);
    EXPECT_EQ(rows(), "claim1 claim3 change2 done4 ");
    // Quest 2 is in progress, so a tap on its row must send nothing, whereas the collect button of
    // quest 1 must send a request.
    tap(page->m_tableQuest->object().find("0000015002"));
    EXPECT_FALSE(isRequestPending()) << "it is not done yet";
    tap(page->m_tableQuest->object().find("0000010001/Collect"));
    EXPECT_TRUE(isRequestPending());
    // Stands for the state after the reward was taken: quest 1 moves down to the done rows and
    // quest 2, now complete, moves up. The page is already open and no time is run before the
    // check, so the notice itself has to rearrange the rows.
    receiveDay({Rewarded, Complete, Complete, Rewarded});
    EXPECT_EQ(rows(), "claim2 claim3 done1 done4 ");
}

TEST_F(QuestPagesTest, OfTheGiftsOnlyTheNextOneOpens) {
    // With this setting the fourth gift depends on the pass, which the two cases with three gifts
    // taken tell apart.
    CReferenceManager::Instance().RegistRefQuestConfig({{"DailyGift_Is4thSlotForProOnly", "1"}});
    // One letter per gift in looks. {2, false, 60, "--wx"}: two are taken, the third is due in 60
    // seconds and the fourth stays locked behind it. A negative wait means that the next gift is
    // due already.
    const struct {
        uint8_t taken;
        bool hasPass;
        double wait;
        std::string looks;  // t: its time has come, w: waits, x: locked, -: taken
    } cases[] = {{0, false, -1, "txxx"}, {2, false, 60, "--wx"}, {3, false, -1, "---t"},
                 {3, true, -1, "---t"},  {4, true, -1, "----"},  {1, false, 7'200, "-wxx"}};
    PanelPopupQuest::PlayPopupQuest(true);
    for (const auto& [taken, hasPass, wait, looks] : cases) {
        auto day = std::make_shared<CNotifyDailyGiftInfos>(CNotifyDailyGiftInfos{tomorrow, taken, hasPass, in(wait)});
        day->DailyGiftInfos = records<CDailyGiftInfo>({{1}, {2}, {3}, {4}});
        quests.SetDailyGiftInfo(day);
        run(1);
        std::string seen;
        // The first match wins, so a slot that can be collected reads 't' whatever else it shows,
        // and 'x' remains for a slot with none of the three marks.
        for (const auto& slot : page->m_listDailyGiftSlots)
            seen += isOn(slot->m_objCollectAble)     ? 't'
                    : isOn(slot->m_labelAcquireTime) ? 'w'
                    : isOn(slot->m_objCollected)     ? '-'
                                                     : 'x';
        EXPECT_EQ(seen, looks) << int{taken};
        // Only with three gifts taken is the fourth the next one. Both such cases look the same,
        // "---t"; only the tap shows whether the pass matters.
        if (taken != 3) continue;
        tap(&page->m_listDailyGiftSlots[3]->object());
        EXPECT_EQ(isRequestPending(), hasPass) << "the last one is for owners of the pass";
        UIPopupPanelManager::Instance()->CloseTouchDefence();
    }
    // Still the last case, so the order of the table matters: one gift is taken and the second,
    // index 1, is due in two hours, but the day ends in one.
    EXPECT_TRUE(isOn(page->m_listDailyGiftSlots[1]->m_objLockExpired)) << "the day ends before this gift is due";
}

TEST_F(QuestPagesTest, RewardsStayOnThePageAfterTheSeasonHasEnded) {
    // Yields four flags: the time left in the season, the time left for rewards, the pass itself
    // and the notice that all is over. The short run lets the page take in the new season before
    // they are read.
    const auto receiveSeason = [&](EQuestPassSeasonState state, double end, double rewardEnd) {
        quests.SetQuestPassSeasonInfo(std::make_shared<CNotifyQuestPassSeasonInfo>(
            CNotifyQuestPassSeasonInfo{1, in(-9), in(end), state, in(rewardEnd), in(end), in(rewardEnd)}));
        run(0.1);
        return std::tuple(isOn(page->m_objEndTime), isOn(page->m_objRewardExpireTime),
                          page->m_objQuestPass->activeSelf(), page->m_objFinish->activeSelf());
    };
    PanelPopupQuest::PlayPopupQuest(false);
    using State = EQuestPassSeasonState;
    EXPECT_EQ(receiveSeason(State::Running, 9, 99), std::tuple(true, false, true, false));
    // The season has ended but its rewards last 99 seconds more, so the pass stays and only the
    // countdown changes. Once both times are up, as in the next line, the closing notice replaces
    // it.
    EXPECT_EQ(receiveSeason(State::Dormancy, 0, 99), std::tuple(false, true, true, false));
    EXPECT_EQ(receiveSeason(State::Dormancy, 0, 0), std::tuple(false, false, false, true));
}

TEST_F(QuestPagesTest, ThePassIsOfferedOverTheOpenPage) {
    CReferenceManager::Instance().RegistRefQuestConfig({{"ProPass_PurchasePopup_ShowSetup", "1"}});
    quests.SetQuestPassSeasonInfo(std::make_shared<CNotifyQuestPassSeasonInfo>(CNotifyQuestPassSeasonInfo{
        .SeasonNum = 1, .State = EQuestPassSeasonState::Running, .ProPassSaleEndTime = tomorrow}));
    const auto* offer = PrefabManager::panel<PanelPopupBuyProPass>();
    PanelPopupQuest::PlayPopupQuest(false);
    // The same routine is started twice over one opened page: the first run brings up the offer,
    // which the back button closes, and the second must not bring it up again.
    for (const bool isOffered : {true, false}) {
        page->startRoutine(page->OpenProPassPurchaseCoroutine());
        run(2);
        EXPECT_EQ(offer->activeSelf(), isOffered);
        pressBack();
        run(1);
    }
}

TEST_F(QuestPagesTest, OnlyANewPassIsCelebrated) {
    const auto isCelebrated = [&](bool hasPass) {
        CNotifyQuestPassTierInfos tiers;
        tiers.IsHaveProPass = hasPass;
        quests.SetQuestPassTierInfo(std::make_shared<CNotifyQuestPassTierInfos>(tiers));
        run(0.1);
        return isOn(page->m_aniProPassOpenDirection);
    };
    // The first call only sets what the player owns before the page opens, and its result is
    // dropped. Then the pass is reported as owned: after false that is a change and is celebrated,
    // after true it is not.
    for (const bool isOwned : {true, false}) {
        isCelebrated(isOwned);
        PanelPopupQuest::PlayPopupQuest(false);
        run(1);
        EXPECT_EQ(isCelebrated(true), !isOwned);
        page->OutNow();
    }
}

TEST_F(QuestPagesTest, EachQuestLeadsToWhereItCanBeDone) {
    using Type = QuestShortcut::UIShortcutType;
    using enum EGeneralQuestConditionType;
    // Condition, expected target and expected rarity, where 0 means that the condition names no
    // rarity. The value 255 in the last row has to end at None like a quest without a condition.
    const std::tuple<EGeneralQuestConditionType, Type, int> general[] = {
        {None, Type::None, 0},
        {DuelWin, Type::Duel, 0},
        {VictoryChestOpen, Type::MainLobby, 0},
        {BowUpgrade, Type::BowUpgrade, 0},
        {EpicBowUpgrade, Type::BowUpgrade, 3},
        {AnimalUpgrade, Type::AnimalLureUpgrade, 0},
        {RareAnimalUpgrade, Type::AnimalLureUpgrade, 2},
        {BoosterItemGet, Type::ShopGoods, 0},
        {ChampionshipRankingSeasonFinalTop1, Type::Champion, 0},
        {static_cast<EGeneralQuestConditionType>(255), Type::None, 0}};
    for (const auto& [condition, type, rarity] : general) {
        const QuestShortcut way = QuestShortcut::Of(condition);
        EXPECT_EQ(std::pair(way.Type, int{way.Rarity}), std::pair(type, rarity)) << static_cast<int>(condition);
    }
    // Here the shortcut is made from a set of conditions instead of a single type: the mode gives
    // the target and the listed stage is carried along as StageID.
    const QuestShortcut duel = QuestShortcut::Of({.Mode = EGameMode::Duel, .StageIDs = {4}});
    EXPECT_EQ(std::pair(duel.Type, duel.StageID), std::pair(Type::Duel, 4));
    EXPECT_FALSE(duel.IsOpen()) << "that stage is still locked";
    EXPECT_EQ(QuestShortcut::Of({.AnimalIDs = {1002}}).ItemID, 1002);

    // A precondition: if some lure could be upgraded, Execute() might lead elsewhere and the check
    // below would no longer cover the case without one.
    ASSERT_FALSE(account().GetAnimalLureUpgradeAbleItem(0));
    QuestShortcut::Of(AnimalUpgrade).Execute();
    EXPECT_TRUE(PrefabManager::panel<PanelAnimalBook>()->activeSelf()) << "although no lure can be upgraded";
}
