#pragma once

// What the game needs from everything that emits particles. ParticleEmitter implements it.

#include "engine/object/Component.h"

namespace engine {

class ParticleSystem : public Component {
public:
    virtual void play(bool withChildren = true) = 0;
    virtual void stop(bool withChildren = true) = 0;
    virtual void clear(bool withChildren = true) = 0;
    // Advances this component's own particles, even while the game's time stands still.
    virtual void simulate(float seconds) = 0;
};

}  // namespace engine
