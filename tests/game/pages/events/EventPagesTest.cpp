/*
 * Checks the event pages and the rules behind them: milestones and their rewards, quests, the
 * ranking and the list of events. Campaign records go in through QuestManager or directly into an
 * EventQuestData, season and ranking records through RankingManager. Claims are answered by
 * raising the server's event, and the tests then read the pages or ask the managers.
 */
#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "pages/events/EventResultPopups.h"
#include "pages/events/PanelPopupEventQuest.h"
#include "pages/events/PanelPopupEventQuestDetailInfo.h"
#include "pages/events/QuestsTab.h"
#include "pages/events/RankingTab.h"
#include "pages/events/RewardsTab.h"
#include "pages/events/UIObjectSimpleEventQuestInfo.h"
#include "player/quests/QuestManager.h"
#include "ui/texts/LocalizeUtility.h"

using namespace archery;

namespace {

// Campaign 7 has five milestones in reward group 1. Each takes 100 points, except the fourth with
// 1,000.
class EventPagesTest : public GearTest {
protected:
    EventPagesTest() {
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefEventQuestCampaign(
            {{.CampaignID = 7, .EventQuestPointReward = 1, .EventQuestRankingReward = 1}});
        tables.RegistRefEventQuestPointReward({{1, 1, 100}, {1, 2, 100}, {1, 3, 100}, {1, 4, 1'000}, {1, 5, 100}});
    }

    static DateTime in(double seconds) { return DateTime::utcNow() + TimeSpan::seconds(seconds); }
    // The points count from the last milestone reached, not from the start of the event.
    static CEventQuestCampaignInfo campaign(uint8_t reached, int32_t points, DateTime round = {}) {
        return {7, reached, points, round};
    }
};

}  // namespace

TEST_F(EventPagesTest, TheLadderFillsFromMilestoneToMilestone) {
    const struct {
        uint8_t reached;
        int32_t points;
        int height;
    } cases[] = {{0, 50, 25}, {0, 1, 4}, {2, 0, 150}, {2, 50, 200}, {3, 1, 250}, {5, 30, 450}};
    for (const auto& [reached, points, height] : cases) {
        EventQuestData data(7);
        data.campaignInfo = std::make_shared<CEventQuestCampaignInfo>(campaign(reached, points));
        EXPECT_EQ(UIEventRewardTab::ClimbedHeight(data, 5, 100), height) << int{reached} << ' ' << points;
    }
}

TEST_F(EventPagesTest, QuestsShowTheirCompletionsOrTheirProgress) {
    CReferenceManager::Instance().RegistRefKillQuest(
        {{.QuestID = 1, .KillCountGoal = 5}, {.QuestID = 2, .KillCountGoal = 5, .EventClearCountLimit = 3}});
    Ref<SceneObject> object = SceneObject::create("Row");
    auto* row = object->addComponent<UIObjectQuestItem>();
    row->labelGauge = SceneObject::create("Count", object.get())->addComponent<UILabel>();
    row->objComplete = SceneObject::create("Done", object.get());
    // Quest 1 has no limit, so its 7 completions are ignored and the progress towards 5 kills is
    // shown. Quest 2 counts completions out of 3 instead and is done when they are used up.
    const auto shown = [&](int32_t id, int32_t progress, int32_t cleared) {
        row->SetData(
            {.QuestID = id, .QuestType = EEventQuestType::Kill, .ProgressValue = progress, .ClearedCnt = cleared});
        return row->labelGauge->text + (row->objComplete->activeSelf() ? " done" : "");
    };
    EXPECT_EQ(shown(1, 2, 7), "2 / 5");
    EXPECT_EQ(shown(1, 5, 7), "5 / 5") << "this quest can be repeated without limit";
    EXPECT_EQ(shown(2, 2, 1), "1 / 3");
    EXPECT_EQ(shown(2, 0, 3), "3 / 3 done");
}

// A milestone that the server refuses must not be offered again at each return to the home page.
TEST_F(EventPagesTest, ARefusedMilestoneIsOfferedAgainAfterTheNextHuntOrInTheNextRound) {
    QuestManager& quests = *QuestManager::Instance();
    // Two milestones are reached each time, so "12" means that both are offered. Only the start of
    // the round differs between calls.
    const auto play = [&](DateTime round) { quests.UpdateEventQuestCampaigns(records({campaign(2, 0, round)})); };
    const auto offered = [&] {
        std::string tiers;
        for (const auto& reward : quests.CheckEventQuestPointRewards(false)) tiers += std::to_string(reward.TierID);
        return tiers;
    };
    const auto refuse = [&] {
        auto* popup = PrefabManager::panel<PanelPopupEventQuestReward>();
        ASSERT_TRUE(popup->SetData(7, 1, false));
        UIPopupPanelManager::PlayPopup(popup);
        run(3);
        tap(popup->btnClaim.get());
        EXPECT_TRUE(isRequestPending());
        // The refusal names campaign 7 and tier 1. Only that tier is held back, so tier 2 is still
        // offered.
        answer(server().RewardEventMilestoneTierAckEvent, {EErrorCode::INVALID, 7, 1});
        confirmNotice();
        EXPECT_FALSE(popup->activeSelf());
        EXPECT_EQ(offered(), "2");
    };
    play(in(-60));
    EXPECT_EQ(offered(), "12");
    refuse();
    // A later start makes this a new round, in which the earlier refusal no longer counts.
    play(in(0));
    EXPECT_EQ(offered(), "12");
    refuse();
    // Stands for a finished hunt. The round is the same as at the second refusal, so this call
    // alone brings tier 1 back.
    account().GameClear();
    EXPECT_EQ(offered(), "12");
    EXPECT_FALSE(PrefabManager::panel<PanelPopupEventQuestReward>()->SetData(8, 1, false)) << "unknown to the tables";
}

TEST_F(EventPagesTest, FurtherMilestonesReachedAtOnceAreClaimedAutomatically) {
    QuestManager::Instance()->UpdateEventQuestCampaigns(records({campaign(4, 0, in(0))}));
    auto* popup = PrefabManager::panel<PanelPopupEventQuestReward>();
    // A failed ASSERT_TRUE leaves only the lambda, and the test goes on with the next step.
    const auto show = [&](uint8_t tier, bool followsAnother) {
        ASSERT_TRUE(popup->SetData(7, tier, followsAnother));
        UIPopupPanelManager::PlayPopup(popup);
        run(4);
    };
    // Expects a claim to be under way, whether by a tap or automatically. After an error the
    // notice has to be confirmed before the popup closes.
    const auto end = [&](uint8_t tier, EErrorCode code) {
        ASSERT_TRUE(isRequestPending()) << int{tier};
        answer(server().RewardEventMilestoneTierAckEvent, {code, 7, tier});
        if (code != EErrorCode::SUCCESS) confirmNotice();
        run(1);
        EXPECT_FALSE(popup->activeSelf());
    };
    show(1, false);
    EXPECT_FALSE(isRequestPending());
    tap(popup->btnClaim.get());
    end(1, EErrorCode::SUCCESS);
    // Nobody taps here: the popup sends the claim itself, because it follows a milestone whose
    // claim succeeded.
    show(2, true);
    end(2, EErrorCode::INVALID);
    show(3, true);
    EXPECT_FALSE(isRequestPending()) << "the previous claim has failed";
    tap(popup->btnClaim.get());
    end(3, EErrorCode::SUCCESS);
    // The claim before succeeded, yet this one waits for a tap, since it does not follow another
    // milestone. Both conditions are needed.
    show(4, false);
    EXPECT_FALSE(isRequestPending()) << "this milestone was reached later";
}

TEST_F(EventPagesTest, TheRankingSaysWhyItShowsNobody) {
    CReferenceManager::Instance().RegistRefEventQuestRankingDivision({{.ID = 1, .EndLeagueCreationOffsetMinute = 30}});
    RankingManager& rankings = *RankingManager::Instance();
    // Sends a season, a league and the player's points afresh for each case. Returns the message
    // that takes the place of the list, or "players" if there is none.
    const auto look = [&](double secondsLeft, int32_t points, uint8_t division = 1) {
        CRankingSeasonInfo season{.RankingType = ERankingType::EventQuestCampaign, .StartTime = in(-60)};
        season.EndTime = in(secondsLeft);
        season.State = ERankingSeasonState::Running;
        season.EventQuestCampaignID = 7;
        rankings.SetRankingSeasonInfo(std::make_shared<CRankingSeasonInfo>(season));
        CRankingRecordSearchResultInfo league{.RankingType = season.RankingType, .DivisionID = division};
        league.EventQuestCampaignID = 7;
        league.RankingRecordInfos = records<CRankingRecordInfo>({{}});
        rankings.OnSearchRankingInfo(std::make_shared<CRankingRecordSearchResultInfo>(league));
        auto data = std::make_shared<EventQuestData>(7);
        data->campaignInfo = std::make_shared<CEventQuestCampaignInfo>(campaign(0, points, in(-60)));

        auto* page = PrefabManager::panel<PanelPopupEventQuestDetailInfo>();
        // The ranking is the last tab of the page. It is shown directly, without opening the page.
        auto* tab = dynamic_cast<UIEventRankingTab*>(page->tabs.back().get());
        tab->Show(data);
        return tab->objRootDisplay->activeSelf() ? tab->labelDisplay->text : "players";
    };
    const std::string closed = LocalizeUtility::Localize("EventQuest_Ranking_Display_EntryClosed");
    const std::string collect = LocalizeUtility::Localize("EventQuest_Ranking_Display_CollectPoints");
    EXPECT_EQ(look(3'600, 5), "players");
    EXPECT_EQ(look(3'600, 0), collect);
    // Division 1 stops taking players 30 minutes, or 1,800 seconds, before the end. With 1,700
    // seconds left it is closed, with 3,600 still open.
    EXPECT_EQ(look(1'700, 5), closed);
    EXPECT_EQ(look(1'700, 5, 2), "players") << "a division that the tables do not know never closes";
    EXPECT_EQ(look(-1, 5), closed);
}

// The server's result may leave out rewards that the tables list as a group, so the tables decide who has earned one.
TEST_F(EventPagesTest, TheTablesKnowWhoHasEarnedAReward) {
    CReferenceManager& tables = CReferenceManager::Instance();
    // Ranks 1 to 3 get reward group 5, which is 100 coins. Ranks 4 to 9 have a row too, but its
    // group 0 means no reward.
    tables.RegistRefEventQuestRankingReward({{1, 1, 3, 5}, {1, 4, 9, 0}});
    tables.RegistRefEventQuestRankingRewardGroup({{5, static_cast<uint8_t>(EItemType::Coin), 0, 100}});
    auto* popup = PrefabManager::panel<PanelPopupEventQuestRankingResult>();
    // Rank 3 is the last one with a reward, rank 4 has a row without one, and rank 0 has no row at
    // all. The result itself never lists a reward.
    for (const auto& [rank, isRewarded] : {std::pair(3, true), std::pair(4, false), std::pair(0, false)}) {
        CNotifyRankingPrevSeasonResultInfo result{.RankingType = ERankingType::EventQuestCampaign};
        result.EventQuestCampaignID = 7;
        result.PrevSeasonRankingRecordInfos = records<CPrevSeasonRankingRecordInfo>({{.Rank = rank}});
        popup->SetData(std::make_shared<CNotifyRankingPrevSeasonResultInfo>(result));
        UIPopupPanelManager::PlayPopup(popup);
        run(0.1);
        EXPECT_EQ(popup->m_objRewardAcquire->activeSelf(), isRewarded) << rank;
        popup->OutNow();
    }
}

TEST_F(EventPagesTest, ANewEventJoinsTheOpenList) {
    auto* page = PrefabManager::panel<PanelPopupEventQuest>();
    PanelPopupEventQuest::PlayPopupEventQuest();
    run(1);
    const auto count = [&] {
        // Counts visible rows only, since the page may also contain hidden ones.
        return std::ranges::count_if(page->object().getComponentsInChildren<UIObjectEventQuest>(),
                                     [](const auto* row) { return row->activeInHierarchy(); });
    };
    EXPECT_EQ(count(), 0);
    // Runs from a minute ago to a minute ahead. The page stays open throughout, so it has to add
    // the row on its own.
    QuestManager::Instance()->UpdateEventQuestCampaigns(records<CEventQuestCampaignInfo>({{7, 0, 0, in(-60), in(60)}}));
    run(0.1);
    EXPECT_EQ(count(), 1);
}

TEST_F(EventPagesTest, ATileShowsItsRemainingTimeAndReportsItsEnd) {
    Ref<SceneObject> board = SceneObject::create("Board");
    // The board stays hidden until the tile has its label, callback and data. The time must be
    // there as soon as the board appears, before any frame has run.
    board->setActive(false);
    auto* tile = SceneObject::create("Tile", board.get())->addComponent<UIObjectSimpleEventQuestInfo>();
    tile->labelRemainTime = SceneObject::create("Time", &tile->object())->addComponent<UILabel>();
    int ends = 0;
    tile->OnOver = [&] { ++ends; };
    auto data = std::make_shared<EventQuestData>(7);
    data->Update(std::make_shared<CEventQuestCampaignInfo>(CEventQuestCampaignInfo{7, 0, 0, in(-60), in(2)}));
    tile->SetData(data);
    board->setActive(true);
    EXPECT_FALSE(tile->labelRemainTime->text.empty());
    run(0.1);
    EXPECT_EQ(ends, 0);
    // Moves the end into the past instead of waiting for it. The tile shares this object and sees
    // the change at its next update.
    data->endTime = in(-1);
    run(1);
    EXPECT_EQ(tile->labelRemainTime->text, UIUtility::GetTimeString(0));
    // The zero stays for about a second before the dashes replace it. More than one update has run
    // by then, and the end must still be reported just once.
    run(1.2);
    EXPECT_EQ(tile->labelRemainTime->text, "--:--:--");
    EXPECT_EQ(ends, 1);
}
