#pragma once

// One short effect of the hunt: particles and sounds. It continues in real time while the game's time stands still.
// After its lifetime it deactivates itself, and EffectManager may use it again.

#include "core/MonoBehaviourObject.h"
#include "engine/audio/AudioSource.h"
#include "engine/particles/ParticleSystem.h"

namespace archery {

class EffectLifeTime : public MonoBehaviourObject {
public:
    // When deactivated, the effect returns to the parent given to setReturnParent().
    void SetActive(bool state) override;
    void setReturnParent(Transform* parent) { m_PrevParent = parent; }
    void silence() { m_isSoundDone = true; }  // no sounds until it is activated again

    void awake() override;
    void update() override;
    void onDisable() override;
    FIELDS(EffectLifeTime, m_LifeTime, m_3DAudio, m_AudioClip)

private:
    void playSounds();
    void updateParticles();

    float m_LifeTime = -1;  // real seconds; 0 or less: endless
    Ref<AudioSource> m_3DAudio;
    std::vector<std::shared_ptr<AudioClip>> m_AudioClip;

    std::vector<Ref<ParticleSystem>> m_listParticleSystems;
    Ref<Transform> m_PrevParent;
    float m_CheckTime = 0;        // real time at which the effect ends; 0 until its first frame
    bool m_isSoundDone = false;   // the sounds were started since the last activation
    bool m_isSimulating = false;  // particles are moved here, because the game's time stands still
};

}  // namespace archery
