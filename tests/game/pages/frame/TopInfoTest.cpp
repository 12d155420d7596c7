// The lobby's bars and the way back through its pages.

#include <gmock/gmock.h>

#include "core/GameObjectUtility.h"
#include "data/tables/CReferenceManager.h"
#include "data/tables/PlayerTables.h"
#include "engine/ui/UICollider.h"
#include "game/hunt/HuntFixture.h"
#include "lobby/PanelMainTopInfo.h"
#include "net/game/GS2CProtocolData.h"
#include "pages/frame/PanelPopupMainTopInfo.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "phases/PhaseManager.h"
#include "player/rewards/RewardManager.h"

using namespace archery;
using testing::ElementsAre;
using Kind = CommonDefine::PopupTopInfoState;
using Tab = CommonDefine::MainStateTypes;

namespace {

// A page whose answer to the back button is set by the test, so the navigation can be checked
// without a real page's content.
class Page : public SubPage {
public:
    Kind State() const override { return kind; }
    // Close turns into Home when no other page is left to return to; Stay and Home are passed on
    // unchanged.
    Back OnBack(bool isOnlyPage) override { return isOnlyPage && back == Back::Close ? Back::Home : back; }

    Kind kind = Kind::None;
    Back back = Back::Close;
};

class TopInfo : public HuntTest {
protected:
    TopInfo() {
        // Stands in for the lobby: it records the requested tab and closes the popups, so a test
        // can see each time that the way back led out of the pages.
        PanelPopupMainTopInfo::MoveMainPanel = [this](Tab tab) {
            tabs.push_back(tab);
            manager->ClosePopup(true);
        };
        account().SetMoneyInfo({.Coin = 1234567, .Cash = 5});
        setLevel(5, 20);  // of 60
    }
    ~TopInfo() override {
        // The handler is static and captures this fixture, so it must be replaced before the
        // fixture is gone.
        PanelPopupMainTopInfo::MoveMainPanel = [](Tab) {};
    }

    static AccountManager& account() { return AccountManager::Instance(); }
    static void setLevel(int16_t level, int32_t exp) { account().SetLevelInfo({.Level = level, .Exp = exp}); }

    Page* page(Kind kind) {
        SceneObject* object = SceneObject::create("Page", factory->m_tfParent.get());
        // The page starts hidden, so it is Open() that makes it visible and enters it into the way
        // back.
        object->setActive(false);
        object->addComponent<UIPanel>()->depth = 1;
        // Large enough to catch a tap aimed at the page, which lets a test notice taps that fall
        // through from a page above.
        object->addComponent<UICollider>()->size = {2000, 2000};
        Page* made = object->addComponent<Page>();
        made->kind = kind;
        return made;
    }
    std::vector<std::string> texts() { return {bar->m_labelLevel->text, bar->m_labelExp->text}; }

    PanelPopupMainTopInfo* bar = PrefabManager::panel<PanelPopupMainTopInfo>();
    std::vector<Tab> tabs;
};

// The experience that the design tables require for the next level.
int span(int level) {
    const CReferenceManager& tables = CReferenceManager::Instance();
    // The table holds running totals, so the need of one level is the difference of two rows. Both
    // rows must exist, which rules out the last level.
    return tables.FindRefUserLevel(level + 1)->TotalEXP - tables.FindRefUserLevel(level)->TotalEXP;
}
std::string progress(int experience, int level) {
    return std::to_string(experience) + " / " + std::to_string(span(level));
}

}  // namespace

TEST_F(TopInfo, TheWayBackClosesPageAfterPageAndLeadsHome) {
    Page *book = page(Kind::AnimalBook), *upgrade = page(Kind::AnimalLureUpgrade);
    book->Open();
    // This page locks the top buttons. The lock belongs to the page, so it must vanish when the
    // page below comes back.
    upgrade->Open({.IsTopButtonClickAble = false, .level = UIPopupLevel::Middle});
    EXPECT_TRUE(book->activeSelf());
    EXPECT_TRUE(bar->m_objLockTopButton->activeSelf());
    tap(bar->m_btnBack.get());
    EXPECT_FALSE(upgrade->activeSelf());
    EXPECT_TRUE(book->activeSelf());
    EXPECT_FALSE(bar->m_objLockTopButton->activeSelf());
    EXPECT_THAT(tabs, ElementsAre());
    tap(bar->m_btnBack.get());
    // The book was the only page left, so its Close became Home and the request for the main tab
    // was recorded.
    EXPECT_THAT(tabs, ElementsAre(Tab::Main)) << "a quick second tap counts, too";
    EXPECT_FALSE(bar->activeSelf());

    upgrade->Open();
    upgrade->back = SubPage::Back::Stay;
    pressBack();
    EXPECT_TRUE(upgrade->activeSelf());
    upgrade->back = SubPage::Back::Home;
    pressBack();
    // The first entry came from the book and the second from this press; the Stay before it added
    // none.
    EXPECT_EQ(tabs.size(), 2u) << "the pages before are forgotten";
}

TEST_F(TopInfo, AQuickSecondTapOnAPagesOwnButtonDoesNotReachThePageBelow) {
    Page *book = page(Kind::AnimalBook), *result = page(Kind::AnimalLureUpgrade);
    int taps = 0;
    GameObjectUtility::SafeSetClickEvent(&book->object(), [&] { ++taps; });
    GameObjectUtility::SafeSetClickEvent(&result->object(), [&] { result->OnBackButton(); });
    book->Open();
    result->Open();
    run(1);
    // The first tap closes the upper page and uncovers the book. The tap right after it must be
    // swallowed, and a second later the same tap counts.
    tap(&result->object());
    EXPECT_FALSE(result->activeSelf());
    tap(&book->object());
    EXPECT_EQ(taps, 0);
    run(1);
    tap(&book->object());
    EXPECT_EQ(taps, 1);
}

TEST_F(TopInfo, TheBarStaysAboveThePageThatItHeads) {
    Page *upgradePage = page(Kind::BowLevelUp), *result = page(Kind::BowLevelUpDirection);
    upgradePage->Open({.level = UIPopupLevel::Middle});
    result->Open({.level = UIPopupLevel::Middle});
    tap(bar->m_btnBack.get());
    EXPECT_TRUE(upgradePage->activeSelf());
    // Both pages share the middle level, so closing the upper one must also place the bar anew
    // over the one that remains.
    EXPECT_GT(bar->CalculatePanelDepth(), upgradePage->CalculatePanelDepth());
}

TEST_F(TopInfo, APageOpenedAgainKeepsItsPlaceInTheWayBack) {
    Page *league = page(Kind::RankingWinpoint), *divisions = page(Kind::RankingWinpointAllDivision);
    league->Open();
    divisions->Open();
    // Opening the league again moves it to the end instead of adding a second entry: league,
    // divisions becomes divisions, league. The first press closes the league, and the second finds
    // only the divisions and leads home. A duplicate would leave the league in between.
    league->Open();
    pressBack();
    EXPECT_FALSE(league->activeSelf());
    pressBack();
    EXPECT_THAT(tabs, ElementsAre(Tab::Main)) << "nothing but the divisions was left";
}

TEST_F(TopInfo, TheCoachMarkOnTheBackButtonEndsWhenItIsTapped) {
    Page *below = page(Kind::RankingAnimal), *top = page(Kind::RankingChampionship);
    below->Open();
    top->Open();
    bar->SetTutorialBackButton();
    run(0.3);
    // One tap has to do both jobs: end the coach mark and close the page on top.
    tap(bar->m_btnBack.get());
    EXPECT_FALSE(PrefabManager::panel<PanelPopupTutorial>()->activeSelf());
    EXPECT_FALSE(top->activeSelf());
    EXPECT_FALSE(bar->m_objTutorialBackButton->activeSelf());
}

TEST_F(TopInfo, BothBarsFollowTheAccount) {
    auto* lobbyBar = PrefabManager::panel<PanelMainTopInfo>();
    UIPopupPanelManager::Play(lobbyBar);
    lobbyBar->OnMainTopActive(Tab::Main);
    page(Kind::Quest)->Open();
    EXPECT_EQ(lobbyBar->m_labelCoin->text, "1,234,567");
    EXPECT_EQ(lobbyBar->m_labelExp->text, progress(20, 5));
    account().SetMoneyInfo({.Coin = 7, .Cash = 5});
    setLevel(6, 30);
    EXPECT_EQ(lobbyBar->m_labelCoin->text, "7");
    EXPECT_EQ(bar->m_labelCoin->text, "7");
    EXPECT_EQ(lobbyBar->m_labelExp->text, progress(30, 6));
    // Coins reach both bars at once, but the popup bar holds back level and experience until
    // RefreshLevel(), so that a level gain can be presented first.
    EXPECT_THAT(texts(), ElementsAre("Lv. 5", progress(20, 5))) << "until the player has seen the new level";
    account().RefreshLevel();
    EXPECT_THAT(texts(), ElementsAre("Lv. 6", progress(30, 6)));

    // The largest value checks that a level without a successor shows its experience as its own
    // goal and a full bar, with no overflow.
    setLevel(100, INT32_MAX);
    EXPECT_EQ(lobbyBar->m_labelExp->text, "2,147,483,647 / 2,147,483,647") << "the last level";
    EXPECT_TRUE(lobbyBar->m_labelExp->isActiveAndEnabled());
    EXPECT_EQ(lobbyBar->m_pbLevelExp->value(), 1);
}

TEST_F(TopInfo, GiftsInviteATapWhereTheyCanBeOpened) {
    const auto isInviting = [&] { return bar->m_objRewardBoxTap->activeSelf(); };
    PhaseManager::Instance();  // closes all panels when it begins
    page(Kind::Quest)->Open();
    EXPECT_FALSE(isInviting());
    RewardManager::Instance().AddRewardBoxItem({std::make_shared<CGiftInfo>(CGiftInfo{.GiftID = 1})});
    EXPECT_TRUE(isInviting());
    // The gift is still there, but it cannot be opened while this page locks the top buttons, so
    // the invitation hides until the page closes.
    page(Kind::AnimalLureUpgrade)->Open({.IsTopButtonClickAble = false});
    EXPECT_FALSE(isInviting());
    pressBack();
    EXPECT_TRUE(isInviting());
}

TEST_F(TopInfo, WonExperienceRunsOverIntoTheNextLevel) {
    page(Kind::AnimalLureUpgradeDirection)->Open();
    // The account changes before the effect starts. The bar still shows level 5 with 20, which is
    // where the animation begins.
    setLevel(6, 30);
    bar->StartExpEffect({});
    run(0.6);
    // The way to go is the rest of level 5 plus the 30 of level 6: with a span of 60 that is 40 +
    // 30 = 70. After 0.6 seconds 0.3 of it is done, so 20 + 21 = 41 is shown, still on level 5.
    const auto shown = static_cast<int>(std::lround(20 + 0.3 * (span(5) - 20 + 30)));
    EXPECT_THAT(texts(), ElementsAre("Lv. 5", progress(shown, 5)));
    run(1);
    EXPECT_THAT(texts(), ElementsAre("Lv. 6", progress(30, 6)));
    EXPECT_NEAR(bar->m_pbLevelExp->value(), 30.0 / span(6), 0.001);
}
