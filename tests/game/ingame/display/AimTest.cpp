// Aiming with fingers on the hunt's display.

#include "app/ScriptAim.h"
#include "game/hunt/animals/HerdFixture.h"
#include "hunt/EventManager.h"
#include "hunt/InputManager.h"
#include "hunt/TempInfoManager.h"
#include "hunt/shots/PlayerManager.h"
#include "ingame/solo/PanelInGame.h"

using namespace archery;

namespace {

using ShotSteps = CommonDefine::ShotSteps;

// Opening the panel is not enough for aiming: until SetActiveInGame(true) a touch on the land
// draws no bow.
PanelInGame* openDisplay() {
    auto* panel = PrefabManager::panel<PanelInGame>();
    UIPopupPanelManager::Play(panel);
    panel->SetActiveInGame(true);
    return panel;
}

// Drives the display with injected fingers and records what comes out of it as events: shot steps
// are appended to story, rotations are added up in yaw and pitch. The tests therefore need no
// arrow and no moving camera.
class AimTest : public InterfaceTest {
protected:
    static constexpr Vec2 Land{320, 800};
    // A power of two is exact in binary, so dividing by it in turning adds no rounding error.
    static constexpr double Frame = 1 / 64.0;

    // The density decides how many pixels a drag needs, so it is fixed to 160 for results that do
    // not depend on the machine.
    AimTest() {
        UIRoot::setScreenDpi(160);
        PlayerManager::Instance()->m_MyCharacter = SceneObject::create("Archer")->addComponent<ArcherPlayer>();
        panel = openDisplay();
        // Each step leaves its name and a space, so a plain shot reads "Ready Shot ".
        EventManager::SetEvent_ShotStep([this](ShotSteps step, bool) { story += enumName(step) + " "; }, true);
        EventManager::SetEvent_RotationPlayer([this](float degrees, bool) { yaw += degrees; }, true);
        EventManager::SetEvent_CameraRotation(
            [this](float degrees) {
                pitch += degrees;
                EXPECT_NE(degrees, 0) << "0 would make the camera look straight ahead again";
            },
            true);
        frame();
    }
    ~AimTest() override {
        // The handlers hold a pointer to this fixture and must be gone before it is.
        EventManager::Clear();
        UIRoot::setScreenDpi(0);
    }

    void frame(int count = 1) {
        while (count-- > 0) world.frame(Frame);
    }
    // A frame runs after the touch so that the display sees it before the next one. Where two
    // things must fall into the same frame, tests call injectTouch directly.
    void touch(TouchPhase phase, Vec2 position, int finger = 1) {
        input.injectTouch(finger, phase, position);
        frame();
    }
    static Vec2 pixelOf(const SceneObject* object) { return UIRoot::current()->screenPoint(object->position()); }
    // How fast the view turns to the right and upwards, in degrees per second.
    Vec2 turning() {
        // The sums are emptied, one frame is run and its degrees are divided by its length:
        // 0.09375 degrees in 1/64 second are 6 degrees per second. The call thus moves time on and
        // discards what was added up before. A positive pitch looks down, hence the minus sign.
        yaw = pitch = 0;
        frame();
        return Vec2(yaw, -pitch) / float(Frame);
    }

    PanelInGame* panel;
    std::string story;
    float yaw = 0, pitch = 0;
};

}  // namespace

TEST_F(AimTest, TheAimTurnsFasterTheFartherTheFingerIsFromItsMiddle) {
    // The distance in pixels at which the aim is at full speed, and that speed in degrees per
    // second.
    struct Screen {
        float dpi, reach, speed;
    };
    // Reach and speed grow with the density, so the same way of the finger in inches has a similar
    // effect. A density of 0 gives the values of 160, and at 1 both end at 1.
    for (const Screen& screen : {Screen{160, 63, 6}, {320, 126, 13}, {420, 165, 17}, {0, 63, 6}, {1, 1, 1}}) {
        SCOPED_TRACE(screen.dpi);
        UIRoot::setScreenDpi(screen.dpi);
        touch(TouchPhase::Began, Land);
        EXPECT_EQ(turning(), Vec2(0));
        // One pixel gives a proportional part of the full speed: 6 / 63, about 0.095 degrees per
        // second, at 160 dpi.
        touch(TouchPhase::Moved, Land + Vec2(0, 1));
        EXPECT_NEAR(turning().y, screen.speed / screen.reach, 1e-3f) << "from the first pixel on";
        touch(TouchPhase::Moved, Land);
        EXPECT_EQ(turning(), Vec2(0));

        // 200 pixels are more than the reach in any of the rows. The speed stays at its maximum
        // and the middle is pulled along behind the finger, at 160 dpi to 200 - 63 = 137 pixels
        // from Land, where the next touch finds it.
        touch(TouchPhase::Moved, Land + Vec2(200, 0));
        EXPECT_NEAR(turning().x, screen.speed, 1e-3f);
        touch(TouchPhase::Moved, Land + Vec2(200 - screen.reach, 0));
        EXPECT_NEAR(turning().x, 0, 1e-3f) << "the middle has followed the finger";
        touch(TouchPhase::Canceled, Land);
    }

    // The density is still 1 from the last row, where a finger turns by 1 degree per second at
    // most. The mouse reaches 16, so its speed does not come from the density.
    touch(TouchPhase::Began, Land, Input::MouseTouch);
    touch(TouchPhase::Moved, Land + Vec2(200, 0), Input::MouseTouch);
    EXPECT_NEAR(turning().x, 16, 1e-3f) << "a mouse is as quick as a finger on a phone";
}

TEST_F(AimTest, OnlyTheFingerThatDrewTheBowShootsAndOnlyByLettingGo) {
    // Compares the story and then brings the bow back to rest for the next part. Setting the step
    // to None is itself an event that lands in the story, so it is emptied a second time after the
    // frames.
    const auto expectStory = [&](const char* what, const char* expected) {
        EXPECT_EQ(std::exchange(story, ""), expected) << what;
        EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
        frame(3);
        story.clear();
    };
    const auto draw = [&] { touch(TouchPhase::Began, Land); };
    const auto letGo = [&] { touch(TouchPhase::Ended, Land); };

    PlayerManager::Instance()->IsAimBonus = false;
    draw();
    EXPECT_EQ(story, "Ready ") << "in the very next frame";
    letGo();
    EXPECT_TRUE(PlayerManager::Instance()->IsAimBonus);
    expectStory("let go", "Ready Shot ");

    draw();
    // The second finger spoils the shot although the first one is still down and is the last to be
    // lifted.
    touch(TouchPhase::Began, Land + Vec2(50, 0), 2);
    touch(TouchPhase::Ended, Land + Vec2(50, 0), 2);
    letGo();
    expectStory("a second finger", "Ready None ");

    const Vec2 trigger = pixelOf(panel->m_objTrigger.get());
    touch(TouchPhase::Began, trigger);
    touch(TouchPhase::Moved, trigger + Vec2(60, -60));
    // The finger is lifted far from the trigger. What counts is where it went down, not where it
    // ends.
    touch(TouchPhase::Ended, Land);
    expectStory("with the trigger", "Ready Shot ");

    touch(TouchPhase::Began, trigger);
    // Touching the cancel button once is enough: going back to the land before letting go does not
    // bring the shot back.
    touch(TouchPhase::Moved, pixelOf(&panel->m_btnCancel->object()));
    touch(TouchPhase::Moved, Land);
    letGo();
    expectStory("over the cancel button", "Ready None ");

    draw();
    input.releaseAll();
    frame(3);
    // The finger has already been taken away by releaseAll, so this late end of the touch must not
    // count as letting go.
    letGo();
    expectStory("the window loses the focus", "Ready None ");

    // Both calls fall before the next frame, so the display learns of the touch and of its loss
    // together. The bow must still not stay drawn.
    input.injectTouch(1, TouchPhase::Began, Land);
    input.releaseAll();
    frame(3);
    expectStory("in the moment of the touch", "Ready None ");

    draw();
    UIPopupPanelManager::Instance()->SetNoticePopup(NoticeType::NetworkUnStable, NoticeButtonType::Ok, {}, {},
                                                    UIPopupLevel::Sky);
    frame();
    letGo();
    expectStory("the connection is lost", "Ready None ");
    UIPopupPanelManager::Instance()->ClosePopup(true);
    // Nearly a second (60 / 64) for the popup to go before the next touch.
    frame(60);

    panel->SetActiveInGame(false);
    draw();
    letGo();
    expectStory("before the hunt has begun", "");
}

TEST_F(AimTest, ALongPullKeepsTheBowDrawn) {
    const Vec2 trigger = pixelOf(panel->m_objTrigger.get());
    for (const Vec2 start : {Land, trigger})
        for (const Vec2 end : {Vec2(320, 5), Vec2(5, 5), Vec2(635, 5), Vec2(5, 640), Vec2(635, 640), Vec2(320, 1275)}) {
            touch(TouchPhase::Began, start);
            // The finger moves in steps of a twentieth of the way, so widgets along the path are
            // touched too and not just the end of it.
            for (float way = 0; way <= 1; way += 0.05f) touch(TouchPhase::Moved, glm::mix(start, end, way));
            // A drag that was given up near an edge would have added "None " here.
            EXPECT_EQ(std::exchange(story, ""), "Ready ") << "to " << end.x << ", " << end.y;
            touch(TouchPhase::Canceled, end);
            story.clear();
        }
}

TEST_F(AimTest, AFingerHeldWhileTheArrowFliesDrawsAgain) {
    const auto shoot = [&] {
        touch(TouchPhase::Began, Land);
        touch(TouchPhase::Ended, Land);
        // No arrow is simulated, so the test itself announces its flight and, later on, its end.
        EventManager::ExcuteEvent_ShotStep(ShotSteps::ArrowFly, true);
    };
    shoot();
    // The touch comes too early to draw the bow. It is only remembered until the step is None
    // again.
    touch(TouchPhase::Began, Land);
    touch(TouchPhase::Moved, Land + Vec2(100, 0));
    EXPECT_EQ(story, "Ready Shot ArrowFly ");
    EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
    frame();
    EXPECT_EQ(story, "Ready Shot ArrowFly None Ready ");
    // The finger is 100 pixels from where it went down, beyond the reach of 63. Without a new
    // middle the view would at once turn at full speed.
    EXPECT_EQ(turning(), Vec2(0)) << "the drag starts anew where the finger is now";
    touch(TouchPhase::Ended, Land);
    EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
    story.clear();

    shoot();
    touch(TouchPhase::Began, Land);
    touch(TouchPhase::Ended, Land);
    EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
    frame(3);
    EXPECT_EQ(story, "Ready Shot ArrowFly None ") << "a lifted finger does not draw the bow again";
}

TEST_F(AimTest, TheStripBelowTurnsTheArcherAsLongAsItIsHeld) {
    const Vec2 strip = pixelOf(panel->m_objCameraRotClickArea.get());
    touch(TouchPhase::Began, strip);
    touch(TouchPhase::Moved, strip - Vec2(200, 0));
    // 200 pixels to the left are beyond the reach, so this is the full speed of 160 dpi with a
    // negative sign.
    EXPECT_NEAR(turning().x, -6, 1e-3f);
    panel->SetActiveInGame(false);
    // The display does not handle this release. Switching it off has to forget the held strip, or
    // the archer would go on turning.
    touch(TouchPhase::Ended, strip);
    panel->SetActiveInGame(true);
    EXPECT_EQ(turning(), Vec2(0)) << "the strip was released while touches were off";

    touch(TouchPhase::Began, strip);
    touch(TouchPhase::Moved, strip - Vec2(200, 0));
    panel->OutNow();
    touch(TouchPhase::Ended, strip);
    panel->In();
    panel->SetActiveInGame(true);
    EXPECT_EQ(turning(), Vec2(0)) << "the strip was released after the hunt";
    EXPECT_EQ(story, "");
}

TEST_F(AimTest, AnArmThatHoldsTheBowForLongSinks) {
    const TempInfoManager& tuning = *TempInfoManager::Instance();
    touch(TouchPhase::Began, Land);
    // The wait goes past the hold time and the zoom by 0.4 seconds, where the aim is still steady.
    // After 0.8 seconds it must have begun to sink; a positive pitch looks down.
    run(tuning.ShotReadyHoldTime + tuning.ZoomInPlayerCamTime + 0.4);
    EXPECT_EQ(pitch, 0);
    run(0.4);
    EXPECT_GT(pitch, 0);
    touch(TouchPhase::Moved, Land + Vec2(10, 0));
    const float sinking = turning().y;
    // Stays 0.2 seconds below the hold time counted from the last movement, so the vertical speed
    // must be the one measured right after it.
    run(tuning.ShotReadyHoldTime - 0.2);
    EXPECT_FLOAT_EQ(turning().y, sinking) << "every movement restarts the hold time";
}

TEST_F(AimTest, TouchesOnWidgetsAreNotForTheLobby) {
    InputManager& gate = *InputManager::Instance();
    SceneObject& land = *panel->m_objTopViewClickArea;
    EXPECT_TRUE(gate.ValidTouch(Vec3(Land, 0)));
    land.setLocalPosition({0, 0, 200});
    EXPECT_FALSE(gate.ValidTouch(Vec3(Land, 0))) << "out of sight";
    land.setLocalPosition({0, 0, 0});
    // The land is back in its place, so the refusal below comes from the layer alone.
    gate.m_UILayer = 0;
    EXPECT_FALSE(gate.ValidTouch(Vec3(Land, 0)));
}

// The script's finger turns the view, while the shipped animals walk about.
TEST_F(HerdTest, ScriptsCanAimAtNearAndFarAnimals) {
    begin(1, {Deer, Rabbit});
    PlayerManager::Instance()->InitEvent();
    PlayerManager::Instance()->m_MyCharacter = SceneObject::create("Archer")->addComponent<ArcherPlayer>();
    const Vec3 deer = animals[0]->object().position();
    SceneObject* eye = SceneObject::create("Eye");
    eye->addComponent<Camera>();
    Vec3 look{0};
    // The events turn a plain vector instead of an archer. It is copied to the eye in the loop
    // below, which closes the circle: the finger turns the view, and the view tells the script
    // where to move the finger next.
    EventManager::SetEvent_RotationPlayer([&](float degrees, bool) { look.y += degrees; }, true);
    EventManager::SetEvent_CameraRotation([&](float degrees) { look.x += degrees; }, true);
    openDisplay();

    struct Case {
        float metres, aside, seconds;
    };
    for (const Case& c : {Case{10, 15, 5}, {60, 15, 7}}) {
        SCOPED_TRACE(c.metres);
        // The eye stands in front of the deer and 2 above its position, and looks past it by 15
        // degrees. The far deer gets more time, 7 seconds instead of 5.
        eye->setPosition(deer + Vec3(0, 2, -c.metres));
        look = {0, c.aside, 0};
        Vec2 finger{320, 800};
        input.injectTouch(1, TouchPhase::Began, finger);
        run(0.1);
        // The second script asks for an animal that is not in this herd and must say so instead of
        // aiming at another one.
        ScriptAim script("any", "Heart", finger), wrong("Moose", "Heart", finger);
        EXPECT_TRUE(runUntil(c.seconds, [&] {
            eye->setLocalEulerAngles(look);
            const bool isAimed = script.step(finger);
            input.injectTouch(1, TouchPhase::Moved, finger);
            return isAimed;
        })) << script.obstacle();
        Vec3 point{0};
        // The hunt's own check has to agree with the script that an animal is in the sight.
        EXPECT_TRUE(manager().CheckAnimalAim(point));
        EXPECT_FALSE(wrong.step(finger));
        EXPECT_EQ(wrong.obstacle(), "no such animal is ahead");
        input.injectTouch(1, TouchPhase::Ended, finger);
        run(0.1);
        EXPECT_EQ(PlayerManager::Instance()->ShotStep(), ShotSteps::Shot);
        EventManager::ExcuteEvent_ShotStep(ShotSteps::None, true);
    }
}
