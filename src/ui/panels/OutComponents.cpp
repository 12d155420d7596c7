/*
 * Closes panels after a back key press, a click or a timer. The triggers only store a due time on
 * the game clock; update() calls DoOut() once that time is reached, so even a delay of 0 goes
 * through update().
 */
#include "ui/panels/OutComponents.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/object/World.h"
#include "engine/ui/UIEventListener.h"
#include "ui/panels/InputHelper.h"
#include "ui/panels/UIPopupPanelManager.h"

namespace archery {

REGISTER_COMPONENT(UIPopupPanelOutFromBackButton);
REGISTER_COMPONENT(UIPopupPanelOutFromButton);

static bool isDue(double time) {
    return time > 0 && gameClock().time >= time;
}

void UIPopupPanelOutFromBackButton::start() {
    outPopupPanel = object().getComponentInParent<UIPopupPanel>();
}

void UIPopupPanelOutFromBackButton::update() {
    // Focus and input defence are tested at the press, not again when the delay ends. Another
    // accepted press during the delay starts it anew.
    if (outPopupPanel && !UIPopupPanelManager::IsActiveInputDefence() && InputHelper::IsPressedBackButton() &&
        outPopupPanel->IsFocus())
        m_fOutTime = gameClock().time + delayTime;
    if (isDue(m_fOutTime)) DoOut();
}

void UIPopupPanelOutFromBackButton::DoOut() {
    m_fOutTime = 0;
    if (outPopupPanel) outPopupPanel->Out(isFirstOut);
    for (const auto& panel : outSubPopupPanel)
        if (panel) panel->Out();
}

void UIPopupPanelOutFromButton::start() {
    // A panel set in the template takes precedence over the one found among the parents.
    if (!outPopupPanel) outPopupPanel = object().getComponentInParent<UIPopupPanel>();
    UIEventListener::get(object()).clicked.add(this, [this](SceneObject*) { OnClick(); });
}

void UIPopupPanelOutFromButton::onEnable() {
    if (bIsDelayAutoOut) m_fOutTime = gameClock().time + delayAutoTime;
}

// Shares m_fOutTime with the automatic close, so a click replaces a close that is already
// scheduled.
void UIPopupPanelOutFromButton::OnClick() {
    m_fOutTime = gameClock().time + delayTime;
}

void UIPopupPanelOutFromButton::update() {
    if (isDue(m_fOutTime)) DoOut();
}

void UIPopupPanelOutFromButton::DoOut() {
    m_fOutTime = 0;
    if (outPopupPanel) outPopupPanel->OutNow();
    for (const auto& panel : outSubPopupPanel)
        if (panel) panel->OutNow();
}

}  // namespace archery
