#pragma once

// Moves the model of its object's ModelView through the states of an AnimatorController. It works without
// a picture: the game's rules hang on its events and on states that end.
//
// Events of the clips are operations of the object's own components. State behaviours are told of every
// state that is entered, and of every one that the controller leaves: not of those that Play or CrossFade cut
// short, so that the answer to an exit may be another CrossFade. All of this comes after all animators of the
// frame have moved, and may destroy the object.
//
// So that no foot slides, whoever moves the object sets the parameter that the state names as its "speed" to
// the object's speed / GetCurrentClip()->speed, without the slow motion that `speed` adds.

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
    float normalizedTime = 0;  // 2.3: in its third round
    bool IsName(std::string_view other) const { return name == other; }
};

// What a state of the controller brings along. Classes register by name, in their own source file:
//     REGISTER_STATE_BEHAVIOUR(AnimalIdleSMB);
class StateMachineBehaviour : public Tracked {
public:
    virtual void OnStateEnter(Animator&, const AnimatorStateInfo&, int /*layer*/) {}
    virtual void OnStateExit(Animator&, const AnimatorStateInfo&, int /*layer*/) {}

    using Settings = std::map<std::string, float>;  // for its described fields
    using Make = std::unique_ptr<StateMachineBehaviour> (*)(const Settings&);
    static bool add(const char* name, Make make);
    static std::unique_ptr<StateMachineBehaviour> create(const std::string& name, const Settings& settings);
    template <class T>
    static std::unique_ptr<StateMachineBehaviour> make(const Settings& settings) {
        auto made = std::make_unique<T>();
        if constexpr (Described<T>)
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
    // A fade is a part of the present state's length.
    bool Play(std::string_view state, int layer = 0, float normalizedTime = 0);
    bool CrossFade(std::string_view state, float fade, int layer = 0);
    int GetLayerIndex(std::string_view name) const;  // -1 when there is none
    AnimatorStateInfo GetCurrentStateInfo(int layer = 0) const;
    const ModelClip* GetCurrentClip(int layer = 0) const;

    // One of each class serves all states that name it.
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
    AnimatorRun* run() const;  // none without a controller
    void move();
    void showPose();
    static void deliverReports();

    mutable std::shared_ptr<AnimatorRun> m_run;  // through the controller and model of now
};

}  // namespace engine
