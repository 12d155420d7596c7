#pragma once

// Makes every shared panel: once, on first use, from its template, switched off. A panel that nobody
// asks for is never loaded, and none is ever destroyed.

#include <map>
#include <string>
#include <typeindex>

#include "engine/object/Camera.h"
#include "ui/UIPopupPanel.h"

// PANEL(getter, class, template below "UI/")
#define SHARED_PANELS(PANEL)                                                           \
    PANEL(panelTerms, PanelTerms, "PanelTerms")                                        \
    PANEL(panelReader, PanelReader, "PanelReader")                                     \
    PANEL(panelMainLobby, PanelMainLobby, "PanelMainLobby")                            \
    PANEL(panelPopupAgreementGDPR, PanelPopupAgreementGDPR, "PanelPopupAgreementGDPR") \
    PANEL(panelPopupCommon, PanelPopupCommon, "PanelPopupCommon")                      \
    PANEL(panelPopupAlarm, PanelPopupAlarm, "PanelPopupNoticeMini")                    \
    PANEL(panelPopupNotice, PanelPopupNotice, "PanelPopupNotice")                      \
    PANEL(panelPopupUpdate, PanelPopupUpdate, "PanelPopupUpdate")                      \
    PANEL(panelPopupExit, PanelPopupExit, "PanelPopupExit")                            \
    PANEL(panelPopupQuit, PanelPopupQuit, "PanelPopupQuit")

namespace archery {

#define DECLARE_PANEL(getter, Type, path) class Type;
SHARED_PANELS(DECLARE_PANEL)
#undef DECLARE_PANEL

class PrefabManager : public Component {
public:
    Ref<SceneObject> m_tfParent;  // where panels are made
    Ref<Camera> UI2DCamera;       // the flat camera of the interface; shown panels move below it
    FIELDS(PrefabManager, m_tfParent, UI2DCamera)

    static PrefabManager* Instance();

#define PANEL_GETTER(getter, Type, path) Type* getter();
    SHARED_PANELS(PANEL_GETTER)
#undef PANEL_GETTER

    void awake() override {
        s_instance = this;
    }

private:
    template <class T>
    T* panel(const char* path);

    inline static Ref<PrefabManager> s_instance;
    std::map<std::type_index, Ref<UIPopupPanel>> m_panels;
};

}  // namespace archery
