/*
 * Mirrors another object's place every frame and plays animal animations on its own animator.
 * awake gathers the animator and the mesh colliders, which the other methods then rely on.
 * SetTargetAnimal chooses whom to follow, and from then on lateUpdate copies that object's
 * position and rotation.
 */
#include "hunt/animals/DummyAnimal.h"

#include <algorithm>

#include "core/AniUtility.h"
#include "engine/base/Random.h"
#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(DummyAnimal)
    .forBundles()
    .operation("ShowEffectForelegLeft", &DummyAnimal::ShowEffectForelegLeft)
    .operation("ShowEffectForelegRight", &DummyAnimal::ShowEffectForelegRight)
    .operation("ShowEffectHindlegLeft", &DummyAnimal::ShowEffectHindlegLeft)
    .operation("ShowEffectHindlegRight", &DummyAnimal::ShowEffectHindlegRight);

void DummyAnimal::awake() {
    m_Animator = object().getComponent<Animator>();
    // The list is filled only here, so IsContains does not know colliders that are added later.
    for (MeshCollider* const collider : object().getComponentsInChildren<MeshCollider>(true))
        m_Colliders.push_back(collider);
}

void DummyAnimal::lateUpdate() {
    // Without a target the dummy stays where it is.
    if (!m_TargetAnimal) return;
    object().setPosition(m_TargetAnimal->position());
    object().setRotation(m_TargetAnimal->rotation());
}

void DummyAnimal::SetTargetAnimal(int16_t spawnID, Transform* target, Transform* parent) {
    m_SpawnID = spawnID;
    m_TargetAnimal = target;
    object().setParent(parent);
}

void DummyAnimal::AniResetTrigger() {
    // A trigger that no transition has used yet stays set, and could pull the animator out of the
    // idle state that PlayAnimation starts next.
    for (const char* trigger : {"Hit", "Detect", "Death", "Death2", "Walk", "Run", "HurtWalk"})
        AniUtility::SafeResetTrigger(m_Animator.get(), trigger);
}

void DummyAnimal::PlayAnimation(AnimalState state) {
    Animator* const animator = m_Animator.get();
    const auto walk = [animator](const char* trigger) {
        AniUtility::SafeSetFloat(animator, "WalkSpeed", 1);
        AniUtility::SafeSetTrigger(animator, trigger);
    };
    switch (state) {
        case AnimalState::Idle:
            AniResetTrigger();
            // Idle is entered directly, under a randomly numbered state name, while the moving and
            // hit states go through triggers and the animator's own transitions.
            return AniUtility::SafePlay(animator, "Idle" + std::to_string(randomRange(1, 3)));
        case AnimalState::IdleWalk:
        case AnimalState::ExcapeWalk:
            return walk("Walk");
        case AnimalState::Hit:
            return AniUtility::SafeSetTrigger(animator, "Hit");
        case AnimalState::Detected:
            return AniUtility::SafeSetTrigger(animator, "Detect");
        case AnimalState::ExcapeRun:
            return AniUtility::SafeSetTrigger(animator, "Run");
        case AnimalState::ExcapeHurtWalk:
            return walk("HurtWalk");
        // Nothing is played for death, so the animator goes on with what it was doing.
        case AnimalState::Death:
            return;
    }
}

void DummyAnimal::SetAnimatorSpeed(float speed) {
    if (m_Animator) m_Animator->speed = speed;
}

bool DummyAnimal::IsContains(const Collider* col) const {
    // A null collider is refused first, as it would equal a Ref whose collider no longer exists.
    return col && std::ranges::any_of(m_Colliders, [col](const auto& known) { return known.get() == col; });
}

}  // namespace archery
