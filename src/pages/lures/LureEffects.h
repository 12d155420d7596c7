#pragma once

// The effects of a lure: its animals come more often, are heavier and have better fur.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

struct CRefAnimalLureLevelGroup;

// The range of fur ranks that a lure of this level attracts, the best one first: "B~C".
std::string FurText(const CRefAnimalLureLevelGroup& level);

class UILureInfo : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_objWeight, m_objDice, m_objFur;
    Ref<UILabel> m_labelWeight, m_labelDice, m_labelFur;
    FIELDS(UILureInfo, m_objWeight, m_objDice, m_objFur, m_labelWeight, m_labelDice, m_labelFur)

    void SetLureInfo(const CRefAnimalLureLevelGroup& level);
};

}  // namespace archery
