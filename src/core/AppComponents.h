#pragma once

// Components that end the game or begin it anew. Scenes for developers carry them.

#include "engine/ui/UIEvents.h"

namespace archery {

using namespace engine;

// Quits shortly after it has come on.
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
