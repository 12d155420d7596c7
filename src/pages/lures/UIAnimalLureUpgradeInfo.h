#pragma once

// One of the things that a lure does, and what its next level adds.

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

    // At a point on the way from one level to the next: 0 to 1. Without a next one nothing is added.
    void SetUpgradeInfo(const CRefAnimalLureLevelGroup& level, const CRefAnimalLureLevelGroup* next, float way = 0);
};

}  // namespace archery
