#pragma once

// Small components that start particles when a button is tapped or an event asks for it.

#include "core/MonoBehaviourObject.h"
#include "engine/particles/ParticleSystem.h"

namespace archery {

// Starts particles some time after the last tap on its object.
class ButtonParticle : public Component {
public:
    void start() override;
    void update() override;
    FIELDS(ButtonParticle, particles, delayTime)

private:
    void Play();

    std::vector<Ref<ParticleSystem>> particles;
    float delayTime = 0;
    float m_fPlayTime = 0;  // game time at which the particles start; 0: not requested
};

// Starts and stops particles together with their objects.
class MultiParticlSystem : public Component {
public:
    void Play();
    void Stop();
    void TurnPlay(float);  // plays only the system with the index Count
    FIELDS(MultiParticlSystem, particle, Count)

private:
    std::vector<Ref<ParticleSystem>> particle;
    int32_t Count = 0;
};

}  // namespace archery
