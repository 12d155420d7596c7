#pragma once

// For a developer's test scene: a character that walks with the arrow keys.

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animator.h"

namespace archery {

class TestPlayer : public MonoBehaviourObject {
public:
    void update() override;
    void lateUpdate() override;

    Vec3 InputVec() const { return m_inputVec; }

    Ref<Animator> m_Animator;
    FIELDS(TestPlayer, m_Animator)

private:
    Vec3 m_inputVec{0};  // direction on the ground, relative to the camera's view
};

}  // namespace archery
