#pragma once

// Keeps the feet of an animal in the lobby out of the ground, after its animation has moved them (inverse kinematics).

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
        float sole;  // height of the leg's end node above the ground in the rest pose
    };
    struct IKLegWeight {
        AnimalRunStep target = AnimalRunStep::None;
        AnimationCurve weight;  // over one cycle of the clip, from 0 to 1
        FIELDS(IKLegWeight, target, weight)
    };
    struct IKAniMaskData {
        std::string targetClip;
        std::vector<IKLegWeight> listLegWeights;
        FIELDS(IKAniMaskData, targetClip, listLegWeights)
    };

    Ref<Animator> targetAnim;                  // by default the one of its own object
    std::vector<IKAniMaskData> listAniIKMask;  // clips in which legs move freely at times
    std::vector<IKData> listIKData;            // the legs that its model has

    void SetEnable(bool is_enable);
    void awake() override;
    void lateUpdate() override;
    FIELDS(AnimalIK, targetAnim, listAniIKMask)

private:
    void UpdateIK();
    uint32_t solveMaskedLegs();  // returns their AnimalRunStep flags
    void keepOutOfGround(IKData& leg, bool isSnapped);

    Ref<ModelView> m_View;
    bool m_isEnabled = false;
};

}  // namespace archery
