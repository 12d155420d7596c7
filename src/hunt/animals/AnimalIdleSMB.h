#pragma once

#include "engine/animation/Animator.h"

namespace archery {

using namespace engine;
class Animal;

// Belongs to an animal's idle states: chooses the next one at random, and tells the animal when one ends.
class AnimalIdleSMB : public StateMachineBehaviour {
public:
    int32_t m_IdleCount = 2;
    Ref<Animal> m_Target;

    void OnStateEnter(Animator& animator, const AnimatorStateInfo& info, int layer) override;
    void OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer) override;
    FIELDS(AnimalIdleSMB, m_IdleCount)
};

}  // namespace archery
