#pragma once

// Takes the events of an archer's clips: the string is let go, a foot comes down. It stands beside the Animator.

#include "engine/object/Component.h"

namespace archery {

class PlayerAnimationEvent : public engine::Component {
public:
    void OnEventShot();
    void OnEventWalkStart();
};

}  // namespace archery
