#pragma once

// Beside a ragdoll: tells when its torso meets the ground.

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
