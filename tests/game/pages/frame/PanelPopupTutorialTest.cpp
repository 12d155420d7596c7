/*
 * Drives the tutorial overlay through its static calls and checks which objects can still be
 * touched, where the arrow lies and when the overlay closes. The fixture builds a page whose
 * buttons write their name into a shared string when clicked, so a test learns from touch()
 * whether a tap got through. PlayTutorialTarget opens the overlay at a target, SetTutorialTarget
 * moves it on to the next, and HideTutorial ends it. Waits between these calls matter, because
 * fades and a change of target take time to settle.
 */
#include <gmock/gmock.h>

#include "engine/ui/UICollider.h"
#include "engine/ui/UIEventListener.h"
#include "engine/ui/UIRoot.h"
#include "game/hunt/HuntFixture.h"
#include "pages/frame/PanelPopupTutorial.h"
#include "ui/panels/SystemNotices.h"

using namespace archery;
using testing::ElementsAre;
using Step = CommonDefine::TutorialStep;

namespace {

class Tutorial : public HuntTest {
protected:
    Tutorial() {
        // The lobby terms are loaded because some tests compare the displayed English sentences.
        Localization::Instance().import("lobby", *readFile(fs::path(SOURCE_DIR) / "content/terms/lobby.csv"));
        page = SceneObject::create("Page", &factory->UI2DCamera->object());
        page->addComponent<UIPanel>();
    }
    SceneObject* button(const char* name, Vec3 place) {
        SceneObject* made = SceneObject::create(name, page);
        made->setLocalPosition(place);
        made->addComponent<UICollider>()->size = {100, 100};
        UIEventListener::get(*made).setClick([this, made](SceneObject*) { tapped = made->name; });
        return made;
    }
    // Clears the last name before tapping, so an empty result means that no button received this
    // tap, not that an older one was remembered.
    std::string touch(SceneObject* object) {
        tapped.clear();
        tap(object);
        return tapped;
    }
    // "Below" is meant in the object tree: the new panel becomes a child of the object, whatever
    // its depth.
    static UIPanel* panelBelow(SceneObject* object, int depth) {
        UIPanel* panel = SceneObject::create("Panel", object)->addComponent<UIPanel>();
        panel->depth = depth;
        return panel;
    }

    PanelPopupTutorial* overlay = PrefabManager::panel<PanelPopupTutorial>();
    SceneObject* page;
    std::string tapped;
};

}  // namespace

TEST_F(Tutorial, OnlyTheTargetCanBeTouched) {
    SceneObject *play = button("play", {0, -300, 0}), *duel = button("duel", {200, -300, 0});
    PanelPopupTutorial::PlayTutorialTarget(play, Step::SoloMode);
    run(0.5);
    EXPECT_EQ(touch(play), "play");
    EXPECT_EQ(touch(duel), "");
    EXPECT_EQ(overlay->m_objLabelType1->text, "Tap to start");

    bool isAsideTapped = false;
    PanelPopupTutorial::SetTutorialTarget(duel, Step::BoosterItem, [&] { isAsideTapped = true; });
    // No time has passed since the target changed, so the new target must still refuse the tap;
    // 0.6 seconds later it accepts it.
    EXPECT_EQ(touch(duel), "") << "an extra tap still belongs to the previous step";
    run(0.6);
    EXPECT_EQ(touch(duel), "duel");
    EXPECT_FALSE(isAsideTapped);
    EXPECT_EQ(touch(play), "");
    // The callback belongs to taps beside the target: touching duel itself left it uncalled, while
    // touching play calls it although play gets nothing.
    EXPECT_TRUE(isAsideTapped);
    EXPECT_FALSE(overlay->m_objLabelType1->object().activeSelf());

    PanelPopupTutorial::HideTutorial();
    run(0.6);
    EXPECT_EQ(touch(play), "play");
    EXPECT_EQ(touch(duel), "duel");
    // This button had no panel of its own, so none may be left on it once the tutorial has ended.
    EXPECT_FALSE(duel->getComponent<UIPanel>());
}

TEST_F(Tutorial, TheScreenStaysDarkBetweenTwoSteps) {
    // Hides the overlay, waits, shows it again and reads its opacity after a single frame of 0.01
    // seconds. That is too short for a visible fade, so a value of 1 means that the fade was
    // skipped.
    const auto alphaAfter = [this](double pause) {
        PanelPopupTutorial::HideTutorial();
        run(pause);
        PanelPopupTutorial::PlayTutorial();
        world.frame(0.01);
        return overlay->MainPanel()->alpha;
    };
    PanelPopupTutorial::PlayTutorial();
    run(0.5);
    EXPECT_EQ(alphaAfter(0), 1);
    EXPECT_LT(alphaAfter(1), 0.3f) << "otherwise it fades in";
}

TEST_F(Tutorial, TheArrowNeverLiesOnItsTargetAndFollowsIt) {
    SceneObject* target = button("target", {0, -300, 0});
    // Half of this size, 150 by 60, gives the margins used in the overlap check below.
    target->getComponent<UICollider>()->size = {300, 120};
    PanelPopupTutorial::PlayTutorialTarget(target, Step::SoloMode);
    const Step steps[] = {Step::SoloMode,   Step::Championship,   Step::LureChangeLobby, Step::LureChangeSelect,
                          Step::QuestLobby, Step::ChestOpenLobby, Step::EventQuest,      Step::ChampionshipBack};
    const Vec2 half = UIRoot::size() / 2.f;
    for (const Step step : steps) {
        PanelPopupTutorial::SetTutorialTarget(target, step);
        // The last two places put the target flush with the upper and lower screen edges: centred
        // at half.y - 60 and 60 high above its centre, it ends exactly at half.y. The arrow has to
        // find room on another side there.
        for (const Vec2 place : {Vec2(0, -300), Vec2(0, 300), Vec2(0, half.y - 60), Vec2(0, 60 - half.y)}) {
            SCOPED_TRACE(testing::Message() << enumName(step) << " at " << place.y);
            target->setLocalPosition(Vec3(place, 0));
            run(0.5);
            const UIBounds arrow = widgetBounds(*page, *overlay->m_objArrow);
            // Two rectangles are apart if they are separated along at least one axis, so one true
            // condition is enough. For a target at y = -300, an arrow that starts at -240 or
            // higher passes.
            EXPECT_TRUE(arrow.min.x >= place.x + 150 || arrow.max.x <= place.x - 150 || arrow.min.y >= place.y + 60 ||
                        arrow.max.y <= place.y - 60);
            EXPECT_LT(std::abs(arrow.center().y), half.y);
            EXPECT_LT(glm::distance(arrow.center(), place), 260) << "it follows";
        }
    }
}

TEST_F(Tutorial, TheTargetsPanelsGetTheirDepthsBack) {
    // The second case starts at depth 0, where a restore that treats 0 as "nothing saved" would
    // fail.
    struct {
        const char* what;
        std::vector<int> before;
    } cases[] = {{"above the page", {5, 6}}, {"as low as the page", {0, 2}}};
    for (const auto& [what, before] : cases) {
        SCOPED_TRACE(what);
        SceneObject* target = button(what, {});
        UIPanel* own = target->addComponent<UIPanel>();
        own->depth = before[0];
        UIPanel* child = panelBelow(target, before[1]);
        // An inactive child has to be raised and restored as well, since it may be shown while the
        // target is highlighted.
        child->object().setActive(false);

        PanelPopupTutorial::PlayTutorialTarget(target, Step::SoloMode);
        // Depths are shifted by a common base, which keeps their order within the target. With an
        // overlay depth of 10 the base is 11, and 5 and 6 become 16 and 17.
        const int base = overlay->CalculatePanelDepth() + 1;
        EXPECT_THAT((std::vector{own->depth, child->depth}), ElementsAre(base + before[0], base + before[1]));
        PanelPopupTutorial::SetTutorialTarget(button("next", {}), Step::SoloMode);
        // The panel existed before the tutorial and must survive it. The assertion stops the test
        // here otherwise, because the next line reads through the same pointer.
        ASSERT_EQ(target->getComponent<UIPanel>(), own);
        EXPECT_EQ((std::vector{own->depth, child->depth}), before);
        PanelPopupTutorial::HideTutorial();
    }
}

TEST_F(Tutorial, TheOverlayClosesWhenItsTargetIsGone) {
    for (const bool isDestroyed : {false, true}) {
        SceneObject* target = button("target", {});
        PanelPopupTutorial::PlayTutorialTarget(target, Step::SoloMode);
        run(0.1);
        EXPECT_TRUE(overlay->activeSelf());
        isDestroyed ? target->destroy() : target->setActive(false);
        run(0.1);
        EXPECT_FALSE(overlay->activeSelf());
        // Closing the overlay must not switch a hidden target on again. The destroyed case is
        // decided first, so the object is not read after destroy().
        EXPECT_TRUE(isDestroyed || !target->activeSelf());
    }
    // A null target closes the overlay instead of leaving a dark screen with nothing to tap.
    PanelPopupTutorial::PlayTutorialTarget(nullptr, Step::SoloMode);
    EXPECT_FALSE(overlay->activeSelf());
}

TEST_F(Tutorial, TheOverlayClosesWhenThePlayerCannotGoOn) {
    const auto isGoneAfter = [&](double seconds) {
        run(seconds);
        return !overlay->activeSelf();
    };
    PanelPopupTutorial::PlayTutorial();
    EXPECT_TRUE(isGoneAfter(10)) << "no target was set";

    SceneObject* target = button("target", {});
    PanelPopupTutorial::PlayTutorialTarget(target, Step::SoloMode);
    // Waiting for the first tap has no such limit as the wait without a target: 20 seconds pass
    // and the overlay stays.
    EXPECT_FALSE(isGoneAfter(20)) << "the player takes their time";
    EXPECT_EQ(touch(target), "target");
    // While the touch defence is open, the time after a tap does not count towards closing; once
    // it is closed, 10 seconds are enough.
    UIPopupPanelManager::Instance()->OpenTouchDefence();
    EXPECT_FALSE(isGoneAfter(20)) << "the server takes its time";
    UIPopupPanelManager::Instance()->CloseTouchDefence();
    EXPECT_TRUE(isGoneAfter(10)) << "the tap has led nowhere";

    PanelPopupTutorial::PlayTutorialTarget(target, Step::SoloMode);
    target->getComponent<UICollider>()->setEnabled(false);
    EXPECT_TRUE(isGoneAfter(10)) << "the target no longer takes touches";
}

TEST_F(Tutorial, TheBackKeyPressesATargetedBackButtonElseAsksToQuit) {
    SceneObject* target = button("back", {});
    PanelPopupTutorial::PlayTutorialTarget(target, Step::ChampionshipBack);
    pressBack();
    // Taking the name and emptying the string in one step keeps this press from being mistaken for
    // a result of the next one.
    EXPECT_EQ(std::exchange(tapped, {}), "back");
    PanelPopupTutorial::SetTutorialTarget(target, Step::SoloMode);
    pressBack();
    EXPECT_EQ(tapped, "");
    EXPECT_TRUE(PrefabManager::panel<PanelPopupExit>()->activeSelf());
}

TEST_F(Tutorial, NamesTheExampleAnimalOfTheChampionship) {
    PanelPopupTutorial::PlayTutorialTarget(button("row", {}), Step::ChampionshipAnimal);
    EXPECT_TRUE(overlay->m_objChampionshipNoti->activeSelf());
    EXPECT_FALSE(overlay->m_objArrow->activeSelf());
    EXPECT_TRUE(overlay->m_labelChampionshipNoti->text.ends_with("counts this season. Your best shot wins points."));
    // Together with the ending checked above, this proves that some text, the animal's name,
    // stands before "counts".
    EXPECT_FALSE(overlay->m_labelChampionshipNoti->text.starts_with("counts"));
}

TEST_F(Tutorial, TheAllBoostersButtonAndTheTutorialsEndCloseTheOverlay) {
    AccountManager& account = AccountManager::Instance();
    account.SetTutorialStep(ETutorialStep::BoosterItem, false);
    SceneObject* target = button("ready", {0, 500, 0});
    PanelPopupTutorial::PlayTutorialTarget(target, Step::BoosterItemDuel);
    run(0.5);
    tap(overlay->m_btnBoosterAll.get());
    EXPECT_FALSE(overlay->activeSelf());
    EXPECT_EQ(account.TutorialStep(), ETutorialStep::DuelModeBoosterItem);

    PanelPopupTutorial::PlayTutorialTarget(target, Step::EventQuest);
    // Reaching the last step closes the overlay at once, without a frame in between.
    account.SetTutorialStep(ETutorialStep::Max, false);
    EXPECT_FALSE(overlay->activeSelf());
}
