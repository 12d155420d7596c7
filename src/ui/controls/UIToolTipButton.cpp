/*
 * Runs one routine per showing: labels on at full opacity, a wait, a fade, then Clear. A new
 * showing takes over m_timer and starts from the beginning, and Clear can end it early.
 */
#include "ui/controls/UIToolTipButton.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"

namespace archery {

REGISTER_COMPONENT(UIToolTipButton);

using namespace GameObjectUtility;

void UIToolTipButton::awake() {
    if (m_ActiveTime == 0) m_ActiveTime = 1;
    setLabelsActive(false);
    SafeSetClickEvent(m_btnClick, [this] {
        if (m_btnClick.get() == &object()) show();
    });
}

void UIToolTipButton::OnActive(const std::string& text, const std::string& title) {
    if (!text.empty() || !title.empty()) SetText(text, title);
    show();
}

void UIToolTipButton::SetText(const std::string& text, const std::string& title) {
    SafeText(m_TargerLabel, text);
    SafeText(m_TargetLabelTitle, title);
}

void UIToolTipButton::Clear() {
    m_timer.clear();
    setLabelsActive(false);
    if (!m_btnClick) SetActive(false);
}

void UIToolTipButton::show() {
    // Without a message label nothing is shown, not even the title.
    if (!m_TargerLabel) return;
    if (!m_btnClick) SetActive(true);
    m_timer.play(this, StartActiveOff());
}

void UIToolTipButton::setLabelsActive(bool isActive) {
    SafeSetActive(m_TargerLabel, isActive);
    SafeSetActive(m_TargetLabelTitle, isActive);
}

// The hint's other parts are children of the labels.
void UIToolTipButton::setOpacity(float opacity) {
    for (const auto& label : {m_TargerLabel, m_TargetLabelTitle})
        if (label)
            for (auto* widget : label->object().getComponentsInChildren<UIWidget>(true)) widget->tint.a = opacity;
}

Routine UIToolTipButton::StartActiveOff() {
    // An earlier fade may have left the widgets transparent.
    setOpacity(1);
    setLabelsActive(true);
    co_await seconds(m_ActiveTime);
    for (float faded = 0; faded < m_Deactivation; faded += gameClock().deltaTime) {
        // Opacity falls by 1 per second whatever m_Deactivation is: with 0.5 the labels vanish at
        // about half opacity, with 2 they are transparent for the last second.
        setOpacity(std::max(1 - faded, 0.0f));
        co_await nextFrame();
    }
    // Has to come last, as it clears the slot that holds this routine.
    Clear();
}

}  // namespace archery
