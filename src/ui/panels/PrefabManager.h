#pragma once

// Creates every shared panel from the template of its class: once, on first use, and inactive. A panel that is never
// requested is never loaded, and none is ever destroyed.
//
//     UIPopupPanelManager::Play(PrefabManager::panel<PanelTerms>());

#include <map>
#include <typeindex>

#include "engine/render/Camera.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PrefabManager : public Component {
public:
    Ref<SceneObject> m_tfParent;  // parent of new panels
    Ref<Camera> UI2DCamera;       // the flat camera of the interface; shown panels move below it
    FIELDS(PrefabManager, m_tfParent, UI2DCamera)

    static PrefabManager* Instance();

    // Null when its template is missing.
    template <class T>
    static T* panel() {
        return dynamic_cast<T*>(Instance()->find(typeid(T)));
    }

    void awake() override { s_instance = this; }

private:
    UIPopupPanel* find(std::type_index type);

    inline static Ref<PrefabManager> s_instance;
    std::map<std::type_index, Ref<UIPopupPanel>> m_panels;
};

}  // namespace archery
