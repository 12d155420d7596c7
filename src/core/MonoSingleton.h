#pragma once

// Managers that live as a component on a scene object. Instance() finds the one in the loaded scenes or creates it on a
// new object named "_" and the class's name. The first copy is kept across scene loads; any later one is destroyed with
// its object as soon as it is created. OnAwake and OnDestroyed are called only for the copy that is kept, so a
// duplicate can neither initialize nor clean up shared state.
//
// A class that overrides awake() without calling the base's opts out of all that: it lives and dies with its scene, and
// Instance() finds the next one.

#include <string>

#include "core/MonoBehaviourObject.h"
#include "engine/object/World.h"

namespace archery {

std::string shortTypeName(const std::type_info& type);

// A new scene object named "Editmode_<name>" that carries a T.
template <class T>
T* EditmodeCreateGameObject(const std::string& name) {
    return SceneObject::create("Editmode_" + name)->template addComponent<T>();
}

template <class T, class Base>
class SceneSingleton : public Base {
public:
    static T* Instance() {
        if (!s_instance) s_instance = engine::world().template findComponent<T>();
        if (!s_instance && !engine::world().isTearingDown())
            s_instance = SceneObject::create("_" + shortTypeName(typeid(T)))->template addComponent<T>();
        return s_instance.get();
    }
    // The instance if there is one; for code that runs while a scene is torn down.
    static T* Existing() { return s_instance.get(); }

    void awake() override {
        if (s_instance && s_instance != static_cast<T*>(this)) {
            this->object().destroyNow();
            return;
        }
        s_instance = static_cast<T*>(this);
        engine::world().keepAcrossScenes(this->object());
        OnAwake();
    }
    void onDestroy() override {
        if (s_instance == static_cast<T*>(this)) OnDestroyed();
    }
    virtual void OnAwake() {}
    virtual void OnDestroyed() {}

private:
    inline static Ref<T> s_instance;
};

template <class T>
using MonoSingleton = SceneSingleton<T, Component>;
template <class T>
using MonoObjectSingleton = SceneSingleton<T, MonoBehaviourObject>;

}  // namespace archery
