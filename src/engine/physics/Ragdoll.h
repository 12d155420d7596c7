#pragma once

// The ragdoll of a model, made from its hit zones in awake(). Each bone with a hit zone gets an object below this one,
// the torso first, with a RigidBody and a CapsuleCollider. At first the bodies are kinematic and their colliders
// disabled, so that they cost nothing.
//
// To let the model fall: stop its animator, call matchModelPose(), enable the colliders and make the bodies not
// kinematic. From then on the bodies move the model's bones. No joint bends further than in any of the model's clips.
// While falling, the model is pulled towards the last pose of the "Death..." clip that fits the side it tips over to.
// The Ragdoll must come after the ModelView on their object.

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

    float sinkDepth = 0;  // metres that the fallen model lies deeper than its bodies
    const std::vector<Ref<RigidBody>>& bodies() const { return m_bodies; }
    // Moves the bodies to where the model's bones are now.
    void matchModelPose();

private:
    void makeJoints();
    size_t chooseDeathPose() const;
    void layDown(float seconds);
    void relax();

    Ref<ModelView> m_view;
    std::shared_ptr<const RagdollPlan> m_plan;
    std::vector<Ref<RigidBody>> m_bodies;  // one for each bone of the plan
    size_t m_deathPose = 0;                // index of the pose that it falls into, see RagdollBone::deaths
    float m_pullTime = 0;                  // seconds for which it is still pulled towards that pose
    std::vector<Quat> m_turns;             // of the model's nodes; only used in lateUpdate()
};

}  // namespace engine
