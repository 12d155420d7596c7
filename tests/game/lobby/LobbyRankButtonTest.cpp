/*
 * Checks when the lobby's rank button shows its badge and the player's rank. The fixture plays the
 * server: it hands a season or a ranking list to RankingManager and then tells the button to
 * refresh, since the button takes its data from there. The badge depends on the season's state and
 * number, the player's score and the score last marked with SetSeen(), so the steps of a test
 * build on each other.
 */
#include "game/hunt/HuntFixture.h"
#include "lobby/LobbyRankButton.h"
#include "net/game/CNetworkManager.h"
#include "player/ranking/RankingManager.h"

using namespace archery;

namespace {

class RankButton : public HuntTest {
protected:
    // The parts are members with initialisers, so they exist before this body runs.
    RankButton() { button.SetParts({object("Button"), off, badge, rank}); }
    static SceneObject* object(const char* name) { return SceneObject::create(name); }

    // The season spans a minute on both sides of the server's time, so the given state, not the
    // clock, tells whether it is over.
    void setSeason(int32_t number, ERankingSeasonState state) {
        const DateTime now = CNetworkManager::Instance().ServerTime();
        auto season = std::make_shared<CRankingSeasonInfo>();
        season->SeasonNum = number;
        season->RankingType = ERankingType::Championship;
        season->State = state;
        season->StartTime = now - TimeSpan::seconds(60);
        season->EndTime = now + TimeSpan::seconds(60);
        RankingManager::Instance()->SetRankingSeasonInfo(season);
        button.RefreshSeason();
    }
    // Delivers a list that holds just the player's own record, found by the account's PID, and
    // returns whether the badge is on afterwards.
    bool hasBadge(int32_t score) {
        auto own = std::make_shared<CRankingRecordInfo>();
        own->PID = AccountManager::Instance().PID();
        own->Score = score;
        own->Rank = 4;
        auto ranking = std::make_shared<CRankingRecordSearchResultInfo>();
        ranking->RankingType = ERankingType::Championship;
        ranking->RankingRecordInfos = {own};
        RankingManager::Instance()->OnSearchRankingInfo(ranking);
        button.RefreshRank();
        return badge->activeSelf();
    }

    Ref<SceneObject> off = object("Off"), badge = object("Badge");
    Ref<UILabel> rank = object("Rank")->addComponent<UILabel>();
    LobbyRankButton button{ERankingType::Championship, "Championship"};
};

}  // namespace

TEST_F(RankButton, TheBadgeTellsOfAHigherScoreInTheRunningSeason) {
    setSeason(1, ERankingSeasonState::Running);
    EXPECT_TRUE(hasBadge(0)) << "there is still something to win";
    button.SetSeen();
    // A score of 0 keeps the badge even after it was seen; from 5 on, seeing it turns the badge
    // off until the score rises.
    EXPECT_TRUE(hasBadge(0));
    EXPECT_TRUE(hasBadge(5));
    button.SetSeen();
    EXPECT_FALSE(hasBadge(5));
    EXPECT_TRUE(hasBadge(6));
    EXPECT_TRUE(rank->object().activeSelf());

    setSeason(1, ERankingSeasonState::End);
    EXPECT_TRUE(off->activeSelf());
    EXPECT_FALSE(rank->object().activeSelf()) << "the season is over";
    // A score of 6 beats the 5 that was seen, but not in a season that has ended.
    EXPECT_FALSE(hasBadge(6));
    // No new list is delivered here: the badge must come from the one received while the season
    // was over.
    setSeason(1, ERankingSeasonState::Running);
    EXPECT_TRUE(badge->activeSelf()) << "the list has come before the season began";
    // A new season number makes the seen score of 5 void, so 3 is enough for the badge.
    setSeason(2, ERankingSeasonState::Running);
    EXPECT_TRUE(hasBadge(3));
}

TEST_F(RankButton, RequestsThePlayersRankAgainAfterAHunt) {
    setSeason(1, ERankingSeasonState::Running);
    EXPECT_TRUE(hasBadge(0));
    RankingManager& rankings = *RankingManager::Instance();
    // Drops the list but starts no request; that is left to the next RefreshRank().
    rankings.ClearRankinInfo();
    EXPECT_FALSE(rankings.IsSearching({ERankingType::Championship}));
    button.RefreshRank();
    EXPECT_TRUE(rankings.IsSearching({ERankingType::Championship}));
    EXPECT_TRUE(hasBadge(0));
}
