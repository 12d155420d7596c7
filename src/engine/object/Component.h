#pragma once

// A component gives a scene object a behaviour. Derive from it and override the callbacks you need, as public members:
// the engine finds out at compile time which ones are overridden and calls no others. List the fields with FIELDS, and
// put REGISTER_COMPONENT into the source file if content may create the component.
//
// Order of a component's life: awake (once, when its object is first active) - onEnable - start (before its first
// frame) - every frame: fixedUpdate, update, navigate, animate, lateUpdate, cameraUpdate, overlayUpdate - onDisable -
// onDestroy. An exception that leaves a callback is logged and ends that callback only.

#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Ref.h"
#include "engine/object/Routine.h"

namespace engine {

class SceneObject;
class ComponentType;

enum class FrameStage : uint8_t { FixedUpdate, Update, Navigate, Animate, LateUpdate, Camera, Overlay };
inline constexpr int FrameStageCount = 7;

class Component : public Tracked {
public:
    template <class Visit>
    static constexpr void eachField(Visit&&) {}

    // Callbacks.
    virtual void awake() {}
    virtual void onEnable() {}
    virtual void start() {}
    virtual void fixedUpdate() {}
    virtual void update() {}
    virtual void navigate() {}
    virtual void animate() {}
    virtual void lateUpdate() {}
    virtual void cameraUpdate() {}   // for cameras, after everything that they show has moved
    virtual void overlayUpdate() {}  // for overlays that follow the scene, after the cameras have moved
    virtual void onDisable() {}
    virtual void onDestroy() {}
    virtual void onApplicationPause(bool /*isPaused*/) {}
    virtual void onApplicationQuit() {}
    // Called after FIELDS were written from outside: by a document, a copy or an animation.
    virtual void onFieldsChanged() {}
    // Called between onEnable and onDisable, after the object or one above it has got another parent.
    virtual void onParentChanged() {}

    SceneObject& object() const { return *m_object; }
    bool isEnabled() const { return m_isEnabled; }
    void setEnabled(bool isEnabled);
    bool isActiveAndEnabled() const;

    void startRoutine(Routine routine);
    void stopRoutines();

    // Delayed calls in scaled time. Unlike routines, they continue while the object is inactive.
    void invokeLater(std::string name, float seconds, std::function<void()> call);
    void cancelInvoke(std::string_view name);
    bool isInvoking(std::string_view name) const;

    // The registered class; null if the class is not registered.
    const ComponentType* type() const { return m_type; }

private:
    friend class SceneObject;
    friend class World;
    friend class RoutineScheduler;
    friend class StageList;
    friend class ComponentType;

    void enable();   // awake and onEnable, as far as the object's state allows
    void disable();  // onDisable

    SceneObject* m_object = nullptr;
    const ComponentType* m_type = nullptr;
    int m_stageIndex[FrameStageCount] = {-1, -1, -1, -1, -1, -1, -1};
    uint8_t m_stages = 0;  // bit per FrameStage that the class overrides
    bool m_isEnabled = true;
    bool m_isAwake = false;
    bool m_isActive = false;  // between onEnable and onDisable
    bool m_isStarted = false;
    bool m_hasRoutines = false;
};

// Runs a callback. If it throws, logs the exception with the component's name and returns false.
bool tryCall(const Component* component, const char* callback, const std::function<void()>& call);
void reportFailure(const Component* component, const char* callback);  // call it inside a catch block

// The per-frame callbacks that a class overrides, a bit for each. A callback is overridden if the type of its member
// pointer (&T::update) names another class than Component.
template <class T>
constexpr uint8_t stagesOf() {
    constexpr auto bit = [](bool has, FrameStage stage) {
        return static_cast<uint8_t>(has << static_cast<int>(stage));
    };
    using Inherited = void (Component::*)();
    return static_cast<uint8_t>(bit(!std::is_same_v<decltype(&T::fixedUpdate), Inherited>, FrameStage::FixedUpdate) |
                                bit(!std::is_same_v<decltype(&T::update), Inherited>, FrameStage::Update) |
                                bit(!std::is_same_v<decltype(&T::navigate), Inherited>, FrameStage::Navigate) |
                                bit(!std::is_same_v<decltype(&T::animate), Inherited>, FrameStage::Animate) |
                                bit(!std::is_same_v<decltype(&T::lateUpdate), Inherited>, FrameStage::LateUpdate) |
                                bit(!std::is_same_v<decltype(&T::cameraUpdate), Inherited>, FrameStage::Camera) |
                                bit(!std::is_same_v<decltype(&T::overlayUpdate), Inherited>, FrameStage::Overlay));
}

}  // namespace engine
