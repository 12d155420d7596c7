#pragma once

#include "engine/audio/AudioClip.h"
#include "engine/object/SceneObject.h"

namespace archery {

using namespace engine;

// On a root object of a stage's map: the hunting ground's ambient sound.
class BaseRound : public Component {
public:
    std::shared_ptr<AudioClip> m_clipAMB;
    FIELDS(BaseRound, m_clipAMB)

    const std::shared_ptr<AudioClip>& GetAMB() const { return m_clipAMB; }
};

}  // namespace archery
