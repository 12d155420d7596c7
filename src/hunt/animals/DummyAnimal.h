#pragma once

// A stand-in for an animal in test scenes: plays its animations and follows another object.

#include "core/MonoBehaviourObject.h"
#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "hunt/animals/AnimalTypes.h"

namespace archery {

class DummyAnimal : public MonoBehaviourObject {
public:
    int16_t SpawnID() const { return m_SpawnID; }
    void SetTargetAnimal(int16_t spawnID, Transform* target, Transform* parent);
    void PlayAnimation(AnimalState state);
    void AniResetTrigger();
    virtual void SetAnimatorSpeed(float speed);
    bool IsContains(const Collider* col) const;

    // Empty receivers for the events of the animation clips.
    void ShowEffectForelegLeft() {}
    void ShowEffectForelegRight() {}
    void ShowEffectHindlegLeft() {}
    void ShowEffectHindlegRight() {}

    void awake() override;
    void lateUpdate() override;
    FIELDS(DummyAnimal)

private:
    Ref<Animator> m_Animator;
    Ref<Transform> m_TargetAnimal;
    int16_t m_SpawnID = 0;
    std::vector<Ref<MeshCollider>> m_Colliders;
};

}  // namespace archery
