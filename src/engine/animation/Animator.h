#pragma once

// Moves the model of its object's ModelView through the states of an AnimatorController. It works without
// a picture: the game's rules hang on its events and on states that end.
//
// Events of the clips are operations of the object's own components. State behaviours are told of every
// state that is truly entered or left, after all animators of the frame have moved: what they do cannot
// disturb the walk, and may destroy the object.

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimatorController.h"
#include "engine/model/ModelView.h"
#include "engine/object/Component.h"

namespace engine {

class Animator;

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

    using Make = std::unique_ptr<StateMachineBehaviour> (*)();
    static bool add(const char* name, Make make);
};
#define REGISTER_STATE_BEHAVIOUR(Type)                                                           \
    [[maybe_unused]] static const bool s_behaviour##Type = ::engine::StateMachineBehaviour::add( \
        #Type, []() -> std::unique_ptr<::engine::StateMachineBehaviour> { return std::make_unique<Type>(); })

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

    // --- states; false when there is no such state. A fade is a part of the present state's length ---
    bool Play(std::string_view state, int layer = 0, float normalizedTime = 0);
    bool CrossFade(std::string_view state, float fade, int layer = 0);
    int GetLayerIndex(std::string_view name) const;  // -1 when there is none
    AnimatorStateInfo GetCurrentStateInfo(int layer = 0) const;
    const ModelClip* GetCurrentClip(int layer = 0) const;

    // One of each class serves all states that name it.
    template <class T>
    T* GetBehaviour() const {
        for (const auto& behaviour : behaviours())
            if (T* found = dynamic_cast<T*>(behaviour.get())) return found;
        return nullptr;
    }

    void awake() override;
    void onEnable() override;
    void animate() override;
    ~Animator() override;
    FIELDS(Animator, controller, speed, useRealTime)

private:
    const std::vector<std::unique_ptr<StateMachineBehaviour>>& behaviours() const;
    struct Run;
    std::unique_ptr<Run> m_run;
};

}  // namespace engine
