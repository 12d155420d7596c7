#pragma once

// One short effect of the hunt: particles with their sounds. It goes on in real time when the game
// stands still, and switches itself off after its time; then its manager may show it again.

#include "core/MonoBehaviourObject.h"
#include "engine/audio/AudioSource.h"
#include "engine/particles/ParticleSystem.h"

namespace archery {

class EffectLifeTime : public MonoBehaviourObject {
public:
    // Off, it returns to the parent that its manager gave it.
    void SetActive(bool state) override;
    void returnTo(Transform* parent) { m_PrevParent = parent; }
    void silence() { m_isAudioPlay = true; }  // for the current showing

    void awake() override;
    void update() override;
    void onDisable() override;
    FIELDS(EffectLifeTime, m_LifeTime, m_3DAudio, m_AudioClip)

private:
    void playSounds();
    void keepMoving();

    float m_LifeTime = -1;  // real seconds; without end at 0 or less
    Ref<AudioSource> m_3DAudio;
    std::vector<std::shared_ptr<AudioClip>> m_AudioClip;

    std::vector<Ref<ParticleSystem>> m_listParticleSystems;
    Ref<Transform> m_PrevParent;
    float m_CheckTime = 0;             // real time at which it ends; 0 until its first frame
    bool m_isAudioPlay = false;        // the sounds of this showing have begun
    bool m_isUntimeScalePlay = false;  // we move the particles, since the game's time stands still
};

}  // namespace archery
