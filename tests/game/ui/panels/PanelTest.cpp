/*
 * Exercises the panel manager with real popups and with a Probe that writes down the calls it
 * receives. Tests open panels through the manager, let game time pass with run() and then compare
 * the recorded calls, the visible panels and the popup that has the focus. They cover the order of
 * popups, taps during transitions, touch blockers, message boxes that wait for an answer, toasts
 * and toggles. Panels from PrefabManager are shared objects, so reopening one brings back the same
 * instance, and many checks are about what its last use left behind.
 */
#include <gmock/gmock.h>

#include "core/ApplicationUtil.h"
#include "core/AudioManager.h"
#include "core/SettingManager.h"
#include "core/Utility.h"
#include "engine/base/Signal.h"
#include "engine/ui/UICollider.h"
#include "engine/ui/UIEventListener.h"
#include "game/ui/InterfaceFixture.h"
#include "ui/controls/UIObjectToggle.h"
#include "ui/panels/PanelPopupCommon.h"
#include "ui/panels/SystemNotices.h"
#include "ui/texts/LocalizeUtility.h"

using namespace archery;
using testing::ElementsAre;

namespace {

// Records its callbacks as words, so that one comparison checks both which calls came and in what
// order.
class Probe : public UIPopupPanel {
public:
    void OnIn(bool isFirstCall) override {
        calls += isFirstCall ? "In " : "in ";
        // Subscribes each time the panel opens. whileOpen() ties the subscription to that opening,
        // so it ends with the closing and does not pile up.
        news.add(whileOpen(), [this] { calls += "news "; });
    }
    void OnOut() override { calls += "out "; }
    void OnFocus() override { calls += "focus "; }
    void OnLostFocus() override { calls += "lost "; }
    void OnBackButton() override { calls += "back "; }
    // Empties the record as well, so the next check sees just what came later.
    std::string takeCalls() { return std::exchange(calls, {}); }
    std::string calls;
    // Shared by all probes, so a subscription that outlived its panel would still be called in
    // other tests.
    inline static Signal<> news;
};

class PanelTest : public InterfaceTest {
protected:
    Probe* probe(const char* name, int depth = 1) {
        SceneObject* object = SceneObject::create(name, factory->m_tfParent.get());
        // Switched off before the components are added, so that the panel starts closed and is
        // opened by the manager.
        object->setActive(false);
        object->addComponent<UIPanel>()->depth = depth;
        return object->addComponent<Probe>();
    }
    // A panel whose closing animation takes a quarter of a second.
    Probe* animated(const char* name) {
        Probe* panel = probe(name);
        auto* animation = panel->object().addComponent<Animation>();
        panel->OutroAnimation = resources().load<AnimationClip>("UI/Anim/PopupOut");
        // Otherwise the closing clip could play as soon as the panel appears.
        animation->playsAutomatically = false;
        animation->addClip(panel->OutroAnimation);
        return panel;
    }
    std::string textOf(const Ref<UILabel>& label) { return label->text; }
};

}  // namespace

TEST_F(PanelTest, PopupsStackByLevelAndHandTheFocusBack) {
    Probe* page = probe("page");
    Probe *a = probe("a"), *b = probe("b"), *c = probe("c");
    UIPopupPanelManager::Play(page);
    for (Probe* popup : {a, b, c}) UIPopupPanelManager::PlayPopup(popup);
    // Each popup is raised by 1000 for its place in the stack and keeps its own depth of 1 on top.
    // The Middle level starts 10000 higher, so the first popup there gets 11001.
    EXPECT_THAT((std::vector{a->MainPanel()->depth, b->MainPanel()->depth, c->MainPanel()->depth}),
                ElementsAre(1001, 2001, 3001));
    EXPECT_EQ(manager->CurrentPopup(), c);
    // Opening gives OnIn without OnFocus. OnFocus is for a popup that gets the focus back, as b
    // does below.
    EXPECT_EQ(a->takeCalls(), "In lost ");

    c->OutNow();
    run(0.05);
    EXPECT_EQ(manager->CurrentPopup(), b);
    EXPECT_EQ(b->takeCalls(), "In lost focus ");
    pressBack();
    EXPECT_EQ(b->takeCalls(), "back ");

    Probe* high = probe("high");
    UIPopupPanelManager::PlayPopup(high, false, UIPopupLevel::Middle);
    EXPECT_EQ(high->MainPanel()->depth, 11001);
    UIPopupPanelManager::PlayPopup(c);
    EXPECT_EQ(manager->CurrentPopup(), high) << "a popup that opens below leaves the higher one the focus";

    page->takeCalls();
    // Clears the popups of both levels but not the page, which stays open until CloseAll().
    manager->ClosePopup(true);
    run(0.05);
    EXPECT_FALSE(manager->IsOpenPanelPopup());
    manager->CloseAll();
    EXPECT_FALSE(page->activeSelf());
    EXPECT_EQ(page->takeCalls(), "out ");
}

TEST_F(PanelTest, OutroKeepsTheFocusUnlessItIsHandedOnFirst) {
    Probe *below = probe("below"), *popup = animated("popup");
    UIPopupPanelManager::PlayPopup(below);
    UIPopupPanelManager::PlayPopup(popup);
    popup->Out();
    run(0.1);
    EXPECT_EQ(manager->CurrentPopup(), popup);
    // A second Out() during the outro must change nothing. If it started the clip again, the popup
    // would still be open at the check below.
    popup->Out();  // the back key is pressed twice
    run(0.1);
    EXPECT_FALSE(popup->activeSelf()) << "the outro has started again";
    EXPECT_EQ(manager->CurrentPopup(), below);

    UIPopupPanelManager::PlayPopup(popup);
    // With true the focus passes on before the outro, so the popup below has it while this one is
    // still visible.
    popup->Out(true);
    run(0.05);
    EXPECT_TRUE(popup->activeSelf());
    EXPECT_EQ(manager->CurrentPopup(), below);

    // If the popup is opened again while it is closing, it stays open and receives the back key.
    UIPopupPanelManager::PlayPopup(popup);
    // Longer than the outro, so a closing that was still pending would have hidden the popup by
    // now.
    run(0.5);
    EXPECT_TRUE(popup->activeSelf());
    popup->takeCalls();
    pressBack();
    EXPECT_EQ(popup->takeCalls(), "back ");
}

TEST_F(PanelTest, OpenPanelsReceiveSignalsOnceAndClosedOnesNever) {
    Probe* panel = animated("panel");
    // Throws away earlier calls, so the result holds just what this one signal has caused.
    const auto heard = [&] {
        panel->takeCalls();
        Probe::news();
        return panel->takeCalls();
    };
    UIPopupPanelManager::PlayPopup(panel);
    // Playing an open panel again must not add a second subscription, or the news would arrive
    // twice.
    UIPopupPanelManager::PlayPopup(panel);
    EXPECT_EQ(heard(), "news ");
    // The subscription ends when the closing starts, although the object stays active until the
    // outro is over.
    panel->Out();
    EXPECT_TRUE(panel->activeSelf());
    EXPECT_EQ(heard(), "") << "the panel is closing";
    UIPopupPanelManager::PlayPopup(panel);
    EXPECT_EQ(heard(), "news ") << "the panel was opened again";
    panel->OutNow();
    EXPECT_EQ(heard(), "");
    UIPopupPanelManager::PlayPopup(panel);
    // No OnOut() is awaited here; the destruction itself has to remove the subscription.
    panel->object().destroyNow();
    EXPECT_TRUE(Probe::news.empty()) << "it was destroyed while it was open";
}

TEST_F(PanelTest, APanelReopenedDuringItsOutroIsVisibleAgain) {
    PanelPopupExit* panel = PrefabManager::panel<PanelPopupExit>();
    manager->PlayPopupExit();
    run(0.5);
    panel->Out();
    // Stops part-way through the outro, so the panel would stay faded if opening it did not
    // restore its alpha.
    run(0.1);
    manager->PlayPopupExit();
    run(1);
    EXPECT_TRUE(panel->activeSelf());
    EXPECT_EQ(panel->MainPanel()->alpha, 1);
}

TEST_F(PanelTest, PopupsKeepTouchesFromThePageAndToastsDoNot) {
    Probe* page = probe("page");
    SceneObject* button = SceneObject::create("button", &page->object());
    button->addComponent<UICollider>()->size = {100, 100};
    button->setLocalPosition({0, 500, 0});  // beside the windows, under their backdrops
    int taps = 0;
    UIEventListener::get(*button).setClick([&](SceneObject*) { ++taps; });
    UIPopupPanelManager::Play(page);
    manager->SetAlarm("toast", false);
    run(0.5);
    tap(button);
    EXPECT_EQ(taps, 1);
    // The toast has let the first tap through. This popup's backdrop covers the button, so the
    // count stays at 1.
    manager->PlayPopupExit();
    run(0.5);
    tap(button);
    EXPECT_EQ(taps, 1);
    EXPECT_TRUE(PrefabManager::panel<PanelPopupExit>()->IsIn()) << "a touch beside the window answers nothing";
    pressBack();
    run(0.5);
    EXPECT_FALSE(PrefabManager::panel<PanelPopupExit>()->activeSelf()) << "the back key closes what it has opened";
}

TEST_F(PanelTest, ExtraTapsDoNotReachWhatHasJustAppeared) {
    Probe *below = probe("below"), *popup = animated("popup");
    const auto button = [](Probe* panel, float x) {
        SceneObject* object = SceneObject::create("button", &panel->object());
        object->setLocalPosition({x, 0, 0});
        object->addComponent<UICollider>()->size = {80, 80};
        return object;
    };
    // The buttons buy and play lie at the same spot on different panels, so a repeated tap on one
    // could hit the other. The third is 200 to the side and, with a width of 80, overlaps neither.
    SceneObject *buy = button(popup, 0), *play = button(below, 0), *aside = button(below, 200);
    int bought = 0, played = 0;
    UIEventListener::get(*buy).setClick([&](SceneObject*) { ++bought; });
    for (SceneObject* object : {play, aside}) UIEventListener::get(*object).setClick([&](SceneObject*) { ++played; });
    const auto open = [&] {
        UIPopupPanelManager::Play(below);
        UIPopupPanelManager::PlayPopup(popup);
        // Gives the guard against early taps time to end, so the taps that follow count.
        run(1);
    };

    open();
    tap(buy);
    manager->OpenTouchDefence();  // a slow server answers while the player taps on
    run(2);
    // Lost because the blocker is up. The tap after Out() is lost too, so just the first one is
    // counted.
    tap(buy);
    manager->CloseTouchDefence();
    popup->Out();
    tap(buy);
    EXPECT_EQ(bought, 1) << "a closing page takes no more taps";
    // The popup is gone after this, yet its last tap is so recent that another at the same spot is
    // held back from the button below. It takes 0.3 seconds more until that button answers.
    run(0.3);
    EXPECT_FALSE(popup->activeSelf());
    tap(play);
    EXPECT_EQ(played, 0);
    tap(aside);
    EXPECT_EQ(played, 1) << "taps elsewhere work at once";
    run(0.3);
    tap(play);
    EXPECT_EQ(played, 2);

    open();
    tap(buy);
    // Nothing in the popup covers this button, so the tap counts as the third. As it also lies
    // elsewhere, the spot of the play button is free when the popup closes, and the next tap there
    // is the fourth.
    tap(aside);
    popup->OutNow();
    tap(play);
    EXPECT_EQ(played, 4) << "a popup that closes by itself does not delay taps";

    run(1);
    // Now the tap itself opens the popup, whose buy button appears right under the finger. A quick
    // second tap must not buy anything.
    UIEventListener::get(*play).setClick([&](SceneObject*) { UIPopupPanelManager::PlayPopup(popup); });
    bought = 0;
    tap(play);
    tap(buy);
    EXPECT_EQ(bought, 0) << "the popup has only just appeared";
    run(0.5);
    tap(buy);
    EXPECT_EQ(bought, 1);

    // Takes the same place on the same popup, so the guard has to follow the button that was
    // tapped and not just the opening of panels.
    SceneObject* equip = button(popup, 0);
    UIEventListener::get(*equip).setClick([&](SceneObject*) { ++bought; });
    buy->setActive(false);
    tap(equip);
    EXPECT_EQ(bought, 1) << "another button has taken the place of the tapped one";
    run(0.5);
    tap(equip);
    EXPECT_EQ(bought, 2);
}

TEST_F(PanelTest, ButtonsAreHeardAsLongAsEffectSoundsAreOn) {
    manager->m_ButtonTapSound = resources().load<AudioClip>("Sound/UI/ButtonTap");
    ASSERT_TRUE(manager->m_ButtonTapSound);
    AudioManager* audio = AudioManager::Instance();
    const auto isHeard = [&] { return audio->IsPlaying(manager->m_ButtonTapSound, AudioType::Effect); };
    manager->PlayPopupExit();
    PanelPopupExit* panel = PrefabManager::panel<PanelPopupExit>();
    run(0.5);
    SceneObject* window = panel->object().find("Window");
    tap(window);
    EXPECT_FALSE(isHeard()) << "no button";
    // The toggle component is what makes the window count as a button; the same tap was silent
    // before.
    window->addComponent<UIObjectToggle>();
    tap(window);
    EXPECT_TRUE(isHeard()) << "a tab";
    // Lets the sound end, or the check after switching effects off would still hear this one.
    run(0.2);
    SettingManager::Instance()->SetAudioOnOff(CommonDefine::SoundOptionType::SoundEffect, false);
    tap(panel->m_btnNo.get());
    EXPECT_FALSE(isHeard());
    SettingManager::Instance()->SetAudioOnOff(CommonDefine::SoundOptionType::SoundEffect, true);
    // The silent tap on No has closed the popup, so it has to be opened again for the last check.
    manager->PlayPopupExit();
    run(0.5);
    tap(panel->m_btnNo.get());
    EXPECT_TRUE(isHeard());
}

TEST_F(PanelTest, AutomaticPanelClosesAfterItsIntro) {
    Probe* panel = probe("auto");
    panel->isAutomaticallyOut = true;
    panel->IntroAnimation = resources().load<AnimationClip>("UI/Anim/PopupIn");
    panel->object().addComponent<Animation>()->addClip(panel->IntroAnimation);
    UIPopupPanelManager::PlayPopup(panel);
    // One long frame, as after slow loading. If its 0.3 seconds counted for the intro, the panel
    // would already have its full size.
    world.frame(0.3);
    EXPECT_LT(panel->object().localScale().x, 1) << "the intro has lost the time that building the panel took";
    run(0.1);
    EXPECT_TRUE(panel->activeSelf());
    run(0.5);
    EXPECT_FALSE(panel->activeSelf());
}

TEST_F(PanelTest, BlockerStopsTouchesAndTheBackKey) {
    Probe* popup = probe("popup");
    UIPopupPanelManager::PlayPopup(popup);
    popup->takeCalls();
    // The argument is the wait before the spinner shows. The second raise at 0.5 moves that moment
    // from 1.0 to 1.5, so the spinner is hidden at 1.2 and visible at 1.6.
    manager->SetInputDefenceLoadingIcon(1);
    run(0.5);
    manager->SetInputDefenceLoadingIcon(1);
    pressBack();
    EXPECT_EQ(popup->takeCalls(), "");
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence());
    const SceneObject* spinner = factory->UI2DCamera->object().find("UserTouchDefence/Spinner");
    run(0.7);
    EXPECT_FALSE(spinner->activeSelf()) << "the second raise starts the wait anew";
    run(0.4);
    EXPECT_TRUE(spinner->activeSelf());
    // One call ends the block although it was raised twice; the raises are not counted.
    manager->CloseTouchDefence();
    EXPECT_FALSE(spinner->activeSelf());
    pressBack();
    EXPECT_EQ(popup->takeCalls(), "back ");
}

TEST_F(PanelTest, MessageBoxAnswersOnceAndMayRaiseTheNext) {
    std::string answers;
    manager->SetNoticePopup(NoticeType::GameQuit, NoticeButtonType::CancelOk, {manager, [&] { answers += "ok "; }},
                            {manager, [&] { answers += "cancel "; }});
    PanelPopupCommon* box = PrefabManager::panel<PanelPopupCommon>();
    EXPECT_EQ(textOf(box->m_TitleLabel), Localization::Instance().text("NoticeType_GameQuitTitle"));
    run(0.4);
    // The back key gives the cancel answer when the box has both buttons.
    pressBack();
    EXPECT_EQ(answers, "cancel ");
    EXPECT_FALSE(box->activeSelf());

    // The callback raises another notice in the same box while the first is being answered. The
    // box must not close after running it, or the new notice would vanish unseen.
    manager->SetNoticeError(
        1203, NoticeButtonType::Ok,
        {manager, [&] {
             answers += "first ";
             manager->SetNoticeError(77, NoticeButtonType::Ok, {manager, [&] { answers += "second "; }});
         }});
    EXPECT_EQ(textOf(box->m_NoticeLabel), "Error_1203");
    run(0.4);
    tap(box->m_CenterOkBtn.get());
    EXPECT_TRUE(box->activeSelf()) << "the notice that the callback raised is still to be seen";
    EXPECT_EQ(textOf(box->m_NoticeLabel), "Error_77");
    tap(box->m_CenterOkBtn.get());
    EXPECT_EQ(answers, "cancel first second ");
    EXPECT_FALSE(box->activeSelf());
}

TEST_F(PanelTest, NewerNoticesReplaceOlderOnesButNoAnswerIsLost) {
    std::string answers;
    const auto answer = [&](const char* text) { return NoticeAnswer(manager, [&answers, text] { answers += text; }); };
    const PanelPopupCommon* box = PrefabManager::panel<PanelPopupCommon>();
    const auto shown = [&] { return box->activeSelf() ? textOf(box->m_NoticeLabel) : "none"; };
    // Neither of these asks for an answer, so the newer one simply takes the box.
    manager->SetNoticeError(901);
    manager->SetNoticeError(902);
    EXPECT_EQ(shown(), "Error_902");
    // A newer question replaces an older one, whose callback is not run: "three" never shows up in
    // the answers. The notice 905 asks nothing, so it waits until 904 is answered.
    manager->SetNoticeError(903, NoticeButtonType::Ok, answer("three "));
    manager->SetNoticeError(904, NoticeButtonType::Ok, answer("four "));
    manager->SetNoticeError(905);
    EXPECT_EQ(shown(), "Error_904") << "the game waits for its answer";
    pressBack();
    EXPECT_EQ(shown(), "Error_905");
    pressBack();
    EXPECT_EQ(shown(), "none");
    EXPECT_EQ(answers, "four ");
}

TEST_F(PanelTest, AQuestionClosesWhenItsOwnerIsDestroyed) {
    const PanelPopupCommon* box = PrefabManager::panel<PanelPopupCommon>();
    int answers = 0;
    // Stands for the object that asks. The answer is tied to it and must not run after it is gone.
    auto hunt = std::make_unique<Tracked>();
    manager->SetNoticeError(1, NoticeButtonType::CancelOk, {hunt.get(), [&] { ++answers; }});
    manager->SetNoticeError(902);
    run(0.4);
    // The owner's end counts as the end of the question, so the box moves on to the waiting notice
    // within the next frames.
    hunt.reset();
    run(0.1);
    EXPECT_EQ(textOf(box->m_NoticeLabel), "Error_902") << "the notice that had to wait for the answer";
    pressBack();
    EXPECT_FALSE(box->activeSelf());

    hunt = std::make_unique<Tracked>();
    manager->SetNoticeError(1, NoticeButtonType::Ok, {hunt.get(), [&] { ++answers; }});
    hunt.reset();
    // No frame has passed since the owner went, so CloseForPhase() has to notice by itself that no
    // one waits for this question.
    manager->CloseForPhase();
    EXPECT_FALSE(box->activeSelf()) << "nothing is left to ask";
    EXPECT_EQ(answers, 0);
}

TEST_F(PanelTest, NoBlockerStaysForGood) {
    manager->SetInputDefenceLoadingIcon(1);
    // The limit lies between 70 and 80 seconds. It must stay above the time that requests may
    // take, or touches would come back while one is still running.
    run(70);
    EXPECT_TRUE(UIPopupPanelManager::IsActiveInputDefence()) << "requests time out before the blocker does";
    run(10);
    EXPECT_FALSE(UIPopupPanelManager::IsActiveInputDefence());
}

TEST_F(PanelTest, TheQuestionWhetherToQuitLiesOverEverythingAndReplacesNothing) {
    std::string answers;
    const auto notice = [&] {
        manager->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok, {manager, [&] { answers += "ok "; }},
                                {}, UIPopupLevel::Sky);
    };
    PanelPopupQuit* question = PrefabManager::panel<PanelPopupQuit>();
    notice();
    // Tells whether the question was opened by this call, so false means that one is already on
    // the screen.
    EXPECT_TRUE(manager->AskToQuit());
    EXPECT_FALSE(manager->AskToQuit()) << "the question is already open";
    notice();
    run(0.4);
    // The first press goes to the question on top and the second to the notice beneath. The notice
    // was raised twice in the same box, and still gives a single answer.
    pressBack();
    EXPECT_FALSE(question->activeSelf());
    pressBack();
    EXPECT_EQ(answers, "ok ");

    // The blocker stops other touches, but the question lies above it.
    manager->OpenTouchDefence();
    EXPECT_TRUE(manager->AskToQuit());
    run(0.4);
    tap(question->btnCancel.get());
    EXPECT_FALSE(question->activeSelf()) << "it can be answered while the game waits for the server";
    manager->CloseTouchDefence();

    // This popup asks the same thing, so a second question is refused while it is open.
    manager->PlayPopupExit();
    EXPECT_FALSE(manager->AskToQuit()) << "the back key has asked already";
}

TEST_F(PanelTest, AChangeOfPhaseLeavesOpenWhatHasToBeAnswered) {
    Probe *page = probe("page"), *popup = probe("popup"), *next = probe("next");
    const PanelPopupCommon* box = PrefabManager::panel<PanelPopupCommon>();
    int answers = 0;
    UIPopupPanelManager::Play(page);
    UIPopupPanelManager::PlayPopup(popup);
    manager->SetNoticeError(1, NoticeButtonType::Ok, {manager, [&] { ++answers; }});
    // Closes the page and the popup but keeps the box, because its callback has not run yet. The
    // next page then opens beneath it.
    manager->CloseForPhase();
    UIPopupPanelManager::Play(next);
    run(0.4);
    EXPECT_FALSE(page->activeSelf() || popup->activeSelf());
    EXPECT_EQ(manager->CurrentPopup(), box);
    tap(box->m_CenterOkBtn.get());
    EXPECT_EQ(answers, 1);
    // The page opens under the box and so never loses the focus; it gets it when the box is
    // answered.
    EXPECT_EQ(next->takeCalls(), "In focus ");

    manager->SetNoticeError(1);
    manager->CloseForPhase();
    EXPECT_FALSE(box->activeSelf()) << "the notice needed no answer";
    manager->SetNoticeError(1, NoticeButtonType::Ok, {manager, [&] { ++answers; }});
    // Unlike a change of phase, this closes even a question, and the pending answer has to be
    // dropped with it.
    manager->CloseAll();
    EXPECT_FALSE(box->activeSelf());
    EXPECT_FALSE(box->HasToBeAnswered());
}

TEST_F(PanelTest, ToastsWaitTheirTurn) {
    PanelPopupAlarm* toast = PrefabManager::panel<PanelPopupAlarm>();
    for (const char* text : {"one", "two", "three"}) manager->SetAlarm(text, false);
    EXPECT_EQ(textOf(toast->labelMsg), "one");
    // The checks at 1.6, 4.4 and 4.6 seconds fit toasts that last about 1.5 seconds each: the
    // second is up at 1.6, the third is still there at 4.4 and is leaving at 4.6.
    run(1.6);
    EXPECT_EQ(textOf(toast->labelMsg), "two");
    run(2.8);
    EXPECT_EQ(textOf(toast->labelMsg), "three");
    EXPECT_TRUE(toast->IsIn());
    run(0.2);
    EXPECT_FALSE(toast->IsIn());
    manager->SetAlarm("late", false);  // while the outro plays
    EXPECT_EQ(textOf(toast->labelMsg), "late");
    manager->SetAlarm("waits", false);
    // With true the toast shows at once and also clears the queue. If "waits" were still to come,
    // the panel would be open after 2.5 seconds.
    manager->SetAlarm("now", true);
    EXPECT_EQ(textOf(toast->labelMsg), "now");
    run(2.5);
    EXPECT_FALSE(toast->activeSelf());
}

TEST_F(PanelTest, MaintenanceCountsDownAndOutlivesOtherPopups) {
    PanelPopupNotice* notice = PrefabManager::panel<PanelPopupNotice>();
    int overs = 0;
    // A static callback that refers to a local counter, so it is reset at the end of the test.
    PanelPopupNotice::OnMaintenanceOver = [&] { ++overs; };
    // Hours are not turned into days: 90005 seconds show as 25 hours, 0 minutes and 5 seconds.
    notice->SetRemainSecond(25 * 3600 + 5, "");
    UIPopupPanelManager::PlayPopup(notice, false, UIPopupLevel::Sky);
    EXPECT_EQ(textOf(notice->m_NoticeTime), LocalizeUtility::LocalizeFormat("Common_TimeHMS", 25, 0, 5));
    Probe* other = probe("other");
    UIPopupPanelManager::PlayPopup(other);
    // With false, popups of the Sky level stay open, and the notice has the focus again.
    manager->ClosePopup(false);
    EXPECT_FALSE(other->activeSelf());
    EXPECT_EQ(manager->CurrentPopup(), notice);
    notice->OutNow();

    notice->SetRemainSecond(2, "");
    UIPopupPanelManager::PlayPopup(notice, false, UIPopupLevel::Sky);
    // The two seconds have run out, so the text changes and the button reports the end of the
    // maintenance instead of quitting the game.
    run(2.5);
    EXPECT_EQ(textOf(notice->m_NoticeContent1), Localization::Instance().text("Maintenance_Body03"));
    tap(notice->m_btnOk.get());
    EXPECT_EQ(overs, 1);
    EXPECT_FALSE(world.isQuitting());
    PanelPopupNotice::OnMaintenanceOver = nullptr;
}

TEST_F(PanelTest, AForcedUpdateCannotBeClosed) {
    PanelPopupUpdate* update = PrefabManager::panel<PanelPopupUpdate>();
    int closed = 0;
    update->Init(true, "", [&] { ++closed; });
    UIPopupPanelManager::PlayPopup(update);
    run(0.4);
    EXPECT_FALSE(update->m_btnClose->activeSelf());
    pressBack();
    EXPECT_TRUE(update->activeSelf());
    // A forced update refuses the player's ways out, but code can still close it. That does not
    // count as the player closing it, so the counter is still 0 here.
    update->OutNow();
    update->Init(false, "", [&] { ++closed; });
    UIPopupPanelManager::PlayPopup(update);
    run(0.4);
    tap(update->m_btnClose.get());
    EXPECT_EQ(closed, 1);
    EXPECT_FALSE(update->activeSelf());
}

TEST_F(PanelTest, AnUpdateWhosePageDoesNotOpenTellsItsAddress) {
    PanelPopupUpdate* update = PrefabManager::panel<PanelPopupUpdate>();
    update->Init(true, "https://example.com/store", {});
    UIPopupPanelManager::PlayPopup(update);
    run(0.4);
    // The failing case comes first, because a game that has begun to quit would make its check
    // meaningless.
    for (const bool canOpen : {false, true}) {
        const auto former = ApplicationUtil::SetOpener([&](const std::string&) { return canOpen; });
        tap(update->m_btnUpdate.get());
        // Put back before the checks, since the opener above refers to a variable of this loop.
        ApplicationUtil::SetOpener(former);
        EXPECT_EQ(world.isQuitting(), canOpen);
        EXPECT_THAT(textOf(update->m_labelMessage), testing::HasSubstr("https://example.com/store"));
    }
}

TEST_F(PanelTest, TogglesKeepOneSelectedAndRespectLocks) {
    SceneObject* bar = SceneObject::create("bar");
    // The bar stays off until the toggles and the callback are connected, so nothing starts half
    // set up.
    bar->setActive(false);
    auto* controller = bar->addComponent<UIObjectToggleController>();
    for (int i = 0; i < 3; ++i) {
        SceneObject* tab = SceneObject::create("tab" + std::to_string(i), bar);
        auto* toggle = tab->addComponent<UIObjectToggle>();
        toggle->m_ToggleIndex = i;
        toggle->m_listOnObjects = {SceneObject::create("on", tab)};
        toggle->m_listLockObjects = {SceneObject::create("lock", tab)};
        controller->m_listToggles.push_back(toggle);
    }
    std::string reported;
    controller->SetCallback([&](UIObjectToggle* toggle) { reported += std::to_string(toggle->ToggleIndex()); });
    bar->setActive(true);
    // Calls the click handler directly, without a touch, so the timing and position of taps play
    // no part.
    const auto click = [&](int i) { UIEventListener::get(*bar->child(i)).onClick(); };
    // One character for each tab. A lock is looked at first, so a locked tab shows L even if its
    // on object were active.
    const auto look = [&] {
        std::string text;
        for (int i = 0; i < 3; ++i)
            text += bar->child(i)->find("lock")->activeSelf() ? 'L'
                    : bar->child(i)->find("on")->activeSelf() ? '1'
                                                              : '0';
        return text;
    };
    // An index of -1 selects the first tab, and false keeps the callback quiet, so nothing has
    // been reported yet.
    controller->ResetToggle(-1, false);
    EXPECT_EQ(look(), "100");
    controller->SetLockToggle(2, true);
    // This tab is already selected and tab 2 is locked, so of the three clicks the callback hears
    // just the one on tab 1.
    click(0);
    click(1);
    click(2);
    EXPECT_EQ(look(), "01L");
    EXPECT_EQ(reported, "1");
    // From here a click on the tab that is already selected is reported too, which adds the second
    // 1.
    controller->SetSelectIgnore(true);
    click(1);
    EXPECT_EQ(reported, "11");
}
