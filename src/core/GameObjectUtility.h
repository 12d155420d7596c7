#pragma once

// Common functions for objects, components and widgets that may be null; then they do nothing.

#include "core/MonoBehaviourObject.h"
#include "core/Utility.h"
#include "engine/ui/UIEventListener.h"
#include "engine/ui/UILabel.h"

namespace engine {
class Camera;
}

namespace archery::GameObjectUtility {

// An object, or the object of a component, given as a pointer or a reference.
class Target {
public:
    Target(std::nullptr_t) {}
    Target(SceneObject* object) : m_object(object) {}
    Target(Component* component) : m_object(component ? &component->object() : nullptr), m_component(component) {}
    template <class T>
    Target(const Ref<T>& reference) : Target(reference.get()) {}

    SceneObject* object() const { return m_object; }
    Component* component() const { return m_component; }

private:
    SceneObject* m_object = nullptr;
    Component* m_component = nullptr;
};

// For a MonoBehaviourObject, calls its own SetActive().
void SafeSetActive(const Target& target, bool isActive);

void SafeSetFOV(const Ref<Camera>& camera, float fov);

// These replace the previous callback.
void SafeSetClickEvent(const Target& target, std::function<void(SceneObject*)> callback);
void SafeSetClickEvent(const Target& target, std::function<void()> callback);
void SafeSetPressEvent(const Target& target, std::function<void(bool isPressed)> callback);
void SafeSetDragEvent(const Target& target, std::function<void(Vec2 movement)> callback);
// Turns a button's reaction to touches on or off. A button without a function should not look pressed either.
void SafeSetPressable(const Target& target, bool isPressable);

void SafeText(const Ref<UILabel>& label, std::string text);
template <class... Values>
void SafeTextFormat(const Ref<UILabel>& label, std::string_view msg, const Values&... values) {
    SafeText(label, Utility::SafeStringFormat(msg, values...));
}

}  // namespace archery::GameObjectUtility
