#pragma once

// The bodies and joints of a model, made from its hit zones when it wakes up: an object below this one
// for each bone that has a zone, the torso first, with a RigidBody and a CapsuleCollider. They are kinematic
// and switched off at first, and cost nothing.
//
// To let the model fall: stop its animator, take the pose, then switch the colliders on and the bodies to not
// kinematic. From then on they lead the pose. No joint bends further than in any of the model's clips.
// While they fall they strive for the end of one of its clips "Death...", whichever side they tip over to.
// It stands behind the ModelView on their object.

#include <vector>

#include "engine/base/Math.h"
#include "engine/object/Component.h"

namespace engine {

class ModelView;
class RigidBody;
struct RagdollPlan;

class Ragdoll : public Component {
public:
    void awake() override;
    void fixedUpdate() override;
    void lateUpdate() override;

    float sunken = 0;  // metres that the model comes to lie deeper than its bodies
    const std::vector<Ref<RigidBody>>& bodies() const { return m_bodies; }
    // Puts the bodies where the pose has their bones.
    void takePose();

private:
    void tie();
    size_t likeliestDeath() const;
    void layDown(float seconds);
    void relax();

    Ref<ModelView> m_view;
    std::shared_ptr<const RagdollPlan> m_plan;
    std::vector<Ref<RigidBody>> m_bodies;  // by the plan's bones
    size_t m_death = 0;                    // which of the plan's
    float m_striving = 0;                  // seconds that are left of it
    std::vector<Quat> m_turns;             // of the model's nodes, while the pose is written
};

}  // namespace engine
