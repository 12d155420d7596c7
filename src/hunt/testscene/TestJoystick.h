#pragma once

// For a developer's test scene: a stick under the finger that turns the main camera.

#include "engine/ui/UISprite.h"

namespace archery {

using namespace engine;

class TestJoystick : public Component {
public:
    void start() override;
    void lateUpdate() override;

    // How far the stick is pulled: in pixels, and as a share of its reach. "Vertical" is the pull to the right, which
    // turns the camera about the vertical axis; "Horizontal" is the pull upwards.
    float Vertical() const { return m_currPoint.x - m_rootPoint.x; }
    float Horizontal() const { return m_currPoint.y - m_rootPoint.y; }
    float VerticalClamp01() const { return Vertical() / m_moveThreshold; }
    float HorizontalClamp01() const { return Horizontal() / m_moveThreshold; }

    Ref<UISprite> m_background, m_joystick;  // base and knob
    float m_moveThreshold = 50;              // pixels; a knob farther away pulls the base along
    float m_verticalValue = 1, m_horizontalValue = 1;
    FIELDS(TestJoystick, m_background, m_joystick, m_moveThreshold, m_verticalValue, m_horizontalValue)

private:
    void press(bool isPressed);
    void drag(Vec2 delta);
    void show();

    Vec2 m_rootPoint{0}, m_currPoint{0};  // screen positions of base and knob
};

}  // namespace archery
