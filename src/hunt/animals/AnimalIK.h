#pragma once

// Keeps the feet of a shown animal out of the ground, after its clips have moved it.

#include "engine/animation/AnimationClip.h"
#include "engine/animation/Animator.h"
#include "hunt/animals/AnimalTypes.h"
#include "hunt/animals/LegSolver.h"

namespace archery {

class AnimalIK : public Component {
public:
    struct IKData {
        AnimalRunStep target;
        LegSolver ikSolver;
        float sole;  // the end node's height above the ground at rest
    };
    struct IKLegWeight {
        AnimalRunStep target = AnimalRunStep::None;
        AnimationCurve weight;  // over one round of the clip, from 0 to 1
        FIELDS(IKLegWeight, target, weight)
    };
    struct IKAniMaskData {
        std::string targetClip;
        std::vector<IKLegWeight> listLegWeights;
        FIELDS(IKAniMaskData, targetClip, listLegWeights)
    };

    Ref<Animator> targetAnim;                  // its own object's, unless stated otherwise
    std::vector<IKAniMaskData> listAniIKMask;  // clips in which legs move freely at times
    std::vector<IKData> listIKData;            // the legs that its model has

    void SetEnable(bool is_enable);
    void awake() override;
    void lateUpdate() override;
    FIELDS(AnimalIK, targetAnim, listAniIKMask)

private:
    void UpdateIK();
    uint32_t solveMaskedLegs();  // answers which they were
    void keepOutOfGround(IKData& leg, bool isSnapped);

    Ref<ModelView> m_View;
    bool m_isEnabled = false;
};

}  // namespace archery
