#pragma once

// An arrow: it rests on the bow, flies along the points that its shot has computed, and stays in what it hits,
// also when that is an animal that runs on. The points are those of its tip.
//
// It shows and sounds by itself what it strikes on its way: leaves as often as there are any, and then the tree,
// stone or ground that stops it.

#include <optional>

#include "core/MonoBehaviourObject.h"

namespace archery {

class ArrowObject : public MonoBehaviourObject {
public:
    // --- set by the template ---
    float m_FrontZ = 1;      // where its tip is
    Ref<Transform> m_Front;  // a tip that moves by itself: then the points are those of the arrow's origin
    Ref<SceneObject> m_objEffect, m_Trail;
    FIELDS(ArrowObject, m_FrontZ, m_Front, m_objEffect, m_Trail)

    float FrontOffset() const { return m_Front ? 0 : m_FrontZ; }  // from its origin to the tip
    void SetPos(Vec3 point, bool isOffset = false);
    // Where the origin must be so that the tip touches the point.
    Vec3 GetCalculateOffsetPos(Vec3 point, Vec3 direction) const { return point - direction * FrontOffset(); }

    void ShowEffect(bool isVisible);  // of a perfect shot
    void ShowTrailEffect();
    void SetActive(bool state) override;  // on: it spins
    void SetParent(Transform* parent);    // ends its flight; none: it has hit nothing

    void lateUpdate() override;

private:
    void spin(bool isSpinning);
    Vec3 probe() const;
    bool ShowHitEffect(const SceneObject& hit, Vec3 point);  // whether it stops the arrow

    std::optional<Vec3> m_struckUpTo;  // none unless it flies
};

}  // namespace archery
