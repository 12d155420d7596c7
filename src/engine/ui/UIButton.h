#pragma once

// Makes an object look and feel like a button: it shrinks and darkens while pressed, and looks different and does
// nothing while it cannot be used. What a click does is up to the listeners of its object.

#include "engine/ui/UIEvents.h"
#include "engine/ui/UIWidget.h"

namespace engine {

class UIButton : public Component, public UIEventHandler {
public:
    bool isUsable = true;  // false: swallows touches and does nothing
    float pressedScale = 0.95f;
    Color pressedColor{0.85f, 0.85f, 0.85f, 1};
    Color disabledColor{0.6f, 0.6f, 0.6f, 1};
    std::string disabledSprite;  // for the UISprite on the same object; replaces disabledColor there
    FIELDS(UIButton, isUsable, pressedScale, pressedColor, disabledColor, disabledSprite)

    void onEnable() override;
    void update() override;
    void onDisable() override;
    void onPress(bool isPressed) override { m_isPressed = isPressed; }

private:
    void showPress(float amount);
    void showUsable();
    void shade(const Color& tint) const;

    bool m_isPressed = false;
    float m_pressAmount = 0;  // 1 when wholly pressed
    Vec3 m_restScale{1};
    bool m_wasUsable = true;
    std::string m_normalSprite;
};

}  // namespace engine
