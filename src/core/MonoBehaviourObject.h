#pragma once

// Base of panels, phases, actors and most widgets of the game: a component whose SetActive can be overridden, so that
// switching it on or off runs the class's own logic.

#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

class MonoBehaviourObject : public Component {
public:
    virtual void SetActive(bool state) { object().setActive(state); }
    bool activeSelf() const { return object().activeSelf(); }
    bool activeInHierarchy() const { return object().activeInHierarchy(); }
};

}  // namespace archery
