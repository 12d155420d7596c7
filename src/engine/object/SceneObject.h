#pragma once

// A node of the scene tree: name, position, active state, components and children. It is owned by its parent, or by the
// World when it has none. Other objects hold it as Ref<SceneObject>.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace engine {

class World;

class SceneObject final : public Tracked {
public:
    // Creates an active object below `parent`, or at the scene's root without one.
    static SceneObject* create(std::string name, SceneObject* parent = nullptr);
    // A copy with its whole subtree, active or not like the original. References of the copied components that pointed
    // into the original point into the copy.
    static SceneObject* instantiate(const SceneObject& original, SceneObject* parent = nullptr);

    std::string name;
    std::string tag = "Untagged";

    int layer() const { return m_layer; }
    void setLayer(int layer) { m_layer = layer; }

    // Destroys the object and its subtree at the end of the frame.
    void destroy();
    // Destroys the object and its subtree at once: when this returns, every Ref to them is null.
    void destroyNow();

    // --- on and off ---
    bool activeSelf() const { return m_activeSelf; }
    bool activeInHierarchy() const { return m_isActive; }
    void setActive(bool isActive);

    // --- tree ---
    SceneObject* parent() const { return m_parent; }
    int childCount() const { return static_cast<int>(m_children.size()); }
    SceneObject* child(int index) const { return m_children[static_cast<size_t>(index)].get(); }
    void setParent(SceneObject* parent, bool keepWorldPlace = true);
    bool isBelow(const SceneObject* ancestor) const;  // also true for the same object
    // "Frame/Yes", "Row[2]/Label" (third child named Row), "" for this object; null if missing.
    SceneObject* find(std::string_view path) const;
    // This object and everything below it, parents first.
    template <class Visit>
    void eachInTree(Visit&& visit) {
        visit(*this);
        for (size_t i = 0; i < m_children.size(); ++i) m_children[i]->eachInTree(visit);
    }

    // --- place ---
    Vec3 localPosition() const { return m_position; }
    Quat localRotation() const { return m_rotation; }
    Vec3 localScale() const { return m_scale; }
    void setLocalPosition(Vec3 position);
    void setLocalRotation(Quat rotation);
    void setLocalScale(Vec3 scale);
    // Degrees, each in [0, 360). Returns the angles that were last set, so that one of them can be changed without
    // affecting the others. If the rotation was set in another way since, returns one of several equivalent sets.
    Vec3 localEulerAngles() const;
    void setLocalEulerAngles(Vec3 degrees);

    Vec3 position() const { return Vec3(worldMatrix()[3]); }
    Quat rotation() const;
    Vec3 lossyScale() const;
    void setPosition(Vec3 position);
    void setRotation(Quat rotation);
    Vec3 forward() const { return rotation() * Vec3(0, 0, 1); }
    Vec3 right() const { return rotation() * Vec3(1, 0, 0); }
    Vec3 up() const { return rotation() * Vec3(0, 1, 0); }
    void lookAt(Vec3 target, Vec3 up = {0, 1, 0}) { setRotation(lookRotation(target - position(), up)); }

    const Mat4& worldMatrix() const;
    Vec3 transformPoint(Vec3 local) const { return Vec3(worldMatrix() * Vec4(local, 1)); }
    Vec3 inverseTransformPoint(Vec3 world) const { return Vec3(glm::inverse(worldMatrix()) * Vec4(world, 1)); }
    // Grows whenever the object's place in the world may have changed.
    uint32_t placeVersion() const { return m_placeVersion; }

    // --- components ---
    template <class T>
    T* addComponent() {
        return static_cast<T*>(adopt(std::make_unique<T>(), stagesOf<T>()));
    }
    Component* addComponent(const ComponentType& type);
    template <class T>
    T* getComponent() const {
        for (const auto& component : m_components)
            if (T* found = dynamic_cast<T*>(component.get()); found && found->isAlive()) return found;
        return nullptr;
    }
    template <class T>
    T* getComponentInParent() const {
        for (const SceneObject* object = this; object; object = object->m_parent)
            if (T* found = object->getComponent<T>()) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> getComponentsInChildren(bool includeInactive = false) const {
        std::vector<T*> found;
        collect(found, includeInactive);
        return found;
    }
    const std::vector<std::unique_ptr<Component>>& components() const { return m_components; }
    void destroyComponent(Component* component);

    // Calls the operation of that name on every component that registered it. Returns how many did.
    int sendMessage(std::string_view operation, double argument = 0);

    const std::string& scene() const;  // name of the loaded scene that the object's root belongs to

private:
    friend class World;
    friend class Component;
    friend class ObjectDocument;

    SceneObject() = default;
    Component* adopt(std::unique_ptr<Component> component, uint8_t stages);
    template <class T>
    void collect(std::vector<T*>& found, bool includeInactive) const {
        if (!includeInactive && !m_isActive) return;
        for (const auto& component : m_components)
            if (T* match = dynamic_cast<T*>(component.get()); match && match->isAlive()) found.push_back(match);
        for (const auto& child : m_children) child->collect(found, includeInactive);
    }
    void refreshActive();  // after this object or one above it was activated or deactivated
    void invalidateWorldMatrix();
    void invalidateRefsBelow();
    std::unique_ptr<SceneObject> detach();
    static SceneObject* attach(std::unique_ptr<SceneObject> object, SceneObject* parent);

    SceneObject* m_parent = nullptr;
    std::vector<std::unique_ptr<SceneObject>> m_children;
    std::vector<std::unique_ptr<Component>> m_components;
    std::string m_scene;  // only for roots: name of the scene; for prototypes, full name of the template
    Vec3 m_position{0};
    Quat m_rotation{1, 0, 0, 0};
    Vec3 m_scale{1};
    Vec3 m_degrees{0};  // the rotation as it was last set in degrees
    mutable Mat4 m_world{1};
    mutable bool m_isWorldValid = false;
    bool m_activeSelf = true;
    bool m_isActive = false;
    bool m_isKept = false;  // stays when scenes are loaded
    uint32_t m_placeVersion = 0;
    int m_layer = 0;
};

// Alias for code that is about an object's position and rotation.
using Transform = SceneObject;

}  // namespace engine
