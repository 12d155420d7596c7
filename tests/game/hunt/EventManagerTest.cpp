/*
 * Checks how EventManager adds, calls, removes and clears handlers. Its handlers are shared by the
 * whole process, so the fixture clears them after each test. Listeners write their names to a
 * common record, and raiseEnd() empties that record before raising the event, so its result shows
 * who was called and in which order.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "hunt/EventManager.h"

using namespace archery;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> s_heard;

struct Listener : engine::Tracked {
    explicit Listener(std::string name) : name(std::move(name)) {}
    void onEnd() { s_heard.push_back(name); }
    // Removes itself while the event is still being raised. The handler built here equals the
    // registered one because it names the same object and method.
    void onEndOnce() {
        onEnd();
        EventManager::SetEvent_GameEnd({this, &Listener::onEndOnce}, false);
    }
    void onStep(CommonDefine::ShotSteps step, bool isEvent) {
        s_heard.push_back(name + std::to_string(static_cast<int>(step)) + (isEvent ? "!" : ""));
    }
    std::string name;
};

struct Events : testing::Test {
    Events() { s_heard.clear(); }
    // Runs before the members a and b are destroyed, so no handler outlives its listener.
    ~Events() override { EventManager::Clear(); }
    static std::vector<std::string> raiseEnd() {
        s_heard.clear();
        EventManager::ExcuteEvent_GameEnd();
        return s_heard;
    }
    Listener a{"a"}, b{"b"};
};

}  // namespace

TEST_F(Events, CallInTheOrderOfAddingAndAsOftenAsAdded) {
    EXPECT_THAT(raiseEnd(), IsEmpty());
    EventManager::SetEvent_GameEnd({&a, &Listener::onEnd}, true);
    EventManager::SetEvent_GameEnd({&b, &Listener::onEnd}, true);
    EventManager::SetEvent_GameEnd({&a, &Listener::onEnd}, true);
    EXPECT_THAT(raiseEnd(), ElementsAre("a", "b", "a"));
    EventManager::SetEvent_GameEnd({&a, &Listener::onEnd}, false);
    // Of a, b, a, the last entry goes. Removing the first equal one would have left b, a.
    EXPECT_THAT(raiseEnd(), ElementsAre("a", "b")) << "the one added last is removed first";
    // b is registered with onEnd, not onEndOnce, so the same object with another method matches
    // nothing.
    EventManager::SetEvent_GameEnd({&b, &Listener::onEndOnce}, false);
    EXPECT_THAT(raiseEnd(), ElementsAre("a", "b")) << "only an equal handler is removed";
}

TEST_F(Events, AListenerCanRemoveItselfWithoutSkippingOthers) {
    EventManager::SetEvent_GameEnd({&a, &Listener::onEndOnce}, true);
    EventManager::SetEvent_GameEnd({&b, &Listener::onEnd}, true);
    // b must still be called after a has left the list during the call. The second raise then
    // shows that a is really gone.
    EXPECT_THAT(raiseEnd(), ElementsAre("a", "b"));
    EXPECT_THAT(raiseEnd(), ElementsAre("b"));
}

TEST_F(Events, ClearReachesAll) {
    int calls = 0;
    // Accepts any arguments, so one lambda fits the handlers of all the events below despite their
    // different parameters.
    const auto count = [&](auto...) { ++calls; };
    EventManager::SetEvent_ViewChange(count, true);
    EventManager::SetEvent_MovePlayer(count, true);
    EventManager::SetEvent_MoveAnimationPlayer(count, true);
    EventManager::SetEvent_ShotStep(count, true);
    EventManager::SetEvent_CameraRotation(count, true);
    EventManager::SetEvent_RotationPlayer(count, true);
    EventManager::SetEvent_RoundEnd(count, true);
    EventManager::SetEvent_GameEnd(count, true);
    EventManager::SetEvent_GameStart(count, true);
    EventManager::SetEvent_RounStart(count, true);
    EventManager::SetEvent_OpponentRounStart(count, true);
    const auto raiseAll = [] {
        EventManager::ExcuteEvent_ViewChange(CommonDefine::GameCameraState::Lobby);
        EventManager::ExcuteEvent_MovePlayer({1, 0});
        EventManager::ExcuteEvent_MoveAnimationPlayer(1);
        EventManager::ExcuteEvent_ShotStep(CommonDefine::ShotSteps::Ready, true);
        EventManager::ExcuteEvent_CameraRotation(1);
        EventManager::ExcuteEvent_RotationPlayer(1, true);
        EventManager::ExcuteEvent_RoundEnd(1);
        EventManager::ExcuteEvent_GameEnd();
        EventManager::ExcuteEvent_GameStart();
        EventManager::ExcuteEvent_RounStart();
        EventManager::ExcuteEvent_OpponentRounStart();
    };
    raiseAll();
    // One call for each of the eleven events. The count stays 11 after Clear(), so a list that
    // Clear() forgot would show up as a higher number.
    EXPECT_EQ(calls, 11);
    EventManager::Clear();
    raiseAll();
    EXPECT_EQ(calls, 11);
}
