/*
 * Sweeps the stretch of air that the arrow's tip crosses between two frames and plays an effect
 * and a sound for what it meets. SetActive(true) marks the start in m_checkedUpTo, lateUpdate()
 * moves that mark along with the tip, and a stopping hit, SetParent() or SetActive(false) clears
 * it, after which lateUpdate() does nothing.
 */
#include "hunt/archer/ArrowObject.h"

#include "core/AniUtility.h"
#include "core/AudioManager.h"
#include "core/CommonDefine.h"
#include "core/EffectManager.h"
#include "core/GameObjectUtility.h"
#include "engine/object/ComponentRegistry.h"
#include "engine/object/Layers.h"
#include "engine/particles/TrailRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"

namespace archery {

REGISTER_COMPONENT(ArrowObject);

using GameObjectUtility::SafeSetActive;

// With isOffset the shift follows the arrow's present forward direction, so the rotation must be
// set first.
void ArrowObject::SetPos(Vec3 point, bool isOffset) {
    object().setPosition(isOffset ? point + object().forward() * FrontOffset() : point);
}

void ArrowObject::ShowEffect(bool isVisible) {
    SafeSetActive(m_objEffect, isVisible);
}
void ArrowObject::ShowTrailEffect() {
    SafeSetActive(m_Trail, true);
}
void ArrowObject::spin(bool isSpinning) {
    AniUtility::SafePlay(object().getComponent<Animator>(), isSpinning ? "rotation03" : "idle");
}

// The first sweep starts at the present tip, so place the arrow before activating it; otherwise
// the sweep would also cover the jump to its new place.
void ArrowObject::SetActive(bool state) {
    MonoBehaviourObject::SetActive(state);
    spin(state);
    m_checkedUpTo.reset();
    if (state) m_checkedUpTo = probe();
}

void ArrowObject::SetParent(Transform* parent) {
    const bool isAnimal = parent && parent->layer() == layerNumber(CommonDefine::Layer_Animal);
    // Checks the last stretch of the path while the mark still exists and the old parent still
    // applies. Skipped for an animal, so no ground or tree effect appears there.
    if (!isAnimal) lateUpdate();
    m_checkedUpTo.reset();
    spin(false);
    ShowEffect(false);
    // The trail ends here, also when the animal runs on.
    if (auto* const trail = m_Trail ? m_Trail->getComponent<TrailRenderer>() : nullptr) trail->isEmitting = false;
    object().setParent(parent);
}

// --- what it strikes ---

// A point just ahead of the tip, as flights end at a surface and not inside it.
Vec3 ArrowObject::probe() const {
    // With m_FrontZ = 1 the point lies at local z = 1.1; with a separate m_Front it lies at 0.1.
    constexpr float Ahead = 0.1f;
    return object().transformPoint({0, 0, FrontOffset() + Ahead});
}

void ArrowObject::lateUpdate() {
    if (!m_checkedUpTo) return;
    const Vec3 from = *m_checkedUpTo, way = probe() - from;
    if (way == Vec3(0)) return;
    m_checkedUpTo = from + way;
    constexpr float Radius = 0.01f;
    const uint32_t layers = ~layerMask(CommonDefine::Layer_Player, CommonDefine::Layer_Arrow,
                                       CommonDefine::Layer_MoveArrow, CommonDefine::Layer_Animal);
    const auto hits = Physics::Instance().sphereCastAll(from, Radius, glm::normalize(way), glm::length(way), layers);
    for (const PhysicsHit& hit : std::vector(hits)) {  // copied, as effects may use the physics, too
        // A distance of zero means the sweep began inside the collider. As sweeps join end to end,
        // a leaf reached in the last frame would otherwise show its effect again.
        const bool wasStruck = hit.distance <= 0;
        if (wasStruck || !ShowHitEffect(hit.collider->object(), hit.point)) continue;
        m_checkedUpTo.reset();
        return;
    }
}

// Leaves and unknown tags return false, so the arrow flies on.
bool ArrowObject::ShowHitEffect(const SceneObject& hit, Vec3 point) {
    using Effects = CommonDefine::EffectTypes;
    using Sounds = CommonDefine::SoundTypes;
    EffectManager& effects = *EffectManager::Instance();
    const auto stopWith = [&](Effects effect, Sounds sound) {
        effects.ShowEffect(effect, point);
        AudioManager::Instance()->PlaySound3D(sound, point, 1, 250, 1, 1, false);
        return true;
    };
    if (hit.tag == CommonDefine::tag_wall) return stopWith(Effects::StonHit, Sounds::BowHitStone);
    if (hit.tag == CommonDefine::Tag_Ground) return stopWith(Effects::GroundHit, Sounds::BowHitLand);
    if (hit.tag == CommonDefine::tag_Tree) {
        constexpr float Branches = 2;
        effects.ShowEffect(Effects::LeafHit, point + Vec3(0, Branches, 0));
        return stopWith(Effects::TreeHit, Sounds::BowHitTree);
    }
    if (hit.tag == CommonDefine::tag_Leaf) effects.ShowEffect(Effects::LeafHit, point);
    return false;
}

}  // namespace archery
