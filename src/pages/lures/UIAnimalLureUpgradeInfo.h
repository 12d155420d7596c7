#pragma once

// One effect of a lure, and what the next level adds to it.

#include "core/CommonDefine.h"
#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

struct CRefAnimalLureLevelGroup;

class UIAnimalLureUpgradeInfo : public MonoBehaviourObject {
public:
    CommonDefine::AnimalLureEffectTypes m_EffectType = CommonDefine::AnimalLureEffectTypes::None;
    Ref<UILabel> m_labelValue, m_labelUpgradeValue;
    FIELDS(UIAnimalLureUpgradeInfo, m_EffectType, m_labelValue, m_labelUpgradeValue)

    // `progress` blends from `level` (0) to `next` (1), for animations. If `next` is null, nothing is added.
    void SetUpgradeInfo(const CRefAnimalLureLevelGroup& level, const CRefAnimalLureLevelGroup* next,
                        float progress = 0);
};

}  // namespace archery
