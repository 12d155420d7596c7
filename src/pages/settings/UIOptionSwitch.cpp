/*
 * Flips a stored option on a tap and shows one of two objects for its state. No state is kept
 * here: showing reads it from SettingManager, so enabling the object again picks up changes made
 * elsewhere.
 */
#include "pages/settings/UIOptionSwitch.h"

#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "ui/panels/UIPopupPanelManager.h"
#include "ui/texts/LocalizeUtility.h"

namespace archery {

REGISTER_COMPONENT(UIOptionSwitch);

void UIOptionSwitch::awake() {
    GameObjectUtility::SafeSetClickEvent(&object(), [this] { click(); });
}

void UIOptionSwitch::show() {
    const bool isOn = SettingManager::Instance()->isOn(m_Option);
    GameObjectUtility::SafeSetActive(m_objOn, isOn);
    GameObjectUtility::SafeSetActive(m_objOff, !isOn);
}

void UIOptionSwitch::click() {
    SettingManager& options = *SettingManager::Instance();
    // The message follows what set returns, not the value asked for.
    const bool isOn = options.set(m_Option, !options.isOn(m_Option));
    show();
    UIPopupPanelManager::Instance()->SetAlarm(LocalizeUtility::Localize(m_Label->term + (isOn ? "_On" : "_Off")),
                                              false);
}

}  // namespace archery
