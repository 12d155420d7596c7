/*
 * Turns the animal's position relative to the widget into the arrow's angle and place, or hides
 * the arrow.
 */
#include "ingame/display/UIAnimalFindDir.h"

#include "engine/object/ComponentRegistry.h"

namespace archery {

REGISTER_COMPONENT(UIAnimalFindDir);

void UIAnimalFindDir::SetAnimalPos(Vec3 position) {
    // With radius 50 and gap 10, an animal 40 away puts the arrow at 30. At 15 away only 5 remain,
    // so it is hidden.
    const float radius = m_Gap > 0 ? std::min(m_Radius, glm::length(position) - m_Gap) : m_Radius;
    const bool isElsewhere = position != Vec3(0) && radius >= m_Gap;
    if (activeSelf() != isElsewhere) SetActive(isElsewhere);
    if (!isElsewhere || !m_trDirection) return;
    const Vec3 direction = glm::normalize(position);
    // acos yields 0 to 180 degrees, so the sign of y picks the half.
    const float angle = glm::degrees(std::acos(std::clamp(direction.x, -1.0f, 1.0f)));
    m_trDirection->setLocalEulerAngles({0, 0, direction.y < 0 ? -angle : angle});
    m_trDirection->setLocalPosition(direction * radius);
}

}  // namespace archery
