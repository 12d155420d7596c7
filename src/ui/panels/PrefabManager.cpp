/*
 * Keeps one panel per class in a map and instantiates it from the class's registered template when
 * it is first requested.
 */
#include "ui/panels/PrefabManager.h"

#include "core/MonoSingleton.h"
#include "core/Utility.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(PrefabManager);

PrefabManager* PrefabManager::Instance() {
    if (!s_instance) s_instance = EditmodeCreateGameObject<PrefabManager>("PrefabManager");
    return s_instance.get();
}

UIPopupPanel* PrefabManager::find(std::type_index type) {
    // Adds an empty entry for a new type. If creation fails, the entry stays null and the next
    // request tries again.
    Ref<UIPopupPanel>& known = m_panels[type];
    const ComponentType* panel = componentRegistry().find(type);
    if (known || !panel) return known.get();
    SceneObject* made = Utility::InstantiatePanel(panel->resource(), m_tfParent.get(), Vec3(0));
    if (made) known = made->getComponent<UIPopupPanel>();
    return known.get();
}

}  // namespace archery
