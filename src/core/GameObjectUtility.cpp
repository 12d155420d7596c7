/*
 * Wraps common calls on objects and widgets in null checks. Target reduces an object, a component
 * or a Ref to an object pointer plus an optional component, and the functions test these before
 * acting. The event setters keep the callback inside the object's UIEventListener.
 */
#include "core/GameObjectUtility.h"

#include "engine/render/Camera.h"
#include "engine/ui/UIButton.h"

namespace archery::GameObjectUtility {

// The component's own SetActive() is reached only if the component itself is passed. Given its
// SceneObject, component() is null, the cast yields null and just the object is switched, without
// the extra work of an override.
void SafeSetActive(const Target& target, bool isActive) {
    if (auto* own = dynamic_cast<MonoBehaviourObject*>(target.component()))
        own->SetActive(isActive);
    else if (target.object())
        target.object()->setActive(isActive);
}

void SafeSetFOV(const Ref<Camera>& camera, float fov) {
    if (camera) camera->fieldOfView = fov;
}

void SafeSetClickEvent(const Target& target, std::function<void(SceneObject*)> callback) {
    if (target.object()) UIEventListener::get(*target.object()).setClick(std::move(callback));
}

void SafeSetClickEvent(const Target& target, std::function<void()> callback) {
    SafeSetClickEvent(target, [callback = std::move(callback)](SceneObject*) { Utility::SafeInvoke(callback); });
}

void SafeSetPressEvent(const Target& target, std::function<void(bool)> callback) {
    if (!target.object()) return;
    auto& pressed = UIEventListener::get(*target.object()).pressed;
    // Clearing removes every handler on this event, and an empty callback therefore leaves it with
    // none.
    pressed.clear();
    if (callback)
        pressed.add(nullptr, [callback = std::move(callback)](SceneObject*, bool isPressed) { callback(isPressed); });
}

void SafeSetPressable(const Target& target, bool isPressable) {
    auto* button = target.object() ? target.object()->getComponent<UIButton>() : nullptr;
    if (button) button->setEnabled(isPressable);
}

void SafeSetDragEvent(const Target& target, std::function<void(Vec2)> callback) {
    if (!target.object()) return;
    auto& dragged = UIEventListener::get(*target.object()).dragged;
    dragged.clear();
    if (callback)
        dragged.add(nullptr, [callback = std::move(callback)](SceneObject*, Vec2 movement) { callback(movement); });
}

void SafeText(const Ref<UILabel>& label, std::string text) {
    if (label) label->text = std::move(text);
}

}  // namespace archery::GameObjectUtility
