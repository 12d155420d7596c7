#pragma once

// What a lure does for its animal: heavier ones, with better fur, and more often.

#include "core/MonoBehaviourObject.h"
#include "engine/ui/UILabel.h"

namespace archery {

struct CRefAnimalLureLevelGroup;

// The fur that a lure of this level calls, the better first: "B~C".
std::string FurText(const CRefAnimalLureLevelGroup& level);

class UILureInfo : public MonoBehaviourObject {
public:
    Ref<SceneObject> m_objWeight, m_objDice, m_objFur;
    Ref<UILabel> m_labelWeight, m_labelDice, m_labelFur;
    FIELDS(UILureInfo, m_objWeight, m_objDice, m_objFur, m_labelWeight, m_labelDice, m_labelFur)

    void SetLureInfo(const CRefAnimalLureLevelGroup& level);
};

}  // namespace archery
