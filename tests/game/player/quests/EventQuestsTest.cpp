/*
 * Tests how the quests of timed events are received, listed, counted and shown on a tile. The
 * fixture fills the reference tables, and each test then feeds server records into the shared
 * QuestManager and asks it for the result. What a record means depends on both sides: the tables
 * hold the rules of a campaign or quest, while the records hold its end, its points and its
 * clears. Times lie around the current moment where the manager uses its own clock, and are fixed
 * dates where the test passes the time in.
 */
#include "core/Session.h"
#include "engine/ui/UIEventListener.h"
#include "game/player/account/AccountFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "pages/events/UIObjectSimpleEventQuestInfo.h"
#include "player/quests/QuestManager.h"

namespace archery {

class EventQuestsTest : public AccountFixture {
protected:
    EventQuestsTest() {
        CReferenceManager& tables = CReferenceManager::Instance();
        // All three campaigns share a start and a duration, so differences between them in the
        // tests come from the progress type or from the received record.
        const auto campaign = [](int32_t id, EEventQuestCampaignProgressType type) {
            return CRefEventQuestCampaign{.CampaignID = id,
                                          .ProgressType = static_cast<uint8_t>(type),
                                          .StartTime = DateTime::fromParts(2026, 1, 1),
                                          .DurationMinute = 120};
        };
        using Type = EEventQuestCampaignProgressType;
        tables.RegistRefEventQuestCampaign(
            {campaign(7, Type::Once), campaign(8, Type::OnceByPlayerLevel), campaign(6, Type::WeeklyRepeat)});
        // Rewards stay open for less than 60 minutes after a campaign's end: at the end itself
        // they can be taken, 60 minutes later no longer.
        tables.RegistRefQuestConfig({{"EventQuestRewardExpiryMinute", "60"}});
        // Quest 1 sets no condition and so accepts every animal. Quest 2 asks for a rarity and
        // stops counting after two clears. Quest 3 names its animals in a comma-separated list.
        tables.RegistRefKillQuest({{.QuestID = 1},
                                   {.QuestID = 2, .AnimalRarity = "2", .EventClearCountLimit = 2},
                                   {.QuestID = 3, .StageID = "0", .AnimalID = "2001,5"}});
        tables.RegistRefGeneralQuest({{.QuestID = 1, .Condition = 31}});  // lures of rare animals
    }

    // Negative minutes give a moment in the past, so in(-1) is one minute ago.
    static DateTime in(double minutes) { return DateTime::utcNow() + TimeSpan::seconds(60 * minutes); }
    void receive(const CEventQuestCampaignInfo& info) { quests.UpdateEventQuestCampaigns(records({info})); }
    // The quests go to campaign 7, so the tests send that campaign before they call this.
    void receiveQuests(std::initializer_list<CEventQuestInfo> infos) {
        quests.UpdateEventQuestInfos(7, records(infos));
    }
    std::vector<int32_t> listed(bool isRunning) const {
        std::vector<int32_t> ids;
        for (const auto& data : quests.GetEventQuests(isRunning)) ids.push_back(data->CampaignID);
        return ids;
    }

    QuestManager& quests = *QuestManager::Instance();
};

TEST_F(EventQuestsTest, CampaignsRunUntilTheirEndAndPayForAWhileAfterIt) {
    const DateTime end = DateTime::fromParts(2026, 3, 2, 20), start = DateTime::fromParts(2026, 1, 1);
    const auto minutes = [](double count) { return TimeSpan::seconds(60 * count); };
    receive({.CampaignID = 7, .EndTime = end});
    receive({.CampaignID = 8, .EndTime = end});
    const EventQuestData &once = *quests.GetEventQuest(7), &own = *quests.GetEventQuest(8);
    // The rows probe both sides of each limit: the start belongs to the running time and the end
    // does not, while rewards last beyond the end.
    for (const auto& [time, runs, pays] : {std::tuple(start - minutes(1), false, false), std::tuple(start, true, true),
                                           std::tuple(end - minutes(1), true, true), std::tuple(end, false, true),
                                           std::tuple(end + minutes(60), false, false)})
        EXPECT_EQ(std::pair(once.IsValid(time), once.IsAbleGetReward(time)), std::pair(runs, pays)) << time.text();
    // Campaign 8 counts its start back from the received end by DurationMinute, whereas campaign 7
    // above starts at the StartTime of the table.
    EXPECT_EQ(own.startTime, end - minutes(120));
}

TEST_F(EventQuestsTest, TheNewestComesFirstAndMilestonesWaitUntilTheyAreTaken) {
    quests.UpdateEventQuestInfos(9, {});  // its campaign is still unknown
    receive({.CampaignID = 7, .UnlockTierID = 3, .RegistrationTime = in(-20), .EndTime = in(30)});
    receive({.CampaignID = 8, .RegistrationTime = in(-10), .EndTime = in(30)});
    // Campaign 8 was registered ten minutes ago and 7 twenty, so 8 leads. Campaign 9 has only an
    // empty quest list: it is kept and comes last, but does not count as running.
    EXPECT_EQ(listed(false), (std::vector{8, 7, 9}));
    EXPECT_EQ(listed(true), (std::vector{8, 7}));

    const auto waiting = [&] {
        std::vector<int> tiers;
        for (const auto& reward : quests.CheckEventQuestPointRewards(true)) tiers.push_back(reward.TierID);
        return tiers;
    };
    // UnlockTierID 3 opens tiers 1 to 3, and the record for tier 2 marks that one as taken, which
    // leaves 1 and 3.
    quests.UpdateEventMilestone(7, records<CEventMilestoneTierInfo>({{.TierID = 2}}));
    EXPECT_EQ(waiting(), (std::vector{1, 3}));
    // In the next round all rewards can be earned again.
    receive({.CampaignID = 7, .UnlockTierID = 2, .RegistrationTime = in(0), .EndTime = in(30)});
    // The later registration time starts a new round, so the record of tier 2 no longer counts and
    // both tiers up to UnlockTierID 2 wait again.
    EXPECT_EQ(waiting(), (std::vector{1, 2}));
}

TEST_F(EventQuestsTest, EachPlayerAsksOnceForTheNextRound) {
    // Computed once outside the lambda, so that each call reports the same end. Inside it, the end
    // would move a little with every call and could look like another round.
    const DateTime end = in(-1);
    const auto asks = [&] {
        receive({.CampaignID = 6, .EndTime = end});
        return quests.CheckNeedResetWeeklyEventQuest();
    };
    EXPECT_TRUE(asks());
    EXPECT_FALSE(asks());
    // Logging out forgets that the question was asked, so the same end leads to a new request.
    Session::OnLogout();
    EXPECT_TRUE(asks());
}

TEST_F(EventQuestsTest, AnimalsAreTargetsOfQuestsThatStillCount) {
    constexpr int32_t Common = 1001, Rare = 1002, Other = 2001;
    receive({.CampaignID = 7, .EndTime = in(30)});
    // Each call puts its quest into slot 1 in place of the previous one, so only the quest under
    // test can match.
    const auto targets = [&](EEventQuestType type, int32_t quest, int32_t cleared = 0) {
        receiveQuests({{.Slot = 1, .QuestID = quest, .QuestType = type, .ClearedCnt = cleared}});
        std::vector<int32_t> found;
        for (const int32_t animal : {Common, Rare, Other})
            if (quests.IsEventQuestTarget(animal)) found.push_back(animal);
        return found;
    };
    using Type = EEventQuestType;
    using Animals = std::vector<int32_t>;
    // Quest 1 accepts every animal, so nothing but the missing tutorial step can make this result
    // empty.
    EXPECT_EQ(targets(Type::Kill, 1), Animals{}) << "the tutorial comes first";
    account().SetTutorialStepInfo({ETutorialStep::EventQuest});
    EXPECT_EQ(targets(Type::Kill, 1), (Animals{Common, Rare, Other}));
    EXPECT_EQ(targets(Type::Kill, 2), Animals{Rare});
    // Two clears reach the EventClearCountLimit of 2, so even the rare animal is no target any
    // more.
    EXPECT_EQ(targets(Type::Kill, 2, 2), Animals{});
    EXPECT_EQ(targets(Type::Kill, 3), Animals{Other});
    // Kill quest 1 would match all three animals. The quest type picks the table, so the same ID
    // leads to another condition here.
    EXPECT_EQ(targets(Type::General, 1), Animals{Rare});
    EXPECT_EQ(targets(Type::Kill, 99), Animals{}) << "unknown to the tables";
}

TEST_F(EventQuestsTest, TheTileCountsQuestsWithProgressThePlayerHasNotSeen) {
    auto& tile = *SceneObject::create("Tile")->addComponent<UIObjectSimpleEventQuestInfo>();
    tile.labelBadge = SceneObject::create("Count", &tile.object())->addComponent<UILabel>();
    tile.labelRemainTime = SceneObject::create("Time", &tile.object())->addComponent<UILabel>();
    tile.objRootBadge = SceneObject::create("Badge", &tile.object());
    int32_t tapped = 0;
    tile.SetCallback([&](const EventQuestData& data) { tapped = data.CampaignID; });
    // The label may keep an old text while its badge is hidden, so the text is read only if the
    // badge root is active.
    const auto badge = [&] {
        tile.Refresh();
        return tile.objRootBadge->activeSelf() ? tile.labelBadge->text : "none";
    };

    receive({.CampaignID = 7, .EventQuestPoint = 30, .EndTime = in(30)});
    receiveQuests({{.Slot = 1, .QuestID = 101}, {.Slot = 2, .QuestID = 102, .EventQuestPoint = 30}});
    quests.LoadEventQuestProcessStatus();
    tile.SetData(quests.GetEventQuest(7));
    // Quest 102 has 30 points and quest 101 has none, so one quest counts.
    EXPECT_EQ(badge(), "1");
    // This marks the present points as seen. Saving them below lets a later load find them again.
    quests.GetEventQuest(7)->UpdateClearedCount();
    EXPECT_EQ(badge(), "none");
    quests.SaveEventQuestProcessStatus();

    UIEventListener::get(tile.object()).clicked(&tile.object());
    EXPECT_EQ(tapped, 7);
    tile.Clear();
    EXPECT_FALSE(tile.activeSelf());

    // After the next login the game still knows which progress the player has seen.
    quests.Clear();
    // The order is the same as at the first login: campaign, quests, saved status, then the tile's
    // data.
    receive({.CampaignID = 7, .EventQuestPoint = 40, .EndTime = in(30)});
    receiveQuests(
        {{.Slot = 1, .QuestID = 101, .EventQuestPoint = 10}, {.Slot = 2, .QuestID = 102, .EventQuestPoint = 30}});
    quests.LoadEventQuestProcessStatus();
    tile.SetData(quests.GetEventQuest(7));
    // Quest 101 rose from 0 to 10 points, while 102 still has the 30 already seen.
    EXPECT_EQ(badge(), "1");

    // All progress in the event's next round is new, whether the round begins during the game or between two logins.
    receive({.CampaignID = 7, .EventQuestPoint = 10, .RegistrationTime = in(0), .EndTime = in(30)});
    receiveQuests({{.Slot = 1, .QuestID = 101}, {.Slot = 2, .QuestID = 102, .EventQuestPoint = 10}});
    // Quest 102 has only 10 points now, fewer than the 30 seen before, and still counts because
    // the old round's number no longer applies.
    EXPECT_EQ(badge(), "1");
    // The same round now arrives after the events were dropped, so here the status has to be
    // loaded before the tile can count.
    quests.ClearEvents();
    receive({.CampaignID = 7, .EventQuestPoint = 10, .RegistrationTime = in(0), .EndTime = in(30)});
    receiveQuests({{.Slot = 1, .QuestID = 101}, {.Slot = 2, .QuestID = 102, .EventQuestPoint = 10}});
    quests.LoadEventQuestProcessStatus();
    tile.SetData(quests.GetEventQuest(7));
    EXPECT_EQ(badge(), "1");

    // An event that is over shows no remaining time.
    quests.Clear();
    receive({.CampaignID = 7, .EndTime = in(-1)});
    tile.SetData(quests.GetEventQuest(7));
    EXPECT_EQ(tile.labelRemainTime->text, "--:--:--");
}

}  // namespace archery
