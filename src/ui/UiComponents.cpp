/*
 * Enters the engine's camera, the managers, small helper components and a number of panels into a
 * ComponentRegistry, each under its class name as text.
 */
#include "ui/UiComponents.h"

#include "engine/object/Camera.h"
#include "engine/object/ComponentRegistry.h"
#include "lobby/PanelPopupAgreementGDPR.h"
#include "ui/OutComponents.h"
#include "ui/PanelPopupCommon.h"
#include "ui/PanelTerms.h"
#include "ui/PrefabManager.h"
#include "ui/SystemNotices.h"
#include "ui/UIObjectToggle.h"
#include "ui/UIPopupPanelManager.h"
#include "ui/UserTouchDefence.h"

namespace archery {

// The strings are what content refers to, and the compiler doesn't compare them with the classes.
// If a class is renamed, its string has to stay as it is for as long as content uses it.
void registerPanelComponents(ComponentRegistry& registry) {
    registry.add<Camera>("Camera");
    registry.add<PrefabManager>("PrefabManager");
    registry.add<UIPopupPanelManager>("UIPopupPanelManager");
    registry.add<UserTouchDefence>("UserTouchDefence");
    registry.add<UIPopupPanelOutFromBackButton>("UIPopupPanelOutFromBackButton");
    registry.add<UIPopupPanelOutFromButton>("UIPopupPanelOutFromButton");
    registry.add<UIObjectToggle>("UIObjectToggle");
    registry.add<UINewObjectToggle>("UINewObjectToggle");
    registry.add<UIObjectToggleController>("UIObjectToggleController");

    // These are names of components, not of templates: PanelPopupAlarm is registered as such,
    // although PrefabManager loads it from the template "PanelPopupNoticeMini".
    registry.add<PanelPopupAgreementGDPR>("PanelPopupAgreementGDPR");
    registry.add<PanelPopupAlarm>("PanelPopupAlarm");
    registry.add<PanelPopupCommon>("PanelPopupCommon");
    registry.add<PanelPopupExit>("PanelPopupExit");
    registry.add<PanelPopupNotice>("PanelPopupNotice");
    registry.add<PanelPopupQuit>("PanelPopupQuit");
    registry.add<PanelPopupUpdate>("PanelPopupUpdate");
    registry.add<PanelTerms>("PanelTerms");
}

}  // namespace archery
