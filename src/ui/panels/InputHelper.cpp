/*
 * Answers questions about touches, keys and the pointer from the engine's current Input, which
 * input() looks up again at each call, so no state is kept here between frames. The position
 * queries take the first touch in the list whatever its phase, while the finger count leaves out
 * touches that have ended or were canceled.
 */
#include "ui/panels/InputHelper.h"

#include <algorithm>

#include "engine/ui/UIEvents.h"
#include "engine/ui/UIRoot.h"

namespace archery::InputHelper {

using namespace engine;

// Without a current input, a static default one stands in, so callers get a valid reference and
// need no null test.
static const Input& input() {
    static const Input nothing;
    const Input* current = UIEvents::Instance().input();
    return current ? *current : nothing;
}

static bool isDown(const Touch& touch) {
    return touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled;
}

int FingerCount() {
    return static_cast<int>(std::ranges::count_if(input().touches(), isDown));
}

bool IsPress() {
    return FingerCount() > 0;
}

bool IsMouse() {
    const auto& touches = input().touches();
    return !touches.empty() && touches.front().id == Input::MouseTouch;
}

bool IsPressUp() {
    return !IsPress();
}

bool IsPressed() {
    for (const Touch& touch : input().touches())
        if (touch.phase == TouchPhase::Began) return true;
    return false;
}

bool IsPressedBackButton() {
    return input().isPressed(Key::Escape);
}

bool IsPressedSpace() {
    return input().isPressed(Key::Space);
}

// Opposite keys held together cancel out: 1 - 1 = 0. Right with Up gives (1, 1), which is not
// normalized.
Vec2 Axes() {
    const auto axis = [](Key more, Key less) { return float(input().isHeld(more)) - float(input().isHeld(less)); };
    return {axis(Key::Right, Key::Left), axis(Key::Up, Key::Down)};
}

Vec3 TouchPos() {
    const auto& touches = input().touches();
    return touches.empty() ? Vec3(0) : Vec3(touches.front().position, 0);
}

std::vector<Vec3> TouchPosArray() {
    std::vector<Vec3> positions;
    for (const Touch& touch : input().touches()) positions.emplace_back(touch.position, 0);
    return positions;
}

Vec3 MousePos() {
    return Vec3(input().pointer(), 0);
}

// Dividing z by 1 leaves it unchanged; x = 480 on a screen 1920 pixels wide becomes 0.25.
static Vec3 relativeToScreen(Vec3 position) {
    return position / Vec3(UIRoot::screenSize(), 1);
}

Vec3 TouchPos01() {
    return relativeToScreen(TouchPos());
}

Vec3 MousePos01() {
    return relativeToScreen(MousePos());
}

}  // namespace archery::InputHelper
