#pragma once

// On the same object as a Ragdoll: reports when the ragdoll's torso touches the ground.

#include <functional>

#include "core/MonoBehaviourObject.h"

namespace archery {

class BaseAnimalTorsoCollsionEnter : public Component {
public:
    void SetCallback(std::function<void()> callback);  // called within the physics step, at every new contact

private:
    std::function<void()> m_Callback;
};

}  // namespace archery
