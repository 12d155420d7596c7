#pragma once

// An arrow: it rests on the bow, flies along the path computed for its shot, and stays in what it hits, even in an
// animal that runs on. Its tip follows the path.
//
// In flight it finds out by itself what it strikes, and plays effects and sounds for it: for any number of leaves, and
// for the tree, stone or ground that stops it.

#include <optional>

#include "core/MonoBehaviourObject.h"

namespace archery {

class ArrowObject : public MonoBehaviourObject {
public:
    // --- set by the template ---
    float m_FrontZ = 1;      // distance from its origin to its tip
    Ref<Transform> m_Front;  // a separate tip: then the arrow's origin follows the path
    Ref<SceneObject> m_objEffect, m_Trail;
    FIELDS(ArrowObject, m_FrontZ, m_Front, m_objEffect, m_Trail)

    float FrontOffset() const { return m_Front ? 0 : m_FrontZ; }  // from its origin to the tip
    void SetPos(Vec3 point, bool isOffset = false);
    // Where the origin must be so that the tip touches the point.
    Vec3 GetCalculateOffsetPos(Vec3 point, Vec3 direction) const { return point - direction * FrontOffset(); }

    void ShowEffect(bool isVisible);  // the effect of a perfect shot
    void ShowTrailEffect();
    void SetActive(bool state) override;  // true: it starts to fly
    void SetParent(Transform* parent);    // ends its flight; null: it has hit nothing

    void lateUpdate() override;

private:
    void spin(bool isSpinning);
    Vec3 probe() const;
    bool ShowHitEffect(const SceneObject& hit, Vec3 point);  // true if `hit` stops the arrow

    std::optional<Vec3> m_checkedUpTo;  // how far it has looked for strikes; nullopt: it does not fly
};

}  // namespace archery
