#pragma once

// The arrow that circles the aim and shows beginners where the nearest animal is.

#include "core/MonoBehaviourObject.h"

namespace archery {

class UIAnimalFindDir : public MonoBehaviourObject {
public:
    float m_Radius = 50;
    float m_Gap = 0;               // to the animal, which it never hides; so close to the aim it needs no arrow
    Ref<Transform> m_trDirection;  // points to the right by itself
    FIELDS(UIAnimalFindDir, m_Radius, m_Gap, m_trDirection)

    void SetAnimalPos(Vec3 position);  // as this widget sees it; at its middle there is nothing to show
};

}  // namespace archery
