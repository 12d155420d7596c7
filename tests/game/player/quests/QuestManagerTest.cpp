/*
 * Tests the daily quests, the daily gifts and the quest pass that QuestManager keeps. The tests
 * hand it notices as shared pointers and read back the merged lists, the queue of progress news or
 * the number of rewards to claim. Notices of one day or season build on each other, so the order
 * in which a test sends them matters. Settings and pass tiers come from the reference tables, and
 * the tests that add pass tiers reload DataManager before they use them.
 */
#include <thread>

#include "engine/base/SettingsStore.h"
#include "game/player/account/AccountFixture.h"
#include "net/game/CNetworkManager.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "player/quests/QuestManager.h"

namespace archery {

class QuestManagerTest : public AccountFixture {
protected:
    QuestManager& quests = *QuestManager::Instance();
};

TEST_F(QuestManagerTest, ChangesOfADayAreMergedAndANewDayStartsAfresh) {
    const DateTime today = DateTime::fromParts(2026, 3, 2), tomorrow = DateTime::fromParts(2026, 3, 3);
    // Sends the same slots as quests and as gifts and returns both list sizes, so each expectation
    // checks the two merges together.
    const auto receive = [&](DateTime end, std::initializer_list<uint8_t> slots) {
        auto day = std::make_shared<CNotifyDailyQuestInfos>(CNotifyDailyQuestInfos{end});
        auto gifts = std::make_shared<CNotifyDailyGiftInfos>(CNotifyDailyGiftInfos{end});
        for (const uint8_t slot : slots) {
            day->DailyQuestInfos.push_back(std::make_shared<CDailyQuestInfo>(CDailyQuestInfo{.Slot = slot}));
            gifts->DailyGiftInfos.push_back(std::make_shared<CDailyGiftInfo>(CDailyGiftInfo{slot}));
        }
        quests.SetDailyQuestInfo(day);
        quests.SetDailyGiftInfo(gifts);
        return std::pair(quests.DailyQuestInfo()->DailyQuestInfos.size(),
                         quests.DailyGiftInfo()->DailyGiftInfos.size());
    };
    EXPECT_EQ(receive(today, {1, 2, 3}), std::pair(size_t{3}, size_t{3}));
    // The day's end is unchanged, so slot 2 replaces its earlier entry and slot 4 is added: 1, 2,
    // 3 and 4 remain.
    EXPECT_EQ(receive(today, {2, 4}), std::pair(size_t{4}, size_t{4}));
    // Another end means another day. The four entries are dropped and only the new slot 1 is left.
    EXPECT_EQ(receive(tomorrow, {1}), std::pair(size_t{1}, size_t{1}));
}

TEST_F(QuestManagerTest, ANewSeasonHasNoTiersOfTheOldOne) {
    const auto receive = [&](int32_t season, std::initializer_list<CQuestPassTierInfo> tiers) {
        quests.SetQuestPassTierInfo(std::make_shared<CNotifyQuestPassTierInfos>(
            CNotifyQuestPassTierInfos{.QuestPassSeasonNum = season, .QuestPassTierInfos = records(tiers)}));
        std::vector<int> ids;
        for (const auto& tier : quests.QuestPassTierInfo()->QuestPassTierInfos) ids.push_back(tier->TierID);
        return ids;
    };
    EXPECT_EQ(receive(1, {{2}}), (std::vector{2}));
    // The season is the same, so tier 2 stays. The result is in the order of the tier IDs, not of
    // their arrival.
    EXPECT_EQ(receive(1, {{1}}), (std::vector{1, 2}));
    // A new season number is enough to drop the old tiers, even if the notice brings none of its
    // own.
    EXPECT_EQ(receive(2, {}), std::vector<int>{});
}

TEST_F(QuestManagerTest, ProgressWaitsToBeShownOnceForEachQuest) {
    // At most two quests may wait to be shown, which decides the fate of the last notice below.
    CReferenceManager::Instance().RegistRefQuestConfig({{"QuestProgressBanner_DisplayLimit", "2"}});
    // Takes the quest by value to complete it: the goal is 5 for all, and a state that was not
    // given becomes Progress. The date is fixed, so all notices belong to one day and are compared
    // with the one before.
    const auto receive = [&](CDailyQuestInfo quest) {
        quest.CompleteCnt = 5;
        quest.State = quest.State == EDailyQuestState::None ? EDailyQuestState::Progress : quest.State;
        auto day = std::make_shared<CNotifyDailyQuestInfos>(CNotifyDailyQuestInfos{DateTime::fromParts(2026, 3, 2)});
        day->DailyQuestInfos = records({quest});
        quests.SetDailyQuestInfo(day);
    };
    receive({.Slot = 1, .QuestID = 1, .ProgressCnt = 3});
    EXPECT_EQ(quests.GetQueueProgressQuestCount(), 0) << "the day's first notice is no news";
    // The two steps from 3 to 4 and from 4 to 5 share one entry in the queue, which keeps the
    // first count and takes over the last.
    receive({.Slot = 1, .QuestID = 1, .ProgressCnt = 4});
    receive({.Slot = 1, .QuestID = 1, .ProgressCnt = 5});
    // Quest 2 adds nothing: it starts without progress, then gains some when it is already
    // rewarded, and finally keeps its count as a quest of the pass.
    receive({.Slot = 2, .QuestID = 2, .ProgressCnt = 0});
    receive({.Slot = 2, .QuestID = 2, .ProgressCnt = 2, .State = EDailyQuestState::Rewarded});
    receive({.Slot = 2, .QuestID = 2, .ProgressCnt = 2, .IsProPassQuest = true});
    EXPECT_EQ(quests.GetQueueProgressQuestCount(), 1);
    // Quest 7 is compared with zero and not with the 5 of quest 1, although both use slot 1. With
    // it the queue reaches its limit.
    receive({.Slot = 1, .QuestID = 7, .ProgressCnt = 1});  // another quest in the first one's slot
    receive({.Slot = 3, .QuestID = 3, .ProgressCnt = 1});  // one too many
    // An empty queue gives a null pointer, which becomes three zeros here so that it can be
    // compared like the other results.
    const auto next = [&] {
        const auto news = quests.DeQueueProgressQuest();
        return news ? std::tuple(news->QuestID, news->PrevCount, news->CurrCount) : std::tuple(0, 0, 0);
    };
    EXPECT_EQ(next(), std::tuple(1, 3, 5));
    EXPECT_EQ(next(), std::tuple(7, 0, 1));
    EXPECT_EQ(next(), std::tuple(0, 0, 0));
}

TEST_F(QuestManagerTest, TheQuestNearestToItsEndIsShown) {
    auto day = std::make_shared<CNotifyDailyQuestInfos>();
    // CompleteCnt is the goal and ProgressCnt the part done, so quest(4, 2, 4, ...) stands at 2 of
    // 4.
    const auto quest = [](uint8_t slot, int32_t done, int32_t goal, EDailyQuestState state) {
        return CDailyQuestInfo{.Slot = slot, .CompleteCnt = goal, .ProgressCnt = done, .State = state};
    };
    using State = EDailyQuestState;
    day->DailyQuestInfos = records({quest(1, 0, 5, State::Progress), quest(2, 5, 5, State::Complete)});
    quests.SetDailyQuestInfo(day);
    // Quest 1 has no progress yet and quest 2 is already complete, so there is nothing to show.
    EXPECT_FALSE(quests.GetDailyQuestProgressInfo());
    day = std::make_shared<CNotifyDailyQuestInfos>();
    day->DailyQuestInfos = records({quest(3, 1, 2, State::Progress), quest(4, 2, 4, State::Progress)});
    quests.SetDailyQuestInfo(day);
    // Both new quests are half done, with 1 of 2 and 2 of 4, but slot 3 needs one more step and
    // slot 4 two.
    EXPECT_EQ(quests.GetDailyQuestProgressInfo()->Slot, 3);
}

TEST_F(QuestManagerTest, GiftsAreTakenInTurnAndTheLastOneWithThePass) {
    // With this setting the fourth gift needs the pass, which the two cases with three gifts taken
    // tell apart.
    CReferenceManager::Instance().RegistRefQuestConfig({{"DailyGift_Is4thSlotForProOnly", "1"}});
    const DateTime past = DateTime::fromParts(2026, 1, 1), future = DateTime::fromParts(9999, 1, 1);
    struct Case {
        uint8_t taken;
        bool hasPass;
        DateTime next;
        int count;
    };
    // Without any notice the count is zero instead of an error.
    EXPECT_EQ(quests.GetDailyGiftRewardAbleCount(), 0);
    // A gift counts when its time has passed and the next slot is open to the player. After slot 3
    // the pass decides, and after slot 4 no gift is left, even with the pass.
    for (const Case& c : {Case{0, false, past, 1}, Case{0, false, future, 0}, Case{3, false, past, 0},
                          Case{3, true, past, 1}, Case{4, true, past, 0}}) {
        quests.SetDailyGiftInfo(std::make_shared<CNotifyDailyGiftInfos>(
            CNotifyDailyGiftInfos{.RewardedSlot = c.taken, .IsProPassApplied = c.hasPass, .RewardTime = c.next}));
        // A uint8_t would be printed as a character, so it is converted for the message.
        EXPECT_EQ(quests.GetDailyGiftRewardAbleCount(), c.count) << int{c.taken} << c.hasPass;
    }
}

TEST_F(QuestManagerTest, AGiftThatBecomesDueIsNoticed) {
    const DateTime soon = CNetworkManager::Instance().ServerTime() + TimeSpan::milliseconds(300);
    // The daily refresh is put far away so that only the reward time can fall due during the test.
    quests.SetDailyGiftInfo(std::make_shared<CNotifyDailyGiftInfos>(
        CNotifyDailyGiftInfos{.NextDailyRefreshTime = DateTime::fromParts(9999, 1, 1), .RewardTime = soon}));
    int due = 0;
    // Adds up the counts instead of the calls. Calls without a due gift add zero, so a total of 1
    // means that the gift was announced exactly once.
    quests.RefreshQuest.add(&quests, "test", [&] { due += quests.GetDailyGiftRewardAbleCount(); });
    // The loop takes at least 400 milliseconds of real time and 4 seconds of game time, so the 300
    // milliseconds pass on either clock.
    for (int i = 0; i < 400; ++i) {
        world.frame(0.01);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(due, 1);
}

TEST_F(QuestManagerTest, RewardsOfThePassAreCountedWhileTheyCanBeClaimed) {
    // Every tier has a free reward and one for the pass, so an unlocked tier is worth up to two
    // claims.
    const auto tier = [](uint8_t id) { return CRefQuestPass{.ID = id, .FreeRewardType = 1, .ProRewardType = 1}; };
    CReferenceManager::Instance().RegistRefQuestPass({tier(1), tier(2), tier(3), tier(4)});
    // DataManager is emptied and loaded again so that it works with the pass tiers registered just
    // before.
    DataManager::Instance().Clear();
    DataManager::Instance().Load();
    const auto reward = std::make_shared<CRewardInfo>();
    // Tiers 1 and 2 carry a reward in their record, which marks their free reward as received. The
    // rewards of the pass stay open.
    const auto receiveTiers = [&](uint8_t unlocked, bool isPro) {
        quests.SetQuestPassTierInfo(std::make_shared<CNotifyQuestPassTierInfos>(
            CNotifyQuestPassTierInfos{.UnlockTierID = unlocked,
                                      .IsHaveProPass = isPro,
                                      .QuestPassTierInfos = records<CQuestPassTierInfo>({{1, reward}, {2, reward}})}));
    };
    const auto receiveSeason = [&](EQuestPassSeasonState state, DateTime rewardEnd) {
        quests.SetQuestPassSeasonInfo(std::make_shared<CNotifyQuestPassSeasonInfo>(
            CNotifyQuestPassSeasonInfo{.State = state, .RewardEndTime = rewardEnd}));
    };
    receiveTiers(3, false);
    EXPECT_EQ(quests.GetQuestPassRewardAbleCount(), 0) << "no season";
    receiveSeason(EQuestPassSeasonState::Running, {});
    // Of the three unlocked tiers only the third still has its free reward.
    EXPECT_EQ(quests.GetQuestPassRewardAbleCount(), 1);
    receiveTiers(3, true);
    // The pass adds its rewards of tiers 1 to 3 to the free one of tier 3, which makes 4. Tier 4
    // is still locked.
    EXPECT_EQ(quests.GetQuestPassRewardAbleCount(), 4);
    EXPECT_FALSE(quests.IsLastTierUnlock());
    // A season that is over still pays until its RewardEndTime. Once that has passed, the same
    // tiers count for nothing.
    receiveSeason(EQuestPassSeasonState::Dormancy, DateTime::fromParts(9999, 1, 1));
    EXPECT_EQ(quests.GetQuestPassRewardAbleCount(), 4);
    receiveSeason(EQuestPassSeasonState::Dormancy, DateTime::fromParts(2026, 1, 1));
    EXPECT_EQ(quests.GetQuestPassRewardAbleCount(), 0);
}

TEST_F(QuestManagerTest, ThePassIsOfferedOnceASeasonOrOnceADay) {
    // Any day of the month other than today will do, and both 1 and 2 exist in every month.
    const int today = DateTime::utcNow().day(), otherDay = today == 1 ? 2 : 1;
    // Rule 0 makes no offer, rule 1 one in each season and rule 2 one on each day. In season 7 a
    // last offer of 700 + otherDay blocks rule 1 but not rule 2, and 600 + today does the reverse.
    const struct {
        const char* rule;
        int last;  // the previous offer: 100 * season + day of the month
        bool hasPass, isOffered;
    } cases[] = {{"0", 0, false, false},
                 {"1", 0, false, true},
                 {"1", 700 + otherDay, false, false},
                 {"1", 600 + today, false, true},
                 {"2", 700 + otherDay, false, true},
                 {"2", 600 + today, false, false},
                 {"2", 0, true, false}};
    for (const auto& [rule, last, hasPass, isOffered] : cases) {
        CReferenceManager::Instance().RegistRefQuestConfig({{"ProPass_PurchasePopup_ShowSetup", rule}});
        playerSettings().setInt("playerprefs_popupquestin", last);
        quests.SetQuestPassTierInfo(
            std::make_shared<CNotifyQuestPassTierInfos>(CNotifyQuestPassTierInfos{.IsHaveProPass = hasPass}));
        quests.SetQuestPassSeasonInfo(std::make_shared<CNotifyQuestPassSeasonInfo>(
            CNotifyQuestPassSeasonInfo{.SeasonNum = 7,
                                       .State = EQuestPassSeasonState::Running,
                                       .ProPassSaleEndTime = DateTime::fromParts(9999, 1, 1)}));
        EXPECT_EQ(quests.IsProPassPurchasePopupShow(), isOffered) << rule << ' ' << last;
        // Without the pass the value moves on to season 7 and today even when no offer was made,
        // as in the first case. With the pass it stays as it was.
        EXPECT_EQ(playerSettings().getInt("playerprefs_popupquestin"), hasPass ? last : 700 + today);
        EXPECT_FALSE(quests.IsProPassPurchasePopupShow()) << "not twice";
    }
}

TEST_F(QuestManagerTest, PassRewardsThatThePlayerOwnsAreReplacedByMoney) {
    CReferenceManager& tables = CReferenceManager::Instance();
    tables.RegistRefQuestPass(
        {{.ID = 1, .FreeRewardType = 9, .FreeRewardKey = 1, .ProRewardType = 10, .ProRewardKey = 11}});
    // This row covers the free reward only. The pass reward has no row of its own and falls back
    // to the default of 70 coins set below.
    tables.RegistRefQuestPassRewardSubstitute({{1, 9, 1, 2, 0, 50}});
    tables.RegistRefQuestConfig({{"QuestPass_DefaultSubstitute_Costume_CoinAmount", "70"}});
    DataManager::Instance().Clear();
    DataManager::Instance().Load();
    const auto reward = [&](bool isFree) {
        const auto shown = quests.GetQuestPassTierRewardInfo(*DataManager::Instance().GetQuestPassRef(1), isFree);
        return std::tuple(shown.Type, shown.ID, shown.Amount, shown.IsReceived);
    };
    // The player does not own the character yet, so the table's reward is shown, with amount 0
    // because the row gives none.
    EXPECT_EQ(reward(true), std::tuple(EItemType::Character, 1, 0, false));
    account().SetCharacterInfos(records({CCharacterInfo{.CharID = 1}}));
    account().SetCostumeInfos(records({CCostumeInfo{.CostumeID = 11}}));
    // The tables are unchanged. Owning character 1 and costume 11 is what turns both rewards into
    // money.
    EXPECT_EQ(reward(true), std::tuple(EItemType::Cash, 0, 50, false));
    EXPECT_EQ(reward(false), std::tuple(EItemType::Coin, 0, 70, false));
    // A received reward comes from the tier's record and goes before any substitute, although the
    // player still owns the character.
    quests.SetQuestPassTierInfo(std::make_shared<CNotifyQuestPassTierInfos>(
        CNotifyQuestPassTierInfos{.UnlockTierID = 1,
                                  .QuestPassTierInfos = records<CQuestPassTierInfo>(
                                      {{1, std::make_shared<CRewardInfo>(CRewardInfo{EItemType::Character, 1, 1})}})}));
    EXPECT_EQ(reward(true), std::tuple(EItemType::Character, 1, 1, true)) << "as it was received";
}

}  // namespace archery
