#pragma once

// The bodies and joints of a model, made from its hit zones when it wakes up: an object below this one
// for each bone that has a zone, the torso first, with a RigidBody and a CapsuleCollider, tied to its
// parent's. While the bodies are not kinematic, they lead the model's pose; until then the pose leads them.

#include <vector>

#include "engine/object/Component.h"
#include "engine/object/SceneObject.h"

namespace engine {

class RigidBody;

class Ragdoll : public Component {
public:
    void awake() override;
    void lateUpdate() override;

    const std::vector<Ref<RigidBody>>& bodies() const { return m_bodies; }
    // Puts the bodies where the pose has their bones.
    void takePose();

private:
    std::vector<Ref<RigidBody>> m_bodies;
    struct Joints;
    std::shared_ptr<Joints> m_joints;
};

}  // namespace engine
