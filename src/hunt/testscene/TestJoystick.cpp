/*
 * Turns the main camera for as long as a touch holds the knob away from the base. Presses and
 * drags only move the two screen points; lateUpdate reads the distance between them in each frame
 * and turns the camera at a matching speed.
 */
#include "hunt/testscene/TestJoystick.h"

#include "core/TimeHelper.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/render/Camera.h"
#include "engine/ui/UIEventListener.h"
#include "engine/ui/UIRoot.h"

namespace archery {

REGISTER_COMPONENT(TestJoystick);

void TestJoystick::start() {
    UIEventListener& listener = UIEventListener::get(object());
    listener.pressed.add(this, [this](SceneObject*, bool isPressed) { press(isPressed); });
    listener.dragged.add(this, [this](SceneObject*, Vec2 movement) { drag(movement * UIRoot::pixelsPerUnit()); });
}

void TestJoystick::press(bool isPressed) {
    if (isPressed) m_rootPoint = UIEvents::Instance().lastTouchPosition();
    // On release too, so that the pull drops to zero and the camera stops.
    m_currPoint = m_rootPoint;
    show();
}

void TestJoystick::drag(Vec2 delta) {
    m_currPoint += delta;
    // With the base at 0 and the knob dragged to 80, the base follows to 30, which keeps the pull
    // at 50 and its share at 1.
    if (const Vec2 back = m_rootPoint - m_currPoint; glm::length(back) > m_moveThreshold)
        m_rootPoint = m_currPoint + glm::normalize(back) * m_moveThreshold;
    show();
}

void TestJoystick::show() {
    const UIRoot* const root = UIRoot::current();
    if (root && m_background) m_background->object().setPosition(root->worldPoint(m_rootPoint));
    if (root && m_joystick) m_joystick->object().setPosition(root->worldPoint(m_currPoint));
}

void TestJoystick::lateUpdate() {
    Camera* const camera = Camera::main();
    if (!camera) return;
    const float time = TimeHelper::updateDeltaTime();
    const Vec3 turn(-HorizontalClamp01() * m_horizontalValue, VerticalClamp01() * m_verticalValue, 0);
    camera->object().setLocalEulerAngles(camera->object().localEulerAngles() + turn * time);
}

}  // namespace archery
