#pragma once

// What the game asks of anything that throws particles. Whoever draws them derives from it.

#include "engine/object/Component.h"

namespace engine {

class ParticleSystem : public Component {
public:
    virtual void play(bool withChildren = true) = 0;
    virtual void stop(bool withChildren = true) = 0;
    virtual void clear(bool withChildren = true) = 0;
    // Moves these particles on, also while the game's time stands still.
    virtual void simulate(float seconds) = 0;
};

}  // namespace engine
