/*
 * Fills a registry that ties class names, as text, to C++ types, so that content can create the
 * game's components by name. One function does all of it: it hands the registry to
 * registerCoreComponents() and then adds managers, interface helpers, phases and panels. It
 * creates none of the components itself.
 */
#include "app/GameComponents.h"

#include "core/CoreComponents.h"
#include "core/PhaseManager.h"
#include "core/PhaseTitle.h"
#include "core/Phases.h"
#include "engine/object/Camera.h"
#include "engine/object/ComponentRegistry.h"
#include "lobby/PanelMainLobby.h"
#include "lobby/PanelPopupAgreementGDPR.h"
#include "net/calls/QORNetworkManager.h"
#include "ui/FontSizeManager.h"
#include "ui/OutComponents.h"
#include "ui/PanelPopupCommon.h"
#include "ui/PanelReader.h"
#include "ui/PanelShowroom.h"
#include "ui/PanelTerms.h"
#include "ui/PrefabManager.h"
#include "ui/SystemNotices.h"
#include "ui/UIObjectToggle.h"
#include "ui/UIPopupChangeLanguage.h"
#include "ui/UIPopupPanelManager.h"
#include "ui/UserTouchDefence.h"

namespace archery {

// Run this before content is loaded, as a class must be known by the time its name is read. A new
// component class that content uses needs an entry too.
void registerGameComponents(ComponentRegistry& registry) {
    registerCoreComponents(registry);
    // The text is the name under which content finds the class, so it must stay the same if the
    // C++ class is renamed.
    registry.add<QORNetworkManager>("QORNetworkManager");

    registry.add<Camera>("Camera");
    registry.add<PrefabManager>("PrefabManager");
    registry.add<UIPopupPanelManager>("UIPopupPanelManager");
    registry.add<UserTouchDefence>("UserTouchDefence");
    registry.add<UIPopupPanelOutFromBackButton>("UIPopupPanelOutFromBackButton");
    registry.add<UIPopupPanelOutFromButton>("UIPopupPanelOutFromButton");
    registry.add<UIPopupChangeLanguage>("UIPopupChangeLanguage");
    registry.add<UIPopupChangeLanguageSlot>("UIPopupChangeLanguageSlot");
    registry.add<FontSizeManager>("FontSizeManager");
    registry.add<FontSizeLocal>("FontSizeLocal");
    registry.add<UIObjectToggle>("UIObjectToggle");
    registry.add<UINewObjectToggle>("UINewObjectToggle");
    registry.add<UIObjectToggleController>("UIObjectToggleController");

    registry.add<SplashPanel>("SplashPanel");
    registry.add<PhaseManager>("PhaseManager");
    registry.add<PhaseInitialize>("PhaseInitialize");
    registry.add<PhaseTitle>("PhaseTitle");
    registry.add<PhaseMain>("PhaseMain");
    registry.add<PhaseTutorialTerms>("PhaseTutorialTerms");

    // operation() also ties a text to a method of the panel, so that it can be called by name;
    // add() alone makes just the class known.
    registry.add<PanelTitle>("PanelTitle").operation("PlayTitleSound", &PanelTitle::PlayTitleSound);
    registry.add<PanelMainLobby>("PanelMainLobby");
    registry.add<PanelPopupAgreementGDPR>("PanelPopupAgreementGDPR");
    registry.add<PanelPopupAlarm>("PanelPopupAlarm");
    registry.add<PanelPopupCommon>("PanelPopupCommon");
    registry.add<PanelPopupExit>("PanelPopupExit");
    registry.add<PanelPopupNotice>("PanelPopupNotice");
    registry.add<PanelPopupQuit>("PanelPopupQuit");
    registry.add<PanelPopupUpdate>("PanelPopupUpdate");
    registry.add<PanelReader>("PanelReader");
    registry.add<PanelShowroom>("PanelShowroom");
    registry.add<PanelTerms>("PanelTerms");
}

}  // namespace archery
