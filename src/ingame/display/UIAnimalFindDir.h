#pragma once

// The arrow that circles the aim and shows beginners where the nearest animal is.

#include "core/MonoBehaviourObject.h"

namespace archery {

class UIAnimalFindDir : public MonoBehaviourObject {
public:
    float m_Radius = 50;
    float m_Gap = 0;               // least distance to the animal and to the aim; no arrow without room for both
    Ref<Transform> m_trDirection;  // points to the right when not rotated
    FIELDS(UIAnimalFindDir, m_Radius, m_Gap, m_trDirection)

    void SetAnimalPos(Vec3 position);  // relative to this widget; (0, 0, 0) hides the arrow
};

}  // namespace archery
