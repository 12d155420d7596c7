#pragma once

// Components that quit the game or restart its scene. The game's own content does not use them.

#include "engine/ui/UIEvents.h"

namespace archery {

using namespace engine;

// Quits the game shortly after its object was started.
class Quit : public Component {
public:
    void start() override;
};

// A tap on its object loads the scene again.
class SceneRestarter : public Component, public UIEventHandler {
public:
    void onClick() override;
};

}  // namespace archery
