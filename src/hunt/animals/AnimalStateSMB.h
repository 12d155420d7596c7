#pragma once

#include "engine/animation/Animator.h"

namespace archery {

using namespace engine;

// On an animal's states "Hit" and "Detect": the AnimalManager hears when they end.
class AnimalStateSMB : public StateMachineBehaviour {
public:
    void OnStateExit(Animator& animator, const AnimatorStateInfo& info, int layer) override;
};

}  // namespace archery
