// The lures' pages: the animal book, a lure's next level and its result, and what a new level of the player brings.

#include "core/GameObjectUtility.h"
#include "game/player/account/AccountFixture.h"
#include "game/ui/InterfaceFixture.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/animalbook/PanelAnimalBook.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "pages/levelup/PanelPopupAccountLevelUp.h"
#include "pages/levelup/PanelPopupStageUnlock.h"
#include "pages/lures/PanelPopupLureUpgrade.h"
#include "pages/lures/PanelPopupLureUpgradedirect.h"
#include "pages/questbook/PanelPopupItemDetailInfo.h"
#include "title/QORNetworkManager.h"
#include "ui/panels/PanelPopupCommon.h"

using namespace archery;
using GameObjectUtility::Target;

namespace {

constexpr int32_t Rabbit = 1001, Raccoon = 1002;

// The player starts at level 1 with 100 coins and an equipped rabbit at level 1 with 5 cards. That
// is enough for one upgrade, which takes 4 cards and 50 coins. The raccoon is in the tables, but a
// test must add it to the player's lures itself.
class LurePages : public InterfaceTest {
protected:
    LurePages() {
        startFresh();
        CReferenceManager& tables = CReferenceManager::Instance();
        const auto coins = static_cast<int32_t>(ECostType::Coin);
        // A row holds what it takes to reach its level and the experience gained by it. Going from
        // level 1 to 2 therefore uses the second row: 4 cards, 50 coins and 6 points.
        tables.RegistRefAnimalLureLevelGroup(
            {{.GroupID = 1, .Level = 1, .CardAmount = 1, .CostType = coins, .UserEXPGain = 4},
             {.GroupID = 1, .Level = 2, .CardAmount = 4, .CostType = coins, .CostAmount = 50, .UserEXPGain = 6},
             {.GroupID = 1, .Level = 3, .CardAmount = 10, .CostType = coins, .CostAmount = 150, .UserEXPGain = 10}});
        const auto animal = [](int32_t id) {
            return CRefAnimal{.AnimalID = id, .Rarity = 1, .LureStage = 1, .LureMaxLevel = 3, .LureLevelGroupID = 1};
        };
        tables.RegistRefAnimal({animal(Rabbit), animal(Raccoon)});
        // The reload has to follow the registration, so that it runs with these rows in place.
        DataManager::Instance().Clear();
        DataManager::Instance().Load();

        QORNetworkManager::Instance();
        account().SetTutorialStep(ETutorialStep::Max, false);
        account().SetLevelInfo({.Level = 1, .MaxUnlockStageID = 1});
        account().SetMoneyInfo({.Coin = 100});
        own(Rabbit, 1, 5, true);
    }

    static AccountManager& account() { return AccountManager::Instance(); }
    template <class Panel>
    static Panel* panel() {
        return PrefabManager::panel<Panel>();
    }
    template <class Widget>
    static bool isOn(const Ref<Widget>& widget) {
        // Looks at the whole chain of parents, so a widget inside a hidden group counts as off
        // even if it is active itself.
        return Target(widget).object()->activeInHierarchy();
    }
    // Stands for the server's message about a lure. Tests also call it while pages are open, and
    // these must follow the change.
    static void own(int32_t animal, int16_t level, int32_t cards, bool isEquipped = false) {
        account().SetAnimalLureInfos(records<CAnimalInfo>(
            {{.AnimalID = animal, .LureLevel = level, .CardAmount = cards, .StageID = 1, .IsAttached = isEquipped}}));
    }
    // The second of game time lets the page finish moving in before a test taps on it.
    void openUpgrade() {
        PanelPopupLureUpgrade::PlayPopupAnimalLureLevelUp(Rabbit, {});
        run(1);
    }
    void openBook() {
        PanelAnimalBook::PlayPopupAnimalBook(0, Rabbit);
        run(1);
    }
    // Raises the answer without a server. It carries just the code and the lure, not the new
    // level, so a test of a successful upgrade calls own() first.
    void answer(EErrorCode code) {
        CNetworkManager::Instance().LevelUpLureAckEvent(
            std::make_shared<CLevelUpLureAck>(CLevelUpLureAck{code, Rabbit}));
        run(1);
    }
    void tapOn(const auto& widget) { tap(Target(widget).object()); }

    PanelAnimalBook* book = panel<PanelAnimalBook>();
    PanelPopupLureUpgrade* upgrade = panel<PanelPopupLureUpgrade>();
    PanelPopupLureUpgradedirect* result = panel<PanelPopupLureUpgradedirect>();
    PanelPopupTutorial* coach = panel<PanelPopupTutorial>();
    PanelPopupCommon* notice = panel<PanelPopupCommon>();
};

}  // namespace

TEST_F(LurePages, TheNextLevelIsOfferedAtItsPrice) {
    openBook();
    openUpgrade();
    const struct {
        int16_t level;
        int32_t cards;
        const char* price;  // none at the last level
        // Readiness depends on the cards: 3 of 4 are too few for level 2. The step to level 3
        // costs 150 coins and counts as ready although the player has 100, because coins are
        // checked at the tap.
        bool isReady;
    } cases[] = {{0, 1, "0", true}, {1, 3, "50", false}, {1, 4, "50", true}, {2, 10, "150", true}, {3, 99, {}, false}};
    for (const auto& [level, cards, price, isReady] : cases) {
        own(Rabbit, level, cards, true);  // also while the pages are open
        // A missing price marks the last level, where neither button may show and the page says
        // that the lure is complete.
        EXPECT_EQ(isOn(book->m_objNoLevelUpgrade), price && !isReady) << level;
        EXPECT_EQ(isOn(upgrade->m_btnUpgradeOn), isReady) << level;
        EXPECT_EQ(isOn(upgrade->m_btnUpgradeOff), price && !isReady) << level;
        EXPECT_EQ(isOn(upgrade->m_objFullUpgrade), !price) << level;
        EXPECT_EQ(isOn(upgrade->m_objExp), price != nullptr) << level;
        if (price) {
            EXPECT_EQ(upgrade->m_btnUpgradeOn->m_labelCost->text, price);
        }
    }
}

TEST_F(LurePages, AnUpgradeIsAskedForOnceAndARefusalChangesNothing) {
    openUpgrade();
    SceneObject* button = &upgrade->m_btnUpgradeOn->object();
    // The position is taken before the tap. The assertion proves that a finger there hits the
    // button at first, which gives the later check its meaning.
    const Vec2 finger = UIRoot::current()->screenPoint(button->position());
    ASSERT_EQ(UIEvents::Instance().objectAt(finger), button);
    tap(button);
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence());
    EXPECT_NE(UIEvents::Instance().objectAt(finger), button) << "a second tap does not reach it";

    // After a refusal the page stays open with the same price. The coins are untouched, so they
    // are not deducted ahead of the answer.
    answer(EErrorCode::INVALID);
    EXPECT_TRUE(notice->activeSelf());
    EXPECT_TRUE(upgrade->activeSelf());
    EXPECT_FALSE(result->activeSelf());
    EXPECT_EQ(upgrade->m_btnUpgradeOn->m_labelCost->text, "50");
    EXPECT_EQ(account().Coin(), 100);
}

TEST_F(LurePages, UpgradesThatAreTooExpensiveAreNotRequested) {
    // One coin less than the price of 50, while the 5 cards are enough. The button can be tapped,
    // but no request goes out, and confirming the notice closes the upgrade page.
    account().SetMoneyInfo({.Coin = 49});
    openUpgrade();
    tapOn(upgrade->m_btnUpgradeOn);
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
    run(1);
    tapOn(notice->m_CenterOkBtn);
    EXPECT_FALSE(upgrade->activeSelf());
}

TEST_F(LurePages, ALuresNewLevelIsShownBeforeThePlayersNewLevel) {
    openUpgrade();
    // The lure's new level and the player's new level are both known before the answer comes. The
    // answer then opens the result, and the player's pages must wait until that is closed.
    own(Rabbit, 2, 1, true);
    account().SetLevelInfo({.Level = 3, .MaxUnlockStageID = 2});
    CNetworkManager::Instance().LevelUpLureAckEvent(
        std::make_shared<CLevelUpLureAck>(CLevelUpLureAck{EErrorCode::SUCCESS, Rabbit}));
    EXPECT_FALSE(upgrade->activeSelf());
    ASSERT_TRUE(result->activeSelf());
    EXPECT_EQ(result->m_labelNextLevel->text, "2");
    EXPECT_EQ(result->m_lableExp->text, "+6");

    // Presses back twice: the first press comes while the page moves and must be ignored, the
    // second when it has come to rest. What the second press does is left to the caller.
    const auto pressWhenStill = [&](UIPopupPanel* page) {
        world.frame(0.01);
        pressBack();
        EXPECT_TRUE(page->activeSelf()) << "it is still moving";
        while (page->IsInOrOutAnimationPlaying()) world.frame(0.01);
        pressBack();
    };
    // The result does not close by the back button even when it is still. Its own button closes it
    // later.
    pressWhenStill(result);
    EXPECT_TRUE(result->activeSelf());
    run(5);
    tapOn(result->m_btnExpOk);
    EXPECT_FALSE(result->activeSelf());

    auto* levelUp = panel<PanelPopupAccountLevelUp>();
    // The player rises from level 1 to 3, and the same page shows each level in turn. Closing it
    // at level 2 brings it up again with level 3.
    for (const char* level : {"2", "3"}) {
        ASSERT_TRUE(levelUp->activeSelf());
        EXPECT_EQ(levelUp->m_labelLevel->text, level);
        pressWhenStill(levelUp);
    }
    EXPECT_FALSE(levelUp->activeSelf());
    auto* stage = panel<PanelPopupStageUnlock>();
    EXPECT_TRUE(stage->activeSelf());
    run(1);
    pressBack();
    EXPECT_FALSE(stage->activeSelf());
    // The new stage is announced once: closing its page also clears the mark on the account.
    EXPECT_FALSE(account().IsUnlockStage());
}

TEST_F(LurePages, BeginnersAreLedToTheirFirstUpgrade) {
    account().SetTutorialStep(ETutorialStep::Quest, false);
    openBook();
    ASSERT_TRUE(coach->activeSelf());
    tapOn(book->m_btnLevelUpgrade);
    run(1);
    ASSERT_TRUE(upgrade->activeSelf());
    ASSERT_TRUE(coach->activeSelf());

    // Leaving the upgrade page without buying must not end the lesson.
    upgrade->OnBackButton();
    run(1);
    ASSERT_TRUE(coach->activeSelf()) << "the book shows the way again";
    tapOn(book->m_btnLevelUpgrade);
    run(1);
    tapOn(upgrade->m_btnUpgradeOn);
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence());
    own(Rabbit, 2, 1, true);
    answer(EErrorCode::SUCCESS);
    EXPECT_TRUE(result->activeSelf());
    EXPECT_FALSE(coach->activeSelf());
    // The lesson is over when the upgrade has succeeded, and this step is recorded so that it does
    // not start again.
    EXPECT_EQ(account().TutorialStep(), ETutorialStep::LureLevelUp);
}

TEST_F(LurePages, TheUpgradeLessonIsSkippedIfThePlayerCannotPay) {
    account().SetTutorialStep(ETutorialStep::Quest, false);
    // With 49 of 50 coins the lesson would end at a button that buys nothing. Its step is recorded
    // as done without the coach appearing.
    account().SetMoneyInfo({.Coin = 49});
    openBook();
    EXPECT_FALSE(coach->activeSelf());
    EXPECT_EQ(account().TutorialStep(), ETutorialStep::LureLevelUp);
}

TEST_F(LurePages, BeginnersAreLedToAnotherLure) {
    const struct {
        const char* name;
        bool isThere, isEquipped;
    } cases[] = {{"to be equipped", true, false}, {"equipped already", true, true}, {"not in the book", false, false}};
    // Hides the fixture's function of the same name, since equipping has an answer of its own.
    const auto answer = [](EErrorCode code) {
        CNetworkManager::Instance().AttachAnimalAckEvent(
            std::make_shared<CAttachAnimalAck>(CAttachAnimalAck{code, Raccoon}));
    };
    for (const auto& [name, isThere, isEquipped] : cases) {
        SCOPED_TRACE(name);
        own(Raccoon, 1, 0, isEquipped);
        // The lesson's lure comes from this table. Animal 9 is in no table here, so the coach
        // cannot point to it in the book.
        CReferenceManager::Instance().RegistRefFTUEConfig(
            {{.name = "1stChampionship_Example2AnimalID", .value = std::to_string(isThere ? Raccoon : 9)}});
        account().SetTutorialStep(ETutorialStep::Championship, false);
        openBook();
        EXPECT_EQ(coach->activeSelf(), isThere);
        if (isThere) {
            // The slot is found by its animal and not by its position, so the order of the book
            // does not matter.
            for (auto* slot : book->m_wrapAnimalList->object().getComponentsInChildren<UIAnimalInfo>())
                if (slot->AnimalID() == Raccoon) tap(&slot->object());
            run(1);
            EXPECT_TRUE(coach->activeSelf());
            tapOn(book->m_btnEquip);
            // A lure that is already equipped needs no request, so the input is not blocked and
            // the lesson ends at the tap.
            EXPECT_EQ(UIPopupPanelManager::IsActiveInputDefence(), !isEquipped);
        }
        if (isThere && !isEquipped) {
            answer(EErrorCode::INVALID);
            EXPECT_EQ(account().TutorialStep(), ETutorialStep::LureChange) << "a refusal does not stop the tutorial";
            run(1);
            tapOn(notice->m_CenterOkBtn);
            run(1);
            tapOn(book->m_btnEquip);
            EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence()) << "they can try again";
            answer(EErrorCode::SUCCESS);
        }
        run(1);
        EXPECT_FALSE(coach->activeSelf());
        // The three cases end at the same step, whether the lesson was followed, needed no request
        // or could not be shown.
        EXPECT_EQ(account().TutorialStep(), ETutorialStep::LureChange);
        if (notice->activeSelf()) notice->OutNow();  // these tables have no ground for the new lure
        book->OnBackButton();
        book->OutNow();
        run(1);
    }
}

TEST_F(LurePages, AnItemIsTakenOnceAndOnlyByItsButton) {
    // Counts the calls of the function handed to the page. Leaving by the back button must not
    // call it, and two quick taps on the button must call it once.
    int taken = 0;
    auto* item = panel<PanelPopupItemDetailInfo>();
    const auto open = [&] {
        PanelPopupItemDetailInfo::PlayPopupItemDetailInfo(EItemType::Coin, 0, 1500, [&] { ++taken; });
        run(1);
    };
    open();
    EXPECT_EQ(item->m_ItemInfo->m_labelItemAmount->text, "1,500");
    pressBack();
    EXPECT_FALSE(item->activeSelf());
    EXPECT_EQ(taken, 0);
    open();
    tapOn(item->m_btnClaim);
    tapOn(item->m_btnClaim);
    EXPECT_FALSE(item->activeSelf());
    EXPECT_EQ(taken, 1);
}
