// What the server grants for each request, and what it refuses.

#include "data/tables/AnimalTables.h"
#include "data/tables/BowTables.h"
#include "data/tables/QuestTables.h"
#include "data/tables/ShopTables.h"
#include "net/game/QuestInfos.h"
#include "protocol/server/RulesTest.h"
#include "server/Animals.h"
#include "server/Leagues.h"
#include "server/Seasons.h"

namespace archery {

// Sends requests straight to the rules for one new player, without a network. Time is the
// fixture's own and moves only when a test changes it, so waiting times can be tested to the
// second. Tests also write into the account directly to reach a state that would take many
// requests.
class RequestsTest : public RulesTest {
protected:
    void SetUp() override {
        RulesTest::SetUp();
        // The player exists since the members were initialized, but the account gets its first
        // content here, after the base class has been set up.
        self.withContext(fillNewAccount);
    }

    Context makeContext() { return self.makeContext(); }
    template <class Request>
    auto ask(const Request& request) {
        return self.ask(request);
    }
    // The price of a request that is granted.
    template <class Request>
    int64_t price(const Request& request) {
        // Adds up what was taken in both currencies: 100 coins give 100, and 20 gems give 20. A
        // request that also pays something out would lower the result.
        const CNotifyMoneyInfo before = account.State.Money;
        EXPECT_EQ(ask(request).ErrorCode, EErrorCode::SUCCESS);
        return before.Coin - account.State.Money.Coin + before.Cash - account.State.Money.Cash;
    }
    void report(const CNotifyKilledAnimalInfo& kill) {
        // A kill in the first moments of a hunt is not believed, so a second passes before the
        // report. Tests of that rule send the kill without this helper.
        advanceTime(1);
        ask(kill);
    }
    void give(EItemType type, int32_t id, int32_t amount) {
        // Grants the item by the server's own rules, so cards, passes and outfits have their usual
        // side effects, but nothing is paid.
        Context context = makeContext();
        grant(context, type, id, amount);
    }

    // The two references below lead into this player, so it must be declared before them.
    RulesPlayer self = newPlayer();
    Account& account = self.account;
    std::optional<Hunt>& hunt = self.hunt;
};

using enum EErrorCode;

TEST_F(RequestsTest, ANewPlayerCanHuntAtOnce) {
    int lures = 0;
    // A lure counts if it is both attached and at least at level 1, and a new player must have
    // exactly one such lure.
    for (const auto& animal : account.Owned.Animals.AnimalInfos) lures += animal->IsAttached && animal->LureLevel > 0;
    EXPECT_EQ(lures, 1);
    EXPECT_GT(account.Owned.Bows.BowInfos[0]->StatInfo->ReloadTime, 0);
    EXPECT_GE(account.State.DailyQuests.DailyQuestInfos.size(), 3u);
    EXPECT_EQ(account.State.DailyGifts.DailyGiftInfos.size(), 4u);
    EXPECT_GT(account.State.DuelChest.DuelChestInfo->TargetPoint, 0);
    EXPECT_EQ(ask(CJoinStageReq{EGameMode::Solo, 0}).ErrorCode, SUCCESS);
}

// The tutorial after the first hunt: another lure, whose animal then comes in every hunt.
TEST_F(RequestsTest, ABeginnerLearnsToChangeLures) {
    const int32_t second = 1002;
    EXPECT_EQ(ask(CAttachAnimalReq{second}).ErrorCode, ANIMAL_NOT_EXIST_ANIMAL);
    // One card is enough to own the animal. It is still there after the lure has been attached, as
    // the card amount below shows.
    give(EItemType::AnimalCard, second, 1);
    ask(CNotifyCompletedTutorialInfo{ETutorialStep::SoloMode});
    EXPECT_EQ(ask(CAttachAnimalReq{second}).ErrorCode, SUCCESS);
    EXPECT_EQ(account.Owned.Animals.AnimalInfos[1]->CardAmount, 1);
    ask(CNotifyCompletedTutorialInfo{ETutorialStep::LureChange});
    // The animal could come once by chance, but hardly thirty times in a row.
    for (int i = 0; i < 30; ++i) {
        ask(CJoinStageReq{EGameMode::Solo, 0});
        EXPECT_EQ(hunt->animals[0]->AnimalID, second);
    }
}

TEST_F(RequestsTest, PlayersWhoStartOnALaterGroundAreEquippedForIt) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    // Carries the bow's damage from one ground to the next, so each ground must give a strictly
    // stronger bow than the one before. The first comparison is with 0.
    for (int32_t stage = 2, weaker = 0; stage <= 6; ++stage) {
        SCOPED_TRACE(stage);
        Account& other = *players.create();
        // Every round uses a new account and its own empty hunt, so nothing is left over from the
        // ground before.
        std::optional<Hunt> field;
        Context context{other, field, players, tables, now, random, matchQueue, {}};
        fillNewAccount(context);
        moveToStage(context, stage);
        EXPECT_EQ(other.State.Level.MaxUnlockStageID, stage);
        for (const auto& bow : other.Owned.Bows.BowInfos) {
            EXPECT_GE(bow->Level, 1);
            // Staying below the highest level leaves something to improve, for bows here and for
            // lures below.
            EXPECT_LT(bow->Level, tables.FindRefBow(bow->BowID)->MaxLevel);
        }
        for (const auto& lure : other.Owned.Animals.AnimalInfos)
            EXPECT_LT(lure->LureLevel, tables.FindRefAnimal(lure->AnimalID)->LureMaxLevel);
        // Hides the fixture's member of the same name: from here on, this is the hunter equipped
        // for the ground.
        const auto self = makeHunter(context, stage);
        ASSERT_TRUE(self);
        EXPECT_GT(self->BowInfo->StatInfo->MaxDamage, weaker);
        weaker = self->BowInfo->StatInfo->MaxDamage;
    }
}

TEST_F(RequestsTest, UpgradesAreEarnedAndPaid) {
    CBowInfo& bow = *account.Owned.Bows.BowInfos[0];
    const int32_t damage = bow.StatInfo->MaxDamage;
    EXPECT_EQ(ask(CLevelUpBowReq{999}).ErrorCode, BOW_NOT_EXIST_BOW);
    // With neither cards nor coins checked yet, the missing cards are what the answer names. Once
    // there are enough cards, the missing coins are named instead.
    EXPECT_EQ(ask(CLevelUpBowReq{bow.BowID}).ErrorCode, BOW_NOT_ENOUGH_CARD_AMOUNT);
    give(EItemType::BowCard, bow.BowID, 10'000);
    account.State.Money.Coin = 0;
    EXPECT_EQ(ask(CLevelUpBowReq{bow.BowID}).ErrorCode, COMMON_NOT_ENOUGH_COIN);
    // A refused upgrade must not use up the cards.
    EXPECT_EQ(bow.CardAmount, 10'000);
    account.State.Money = {1'000'000, 100'000};
    // Upgrades until the first refusal. The same request is then sent again to make sure that the
    // highest level was the reason, and not a lack of cards or coins.
    while (ask(CLevelUpBowReq{bow.BowID}).ErrorCode == SUCCESS) {
    }
    EXPECT_EQ(ask(CLevelUpBowReq{bow.BowID}).ErrorCode, BOW_ALREADY_MAX_LEVEL);
    EXPECT_GT(bow.StatInfo->MaxDamage, damage);
    EXPECT_GT(account.Owned.Bows.BowMasteryInfos[0]->Level, 1);

    EXPECT_EQ(ask(CRankUpBowReq{bow.BowID}).ErrorCode, BOW_NOT_COMPLETED_ALL_RANK_UP_MISSIONS);
    // The loop runs over a copy of the list, so it stays valid even if a request changes the
    // account's list.
    for (const auto& mission : std::vector(bow.BowRankUpMissionInfos))
        EXPECT_GT(price(CImmediatelyCompleteBowRankUpMissionReq{bow.BowID, mission->Slot}), 0);
    EXPECT_GT(price(CRankUpBowReq{bow.BowID}), 0);
    EXPECT_EQ(bow.Rank, 2);
    // The new rank begins with missions of its own, which are not completed yet.
    EXPECT_EQ(bow.BowRankUpMissionInfos[0]->State, EMissionState::Progress);

    CAnimalInfo& lure = *account.Owned.Animals.AnimalInfos[0];
    give(EItemType::AnimalCard, lure.AnimalID, 10'000);
    // Lure upgrades give the player experience. This many of them must raise the player's level
    // and unlock another ground.
    while (ask(CLevelUpLureReq{lure.AnimalID}).ErrorCode == SUCCESS) {
    }
    EXPECT_GT(account.State.Level.Level, 1);
    EXPECT_GT(account.State.Level.MaxUnlockStageID, 1);
}

TEST_F(RequestsTest, ChestsUnlockOneAfterTheOther) {
    auto& chests = account.State.VictoryChests.VictoryChestInfos;
    // Requests count slots from 1, while the list starts at 0, so this fills slots 1 to 3. Slot 4
    // keeps the chest ID 0, which means empty.
    for (int i = 0; i < 3; ++i) chests[static_cast<size_t>(i)]->ChestID = 1;
    EXPECT_EQ(ask(CUnlockVictoryChestReq{4}).ErrorCode, CHEST_EMPTY_VICTORY_CHEST_SLOT);
    EXPECT_EQ(ask(CUnlockVictoryChestReq{1}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(CUnlockVictoryChestReq{2}).ErrorCode, CHEST_EXIST_ANOTHER_UNLOCKED_VICTORY_CHEST);
    // One chest at a time may be unlocking. A second one can only be reserved, and that takes the
    // pro pass.
    EXPECT_EQ(ask(CReserveUnlockVictoryChestReq{2}).ErrorCode, QUEST_NOT_HAVE_PRO_PASS);
    give(EItemType::ProPass, 0, 1);
    EXPECT_EQ(ask(CReserveUnlockVictoryChestReq{2}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(COpenVictoryChestReq{1, false}).ErrorCode, CHEST_REMAIN_VICTORY_CHEST_OPEN_TIME);

    // The player comes back a whole day after the first chest was done. The reserved chest's time
    // must count from the moment when the first one was done, not from the return, so it ends
    // between the two.
    now = *chests[0]->OpenTime + TimeSpan::seconds(86'400);
    self.withContext(startReservedChest);
    ASSERT_TRUE(chests[1]->OpenTime) << "the reserved chest must start even if the first one stays closed";
    EXPECT_GT(*chests[1]->OpenTime, *chests[0]->OpenTime);
    EXPECT_LT(*chests[1]->OpenTime, now) << "the reserved chest must not wait for the player";
    const auto opened = ask(COpenVictoryChestReq{1, false});
    EXPECT_EQ(opened.ErrorCode, SUCCESS);
    ASSERT_TRUE(opened.ChestRewardInfo);
    EXPECT_FALSE(opened.ChestRewardInfo->RewardInfos.empty());
    EXPECT_EQ(chests[0]->ChestID, 0);

    account.State.Money.Cash = 0;
    // The flag asks to open the chest at once for gems. Slot 3 was never unlocked, so without gems
    // the request fails, and with them it succeeds.
    EXPECT_EQ(ask(COpenVictoryChestReq{3, true}).ErrorCode, COMMON_NOT_ENOUGH_CASH);
    account.State.Money.Cash = 1'000;
    EXPECT_EQ(ask(COpenVictoryChestReq{3, true}).ErrorCode, SUCCESS);
    EXPECT_LT(account.State.Money.Cash, 1'000);
}

TEST_F(RequestsTest, AReservedChestTakesItsTimeAfterOneThatWasOpenedForGems) {
    auto& chests = account.State.VictoryChests.VictoryChestInfos;
    for (const size_t i : {0, 1, 2}) chests[i]->ChestID = 1;
    chests[0]->OpenTime = now - TimeSpan::seconds(86'400);  // done, but not opened yet
    give(EItemType::ProPass, 0, 1);
    // Slot 2 is being unlocked and slot 3 is reserved after it, while slot 1 has been done for a
    // day.
    ask(CUnlockVictoryChestReq{2});
    ask(CReserveUnlockVictoryChestReq{3});
    EXPECT_EQ(ask(COpenVictoryChestReq{2, true}).ErrorCode, SUCCESS);
    // The wait for slot 3 begins when slot 2 is opened for gems. If it were counted from the old
    // time of slot 1, a chest that takes less than a day would be done already.
    EXPECT_GT(chests[2]->OpenTime, now);
}

TEST_F(RequestsTest, TheDuelChestOpensForItsPointsThreeTimesADay) {
    CDuelChestInfo& chest = *account.State.DuelChest.DuelChestInfo;
    const auto open = [&] { return ask(EmptyRequest<C2GSProtocol::OpenDuelChestReq>{}).ErrorCode; };
    // The points are filled up before each attempt, so only the daily limit can be the reason for
    // the fourth refusal.
    for (const EErrorCode code : {SUCCESS, SUCCESS, SUCCESS, CHEST_EXCEED_DAILY_DUEL_CHEST_CNT}) {
        chest.Point = chest.TargetPoint;
        EXPECT_EQ(open(), code);
    }
    now = chest.NextRefillTime;
    ask(EmptyRequest<C2GSProtocol::RefillDuelChestReq>{});
    // The refused fourth attempt took no points, so they pay for this chest after the refill. The
    // next attempt then finds too few.
    EXPECT_EQ(open(), SUCCESS);
    EXPECT_EQ(open(), CHEST_NOT_ENOUGH_DUEL_POINT);
}

TEST_F(RequestsTest, ChestsHoldEveryPromisedRarityAndPreferUnlockedGrounds) {
    EXPECT_EQ(account.State.DuelChest.DuelChestInfo->UnlockStageID, 1);
    // The contents are drawn at random. Fifty chests are meant to bring every rarity at least
    // once, since the comparison below is exact and fails on a missing one.
    for (int i = 0; i < 50; ++i) give(EItemType::Chest, 13, 1);
    const CReferenceManager& tables = makeContext().tables;
    std::map<int32_t, std::set<int32_t>> countries, stages;  // of the bows and lures, by rarity
    // Counts only bows with cards, because a bow can be in the list without any.
    for (const auto& bow : account.Owned.Bows.BowInfos)
        if (const CRefBow* row = tables.FindRefBow(bow->BowID); bow->CardAmount > 0)
            countries[row->Rarity].insert(row->CountryID);
    for (const auto& lure : account.Owned.Animals.AnimalInfos)
        stages[tables.FindRefAnimal(lure->AnimalID)->Rarity].insert(lure->StageID);
    using Places = std::map<int32_t, std::set<int32_t>>;
    // Rarities 1 to 3 must come from the first ground alone, as it is the only unlocked one.
    // Rarity 4 has no bow there, so the chest falls back to the nearest place that has one, and to
    // no later place.
    EXPECT_EQ(countries, (Places{{1, {1}}, {2, {1}}, {3, {1}}, {4, {2}}}));
    EXPECT_EQ(stages, (Places{{1, {1}}, {2, {1}}, {3, {1}}, {4, {2}}, {5, {3}}}))
        << "the rarest animals live only on later grounds";
}

// The client's chest pages promise these extra cards.
TEST_F(RequestsTest, ADivisionAddsCardsToChests) {
    // Opens the chest without a slot and adds up the cards of animals and bows. Other rewards are
    // left out because the division must not change them here.
    const auto cardsIn = [&](int32_t chest) {
        Context context = makeContext();
        const auto opened = openChest(context, chest, 1, EChestType::Victory);
        int32_t sum = 0;
        for (const auto& reward : opened->RewardInfos)
            if (reward->ItemType == EItemType::AnimalCard || reward->ItemType == EItemType::BowCard)
                sum += reward->ItemAmount;
        return sum;
    };
    const int32_t usual = cardsIn(5), tutorial = cardsIn(3);
    account.WinPointDivision = 6;  // adds half as many
    // The tolerance of 1 allows for rounding: 25 cards would become 37.5, and both 37 and 38 pass.
    EXPECT_NEAR(cardsIn(5), usual * 1.5, 1);
    EXPECT_EQ(cardsIn(3), tutorial) << "the tutorial's chest gets no extra cards";
}

TEST_F(RequestsTest, EachDayBringsGiftsAndQuests) {
    // Gifts are taken in the order of their slots, with a waiting time after each. The second one
    // is refused first because of the order and later because of the time.
    EXPECT_EQ(ask(CRewardDailyGiftReq{2}).ErrorCode, QUEST_NOT_REWARDABLE_DAILY_GIFT_SLOT);
    EXPECT_EQ(ask(CRewardDailyGiftReq{1}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(CRewardDailyGiftReq{1}).ErrorCode, QUEST_ALREADY_REWARDED_DAILY_GIFT);
    EXPECT_EQ(ask(CRewardDailyGiftReq{2}).ErrorCode, QUEST_REMAIN_DAILY_GIFT_REWARD_TIME);
    advanceTime(3'600);
    EXPECT_EQ(ask(CRewardDailyGiftReq{2}).ErrorCode, SUCCESS);
    advanceTime(3'600);
    EXPECT_EQ(ask(CRewardDailyGiftReq{3}).ErrorCode, SUCCESS);
    EXPECT_EQ(self.sentCount, 1u);  // a chest, shown to the player
    advanceTime(3'600);
    // The waiting time is over, so the missing pro pass is the only reason left.
    EXPECT_EQ(ask(CRewardDailyGiftReq{4}).ErrorCode, QUEST_NOT_HAVE_PRO_PASS);

    CDailyQuestInfo& quest = *account.State.DailyQuests.DailyQuestInfos[0];
    EXPECT_EQ(ask(CRewardDailyQuestReq{1}).ErrorCode, QUEST_NOT_COMPLETED_DAILY_QUEST);
    EXPECT_EQ(ask(CChangeDailyQuestReq{1}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(CChangeDailyQuestReq{1}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(CChangeDailyQuestReq{1}).ErrorCode, QUEST_NOT_ENOUGH_DAILY_QUEST_CHANGEABLE_CNT);
    quest.State = EDailyQuestState::Complete;
    // One more change is allowed again, so the refusal must come from the completed quest and not
    // from the used up changes.
    account.State.DailyQuests.DailyQuestChangeableCnt = 1;
    EXPECT_EQ(ask(CChangeDailyQuestReq{1}).ErrorCode, QUEST_ALREADY_REWARDED_DAILY_QUEST)
        << "replacing a completed quest would lose its reward";
    EXPECT_EQ(ask(CRewardDailyQuestReq{1}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(CRewardDailyQuestReq{1}).ErrorCode, QUEST_ALREADY_REWARDED_DAILY_QUEST);
    // This second quest is left uncollected on purpose. It must become the one new gift after
    // midnight.
    account.State.DailyQuests.DailyQuestInfos[1]->State = EDailyQuestState::Complete;

    const auto askForDay = [&] { ask(EmptyRequest<C2GSProtocol::RefreshDailyGiftAndDailyQuestReq>{}); };
    const DateTime midnight = account.State.DailyQuests.NextDailyRefreshTime;
    // The server goes by its own time: a request that comes half a second early must not begin the
    // new day, so the three gifts taken today still count.
    now = midnight - TimeSpan::milliseconds(500);  // already midnight by the player's clock
    askForDay();
    EXPECT_EQ(account.State.DailyGifts.RewardedSlot, 3);
    now = midnight;
    // From midnight on, rewards are refused until the client has asked for the new day. Otherwise
    // a reward of the old day could be taken as one of the new.
    EXPECT_EQ(ask(CRewardDailyQuestReq{1}).ErrorCode, QUEST_NEED_TO_DAILY_REFRESH);
    const size_t gifts = account.State.Gifts.GiftInfos.size();
    askForDay();
    EXPECT_GT(account.State.DailyQuests.NextDailyRefreshTime, now);
    EXPECT_EQ(account.State.Gifts.GiftInfos.size(), gifts + 1) << "a reward that was not collected must become a gift";
    EXPECT_EQ(ask(CRewardDailyGiftReq{1}).ErrorCode, SUCCESS);
}

TEST_F(RequestsTest, NoQuestAsksForAnUpgradeWhenAllAreMade) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    account.State.Level.Level = 17;
    // One card of each makes the player own every bow and lure, so that the loops below can set
    // them all to their highest level.
    for (const CRefBow& row : tables.GetRefBows()) give(EItemType::BowCard, row.BowID, 1);
    for (const CRefAnimal& row : tables.GetRefAnimals()) give(EItemType::AnimalCard, row.AnimalID, 1);
    for (const auto& bow : account.Owned.Bows.BowInfos)
        bow->Level = static_cast<int16_t>(tables.FindRefBow(bow->BowID)->MaxLevel);
    for (const auto& lure : account.Owned.Animals.AnimalInfos)
        lure->LureLevel = static_cast<int16_t>(tables.FindRefAnimal(lure->AnimalID)->LureMaxLevel);
    // Quests are drawn at random, so twenty days are checked instead of one.
    for (int day = 0; day < 20; ++day) {
        advanceTime(86'400);
        self.withContext(refreshDay);
        for (const auto& quest : account.State.DailyQuests.DailyQuestInfos) {
            EXPECT_NE(quest->GeneralConditionType, EGeneralQuestConditionType::BowUpgrade);
            EXPECT_NE(quest->GeneralConditionType, EGeneralQuestConditionType::AnimalUpgrade);
        }
    }
}

TEST_F(RequestsTest, WaitingTimesAreNormalAgainAfterTheClockWasAhead) {
    account.State.Level.Level = 5;
    const auto login = [&] {
        Context context = makeContext();
        refreshAccount(context);
    };
    const DateTime today = now;
    // Jumps about nine years ahead and leaves traces there: a login, a taken gift, a new name and
    // a chest that is being unlocked. All of them store times that lie far in the future once the
    // clock is right again.
    advanceTime(9 * 366 * 86'400.0);
    login();
    ask(CRewardDailyGiftReq{1});
    account.State.QuestPass.IsHaveProPass = true;
    ask(CChangeNickNameReq{"Robin"});
    account.State.VictoryChests.VictoryChestInfos[0]->ChestID = 1;
    ask(CUnlockVictoryChestReq{1});

    now = today;
    login();
    const Progress& state = account.State;
    // Each of these times must lie within one day of the corrected clock. Without a repair at
    // login, the player would wait for years.
    for (const DateTime next : {state.DailyQuests.NextDailyRefreshTime, state.DailyGifts.NextDailyRefreshTime,
                                state.DuelChest.DuelChestInfo->NextRefillTime, state.CardOffers.ResetTime,
                                *state.VictoryChests.VictoryChestInfos[0]->OpenTime}) {
        EXPECT_GT(next, now);
        EXPECT_LE(next, now + TimeSpan::seconds(86'400));
    }
    for (const Campaign& campaign : account.Campaigns) {
        EXPECT_LE(campaign.Info.RegistrationTime, now);
        EXPECT_LE(*campaign.Info.EndTime, now + TimeSpan::seconds(28 * 86'400));
    }
    EXPECT_TRUE(state.QuestPass.IsHaveProPass) << "what was bought then stays";
    // The gift was taken on a day that has not come yet, so today's first gift must still be
    // available.
    EXPECT_EQ(ask(CRewardDailyGiftReq{1}).ErrorCode, SUCCESS);
    EXPECT_FALSE(state.NickName.ChangeableTime) << "the game would not even ask for a new name before this time";
    EXPECT_EQ(ask(CChangeNickNameReq{"Marian"}).ErrorCode, SUCCESS);
}

// Removes every section and sets every list entry to null, one at a time, and calls `use` each time.
static void damage(json::value& part, const std::function<void()>& use) {
    // Simple values such as numbers and texts are left alone. For an object with the section "a",
    // which holds a list "b" with one empty object, the callback runs three times: without "a",
    // without "b", and with null in "b".
    if (json::array* list = part.if_array()) {
        for (json::value& entry : *list) {
            if (entry.is_primitive()) continue;
            // The entry is put back before the function goes deeper, so there is only one damage
            // in the document at any time.
            const json::value whole = std::exchange(entry, nullptr);
            use();
            entry = whole;
            damage(entry, use);
        }
    } else if (json::object* sections = part.if_object()) {
        // The loop runs over a copy, because erasing a section from the object itself would
        // disturb the iteration. The same copy restores the object afterwards.
        const json::object whole = *sections;
        for (const auto& [name, section] : whole) {
            if (section.is_primitive()) continue;
            sections->erase(name);
            use();
            *sections = whole;
            // Goes into the restored object and not into the copy, since the callback looks at the
            // whole document and would not see damage done to the copy.
            damage(sections->at(name), use);
        }
    }
}

TEST_F(RequestsTest, APlayerWhoseFileIsDamagedPlaysOn) {
    // Fills more parts of the account before it is saved: campaigns need an advanced player, and
    // the chest gets an opening time. Sections that are empty would test nothing.
    account.State.Level.Level = 5;
    account.State.Duels.TotalWinCnt = 1;
    account.State.VictoryChests.VictoryChestInfos[0]->ChestID = 1;
    ask(CUnlockVictoryChestReq{1});
    const auto login = [&] {
        Context context = makeContext();
        refreshAccount(context);
    };
    login();
    json::value file = toJson(account);
    // Each damaged document is written as the player's file and read by a new store, as after a
    // restart of the server. The player then logs in, duels, hunts and opens chests. Most answers
    // are not checked, since the rewards may depend on what was lost, but a solo hunt must always
    // be possible.
    damage(file, [&] {
        writeFile(folder / "1001.json", json::serialize(file));
        const PlayerStore restarted(folder, 10);
        ASSERT_TRUE(restarted.find(1001));
        account = *restarted.find(1001);
        login();
        ask(CJoinStageReq{EGameMode::Duel, 0});
        ask(CReadyToStartFieldAck{0});
        report({1, EShotType::HeartShot, 500, 30});
        ask(CNotifyLeaveFieldInfo{});
        // The document is still damaged at this point, so the message shows exactly the version
        // that failed.
        EXPECT_EQ(ask(CJoinStageReq{EGameMode::Solo, 0}).ErrorCode, SUCCESS) << json::serialize(file);
        ask(CReadyToStartFieldAck{0});
        report({1, EShotType::HeartShot, 500, 30});
        ask(COpenVictoryChestReq{1, true});
        ask(EmptyRequest<C2GSProtocol::OpenDuelChestReq>{});
        ask(CRewardDailyGiftReq{1});
        ask(CRecvGiftReq{1});
    });
    writeFile(folder / "1002.json", "{");
    // The store cannot read player 1002 but must still see that the number is taken, so the next
    // new player gets 1003.
    EXPECT_EQ(PlayerStore(folder, 10).create()->PID, 1003) << "the number of a damaged file must not be used again";
}

TEST_F(RequestsTest, TheShopSellsWhatItOffers) {
    account.State.Money = {10'000, 10'000};
    // The section comes first and the product second. The pair must match, although the product
    // exists.
    EXPECT_EQ(ask(CPurchaseProductReq{3, 41}).ErrorCode, INVALID);  // a product of another section
    EXPECT_EQ(ask(CPurchaseProductReq{4, 41}).ErrorCode, SUCCESS);
    EXPECT_EQ(account.State.Money.Coin, 9'850);
    // Changes a copy of the row and registers it again, so the limit is known to the test whatever
    // the tables say.
    CRefShopProduct offer = *makeContext().tables.FindRefShopProduct(11);
    offer.PurchaseableCount = 2;  // for each player
    CReferenceManager::Instance().RegistRefShopProduct({offer});
    for (const EErrorCode code : {SUCCESS, SUCCESS, SHOP_EXCEED_PURCHASEABLE_CNT})
        EXPECT_EQ(ask(CPurchaseProductReq{1, 11}).ErrorCode, code);
    EXPECT_GT(price(CPurchaseCardCurationProductReq{1}), 0);
    EXPECT_EQ(ask(CPurchaseCardCurationProductReq{1}).ErrorCode, SHOP_ALREADY_PURCHASED_CARD_CURATION_PRODUCT);
    EXPECT_EQ(ask(EmptyRequest<C2GSProtocol::ResetCardCurationReq>{}).ErrorCode, SHOP_CAN_NOT_RESET_CARD_CURATION);
    // Exactly at the reset time, new offers are allowed. A second earlier is not tested, but the
    // request just before shows that waiting is needed.
    now = account.State.CardOffers.ResetTime;
    EXPECT_EQ(ask(EmptyRequest<C2GSProtocol::ResetCardCurationReq>{}).ErrorCode, SUCCESS);
    EXPECT_GT(account.State.CardOffers.ResetTime, now);

    EXPECT_EQ(ask(CPurchaseCharacterReq{1}).ErrorCode, CHARACTER_ALREADY_HAVE_CHARACTER);
    EXPECT_GT(price(CPurchaseCharacterReq{2}), 0);
    EXPECT_EQ(ask(CAttachCharacterReq{2}).ErrorCode, SUCCESS);
}

TEST_F(RequestsTest, InvalidNicknamesAreRejectedAndLaterChangesCostGems) {
    // The order matters: the refused names come first and must not start the waiting time. The one
    // accepted name starts it, so the last name is refused although nothing is wrong with it.
    // Among the refused ones are a cut UTF-8 sequence, names of nothing but spaces or invisible
    // characters, and a character that reverses the writing direction.
    const std::pair<std::string, EErrorCode> names[] = {{"", PROFILE_NICK_NAME_IS_TOO_SHORT},
                                                        {"x", PROFILE_NICK_NAME_IS_TOO_SHORT},
                                                        {"thirteen char", PROFILE_NICK_NAME_IS_TOO_LONG},
                                                        {"two\nlines", INVALID},
                                                        {"cut\xE4\xBD", INVALID},
                                                        {"   ", INVALID},
                                                        {"\u200B\u2060\u3164", INVALID},
                                                        {"\u202Enibor", INVALID},
                                                        {"\u2764\uFE0F \u5F13\u3000\u77E2", SUCCESS},
                                                        {"Robin", PROFILE_REMAIN_NICK_NAME_CHANGEABLE_TIME}};
    for (const auto& [name, code] : names) EXPECT_EQ(ask(CChangeNickNameReq{name}).ErrorCode, code) << name;
    // The amount is read after the first accepted name, so the difference of 50 belongs to the
    // second one alone.
    const int64_t cash = account.State.Money.Cash;
    advanceTime(86'400);
    EXPECT_EQ(ask(CChangeNickNameReq{"Robin"}).ErrorCode, SUCCESS);
    EXPECT_EQ(account.State.Money.Cash, cash - 50);

    ask(CNotifyCompletedTutorialInfo{ETutorialStep::Max});
    // A report of an earlier step must not set the tutorial back.
    ask(CNotifyCompletedTutorialInfo{ETutorialStep::None});
    EXPECT_EQ(account.State.Tutorial.TutorialStep, ETutorialStep::Max);
}

TEST_F(RequestsTest, BoostersAreSwitchedOnTogetherAndUsedUpByHunts) {
    const auto& items = account.Owned.Items.ConsumableItemInfos;
    CToggleConsumableItemsReq all{{}, true};
    for (const auto& item : items) all.ItemIDs.push_back(item->ItemID);
    ASSERT_EQ(all.ItemIDs.size(), 7u);
    // The last booster has run out. Switching on all of them must still succeed, but the hunter's
    // list may hold only those in stock, which is why its ID is taken out of the expected list
    // below.
    items[6]->ItemAmount = 0;
    EXPECT_EQ(ask(all).ErrorCode, SUCCESS);
    items[5]->ItemAmount = 1;
    all.ItemIDs.pop_back();

    ask(CJoinStageReq{EGameMode::Solo, 0});
    EXPECT_EQ(hunt->self->ConsumableItemIDsWithToggleOn, all.ItemIDs);
    EXPECT_EQ(items[0]->ItemAmount, 3) << "the hunt has not begun";
    // Remembers the damage with all boosters on, as the measure for the second hunt.
    const int32_t strength = [&] {
        Context context = makeContext();
        return maxDamage(context, *hunt);
    }();
    // Boosters are paid when the hunt begins, not when the player joins: the first goes from 3 to
    // 2 and the sixth from 1 to 0.
    ask(CReadyToStartFieldAck{0});
    EXPECT_EQ(items[0]->ItemAmount, 2);
    EXPECT_EQ(items[5]->ItemAmount, 0);
    EXPECT_TRUE(items[5]->ToggleOn) << "the last booster must work until the hunt ends";
    ask(CNotifyLeaveFieldInfo{});
    // With none left, the booster is switched off at the end of the hunt, while one that is still
    // in stock stays on for the next.
    EXPECT_FALSE(items[5]->ToggleOn);
    EXPECT_TRUE(items[0]->ToggleOn);

    all.IsToggleOn = false;
    ask(all);
    ask(CJoinStageReq{EGameMode::Solo, 0});
    ask(CReadyToStartFieldAck{0});
    EXPECT_EQ(items[0]->ItemAmount, 2);
    Context context = makeContext();
    EXPECT_LT(maxDamage(context, *hunt), strength);
    // Here a booster is used during the hunt instead of before it. Three reports must give the
    // same damage as one switched on in advance, and the stock below shows that they did not empty
    // it.
    for (int i = 0; i < 3; ++i) ask(CNotifyUsedConsumableItemInfo{5});
    EXPECT_EQ(maxDamage(context, *hunt), strength) << "several of a kind help no more than one";
    EXPECT_EQ(items[4]->ItemAmount, 1);
    // Replaces one value of the bow settings. The damage must follow at once, even for the hunt
    // that is already running.
    CReferenceManager::Instance().RegistRefBowConfig({{"DamageMultiplierPerfect", "5000"}});
    EXPECT_GT(maxDamage(context, *hunt), strength) << "a perfect shot is as strong as the tables say";
}

TEST_F(RequestsTest, EveryHunterThatAPlayerOwnsGivesABonus) {
    const auto huntCoins = [&] {
        ask(CJoinStageReq{EGameMode::Solo, 0});
        ask(CReadyToStartFieldAck{0});
        // Fixes the animal and leaves it with one hit point, so the reward does not depend on the
        // draw and the kill is believable for any bow.
        hunt->animals[0]->AnimalID = 1001;
        hunt->animals[0]->HP = 1;
        const int64_t before = account.State.Money.Coin;
        report({1, EShotType::HeartShot, 500, 30});
        return account.State.Money.Coin - before;
    };
    const auto lureExperience = [&] {
        CAnimalInfo& animal = *account.Owned.Animals.AnimalInfos[0];
        // Sets level, coins and experience back each time, so both measurements pay for the same
        // upgrade under the same conditions.
        animal.LureLevel = 1;
        give(EItemType::AnimalCard, animal.AnimalID, 100);
        account.State.Money.Coin = 1'000;
        account.State.Level.Exp = 0;
        EXPECT_GT(price(CLevelUpLureReq{animal.AnimalID}), 0);
        return account.State.Level.Exp;
    };
    EXPECT_EQ(huntCoins(), 10);
    EXPECT_EQ(lureExperience(), 6);
    give(EItemType::Character, 2, 1);  // 10 % more coins
    give(EItemType::Character, 3, 1);  // 15 % more experience
    // Ten coins with 10 % more are 11. Six points of experience with 15 % more are 6.9, and the
    // player gets 7, so the bonus is not cut off.
    EXPECT_EQ(huntCoins(), 11);
    EXPECT_EQ(lureExperience(), 7);
    // The two hunts measured above count as well, so this starts with the third of the day. Hunts
    // up to the twentieth pay, and the next one pays nothing.
    for (int hunt = 3; hunt <= 21; ++hunt) EXPECT_EQ(huntCoins(), hunt <= 20 ? 11 : 0) << hunt << " hunts that day";
}

TEST_F(RequestsTest, AHuntIsScoredOnce) {
    ask(CToggleConsumableItemReq{1, true});
    ASSERT_EQ(ask(CJoinStageReq{EGameMode::Solo, 0}).ErrorCode, SUCCESS);
    // The player has joined but is not ready yet. The report must be ignored and must not end the
    // hunt.
    report({1, EShotType::HeartShot, 500, 30});  // before the hunt has begun
    ASSERT_TRUE(hunt);
    ask(CReadyToStartFieldAck{0});
    EXPECT_EQ(account.Owned.Items.ConsumableItemInfos[0]->ItemAmount, 2);
    const int32_t animalID = hunt->animals[0]->AnimalID;
    const int64_t coins = account.State.Money.Coin;
    // The claimed damage is far beyond any bow. The kill still counts, but the score is limited to
    // what the player's bow can do.
    report({1, EShotType::HeartShot, 2'000'000'000, 30});
    EXPECT_FALSE(hunt);
    const CAnimalInfo* animal = findRecord(account.Owned.Animals.AnimalInfos, &CAnimalInfo::AnimalID, animalID);
    ASSERT_TRUE(animal);
    EXPECT_EQ(animal->KillCnt, 1);
    EXPECT_GT(animal->BestScore, 100);
    EXPECT_LT(animal->BestScore, 1'000);  // no bow hits that hard
    EXPECT_GT(account.State.Money.Coin, coins);
    // The first report ended the hunt, so there is nothing left that this one could score.
    report({1, EShotType::HeartShot, 500, 30});
    EXPECT_EQ(animal->KillCnt, 1);

    // A report that cannot be true counts as a hunt without a kill.
    const auto kills = [&] {
        int32_t sum = 0;
        for (const auto& one : account.Owned.Animals.AnimalInfos) sum += one->KillCnt;
        return sum;
    };
    const int32_t before = kills();
    // Each entry has one wrong value: too large a fourth value, one that is not a number, no
    // damage, and an animal that is not in the hunt. Every comparison with NaN is false, so a
    // check that only refuses values above a limit would let it pass.
    const CNotifyKilledAnimalInfo lies[] = {{1, EShotType::HeartShot, 500, 5'000},
                                            {1, EShotType::HeartShot, 500, std::numeric_limits<float>::quiet_NaN()},
                                            {1, EShotType::HeartShot, 0, 30},
                                            {99, EShotType::HeartShot, 500, 30}};
    for (const auto& lie : lies) {
        ask(CJoinStageReq{EGameMode::Solo, 0});
        ask(CReadyToStartFieldAck{0});
        report(lie);
        // The hunt is over even though nothing was scored, so the player cannot try again with a
        // better report.
        EXPECT_FALSE(hunt);
        EXPECT_EQ(kills(), before);
    }
    ask(CJoinStageReq{EGameMode::Solo, 0});
    // The hit points are changed on the server's side, before the hunt begins. The report is
    // otherwise the same as one that is accepted.
    hunt->animals[0]->HP = 5'000;
    ask(CReadyToStartFieldAck{0});
    report({1, EShotType::HeartShot, 500, 30});  // a few arrows cannot kill such a strong animal
    EXPECT_EQ(kills(), before);
    ask(CJoinStageReq{EGameMode::Solo, 0});
    // One hit point rules out the animal's strength as a reason, so only the 0.3 seconds can cause
    // the refusal.
    hunt->animals[0]->HP = 1;
    ask(CReadyToStartFieldAck{0});
    advanceTime(0.3);
    ask(CNotifyKilledAnimalInfo{1, EShotType::HeartShot, 500, 30});  // nobody draws a bow as quickly
    EXPECT_EQ(kills(), before);

    ask(CJoinStageReq{EGameMode::Solo, 0});
    ask(CReadyToStartFieldAck{0});
    const auto waitSeconds = [&](int32_t seconds) {
        advanceTime(seconds);
        Context context = makeContext();
        // Nobody sends anything here, so the hunt has to be checked against the new time
        // explicitly.
        updateHunt(context);
    };
    waitSeconds(3'600);
    EXPECT_TRUE(hunt) << "the first hunt waits for a beginner";
    // Past the first step of the tutorial, the time limit applies: an hour was no problem before,
    // but now ten minutes end the hunt.
    account.State.Tutorial.TutorialStep = ETutorialStep::SoloMode;
    ask(CJoinStageReq{EGameMode::Solo, 0});
    ask(CReadyToStartFieldAck{0});
    waitSeconds(600);
    EXPECT_FALSE(hunt);
}

TEST_F(RequestsTest, ACampaignRunsForAWeek) {
    EXPECT_TRUE(account.Campaigns.empty());  // only advanced players have campaigns
    account.State.Level.Level = 5;
    const auto refresh = [&] {
        Context context = makeContext();
        refreshAccount(context);
    };
    refresh();
    ASSERT_EQ(account.Campaigns.size(), 3u);             // one of each kind
    const DateTime ownEnd = account.Campaigns[2].end();  // counted from the player's own start
    // One second before the end, the next change must be the end itself, neither earlier nor
    // later.
    EXPECT_EQ(nextChange(makeContext(), ownEnd - TimeSpan::seconds(1)), ownEnd);
    // Points into the account's list and is used through all refreshes below, so it shows the same
    // entry in each state of the campaign.
    const CEventQuestCampaignInfo* campaign = &account.Campaigns[0].Info;
    EXPECT_EQ(ask(CRewardEventMilestoneTierReq{campaign->CampaignID, 1}).ErrorCode, QUEST_LOCKED_EVENT_MILESTONE_TIER);
    // Hunts until two tiers are unlocked, one to take now and one for after the end. The limit of
    // 100 stops the loop if kills bring no progress.
    for (int kills = 0; campaign->UnlockTierID < 2 && kills < 100; ++kills) {
        ask(CJoinStageReq{EGameMode::Solo, 0});
        ask(CReadyToStartFieldAck{0});
        report({1, EShotType::HeartShot, 500, 30});
    }
    ASSERT_GE(campaign->UnlockTierID, 2);
    EXPECT_EQ(ask(CRewardEventMilestoneTierReq{campaign->CampaignID, 1}).ErrorCode, SUCCESS);
    EXPECT_EQ(ask(CRewardEventMilestoneTierReq{campaign->CampaignID, 1}).ErrorCode,
              QUEST_ALREADY_REWARDED_EVENT_MILESTONE_TIER);
    // A campaign that is still running cannot be started again, which would otherwise allow its
    // rewards to be taken twice.
    EXPECT_EQ(ask(CResetEventQuestCampaignReq{campaign->CampaignID}).ErrorCode,
              QUEST_IS_NOT_RESETTABLE_EVENT_QUEST_CAMPAIGN);

    now = *campaign->EndTime;  // what has been earned may still be taken
    refresh();
    EXPECT_EQ(ask(CRewardEventMilestoneTierReq{campaign->CampaignID, 2}).ErrorCode, SUCCESS);
    // Two days after the end, the time for taking rewards is over as well. The campaign then has
    // to be reset before anything else.
    advanceTime(2 * 86'400);
    const CRewardEventMilestoneTierAck late = ask(CRewardEventMilestoneTierReq{campaign->CampaignID, 2});
    EXPECT_EQ(late.ErrorCode, QUEST_NEED_TO_RESET_EVENT_QUEST_CAMPAIGN);
    EXPECT_EQ(late.CampaignID, campaign->CampaignID) << "the client needs it to ask for the next round";
    EXPECT_EQ(ask(CResetEventQuestCampaignReq{campaign->CampaignID}).ErrorCode, SUCCESS);
    EXPECT_EQ(campaign->UnlockTierID, 0);

    // A campaign that does not come again hands out rewards that were not taken, too.
    for (Campaign& other : account.Campaigns) other.Info.UnlockTierID = 0;
    Campaign& once = account.Campaigns[1];
    // Two tiers are open. The first is taken after the end, so exactly one reward is left to be
    // handed out as a gift.
    once.Info.UnlockTierID = 2;
    now = once.end();
    EXPECT_EQ(ask(CRewardEventMilestoneTierReq{once.Info.CampaignID, 1}).ErrorCode, SUCCESS);
    const size_t gifts = account.State.Gifts.GiftInfos.size();
    now = endOfRewards(makeContext(), once);
    // The second refresh must not send the gift again.
    for (int i = 0; i < 2; ++i) self.withContext(refreshCampaigns);
    EXPECT_EQ(account.State.Gifts.GiftInfos.size(), gifts + 1);
}

TEST_F(RequestsTest, AnEventTakesItsQuestsFromNewTables) {
    account.State.Level.Level = 5;
    self.withContext(refreshAccount);
    auto& quests = account.Campaigns[0].Quests.EventQuestInfos;
    // Keeps copies of the quests themselves, because the lines below change the objects behind the
    // pointers.
    const auto original = std::pair(*quests[0], *quests[1]);
    // An unknown ID with the same type stands for a quest that got a new number: the ID is
    // corrected and the progress of 3 stays. The second quest gets another type, so it is replaced
    // and starts from 0. The removed last quest must come back.
    quests[0]->QuestID = 99'999;
    quests[0]->ProgressValue = 3;
    quests[1]->QuestType = EEventQuestType::Stack;
    quests[1]->ProgressValue = 3;
    quests.pop_back();
    const size_t count = quests.size() + 1;
    self.withContext(refreshAccount);
    ASSERT_EQ(quests.size(), count);
    EXPECT_EQ(std::pair(quests[0]->QuestID, quests[0]->ProgressValue), std::pair(original.first.QuestID, 3));
    EXPECT_EQ(std::pair(quests[1]->QuestType, quests[1]->ProgressValue), std::pair(original.second.QuestType, 0))
        << "a different quest must start without progress";
}

TEST_F(RequestsTest, AProfileTellsInHowManyRankingsThePlayerStandsHigh) {
    const auto score = [](Account& hunter, int32_t animalID, int32_t best) {
        hunter.Owned.Animals.AnimalInfos.push_back(
            std::make_shared<CAnimalInfo>(CAnimalInfo{.AnimalID = animalID, .BestScore = best}));
    };
    Account& other = *players.create();
    const struct {
        // The player leads with 300 against 0 and against 200, and wins the tie at 300 because of
        // the older account. Against 400 only the second place is left, so three first places and
        // four among the best hundred are expected.
        int32_t animalID, own, others;
    } hunts[] = {{9001, 300, 0}, {9002, 300, 200}, {9003, 300, 300}, {9004, 300, 400}};
    for (const auto& [animalID, own, others] : hunts) {
        score(account, animalID, own);
        score(other, animalID, others);
    }
    self.withContext(countTopRanks);
    EXPECT_EQ(account.State.Careers.AnimalRankingTop1Cnt, 3) << "with equal scores, the older player ranks first";
    EXPECT_EQ(account.State.Careers.AnimalRankingTop100Cnt, 4);
}

TEST_F(RequestsTest, ASeasonRanksItsPlayersAndRewardsThem) {
    now = DateTime::fromParts(2026, 3, 2, 12);  // a Monday
    Account& other = *players.create();         // plays in the same leagues
    Context theirs{other, hunt, players, CReferenceManager::Instance(), now, random, matchQueue, {}};
    fillNewAccount(theirs);
    const auto refresh = [&] {
        // Closing the rankings concerns all players of the store, while the refresh below is for
        // this account only. The other player's gifts are therefore expected without a refresh of
        // their own.
        closeRankings(players, CReferenceManager::Instance(), now);
        Context context = makeContext();
        refreshSeasons(context);
    };
    refresh();
    const auto search = [&](ERankingType type) {
        const auto condition = std::make_shared<CRankingRecordSearchConditionInfo>();
        condition->RankingType = type;
        return ask(CSearchRankingRecordReq{condition}).RankingRecordSearchResultInfo;
    };
    const auto rankOf = [&](ERankingType type, int64_t pid) {
        const auto page = search(type);
        const CRankingRecordInfo* record = findRecord(page->RankingRecordInfos, &CRankingRecordInfo::PID, pid);
        // Tells apart a player who is not listed at all, given as -1, from one who is listed but
        // has no rank yet, given as 0.
        return record ? record->Rank : -1;
    };
    using enum ERankingType;
    EXPECT_EQ(search(Championship)->TargetAnimalIDs, (std::vector{1001, 1002}));
    EXPECT_EQ(search(Championship)->RankingRecordInfos.size(), 30u);
    EXPECT_EQ(rankOf(Championship, account.PID), 0) << "no animal yet";
    EXPECT_EQ(rankOf(WinPoint, account.PID), -1) << "no win yet";

    // Each player has a score for a different animal, and the higher one wins: both target animals
    // count for the same ranking. The scores also have to beat all other entries of the league.
    account.Season.AnimalScores["1001"] = 100'000;
    other.Season.AnimalScores["1002"] = 200'000;
    account.Season.WinPoint = 1'000;
    EXPECT_EQ(rankOf(Championship, account.PID), 2);
    EXPECT_EQ(rankOf(Championship, other.PID), 1);
    EXPECT_EQ(rankOf(WinPoint, account.PID), 1);

    // The same moment one week later belongs to the next season. The second refresh checks that
    // nothing is rewarded twice.
    now = now + TimeSpan::seconds(7 * 86'400);
    refresh();
    refresh();
    const auto gift = [](const Account& player, EGiftType type) {
        // Returns the comment, type and amount of the first reward. Without such a gift it returns
        // empty values, so a missing gift fails the comparison instead of crashing the test.
        const CGiftInfo* found = findRecord(player.State.Gifts.GiftInfos, &CGiftInfo::GiftType, type);
        return found ? std::tuple(found->Comment, found->RewardInfos[0]->ItemType, found->RewardInfos[0]->ItemAmount)
                     : std::tuple(std::string(), EItemType::None, 0);
    };
    EXPECT_EQ(account.State.Gifts.GiftInfos.size(), 3u) << "two rewards and the gift for new players";
    // The number after the colon is the rank, here the second place behind the other player.
    EXPECT_EQ(gift(account, EGiftType::ChampionshipRankingReward), std::tuple("0:2", EItemType::Cash, 15));
    EXPECT_EQ(gift(other, EGiftType::ChampionshipRankingReward), std::tuple("0:1", EItemType::Chest, 1));
    EXPECT_EQ(gift(account, EGiftType::WinPointRankingReward), std::tuple("0:1", EItemType::Cash, 20));
    ASSERT_EQ(account.Results.size(), 2u);
    EXPECT_EQ(account.Results[1].NewSeasonDivisionID, 2);
    EXPECT_EQ(account.WinPointDivision, 2);
    EXPECT_EQ(rankOf(Championship, account.PID), 0) << "the next season";
    // A search without a condition must be refused, not answered with some default ranking.
    EXPECT_EQ(ask(CSearchRankingRecordReq{}).ErrorCode, INVALID);
}

TEST_F(RequestsTest, TheRivalsDoNotAllScoreInTheLastMomentOfASeason) {
    const DateTime end = DateTime::fromParts(2026, 3, 8, 23);
    // Asks for the league at any given time without moving the fixture's clock. The player has no
    // points, so the scores that could change are those of the rivals.
    const auto scoresAt = [&](DateTime time) {
        const CReferenceManager& tables = CReferenceManager::Instance();
        std::vector<int32_t> scores;
        for (const auto& record : leagueOf(players, tables, account, ERankingType::WinPoint, 0, time).records)
            scores.push_back(record->Score);
        return scores;
    };
    // The comparison covers the last minute. Rivals who all jumped to their final score at the end
    // would make it impossible to see one's rank before it is too late.
    EXPECT_EQ(scoresAt(end - TimeSpan::seconds(60)), scoresAt(end));
}

TEST_F(RequestsTest, QuestPassRewardsAreNeitherLostNorGivenTwice) {
    now = DateTime::fromParts(2026, 2, 28, 12);  // the last day of the quest pass
    const auto refresh = [&] {
        Context context = makeContext();
        refreshSeasons(context);
    };
    refresh();
    CNotifyQuestPassTierInfos& pass = account.State.QuestPass;
    // Two tiers are open and only the first is taken, so one reward is left when the season ends.
    pass.UnlockTierID = 2;
    EXPECT_EQ(ask(CRewardQuestPassTierReq{1, false}).ErrorCode, SUCCESS);
    now = questPassSeason(now).EndTime;
    EXPECT_EQ(questPassSeason(now).State, EQuestPassSeasonState::Dormancy);
    ask(EmptyRequest<C2GSProtocol::RefreshDailyGiftAndDailyQuestReq>{});
    for (const auto& gift : account.State.DailyGifts.DailyGiftInfos) EXPECT_EQ(gift->QuestPoint, 0) << "no season runs";
    for (const auto& quest : account.State.DailyQuests.DailyQuestInfos) EXPECT_EQ(quest->QuestPoint, 0);
    // In the pause between seasons, the state of the old season still counts: the tier is known as
    // rewarded, not as locked.
    EXPECT_EQ(ask(CRewardQuestPassTierReq{1, false}).ErrorCode, QUEST_ALREADY_REWARDED_QUEST_PASS_TIER);

    now = *questPassSeason(now).NextSeasonStartTime;
    const size_t gifts = account.State.Gifts.GiftInfos.size();
    refresh();
    // The new season clears the pass, and a second refresh must find nothing more to hand out.
    refresh();
    EXPECT_EQ(account.State.Gifts.GiftInfos.size(), gifts + 1) << "the reward of the second tier must become a gift";
    EXPECT_EQ(pass.UnlockTierID, 0);
    EXPECT_EQ(ask(CRewardQuestPassTierReq{1, false}).ErrorCode, QUEST_LOCKED_QUEST_PASS_TIER);
}

// Nobody can have an outfit twice: a gift holds money instead of outfits that the player owns.
TEST_F(RequestsTest, GiftsHoldMoneyInsteadOfOutfitsThatThePlayerOwns) {
    const int32_t owned = 12, bought = 22;
    give(EItemType::Costume, owned, 1);
    const auto outfit = [](int32_t id) {
        return std::make_shared<CRewardInfo>(CRewardInfo{EItemType::Costume, id, 1});
    };
    const int64_t id = sendGift(account, EGiftType::System, {outfit(owned), outfit(bought)});
    Context context = makeContext();
    refreshAccount(context);
    const CGiftInfo& gift = *findRecord(account.State.Gifts.GiftInfos, &CGiftInfo::GiftID, id);
    // The owned outfit turns into coins at the refresh, while the other stays an outfit as long as
    // the player does not have it.
    EXPECT_EQ(gift.RewardInfos[0]->ItemType, EItemType::Coin);
    EXPECT_EQ(gift.RewardInfos[1]->ItemType, EItemType::Costume);
    // Getting the outfit in another way changes the waiting gift at once, without another refresh.
    give(EItemType::Costume, bought, 1);
    EXPECT_EQ(gift.RewardInfos[1]->ItemType, EItemType::Cash);

    const CNotifyMoneyInfo before = account.State.Money;
    // The amounts are read before the gift is taken, because it is gone from the list afterwards.
    const int32_t coins = gift.RewardInfos[0]->ItemAmount, gems = gift.RewardInfos[1]->ItemAmount;
    EXPECT_GT(coins, 0);
    EXPECT_GT(gems, 0);
    EXPECT_EQ(ask(CRecvGiftReq{id}).ErrorCode, SUCCESS);
    EXPECT_EQ(account.State.Money.Coin, before.Coin + coins);
    EXPECT_EQ(account.State.Money.Cash, before.Cash + gems);
    EXPECT_EQ(ask(CRecvGiftReq{id}).ErrorCode, COMMON_NOT_EXIST_GIFT) << "it was taken";

    // Tables in which an owned costume is replaced by an owned hunter, and the other way round.
    CReferenceManager::Instance().RegistRefQuestPassRewardSubstitute(
        {{1, 10, owned, 9, 1, 1}, {2, 9, 1, 10, owned, 1}});
    // The player owns both the costume and the hunter, so following these two rows would lead
    // round in a circle. The grant has to stop and pay coins instead.
    give(EItemType::Costume, owned, 1);
    EXPECT_GT(account.State.Money.Coin, before.Coin + coins);
}

}  // namespace archery
