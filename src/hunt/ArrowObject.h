#pragma once

// An arrow: it rests on the bow, flies along the points that its shot has computed, and stays in what it hits,
// also when that is an animal that runs on. The points are those of its tip.

#include "core/MonoBehaviourObject.h"

namespace archery {

class ArrowObject : public MonoBehaviourObject {
public:
    float FrontOffset() const { return m_Offset.z; }  // from its origin to the tip
    void SetPos(Vec3 point, bool isOffset = false);
    // Where the origin must be so that the tip touches the point.
    Vec3 GetCalculateOffsetPos(Vec3 point, Vec3 direction) const { return point - direction * FrontOffset(); }

    void ShowEffect(bool isVisible);  // of a perfect shot
    void ShowTrailEffect();
    void SetOutLine(bool isVisible);
    void SetActive(bool state) override;  // on: it spins
    void SetParent(Transform* parent);    // ends its flight; none: it has hit nothing
    FIELDS(ArrowObject)

private:
    Vec3 m_Offset{0};
};

}  // namespace archery
