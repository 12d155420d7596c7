// What a player does with chests and gifts, on the real pages.

#include "engine/ui/UIEventListener.h"
#include "game/pages/GearFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/chests/PanelPopupChestInfo.h"
#include "pages/chests/PanelPopupChestOpenDirect.h"
#include "pages/chests/UIVictoryChestInfo.h"
#include "pages/gifts/PanelPopupRewardBox.h"
#include "pages/gifts/PanelPopupRewardBoxGet.h"
#include "pages/lures/PanelPopupLureUpgrade.h"
#include "pages/questbook/PanelPopupItemDetailInfo.h"
#include "phases/PhaseManager.h"
#include "player/quests/QuestManager.h"
#include "player/rewards/RewardManager.h"

using namespace archery;

namespace {

// Runs the real pages against small tables. Chest 1 is a victory chest that takes 3600 seconds or
// 60 cash, and the player starts with 100 cash, enough for one. Notices and answers of the server
// are raised by hand through its events.
class ChestPages : public GearTest {
protected:
    ChestPages() {
        Localization::Instance().import("chests", *readFile(fs::path(SOURCE_DIR) / "content/terms/chests.csv"));
        CReferenceManager& tables = CReferenceManager::Instance();
        tables.RegistRefChest({{.ChestID = 1, .Name = "Wood", .VariationPerStageGroupID = 1, .VictoryChestGrade = 1}});
        tables.RegistRefVariationPerStageGroup({{.GroupID = 1, .LureCardTotalAmount = 25, .LureCardAmountGroupID = 1}});
        tables.RegistRefLureCardAmountGroup({{.GroupID = 1, .Rarity = 1, .MinAmount = 20, .MaxAmount = 25},
                                             {.GroupID = 1, .Rarity = 2, .MinAmount = 1, .MaxAmount = 2},
                                             {.GroupID = 1, .Rarity = 3, .MinAmount = 0, .MaxAmount = 1}});
        tables.RegistRefVictoryChest({{.VictoryChestGrade = 1, .OpenTimeSec = 3600, .OpenCost = 60}});
        account().SetMoneyInfo({.Cash = 100});
        chests.SetVictoryChestInfo({});
        chests.ShowOpenedChest.add(opening,
                                   [this] { UIPopupPanelManager::PlayPopup(opening); });  // as the home page does
        // Created here and given 0.1 seconds, so that the closing is over before a test opens its
        // first page. Otherwise it would close the page under test.
        PhaseManager::Instance();  // its first phase closes all pages
        run(0.1);
    }

    // Goes straight to ChestManager, while receiveOpenedChest raises the server's event and so
    // also runs whatever listens to it.
    void receive(std::initializer_list<CVictoryChestInfo> infos) { chests.SetVictoryChestInfo({records(infos)}); }
    void receiveOpenedChest(std::vector<CRewardInfo> rewards) {
        auto chest = std::make_shared<CChestRewardInfo>(CChestRewardInfo{.ChestID = 1});
        for (const CRewardInfo& reward : rewards) chest->RewardInfos.push_back(std::make_shared<CRewardInfo>(reward));
        answer(server().NotifyOpenedChestRewardInfoEvent, {chest});
    }

    ChestManager& chests = *ChestManager::Instance();
    PanelPopupChestInfo* info = PrefabManager::panel<PanelPopupChestInfo>();
    PanelPopupChestOpenDirect* opening = PrefabManager::panel<PanelPopupChestOpenDirect>();
};

}  // namespace

TEST_F(ChestPages, CardsComeOutOneByOneAndTheNextChestWaitsItsTurn) {
    receiveOpenedChest({{EItemType::AnimalCard, 1002, 1}, {EItemType::Coin, 0, 120}, {EItemType::AnimalCard, 1001, 4}});
    receiveOpenedChest({{EItemType::Cash, 0, 7}});
    // Only the chest being opened counts: the 7 cash of the second one are not added while it
    // waits.
    EXPECT_EQ(std::pair(chests.GetRewardCoin(), chests.GetRewardCash()), std::pair(int64_t{120}, int64_t{0}));
    run(4);
    EXPECT_EQ(opening->m_labelOpenCount->text, "3");
    const std::vector<std::string> amounts = {"120", "x4", "x1"};  // money first, the rarest card last
    // Each press brings out one card, so the count of those left goes 2, 1, 0. The three seconds
    // let a card finish before the next press, which might otherwise only hurry it along.
    for (size_t i = 0; i < amounts.size(); ++i) {
        pressBack();  // does the same as a tap
        run(3);
        EXPECT_EQ(opening->m_OpenCardDetailInfo->m_labelItemAmount->text, amounts[i]);
        EXPECT_EQ(opening->m_labelOpenCount->text, std::to_string(2 - i));
    }
    // The last card is still on display at this point. One more press leads to the summary, which
    // has the button.
    EXPECT_FALSE(isOn(opening->m_btnOk));
    pressBack();
    run(3);
    ASSERT_TRUE(isOn(opening->m_btnOk));
    tap(opening->m_btnOk.get());
    run(4);
    EXPECT_EQ(opening->m_labelOpenCount->text, "1") << "the second chest";
    // Presses come faster than the animations here, and 20 of them are more than one card and the
    // summary need. The page has to get through that without being stuck open.
    for (int i = 0; i < 20; ++i) {
        pressBack();
        run(0.4);
    }
    run(2);
    EXPECT_FALSE(opening->activeSelf()) << "tapped through";
    receiveOpenedChest({});
    EXPECT_FALSE(opening->activeSelf()) << "there is nothing in it";
}

TEST_F(ChestPages, TheTenthCardDoesNotAppearBeforeTheOthers) {
    receiveOpenedChest(std::vector<CRewardInfo>(10, {EItemType::AnimalCard, 1001, 4}));
    // Presses through the cards until the summary starts to appear. The limit of 300 rounds, about
    // 30 seconds, keeps a page that never gets there from hanging the test.
    for (int i = 0; i < 300 && !opening->m_aniRewardItem->isActiveAndEnabled(); ++i) {
        pressBack();
        run(0.1);
    }
    const auto size = [&](size_t card) { return opening->m_listOpenCardInfo[card]->object().localScale().x; };
    // The summary's cards grow from nothing one after another. At 0.3 seconds the second is
    // already visible while the tenth still has size 0, and a second later the tenth has its full
    // size.
    run(0.3);
    EXPECT_GT(size(1), 0);
    EXPECT_EQ(size(9), 0);
    run(1);
    EXPECT_EQ(size(9), 1);
}

TEST_F(ChestPages, TappingThroughAChestDoesNotOpenACardsPage) {
    account().SetTutorialStep(ETutorialStep::LureLevelUp, false);
    const auto* upgrade = PrefabManager::panel<PanelPopupLureUpgrade>();
    SceneObject* card = nullptr;
    // The first round uses the back key, since there is no card to aim at yet. It yields the place
    // of the first summary card, and the second round taps that very place while the next chest is
    // still being opened.
    for (const bool isFirst : {true, false}) {
        receiveOpenedChest({{EItemType::AnimalCard, 1001, 4}});
        for (int i = 0; i < 30 && !(opening->activeSelf() && isOn(opening->m_btnOk)); ++i) {
            isFirst ? pressBack() : tap(card);
            run(0.3);
        }
        ASSERT_TRUE(isOn(opening->m_btnOk));
        EXPECT_FALSE(upgrade->activeSelf());
        card = &opening->m_listOpenCardInfo[0]->object();
        // Only the first summary is closed. The second stays open for the tap after the loop,
        // which shows that the same card does open its page once the chest is finished.
        if (isFirst) tap(opening->m_btnOk.get());
        run(1);
    }
    tap(card);
    EXPECT_TRUE(upgrade->activeSelf());
}

TEST_F(ChestPages, AChestOffersWhatCanBeDoneWithItNow) {
    // Returns one letter for each visible button and then the price for opening at once. The page
    // is closed first, so that nothing from the previous case remains on it.
    const auto open = [&](std::initializer_list<CVictoryChestInfo> infos) {
        info->OutNow();
        receive(infos);
        PanelPopupChestInfo::OpenVictoryChestInfoPopup(chests.GetSlotVictoryChestInfo(1));
        run(0.5);
        std::string offers;
        for (const auto& [letter, part] :
             {std::pair('u', info->m_btnRightStartUnlocking), std::pair('b', info->m_btnNotiAlreadyUnlocking),
              std::pair('w', info->m_btnNotiSppedUpNot), std::pair('q', info->m_btnQueue)})
            if (isOn(part)) offers += letter;
        return offers + " " + info->m_btnLeftOpenNow->m_labelCost->text;
    };
    // 1799 of 3600 seconds are left, so the price is 60 * 1799 / 3600 = 29.98, shown as 30.
    const DateTime soon = DateTime::utcNow() + TimeSpan::seconds(1799);
    EXPECT_EQ(open({{.Slot = 1, .ChestID = 1}}), "u 60");
    EXPECT_EQ(open({{.Slot = 1, .ChestID = 1, .OpenTime = soon}}), "w 30");
    EXPECT_EQ(open({{.Slot = 1, .ChestID = 1}, {.Slot = 2, .ChestID = 1, .OpenTime = soon}}), "b 60");
    QuestManager::Instance()->SetQuestPassTierInfo(
        std::make_shared<CNotifyQuestPassTierInfos>(CNotifyQuestPassTierInfos{.IsHaveProPass = true}));
    // An empty notice leaves the slots as they were: slot 2 is still unlocking. With the pro pass,
    // the chest in slot 1 can now be queued instead of being turned down.
    EXPECT_EQ(open({}), "q 60");
    EXPECT_EQ(info->m_listLureCards[0]->m_labelCount->text + info->m_listLureCards[1]->m_labelCount->text, "x0~1x1~2")
        << "the rarest first";

    tap(&info->m_btnLeftOpenNow->object());
    EXPECT_TRUE(isRequestPending());
    // A refusal shows a notice but keeps the page open, so the player can try again.
    answer(server().OpenVictoryChestAckEvent, {.ErrorCode = EErrorCode::CHEST_EMPTY_VICTORY_CHEST_SLOT});
    confirmNotice();
    EXPECT_TRUE(info->activeSelf());
    // One less than the price: the page shows a notice by itself and asks the server nothing.
    account().SetMoneyInfo({.Cash = 59});
    tap(&info->m_btnLeftOpenNow->object());
    EXPECT_FALSE(isRequestPending());
    confirmNotice();
    answer(server().OpenVictoryChestAckEvent, {.ErrorCode = EErrorCode::SUCCESS});
    EXPECT_FALSE(info->activeSelf());
}

// Servers fill such a chest in the same way, whatever grounds the player has unlocked.
TEST_F(ChestPages, AChestThatWasWonOnNoGroundHoldsTheSameForEverybody) {
    CReferenceManager::Instance().RegistRefVariationPerStageGroup(
        {{.GroupID = 1, .MaxUnlockedStage = 1, .LureCardTotalAmount = 10, .LureCardAmountGroupID = 1},
         {.GroupID = 1, .MaxUnlockedStage = 2, .LureCardTotalAmount = 20, .LureCardAmountGroupID = 1}});
    // By the player's own progress the first row would apply, with 10 cards. The expected 20 come
    // from the row for the highest stage.
    account().SetLevelInfo({.MaxUnlockStageID = 1});
    PanelPopupChestInfo::OpenChestInfoPopup(1);
    EXPECT_EQ(info->m_LureCardInfo->m_labelCount->text, "x20");
}

// Some servers send the content of a chest before they answer the request, or never answer it.
TEST_F(ChestPages, ReceivingAChestsContentUnblocksTheScreen) {
    receive({{.Slot = 1, .ChestID = 1}});
    PanelPopupChestInfo::OpenVictoryChestInfoPopup(chests.GetSlotVictoryChestInfo(1));
    run(0.5);
    tap(&info->m_btnLeftOpenNow->object());
    EXPECT_TRUE(isRequestPending());
    // The answer to the request itself is never raised here, so the content alone has to end the
    // wait.
    receiveOpenedChest({{EItemType::Coin, 0, 120}});
    EXPECT_FALSE(isRequestPending());
}

TEST_F(ChestPages, TheItemPopupShowsTheContentOfChestsOnly) {
    auto* popup = PrefabManager::panel<PanelPopupItemDetailInfo>();
    // The coin goes through the same steps as the chest, which shows that neither the shrinking
    // nor the chest page comes from the popup in general.
    for (const auto& [type, isChest] : {std::pair(EItemType::Chest, true), std::pair(EItemType::Coin, false)}) {
        PanelPopupItemDetailInfo::PlayPopupItemDetailInfo(type, 1, 1);
        run(0.5);
        SceneObject& card = popup->m_ItemInfo->object();
        const Vec2 place = UIRoot::current()->screenPoint(card.position());
        // The touch is held for a moment instead of using tap, because the card's size has to be
        // read before the finger is lifted.
        input.injectTouch(0, TouchPhase::Began, place);
        run(0.2);
        EXPECT_EQ(card.localScale().x < 1, isChest) << "only a card that can be opened shrinks when pressed";
        input.injectTouch(0, TouchPhase::Ended, place);
        run(0.5);
        EXPECT_EQ(info->activeSelf(), isChest);
        EXPECT_TRUE(popup->activeSelf());
        info->OutNow();
        popup->OutNow();
    }
}

TEST_F(ChestPages, GiftsForARankingNameThePlayersRank) {
    Localization::Instance().import("tables", *readFile(fs::path(SOURCE_DIR) / "content/terms/tables.csv"));
    CReferenceManager::Instance().RegistRefRewardBox(
        {{5, 0, "Gift_5", "Gift_5_Desc"}, {8, 0, "Gift_8", "Gift_8_Desc"}});
    // The rank is the second part between the colons, with spaces around it ignored. In "12:3:500"
    // it is therefore 3 and not the last number.
    const struct {
        EGiftType type;
        const char *comment, *text;
    } cases[] = {{EGiftType::ChampionshipRankingReward, "Season 4: 17", "You finished the championship at rank 17."},
                 {EGiftType::EventQuestCampaignRankingReward, "12:3", "You finished the event at rank 3."},
                 {EGiftType::EventQuestCampaignRankingReward, "12:3:500", "You finished the event at rank 3."}};
    auto* row = PrefabManager::panel<PanelPopupRewardBox>()->m_baseRewardList->getComponent<UIRewardBoxInfo>();
    for (const auto& [type, comment, text] : cases) {
        row->SetRewardBox(nullptr, {.GiftType = type, .Comment = comment});
        EXPECT_EQ(row->m_labelDesc->text, text) << comment;
    }
}

TEST_F(ChestPages, AGiftIsTakenOnceAndWhatExpiredIsGone) {
    const DateTime past = DateTime::utcNow() - TimeSpan::seconds(5);
    auto gifts = records<CGiftInfo>({{.GiftID = 1, .GiftType = EGiftType::System},
                                     {.GiftID = 2, .GiftType = EGiftType::System, .ExpirationTime = past}});
    // Filled in after the records are made, and the same objects are sent twice below.
    for (const auto& gift : gifts) gift->RewardInfos = records<CRewardInfo>({{EItemType::Coin, 0, 200}});
    answer(server().NotifyGiftInfosEvent, {gifts});
    const RewardManager& box = RewardManager::Instance();
    // Index 0 holds the gift with an expiry time, even though it was sent second. Searching by
    // type returns the first match in that order, hence gift 2.
    EXPECT_EQ(box.GetGiftInfo(1)->GiftID, 1) << "what expires comes first";
    EXPECT_EQ(box.FindGiftInfo(EGiftType::System)->GiftID, 2);
    // An index outside the list, on either side, and a type that no gift has all give null.
    EXPECT_FALSE(box.GetGiftInfo(-1) || box.GetGiftInfo(2) || box.FindGiftInfo(EGiftType::None));
    PanelPopupRewardBox::PlayPopupRewardBox();
    run(0.5);
    // The second notice must neither double the row of gift 1 nor bring back the expired gift, so
    // exactly one row is left.
    answer(server().NotifyGiftInfosEvent, {gifts});  // with the expired one again, while the box is open
    run(0.5);
    auto* page = PrefabManager::panel<PanelPopupRewardBox>();
    const auto rows = page->object().getComponentsInChildren<UIRewardBoxInfo>();
    ASSERT_EQ(rows.size(), 1u);
    tap(rows[0]->m_btnClaim.get());
    EXPECT_TRUE(isRequestPending());
    // The answer carries only the ID. The 200 coins on the next page come from the gift that was
    // stored earlier.
    answer(server().RecvGiftAckEvent, {.GiftID = 1});
    run(1);
    auto* got = PrefabManager::panel<PanelPopupRewardBoxGet>();
    EXPECT_EQ(got->m_listRewardSlots[0]->m_labelAmount->text, "200");
    EXPECT_TRUE(isOn(page->m_objEmpty));
    pressBack();
    // A repeated answer finds no gift with this ID any more, so no reward is shown a second time.
    answer(server().RecvGiftAckEvent, {.GiftID = 1});
    run(0.1);
    EXPECT_FALSE(got->activeSelf()) << "it was taken before";
}
