#pragma once

// Receives the events of an archer's animation clips: the arrow leaves the bow, or a foot touches the ground. Belongs
// on the same object as the Animator.

#include "engine/object/Component.h"

namespace archery {

class PlayerAnimationEvent : public engine::Component {
public:
    void OnEventShot();
    void OnEventWalkStart();
};

}  // namespace archery
