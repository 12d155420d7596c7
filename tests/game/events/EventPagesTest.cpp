/*
 * Tests how event milestones are drawn and claimed, using a campaign with five milestones
 * registered straight into the reference tables. One test computes the height of the climbed
 * ladder from the milestone reached and the points since then. The other claims a reward in the
 * popup, lets the server refuse it, and checks what the popup will offer afterwards.
 */
#include "events/EventResultPopups.h"
#include "events/EventTabs.h"
#include "game/gear/GearFixture.h"

using namespace archery;

namespace {

class EventPagesTest : public GearTest {
protected:
    EventPagesTest() {
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefEventQuestCampaign({{.CampaignID = 7, .EventQuestPointReward = 1}});
        tables.RegistRefEventQuestPointReward({{1, 1, 100}, {1, 2, 100}, {1, 3, 100}, {1, 4, 1'000}, {1, 5, 100}});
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
        data.campaignInfo = std::make_shared<CEventQuestCampaignInfo>(CEventQuestCampaignInfo{7, reached, points});
        EXPECT_EQ(UIEventRewardTab::ClimbedHeight(data, 5, 100), height) << int{reached} << ' ' << points;
    }
}

// Or the player would never get past it.
TEST_F(EventPagesTest, ARefusedMilestoneIsNotOfferedAgain) {
    auto* popup = PrefabManager::panel<PanelPopupEventQuestReward>();
    ASSERT_TRUE(popup->SetData(7, 1));
    UIPopupPanelManager::PlayPopup(popup);
    run(3);
    tap(popup->btnClaim.get());
    EXPECT_TRUE(isAsked());
    answer(server().RewardEventMilestoneTierAckEvent, {EErrorCode::INVALID, 7, 1});
    run(1);
    EXPECT_FALSE(popup->activeSelf());
    // The refusal counts for tier 1 only: SetData turns that one down from now on but still
    // accepts tier 2.
    EXPECT_FALSE(popup->SetData(7, 1));
    EXPECT_TRUE(popup->SetData(7, 2));
    EXPECT_FALSE(popup->SetData(8, 1)) << "unknown to the tables";
}
