/*
 * Shows a button's state through scale, tint and sprite. onPress() only records the touch;
 * update() then moves the press amount towards its target and notices changes of isUsable by
 * comparing it with the state last shown.
 */
#include "engine/ui/UIButton.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UISprite.h"

namespace engine {

REGISTER_COMPONENT(UIButton);

void UIButton::onEnable() {
    if (isUsable != m_wasUsable) showUsable();
}

// Returns to the resting look at once instead of easing back.
void UIButton::onDisable() {
    m_isPressed = false;
    if (m_pressAmount > 0) showPress(0);
}

void UIButton::update() {
    constexpr float PressSeconds = 0.07f;
    if (isUsable != m_wasUsable) showUsable();
    const float target = m_isPressed && isUsable ? 1.0f : 0.0f;
    if (m_pressAmount == target) return;
    const float step = world().clock().unscaledDeltaTime / PressSeconds;
    // A whole press takes 0.07 s, so a frame of 0.035 s goes half the way. The limits prevent
    // overshooting.
    showPress(target > m_pressAmount ? std::min(m_pressAmount + step, target) : std::max(m_pressAmount - step, target));
}

void UIButton::showPress(float amount) {
    // The resting scale is read only when wholly released; read halfway, it would already be
    // shrunk, and the button would get smaller with repeated presses.
    if (m_pressAmount == 0) m_restScale = object().localScale();
    m_pressAmount = amount;
    object().setLocalScale(m_restScale * glm::mix(1.0f, pressedScale, amount));
    const Color& c = pressedColor;
    // While unusable, the button still eases back in size but keeps its disabled tint.
    if (isUsable)
        shade({glm::mix(1.0f, c.r, amount), glm::mix(1.0f, c.g, amount), glm::mix(1.0f, c.b, amount),
               glm::mix(1.0f, c.a, amount)});
}

void UIButton::showUsable() {
    m_wasUsable = isUsable;
    shade(isUsable ? Color() : disabledColor);
    auto* sprite = object().getComponent<UISprite>();
    if (!sprite || disabledSprite.empty()) return;
    // The normal sprite returns only if the disabled one is still shown, so a sprite set by other
    // code in between is kept.
    if (!isUsable)
        m_normalSprite = std::exchange(sprite->spriteName, disabledSprite);
    else if (sprite->spriteName == disabledSprite)
        sprite->spriteName = m_normalSprite;
    // Has to follow shade(), which has just tinted this sprite as well.
    sprite->tint = {};
}

// Tints all widgets of this button, but not those of another button inside it.
void UIButton::shade(const Color& tint) const {
    for (UIWidget* widget : object().getComponentsInChildren<UIWidget>(true))
        if (widget->object().getComponentInParent<UIButton>() == this) widget->tint = tint;
}

}  // namespace engine
