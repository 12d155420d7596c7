/*
 * A tap changes nothing on the toggle itself: it calls the callback, which the controller has set,
 * and the controller's select() then switches the group through OnToggle. Choices made in code
 * take the same way through OnToggleCallback, where the caller decides whether they are reported.
 * Lock and selection are separate states, and the lock comes first.
 */
#include "ui/controls/UIObjectToggle.h"

#include <algorithm>

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIObjectToggle);
REGISTER_COMPONENT(UINewObjectToggle);
REGISTER_COMPONENT(UIObjectToggleController);

static void switchAll(const std::vector<Ref<SceneObject>>& objects, bool isOn) {
    for (const auto& object : objects)
        if (object) object->setActive(isOn);
}

void UIObjectToggle::awake() {
    GameObjectUtility::SafeSetClickEvent(&object(), [this] { click(); });
}

// While selected, a toggle ignores taps unless re-selection is to be reported.
void UIObjectToggle::click() {
    if (!m_isLock && (m_isToggleSelectIgnore || !m_isToggle) && m_Callback) m_Callback(this, true);
}

// m_isToggle is left alone. Unlocking brings back the unselected look; the selected one needs an
// OnToggle afterwards.
void UIObjectToggle::SetLockToggle(bool isLock) {
    m_isLock = isLock;
    switchAll(m_listOnObjects, false);
    switchAll(m_listOffObjects, !isLock);
    switchAll(m_listLockObjects, isLock);
}

void UIObjectToggle::OnToggle(bool isToggle) {
    // A locked toggle keeps its look and m_isToggle even when select() picks it.
    if (m_isLock) return;
    m_isToggle = isToggle;
    switchAll(m_listLockObjects, false);
    switchAll(m_listOnObjects, isToggle);
    switchAll(m_listOffObjects, !isToggle);
}

void UINewObjectToggle::SetData(const Data& arg) {
    // The pointer form of any_cast gives null instead of throwing when the type is not exactly
    // int, so empty data or a count of another type leaves the badge as it is.
    const int* count = arg.empty() ? nullptr : std::any_cast<int>(&arg.front());
    if (!count) return;
    GameObjectUtility::SafeSetActive(m_objNew, *count > 0);
    GameObjectUtility::SafeText(m_labelNewCount, std::to_string(*count));
}

// Reaches the toggles listed by now; AddToggle itself sets no callback.
void UIObjectToggleController::awake() {
    for (const auto& toggle : m_listToggles)
        if (toggle) toggle->SetCallBack([this](UIObjectToggle* chosen, bool) { OnToggleCallback(chosen, true); });
}

void UIObjectToggleController::AddToggle(UIObjectToggle* toggle) {
    if (std::find(m_listToggles.begin(), m_listToggles.end(), toggle) == m_listToggles.end())
        m_listToggles.push_back(toggle);
}

// If toggles share an index, the first one in the list is found, whereas selecting by that index
// picks all of them that are active.
UIObjectToggle* UIObjectToggleController::find(int index) const {
    for (const auto& toggle : m_listToggles)
        if (toggle && toggle->m_ToggleIndex == index) return toggle.get();
    return nullptr;
}

void UIObjectToggleController::SetVisibleToggle(bool isVisible, int index) {
    if (UIObjectToggle* toggle = find(index)) toggle->SetActive(isVisible);
}

void UIObjectToggleController::SetSelectIgnore(bool isIgnore) {
    for (const auto& toggle : m_listToggles)
        if (toggle) toggle->SetToggleSelectIgnore(isIgnore);
}

void UIObjectToggleController::SetLockToggle(int index, bool isLock) {
    if (UIObjectToggle* toggle = find(index)) toggle->SetLockToggle(isLock);
}

void UIObjectToggleController::SetDataIndex(int index, const UIObjectToggle::Data& arg) {
    if (UIObjectToggle* toggle = find(index)) toggle->SetData(arg);
}

void UIObjectToggleController::SetData(const UIObjectToggle::Data& arg) {
    for (const auto& toggle : m_listToggles)
        if (toggle) toggle->SetData(arg);
}

void UIObjectToggleController::ResetToggle(int toggleID, bool isSeneMsg) {
    if (toggleID >= 0)
        OnToggleCallback(toggleID, isSeneMsg);
    else if (!m_listToggles.empty())
        OnToggleCallback(m_listToggles.front().get(), isSeneMsg);
}

void UIObjectToggleController::OnToggleCallback(UIObjectToggle* toggle, bool isSeneMsg) {
    if (toggle) select([toggle](const UIObjectToggle& other) { return &other == toggle; }, isSeneMsg);
}

void UIObjectToggleController::OnToggleCallback(int toggleID, bool isSeneMsg) {
    select([toggleID](const UIObjectToggle& toggle) { return toggle.m_ToggleIndex == toggleID; }, isSeneMsg);
}

// Inactive toggles keep their state. The callbacks come last, as they may select another toggle.
void UIObjectToggleController::select(const std::function<bool(const UIObjectToggle&)>& isChosen, bool isSeneMsg) {
    // Collected as Refs, since a callback may add to m_listToggles, which would break a loop over
    // it, or destroy a toggle still to be reported. If the match is inactive or missing, the
    // active, unlocked toggles are all switched off and nothing is reported.
    std::vector<Ref<UIObjectToggle>> chosen;
    for (const auto& toggle : m_listToggles) {
        if (!toggle || !toggle->activeSelf()) continue;
        const bool isOn = isChosen(*toggle);
        toggle->OnToggle(isOn);
        if (isOn) chosen.push_back(toggle);
    }
    for (const auto& toggle : chosen)
        if (toggle && isSeneMsg && m_Callback) m_Callback(toggle.get());
}

}  // namespace archery
