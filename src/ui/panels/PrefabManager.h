#pragma once

// Makes every shared panel: once, on first use, from the template that its class is registered with,
// switched off. A panel that nobody asks for is never loaded, and none is ever destroyed.
//
//     UIPopupPanelManager::Play(PrefabManager::panel<PanelTerms>());

#include <map>
#include <typeindex>

#include "engine/render/Camera.h"
#include "ui/panels/UIPopupPanel.h"

namespace archery {

class PrefabManager : public Component {
public:
    Ref<SceneObject> m_tfParent;  // where panels are made
    Ref<Camera> UI2DCamera;       // the flat camera of the interface; shown panels move below it
    FIELDS(PrefabManager, m_tfParent, UI2DCamera)

    static PrefabManager* Instance();

    // None when its template is missing.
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
