#include "hunt/InputManager.h"

#include "engine/object/ComponentRegistry.h"
#include "engine/ui/UIEvents.h"
#include "ui/panels/PrefabManager.h"

namespace archery {

REGISTER_COMPONENT(InputManager);

bool InputManager::ValidTouch(Vec3 screenPosition) const {
    constexpr float Reach = 100;  // widgets farther from the interface's camera are out of sight
    const SceneObject* widget = UIEvents::objectAt(Vec2(screenPosition), m_UILayer);
    const Camera* camera = PrefabManager::Instance()->UI2DCamera.get();
    return widget && camera && std::abs(widget->position().z - camera->object().position().z) <= Reach;
}

}  // namespace archery
