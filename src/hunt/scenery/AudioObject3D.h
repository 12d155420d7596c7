#pragma once

#include "engine/audio/AudioSource.h"

namespace archery {

using namespace engine;

// Plays its own audio source, but only during a hunt.
class AudioObject3D : public Component {
public:
    Ref<AudioSource> m_3DAudioSource;
    FIELDS(AudioObject3D, m_3DAudioSource)

    void onEnable() override;
    void onDisable() override { StopAudio(); }
    void PlayAudio();
    void StopAudio();

private:
    Routine playDuringHunt();
};

}  // namespace archery
