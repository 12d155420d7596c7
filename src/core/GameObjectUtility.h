#pragma once

// Everyday calls on objects, components and widgets that may be missing: then nothing happens.

#include "core/MonoBehaviourObject.h"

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

// A component that has its own way of going on and off is asked itself.
void SafeSetActive(const Target& target, bool isActive);

}  // namespace archery::GameObjectUtility
