/*
 * Checks the home page together with its bottom menu, top bar and coach marks. The fixture enters
 * the main phase with the tutorial finished, so that no coach mark is in the way. A test then taps
 * tabs, delivers account data or calls lead() to resume the tutorial, and lets frames pass before
 * it looks at the panels. The panels are shared instances from PrefabManager, and the account,
 * quest and language data are singletons, so what a test delivers reaches the open pages directly.
 */
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "game/hunt/HuntFixture.h"
#include "lobby/PanelMainBottomMenu.h"
#include "lobby/PanelMainLobby.h"
#include "lobby/PanelMainTopInfo.h"
#include "net/game/GS2CProtocolData.h"
#include "net/game/QuestInfos.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/leaderboards/animals/PanelPopupRankingAnimal.h"
#include "phases/PhaseManager.h"
#include "player/quests/QuestManager.h"
#include "title/Phases.h"
#include "ui/panels/SystemNotices.h"

using namespace archery;
using Tab = CommonDefine::MainStateTypes;

namespace {

class BottomMenu : public HuntTest {
protected:
    // The terms, the tutorial step and the stage are set before the phase starts, because the
    // pages open with them. The phase component must exist before PhaseManager moves to it. The
    // last second lets the pages appear.
    BottomMenu() {
        CommonDefine::Initialize();
        Localization::Instance().import("home", *readFile(fs::path(SOURCE_DIR) / "content/terms/home.csv"));
        AccountManager::Instance().SetTutorialStep(ETutorialStep::Max, false);
        AccountManager::Instance().SetCurrStageID(1);
        SceneObject::create("Main")->addComponent<PhaseMain>();
        PhaseManager::Instance()->MovePhaseMain();
        run(1);
    }
    // The enum value is used as an index, so the toggles must stand in the order of the enum.
    UIObjectToggle* tab(Tab type) { return menu->m_ToggleController->ListToggles()[static_cast<size_t>(type)].get(); }
    // Saves the last finished step and makes the home page choose what follows. A short time stops
    // in the middle of an animation, the default waits for the coach mark.
    void lead(ETutorialStep done, double seconds = 1) {
        AccountManager::Instance().SetTutorialStep(done, false);
        home->SetTutorial();
        run(seconds);
    }
    // The page, its tab and the menu's root are switched separately, so all three are checked.
    bool isHome() { return home->IsMainActive() && tab(Tab::Main)->IsToggle() && menu->m_objRootB->activeSelf(); }

    PanelMainLobby* home = PrefabManager::panel<PanelMainLobby>();
    PanelMainBottomMenu* menu = PrefabManager::panel<PanelMainBottomMenu>();
    PanelPopupTutorial* tutorial = PrefabManager::panel<PanelPopupTutorial>();
    PanelMainTopInfo* topInfo = PrefabManager::panel<PanelMainTopInfo>();
};

}  // namespace

TEST_F(BottomMenu, ThePlayerStaysAtHomeUnlessATabHasAPage) {
    EXPECT_TRUE(isHome());
    auto* toast = PrefabManager::panel<PanelPopupAlarm>();
    // A locked tab neither leaves the page nor shows a message.
    for (const Tab locked : {Tab::Shop, Tab::Clan}) {
        tap(&tab(locked)->object());
        EXPECT_TRUE(isHome());
        EXPECT_FALSE(toast->activeSelf());
    }
    tap(&tab(Tab::Rank)->object());
    EXPECT_TRUE(PrefabManager::panel<PanelPopupRankingAnimal>()->activeSelf());
    EXPECT_FALSE(isHome());
}

TEST_F(BottomMenu, AllLobbyPanelsCloseForAHunt) {
    const float time = UIPopupPanelManager::StartMainOutro();
    // The returned time is what a caller must wait for; here it is the length of the menu's outro.
    EXPECT_FLOAT_EQ(time, menu->OutroAnimation->length);
    run(time + 0.1);
    for (const UIPopupPanel* panel : std::initializer_list<UIPopupPanel*>{home, menu, topInfo})
        EXPECT_FALSE(panel->activeSelf());
    EXPECT_EQ(UIPopupPanelManager::StartMainOutro(), 0) << "nothing is left to close";
}

TEST_F(BottomMenu, ACoachMarkStaysAwayOnceThePlayerLeaves) {
    lead(ETutorialStep::LureChange);
    ASSERT_TRUE(tutorial->activeSelf());
    const float time = UIPopupPanelManager::StartMainOutro();
    // Looks once in the middle of the outro and once well after it, so a coach mark that comes
    // back late is noticed too.
    run(time / 2);
    EXPECT_FALSE(tutorial->activeSelf());
    run(time);
    EXPECT_FALSE(tutorial->activeSelf());
}

TEST_F(BottomMenu, BoostersStandInARowUnderTheirCoachMark) {
    AccountManager::Instance().SetConsumItemInfos(
        {std::make_shared<CConsumableItemInfo>(CConsumableItemInfo{.ItemID = 1, .ItemAmount = 3})});
    const auto& boosters = home->m_ConsumItem->m_listBoosterItems;
    // Puts the boosters on one spot, so a row left from an earlier layout cannot pass for a new
    // one.
    for (const auto& booster : boosters) booster->object().setLocalPosition({});
    lead(ETutorialStep::ChestOpen);
    ASSERT_TRUE(tutorial->activeSelf());
    for (size_t i = 1; i < boosters.size(); ++i)
        EXPECT_LT(boosters[i - 1]->object().localPosition().x, boosters[i]->object().localPosition().x);
    // Item 1 is the one the player owns, yet each item of the table must have exactly one place.
    for (const CRefGameItem& row : CReferenceManager::Instance().GetRefGameItems())
        EXPECT_EQ(std::ranges::count(boosters, row.ID, &UIConsumItemInfo::ConsumItemID), 1) << row.ID;
}

// What a tutorial step needs may still arrive while a popup covers the page.
TEST_F(BottomMenu, TutorialStepsAreNotSkippedWhileAPopupCoversThePage) {
    AccountManager& account = AccountManager::Instance();
    const auto own = [&](int32_t amount) {
        account.SetConsumItemInfos(
            {std::make_shared<CConsumableItemInfo>(CConsumableItemInfo{.ItemID = 1, .ItemAmount = amount})});
    };
    // The boosters arrive while the dialog is open in the first round, and not at all in the
    // second.
    for (const bool hasBoosters : {true, false}) {
        own(0);
        manager->PlayPopupExit();
        lead(ETutorialStep::ChestOpen);
        // A second has passed with no boosters at hand, but the step must not be given up below
        // the dialog.
        EXPECT_EQ(account.TutorialStep(), ETutorialStep::ChestOpen);
        if (hasBoosters) own(3);
        pressBack();
        run(1);
        EXPECT_EQ(tutorial->activeSelf(), hasBoosters);
        // With boosters the lesson is shown and still counts as open. Without them it is skipped,
        // which moves the saved step on to BoosterItem.
        EXPECT_EQ(account.TutorialStep(), hasBoosters ? ETutorialStep::ChestOpen : ETutorialStep::BoosterItem);
        // The coach mark of the first round would otherwise still be there in the second.
        PanelPopupTutorial::HideTutorial();
    }
}

TEST_F(BottomMenu, TheScreenIsFreeAgainWhenThePageClosesWhileTheDuelIsUnlocked) {
    AccountManager::Instance().SetLevelInfo({.Level = 10});
    // Stops after 0.1 seconds, while the unlocking at level 10 still blocks the input.
    lead(ETutorialStep::LureLevelUp, 0.1);
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence());
    // Closing the page cuts the unlocking short, so the block must be lifted in another way than
    // by its end.
    home->OutNow();
    run(3);
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
}

TEST_F(BottomMenu, ThePlayerKeepsDuelsAndChestsAfterAnEarlyDuel) {
    AccountManager& account = AccountManager::Instance();
    account.SetLevelInfo({.Level = 10});
    for (const int duels : {0, 1}) {
        account.SetDuelMathInfo(
            std::make_shared<CNotifyDuelMatchRecordInfo>(CNotifyDuelMatchRecordInfo{.TotalWinCnt = duels}));
        // The saved step lies before the duel lesson, so at level 10 the duel button would still
        // be off. One duel already played turns it on.
        lead(ETutorialStep::LureChange);
        EXPECT_EQ(home->m_aniBottomContents->object().find("Duel/On")->activeSelf(), duels > 0);
    }
}

TEST_F(BottomMenu, TheQuestIsTranslatedWhileADialogCoversThePage) {
    Localization::Instance().import("tables", *readFile(fs::path(SOURCE_DIR) / "content/terms/tables.csv"));
    const CDailyQuestInfo quest{.QuestID = 1, .CompleteCnt = 2, .ProgressCnt = 1, .State = EDailyQuestState::Progress};
    // The next refresh is far enough ahead not to fall into the test.
    QuestManager::Instance()->SetDailyQuestInfo(std::make_shared<CNotifyDailyQuestInfos>(
        CNotifyDailyQuestInfos{.NextDailyRefreshTime = DateTime::utcNow() + TimeSpan::seconds(999),
                               .DailyQuestInfos = {std::make_shared<CDailyQuestInfo>(quest)}}));
    ASSERT_EQ(home->m_lableQuestTitle->text, "Friendly Rivalry");
    manager->PlayPopupExit();
    Localization::Instance().setLanguage("German");
    // No frame is played after the change of language: the label must follow at once, even though
    // the page is covered.
    EXPECT_EQ(home->m_lableQuestTitle->text, "Freundschaftliche Rivalen") << "still below the dialog";
}

TEST_F(BottomMenu, LureCardsReceivedOnAnotherPageAreCounted) {
    const auto own = [](int32_t cards) {
        AccountManager::Instance().SetAnimalLureInfos({std::make_shared<CAnimalInfo>(
            CAnimalInfo{.AnimalID = 1001, .LureLevel = 1, .CardAmount = cards, .StageID = 1, .IsAttached = true})});
    };
    // Compares the beginning of the label, since more text may follow the number of cards.
    const auto isCounted = [this](const char* cards) {
        return home->m_AnimalLureInfo->m_labelLevelCount->text.starts_with(cards);
    };
    own(1);
    own(2);  // open pages ignore the first notice
    EXPECT_TRUE(isCounted("2"));
    // The third card arrives while another page is open, so the home page has to read the account
    // again when it returns.
    menu->SetMainPanel(Tab::Rank);
    own(3);
    PanelPopupMainTopInfo::MoveMainPanel(Tab::Main);
    EXPECT_TRUE(isCounted("3"));
}
