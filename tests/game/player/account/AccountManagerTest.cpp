/*
 * Hands server messages to the account, chest and quest managers and checks what they derive:
 * whether the login is complete and what is owned, worn, new, affordable or ready for an upgrade.
 * A later message is often compared with the one before, and some arrive before Login(), so the
 * order of calls within a test matters. Local data stays in memory across restart(), so what
 * survives it must have been stored rather than merely remembered by a manager.
 */
#include "AccountFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "player/account/AccountStorage.h"
#include "player/chests/ChestManager.h"
#include "player/quests/QuestManager.h"
#include "title/Phases.h"

using namespace archery;
using EquipTypes = CommonDefine::EquipTypes;

namespace {

class Account : public AccountFixture {
protected:
    void login(int64_t pid) { account().Login({.PID = pid, .AccessKey = "key", .CountryCode = "US"}); }
    // As if the game had been started again.
    void restart() {
        // Unlike startFresh() this leaves the local data open, so the stored player and settings
        // carry over. The tables vanish with the singletons and have to be loaded again.
        destroySingletons();
        smallTables::load();
    }

    // The messages a login waits for, apart from the login answer itself. They are empty because
    // their arrival counts, not their content. A further message that HasPlayerArrived() is to
    // await needs an entry here, or the test below will fail.
    std::map<std::string, std::function<void()>> notices = {
        {"nickname", [&] { account().SetNickNameInfo({}); }},
        {"tutorial", [&] { account().SetTutorialStepInfo({ETutorialStep::Max}); }},
        {"money", [&] { account().SetMoneyInfo({}); }},
        {"level", [&] { account().SetLevelInfo({}); }},
        {"characters", [&] { account().SetCharacterInfos({}); }},
        {"costumes", [&] { account().SetCostumeInfos({}); }},
        {"bows", [&] { account().SetBowInfos({}); }},
        {"masteries", [&] { account().SetBowMasteryInfos({}); }},
        {"lures", [&] { account().SetAnimalLureInfos({}); }},
        {"victory chests", [] { ChestManager::Instance()->SetVictoryChestInfo({}); }},
        {"duel chest", [] { ChestManager::Instance()->SetDuelChestInfo(std::make_shared<CDuelChestInfo>()); }},
        {"daily quests",
         [] { QuestManager::Instance()->SetDailyQuestInfo(std::make_shared<CNotifyDailyQuestInfos>()); }},
        {"daily gifts", [] { QuestManager::Instance()->SetDailyGiftInfo(std::make_shared<CNotifyDailyGiftInfos>()); }},
        {"quest pass tiers",
         [] { QuestManager::Instance()->SetQuestPassTierInfo(std::make_shared<CNotifyQuestPassTierInfos>()); }},
        {"quest pass season",
         [] { QuestManager::Instance()->SetQuestPassSeasonInfo(std::make_shared<CNotifyQuestPassSeasonInfo>()); }},
    };
};

TEST_F(Account, IsLoggedInOnceTheAnswerAndEveryNoticeHaveCome) {
    // Holds back one notice per round and sends it last, after the login answer. This shows that
    // each notice is needed and that the others may come before the answer.
    for (const auto& [missing, last] : notices) {
        for (const auto& [name, notice] : notices)
            if (name != missing) notice();
        EXPECT_FALSE(HasPlayerArrived()) << missing;
        login(7);
        EXPECT_FALSE(HasPlayerArrived()) << missing;
        last();
        EXPECT_TRUE(HasPlayerArrived()) << missing;
        // Logout must also forget which notices have come; otherwise the one held back in the next
        // round would count as received already.
        account().Logout();
        EXPECT_FALSE(HasPlayerArrived());
    }
}

TEST_F(Account, LogoutForgetsTheSessionButNotThePlayer) {
    login(7);
    account().SetMoneyInfo({.Coin = 50, .Cash = 5});
    account().SetLevelInfo({.Level = 3, .Exp = 20, .MaxUnlockStageID = 2});
    account().SetBowInfos(records<CBowInfo>({{.BowID = 101}}));
    account().Logout();
    // Coins, cash and level were 50, 5 and 3 and must each be back at 0; the sum checks them
    // together.
    EXPECT_EQ(account().Coin() + account().Cash() + account().Level(), 0);
    EXPECT_EQ(account().PID(), 7);
    EXPECT_EQ(account().AccessKey(), "key");
    EXPECT_EQ(account().MaxUnlockStageID(), 2);
    EXPECT_TRUE(account().GetBowEquipment(101));
    // The id must now come from the stored player, as the manager that saw the login is gone.
    restart();
    EXPECT_EQ(account().PID(), 7);
    // Forgetting changes the stored data, so it takes another restart for the account to start
    // empty.
    AccountStorage::forget();
    restart();
    EXPECT_EQ(account().PID(), 0);
    EXPECT_EQ(account().AccessKey(), "");
}

TEST_F(Account, IncompletePlayerFilesAreRejected) {
    // An id without a key, a key without an id, and an id that is not a number.
    const Secrets halves[] = {{{"atpid", "12"}}, {{"ataccesskey", "key"}}, {{"atpid", "no"}, {"ataccesskey", "key"}}};
    for (const Secrets& half : halves) {
        // Written below AccountStorage, whose save takes id and key together, so that a half can
        // be stored.
        secrets().save(half);
        restart();
        EXPECT_EQ(account().PID(), 0);
        EXPECT_EQ(account().AccessKey(), "");
    }
}

TEST_F(Account, CoinsAndCashPayOnlyTheirOwnPrices) {
    account().SetMoneyInfo({.Coin = 100, .Cash = 5});
    // A price equal to the balance can be paid. Six cash is too much despite the 100 coins, since
    // the balances do not help each other, and a cost of type None is refused even at price 0.
    const struct {
        ECostType type;
        int price;
        bool isEnough;
    } cases[] = {{ECostType::Coin, 100, true},
                 {ECostType::Coin, 101, false},
                 {ECostType::Cash, 5, true},
                 {ECostType::Cash, 6, false},
                 {ECostType::None, 0, false}};
    for (const auto& [type, price, isEnough] : cases) EXPECT_EQ(account().CostCheck(type, price), isEnough) << price;
}

TEST_F(Account, LevelsAndStagesReachedAfterLoginWaitToBeShown) {
    // The first notice is only the starting point, so reaching level 3 from nothing is not
    // announced.
    account().SetLevelInfo({.Level = 3, .MaxUnlockStageID = 1});
    EXPECT_FALSE(account().IsLevelUp());
    EXPECT_FALSE(account().IsUnlockStage());
    account().SetLevelInfo({.Level = 4, .MaxUnlockStageID = 2});
    EXPECT_TRUE(account().IsLevelUp());
    EXPECT_EQ(account().PrevLevel(), 3);
    EXPECT_TRUE(account().IsUnlockStage());
    // The refresh calls mark the news as shown; until then it stays pending, with the former level
    // at hand.
    account().RefreshLevel();
    account().RefreshUnlockStage();
    EXPECT_FALSE(account().IsLevelUp());
    EXPECT_FALSE(account().IsUnlockStage());
}

TEST_F(Account, NamelessPlayersShowTheirNumber) {
    login(7);
    // With an empty name the id is shown as text, and the default time does not block a change.
    // Below, a time 60 seconds ahead does.
    account().SetNickNameInfo({});
    EXPECT_EQ(account().NickName(), "7");
    EXPECT_TRUE(account().IsNickNameChangeAble());
    account().SetNickNameInfo({.NickName = "Robin", .ChangeableTime = DateTime::utcNow() + TimeSpan::seconds(60)});
    EXPECT_EQ(account().NickName(), "Robin");
    EXPECT_FALSE(account().IsNickNameChangeAble());
}

TEST_F(Account, NewItemsCarryABadgeUntilSeenAlsoAfterARestart) {
    login(7);
    // The first list is what the player already had, so nothing in it counts as new.
    account().SetBowInfos(records<CBowInfo>({{.BowID = 101, .Level = 1}}));
    EXPECT_FALSE(account().GetBowEquipment(101)->IsNew);
    // Bow 101 merely gains a level and gets no badge; 102 and 201 were not in the former list and
    // do.
    account().SetBowInfos(
        records<CBowInfo>({{.BowID = 101, .Level = 2}, {.BowID = 102, .Level = 1}, {.BowID = 201, .Level = 1}}));
    EXPECT_FALSE(account().GetBowEquipment(101)->IsNew);
    EXPECT_TRUE(account().GetBowEquipment(102)->IsNew);
    EXPECT_EQ(playerSettings().getText("playerpref_bownewItem"), "102,201");

    // The server may send its items before or after the login answer.
    const auto all = records<CBowInfo>({{.BowID = 101}, {.BowID = 102}, {.BowID = 201}});
    for (const bool areItemsFirst : {true, false}) {
        restart();
        // After the restart there is no former list to compare with, so the badges must come from
        // the player's settings, whichever message is first.
        if (areItemsFirst) account().SetBowInfos(all);
        login(7);
        if (!areItemsFirst) account().SetBowInfos(all);
        EXPECT_TRUE(account().GetBowEquipment(102)->IsNew) << areItemsFirst;
        EXPECT_EQ(account().GetEquipNewItemCount(EquipTypes::Bow), 2) << areItemsFirst;
    }
    // The argument is the country: bow 102 of country 1 loses its badge, while 201 of country 2
    // keeps it in the settings too.
    account().UpdateBowNewItem(1);
    EXPECT_FALSE(account().GetBowEquipment(102)->IsNew);
    EXPECT_EQ(playerSettings().getText("playerpref_bownewItem"), "201");
}

TEST_F(Account, AnotherPlayerDoesNotInheritThePreviousOnesData) {
    login(7);
    account().SetLevelInfo({.MaxUnlockStageID = 3});
    account().RefreshUnlockStage();
    account().SetTutorialAnimalFindDirCount(2);
    // An empty first list makes costume 11 in the second one new, which puts it into the settings
    // of player 7.
    account().SetCostumeInfos({});
    account().SetCostumeInfos(records<CCostumeInfo>({{.CostumeID = 11}}));
    EXPECT_EQ(playerSettings().getText("playerpref_costumeItem"), "11");
    account().UpdateLimitedPurchaseRecord(records<CPurchasedLimitedProductInfo>({{5, 1, {}}}));
    account().Logout();
    login(8);
    EXPECT_EQ(account().GetLimitedPurchaseCount(5), 0);
    EXPECT_EQ(playerSettings().getText("playerpref_costumeItem"), "");
    EXPECT_EQ(account().TutorialAnimalFindDirCount(), 0);
    // The first level notice of player 8 is a new starting point, so stage 1 is not announced
    // although player 7 had seen stage 3.
    account().SetLevelInfo({.MaxUnlockStageID = 1});
    EXPECT_FALSE(account().IsUnlockStage());
}

TEST_F(Account, WearsWhatIsEquippedForTheKindOfGame) {
    account().SetCharacterInfos(records<CCharacterInfo>({{.CharID = 1, .IsAttached = true}, {.CharID = 2}}));
    // Both costumes are attached, but only 11 fits the worn character 1, so 21 must not appear
    // below.
    account().SetCostumeInfos(
        records<CCostumeInfo>({{.CostumeID = 11, .IsAttached = true}, {.CostumeID = 21, .IsAttached = true}}));
    account().SetBowInfos(
        records<CBowInfo>({{.BowID = 101, .IsAttached = true}, {.BowID = 102}, {.BowID = 201, .IsAttached = true}}));
    account().SetBowMasteryInfos(records<CBowMasteryInfo>({{.CountryID = 1, .Level = 1}, {.CountryID = 2}}));
    // Of item 1 there are five, switched on; item 2 is switched on as well, but none is left.
    account().SetConsumItemInfos(records<CConsumableItemInfo>({{1, 5, true, 0}, {2, 0, true, 0}}));
    account().SetAnimalLureInfos(
        records<CAnimalInfo>({{.AnimalID = 2001, .LureLevel = 1, .StageID = 2, .IsAttached = true}}));
    // The stage is that of the attached lure, 2, and the stage table leads from there to country
    // 1.
    EXPECT_EQ(account().CurrStageID(), 2);
    EXPECT_EQ(account().CurrCountryID(), 1);
    // Hunter 2 is not worn, yet its 60 is added to the 200 of hunter 1: owning a character is
    // enough.
    EXPECT_EQ(account().GetCharacterTotalEffectValue(ECharacterEffectType::HuntCoinAmountIncrease), 260);

    const auto ids = [](const EquipMap& map) {
        std::map<EquipTypes, std::vector<int>> result;
        // Naming result[type] in the loop's opening creates the entry even for an empty list, so a
        // kind with no items can be told from a missing kind.
        for (const auto& [type, list] : map)
            for (result[type]; const auto& item : list) result[type].push_back(item->ItemID);
        return result;
    };
    using Ids = std::map<EquipTypes, std::vector<int>>;
    // Country 1 leaves out bow 201 and the mastery of country 2. Consumables have an entry, but an
    // empty one, as no game mode is given.
    EXPECT_EQ(ids(account().GetEquiped(CommonDefine::EquipUseType::Lobby, 1, EGameMode::None)),
              (Ids{{EquipTypes::Character, {1}},
                   {EquipTypes::Bow, {101}},
                   {EquipTypes::BowMastery, {1}},
                   {EquipTypes::AnimalLure, {2001}},
                   {EquipTypes::ConsumItem, {}},
                   {EquipTypes::Costume, {11}}}));
    // In a duel the result has no entry for bow or mastery. Item 1 is usable in mode 2, the duel,
    // and in stock; item 2 would allow that mode but has run out.
    EXPECT_EQ(ids(account().GetEquiped(CommonDefine::EquipUseType::Ingame, 1, EGameMode::Duel)),
              (Ids{{EquipTypes::Character, {1}},
                   {EquipTypes::AnimalLure, {2001}},
                   {EquipTypes::ConsumItem, {1}},
                   {EquipTypes::Costume, {11}}}));
}

// Happens after going back to an older server, whose tables lack newer hunters and grounds.
TEST_F(Account, AnUnknownHunterIsReplacedByTheFirstKnownOne) {
    account().SetCharacterInfos(records<CCharacterInfo>({{.CharID = 99, .IsAttached = true}}));
    account().SetAnimalLureInfos(
        records<CAnimalInfo>({{.AnimalID = 9001, .LureLevel = 1, .StageID = 99, .IsAttached = true}}));
    // Hunter 99 is in no table row, so the first known one, 1, takes its place; the unknown stage
    // 99 likewise gives way to stage 1.
    EXPECT_EQ(account().GetEquippedCharacterID(), 1);
    const EquipMap worn = account().GetEquiped(CommonDefine::EquipUseType::Ingame, 1, EGameMode::Solo);
    ASSERT_EQ(worn.at(EquipTypes::Character).size(), 1u);
    // The hunter is worn although the server sent no record for it.
    EXPECT_EQ(worn.at(EquipTypes::Character)[0]->ItemID, 1);
    EXPECT_EQ(account().CurrStageID(), 1);
}

TEST_F(Account, FindsWhatCanBeLevelledUp) {
    // Bow 101 is at its highest level, so 99 cards do not help. Level 2 takes 4 cards: 102 has 3
    // and falls short, 201 has exactly enough.
    account().SetBowInfos(records<CBowInfo>({{.BowID = 101, .Level = 2, .CardAmount = 99},
                                             {.BowID = 102, .Level = 1, .CardAmount = 3},
                                             {.BowID = 201, .Level = 1, .CardAmount = 4}}));
    EXPECT_EQ(account().GetBowUpgradeAbleItemCount(), 1);
    EXPECT_EQ(account().GetBowUpgradeAbleItem(0)->ItemID, 201);
    // An index past the last item found gives null.
    EXPECT_EQ(account().GetBowUpgradeAbleItem(1), nullptr);

    account().SetAnimalLureInfos(records<CAnimalInfo>(
        {{.AnimalID = 1001, .LureLevel = 2, .CardAmount = 9}, {.AnimalID = 1002, .LureLevel = 1, .CardAmount = 3}}));
    // Zero says that no lure can be raised, while the item lookup still offers 1002: it lacks a
    // card, whereas 1001 is already at its limit.
    EXPECT_EQ(account().GetAnimalLureUpgradeAble(), 0);
    EXPECT_EQ(account().GetAnimalLureUpgradeAbleItem(0)->ItemID, 1002) << "the next best";
    account().SetAnimalLureInfos(
        records<CAnimalInfo>({{.AnimalID = 1002, .LureLevel = 1, .CardAmount = 4}, {.AnimalID = 2001}}));
    EXPECT_EQ(account().GetAnimalLureUpgradeAble(), 1002);
    // With -1 the stages count together: 1002 has its 4 cards and 2001 is new. For stage 1 only
    // 1002 remains, as 2001 belongs to stage 2.
    EXPECT_EQ(account().GetAnimalLureUpgradeAbleAndNewItemCount(-1), 2);
    EXPECT_EQ(account().GetAnimalLureUpgradeAbleAndNewItemCount(1), 1);
}

TEST_F(Account, ACatchIsComparedWithWhatWasBestBefore) {
    account().SetAnimalLureInfos(records<CAnimalInfo>({{.AnimalID = 1001, .LureLevel = 1, .BestScore = 300}}));
    account().SetAnimalLureInfos(records<CAnimalInfo>(
        {{.AnimalID = 1001, .LureLevel = 1, .BestScore = 400}, {.AnimalID = 1002, .BestScore = 200}}));
    // The second notice raised the score to 400, but 300 is kept for the comparison.
    EXPECT_EQ(account().GetAnimalLureEquipItem(1001)->PrevBestScore, 300);
    // A lure that first turns up in a later notice starts from 0, so its 200 counts as a gain.
    EXPECT_EQ(account().GetAnimalLureEquipItem(1002)->PrevBestScore, 0) << "met for the first time";
}

TEST_F(Account, OfEqualRecordsTheRarerAnimalIsTheBest) {
    account().SetAnimalLureInfos(
        records<CAnimalInfo>({{.AnimalID = 1001, .LureLevel = 1, .BestScore = 300, .KillCnt = INT32_MAX},
                              {.AnimalID = 1002, .LureLevel = 1, .BestScore = 300, .KillCnt = 3},
                              {.AnimalID = 2001, .LureLevel = 0, .BestScore = 900, .KillCnt = 4}}));
    // 1001 and 1002 tie at 300 and rarity 2 beats 1. The 900 of 2001 does not count, as its lure
    // level is 0.
    EXPECT_EQ(account().GetAnimalBestScore()->ItemID, 1002);
    int animals = 0;
    // The sum needs 64 bits, since INT32_MAX + 3 would overflow an int. The 4 kills of 2001 are
    // left out here too.
    int64_t kills = 0;
    account().GetAnimalKillCount(animals, kills);
    EXPECT_EQ(animals, 2);
    EXPECT_EQ(kills, int64_t{INT32_MAX} + 3);
}

TEST_F(Account, KnowsWhereTheTutorialStands) {
    // Returns the manager so that a step can be set and checked in one expression.
    const auto at = [&](ETutorialStep step) -> AccountManager& {
        account().SetTutorialStep(step, false);
        return account();
    };
    // Here a step is accepted only while it has not been reached: Quest is accepted at
    // Championship2, but not at Quest itself. Once the tutorial stands at Max, both steps asked
    // for are refused.
    EXPECT_TRUE(at(ETutorialStep::Championship2).ValidCheckTutorial(ETutorialStep::Quest, true));
    EXPECT_FALSE(at(ETutorialStep::Quest).ValidCheckTutorial(ETutorialStep::Quest, true));
    EXPECT_FALSE(at(ETutorialStep::Max).ValidCheckTutorial(ETutorialStep::None, true));
    EXPECT_FALSE(at(ETutorialStep::Max).ValidCheckTutorial(ETutorialStep::EventQuest, false));
    EXPECT_TRUE(at(ETutorialStep::None).ValidCheckTutorial(ETutorialStep::Terms, false));
}

TEST_F(Account, ShopKeepsTheLatestOfferAndCountsPurchases) {
    EXPECT_FALSE(account().IsValidCurations());
    // The products arrive as slots 2 and 1 and are expected in slot order.
    account().UpdateCurationData(
        {DateTime::utcNow() + TimeSpan::seconds(60), records<CCardCurationProductInfo>({{.Slot = 2}, {.Slot = 1}})});
    // Product 5 occurs twice, and the later record replaces the earlier: the count is 3, not 1 +
    // 3.
    account().UpdateLimitedPurchaseRecord(records<CPurchasedLimitedProductInfo>({{5, 1, {}}, {6, 1, {}}, {5, 3, {}}}));
    EXPECT_TRUE(account().IsValidCurations());
    // The tolerance allows for time that passes between the two calls.
    EXPECT_NEAR(account().GetCurationRemainTime(), 60, 5);
    EXPECT_EQ(account().CurationProducts()[0]->Slot, 1);
    // An unknown slot gives null, and an unknown product below counts as bought zero times.
    EXPECT_EQ(account().GetCurationData(3), nullptr);
    EXPECT_EQ(account().GetLimitedPurchaseCount(5), 3);
    EXPECT_EQ(account().GetLimitedPurchaseCount(7), 0);
}

TEST_F(Account, ComparesChestsAndPointsWithThoseBeforeTheHunt) {
    ChestManager& chests = *ChestManager::Instance();
    const auto duelChest = [&](uint8_t point, uint8_t opensLeft) {
        chests.SetDuelChestInfo(
            std::make_shared<CDuelChestInfo>(CDuelChestInfo{.Point = point, .DailyRemainOpenCnt = opensLeft}));
    };
    duelChest(0, 2);
    chests.SetVictoryChestInfo({records<CVictoryChestInfo>({{.Slot = 1, .ChestID = 1}, {.Slot = 2}, {.Slot = 3}})});
    // Takes the state before the hunt, which the Valid... calls compare with the present one.
    chests.SetPrevItem();
    EXPECT_EQ(chests.ValidDuelPointIncrease(), ChestManager::NoDuelPoint);
    duelChest(3, 2);
    chests.SetVictoryChestInfo({records<CVictoryChestInfo>(
        {{.Slot = 2, .ChestID = 1}, {.Slot = 3, .ChestID = 1, .OpenTime = DateTime::utcNow()}})});
    // The result is the number of points before the hunt, here 0, and not the gain of 3. That is
    // why "no gain" needs a value of its own, NoDuelPoint.
    EXPECT_EQ(chests.ValidDuelPointIncrease(), 0);
    // Slots 2 and 3 were both empty before, but the chest in slot 3 has an opening time already
    // and is not reported.
    EXPECT_EQ(chests.ValidPrevVictoryChest(), std::vector<uint8_t>{2});

    duelChest(3, 0);
    chests.SetPrevItem();
    duelChest(5, 0);
    // The points rose from 3 to 5, but with no openings left today the gain is not reported.
    EXPECT_EQ(chests.ValidDuelPointIncrease(), ChestManager::NoDuelPoint);
}

}  // namespace
