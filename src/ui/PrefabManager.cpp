/*
 * Finds or makes shared panels. Each getter that SHARED_PANELS expands to at the end calls
 * panel(), which looks in m_panels under the panel's class and loads the template only when that
 * entry is empty.
 */
#include "ui/PrefabManager.h"

#include "core/MonoSingleton.h"
#include "core/Utility.h"
#include "lobby/PanelMainLobby.h"
#include "lobby/PanelPopupAgreementGDPR.h"
#include "ui/PanelPopupCommon.h"
#include "ui/PanelReader.h"
#include "ui/PanelTerms.h"
#include "ui/SystemNotices.h"

namespace archery {

PrefabManager* PrefabManager::Instance() {
    // Covers the case that no PrefabManager has awoken yet, since awake() is what otherwise fills
    // s_instance.
    if (!s_instance) s_instance = EditmodeCreateGameObject<PrefabManager>("PrefabManager");
    return s_instance.get();
}

template <class T>
T* PrefabManager::panel(const char* path) {
    // The reference points into the map, so a new panel is stored in place. If the template can't
    // be made or lacks a T, the entry stays empty, the getter returns null, and the next call
    // tries again.
    Ref<UIPopupPanel>& known = m_panels[typeid(T)];
    if (!known) {
        SceneObject* made = Utility::InstantiatePanel(std::string("UI/") + path, m_tfParent.get(), Vec3(0));
        if (made) known = made->getComponent<T>();
    }
    // The cast holds because entries are keyed by class: only a T is stored under typeid(T).
    return static_cast<T*>(known.get());
}

#define PANEL_GETTER(getter, Type, path) \
    Type* PrefabManager::getter() {      \
        return panel<Type>(path);        \
    }
// The cast in panel() needs complete classes, so a panel added to the list also needs its header
// included above.
SHARED_PANELS(PANEL_GETTER)
#undef PANEL_GETTER

}  // namespace archery
