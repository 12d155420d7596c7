#pragma once

// All loaded scene objects, and the order of one frame:
//   work posted by other threads - input - fixed steps (fixed update, physics, routines that wait for a fixed step) -
//   update - navigation - routines and delayed calls - animation - late update - cameras - overlays - draw -
//   end of frame - freeing of destroyed objects.
// There is one World at a time; tests make their own and step it by hand.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/object/Clock.h"
#include "engine/object/Resources.h"
#include "engine/object/SceneObject.h"

namespace engine {

class ObjectDocument;

// The components that take part in one stage of the frame. May be changed while it is iterated.
class StageList {
public:
    void add(Component* component);
    void remove(Component* component);
    void run();

private:
    friend class World;
    template <void (Component::*Callback)()>
    void callAll(const char* name);
    int& indexOf(Component* component) const { return component->m_stageIndex[static_cast<int>(m_stage)]; }

    FrameStage m_stage{};
    std::vector<Component*> m_components;
    bool m_hasGaps = false;
};

class World {
public:
    World();
    ~World();
    World(const World&) = delete;

    // Runs one whole frame that lasts this many real seconds.
    void frame(double realSeconds);

    // Hooks of the main loop: the window's input and drawing.
    std::function<void()> onInput;
    std::function<void()> onDraw;
    // Advances the physics. Called in every fixed step after fixedUpdate(), when all forces of the step are known.
    std::function<void(float seconds)> onPhysics;

    Clock& clock() { return m_clock; }
    RoutineScheduler& routines() { return m_routines; }

    // --- scenes ---
    // At the start of the next frame: destroys all objects that are not kept, then builds the scene
    // from the resource "Scene/<name>".
    void loadScene(const std::string& name);
    const std::string& activeScene() const { return m_activeScene; }
    // Builds a scene in addition to the loaded ones. Its root objects belong to the scene `name`.
    void addScene(const std::string& name, const ObjectDocument& document);
    void unloadScene(const std::string& name);
    void moveToScene(SceneObject& root, const std::string& name);
    std::vector<SceneObject*> roots(const std::string& scene) const;
    std::vector<SceneObject*> allRoots() const;
    void keepAcrossScenes(SceneObject& object);

    // All components of type T on active objects of the loaded scenes.
    template <class T>
    std::vector<T*> findComponents() const {
        std::vector<T*> found;
        for (const auto& root : m_roots)
            for (T* component : root->getComponentsInChildren<T>()) found.push_back(component);
        return found;
    }
    template <class T>
    T* findComponent() const {
        const auto found = findComponents<T>();
        return found.empty() ? nullptr : found.front();
    }

    // The hidden original of a template, from which copies are made; built on first use.
    SceneObject* prototype(const std::string& resource) { return prototype({&resources(), resource}); }
    SceneObject* prototype(const AssetStore::Reference& document);
    void releasePrototypes(const AssetStore& bundle);

    // --- the app ---
    // These call onApplicationPause or onApplicationQuit on the components of all active objects.
    void pause(bool isPaused);
    void quit();  // the main loop ends after this frame
    bool isQuitting() const { return m_isQuitting; }
    bool isTearingDown() const { return m_isTearingDown; }  // a scene or the world is being destroyed

private:
    friend class SceneObject;
    friend class Component;

    struct DelayedCall {
        Ref<Component> owner;
        std::string name;
        double due;
        std::function<void()> call;
    };

    void addToStages(Component& component);
    void removeFromStages(Component& component);
    void startNewComponents();
    void runFixedSteps();
    void runDelayedCalls();
    void changeScene();
    void freeDestroyed();
    void eachComponent(const char* callback, const std::function<void(Component&)>& call);
    StageList& stage(FrameStage stage) { return m_stages[static_cast<int>(stage)]; }

    Clock m_clock;
    RoutineScheduler m_routines{m_clock};
    StageList m_stages[FrameStageCount];
    std::vector<Ref<Component>> m_newComponents;
    std::vector<DelayedCall> m_delayedCalls;
    std::vector<std::unique_ptr<SceneObject>> m_roots;
    std::vector<std::unique_ptr<SceneObject>> m_prototypes;
    std::vector<Ref<SceneObject>> m_toDestroy;              // destroy() was called
    std::vector<std::unique_ptr<SceneObject>> m_destroyed;  // destroyed, memory still valid
    std::vector<Component*> m_destroyedComponents;          // their objects still own them
    std::string m_activeScene;
    std::string m_nextScene;
    double m_stepAccumulator = 0;
    bool m_isQuitting = false;
    bool m_isTearingDown = false;
};

World& world();
bool hasWorld();
inline const Clock& gameClock() {
    return world().clock();
}

}  // namespace engine
