// The pages around a duel: the search for an opponent, the choice of a lure, the result.

#include "core/AudioManager.h"
#include "core/GameObjectUtility.h"
#include "data/tables/AnimalTables.h"
#include "game/hunt/animals/HerdFixture.h"
#include "ingame/duel/PanelInGameReadyPvP.h"
#include "ingame/duel/PanelInGameResultPvP.h"
#include "ingame/duel/PanelPopupInGamePvPLureSelect.h"
#include "net/game/GS2CProtocolData.h"
#include "phases/PhaseManager.h"
#include "player/chests/ChestManager.h"
#include "title/Phases.h"
#include "ui/controls/UIToolTipAnimation.h"

using namespace archery;

namespace {

constexpr int64_t Self = 77, Opponent = 78;
using Lures = OrderedMap<int32_t, bool>;

// Prepares an account beyond the tutorial with lures of different levels, for the search, the
// choice and the result of a duel. No server takes part: the tests hand its messages to the pages
// and managers themselves.
class DuelPages : public HerdTest {
protected:
    DuelPages() {
        // The tests compare English texts from this table, such as "DEFEAT". Changing the wording
        // there means changing it here.
        Localization::Instance().import("duel", *readFile(fs::path(SOURCE_DIR) / "content/terms/duel.csv"));
        account().Save(Self, "key");
        // With an earlier step the search would have no cancel button.
        account().SetTutorialStep(ETutorialStep::Max, false);
        // The levels 3, 1 and 0 decide the order of the cards: the rabbit comes first, the bear
        // last.
        account().SetAnimalLureInfos({lure(Rabbit, 3), lure(Deer, 1), lure(Bear, 0)});
        SceneObject::create("Main")->addComponent<PhaseMain>();
    }

    // StageID and IsAttached keep their defaults, so none of these lures is attached to a stage. A
    // test that needs the lobby's ground has to set them itself.
    static std::shared_ptr<CAnimalInfo> lure(int32_t animal, int32_t level) {
        return std::make_shared<CAnimalInfo>(
            CAnimalInfo{.AnimalID = animal, .LureLevel = static_cast<int16_t>(level), .CardAmount = 2});
    }
    static AccountManager& account() { return AccountManager::Instance(); }
    static PlayerManager& players() { return *PlayerManager::Instance(); }
    static bool isBlocked() { return UIPopupPanelManager::IsActiveInputDefence(); }
    // Looks at the whole hierarchy: a widget that is active itself but lies under a closed parent
    // counts as off.
    static bool isOn(const GameObjectUtility::Target& target) { return target.object()->activeInHierarchy(); }
};

// --- the search ---

class Matchmaking : public DuelPages {
protected:
    // Gives the page a second to appear before the search starts.
    void open() {
        UIPopupPanelManager::Play(page);
        run(1);
        page->PlaySearch(true);
    }
    // The opponent and the map have to be known before the search is stopped, since that is when
    // the page fills in the name, the trophies and the stage.
    void match() {
        players().RegisterPlayerOpponetInfo({Opponent, "Robin", 12, 1840, {}, "kr"}, {});
        round().LoadDuelMap(1);
        page->PlaySearch(false);
    }
    bool isSearchHeard() const {
        return AudioManager::Instance()->IsPlaying(CommonDefine::UISoundType::DuelMatchSearch);
    }

    PanelInGameReadyPvP* page = PrefabManager::panel<PanelInGameReadyPvP>();
    PanelPopupInGamePvPLureSelect* choice = PrefabManager::panel<PanelPopupInGamePvPLureSelect>();
};

}  // namespace

TEST_F(Matchmaking, ShowsTheOpponentOnceTheMatchIsMadeAndLeadsToTheLures) {
    // Both duels use the same page and popup. In the second one the name of the first opponent
    // must be hidden again while the search runs.
    for (const char* duel : {"the first duel", "the second one"}) {
        SCOPED_TRACE(duel);
        open();
        EXPECT_TRUE(isOn(page->m_objSearchProfile));
        EXPECT_FALSE(isOn(page->m_objStage));
        EXPECT_FALSE(isOn(page->m_UIProfileOpponet->m_labelName));

        match();
        EXPECT_FALSE(isOn(page->m_objSearchProfile));
        EXPECT_FALSE(isOn(page->m_btnCancel));
        EXPECT_FALSE(isSearchHeard());
        // The number is that of the map loaded in match.
        EXPECT_TRUE(page->m_labelStage->text.starts_with("1. ")) << page->m_labelStage->text;
        EXPECT_EQ(page->m_UIProfileOpponet->m_labelName->text, "Robin");
        EXPECT_EQ(page->m_UIProfileOpponet->m_labelTrophyCount->text, "1,840");
        EXPECT_TRUE(isOn(page->m_UIProfileOpponet->m_labelTrophyCount));

        page->SetReadyToStart(Lures{{Rabbit, true}});
        run(1);
        // A repeated message with another lure must neither change the cards nor start the wait
        // anew: the choice has to open within 1.2 seconds from here.
        page->SetReadyToStart(Lures{{Deer, true}});
        EXPECT_TRUE(runUntil(1.2, [&] { return choice->activeSelf(); }));
        EXPECT_EQ(choice->m_listLureSlots[0]->ItemID(), Rabbit) << "the first answer counts";
        EXPECT_TRUE(page->activeSelf()) << "the choice still fades in over it";
        EXPECT_TRUE(runUntil(2, [&] { return !page->activeSelf(); }));
        // The popup has to be closed, or the next duel would find it active from the start.
        choice->OutNow();
    }
}

TEST_F(Matchmaking, CanBeCancelledButNotByBeginners) {
    open();
    tap(page->m_btnCancel.get());
    EXPECT_TRUE(isBlocked()) << "until the server answers";
    // The test does what the server's answer would do, so that the next checks start with free
    // input.
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    page->SetVisibleCancel(false);
    EXPECT_FALSE(isOn(page->m_btnCancel)) << "refused";
    page->OutNow();

    // At this step the button is missing, and the back key must not be a way around it: a cancel
    // request would have blocked the input.
    account().SetTutorialStep(ETutorialStep::SoloMode, false);
    open();
    EXPECT_FALSE(isOn(page->m_btnCancel));
    pressBack();
    EXPECT_FALSE(isBlocked());
}

// --- the lures ---

namespace {

class LureChoice : public DuelPages {
protected:
    void open(const Lures& lures) {
        // The pick is kept by the round and not by the popup, so it would outlive a closed choice.
        // 0 stands for no pick.
        round().SelectAnimalLure(0);
        // The cards are filled before the popup is shown.
        choice->SetLureData(lures);
        UIPopupPanelManager::PlayPopup(choice);
        run(1);
    }
    UIAnimalLureSelectSlot& card(size_t i) { return *choice->m_listLureSlots[i]; }
    bool isPicked(size_t i) { return isOn(card(i).m_objSelect); }

    PanelPopupInGamePvPLureSelect* choice = PrefabManager::panel<PanelPopupInGamePvPLureSelect>();
};

}  // namespace

TEST_F(LureChoice, ShowsTheBestOwnLureFirstAndTakesOnePick) {
    // The flag says whether a lure may be used in this duel. The entries are given in the opposite
    // order of what is expected, so the cards must be sorted by the player's own lure levels.
    open({{Bear, false}, {Deer, true}, {Rabbit, true}});
    EXPECT_EQ(card(0).ItemID(), Rabbit);
    EXPECT_EQ(card(1).ItemID(), Deer);
    EXPECT_EQ(card(2).ItemID(), Bear);
    EXPECT_EQ(card(0).m_labelLevel->text, "3");
    EXPECT_TRUE(isOn(card(2).m_objLock));
    EXPECT_FALSE(isOn(card(0).m_objLock));
    EXPECT_TRUE(choice->m_labelTime->text.ends_with(" left")) << choice->m_labelTime->text;

    // A tap on a locked card leaves the pick at 0 and does not use up the one choice.
    tap(&card(2).object());
    EXPECT_EQ(round().GetSelectAnimalLureID(), 0) << "locked";
    tap(&card(1).object());
    EXPECT_EQ(round().GetSelectAnimalLureID(), Deer);
    EXPECT_TRUE(isPicked(1));
    // The first pick has blocked the input. It is freed here so that the second tap reaches the
    // card and is turned down by the popup itself.
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    tap(&card(0).object());
    EXPECT_FALSE(isPicked(0)) << "one pick a duel";
    // Well beyond the time-out, which would now pick the rabbit if a choice already made did not
    // prevent it.
    run(40);
    EXPECT_EQ(round().GetSelectAnimalLureID(), Deer) << "nothing more at the time-out";
    EXPECT_EQ(choice->m_labelTime->text, "Waiting for your opponent …");
    choice->OutNow();

    UIPopupPanelManager::Instance()->CloseTouchDefence();
    // The same popup is used for a second duel with fewer lures. Of its three cards one must
    // remain, and the places of the others must not shift it from the middle.
    open({{Deer, true}, {999999, true}});
    EXPECT_TRUE(isOn(&card(0)));
    EXPECT_FALSE(isPicked(0));
    EXPECT_FALSE(isOn(&card(1))) << "the animal is unknown";
    EXPECT_FALSE(isOn(&card(2))) << "a card of the previous duel";
    EXPECT_NEAR(card(0).object().position().x, 0, 1e-3f) << "the only one stands in the middle";
    // The pick of the previous duel must not count any more, so this tap has to work.
    tap(&card(0).object());
    EXPECT_EQ(round().GetSelectAnimalLureID(), Deer);
}

// The second of waiting in open counts too: nothing is picked after 26 seconds, and after 32 the
// choice is made. It falls on the deer, as the bear is locked.
TEST_F(LureChoice, PicksForThePlayerAtTheTimeOut) {
    open({{Bear, false}, {Deer, true}});
    run(25);
    EXPECT_EQ(round().GetSelectAnimalLureID(), 0);
    run(6);
    EXPECT_EQ(round().GetSelectAnimalLureID(), Deer);
    EXPECT_TRUE(isPicked(0));
}

TEST_F(LureChoice, LeavesTheMatchWhenAllAreLocked) {
    // With no card that could be picked, the time-out cannot choose for the player and ends the
    // match instead.
    open({{Bear, false}, {Wolf, false}});
    run(31);
    EXPECT_EQ(PhaseManager::Instance()->CurrentPhase(), CommonDefine::Phase::Main);
    EXPECT_FALSE(choice->activeSelf());
    EXPECT_FALSE(isBlocked());
    EXPECT_TRUE(PrefabManager::panel<PanelPopupCommon>()->activeSelf()) << "a notice tells the player why";
}

TEST_F(LureChoice, CardsShowTheWayToTheNextLevel) {
    // The slot is filled directly, without opening the popup, to go through levels and card counts
    // quickly.
    UIAnimalLureSelectSlot& shown = card(0);
    const CRefAnimal* row = DataManager::Instance().GetAnimalRef(Rabbit);
    const int max = DataManager::Instance().GetAnimalLureMaxLevel(row->LureLevelGroupID);
    // The card amount of lure is replaced, since the tests need counts just below and at the
    // limit.
    const auto show = [&](int level, int cards) {
        auto record = lure(Rabbit, level);
        record->CardAmount = cards;
        auto equipment = std::make_shared<AnimalLureEquipment>();
        equipment->Init(record);
        shown.SetAnimalInfo(equipment, {});
    };
    // The row of level 2 holds the cards needed to get there from level 1.
    const int needed = DataManager::Instance().GetAnimalLureLevelRef(row->LureLevelGroupID, 2)->CardAmount;
    // With a need of 1 the case below would have 0 cards and say little about the limit.
    ASSERT_GT(needed, 1);
    show(1, needed - 1);
    EXPECT_FALSE(shown.IsUpgradeAble());
    EXPECT_EQ(shown.m_labelLevelCount->text, std::to_string(needed - 1) + " / " + std::to_string(needed));
    show(1, needed);
    EXPECT_TRUE(shown.IsUpgradeAble());
    // At the highest level there is no next row to compare with, so even plenty of cards must not
    // offer an upgrade, and gauge and count are hidden.
    show(max, 9999);
    EXPECT_FALSE(shown.IsUpgradeAble());
    EXPECT_FALSE(shown.m_GaugeLevel->object().activeSelf());
    EXPECT_FALSE(shown.m_labelLevelCount->object().activeSelf());
}

// --- the result ---

namespace {

class DuelResult : public DuelPages {
protected:
    DuelResult() {
        // The trophies registered here, 100 and 1840, are those before the duel. They differ from
        // the totals in the results so that a page showing the old numbers is noticed.
        players().RegisterPlayer({Self, "Me", 5, 100, {}, "de"}, {});
        players().RegisterPlayerOpponetInfo({Opponent, "Robin", 12, 1840, {}, "kr"}, {});
    }
    // Sends both results through the round as the server would and then opens the page, which
    // reads them from there. The PIDs are set here, so callers can leave them out.
    void show(CFieldResultInfo own, CFieldResultInfo opponent = {}) {
        // A test may show several results in a row, and the page has to be opened afresh to take
        // in the new one.
        if (page->activeSelf()) page->OutNow();
        own.PID = Self;
        opponent.PID = Opponent;
        auto end = std::make_shared<CNotifyFieldEndInfo>();
        // The opponent comes first on purpose: the player's own result has to be found by its PID
        // and not by its place.
        end->FieldResultInfos = {std::make_shared<CFieldResultInfo>(opponent), std::make_shared<CFieldResultInfo>(own)};
        round().OnNotifyFieldEndInfo(end);
        UIPopupPanelManager::Play(page);
        run(2);
    }
    // A victory with a limit of five rewarded wins a day, of which `rewarded` are used up, this
    // one included.
    static CFieldResultInfo win(uint8_t rewarded, int32_t coins = 1'200) {
        return {.fieldResultType = EFieldResultType::Win,
                .Score = 2400,
                .Trophy = 0,
                .RewardTrophy = 12,
                .RewardDuelPoint = 3,
                .VictoryChestID = 1,
                .DailyDuelWinCoinRewardInfo =
                    std::make_shared<CDailyFieldCoinRewardInfo>(CDailyFieldCoinRewardInfo{5, rewarded, coins})};
    }

    PanelInGameResultPvP* page = PrefabManager::panel<PanelInGameResultPvP>();
};

}  // namespace

TEST_F(DuelResult, SaysWhoHasWonAndHow) {
    using enum EFieldResultType;
    // The text depends on more than the result type: a win reads differently when the opponent has
    // left, a defeat when the player gave up.
    const struct {
        const char* text;
        EFieldResultType type;
        int32_t trophies;
        Color color;
        bool hasGivenUp, hasOpponentLeft;
    } cases[] = {{"VICTORY!", Win, 12, CommonDefine::ColorWin, false, false},
                 {"THEY GAVE UP!", Win, 12, CommonDefine::ColorWin, false, true},
                 {"DEFEAT", Lose, -12, CommonDefine::ColorLose, false, false},
                 {"YOU GAVE UP", Lose, -12, CommonDefine::ColorLose, true, false},
                 {"DRAW", Draw, 0, CommonDefine::ColorDraw, false, false}};
    for (const auto& [text, type, trophies, color, hasGivenUp, hasOpponentLeft] : cases) {
        SCOPED_TRACE(text);
        show({.IsGiveUp = hasGivenUp, .fieldResultType = type, .Score = 1500, .RewardTrophy = trophies},
             {.IsLeft = hasOpponentLeft, .Score = 900, .Trophy = 1852});
        // Just one of the three labels may be visible, the one with the expected text. The other
        // two may keep an old text but must be off.
        for (const auto& label : {page->m_labelWin, page->m_labelDraw, page->m_labelLose})
            EXPECT_EQ(isOn(label), label->text == text);
        EXPECT_EQ(isOn(page->m_EffectWin), type == Win);
        EXPECT_EQ(isOn(page->m_EffetLose), type == Lose);
        EXPECT_EQ(page->m_labelRewardTrophy->color, color);
        EXPECT_EQ(page->m_UIProfileMy->m_labelScore->text, "1,500");
        // The own result carries no Trophy, so the total is 0, while the player was registered
        // with 100.
        EXPECT_EQ(page->m_UIProfileMy->m_labelTrophyCount->text, "0") << "the new total, not the one before";
        EXPECT_EQ(page->m_UIProfileOpponet->m_labelScore->text, "900");
        EXPECT_EQ(page->m_UIProfileOpponet->m_labelTrophyCount->text, "1,852");
    }
}

TEST_F(DuelResult, RewardsAreForWinnersWithinTheDailyLimit) {
    // The fifth of five wins still brings its coins. The limit shows itself by a message without
    // coins, as in the case further down.
    show(win(5));
    EXPECT_EQ(page->m_labelRewardDailyCoin->text, "1,200");
    EXPECT_TRUE(isOn(page->m_labelRewardDailyCoin));
    EXPECT_FALSE(isOn(page->m_objRewardDailyCoinNot));
    EXPECT_TRUE(isOn(page->m_objRewardDuelPoint));
    EXPECT_TRUE(isOn(page->m_objRewardChest));

    // The message names points and a chest, yet a loser must see none of it: the whole reward area
    // is off.
    show({.fieldResultType = EFieldResultType::Lose, .RewardDuelPoint = 3, .VictoryChestID = 1});
    EXPECT_FALSE(isOn(page->m_objReward));

    // A win beyond the daily limit: no coins, no points and no chest.
    CFieldResultInfo bare = win(5, 0);
    bare.RewardDuelPoint = 0;
    bare.VictoryChestID = 0;
    // A chest ID of 0 leaves the second slot empty. The missing chest then has another reason than
    // full slots, and the note must stay off. With 1 both slots are taken and the note appears.
    for (const int32_t second : {0, 1}) {
        SCOPED_TRACE(second);
        const auto slot = [](uint8_t number, int32_t chest) {
            return std::make_shared<CVictoryChestInfo>(CVictoryChestInfo{.Slot = number, .ChestID = chest});
        };
        ChestManager::Instance()->SetVictoryChestInfo({.VictoryChestInfos = {slot(1, 1), slot(2, second)}});
        show(bare);
        EXPECT_EQ(isOn(page->m_objRewardChestNot), second > 0) << "only full slots cost the winner a chest";
    }
    EXPECT_FALSE(isOn(page->m_labelRewardDailyCoin));
    EXPECT_TRUE(isOn(page->m_objRewardDailyCoinNot));
    EXPECT_FALSE(isOn(page->m_objRewardDuelPoint));
    EXPECT_FALSE(isOn(page->m_objRewardChest));
}

TEST_F(DuelResult, OneHintAtATimeAndBackLeadsToTheLobby) {
    show(win(4));
    tap(page->m_btnDuelTrophyInfo.get());
    EXPECT_TRUE(isOn(page->m_ToolTipTrophyInfo));
    // Opening the second hint has to close the first one, without a tap in between.
    tap(page->m_btnDailyCoinInfo.get());
    EXPECT_FALSE(isOn(page->m_ToolTipTrophyInfo));
    EXPECT_TRUE(isOn(page->m_TooltipDailyCoinInfo));
    EXPECT_EQ(page->m_labelDailyCoin->text, "Rewarded wins today: 4 of 5");
    EXPECT_FALSE(page->m_labelDailyCoinTime->text.empty());
    // The stage label is no button. A tap on it stands for a tap anywhere outside the hint.
    tap(&page->m_labelStage->object());
    EXPECT_FALSE(isOn(page->m_TooltipDailyCoinInfo));

    // The lobby needs an attached lure to find its ground. The fixture's lures are not attached,
    // and the next test leaves them so to get the notice instead of the lobby.
    auto attached = lure(Deer, 1);
    attached->StageID = 1;
    attached->IsAttached = true;
    account().SetAnimalLureInfos({attached});
    // The hunt's objects are hidden behind the result and have to be visible again in the lobby.
    EXPECT_FALSE(round().IsVisibleRoundObject());
    tap(page->m_btnExit.get());
    EXPECT_TRUE(playUntil([] { return PhaseManager::Instance()->CurrentPhase() == CommonDefine::Phase::Main; }));
    EXPECT_FALSE(page->activeSelf());
    EXPECT_FALSE(isBlocked());
    EXPECT_TRUE(round().IsVisibleRoundObject());
}

TEST_F(DuelResult, AMissingLobbyGroundIsReportedWithoutBlockingInput) {
    // No lure is attached here, so the way to the lobby fails. The touch defence set by the exit
    // must be lifted all the same, or the player could not close the notice.
    show(win(4));
    tap(page->m_btnExit.get());
    run(1);
    EXPECT_TRUE(PrefabManager::panel<PanelPopupCommon>()->activeSelf());
    EXPECT_FALSE(isBlocked());
}

TEST_F(InterfaceTest, HintsDisappearByThemselvesAndRestartWhenShownAgain) {
    SceneObject* object = SceneObject::create("Hint");
    auto* hint = object->addComponent<UIToolTipAnimation>();
    hint->SetActive(true);
    run(1.5);
    // Showing the hint again must start its time anew. After 3 seconds in total it is still there,
    // and it goes between 1.5 and 2.2 seconds after the second call.
    hint->SetActive(true);
    run(1.5);
    EXPECT_TRUE(hint->activeSelf());
    run(0.7);
    EXPECT_FALSE(hint->activeSelf());

    SceneObject* page = SceneObject::create("Page");
    object->setParent(page);
    hint->SetActive(true);
    // Closing the parent interrupts the hint in the middle of its time. When the page is opened
    // again the hint must still come to its end.
    page->setActive(false);
    page->setActive(true);
    run(3);
    EXPECT_FALSE(hint->activeSelf()) << "the hint does not stay when its page closes meanwhile";
}

// --- who is drawn ---

namespace {

class DuelFigures : public DuelResult {
protected:
    // The character's number is the costume's without its last digit: 21 and 22 belong to
    // character 2, 12 to character 1. The equipment of the previous duel is cleared first, so that
    // two attached costumes do not compete.
    void wear(int32_t costume) {
        const auto character = std::make_shared<CCharacterInfo>(CCharacterInfo{costume / 10, costume, true});
        account().InitEquipData();
        account().SetCharacterInfos({character});
        account().SetCostumeInfos({std::make_shared<CCostumeInfo>(CCostumeInfo{costume, true})});
    }
    // The archers on that page, in the order of their pictures' names: the player comes first.
    static std::vector<std::string> archers(const UIPopupPanel& on) {
        std::vector<std::string> names;
        // "UI/Duel/" has 8 characters. What follows is kept if it has a folder of its own, as in
        // "My/RangerAim"; other pictures lying directly in that directory are no archers.
        for (const UITexture* widget : on.object().getComponentsInChildren<UITexture>())
            if (const auto& picture = widget->mainTexture; picture && picture->name.starts_with("UI/Duel/"))
                if (const std::string name = picture->name.substr(8); name.find('/') != name.npos)
                    names.push_back(name);
        // The order in the hierarchy may differ from page to page. Sorting puts "My/" before
        // "Opponent/".
        std::ranges::sort(names);
        return names;
    }
};

}  // namespace

TEST_F(DuelFigures, WearWhatThePlayersWearOnEveryPage) {
    using enum EFieldResultType;
    auto& search = *PrefabManager::panel<PanelInGameReadyPvP>();
    auto& choice = *PrefabManager::panel<PanelPopupInGamePvPLureSelect>();
    // The player's figure comes from the costume, the opponent's from the profile picture. If the
    // picture's file name is that of an archer, this one is drawn, even if both then look alike.
    // With other pictures the opponent still gets a figure, in these rows one of another kind than
    // the player's.
    const struct {
        int32_t costume;
        std::string picture, own, opponent;
        EFieldResultType result;
    } duels[] = {{21, "https://localhost:99/faces/ScoutSnow.png", "Ranger", "ScoutSnow", Win},
                 {22, "https://localhost:99/faces/RangerNight.png", "RangerNight", "RangerNight", Lose},
                 {22, "https://elsewhere/ann.jpg?size=128", "RangerNight", "Scout", Draw},
                 {12, "1023", "HunterAutumn", "Ranger", Lose},
                 {31, "", "Scout", "Hunter", Win}};
    for (const auto& duel : duels) {
        SCOPED_TRACE(duel.own + " against " + duel.picture);
        // Both archers take the same pose on a page: "Aim" during the search, "Stand" on the
        // choice and the result.
        const auto both = [&](const std::string& pose) {
            return std::vector{"My/" + duel.own + pose, "Opponent/" + duel.opponent + pose};
        };
        // The costume has to be set before the page opens, since the player is drawn while the
        // search is still running.
        wear(duel.costume);
        UIPopupPanelManager::Play(&search);
        run(1);
        search.PlaySearch(true);
        // Nobody has been found yet, so a neutral figure holds the opponent's place, also in the
        // later duels, where the last opponent must not show through.
        EXPECT_EQ(archers(search), (std::vector<std::string>{both("Aim")[0], "Opponent/Anybody"}));
        players().RegisterPlayerOpponetInfo({Opponent, "Robin", 12, 1840, duel.picture, "kr"}, {});
        round().LoadDuelMap(1);
        search.PlaySearch(false);
        EXPECT_EQ(archers(search), both("Aim"));
        search.OutNow();
        // A closed page must not keep showing archers of this duel when it opens for the next one.
        EXPECT_TRUE(archers(search).empty());

        choice.SetLureData({{Rabbit, true}});
        UIPopupPanelManager::PlayPopup(&choice);
        EXPECT_EQ(archers(choice), both("Stand"));
        choice.OutNow();
        // The result names no costumes. The page has to take the opponent's picture from the
        // registration above, which has replaced the one of the fixture.
        show({.fieldResultType = duel.result});
        EXPECT_EQ(archers(*page), both("Stand"));
    }
}
