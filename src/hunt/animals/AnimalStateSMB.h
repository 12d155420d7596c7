#pragma once

#include "engine/animation/Animator.h"

namespace archery {

using namespace engine;

// Belongs to an animal's states "Hit" and "Detect": tells the AnimalManager when they end.
class AnimalStateSMB : public StateMachineBehaviour {
public:
    void OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer) override;
};

}  // namespace archery
