#pragma once

// Moves the model of its object's ModelView through the states of an AnimatorController. It also works without a
// graphics context, because the game's rules depend on its events and on states that end.
//
// An event of a clip calls an operation of the object's own components. State behaviours get OnStateEnter for every
// state that is entered, but OnStateExit only when the controller leaves a state, not when Play or CrossFade cut it
// short. So OnStateExit may itself call CrossFade. All these calls come after all animators of the frame have moved,
// and may destroy the object.
//
// To keep the feet from sliding, the code that moves the object sets the parameter named as "speed" in the state to the
// object's speed / GetCurrentClip()->speed, without the slow motion that `speed` adds.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatorController.h"
#include "engine/model/ModelView.h"
#include "engine/object/Component.h"
#include "engine/object/FieldIO.h"

namespace engine {

class Animator;
class AnimatorRun;

struct AnimatorStateInfo {
    std::string_view name;
    float length = 0;          // seconds
    float normalizedTime = 0;  // 2.3: the clip plays for the third time
    bool IsName(std::string_view other) const { return name == other; }
};

// Code that belongs to a state of the controller. Classes register by name, in their own source file:
//     REGISTER_STATE_BEHAVIOUR(AnimalIdleSMB);
class StateMachineBehaviour : public Tracked {
public:
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    virtual void OnStateExit(Animator&, const AnimatorStateInfo&, int /*layer*/) {}

    using Settings = std::map<std::string, float>;  // values of its FIELDS by name
    using Make = std::unique_ptr<StateMachineBehaviour> (*)(const Settings&);
    static bool add(const char* name, Make make);
    static std::unique_ptr<StateMachineBehaviour> create(const std::string& name, const Settings& settings);
    template <class T>
    static std::unique_ptr<StateMachineBehaviour> make(const Settings& settings) {
        auto made = std::make_unique<T>();
        if constexpr (HasFields<T>)
            forEachField(*made, [&](std::string_view name, auto& field) {
                const auto set = settings.find(std::string(name));
                if (set != settings.end()) setNumber(field, "", set->second);
            });
        return made;
    }
};
#define REGISTER_STATE_BEHAVIOUR(Type)                     \
    [[maybe_unused]] static const bool s_behaviour##Type = \
        ::engine::StateMachineBehaviour::add(#Type, &::engine::StateMachineBehaviour::make<Type>)

class Animator : public Component {
public:
    std::shared_ptr<AnimatorController> controller;
    float speed = 1;
    bool useRealTime = false;  // goes on at full speed in slow motion

    // --- parameters; unknown names are ignored ---
    void SetTrigger(std::string_view name);
    void ResetTrigger(std::string_view name);
    void SetInteger(std::string_view name, int value);
    void SetFloat(std::string_view name, float value);
    void SetBool(std::string_view name, bool value);
    float GetFloat(std::string_view name) const;

    // --- states, as "Idle" or "PlayerLayer.Idle"; false when there is no such state ---
    // `fade` is a part of the current state's length.
    bool Play(std::string_view state, int layer = 0, float normalizedTime = 0);
    bool CrossFade(std::string_view state, float fade, int layer = 0);
    int GetLayerIndex(std::string_view name) const;  // -1 when there is none
    AnimatorStateInfo GetCurrentStateInfo(int layer = 0) const;
    const ModelClip* GetCurrentClip(int layer = 0) const;

    // All states that name a behaviour share one object of its class.
    template <class T>
    T* GetBehaviour() const {
        return static_cast<T*>(
            findBehaviour([](StateMachineBehaviour* one) { return dynamic_cast<T*>(one) != nullptr; }));
    }

    void onEnable() override;
    void onDisable() override;
    void animate() override;
    FIELDS(Animator, controller, speed, useRealTime)

private:
    StateMachineBehaviour* findBehaviour(bool (*isWanted)(StateMachineBehaviour*)) const;
    AnimatorRun* run() const;  // null without a controller
    void advance();
    void showPose();
    static void deliverReports();

    mutable std::shared_ptr<AnimatorRun> m_run;  // for the current controller and model
};

}  // namespace engine
