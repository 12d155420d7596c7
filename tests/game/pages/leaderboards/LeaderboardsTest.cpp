/*
 * Feeds server answers straight into RankingManager and checks either the records it keeps or what
 * the ranking pages show. The fixture's helpers build a season or a list, hand it over as the
 * network would, and run a moment of game time so that open pages can react. RankingManager and
 * the panels are shared objects reached through Instance() and PrefabManager, so a test's steps
 * build on each other. Whether a list arrives before or after its page opens matters, because a
 * page that has just opened waits for a newer list.
 */
#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/leaderboards/animals/PanelPopupRankingAnimal.h"
#include "pages/leaderboards/seasons/PanelPopupRankingChampionShip.h"
#include "pages/leaderboards/seasons/PanelPopupRankingWinpoint.h"

using namespace archery;

namespace {

// Each test starts with the tutorial finished and season 1 of the championship running. The
// manager and the championship page are looked up once and used by the tests directly.
class LeaderboardsTest : public GearTest {
protected:
    LeaderboardsTest() {
        account().SetTutorialStep(ETutorialStep::Max, false);
        receiveSeason(ERankingSeasonState::Running);
    }

    // The season ends an hour from now and the next one starts at that same instant, so no test
    // reaches the end by itself. Tests move on by calling this again with another state or number.
    void receiveSeason(ERankingSeasonState state, int32_t number = 1) {
        CRankingSeasonInfo season{.SeasonNum = number, .RankingType = ERankingType::Championship};
        season.EndTime = DateTime::utcNow() + TimeSpan::seconds(3'600);
        season.NextSeasonStartTime = season.EndTime;
        season.State = state;
        season.EventQuestCampaignID = 4;  // has no meaning for a championship
        rankings.SetRankingSeasonInfo(std::make_shared<CRankingSeasonInfo>(season));
        run(0.1);
    }
    // pid 0 is the player.
    static std::shared_ptr<CRankingRecordInfo> record(int64_t pid, int32_t rank, const char* name = nullptr) {
        auto made = std::make_shared<CRankingRecordInfo>();
        made->PID = pid;
        made->Rank = rank;
        // A better rank gets a higher score: rank 1 has 19,999 points and rank 5 has 19,995.
        // Without a name the profile stays unset, which is how the tests make nameless players.
        made->Score = 20'000 - rank;
        if (name)
            made->RankingProfileInfo =
                std::make_shared<CPlayerRankingProfileInfo>(CPlayerRankingProfileInfo{.Level = 3, .NickName = name});
        return made;
    }
    // The answer carries its type, and the manager uses that to file it. The country and campaign
    // are filled in for both types used here, although they mean nothing to a championship.
    void receive(RankingManager::Records records, ERankingType type = ERankingType::Championship) {
        auto league = std::make_shared<CRankingRecordSearchResultInfo>();
        league->RankingType = type;
        league->DivisionID = 1;
        league->CountryCode = "DE";  // only duels have a list for each country
        league->EventQuestCampaignID = 4;
        league->RankingRecordInfos = std::move(records);
        rankings.OnSearchRankingInfo(league);
        run(0.1);
    }
    // Reads the player ids back in the order in which the manager stored them. It needs a list
    // that has already been received, and it follows every record pointer, so a null record left
    // in the list would crash it.
    std::vector<int64_t> order(ERankingType type) const {
        std::vector<int64_t> pids;
        for (const auto& record : rankings.GetRankingInfo({type})->RankingRecordInfos) pids.push_back(record->PID);
        return pids;
    }

    RankingManager& rankings = *RankingManager::Instance();
    PanelPopupRankingChampionShip* page = PrefabManager::panel<PanelPopupRankingChampionShip>();
};

}  // namespace

TEST_F(LeaderboardsTest, PlayersWithoutARankComeLastSortedByName) {
    for (const ERankingType type : {ERankingType::Championship, ERankingType::WinPoint}) {
        // Ranks 2 and 5 come first, which gives players 2 and 1. The three with rank 0 follow by
        // name: "a" is player 3, "b" is player 4, and the nameless player 5 is last. The null
        // entry is dropped.
        receive({record(5, 0), record(4, 0, "b"), record(1, 5), nullptr, record(3, 0, "a"), record(2, 2)}, type);
        EXPECT_EQ(order(type), (std::vector<int64_t>{2, 1, 3, 4, 5}));
    }
}

TEST_F(LeaderboardsTest, AnswersBelongToTheirOwnRequest) {
    const RankingSearch championship{ERankingType::Championship}, league{ERankingType::WinPoint};
    // Both requests are open at once. The answer that follows is of the championship type, so it
    // must end that search and leave the other one waiting.
    rankings.SendSearchRankingInfo(championship);
    rankings.SendSearchRankingInfo(league);
    receive({});
    EXPECT_FALSE(rankings.IsSearching(championship));
    EXPECT_TRUE(rankings.IsSearching(league));
    rankings.SendSearchRankingInfo(championship);
    EXPECT_FALSE(rankings.IsSearching(championship)) << "it was asked for a moment ago";
    // A null answer names no ranking, so it has to be charged to the search that is still open.
    rankings.OnSearchRankingInfo(nullptr);
    EXPECT_FALSE(rankings.IsSearching(league)) << "it has failed";

    const RankingSearch hunters{.Type = ERankingType::Animal, .StageID = 2};
    rankings.SendSearchRankingInfo(hunters);
    EXPECT_TRUE(rankings.IsSearching(hunters));
    // Animal rankings are answered through a handler of their own. This refusal sets nothing but
    // the error code, and the open search must still end.
    rankings.OnSearcAnimalTopRankerInfo({.ErrorCode = EErrorCode::INVALID});
    EXPECT_FALSE(rankings.IsSearching(hunters)) << "it was refused";
    // The championship request above was held back because its answer had just come. A refusal
    // must not have that effect, or the player could not retry.
    rankings.SendSearchRankingInfo(hunters);
    EXPECT_TRUE(rankings.IsSearching(hunters)) << "the next visit asks again";
}

TEST_F(LeaderboardsTest, AnEmptyRankingSaysWhy) {
    Localization::Instance().import("ranking", *readFile(fs::path(SOURCE_DIR) / "content/terms/ranking.csv"));
    auto* animals = PrefabManager::panel<PanelPopupRankingAnimal>();
    // Lets the page update first, then returns the text of the label. An empty result means that
    // the label is hidden, so no reason is given.
    const auto reason = [&] {
        run(0.1);
        return isOn(animals->m_labelNobody) ? animals->m_labelNobody->text : "";
    };
    PanelPopupRankingAnimal::PlayPopupRankingAnimal();
    EXPECT_EQ(reason(), "") << "the ranking is still loading";
    rankings.OnSearcAnimalTopRankerInfo({.ErrorCode = EErrorCode::INVALID});
    EXPECT_EQ(reason(), "This ranking cannot be loaded. Please try again later.");
    // This answer has no error and no records, which must read differently from the refusal before
    // it.
    rankings.OnSearcAnimalTopRankerInfo({.StageID = 1});
    EXPECT_EQ(reason(), "Nobody is ranked here yet. Be the first!");
    run(1);
    // The second tab of the page holds the duels, and the second tab within it is the country's
    // list.
    tap(&animals->m_ToggleController->ListToggles()[1]->object());
    tap(&animals->m_DuelToggleController->ListToggles()[1]->object());
    EXPECT_EQ(reason(), "Your country is not known here.");
}

TEST_F(LeaderboardsTest, AFailedChampionshipListIsRequestedAgainAtTheNextVisit) {
    PanelPopupRankingChampionShip::PlayPopupRankingChampionship();
    // A null answer stands for the failed request. The page must then show its message for an
    // empty list and not the one for a closed entry.
    rankings.OnSearchRankingInfo(nullptr);
    run(0.1);
    EXPECT_TRUE(isOn(page->m_labelNobody));
    EXPECT_FALSE(isOn(page->m_objEntryClosed));
    page->OutNow();
    // The failure must not be remembered: the reopened page shows that it is loading instead of
    // the old message.
    PanelPopupRankingChampionShip::PlayPopupRankingChampionship();
    run(0.1);
    EXPECT_FALSE(isOn(page->m_labelNobody));
    EXPECT_TRUE(isOn(page->m_objLoading));
}

// The player would already be scrolling through the older list when the newer one takes its place.
TEST_F(LeaderboardsTest, AnOlderListIsNotShownWhileANewerOneLoads) {
    // This list is stored before the page opens. Opening asks for a fresh one, so the stored list
    // stays hidden until the second answer arrives.
    receive({record(0, 1)});
    PanelPopupRankingChampionShip::PlayPopupRankingChampionship();
    run(0.1);
    EXPECT_FALSE(isOn(page->m_objRankPlayers));
    EXPECT_TRUE(isOn(page->m_objLoading));
    receive({record(0, 1)});
    EXPECT_TRUE(isOn(page->m_objRankPlayers));
}

TEST_F(LeaderboardsTest, ANewSeasonHasAListOfItsOwn) {
    const RankingSearch championship{ERankingType::Championship};
    rankings.SendSearchRankingInfo(championship);
    receive({record(0, 1)});
    // The season number stays 1, so the list survives the change of state. A new search starts all
    // the same, although the last answer came a moment ago.
    receiveSeason(ERankingSeasonState::Dormancy);
    EXPECT_TRUE(rankings.GetRankingInfo(championship)) << "the final list is kept";
    EXPECT_TRUE(rankings.IsSearching(championship)) << "the player may be in another league now";
    // With season number 2 the stored list belongs to the past: it is dropped and a new one is
    // requested.
    receiveSeason(ERankingSeasonState::Running, 2);
    EXPECT_FALSE(rankings.GetRankingInfo(championship));
    EXPECT_TRUE(rankings.IsSearching(championship));
}

// The server sends the result at each login.
TEST_F(LeaderboardsTest, ASeasonsResultWaitsUntilThePlayerHasSeenIt) {
    // Sends a result and tells whether the manager holds it for display afterwards. One of the two
    // ranks varies, so the same result can be repeated or a different one sent.
    const auto isWaiting = [&](int32_t rank) {
        CNotifyRankingPrevSeasonResultInfo result{.RankingType = ERankingType::WinPoint};
        result.PrevSeasonRankingRecordInfos = records<CPrevSeasonRankingRecordInfo>({{.Rank = 3}, {.Rank = rank}});
        rankings.OnRankingPrevSeasonResultInfo(std::make_shared<CNotifyRankingPrevSeasonResultInfo>(result));
        return rankings.GetPrevSeasonResultInfo(ERankingType::WinPoint) != nullptr;
    };
    EXPECT_TRUE(isWaiting(1));
    // Clearing the manager does not count as having seen the result, so the next login brings it
    // back.
    rankings.ClearRankinInfo();
    EXPECT_TRUE(isWaiting(1));
    // Removing it marks it as seen. The same ranks are then ignored, while a result with rank 2 in
    // place of 1 counts as a new one.
    rankings.RemovePrevSeasonResultInfo(ERankingType::WinPoint);
    EXPECT_FALSE(isWaiting(1));
    EXPECT_TRUE(isWaiting(2));
}

TEST_F(LeaderboardsTest, SeveralRisesAreShownAsOne) {
    const auto rise = [&](int32_t from, int32_t to) {
        rankings.OnRankingSeasonRankRiseInfo(std::make_shared<CNotifyRankingSeasonRankRiseInfo>(
            CNotifyRankingSeasonRankRiseInfo{ERankingType::Championship, 1, 1, from, {record(0, to)}}));
    };
    rise(9, 5);
    rise(5, 2);
    // The rises 9 to 5 and 5 to 2 become one from 9 to 2: the first start is kept and the last
    // rank wins. Reading it also takes it away, so the second call finds nothing.
    const auto shown = rankings.GetRankingSeasonRankUpInfo(ERankingType::Championship);
    EXPECT_EQ(std::pair(shown->PrevRank.value(), shown->RankingRecordInfos[0]->Rank), std::pair(9, 2));
    EXPECT_FALSE(rankings.GetRankingSeasonRankUpInfo(ERankingType::Championship));
}

TEST_F(LeaderboardsTest, ThePlayerStaysInSightAmongTenThousand) {
    RankingManager::Records records;
    // The player is the 9,000th entry. Odd entries have a name with a line break and even ones
    // have none, so named and nameless rows alternate in the list.
    for (int i = 1; i <= 10'000; ++i) records.push_back(record(i == 9'000 ? 0 : i, i, i % 2 ? "A\nB" : nullptr));
    // The player, ranked 9,000 until now, shares 8,999 with the entry before. The pinned row must
    // show this shared rank and not the position in the list.
    records[8'999]->Rank = records[8'998]->Rank;  // equal ranks
    PanelPopupRankingChampionShip::PlayPopupRankingChampionship();
    receive(records);
    run(1);
    std::vector<std::string> names;
    for (const auto* row : page->m_wrapRankPlayers->object().getComponentsInChildren<UISlotRankPlayerInfo>())
        names.push_back(row->m_labelName->text);
    EXPECT_GT(std::ranges::count(names, "A B"), 1) << "on one line";
    EXPECT_GT(std::ranges::count(names, ""), 1) << "nameless players do not get another player's name";
    SceneObject* pin = page->m_objMy->transFixxedTarget.get();
    // The list opens around the player's own row, so the pinned copy is not needed until the list
    // has been scrolled away from it.
    EXPECT_FALSE(pin->activeSelf());
    page->m_wrapRankPlayers->ResetPosition();
    run(0.1);
    EXPECT_TRUE(pin->activeSelf());
    EXPECT_EQ(page->m_SlotMy->m_labelRank->text, "8,999");

    receiveSeason(ERankingSeasonState::Dormancy);
    EXPECT_FALSE(isOn(page->m_objRankPlayers));
    EXPECT_TRUE(isOn(page->m_objNextSeasonStart));
}

TEST_F(LeaderboardsTest, TheCountrysDuelRankingStaysChosenWhileThePageIsOpen) {
    auto* animals = PrefabManager::panel<PanelPopupRankingAnimal>();
    const auto choose = [&](const Ref<UIObjectToggleController>& tabs, size_t index) {
        tap(&tabs->ListToggles()[index]->object());
        run(0.1);
    };
    account().Login({.PID = 1, .AccessKey = "key", .CountryCode = "DE"});
    const auto isLocal = [&] { return animals->m_DuelToggleController->ListToggles()[1]->IsToggle(); };
    PanelPopupRankingAnimal::PlayPopupRankingAnimal();
    run(1);
    choose(animals->m_ToggleController, 1);
    EXPECT_FALSE(isLocal());
    // The country is chosen, then the page's first tab is visited and left again. The choice must
    // survive this round trip.
    choose(animals->m_DuelToggleController, 1);
    choose(animals->m_ToggleController, 0);
    choose(animals->m_ToggleController, 1);
    EXPECT_TRUE(isLocal());
    // Not only the tab but also the list is that of the country.
    const auto receive = [&](const char* country, const char* name) {
        CRankingRecordSearchResultInfo duels{.RankingType = ERankingType::Duel, .CountryCode = country};
        duels.RankingRecordInfos = {record(5, 1, name)};
        rankings.OnSearchRankingInfo(std::make_shared<CRankingRecordSearchResultInfo>(duels));
    };
    receive("", "World");
    receive("DE", "Country");
    run(0.1);
    const auto rows = animals->m_wrapDuelPlayer->object().getComponentsInChildren<UISlotRankPlayerInfo>();
    ASSERT_FALSE(rows.empty());
    EXPECT_EQ(rows[0]->m_labelName->text, "Country");

    animals->OutNow();
    PanelPopupRankingAnimal::PlayPopupRankingAnimal();
    run(1);
    choose(animals->m_ToggleController, 1);
    EXPECT_FALSE(isLocal()) << "the page starts anew";
}

TEST_F(LeaderboardsTest, TheLeagueTellsWhoWillRiseAndFall) {
    const struct {
        // The demotion value is the first rank that falls. With 10 players, promotion 3 and
        // demotion 8, the line for rising follows player 3 and the line for falling precedes
        // player 8. Zero leaves a line out, and so does a league with fewer players than would
        // rise.
        int players, promotion, demotion;
        std::string rows;
    } cases[] = {{10, 3, 8, "...+....-..."}, {6, 0, 5, "....-.."}, {2, 3, 0, ".."}, {3, 3, 0, "...+"}, {2, 0, 0, ".."}};
    for (const auto& [players, promotion, demotion, expected] : cases) {
        RankingManager::Records records;
        for (int i = 1; i <= players; ++i) records.push_back(record(i, i));
        std::string rows;
        // The row kinds serve as indexes into this string: 0 is a player, 1 the line for rising, 2
        // the line for falling. Reordering the enumerators would break the expected texts.
        for (const auto& row : UISlotRankingWinpoint::RowsOf(records, promotion, demotion))
            rows += ".+-"[static_cast<int>(row->kind)];
        EXPECT_EQ(rows, expected);
    }
}
